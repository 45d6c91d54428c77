#include <vector>

#include "app/TestApplication.h"
#include "gallery/Gallery.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"

namespace sorel::gallery {
namespace {

using host::HostKey;

constexpr int FRAMES = 56;
constexpr float LEFT = 66;
constexpr float TOP = 40;
constexpr float COLUMN = 3;
constexpr float ROW = 42;

// What the fingers do on the keyboard, by frame.
struct Stroke {
    int hostKey, from, to;  // equal ones: a tap between two frames
};
constexpr Stroke STROKES[] = {
    {'5', 3, 18},
    {'6', 20, 20},
    {'w', 22, 27},
    {HostKey::UP, 25, 31},
    {HostKey::LEFT_SHIFT, 29, 35},
    {HostKey::ESCAPE, 35, 39},
    {HostKey::RETURN, 40, 42},
    {HostKey::RETURN, 44, 47},
};

struct Row {
    const char* name;
    const char* by;
    Keys key;
    std::vector<int> hostKeys;
};
const Row ROWS[] = {
    {"Num5", "5, held", Keys::Num5, {'5'}},
    {"Num6", "6, a tap", Keys::Num6, {'6'}},
    {"Up", "w and Up", Keys::Up, {'w', HostKey::UP}},
    {"Soft1", "Shift", Keys::Soft1, {HostKey::LEFT_SHIFT}},
    {"Soft2", "Escape", Keys::Soft2, {HostKey::ESCAPE}},
    {"Select", "Return", Keys::Select, {HostKey::RETURN}},
    {"Num0", "a program", Keys::Num0, {}},
};

// Draws the frames as columns: below what the device says, above it what a form reads.
class KeysForm : public FormBase {
public:
    KeysForm() : FormBase(1) {}

    bool Init() override {
        SetSoftLabel("Menu", "Back");
        return true;
    }
    bool Update() override {
        Canvas& canvas = Canvas::GetInstance();
        std::vector<Cell> column;
        for (const Row& row : ROWS) {
            Cell cell;
            for (const int key : row.hostKeys) cell.device |= host::Input::GetInstance().Frame().IsHeld(key);
            cell.color = canvas.CheckKeyDouble(row.key)   ? Graphics::RED
                         : canvas.GetKeyPulse(row.key)    ? Graphics::WHITE
                         : canvas.CheckKeyRepeat(row.key) ? Graphics::YELLOW
                         : canvas.CheckKeyState(row.key)  ? Graphics::GREEN
                                                          : 0;
            column.push_back(cell);
        }
        columns_.push_back(column);
        return true;
    }
    void Draw(Graphics& g) override {
        g.FillRect(0, 0, 240, 427, 0xFF203040);
        g.DrawString("Keys, frame by frame", 4, 4, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
        float y = TOP;
        for (const Row& row : ROWS) {
            g.DrawString(row.name, 4, y, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
            g.DrawString(row.by, 4, y + 14, Graphics::ANCHOR_DEFAULT, Graphics::SILVER);
            g.FillRect(LEFT, y + 21, FRAMES * COLUMN, 1, 0xFF405060);
            y += ROW;
        }
        for (size_t frame = 0; frame < columns_.size(); frame++) {
            const float x = LEFT + static_cast<float>(frame) * COLUMN;
            for (size_t row = 0; row < columns_[frame].size(); row++) {
                const Cell& cell = columns_[frame][row];
                y = TOP + static_cast<float>(row) * ROW;
                if (cell.color != 0) g.FillRect(x, y + 2, COLUMN - 1, 16, cell.color);
                if (cell.device) g.FillRect(x, y + 20, COLUMN, 3, Graphics::SILVER);
            }
        }
        const std::pair<const char*, int> LEGEND[] = {{"pulse", Graphics::WHITE},
                                                      {"held", Graphics::GREEN},
                                                      {"repeat", Graphics::YELLOW},
                                                      {"double", Graphics::RED},
                                                      {"device", Graphics::SILVER}};
        float x = 4;
        for (const auto& [name, color] : LEGEND) {
            g.FillRect(x, 350, 6, 6, color);
            g.DrawString(name, x + 8, 347, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
            x += 13 + static_cast<float>(g.StringWidth(name));
        }
        const Canvas& canvas = Canvas::GetInstance();
        g.DrawString(*canvas.GetSoftLabelL(), 4, 420, Graphics::ANCHOR_BOTTOM, Graphics::WHITE);
        g.DrawString(*canvas.GetSoftLabelR(), 236, 420, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM,
                     Graphics::WHITE);
    }

private:
    struct Cell {
        int color = 0;
        bool device = false;
    };
    std::vector<std::vector<Cell>> columns_;
};

class KeysPage : public TestApplication {
public:
    void OnCreate() override {
        surfaces_ = MakeOwn<Surfaces>();
        forms.Push(MakeRef<KeysForm>());
    }
    void OnUpdate() override {
        host::Input& input = host::Input::GetInstance();
        const int frame = TotalFrames();
        for (const Stroke& stroke : STROKES) {
            if (stroke.from == frame) input.KeyDown(stroke.hostKey);
            if (stroke.to == frame) input.KeyUp(stroke.hostKey);
        }
        if (frame == 50) Canvas::GetInstance().KeyClick(Keys::Num0);
        if (frame <= FRAMES) TestApplication::OnUpdate();
    }

private:
    struct Surfaces : TestSurfaces {
        void AdjustSurfaceLayout() override {
            TestSurfaces::AdjustSurfaceLayout();
            view->SetScaleRatio(GetCurrentApp()->GetScaleRatio(false));
        }
    };

    Own<Surfaces> surfaces_;
};

const Register PAGE({"keys", FRAMES, [] { return MakeOwn<KeysPage>(); }});

}  // namespace
}  // namespace sorel::gallery

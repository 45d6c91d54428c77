#include <vector>

#include "app/TestApplication.h"
#include "core/Argb.h"
#include "gallery/Gallery.h"

namespace sorel::gallery {
namespace {

using Box = std::array<float, 4>;

constexpr int LINE = 22;
constexpr int BLUE = Argb(0xFF204060);
constexpr int GREEN = Argb(0xFF306030);
constexpr int RED = Argb(0xFF603030);

// The hooks as they were called, the latest at the bottom.
std::vector<std::string> lines;

// A form that shows its name and how often it was updated, in a box.
class BoxForm : public FormBase {
public:
    BoxForm(std::string name, bool main, const Box& box, int color)
        : FormBase(1), name_(std::move(name)), main_(main), box_(box), color_(color) {}

    std::function<void(BoxForm& self, int update)> script;

    bool Init() override { return Say("Init"); }
    bool Finish() override { return Say("Finish"); }
    bool CheckMainWindow() override { return main_; }
    bool Update() override {
        if (++updates_ <= 2) Say("Update");
        if (script) script(*this, updates_);
        return true;
    }
    void Draw(Graphics& g) override {
        const auto [x, y, width, height] = box_;
        g.FillRect(x, y, width, height, color_ + updates_ * 0x040000);
        g.DrawRect2(x, y, width, height, Graphics::WHITE);
        g.DrawString(name_ + ": update " + std::to_string(updates_), x + 12, y + 10, Graphics::ANCHOR_DEFAULT,
                     Graphics::WHITE);
    }

private:
    bool Say(const char* hook) {
        lines.push_back(name_ + "." + hook);
        return true;
    }

    std::string name_;
    bool main_;
    Box box_;
    int color_;
    int updates_ = 0;
};

// A main form, a menu that it opens, and a dialog above both that opens and closes again. Each update counts the
// colour of its box up.
class FormsPage : public TestApplication {
public:
    void OnCreate() override {
        surfaces_ = MakeOwn<Surfaces>();
        const auto island = MakeRef<BoxForm>("island", true, Box{16, 16, 448, 500}, BLUE);
        const auto menu = MakeRef<BoxForm>("menu", true, Box{48, 80, 240, 320}, GREEN);
        const auto dialog = MakeRef<BoxForm>("dialog", false, Box{120, 190, 300, 110}, RED);
        island->script = [=](BoxForm& self, int update) {
            if (update == 4) self.Push(menu);
        };
        menu->script = [=](BoxForm& self, int update) {
            if (update == 3 || update == 6) self.Push(dialog);
        };
        dialog->script = [](BoxForm& self, int update) {
            if (update == 2) self.Pop();
        };
        forms.Push(island);
    }

private:
    struct Surfaces : TestSurfaces {
        void DrawComponents(Graphics& g) override {
            for (size_t i = 0; i < lines.size(); i++) {
                g.DrawString(lines[i], 16, 540 + static_cast<float>(i) * LINE, Graphics::ANCHOR_DEFAULT,
                             Graphics::SILVER);
            }
        }
    };

    Own<Surfaces> surfaces_;
};

const Register PAGE({"forms", 24, [] { return MakeOwn<FormsPage>(); }});

}  // namespace
}  // namespace sorel::gallery

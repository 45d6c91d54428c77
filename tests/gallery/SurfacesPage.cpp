/*
 * Tests a screen that is split into two surfaces: a view that shows the forms and a pad with keys.
 * The page makes the surfaces, opens a list form on the view and plays a fixed script of touches
 * by frame number. Canvas is given the surface manager, whose layout method shares out the screen
 * between view and pad. The same page is registered for an upright, a wide and a small screen, and
 * the touches are converted from the view's coordinates, so one script serves all three.
 */
#include "app/ListForm.h"
#include "app/TestApplication.h"
#include "gallery/Gallery.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::gallery {
namespace {

// A surface that fills its rectangle with a colour and puts its own coordinates onto it.
struct Panel : SurfaceBase {
    int color;

    explicit Panel(int argb) : color(argb) {}

    void Draw(Graphics& g) override {
        g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
        g.Scale(GetScaleRatio());
        // One unit more than the game size, which is a whole number, so that no strip stays bare
        // at the right and lower edges when the scale doesn't divide the surface evenly.
        g.FillRect(0, 0, static_cast<float>(GetGameWidth() + 1), static_cast<float>(GetGameHeight() + 1), color);
    }
    void OnTouchEvent(TouchEvent&) override {}
    bool IsGameSurface() override { return false; }
    void RotateClear() override {}
};

struct View : Panel {
    View() : Panel(0xFF102030) {}
    void Draw(Graphics& g) override {
        Panel::Draw(g);
        FormManagerBase::GetInstance()->Draw(g);
    }
    bool IsGameSurface() override { return true; }
};

// Five keys in a cross.
struct Pad : Panel {
    Pad() : Panel(0xFF303030) {}
    void Draw(Graphics& g) override {
        Panel::Draw(g);
        const int size = std::min(GetGameWidth(), GetGameHeight()) / 4;
        const int middleX = GetGameWidth() / 2;
        const int middleY = GetGameHeight() / 2;
        int id = 0;
        // The middle key gets id 0, then left 1, up 2, right 3 and down 4. With 240 by 160 a key
        // is 40, and the left one starts at x 120 - 40 - 20 = 60, y 80 - 20 = 60.
        for (const auto& [column, row] : {std::pair(0, 0), {-1, 0}, {0, -1}, {1, 0}, {0, 1}}) {
            const int x = middleX + column * size - size / 2;
            const int y = middleY + row * size - size / 2;
            g.FillRoundRect(static_cast<float>(x), static_cast<float>(y), static_cast<float>(size - 2),
                            static_cast<float>(size - 2), 4, CheckTouch(id) ? Graphics::YELLOW : Graphics::GRAY);
            // The id moves on only here, after CheckTouch has asked for the same key. Drawn and
            // touched areas are equal, with a gap of 2 between keys.
            AddTouchComponent(id++, x, y, size - 2, size - 2, 0, nullptr);
        }
    }
};

// The game above the pad, or beside it where the screen is wide. All areas are outlined.
struct Surfaces : SurfaceManagerBase {
    Ref<View> view = MakeRef<View>();
    Ref<Pad> pad = MakeRef<Pad>();

    Surfaces() {
        GetSurfaceList().AddElement(view);
        GetSurfaceList().AddElement(pad);
        Canvas::GetInstance().SetSurfaceManager(this);
    }
    void AdjustSurfaceLayout() override {
        const int width = Canvas::GetInstance().GetWidth();
        const int height = Canvas::GetInstance().GetHeight();
        // The view may take two thirds of the longer side at most, so the pad keeps a third. 480
        // by 854 gives 480 and a pad 374 high; 1280 by 720 gives 720 and a pad 560 wide; 240 by
        // 320 gives 213 and a pad 107 high. A square screen counts as upright.
        const int side = std::min({width, height, std::max(width, height) * 2 / 3});
        const bool isWide = width > height;
        view->SetSize(isWide ? side : width, isWide ? height : side);
        pad->SetLocation(isWide ? side : 0, isWide ? 0 : side);
        pad->SetSize(isWide ? width - side : width, isWide ? height : height - side);
        for (const Ref<SurfaceBase>& surface : GetSurfaceList()) {
            surface->SetScaleRatio(VarnuPlugin::GetScaleRatio(240, 240));
        }
    }
};

// A finger drags the list up by four lines; then it rests on the button.
class SurfacesPage : public TestApplication {
public:
    void OnCreate() override {
        surfaces_ = MakeOwn<Surfaces>();
        // The form is given the view, so the surfaces have to be made first.
        forms.Push(MakeRef<ListForm>(surfaces_->view));
    }
    void OnUpdate() override {
        const int frame = TotalFrames();
        host::Input& input = host::Input::GetInstance();
        const auto at = [this](int y) {
            const auto [screenX, screenY] = surfaces_->view->LocalTouchToScreen(ListForm::X + 20, y);
            return std::pair(static_cast<float>(screenX), static_cast<float>(screenY));
        };
        if (frame >= 12 && frame <= 16) {
            // Starts at y 100 and goes up one line a frame, four lines by frame 16.
            const auto [x, y] = at(100 - (frame - 12) * ListForm::LINE_HEIGHT);
            frame == 12 ? input.TouchDown(0, x, y) : input.TouchMove(0, x, y);
        }
        if (frame == 17) input.TouchUp(0);
        if (frame == 18) {
            const auto [x, y] = at(ListForm::BUTTON_Y + 10);
            // This finger is never lifted, so the button is still held in the last frame, which is
            // the one in the picture.
            input.TouchDown(0, x, y);
        }
        TestApplication::OnUpdate();
    }

private:
    Own<Surfaces> surfaces_;
};

Page At(const std::string& name, int width, int height) {
    return {name, 22, [=]() -> Own<host::Application> {
                // Set when the page is created, not when it is registered: the gallery sets its
                // usual size just before it calls this, and three registrations would overwrite
                // each other.
                host::Screen::startWidth = width;
                host::Screen::startHeight = height;
                return MakeOwn<SurfacesPage>();
            }};
}

const Register PORTRAIT(At("surfaces", 480, 854));
const Register WIDE(At("surfaces-wide", 1280, 720));
const Register SMALL(At("surfaces-small", 240, 320));

}  // namespace
}  // namespace sorel::gallery

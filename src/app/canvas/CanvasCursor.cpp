/*
 * Switches the canvas between two ways of steering, by stick or by a pointer on the screen, and
 * keeps and draws that pointer. SetScreenCursor clamps each position, JumpScreenCursor also starts
 * a countdown, and DrawScreenCursor spends one step of it for each extra copy it draws. The same
 * drawing call advances a frame counter that CanvasGlyphs reads for its throb, so it counts in
 * both modes.
 */
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "host/draw/Screen.h"

namespace sorel::varnu::ui {
namespace {

constexpr int CONTROLLER_TABLE[] = {Canvas::CONTROLLER_TYPE_JOYSTICK, Canvas::CONTROLLER_TYPE_SCREENCURSOR};
constexpr float SIDE_LIMIT = 8;  // pixels between the cursor and each edge
constexpr int SCREENCURSOR_RESUME_MAX = 12;
constexpr int JUMP_EDGING = -80;
constexpr int CYCLE_FRAMES = 192;
constexpr int LAYER = 1;

}  // namespace

int Canvas::ControllerType() const { return CONTROLLER_TABLE[controllerIndex_]; }

void Canvas::ChangeControllerType() {
    controllerIndex_ = (controllerIndex_ + 1) % static_cast<int>(std::size(CONTROLLER_TABLE));
    // ReadJoystickKeys renews this reading only in joystick mode, so an old one would otherwise
    // outlive the switch.
    joystickPointer_ = {};
}

// A type that is not in the table changes nothing, and the old stick reading stays as well.
void Canvas::SetControllerType(int controllerType) {
    for (int i = 0; i < static_cast<int>(std::size(CONTROLLER_TABLE)); i++) {
        if (CONTROLLER_TABLE[i] != controllerType) continue;
        controllerIndex_ = i;
        joystickPointer_ = {};
    }
}

void Canvas::SetScreenCursor(float x, float y) {
    // With a width of 1280, x = 3 becomes 8 and x = 1275 becomes 1272.
    const auto inside = [](float value, int size) {
        const float last = static_cast<float>(size) - SIDE_LIMIT;
        return value < SIDE_LIMIT ? SIDE_LIMIT : value >= last ? last : value;
    };
    screenCursor_ = {inside(x, GetWidth()), inside(y, GetHeight())};
}

void Canvas::JumpScreenCursor(float x, float y) {
    SetScreenCursor(x, y);
    screenCursorResumptionFrame_ = SCREENCURSOR_RESUME_MAX;
}

Ptr<const std::array<float, 2>> Canvas::GetScreenCursor() const { return IsJoystick() ? nullptr : &screenCursor_; }

void Canvas::DrawScreenCursor(Graphics& g) {
    screenCursorDrawFrame_ = (screenCursorDrawFrame_ + 1) % CYCLE_FRAMES;
    if (!Config::JOYSTICK_ENABLE || IsJoystick()) return;
    try {
        // There the application lies in the middle of a larger screen.
        const bool isCentred = Config::APPLI_TYPE == Config::APPLITYPE_STEAM;
        const host::Screen& screen = host::Screen::GetInstance();
        // On a 1920 wide screen a 1280 wide canvas shifts the pointer by 320.
        const auto x =
            static_cast<float>(ToInt(screenCursor_[0]) + (isCentred ? (screen.Width() - GetWidth()) / 2 : 0));
        const auto y =
            static_cast<float>(ToInt(screenCursor_[1]) + (isCentred ? (screen.Height() - GetHeight()) / 2 : 0));
        const int frame = IsJoystickConfirming() ? Varnulib::SCREEN_CURSOR_FINGER : Varnulib::SCREEN_CURSOR_WINDOW;
        Seb& cursor = Varnulib::ScreenCursor();
        cursor.Draw(g, x, y, frame, LAYER);
        if (screenCursorResumptionFrame_ == 0) return;

        // After a jump a large bright copy shrinks into the cursor.
        const int left = screenCursorResumptionFrame_--;
        const int scale = Graph::Easing(1, 12, SCREENCURSOR_RESUME_MAX, left, JUMP_EDGING);
        g.PushMatrix(Matrix::Scale(static_cast<float>(scale), static_cast<float>(scale), 0, 0));
        g.PushRenderMode();
        // Undoes both pushes in reverse order, also when the drawing below throws.
        const Guard end([&] {
            g.PopRenderMode();
            g.PopMatrix();
        });
        g.SetRenderMode(Graphics::OP_ADD, Graph::Easing(0, 160, SCREENCURSOR_RESUME_MAX, left, JUMP_EDGING));
        cursor.Draw(g, x, y, frame, LAYER);
    } catch (const std::exception& e) {
        Swallow(e);
    }
}

}  // namespace sorel::varnu::ui

/*
 * Turns the host's input snapshot into a few static values once a frame and tells the canvas which
 * device is in use. A controller is reported before a touch, so a touch in the game view wins when
 * both come in one frame. The key queries read the current snapshot directly and don't depend on
 * Update.
 */
#include "app/canvas/KInput.h"

#include <algorithm>

#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "host/input/Input.h"

namespace sorel::varnu::ui {
namespace {

const host::InputSnapshot& Frame() { return host::Input::GetInstance().Frame(); }

bool IsJoystickUsed(const Canvas& canvas) {
    // Takes the indexes below the first stick as the buttons, so a button numbered behind it would
    // not be noticed here.
    for (int button = 0; button < Canvas::JOYSTICK_INDEX_StickLLeft; button++) {
        if (canvas.GetJoystickButton(button)) return true;
    }
    constexpr int STICKS[] = {Canvas::JOYSTICK_INDEX_StickLLeft, Canvas::JOYSTICK_INDEX_StickLUp,
                              Canvas::JOYSTICK_INDEX_StickRLeft, Canvas::JOYSTICK_INDEX_StickRUp};
    return std::any_of(std::begin(STICKS), std::end(STICKS),
                       [&](int stick) { return canvas.GetJoystickAxis(stick) != 0; });
}

}  // namespace

void KInput::Update() {
    const host::InputSnapshot& input = Frame();
    Canvas& canvas = Canvas::GetInstance();
    anyKey = input.AnyHeld();
    anyKeyboard = false;
    wheel = input.Axis("Mouse ScrollWheel");
    anyJoystick = IsJoystickUsed(canvas);
    if (anyJoystick) canvas.SetCurrentInputDevice(InputDevices::Joystick);
    if (!canvas.IsFingerTouch() || input.Touches().empty()) return;

    const auto [x, y] = Canvas::TouchPosition(input.Touches()[0]);
    if (canvas.CheckInGameView(static_cast<float>(x), static_cast<float>(y))) {
        canvas.SetCurrentInputDevice(InputDevices::Touch);
    } else if (!anyJoystick && canvas.GetCurrentInputDevice() == InputDevices::Unknown) {
        // A touch beside the game view only settles a device that is still Unknown; a known one
        // stays.
        canvas.SetCurrentInputDevice(InputDevices::Keyboard);
    }
}

bool KInput::GetKey(int key) { return Frame().IsHeld(key); }
bool KInput::GetKeyDown(int key) { return Frame().WentDown(key); }
bool KInput::GetKeyUp(int key) { return Frame().WentUp(key); }

}  // namespace sorel::varnu::ui

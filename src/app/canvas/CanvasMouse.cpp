/*
 * Turns the mouse into touch events, so that the surfaces need no mouse code of their own.
 * ReadMouse takes one frame, live or replayed, starts a requested capture and lets PressByMouse
 * send down, move and up through OnTouchEvent. onMousePosition_ links the frames: it holds the
 * last sent position during a press and is empty otherwise. The right button and the wheel are
 * handled after that, because the wheel depends on whether a press is running.
 */
#include <fmt/format.h>

#include <utility>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/canvas/MouseFrame.h"
#include "app/canvas/WheelPinch.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/replay/ActionReplay.h"
#include "app/touch/MotionEvent.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"

// The mouse of a desktop host. On any other it is a finger, and none of this runs.
namespace sorel::varnu::ui {
namespace {

using host::HostKey;

// In the paint mode the mouse paints while Shift is held.
bool IsPainting() {
    const host::InputSnapshot& input = host::Input::GetInstance().Frame();
    return !Config::JOYSTICK_ENABLE && IApplication::IsPaintModeEnable() &&
           (input.IsHeld(HostKey::LEFT_SHIFT) || input.IsHeld(HostKey::RIGHT_SHIFT));
}

void CaptureFirstSurface(SurfaceManagerBase& surfaces) {
    const host::Screen& screen = host::Screen::GetInstance();
    const std::pair size(screen.Width(), screen.Height());
    Log::Info(fmt::format("Screen({},{})", size.first, size.second));
    FormManagerBase::CaptureTable table;
    // Other screen sizes leave the table empty.
    if (size == std::pair(1280, 720)) table = {{"1280:720,_1280_720_switch"}};
    if (size == std::pair(1920, 1080)) table = {{"1920:1080,_1920_1080_androidLand"}};
    FormManagerBase::GetInstance()->Capture(surfaces.GetSurfaceList().FirstElement(), table, nullptr, false, true);
}

}  // namespace

MouseFrame MouseFrame::Live(bool capture) {
    const host::InputSnapshot& input = host::Input::GetInstance().Frame();
    return {.scrollDelta_ = {0, input.Scroll()},
            .position_ = {input.MouseX(), input.MouseY(), 0},
            .button_ = {input.IsMouseHeld(LEFT), input.IsMouseHeld(RIGHT)},
            .buttonDown_ = {input.MouseWentDown(LEFT), input.MouseWentDown(RIGHT)},
            .buttonUp_ = {input.MouseWentUp(LEFT), input.MouseWentUp(RIGHT)},
            .wheel_ = input.Axis("Mouse ScrollWheel"),
            .capture_ = capture};
}

// The live mouse, or the next frame of a replay in its place.
MouseFrame Canvas::TakeMouseFrame() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    const bool capturing = forms && forms->IsCapturing();
    // The request is used up here even when it can't be met: without a form manager, or while a
    // capture is already running, it is dropped and not kept for a later frame.
    const bool asked = std::exchange(cpatureStart_, false) && forms;
    if (asked) forms->SetPause(false);
    const MouseFrame live = MouseFrame::Live(asked && !capturing);
    const ActionReplay::Modes mode = ActionReplay::ActiveMode();
    // Replays need the host editor, and a running capture always gets the live mouse.
    if (!Config::HOST_EDITOR || mode == ActionReplay::Modes::None || capturing) return live;

    if (mode == ActionReplay::Modes::Record && !(forms && forms->IsPause())) ActionReplay::Push(live.capture_);
    std::optional<MouseFrame> replayed = ActionReplay::Pop();
    // Without a frame to replay the live mouse fills in, and the application ends once the replay
    // is over.
    if (!replayed) {
        if (ActionReplay::HasEnded()) IApplication::GetCurrentApp()->Terminate();
        return live;
    }
    if (!ActionReplay::IsCaptureEnable()) replayed->capture_ = live.capture_;
    isReplayInput_ = replayed->button_[MouseFrame::LEFT] || replayed->button_[MouseFrame::RIGHT];
    return *replayed;
}

void Canvas::ReadMouse() {
    const MouseFrame mouse = TakeMouseFrame();
    // Comes before the paint check, so a capture also starts while Shift is held.
    if (mouse.capture_ && surfaceManager_) CaptureFirstSurface(*surfaceManager_);
    if (IsPainting()) return;
    PressByMouse(mouse);

    const bool right = mouse.button_[MouseFrame::RIGHT];
    // The exchange compares with the previous frame, so the key goes down once and up once however
    // long the button is held.
    if (std::exchange(onMouseRight_, right) != right && Config::JOYSTICK_ENABLE) {
        constexpr int KEY = HostKey::KEYPAD_0 + 4;
        right ? OnKeyDown(KEY, keypad_) : OnKeyUp(KEY);
    }
    if (!right && !onMousePosition_ && mouse.wheel_ != 0 && GetMouseWheelMode() == 2) onMousePinch_->Turn(mouse.wheel_);
}

void Canvas::PressByMouse(const MouseFrame& mouse) {
    const auto [left, right] = mouse.button_;
    const float x = mouse.position_[0];
    // The mouse counts from the bottom, touches from the top: at height 720 a mouse at 700 gives
    // 20.
    const float y = static_cast<float>(host::Screen::GetInstance().Height()) - mouse.position_[1];
    IApplication::SetMouseCursor({ToInt(x), ToInt(y)});
    if (left || right) {
        // A press outside the game view doesn't replace a known device; it only turns Unknown into
        // Keyboard.
        if (CheckInGameView(x, y)) {
            lastInputDeviceWork_ = InputDevices::Mouse;
        } else if (lastInputDeviceWork_ == InputDevices::Unknown) {
            lastInputDeviceWork_ = InputDevices::Keyboard;
        }
        onMousePinch_->GiveWay();
    }
    // The right button presses only over a component that takes it. If the pointer leaves that
    // component with the left button up, the press ends with ACTION_UP.
    const bool rightClick = right && surfaceManager_ && surfaceManager_->CheckTouchRightComponent(ToInt(x), ToInt(y));
    const auto source = rightClick ? MotionEvent::Source::RIGHT_BUTTON : MotionEvent::Source::MOUSE;
    const auto send = [&](int action) { OnTouchEvent(MotionEvent(action, {{.x = x, .y = y}}, source)); };
    if (!left && !rightClick) {
        if (std::exchange(onMousePosition_, std::nullopt)) send(MotionEvent::ACTION_UP);
    } else if (!onMousePosition_) {
        onMousePosition_ = {x, y};
        AddTouchEffect(x, y);
        send(MotionEvent::ACTION_DOWN);
    } else if (ToInt(x - (*onMousePosition_)[0]) != 0 || ToInt(y - (*onMousePosition_)[1]) != 0) {
        onMousePosition_ = {x, y};
        send(MotionEvent::ACTION_MOVE);
    }
}

}  // namespace sorel::varnu::ui

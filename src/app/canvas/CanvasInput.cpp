/*
 * Turns the state of keyboard, wheel, mouse and controller into key presses and releases for the
 * keypads, the touch surfaces and the forms. DecideKeyState starts a pass: it updates the
 * controller first, then ReadInput compares each key group with its last state and sends only the
 * changes to OnKeyDown and OnKeyUp. These map the host key to a key id and its bit, and drop
 * disabled or refused keys. The keypad settles its state after the sources have reported.
 */
#include <algorithm>
#include <iterator>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/canvas/KInput.h"
#include "app/canvas/KeyEvent.h"
#include "app/canvas/KeyGroups.h"
#include "app/canvas/WheelPinch.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/replay/ActionReplay.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/TypeName.h"
#include "graphics/backend/Offscreen.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"

namespace sorel::varnu::ui {
namespace {

using form::FormBase;
using form::FormManagerBase;
using host::HostKey;
using host::InputSnapshot;

constexpr int VERTICAL = 1;  // ways of the wheel
// A wheel value of 0.1 becomes -4 steps, which is nearer.
constexpr float WHEEL_ZOOM = 40;

Ptr<SurfaceBase> FirstSurface(Ptr<SurfaceManagerBase> surfaces) {
    if (!surfaces || surfaces->GetSurfaceList().IsEmpty()) return nullptr;
    return surfaces->GetSurfaceList().FirstElement();
}

// Shift with the Control of its side turns the wheel sideways, and is no soft key then.
bool IsWheelShift(const InputSnapshot& input, int key) {
    return (key == HostKey::LEFT_SHIFT && input.IsHeld(key) && input.IsHeld(HostKey::LEFT_CONTROL)) ||
           (key == HostKey::RIGHT_SHIFT && input.IsHeld(key) && input.IsHeld(HostKey::RIGHT_CONTROL));
}

bool MovesScreenCursor(int key) {
    // While the pointer is steered on the screen these keys no longer act as keys. Space is
    // missing, so it still selects.
    constexpr int KEYS[] = {HostKey::KEYPAD_ENTER,
                            HostKey::RETURN,
                            HostKey::UP,
                            HostKey::DOWN,
                            HostKey::LEFT,
                            HostKey::RIGHT,
                            'w',
                            's',
                            'a',
                            'd'};
    return std::find(std::begin(KEYS), std::end(KEYS), key) != std::end(KEYS);
}

bool IsGuiOpen() {
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    return app && app->GetGUI_Mode() != IApplication::GUI_MODE_NONE;
}

// All other keys type.
bool SteersGui(int key) { return key == HostKey::RETURN || (key >= HostKey::UP && key <= HostKey::LEFT); }

// Shift paints in the paint mode, and Control is the soft key then.
bool IsShiftSoftKey() { return Config::JOYSTICK_ENABLE || IApplication::IsMetaKeyEnable(); }
bool IsControlSoftKey() {
    return !Config::JOYSTICK_ENABLE && IApplication::IsPaintModeEnable() && IApplication::IsMetaKeyEnable();
}

// The only form shows a world that can be zoomed.
bool AsksForZoom() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (!forms || forms->GetFormsNum() != 1) return false;
    FormBase& form = *forms->GetForm(0);
    for (const Offscreen* offscreen : Offscreen::All()) {
        if (offscreen->LayoutOwner == &form) return true;
    }
    for (const Ref<UIComponent>& component : form.Components()) {
        // The name of the dynamic type is compared, so a derived class with another name does not
        // count.
        const UIComponent& shown = *component;
        if (TypeName(typeid(shown)) == "WorldComponent") return true;
    }
    return false;
}

struct Zoom {
    float steps = 0;  // below 0 nearer
    bool isWheel = false;
};

// A controller's stick comes before the wheel, the keys before both.
Zoom ZoomInput(const InputSnapshot& input, float stick) {
    const bool keys = !IsGuiOpen();
    if (keys && (input.IsHeld('-') || input.IsHeld(HostKey::KEYPAD_MINUS))) return {1};
    if (keys && (input.IsHeld('+') || input.IsHeld(HostKey::KEYPAD_PLUS))) return {-1};
    // The desktop returns here even with a stick at 0, so the wheel and the keys ':' and '=' below
    // are not asked.
    if (stick != 0 || host::Input::IsDesktop()) return {stick};  // there the wheel belongs to the mouse
    if (const float wheel = input.Axis("Mouse ScrollWheel"); wheel != 0) return {wheel * -WHEEL_ZOOM, true};
    return {keys && (input.IsHeld(':') || input.IsHeld('=')) ? -1.0F : 0.0F};
}

}  // namespace

std::vector<KeyGroup> MakeKeyGroups() {
    std::vector<KeyGroup> groups(std::begin(KEY_GROUPS), std::end(KEY_GROUPS));
    // Only the first key of a group is passed on when any of its keys goes down, so the order
    // inside a group matters: Space and Return arrive as KEYPAD_ENTER.
    const KeyGroup select = {{HostKey::KEYPAD_ENTER, HostKey::SPACE, 'z', HostKey::RETURN}};
    // This test comes first because IsShiftSoftKey is true as well whenever Control is the soft
    // key.
    if (IsControlSoftKey()) {
        groups.insert(groups.end(), {{{HostKey::LEFT_CONTROL}}, {{HostKey::RIGHT_CONTROL}}, select});
    } else if (IsShiftSoftKey()) {
        groups.insert(groups.end(), {{{HostKey::LEFT_SHIFT}}, {{HostKey::RIGHT_SHIFT}}, select});
    } else {
        groups.insert(groups.end(), {{{'z'}}, {{'x'}}, {{HostKey::KEYPAD_ENTER, HostKey::SPACE, HostKey::RETURN}}});
    }
    return groups;
}

Ref<FormBase> Canvas::TopForm() {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    return forms ? forms->GetTopForm() : nullptr;
}

void Canvas::DecideKeyState() {
    // IsJoystickDown needs the releases of this pass, so the controller goes first.
    if (Config::JOYSTICK_ENABLE) UpdateJoystickState();
    // Takes the device noted up to now; what ReadInput notes below shows one pass later.
    lastInputDevice_ = lastInputDeviceWork_;
    IApplication::RunOnUiThread([this] { ReadInput(); }, true);
    // Cleared only after WheelStandsFor has used it; what is counted from here on serves the next
    // pass.
    checkUpDownKeyCount_ = 0;
}

void Canvas::ReadInput() {
    const InputSnapshot& input = host::Input::GetInstance().Frame();
    // IsDown sets the first flag again for a wheel step, so it must be cleared before the keys are
    // read.
    Keypad::InvalidKeyRepeat = isReplayInput_ = false;
    // A key, a controller input or another top form ends the sideways wheel that WheelStandsFor
    // tied to a form.
    if (KInput::anyKey || KInput::anyJoystick || !(verticalWheelScrollDialog_ == TopForm())) {
        verticalWheelScrollDialog_ = nullptr;
    }
    if (input.Touches().empty() && !input.IsMouseHeld(0)) invalidTouch_ = false;
    if (IsGuiOpen() && input.IsHeld(HostKey::ESCAPE)) {
        IApplication::GetCurrentApp()->CancelGUI_Dialog();
        SetInputGuardKey();
    }

    {
        // OnKeyDown hands this flag to the keypad; the guard clears it even when a handler throws.
        beginPhysicalInput_ = true;
        const Guard end([this] { beginPhysicalInput_ = false; });
        // Fetched once, so that a press that changes the focus does not send the later keys of
        // this pass elsewhere.
        Keypad& keypad = GetFocusKeypad();
        for (size_t i = 0; i < validKeys_.size(); i++) {
            const int key = validKeys_[i].First();
            const bool down = IsDown(validKeys_[i]);
            // A key held for five passes gives one press and one release; onValidKeys_ holds the
            // last state at the same index.
            if (down == onValidKeys_[i]) continue;
            onValidKeys_[i] = down;
            // KEYPAD_ENTER stands for its whole group here. IsRefused lets F11 and F12 through on
            // a phone once this is set.
            if (down && key == HostKey::KEYPAD_ENTER) hasKeyboard_ = true;
            if (down) {
                OnKeyDown(key, keypad);
            } else {
                OnKeyUp(key);
            }
        }
        if (Config::JOYSTICK_ENABLE) ReadJoystickKeys(keypad);
    }

    if (Config::HOST_EDITOR && input.WentUp(HostKey::F6)) ChangeJoystickButtonType();
    if (input.Touches().empty()) {
        const Zoom zoom = ZoomInput(input, Config::JOYSTICK_ENABLE ? GetJoystickAxis(JOYSTICK_INDEX_StickRUp) : 0);
        // GetMouseWheelMode may search the open form, so it is asked only when there are steps.
        // Outside mode 2 the pinch still gets its update, with 0.
        onMousePinch_->Update(zoom.steps != 0 && GetMouseWheelMode() == 2 ? zoom.steps : 0, zoom.isWheel);
    } else {
        onMousePinch_->GiveWay();
    }
    if (host::Input::IsDesktop()) ReadMouse();
    // Comes after keys, controller and mouse, so that the keypad decides on all reports of this
    // pass.
    CurrentKeypad().DecideKeyState();
    if (KInput::anyKeyboard || KInput::anyJoystick || !input.Touches().empty())
        IApplication::SetMouseCursor(Point::Null);
}

bool Canvas::IsDown(const KeyGroup& group) {
    const InputSnapshot& input = host::Input::GetInstance().Frame();
    for (const int key : group.keys) {
        if (key == HostKey::NONE) break;
        if (IsGuiOpen() && !SteersGui(key)) continue;
        if (IsScreenCursor() && MovesScreenCursor(key)) continue;
        const bool held = input.IsHeld(key);
        if (held) {
            KInput::anyKeyboard = true;
            lastInputDeviceWork_ = InputDevices::Keyboard;
        }
        const bool byWheel = !held && WheelStandsFor(key);
        if (byWheel) Keypad::InvalidKeyRepeat = true;
        if (byWheel || (held && !IsWheelShift(input, key)) || (key == '4' && joystickSkip_)) {
            pressKeyboardCount_++;
            return true;
        }
    }
    // The controller stands in for the first key alone, even when the keys were skipped above.
    return Config::JOYSTICK_ENABLE && IsJoystickDown(group.First());
}

// The wheel moves up and down where forms ask for these keys, else sideways, and then it goes on so on that form.
bool Canvas::WheelStandsFor(int key) {
    const float wheel = KInput::GetMouseWheel();
    if (wheel == 0 || GetMouseWheelMode() == 2) return false;
    const InputSnapshot& input = host::Input::GetInstance().Frame();
    const bool shift = IsWheelShift(input, HostKey::LEFT_SHIFT) || IsWheelShift(input, HostKey::RIGHT_SHIFT);
    const Ptr<SurfaceBase> surface = FirstSurface(surfaceManager_);
    int orientation = surface ? surface->GetMouseWheelOrientation() : 0;
    // With wheel -0.1 and a form that asked for the keys, DOWN is pressed and RIGHT is not. A set
    // verticalWheelScrollDialog_ blocks this and keeps the wheel sideways.
    if (orientation == 0 && checkUpDownKeyCount_ > 0 && !shift && !verticalWheelScrollDialog_) orientation = VERTICAL;
    if (orientation == VERTICAL) return key == (wheel < 0 ? HostKey::DOWN : HostKey::UP);
    if (key != (wheel < 0 ? HostKey::RIGHT : HostKey::LEFT)) return false;
    // Shift turns the wheel only while it is held and ties no form.
    if (!shift) verticalWheelScrollDialog_ = TopForm();
    return true;
}

// On a phone the third and the fourth soft key count once a keyboard or a controller was used. The form editor's forms
// keep the digits for themselves.
bool Canvas::IsRefused(int hostKey) const {
    if (Config::HOST_EDITOR) return false;
    const int id = GetKeyID(hostKey);
    if (Config::USE_FORMEDITOR && id >= KEYID_0 && id <= KEYID_POUND) return TopForm() && TopForm()->IsSubFormEx();
    return (hostKey == HostKey::F11 || hostKey == HostKey::F12) && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID &&
           !hasKeyboard_ && !hasJoystick_;
}

void Canvas::OnKeyDown(int hostKey, Keypad& keypad) {
    if (IsRefused(hostKey)) return;
    // The surfaces get the host key even when it has no id or is disabled.
    if (surfaceManager_) surfaceManager_->OnKeyDown(hostKey, KeyEvent(KeyEvent::ACTION_DOWN, hostKey));
    if (const int key = EnabledKey(hostKey)) {
        keypad.ReportKey(key, true, beginPhysicalInput_);
        if (surfaceManager_) surfaceManager_->OnKeyDown(GetKeyID(hostKey));
    }
    // Stands outside the test above, so back and menu work for a key without an id: 'm' has none.
    if (hostKey == HostKey::BACKSPACE || hostKey == HostKey::ESCAPE || hostKey == 'm') OnBackKey(hostKey);
}

void Canvas::OnKeyUp(int hostKey) {
    if (IsRefused(hostKey)) return;
    if (const int key = EnabledKey(hostKey)) {
        // Released everywhere, since the focus may have moved after the press.
        ReleaseOnAllKeypads(key);
        if (surfaceManager_) surfaceManager_->OnKeyUp(GetKeyID(hostKey));
    }
}

int Canvas::EnabledKey(int hostKey) const {
    const int id = GetKeyID(hostKey);
    // Id 5 gives 32. As id 0 gives 1, the result 0 is free to mean no id or a disabled key.
    return id == -1 ? 0 : static_cast<int>(1U << id) & ~disableKeyBits_;
}

// Back and menu press the soft key that is labelled so. Without one, back goes to the forms.
void Canvas::OnBackKey(int hostKey) {
    if (IApplication::GetCurrentApp()->IsTermination()) return;
    const bool menu = hostKey == 'm';
    if (!menu) GetFocusKeypad().ReportBack();
    const int label = FindSoftLabel(menu ? menuSoftLabels_ : backSoftLabels_, 4);
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (label != -1) {
        // Label 2 clicks KEY_SOFT1 << 2, so the bits of the soft keys must follow each other in
        // the order of the labels.
        KeyClick(KEY_SOFT1 << label);
    } else if (!menu && forms && !CheckInputGuard()) {
        forms->ProcessBackKey(hostKey == HostKey::ESCAPE);
    }
}

int Canvas::GetKeyID(int hostKey) {
    if (hostKey >= HostKey::KEYPAD_0 && hostKey <= HostKey::KEYPAD_0 + 9) return hostKey - HostKey::KEYPAD_0;
    switch (hostKey) {
        case '*':
        case HostKey::KEYPAD_MULTIPLY:
            return KEYID_ASTERISK;
        case '#':
        case HostKey::KEYPAD_DIVIDE:
            return KEYID_POUND;
        case HostKey::LEFT:
            return KEYID_LEFT;
        case HostKey::UP:
            return KEYID_UP;
        case HostKey::RIGHT:
            return KEYID_RIGHT;
        case HostKey::DOWN:
            return KEYID_DOWN;
        case HostKey::RETURN:
        case HostKey::SPACE:
        case HostKey::KEYPAD_ENTER:
            return KEYID_SELECT;
        case HostKey::LEFT_SHIFT:
            // Judged at the time of the call, so the id changes with the mode.
            return IsShiftSoftKey() ? KEYID_SOFT1 : -1;
        case HostKey::RIGHT_SHIFT:
            return IsShiftSoftKey() ? KEYID_SOFT2 : -1;
        case HostKey::LEFT_CONTROL:
            return IsControlSoftKey() ? KEYID_SOFT1 : -1;
        case HostKey::RIGHT_CONTROL:
            return IsControlSoftKey() ? KEYID_SOFT2 : -1;
        case 'z':
        case HostKey::F11:
            return KEYID_SOFT3;
        case 'c':
        case HostKey::F12:
            return KEYID_SOFT4;
        case HostKey::BACKSPACE:
            return Config::USE_FORMEDITOR ? -1 : KEYID_B_BACK;
        default:
            return -1;
    }
}

int Canvas::GetMouseWheelMode() {
    const Ptr<SurfaceBase> surface = FirstSurface(surfaceManager_);
    const int mode = surface ? surface->GetMouseWheelMode() : 0;
    // Only 1 and 2 count as an answer; with anything else, or no surface, the open form decides.
    if (mode == 1 || mode == 2) return mode;
    return AsksForZoom() ? 2 : 1;
}

bool Canvas::CheckInGameView(float x, float y) {
    const Ptr<SurfaceBase> surface = FirstSurface(surfaceManager_);
    if (!surface) return false;
    const float left = static_cast<float>(surface->GetX());
    const float top = static_cast<float>(surface->GetY());
    // The far edges are outside: a surface at x = 100 with a width of 200 takes 100 but not 300.
    return x >= left && x < left + static_cast<float>(surface->GetWidth()) && y >= top &&
           y < top + static_cast<float>(surface->GetHeight());
}

bool Canvas::IsFingerTouch() const {
    // During playback only the replayed input counts, so a finger on the screen changes nothing.
    return isReplayInput_ || (ActionReplay::ActiveMode() != ActionReplay::Modes::Play &&
                              !host::Input::GetInstance().Frame().Touches().empty());
}

bool Canvas::IsAnyInput() const {
    const bool live = ActionReplay::ActiveMode() != ActionReplay::Modes::Play;
    return (live && (KInput::anyKey || KInput::anyJoystick)) || IsFingerTouch();
}

bool Canvas::IsPointingDevice() const {
    return lastInputDevice_ == InputDevices::Touch || lastInputDevice_ == InputDevices::Mouse || IsScreenCursor();
}

}  // namespace sorel::varnu::ui

/*
 * Reads a controller through tables of host buttons and axes and makes presses, releases and
 * repeats out of it. UpdateJoystickState has to run before the queries of the same pass:
 * GetJoystickPress, GetJoystickDown and GetJoystickUp read the state it leaves, and answer false
 * while a guard is up. GetJoystickButton and GetJoystickAxis read the host directly and know no
 * guard. IsJoystickDown and ReadJoystickKeys then feed the result into the key handling of
 * CanvasInput.
 */
#include <fmt/format.h>

#include <cmath>
#include <string_view>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/canvas/KInput.h"
#include "app/form/FormBase.h"
#include "app/joystick/GlyphList.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"

namespace sorel::varnu::ui {
namespace {

using form::FormBase;
using host::HostKey;

// Where an input comes from: a button of the host, or an axis and its direction.
struct Source {
    // A source with neither button nor axis reads as not held and as 0.
    int button = HostKey::NONE;
    std::string_view axis = {};
    float direction = 1;
};

constexpr int PAD = HostKey::PAD_BUTTON_0;
// The place of a row is its input index, and KEY_TO_JOYSTICK repeats the same numbers, so both
// tables must change together. Two rows can share an axis with opposite directions: -0.8 on it
// reads 0.8 in one row and -0.8 in the other, so only one counts as held.
constexpr std::array<Source, Canvas::JOYSTICK_INDEX_MAX> SOURCES = {{
    {PAD},
    {PAD + 1},
    {PAD + 3},
    {PAD + 2},
    {},
    {},
    {PAD + 4},
    {PAD + 5},
    {.axis = "axis13"},
    {.axis = "axis12"},
    {},
    {},
    {.axis = "rightstick1vertical", .direction = -1},
    {.axis = "dpad1_horizontal", .direction = -1},
    {.axis = "rightstick1vertical"},
    {.axis = "dpad1_horizontal"},
    {.axis = "leftstick1horizontal"},
    {.axis = "leftstick1vertical"},
    {},
    {},
    {.axis = "joystick1_right_trigger"},
    {.axis = "rightstick1horizontal"},
}};

struct JoystickKey {
    Keys key;
    int input;
};

constexpr JoystickKey KEY_TO_JOYSTICK[] = {
    {Keys::A, 0},
    {Keys::B, 1},
    {Keys::X, 2},
    {Keys::Y, 3},
    {Keys::L, 6},
    {Keys::R, 7},
    {Keys::ZL, 8},
    {Keys::ZR, 9},
    {Keys::Plus, 10},
    {Keys::Minus, 11},
    {Keys::Left, 12},
    {Keys::Up, 13},
    {Keys::Right, 14},
    {Keys::Down, 15},
    {Keys::LStickLeft, 16},
    {Keys::LStickUp, 17},
    {Keys::LStickRight, 18},
    {Keys::LStickDown, 19},
    {Keys::RStickLeft, 20},
    {Keys::RStickUp, 21},
    {Keys::RStickRight, 22},
    {Keys::RStickDown, 23},
};

// Serves as the press limit and as the dead zone. Exactly 0.5 is not a press, yet it passes the
// dead zone.
constexpr float HALF = 0.5F;
constexpr int GUARD_FRAMES = 2;  // that the guard lasts after the last input

// Under the form editor two keys of the keyboard stand for the lower shoulders.
bool IsHeldAsKey(size_t button) {
    if (!Config::USE_FORMEDITOR) return false;
    const host::InputSnapshot& input = host::Input::GetInstance().Frame();
    return (button == Canvas::JOYSTICK_INDEX_ZL && input.IsHeld('z')) ||
           (button == Canvas::JOYSTICK_INDEX_ZR && input.IsHeld('c'));
}

// The remainder keeps lookups inside the tables: JOYSTICK_INDEX_MAX itself lands on input 0.
size_t Input(int index) { return static_cast<size_t>(index) % Canvas::JOYSTICK_INDEX_MAX; }

// Has the button its usual meaning on the form: A and Y confirm, B cancels, X opens the menu?
bool IsBound(const FormBase& form, int button) {
    switch (button) {
        case Canvas::JOYSTICK_INDEX_A:
            return form.JoystickAKeycode() == HostKey::KEYPAD_ENTER;
        case Canvas::JOYSTICK_INDEX_B:
            return form.JoystickBKeycode() == HostKey::BACKSPACE;
        case Canvas::JOYSTICK_INDEX_X:
            return form.JoystickXKeycode() == 'm';
        // Any other button is judged as if it were Y.
        default:
            return form.JoystickYKeycode() == HostKey::KEYPAD_ENTER;
    }
}

}  // namespace

bool Canvas::IsJoystickEnable() { return Config::JOYSTICK_ENABLE; }

bool Canvas::GetJoystickButton(int index) const {
    const Source& source = SOURCES[Input(index)];
    if (source.button != HostKey::NONE) return host::Input::GetInstance().Frame().IsHeld(source.button);
    // The sticks are not in this list, so they do not count as a button, however far they are
    // pushed.
    const bool likeButton = index == JOYSTICK_INDEX_ZL || index == JOYSTICK_INDEX_ZR ||
                            (index >= JOYSTICK_INDEX_Left && index <= JOYSTICK_INDEX_Down);
    return likeButton && GetJoystickAxis(index) > HALF;
}

float Canvas::GetJoystickAxis(int index) const {
    if (index < 0 || index >= JOYSTICK_INDEX_MAX) return 0;
    const Source& source = SOURCES[static_cast<size_t>(index)];
    if (source.axis.empty()) return 0;
    const float value = host::Input::GetInstance().Frame().Axis(source.axis) * source.direction;
    const bool isCross = index == JOYSTICK_INDEX_Up || index == JOYSTICK_INDEX_Down;
    if (isCross && value != 0 && Config::PRINT) Log::Info(fmt::format("{} {}", source.axis, value));
    return value;
}

// Held inputs repeat: down in their first frame, and from the eleventh on in each.
void Canvas::UpdateJoystickState() {
    for (size_t i = 0; i < joystick_.size(); i++) {
        JoystickInput& input = joystick_[i];
        const bool held = GetJoystickButton(static_cast<int>(i)) || IsHeldAsKey(i);
        // up and down are worked out from the old count, so the count may change only after them.
        input.up = !held && input.press > 0;
        input.down = held && (input.press == 0 || input.press >= defaultKeyRepeatInterval_);
        if (held && input.press == 0) {
            // The form at the time of the press is kept, so IsJoystickDown can ignore a release
            // that reaches another form.
            if (i == JOYSTICK_INDEX_X) pressedXButtonForm_ = TopForm();
            if (i == JOYSTICK_INDEX_Y) pressedYButtonForm_ = TopForm();
        }
        input.press = held ? input.press + 1 : 0;
        hasJoystick_ = hasJoystick_ || held;
    }
}

bool Canvas::AnswersJoystick() {
    // CheckJoystickGuard changes its own state, and the order here runs it only when the first two
    // tests pass.
    return !invalidJoystick_ && !CheckInputGuard() && !CheckJoystickGuard() && Config::JOYSTICK_ENABLE;
}

bool Canvas::GetJoystickPress(int index) { return AnswersJoystick() && joystick_[Input(index)].press > 0; }
bool Canvas::GetJoystickDown(int index) { return AnswersJoystick() && joystick_[Input(index)].down; }
bool Canvas::GetJoystickUp(int index) { return AnswersJoystick() && joystick_[Input(index)].up; }

int Canvas::GetJoystickPressCount(int index) const {
    // The plain count, with no guard in between; GetJoystickHoldDown adds the guards.
    return Config::JOYSTICK_ENABLE ? joystick_[Input(index)].press : 0;
}

bool Canvas::GetJoystickHoldDown(int index, int frames) {
    if (!AnswersJoystick()) return false;
    const int count = GetJoystickPressCount(index);
    if (count > 0 && Config::PRINT) Log::Info(fmt::format("GetJoystickHoldDown({})    {}/{}", index, count, frames));
    // Stays true in each further frame of the hold, and with frames = 0 also without one.
    return count >= frames;
}

float Canvas::GetJoystickAnalog(int index, bool asobi) const {
    if (!Config::JOYSTICK_ENABLE) return 0;
    const float value = GetJoystickAxis(index);
    // With asobi a value of 0.4 becomes 0 and 0.6 stays 0.6; nothing is stretched over the dead
    // zone.
    return asobi && std::abs(value) < HALF ? 0 : value;
}

bool Canvas::GetJoystickAnalogPress(int index, bool asobi) {
    return AnswersJoystick() && GetJoystickAnalog(index, asobi) != 0;
}

bool Canvas::CheckJoystickGuard() {
    if (inputGuardJoystick_) {
        if (KInput::anyJoystick) return true;
        inputGuardJoystick_ = false;
        // When the flag falls in frame 100, the guard still holds in 100 and 101 and ends in 102.
        inputGuardJoystickAppFrame_ = IApplication::TotalFrames();
    }
    return IApplication::TotalFrames() - inputGuardJoystickAppFrame_ < GUARD_FRAMES;
}

int Canvas::GetJoystickIndex(int key) {
    if ((key & KEY_GAMEPAD) == 0) return -1;
    for (const JoystickKey& row : KEY_TO_JOYSTICK) {
        // All bits of the row must be in the key. If several rows fit, the first one wins, so A
        // with B gives 0.
        if ((static_cast<int>(row.key) & ~key) == 0) return row.input;
    }
    return -1;
}

int Canvas::GetJoystickKey(int index) {
    for (const JoystickKey& row : KEY_TO_JOYSTICK) {
        if (row.input == index) return static_cast<int>(row.key);
    }
    return 0;
}

int Canvas::GetJoystick2Keycode(int index) const {
    return index == JOYSTICK_INDEX_ZL   ? assignedKeyCodeZL_
           : index == JOYSTICK_INDEX_ZR ? assignedKeyCodeZR_
                                        : static_cast<int>(HostKey::NONE);
}

void Canvas::SetJoystickKeyCode(int hostKeyZL, int hostKeyZR) {
    assignedKeyCodeZL_ = hostKeyZL;
    assignedKeyCodeZR_ = hostKeyZR;
}

// Does a button or the stick stand in for the host key? Buttons do so in the frame in which they are let go.
bool Canvas::IsJoystickDown(int hostKey) {
    const Ref<FormBase> top = TopForm();
    // The release is true for one pass, so ReadInput sees the key go down in it and up in the
    // next.
    const auto released = [&](int button) { return top && IsBound(*top, button) && GetJoystickUp(button); };
    const auto points = [&](int axis, int way, int button) {
        // A stick at -0.7 with way -1 gives 0.7 and counts as pressed. Unlike the buttons, a
        // direction holds as long as it is pushed, and neither part asks the guards.
        return IsJoystick() && (GetJoystickAxis(axis) * static_cast<float>(way) > HALF || GetJoystickButton(button));
    };
    switch (hostKey) {
        case HostKey::BACKSPACE:
            // Unlike confirming, this does not ask for the joystick mode, so cancel also works
            // with the pointer.
            return released(GetJoystickKeyCancel());
        case HostKey::KEYPAD_ENTER:
            return IsJoystick() &&
                   (released(GetJoystickKeyOK()) || (released(JOYSTICK_INDEX_Y) && pressedYButtonForm_ == top));
        case 'm':
            return !IsRemocon() && released(JOYSTICK_INDEX_X) && pressedXButtonForm_ == top;
        case HostKey::UP:
            return points(JOYSTICK_INDEX_StickLUp, -1, JOYSTICK_INDEX_Up);
        case HostKey::DOWN:
            return points(JOYSTICK_INDEX_StickLUp, 1, JOYSTICK_INDEX_Down);
        case HostKey::RIGHT:
            return points(JOYSTICK_INDEX_StickLLeft, 1, JOYSTICK_INDEX_Right);
        case HostKey::LEFT:
            return points(JOYSTICK_INDEX_StickLLeft, -1, JOYSTICK_INDEX_Left);
        case HostKey::F11:
            return GetJoystickUp(JOYSTICK_INDEX_ZL);
        case HostKey::F12:
            return GetJoystickUp(JOYSTICK_INDEX_ZR);
        case HostKey::RIGHT_SHIFT:
            return GetJoystickUp(JOYSTICK_INDEX_R);
        case HostKey::LEFT_SHIFT:
            return GetJoystickUp(JOYSTICK_INDEX_L);
        default:
            return false;
    }
}

bool Canvas::IsJoystickConfirming() const {
    const Ref<FormBase> top = TopForm();
    // Follows the button while it is held, not its release, which gives DrawScreenCursor its
    // finger picture. top may be read here because the return tests it first.
    const auto held = [&](int button) { return IsBound(*top, button) && GetJoystickButton(button); };
    return top && (held(GetJoystickKeyOK()) || held(JOYSTICK_INDEX_Y));
}

void Canvas::ReadJoystickKeys(Keypad& keypad) {
    if (IsJoystick()) {
        const float h = GetJoystickAxis(JOYSTICK_INDEX_StickLLeft);
        const float v = GetJoystickAxis(JOYSTICK_INDEX_StickLUp);
        // The third value is the length, 1 for (0.6, 0.8), which GetJoystickPointer compares with
        // its limit.
        joystickPointer_ = {h, v, std::sqrt(h * h + v * v)};
    }
    static const bool debug = Config::DEBUG;  // a development build, whatever is toggled here
    if (debug && GetJoystickUp(JOYSTICK_INDEX_Minus)) Config::SHOW_FPS = Config::DEBUG = !Config::DEBUG;
    if (Config::DEBUG && GetJoystickUp(JOYSTICK_INDEX_Minus)) RaiseJoystickButtonDraw();
    for (int button = 0; joystickButtonDraw_ && button < JOYSTICK_INDEX_MAX; button++) {
        if (GetJoystickUp(button)) joystickButtonDraw_->Wear(button);
    }
    for (const int button : {JOYSTICK_INDEX_ZL, JOYSTICK_INDEX_ZR}) {
        // The repeats of GetJoystickDown call OnKeyDown again during a long hold, while the
        // release comes once.
        if (GetJoystickDown(button)) OnKeyDown(GetJoystick2Keycode(button), keypad);
        if (GetJoystickUp(button)) OnKeyUp(GetJoystick2Keycode(button));
    }
}

std::optional<std::array<float, 3>> Canvas::GetJoystickPointer(bool enableAsobi) const {
    // A length equal to the limit still passes.
    if (enableAsobi && joystickPointer_[2] < joystickPointerAsobi_) return {};
    return joystickPointer_;
}

}  // namespace sorel::varnu::ui

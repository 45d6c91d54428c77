#pragma once

#include <array>
#include <atomic>
#include <bitset>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "app/canvas/InputDevices.h"
#include "app/canvas/Keypad.h"
#include "app/canvas/Keys.h"
#include "core/Ref.h"

namespace sorel::host {
struct Touch;
}
namespace sorel::varnu::ad {
class AdMobView;
}
namespace sorel::varnu::graphics {
class MeshManager;
}
namespace sorel::varnu::surface {
class MotionEvent;
class SurfaceManagerBase;
}  // namespace sorel::varnu::surface

namespace sorel::varnu::ui {

class Font;
class GlyphList;
class Graphics;
class WheelPinch;
struct KeyGroup;
struct MouseFrame;

// The one display, as phones had it: paint frames, soft keys with their labels, the state of keys, fingers and
// controllers, and the services of the device. Keys are masks of Keys, host keys codes of HostKey.
class Canvas {
public:
    // The four soft keys, and the labels that belong to them. No label differs from an empty one: it matches nothing.
    static constexpr int SOFT_KEY_1 = 0;
    static constexpr int SOFT_KEY_2 = 1;
    static constexpr int SOFT_KEY_3 = 2;
    static constexpr int SOFT_KEY_4 = 3;
    using SoftLabel = std::optional<std::string>;

    // The same values as those of Keys.
    static constexpr int KEY_0 = 0x1;
    static constexpr int KEY_1 = 0x2;
    static constexpr int KEY_2 = 0x4;
    static constexpr int KEY_3 = 0x8;
    static constexpr int KEY_4 = 0x10;
    static constexpr int KEY_5 = 0x20;
    static constexpr int KEY_6 = 0x40;
    static constexpr int KEY_7 = 0x80;
    static constexpr int KEY_8 = 0x100;
    static constexpr int KEY_9 = 0x200;
    static constexpr int KEY_ASTERISK = 0x400;
    static constexpr int KEY_POUND = 0x800;
    static constexpr int KEY_GAMEPAD1 = 0x1000;
    static constexpr int KEY_GAMEPAD2 = 0x2000;
    static constexpr int KEY_GAMEPAD = 0x3000;
    static constexpr int KEY_LEFT = 0x10000;
    static constexpr int KEY_UP = 0x20000;
    static constexpr int KEY_RIGHT = 0x40000;
    static constexpr int KEY_DOWN = 0x80000;
    static constexpr int KEY_SELECT = 0x100000;
    static constexpr int KEY_SOFT1 = 0x200000;
    static constexpr int KEY_SOFT2 = 0x400000;
    static constexpr int KEY_SOFT3 = 0x800000;
    static constexpr int KEY_SOFT4 = 0x1000000;

    // Bit numbers of keys.
    static constexpr int KEYID_0 = 0;
    static constexpr int KEYID_9 = 9;
    static constexpr int KEYID_ASTERISK = 10;
    static constexpr int KEYID_POUND = 11;
    static constexpr int KEYID_GAMEPAD1 = 12;
    static constexpr int KEYID_GAMEPAD2 = 13;
    static constexpr int KEYID_LEFT = 16;
    static constexpr int KEYID_UP = 17;
    static constexpr int KEYID_RIGHT = 18;
    static constexpr int KEYID_DOWN = 19;
    static constexpr int KEYID_SELECT = 20;
    static constexpr int KEYID_SOFT1 = 21;
    static constexpr int KEYID_SOFT2 = 22;
    static constexpr int KEYID_SOFT3 = 23;
    static constexpr int KEYID_SOFT4 = 24;
    static constexpr int KEYID_USER1 = 25;
    static constexpr int KEYID_USER6 = 30;
    static constexpr int KEYID_B_BACK = 31;

    static Canvas& GetInstance();
    static Ptr<Canvas> GetInstance(bool make);  // null when there is none and none is to be made
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    // Painting. One frame is painted between BeginPaint and EndPaint; without a context it is the screen's own, and
    // null when that is already being painted. meshId -1 means all mesh managers of the context.
    Ptr<Graphics> BeginPaint() { return BeginPaint(nullptr, -1); }
    Ptr<Graphics> BeginPaint(Ptr<Graphics> g, int meshId);
    Ptr<Graphics> BeginAlterStaticRender(Ptr<Graphics> g, int meshId);  // to change retained meshes
    void EndPaint() { EndPaint(graphics_, -1); }
    void EndPaint(Ptr<Graphics> g, int meshId);
    void EndAlterStaticRender(Ptr<Graphics> g, int meshId);
    Ptr<Graphics> GetGraphicsInstance() { return graphics_; }  // null outside a paint
    void DrawScreenCursor(Graphics& g);

    void SetSurfaceManager(Ptr<surface::SurfaceManagerBase> manager) { surfaceManager_ = manager; }
    Ptr<surface::SurfaceManagerBase> GetSurfaceManager() { return surfaceManager_; }

    // Soft keys. Labels are set during the frame and shown together by UpdateSoftLabel; keys go by the shown ones.
    void SetSoftLabel(const SoftLabel& sk1, const SoftLabel& sk2, const SoftLabel& sk3, const SoftLabel& sk4);
    void SetSoftLabel(int type, const SoftLabel& label);  // shows all four at once
    void UpdateSoftLabel();
    const SoftLabel& GetSoftLabelL() const { return showSoftLabel_[SOFT_KEY_1]; }
    const SoftLabel& GetSoftLabelR() const { return showSoftLabel_[SOFT_KEY_2]; }
    const SoftLabel& GetSoftLabel(int id) const { return showSoftLabel_.at(static_cast<size_t>(id)); }
    // Words that make a soft key the back key, or the menu key; letter case doesn't count.
    void RegistBackSoftLabel(const std::string& label);
    void UnregistBackSoftLabel(const std::string& label);
    void RegistMenuSoftLabel(const std::string& label);
    void UnregistMenuSoftLabel(const std::string& label);
    int GetShowBackSoftKey() const;  // KEY_SOFT1 or KEY_SOFT2; -1 when neither shows such a word
    int GetShowMenuSoftKey() const;

    // The screen in pixels.
    int GetWidth();
    int GetHeight();
    int GetWidth2() { return GetWidth(); }
    int GetHeight2() { return GetHeight(); }
    void SetAspectRatio(int width, int height);
    void SetAspectRatio();  // as the screen is
    void SetBackground(int argb) { background_ = argb; }
    void SetBackColor(int argb) { background_ = argb; }
    int GetBackColor() const { return background_; }
    int GetStatusBarHeight();
    int GetStatusBarPosition();
    bool IsFullscreen();
    void Fullscreen(bool enable);

    // Keys. While an input guard is in force every question is answered with false. A pulse is a key that went down in
    // this frame: CheckKeyPulse takes it, GetKeyPulse leaves it for others.
    bool CheckKeyState(int key);
    bool CheckKeyPulse(int key);
    bool GetKeyPulse(int key);
    bool CheckKeyRepeat(int key) { return CheckKeyRepeat(key, defaultKeyRepeatInterval_); }
    bool CheckKeyRepeat(int key, int interval);
    bool CheckKeyDouble(int key) { return CheckKeyDouble(key, defaultKeyDoubleInterval_); }
    bool CheckKeyDouble(int key, int interval);
    bool CheckKeyState(Keys key) { return CheckKeyState(static_cast<int>(key)); }
    bool CheckKeyPulse(Keys key) { return CheckKeyPulse(static_cast<int>(key)); }
    bool GetKeyPulse(Keys key) { return GetKeyPulse(static_cast<int>(key)); }
    bool CheckKeyRepeat(Keys key) { return CheckKeyRepeat(static_cast<int>(key)); }
    bool CheckKeyRepeat(Keys key, int interval) { return CheckKeyRepeat(static_cast<int>(key), interval); }
    bool CheckKeyDouble(Keys key) { return CheckKeyDouble(static_cast<int>(key)); }
    bool CheckKeyDouble(Keys key, int interval) { return CheckKeyDouble(static_cast<int>(key), interval); }
    int GetKeyState();
    int GetKeypadState();
    bool CheckPhysicalKey();
    void SetKeyRepeatInterval(int frames) { defaultKeyRepeatInterval_ = frames; }
    int GetKeyRepeatInterval() const { return defaultKeyRepeatInterval_; }
    void SetKeyDoubleInterval(int frames) { defaultKeyDoubleInterval_ = frames; }
    int GetKeyDoubleInterval() const { return defaultKeyDoubleInterval_; }
    bool HasKeyboard() const { return pressKeyboardCount_ > 0; }

    // Keys pressed by touch areas and programs. A click is held for the next latched frame.
    void KeyDown(int key, bool pulse);
    void KeyUp(int key);
    void KeyClick(int key);
    void KeyClickImmediate(int key);  // can be read at once
    void KeyUp(Keys key) { KeyUp(static_cast<int>(key)); }
    void KeyClick(Keys key) { KeyClick(static_cast<int>(key)); }
    void KeyClickImmediate(Keys key) { KeyClickImmediate(static_cast<int>(key)); }
    void SetDisableKeyBits(int keyBits) { disableKeyBits_ = keyBits; }  // by key id

    void SetInputGuard(long long ms);  // for that time; more than 10 seconds are none
    void SetInputGuardKey();           // until no key is held
    void SetInputGuardJoystick();
    void SetInputGuard(const Ref<form::FormBase>& form, bool guard);  // while the form is on top
    bool CheckInputGuard();
    void ClearKeyBuffer();  // forgets all keys and touches: held fingers have to lift first

    Keypad& CurrentKeypad() { return currentKeypad_ ? *currentKeypad_ : keypad_; }
    void SetCurrentKeypad(Ptr<Keypad> keypad) { currentKeypad_ = keypad; }
    Keypad& GetFocusKeypad();  // the one that keys are reported to: a modal component's, else the canvas's own

    // The frame's input: keys, pads, mouse and wheel once per update, fingers in the GUI pass.
    void DecideKeyState();
    void OnInputUpdate();
    static int GetKeyID(int hostKey);                                   // -1 when no key belongs to it
    static std::array<int, 2> TouchPosition(const host::Touch& touch);  // pixels, y pointing down
    bool OnTouchEvent(const surface::MotionEvent& event);
    bool OnTrackballEvent(const surface::MotionEvent& event);
    bool IsTouchCancel() const { return touchCancel_; }
    void ClearTouchCancel() { touchCancel_ = false; }
    bool IsFingerTouch() const;
    static int GetTouchCount();  // fingers on the screen
    bool IsAnyInput() const;
    bool CheckInGameView(float x, float y);  // pixels, y down
    int GetMouseWheelMode();                 // 1 arrow keys, 2 zoom
    InputDevices GetCurrentInputDevice() const { return lastInputDevice_; }
    void SetCurrentInputDevice(InputDevices device) { lastInputDeviceWork_ = device; }
    bool IsPointingDevice() const;
    void CaptureStart() { cpatureStart_ = true; }  // a screenshot in the next input pass of a desktop host

    // For development. The overlays draw only with Config DEBUG; -1 is the usual place.
    static void DrawStringBG(Graphics& g, const std::string& text, int x, int y, int fontSize, int textColor,
                             int bgColor, int anchor);
    void DrawDebugInfo(Graphics& g, int dx, int dy);
    static void DrawDebugForm(Graphics& g);
    bool IsGameSkip() const;                   // fast-forward is asked for
    static bool IsTimeSkip();                  // the surfaces then show for how long
    inline static int64_t timeSkipStart_ = 0;  // TimeUtil's milliseconds; 0: nothing has begun it
    static bool IsMessageSkip() { return false; }

    // Where the screen was touched.
    void AddTouchEffect(float x, float y);
    void DrawTouchEffect(Graphics& g);

    // Controllers: 24 inputs by number. Without Config JOYSTICK_ENABLE only the raw readings answer.
    enum Joystick {
        JOYSTICK_INDEX_A = 0,
        JOYSTICK_INDEX_B = 1,
        JOYSTICK_INDEX_X = 2,
        JOYSTICK_INDEX_Y = 3,
        JOYSTICK_INDEX_StickL = 4,
        JOYSTICK_INDEX_StickR = 5,
        JOYSTICK_INDEX_L = 6,
        JOYSTICK_INDEX_R = 7,
        JOYSTICK_INDEX_ZL = 8,
        JOYSTICK_INDEX_ZR = 9,
        JOYSTICK_INDEX_Plus = 10,
        JOYSTICK_INDEX_Minus = 11,
        JOYSTICK_INDEX_Left = 12,
        JOYSTICK_INDEX_Up = 13,
        JOYSTICK_INDEX_Right = 14,
        JOYSTICK_INDEX_Down = 15,
        JOYSTICK_INDEX_StickLLeft = 16,
        JOYSTICK_INDEX_StickLUp = 17,
        JOYSTICK_INDEX_StickLRight = 18,
        JOYSTICK_INDEX_StickLDown = 19,
        JOYSTICK_INDEX_StickRLeft = 20,
        JOYSTICK_INDEX_StickRUp = 21,
        JOYSTICK_INDEX_StickRRight = 22,
        JOYSTICK_INDEX_StickRDown = 23,
        JOYSTICK_INDEX_MAX = 24
    };
    // Glyphs that stand for no single input.
    enum {
        JOYSTICK_INDEX_LeftSL = 24,
        JOYSTICK_INDEX_LeftSR,
        JOYSTICK_INDEX_RightSL,
        JOYSTICK_INDEX_RightSR,
        JOYSTICK_INDEX_Dpad,
        JOYSTICK_INDEX_Lanalog,
        JOYSTICK_INDEX_Ranalog,
        JOYSTICK_INDEX_Home,
        JOYSTICK_INDEX_DpadN,
        JOYSTICK_INDEX_DpadALL,
        JOYSTICK_INDEX_DpadUD,
        JOYSTICK_INDEX_DpadLR,
        JOYSTICK_INDEX_LanalogN,
        JOYSTICK_INDEX_LanalogALL,
        JOYSTICK_INDEX_LanalogUD,
        JOYSTICK_INDEX_LanalogLR,
        JOYSTICK_INDEX_RanalogN,
        JOYSTICK_INDEX_RanalogALL,
        JOYSTICK_INDEX_RanalogUD,
        JOYSTICK_INDEX_RanalogLR
    };
    // Whose buttons are shown.
    enum {
        JOYSTICK_BUTTON_OFF,
        JOYSTICK_BUTTON_SWITCH,
        JOYSTICK_BUTTON_PS4,
        JOYSTICK_BUTTON_XBOX,
        JOYSTICK_BUTTON_MAX
    };
    int joystickButtonType_ = JOYSTICK_BUTTON_SWITCH;
    int GetJoystickButtonType() const { return joystickButtonType_; }
    void ChangeJoystickButtonType() { joystickButtonType_ = (joystickButtonType_ + 1) % JOYSTICK_BUTTON_MAX; }

    // Glyphs that fade as their button is used. A form registers them in each draw, in screen pixels and percent; they
    // exist only on consoles and under joystick emulation.
    void SetJoystickButtonDraw(int button, int x, int y, int registerID, int scale);
    void ResetJoystickButtonDraw();
    void RaiseJoystickButtonDraw();  // all are at full strength again
    void DrawJoystickButtons(Graphics& g);
    void SetSteamOffsetEnable(bool enable) { steamOffsetEnable_ = enable; }
    bool IsSteamOffsetEnable() const { return steamOffsetEnable_; }

    static constexpr int CONTROLLER_TYPE_JOYSTICK = 0;
    static constexpr int CONTROLLER_TYPE_REMOTECONTROLLER = 1;
    static constexpr int CONTROLLER_TYPE_SCREENCURSOR = 2;

    static bool IsJoystickEnable();
    bool GetJoystickButton(int index) const;  // the raw readings
    float GetJoystickAxis(int index) const;
    bool GetJoystickPress(int index);
    bool GetJoystickDown(int index);  // went down, or repeats
    bool GetJoystickUp(int index);
    int GetJoystickPressCount(int index) const;
    bool GetJoystickHoldDown(int index, int frames);
    float GetJoystickAnalog(int index, bool asobi) const;  // asobi: small movements read as 0
    bool GetJoystickAnalogPress(int index, bool asobi);
    bool CheckJoystickGuard();
    void SetJoystickSkip(bool skip) { joystickSkip_ = skip; }  // in development: the key 4 counts as held
    bool IsJoystickSkip() const { return joystickSkip_; }
    bool InvalidJoystick() const { return invalidJoystick_; }
    void SetInvalidJoystick(bool invalid) { invalidJoystick_ = invalid; }
    static int GetJoystickIndex(int key);      // the input of a controller key, or -1
    static int GetJoystickKey(int index);      // and the key of an input, or 0
    int GetJoystick2Keycode(int index) const;  // the host key that ZL or ZR stands for
    void SetJoystickKeyCode(int hostKeyZL, int hostKeyZR);
    void SetJoystickKeyReverse(bool reverse) { joystickKeyReverse_ = reverse; }  // OK and cancel swapped
    int GetJoystickKeyOK() const { return joystickKeyReverse_ ? JOYSTICK_INDEX_B : JOYSTICK_INDEX_A; }
    int GetJoystickKeyCancel() const { return joystickKeyReverse_ ? JOYSTICK_INDEX_A : JOYSTICK_INDEX_B; }
    void SetJoystickAsobi(float length) { joystickPointerAsobi_ = length; }
    std::optional<std::array<float, 3>> GetJoystickPointer(bool enableAsobi) const;  // x, y and length
    void ChangeControllerType();
    void SetControllerType(int controllerType);
    bool IsJoystick() const { return ControllerType() == CONTROLLER_TYPE_JOYSTICK; }
    bool IsRemocon() const { return ControllerType() == CONTROLLER_TYPE_REMOTECONTROLLER; }
    bool IsScreenCursor() const { return ControllerType() == CONTROLLER_TYPE_SCREENCURSOR; }
    bool IsPointingMode() const { return !IsJoystick(); }
    bool IsJcMouse() const { return false; }
    void SetScreenPointer(float x, float y) { SetScreenCursor(x, y); }
    void SetScreenCursor(float x, float y);  // kept away from the edges
    void JumpScreenCursor(float x, float y);
    Ptr<const std::array<float, 2>> GetScreenCursor() const;  // null in joystick mode

    // The device's services.
    static bool OpenBrowser(const std::string& url);  // false when it couldn't be opened
    static bool JumpReview();
    static void BackLight(bool) {}
    static bool IsLinearFilterEnable() { return false; }  // the host smooths no edges
    static void Vibrator(bool on) {
        if (on) Vibrator(100LL);
    }
    static void Vibrator(long long ms);
    static void Vibrator(const std::vector<long long>& pattern);  // wait and vibrate by turns, in ms
    std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
    inline static int lastOpenBrowserFrame_ = -1;

    // The advert banner exists while Config ADMOB_ENABLE is on. UpdateAdMobView answers whether it began a change.
    bool UpdateAdMobView();
    const Ref<ad::AdMobView>& GetAdMobView() const { return admobView_; }  // null when there is none
    void RemoveAdMobView();
    static std::string GetAdUnitId(const std::string& ids);  // one id, or of "@ja id @en id" that of the language

private:
    Canvas();
    ~Canvas();

    Ptr<Graphics> OpenContext(Ptr<Graphics> g);
    Ptr<Graphics> StartContext(Ptr<Graphics> g, int meshId);
    void CloseContext(Graphics& g, int meshId, void (varnu::graphics::MeshManager::*end)());
    int FindSoftLabel(const std::vector<std::string>& words, int labels) const;  // among the first ones; -1: none

    static Ref<form::FormBase> TopForm();  // null when there is none
    void CountUpDown(int key);
    void ReadInput();
    bool IsDown(const KeyGroup& group);
    bool WheelStandsFor(int hostKey);
    bool IsRefused(int hostKey) const;
    int EnabledKey(int hostKey) const;
    void OnKeyDown(int hostKey, Keypad& keypad);
    void OnKeyUp(int hostKey);
    void OnBackKey(int hostKey);
    void CancelTouches();
    void ReleaseOnAllKeypads(int key);

    void ReadMouse();
    MouseFrame TakeMouseFrame();
    void PressByMouse(const MouseFrame& mouse);

    void UpdateJoystickState();
    void ReadJoystickKeys(Keypad& keypad);
    bool AnswersJoystick();
    bool IsJoystickDown(int hostKey);
    bool IsJoystickConfirming() const;
    int ControllerType() const;

    // Painting and soft keys.
    Ptr<Graphics> graphics_;  // while the screen is being painted
    Own<Graphics> screenGraphics_;
    Own<Font> defaultFont_;
    Ptr<surface::SurfaceManagerBase> surfaceManager_;
    std::array<SoftLabel, 4> softLabel_ = {"", "", {}, {}};
    std::array<SoftLabel, 4> showSoftLabel_ = {"", "", {}, {}};
    std::vector<std::string> backSoftLabels_;
    std::vector<std::string> menuSoftLabels_;
    int background_ = 0;
    float aspectRatio_;  // the height in percent of the width; NaN as the screen is

    Ref<ad::AdMobView> admobView_;
    std::atomic<bool> updateAdMobViewRun_ = false;

    // Keys.
    Keypad keypad_;
    Ptr<Keypad> currentKeypad_;
    int defaultKeyRepeatInterval_ = 10;
    int defaultKeyDoubleInterval_ = 4;
    int disableKeyBits_ = 0;
    int checkUpDownKeyCount_ = 0;
    int pressKeyboardCount_ = 0;
    bool beginPhysicalInput_ = false;
    bool keyStateSelectToAButton_ = false;
    bool hasKeyboard_ = false;
    std::vector<KeyGroup> validKeys_;
    std::bitset<32> onValidKeys_;  // the groups of host keys that are down
    int64_t inputGuardTime_ = 0;
    bool inputGuardAnyKey_ = false;
    std::vector<Weak<form::FormBase>> inputGuardForms_;
    InputDevices lastInputDevice_ = InputDevices::Unknown;
    InputDevices lastInputDeviceWork_ = InputDevices::Unknown;
    Weak<form::FormBase> verticalWheelScrollDialog_;  // the wheel keeps acting sideways on this form

    // Touches and mouse.
    std::vector<std::array<int, 3>> touchEffects_;  // x, y and frame
    bool invalidTouch_ = false;                     // until every finger is up
    bool touchCancel_ = false;
    Own<WheelPinch> onMousePinch_;
    std::optional<std::array<float, 2>> onMousePosition_;  // of the press; none without one
    bool onMouseRight_ = false;
    bool isReplayInput_ = false;
    bool cpatureStart_ = false;

    // Controllers.
    struct JoystickInput {
        int press = 0;  // frames held
        bool down = false, up = false;
    };
    std::array<JoystickInput, JOYSTICK_INDEX_MAX> joystick_;
    Weak<form::FormBase> pressedXButtonForm_;
    Weak<form::FormBase> pressedYButtonForm_;
    std::array<float, 3> joystickPointer_{};
    float joystickPointerAsobi_ = 0.1f;
    bool joystickKeyReverse_ = false;
    bool hasJoystick_ = false;
    bool invalidJoystick_ = false;
    bool inputGuardJoystick_ = false;
    int inputGuardJoystickAppFrame_ = 0;
    bool joystickSkip_ = false;
    int assignedKeyCodeZL_;
    int assignedKeyCodeZR_;
    int controllerIndex_ = 0;
    std::array<float, 2> screenCursor_{};
    int screenCursorResumptionFrame_ = 0;
    int screenCursorDrawFrame_ = 0;
    Own<GlyphList> joystickButtonDraw_;
    bool steamOffsetEnable_ = true;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Canvas;
}

/*
 * Gathers keyboard, mouse, touch and pad input, from SDL events or direct calls, into one snapshot
 * per frame. Handle sorts the events, State collects what they change, and Latch copies it into
 * the snapshot that Frame returns. While a receiver is set, it takes new keys, presses and text in
 * place of the game; a typist gets keys and text alongside the game. Pad input goes to the game in
 * either case. State counts y from the bottom, receivers and the direct calls from the top.
 */
#include "host/input/Input.h"

#include <SDL.h>

#include <cmath>

#include "host/draw/Screen.h"
#include "host/input/Fingers.h"
#include "host/input/InputReceiver.h"
#include "host/input/PadAxes.h"
#include "host/input/Switches.h"
#include "host/input/SystemKeys.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

constexpr int64_t MOUSE = -1;  // as a finger's source
constexpr float FULL_AXIS = 32767;
constexpr float AXIS_AT_REST = 0.15f;  // a stick that nobody touches seldom reads exactly 0

// The pad's buttons by place, so that a pad with other letters plays the same.
int ToPadButton(int button) {
    switch (button) {
        case SDL_CONTROLLER_BUTTON_A:
            return HostKey::PAD_BUTTON_0;
        case SDL_CONTROLLER_BUTTON_B:
            return HostKey::PAD_BUTTON_0 + 1;
        case SDL_CONTROLLER_BUTTON_X:
            return HostKey::PAD_BUTTON_0 + 2;
        case SDL_CONTROLLER_BUTTON_Y:
            return HostKey::PAD_BUTTON_0 + 3;
        case SDL_CONTROLLER_BUTTON_LEFTSHOULDER:
            return HostKey::PAD_BUTTON_0 + 4;
        case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER:
            return HostKey::PAD_BUTTON_0 + 5;
        default:
            return HostKey::NONE;
    }
}

// Between a position from the top and one from the bottom.
float FromTop(float y) { return static_cast<float>(Screen::GetInstance().Height()) - y; }

// SDL numbers left, middle and right as 1, 2 and 3; here they are 0, 2 and 1. Further buttons
// count as the middle one, which keeps the result within the three switches.
int ToMouseButton(int button) { return button == SDL_BUTTON_LEFT ? 0 : button == SDL_BUTTON_RIGHT ? 1 : 2; }

}  // namespace

struct Input::State {
    InputSnapshot frame;
    Switches<HostKey::LIMIT> keys;
    Switches<3> mouseButtons;
    Fingers fingers;
    std::array<float, PAD_AXIS_COUNT> axes{};
    float mouseX = 0, mouseY = 0;
    bool isMouse = false;
    float scroll = 0;
    InputReceiver* receiver = nullptr;
    InputReceiver* typist = nullptr;
    int waitingShift = HostKey::NONE;  // pressed, and not yet known to be meant alone

    InputReceiver* TextTaker() const { return receiver != nullptr ? receiver : typist; }

    void FingerDown(int64_t source, float x, float y) {
        // Remembers whether the last press came from the mouse or from a finger. Moving the mouse
        // sets it too.
        isMouse = source == MOUSE;
        if (receiver != nullptr) {
            receiver->Press(x, FromTop(y));
        } else {
            fingers.Down(source, x, y);
        }
    }
    void FingerMove(int64_t source, float x, float y) {
        if (receiver != nullptr) {
            receiver->Move(x, FromTop(y));
        } else {
            fingers.Move(source, x, y);
        }
    }
    void FingerUp(int64_t source) {
        if (receiver != nullptr) {
            receiver->Release();
        } else {
            fingers.Up(source);
        }
    }
    void MoveMouse(float x, float y) {
        mouseX = x;
        mouseY = y;
        isMouse = true;
        FingerMove(MOUSE, x, y);
    }
    void PressMouse(int button) {
        if (receiver == nullptr) mouseButtons.Change(button, true);
        // With desktop_ set the game sees the plain mouse buttons only. Otherwise the left button
        // also acts as a finger and the right one as a key.
        if (receiver == nullptr && desktop_) return;
        if (button == 0) FingerDown(MOUSE, mouseX, mouseY);
        // The right button means "back": Escape for a receiver, Backspace for the game.
        if (button != 1) return;
        if (receiver != nullptr) {
            receiver->KeyDown(HostKey::ESCAPE, false);
        } else {
            keys.Change(HostKey::BACKSPACE, true);
        }
    }
    void ReleaseMouse(int button) {
        if (receiver == nullptr) mouseButtons.Change(button, false);
        // No test of desktop_ is needed here, since Fingers ignores the end of a finger that isn't
        // down.
        if (button == 0) FingerUp(MOUSE);
        if (button == 1) keys.Change(HostKey::BACKSPACE, false);
    }
    // Gives the game the Shift that was held back. It is called when Shift is let go with no other
    // key in between, or when Control joins it. Emptying the field in the same step keeps one
    // press from counting twice.
    void PressShift() {
        if (const int key = std::exchange(waitingShift, HostKey::NONE)) keys.Change(key, true);
    }
    void HandleFinger(const SDL_TouchFingerEvent& event);
    void HandlePad(const SDL_Event& event);
};

Input& Input::GetInstance() {
    static Input& input = *new Input;
    return input;
}

Input::Input() : state_(std::make_unique<State>()) {
    Screen::GetInstance();
    SDL_StopTextInput();                                                // else an input method takes the game's keys
    if (!Screen::headless) SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);  // without it there are just no pads
}
Input::~Input() = default;

const InputSnapshot& Input::Frame() const { return state_->frame; }

void Input::Latch() {
    State& s = *state_;
    InputSnapshot& frame = s.frame;
    s.keys.Latch(frame.held_, frame.down_, frame.up_);
    s.mouseButtons.Latch(frame.mouseHeld_, frame.mouseDown_, frame.mouseUp_);
    s.fingers.Latch(Clock::Micros(), frame.touches_);
    frame.axes_ = s.axes;
    frame.mouseX_ = s.mouseX;
    frame.mouseY_ = s.mouseY;
    // Wheel steps add up between frames and are used up here, whereas axes and the mouse position
    // stay until an event changes them.
    frame.scroll_ = std::exchange(s.scroll, 0.0f);
    frame.typed_.clear();
    // Covers the codes 32 to 126, which are characters themselves. Letters come out in lower case
    // whether Shift is held or not, as a key has just one code.
    for (int key = HostKey::SPACE; key < HostKey::DELETE; key++) {
        if (frame.WentDown(key)) frame.typed_ += static_cast<char>(key);
    }
}

void Input::ReleaseAll() {
    // A Shift still held back is dropped as well, or its release would press a key after
    // everything was let go.
    state_->waitingShift = HostKey::NONE;
    state_->keys.ReleaseAll();
    state_->mouseButtons.ReleaseAll();
    state_->fingers.CancelAll();
    state_->axes.fill(0);
    state_->scroll = 0;
}

// Everything held is let go first, because later presses and releases may go to another taker and
// the game would see a finger or button stay down. The former receiver is returned so that the
// caller can put it back.
InputReceiver* Input::SetReceiver(InputReceiver* receiver) {
    ReleaseAll();
    return std::exchange(state_->receiver, receiver);
}

void Input::SetTypist(InputReceiver* typist) {
    state_->typist = typist;
    if (typist != nullptr) {
        SDL_StartTextInput();
    } else if (state_->receiver == nullptr) {
        SDL_StopTextInput();
    }
}

bool Input::MultiTouch() const { return !state_->fingers.onlyOne; }
void Input::SetMultiTouch(bool enabled) { state_->fingers.onlyOne = !enabled; }

void Input::KeyDown(int key) {
    // A typist doesn't keep the key from the game, but a receiver does.
    if (state_->receiver == nullptr) state_->keys.Change(key, true);
    if (InputReceiver* const taker = state_->TextTaker()) taker->KeyDown(key, false);
}
void Input::KeyUp(int key) { state_->keys.Change(key, false); }
void Input::Type(std::string_view text) {
    if (InputReceiver* const taker = state_->TextTaker()) taker->Type(text);
}

// On a screen 600 high, a touch 100 from the top is kept as 500 from the bottom.
void Input::TouchDown(int finger, float x, float y) { state_->FingerDown(finger, x, FromTop(y)); }
void Input::TouchMove(int finger, float x, float y) { state_->FingerMove(finger, x, FromTop(y)); }
void Input::TouchUp(int finger) { state_->FingerUp(finger); }

bool Input::IsMouse() const { return state_->isMouse; }

void Input::MouseMove(float x, float y) { state_->MoveMouse(x, FromTop(y)); }
void Input::MouseDown(int button) { state_->PressMouse(button); }
void Input::MouseUp(int button) { state_->ReleaseMouse(button); }
void Input::Wheel(float steps) {
    if (state_->receiver == nullptr) state_->scroll += steps;
}

void Input::Paste() {
    char* text = SDL_GetClipboardText();
    // The text goes the same way as typed text, so it is lost if nobody takes text. SDL hands over
    // a copy, which has to be freed with SDL_free.
    Type(text);
    SDL_free(text);
}

void Input::Handle(const SDL_Event& event) {
    State& s = *state_;
    switch (event.type) {
        case SDL_KEYDOWN: {
            const int key = ToHostKey(event.key.keysym.sym, event.key.keysym.scancode);
            const bool repeated = event.key.repeat != 0;
            InputReceiver* const taker = s.TextTaker();
            // Shift is a key of the game when it is pressed alone, and not while it makes a "+" or a capital.
            const bool isShift = key == HostKey::LEFT_SHIFT || key == HostKey::RIGHT_SHIFT;
            // Shift is held back only when the game alone gets the keys, desktop_ is off and
            // Control isn't held.
            const bool waits = isShift && taker == nullptr && !desktop_ && (event.key.keysym.mod & KMOD_CTRL) == 0;
            if (key == HostKey::LEFT_CONTROL || key == HostKey::RIGHT_CONTROL) s.PressShift();  // both turn the wheel
            // Any other new key ends the waiting. After Shift down, "a" down, Shift up, the game
            // has seen only the "a"; after Shift down, Shift up, it gets the press at the release.
            // Repeats of a held key change nothing here.
            if (!repeated) s.waitingShift = waits ? key : static_cast<int>(HostKey::NONE);
            if (waits) break;
            // Repeats count as well, so holding the keys pastes again. Without a taker this is an
            // ordinary "v" for the game.
            if (taker != nullptr && key == 'v' && (event.key.keysym.mod & KMOD_CTRL) != 0) {
                Paste();
            } else if (!repeated) {
                // Repeats go only to a taker, which is told that they are repeats. For the game a
                // held key goes down once.
                KeyDown(key);
            } else if (taker != nullptr) {
                taker->KeyDown(key, true);
            }
            break;
        }
        case SDL_TEXTINPUT:
            Type(event.text.text);
            break;
        case SDL_TEXTEDITING:
            if (InputReceiver* const taker = s.TextTaker()) taker->Compose(event.edit.text);
            break;
        case SDL_KEYUP: {
            const int key = ToHostKey(event.key.keysym.sym, event.key.keysym.scancode);
            // The press has to come before the release on the next line. If the key has no code
            // and no Shift waits, both sides are NONE and PressShift does nothing.
            if (key == s.waitingShift) s.PressShift();
            KeyUp(key);
            break;
        }
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            // SDL's motion and button events have this field in the same place, so one test serves
            // all three types.
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;  // a finger, which comes as itself too
            const bool moved = event.type == SDL_MOUSEMOTION;
            float x = static_cast<float>(moved ? event.motion.x : event.button.x);
            float y = static_cast<float>(moved ? event.motion.y : event.button.y);
            Screen::GetInstance().FromWindow(x, y);
            // PressMouse uses the stored position, so it must be brought up to date before the
            // button counts.
            s.MoveMouse(x, y);
            if (event.type == SDL_MOUSEBUTTONDOWN) s.PressMouse(ToMouseButton(event.button.button));
            if (event.type == SDL_MOUSEBUTTONUP) s.ReleaseMouse(ToMouseButton(event.button.button));
            break;
        }
        case SDL_MOUSEWHEEL:
            Wheel(static_cast<float>(event.wheel.y));
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            s.HandleFinger(event.tfinger);
            break;
        default:
            s.HandlePad(event);
    }
}

void Input::State::HandleFinger(const SDL_TouchFingerEvent& event) {
    int width = 0;
    int height = 0;
    // SDL gives finger positions as parts of the window from 0 to 1: 0.5 in a window 800 wide is
    // 400. If the window isn't found, the size stays 0 and so do the products.
    if (SDL_Window* window = SDL_GetWindowFromID(event.windowID)) SDL_GetWindowSize(window, &width, &height);
    float x = event.x * static_cast<float>(width);
    float y = event.y * static_cast<float>(height);
    Screen::GetInstance().FromWindow(x, y);
    if (event.type == SDL_FINGERDOWN) {
        FingerDown(event.fingerId, x, y);
    } else if (event.type == SDL_FINGERMOTION) {
        FingerMove(event.fingerId, x, y);
    } else {
        FingerUp(event.fingerId);
    }
}

void Input::State::HandlePad(const SDL_Event& event) {
    switch (event.type) {
        case SDL_CONTROLLERDEVICEADDED:
            // A pad sends its axes and buttons only once it is open. The number in this event is
            // the device's index, while the one at removal is the pad's instance id, which is why
            // closing looks the pad up first.
            SDL_GameControllerOpen(event.cdevice.which);
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
            // A pad that is pulled out can't report its sticks going back, so a tilted one would
            // stay tilted. All pads share these axes.
            axes.fill(0);
            break;
        case SDL_CONTROLLERAXISMOTION:
            // The window system counts the sticks and triggers in the same order.
            if (event.caxis.axis <= SDL_CONTROLLER_AXIS_TRIGGERRIGHT) {
                // The lowest value, -32768, would give slightly less than -1.
                const float value = std::max(-1.0f, static_cast<float>(event.caxis.value) / FULL_AXIS);
                // A reading of 4000 is about 0.12 and becomes 0, while 16384 stays at about 0.5.
                // Values past the limit are not stretched, so the axis jumps from 0 to 0.15 there.
                axes[event.caxis.axis] = std::abs(value) < AXIS_AT_REST ? 0 : value;
            }
            break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP: {
            const bool down = event.type == SDL_CONTROLLERBUTTONDOWN;
            switch (event.cbutton.button) {
                case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
                    // The cross is read as two axes and not as buttons. Up is -1, the same sign
                    // that SDL gives a stick pushed up.
                    axes[CROSS_X] = down ? -1 : 0;
                    break;
                case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
                    axes[CROSS_X] = down ? 1 : 0;
                    break;
                case SDL_CONTROLLER_BUTTON_DPAD_UP:
                    axes[CROSS_Y] = down ? -1 : 0;
                    break;
                case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
                    axes[CROSS_Y] = down ? 1 : 0;
                    break;
                default:
                    keys.Change(ToPadButton(event.cbutton.button), down);
            }
            break;
        }
        default:
            break;
    }
}

}  // namespace sorel::host

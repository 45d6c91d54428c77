#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "core/Ref.h"

namespace sorel::varnu::component {
class UIComponent;
}
namespace sorel::varnu::form {
class FormBase;
}

namespace sorel::varnu::ui {

// The key state of one input focus. Keys are reported during the frame; DecideKeyState latches them once, and forms
// read what was latched. It remembers the last 60 latched frames. All keys are masks of Keys.
class Keypad {
public:
    static constexpr int KEYBUFFER_SIZE = 60;

    Keypad() = default;
    explicit Keypad(Ptr<form::FormBase> form) : form_(form) {}
    explicit Keypad(Ptr<component::UIComponent> component) : component_(component) {}

    // What was latched. A pulse is a key that went down in this frame.
    int GetKeyState() const { return static_cast<int>(keyState_); }
    int GetKeypadState() const { return static_cast<int>(keyStateWork_); }  // reported so far in this frame
    bool CheckKeyState(int key) const;
    bool CheckKeyPulse(int key);  // takes the pulse: later readers of the frame don't see it
    bool GetKeyPulse(int key);    // leaves it, but for Back
    bool CheckKeyRepeat(int key, int interval) const;
    bool CheckKeyDouble(int key, int interval) const;  // pressed twice within that many frames
    bool IsPhysicalInput() const { return physicalInput_; }

    // Reports. physical: from a key of the device, not from one on the screen.
    void KeyDown(int key, bool pulse, bool physical);  // held until KeyUp; without pulse it gives none
    void KeyUp(int key, bool physical);
    void KeyClick(int key, bool physical);           // held for the next latched frame only
    void KeyClickImmediate(int key, bool physical);  // a pulse that can be read at once
    void ReportKey(int key, bool down, bool physical);
    void ReportBack() { keyBackWork_ = true; }

    void DecideKeyState();
    void ClearKeyBuffer();
    std::string ToString() const;

    inline static bool InvalidKeyRepeat = false;  // in this frame a repeat just means "held"

private:
    uint32_t Frame(int number) const;

    Ptr<form::FormBase> form_;
    Ptr<component::UIComponent> component_;

    std::array<uint32_t, KEYBUFFER_SIZE> keyBuffer_{};
    int keyBufIndex_ = 0;
    uint32_t keyStateWork_ = 0;
    uint32_t keyState_ = 0;
    uint32_t keyPulse_ = 0;
    uint32_t keyPulseInvalid_ = 0;
    uint32_t keyEventState_ = 0;
    bool keyBack_ = false;
    bool keyBackWork_ = false;
    bool physicalInput_ = false;
    bool physicalInputWork_ = false;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Keypad;
}

/*
 * Collects key reports in work fields and turns them into one steady state per frame.
 * DecideKeyState merges the reports, derives the pulses from the change since the last frame and
 * stores the result in a ring, which the repeat and double checks look back through. Back runs
 * beside the masks as a flag of its own.
 */
#include "app/canvas/Keypad.h"

#include <utility>

#include "app/canvas/Keys.h"
#include "app/form/FormBase.h"
#include "graphics/component/UIComponent.h"

namespace sorel::varnu::ui {
namespace {

constexpr uint32_t ONE_FRAME_KEYS = static_cast<uint32_t>(Keys::Soft1) | static_cast<uint32_t>(Keys::Soft2);

bool Has(uint32_t bits, int key) { return (bits & static_cast<uint32_t>(key)) != 0; }

}  // namespace

bool Keypad::CheckKeyState(int key) const { return Has(keyState_, key); }

bool Keypad::CheckKeyPulse(int key) {
    const bool pulse = GetKeyPulse(key);
    // Back is 0x8001, so clearing it as a mask would also take the pulse of Num0, which is 0x1.
    if (key != static_cast<int>(Keys::Back)) keyPulse_ &= ~static_cast<uint32_t>(key);
    return pulse;
}

bool Keypad::GetKeyPulse(int key) {
    if (key == static_cast<int>(Keys::Back)) return std::exchange(keyBack_, false);
    return Has(keyPulse_, key);
}

// The latched frames from the newest, 1, back.
uint32_t Keypad::Frame(int number) const {
    // keyBufIndex_ is the slot written next: at 0, Frame(1) reads slot 59 and Frame(60) slot 0,
    // the oldest.
    return keyBuffer_[static_cast<size_t>((keyBufIndex_ + KEYBUFFER_SIZE - number % KEYBUFFER_SIZE) % KEYBUFFER_SIZE)];
}

// The press frame, and then every frame once the key has been held alone for that many.
bool Keypad::CheckKeyRepeat(int key, int interval) const {
    if (InvalidKeyRepeat) return CheckKeyState(key);
    if (!Has(Frame(1), key)) return false;
    if (!Has(Frame(2), key)) return true;
    // With interval 3 this tests frames 3 and 4: a key held alone answers true in its first frame,
    // false in the next two and true from the fourth on.
    for (int i = 3; i <= interval + 1; i++) {
        if (Frame(i) == 0 || Has(Frame(i), ~key)) return false;
    }
    return true;
}

bool Keypad::CheckKeyDouble(int key, int interval) const {
    if (!Has(Frame(1), key) || Has(Frame(2), key)) return false;
    // With interval 10 it looks through frames 3 to 12 for the newest that isn't empty, which must
    // hold nothing but this key.
    for (int i = 3; i < interval + 3; i++) {
        if (Frame(i) != 0) return !Has(Frame(i), ~key);
    }
    return false;
}

void Keypad::KeyDown(int key, bool pulse, bool physical) {
    const auto bits = static_cast<uint32_t>(key);
    keyStateWork_ |= bits;
    // Kept apart from keyStateWork_, so that a key released again before the latch still shows up
    // for one frame.
    keyEventState_ |= bits;
    keyPulseInvalid_ = pulse ? keyPulseInvalid_ & ~bits : keyPulseInvalid_ | bits;
    physicalInputWork_ = physical;
}

void Keypad::KeyUp(int key, bool physical) { ReportKey(key, false, physical); }

void Keypad::KeyClick(int key, bool physical) {
    keyEventState_ |= static_cast<uint32_t>(key);
    physicalInputWork_ = physical;
}

void Keypad::KeyClickImmediate(int key, bool physical) {
    // Lasts until DecideKeyState overwrites keyPulse_, and never enters the held state or the
    // ring.
    keyPulse_ |= static_cast<uint32_t>(key);
    physicalInput_ = physical;
}

void Keypad::ReportKey(int key, bool down, bool physical) {
    const auto bits = static_cast<uint32_t>(key);
    keyStateWork_ = down ? keyStateWork_ | bits : keyStateWork_ & ~bits;
    physicalInputWork_ = physical;
}

void Keypad::DecideKeyState() {
    const uint32_t state = keyStateWork_ | keyEventState_;
    // Compares with the previous keyState_, so it has to come before that is replaced.
    keyPulse_ = state & ~keyState_ & ~keyPulseInvalid_;
    keyState_ = state;
    keyBuffer_[static_cast<size_t>(keyBufIndex_)] = state;
    keyBufIndex_ = (keyBufIndex_ + 1) % KEYBUFFER_SIZE;
    keyStateWork_ &= ~ONE_FRAME_KEYS;
    keyPulseInvalid_ = keyEventState_ = 0;
    keyBack_ = std::exchange(keyBackWork_, false);
    physicalInput_ = std::exchange(physicalInputWork_, false);
}

void Keypad::ClearKeyBuffer() {
    keyBuffer_.fill(0);
    keyBufIndex_ = 0;
    keyPulse_ = keyEventState_ = keyStateWork_ = keyState_ = 0;
}

std::string Keypad::ToString() const {
    const std::string owner = form_ ? form_->ToString() : component_ ? component_->Name : "default";
    return "[" + owner + "] " + std::to_string(static_cast<int>(keyPulse_));
}

}  // namespace sorel::varnu::ui

/*
 * Routes key presses to a keypad and answers the game's questions about keys. KeyDown and the
 * clicks go to the keypad that GetFocusKeypad picks and then to the surfaces, while KeyUp goes to
 * the canvas's own keypad and those of the components on all forms. The Check and Get queries ask
 * CheckInputGuard, which holds input back by key, by time or by form, before they read
 * CurrentKeypad or the joystick. The guard clears its own expired state while it answers, so one
 * query can change what the next one sees.
 */
#include <algorithm>
#include <limits>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/canvas/KInput.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "host/threads/Clock.h"

namespace sorel::varnu::ui {
namespace {

using form::FormBase;
using form::FormManagerBase;

constexpr int ZL = static_cast<int>(Keys::ZL);
constexpr int ZR = static_cast<int>(Keys::ZR);
constexpr int64_t LONGEST_GUARD = 10'000'000;  // microseconds

// The controller's ZL and ZR are the third and the fourth soft key.
int SoftKeyOf(int key) { return key == ZL ? Canvas::KEY_SOFT3 : key == ZR ? Canvas::KEY_SOFT4 : 0; }

constexpr int FLOAT_LAYER = 1000;  // floating components lie above the others

// Visits just the components that have a keypad, so callers may dereference Keypad() without a
// check. The flag tells whether the form is the last one, which counts as the top. Without a form
// manager nothing is visited.
template <class Visit>
void ForEachModal(Visit visit) {
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    for (int i = 0; forms && i < forms->GetFormsNum(); i++) {
        for (const Ref<UIComponent>& component : forms->GetForm(i)->Components()) {
            if (component->Keypad()) visit(*component, i == forms->GetFormsNum() - 1);
        }
    }
}

}  // namespace

// The canvas's own keypad keeps the focus when no component qualifies. A component must be visible
// and enabled, and lie on the top form or float. A floating one of layer 5 on a lower form counts
// as 1005 and beats a plain one of layer 20 on the top form; on equal layers the one visited later
// wins.
Keypad& Canvas::GetFocusKeypad() {
    Ptr<Keypad> focus = &keypad_;
    int best = std::numeric_limits<int>::min();
    ForEachModal([&](UIComponent& component, bool ofTopForm) {
        const bool floats = component.DisplayMode == UIComponent::DisplayModes::Float;
        const int layer = component.Layer + (floats ? FLOAT_LAYER : 0);
        if (!component.Visible() || !component.Enable || !(ofTopForm || floats) || layer < best) return;
        focus = component.Keypad();
        best = layer;
    });
    return *focus;
}

// The focus may have moved since the key went down, and it would stay held where it was.
void Canvas::ReleaseOnAllKeypads(int key) {
    keypad_.KeyUp(key, beginPhysicalInput_);
    // Hidden and disabled components are included, unlike in GetFocusKeypad, since one may have
    // been hidden while it held the key.
    ForEachModal([&](UIComponent& component, bool) { component.Keypad()->KeyUp(key, beginPhysicalInput_); });
}

bool Canvas::CheckKeyState(int key) {
    if (CheckInputGuard()) return false;
    Keypad& keypad = CurrentKeypad();
    // ZL and ZR return here, before the joystick lookup, and count as held under either their soft
    // key or their own code.
    if (const int softKey = SoftKeyOf(key)) return keypad.CheckKeyState(softKey) || keypad.CheckKeyState(key);
    if (const int input = GetJoystickIndex(key); input != -1) return GetJoystickPress(input);
    if (key == KEY_SELECT && keyStateSelectToAButton_ && CheckKeyState(joystickKeyReverse_ ? Keys::B : Keys::A)) {
        return true;
    }
    return keypad.CheckKeyState(key);
}

bool Canvas::CheckKeyPulse(int key) {
    // Counted before the guard is asked, so the count grows even while input is held back.
    CountUpDown(key);
    if (CheckInputGuard()) return false;
    Keypad& keypad = CurrentKeypad();
    if (const int softKey = SoftKeyOf(key)) return keypad.CheckKeyPulse(softKey) || keypad.CheckKeyPulse(key);
    if (const int input = GetJoystickIndex(key); input != -1) return GetJoystickUp(input);
    return keypad.CheckKeyPulse(key);
}

bool Canvas::GetKeyPulse(int key) {
    CountUpDown(key);
    return !CheckInputGuard() && CurrentKeypad().GetKeyPulse(key);
}

bool Canvas::CheckKeyRepeat(int key, int interval) {
    CountUpDown(key);
    if (CheckInputGuard()) return false;
    const Keypad& keypad = CurrentKeypad();
    if (const int softKey = SoftKeyOf(key)) {
        return keypad.CheckKeyRepeat(softKey, interval) || keypad.CheckKeyRepeat(key, interval);
    }
    // The interval plays no part for a key that has a joystick index.
    if (const int input = GetJoystickIndex(key); input != -1) return GetJoystickDown(input);
    return keypad.CheckKeyRepeat(key, interval);
}

bool Canvas::CheckKeyDouble(int key, int interval) {
    CountUpDown(key);
    return !CheckInputGuard() && CurrentKeypad().CheckKeyDouble(key, interval);
}

// Forms that ask for up and down get them from the wheel, too.
void Canvas::CountUpDown(int key) {
    if (key == KEY_UP || key == KEY_DOWN) checkUpDownKeyCount_++;
}

int Canvas::GetKeyState() { return CheckInputGuard() ? 0 : CurrentKeypad().GetKeyState(); }
int Canvas::GetKeypadState() { return CheckInputGuard() ? 0 : CurrentKeypad().GetKeypadState(); }
bool Canvas::CheckPhysicalKey() { return !CheckInputGuard() && CurrentKeypad().IsPhysicalInput(); }

void Canvas::KeyDown(int key, bool pulse) {
    if (key == -1) return;
    GetFocusKeypad().KeyDown(key, pulse, beginPhysicalInput_);
    if (surfaceManager_) surfaceManager_->OnKeyDown(key);
}

void Canvas::KeyUp(int key) {
    if (key == -1) return;
    ReleaseOnAllKeypads(key);
    if (surfaceManager_) surfaceManager_->OnKeyUp(key);
}

void Canvas::KeyClick(int key) {
    if (key == -1) return;
    GetFocusKeypad().KeyClick(key, beginPhysicalInput_);
    if (!surfaceManager_) return;
    surfaceManager_->OnKeyDown(key);
    surfaceManager_->OnKeyUp(key);
}

void Canvas::KeyClickImmediate(int key) {
    if (key == -1) return;
    GetFocusKeypad().KeyClickImmediate(key, beginPhysicalInput_);
    if (!surfaceManager_) return;
    surfaceManager_->OnKeyDown(key);
    surfaceManager_->OnKeyUp(key);
}

// Kept as an end time in microseconds: 500 ms become now plus 500000. Zero stands for no guard.
void Canvas::SetInputGuard(long long ms) { inputGuardTime_ = host::Clock::Micros() + ms * 1000; }
void Canvas::SetInputGuardKey() { inputGuardAnyKey_ = true; }
void Canvas::SetInputGuardJoystick() { inputGuardJoystick_ = true; }

void Canvas::SetInputGuard(const Ref<FormBase>& form, bool guard) {
    // Removing first keeps a form in the list at most once, however often it is guarded.
    std::erase_if(inputGuardForms_, [&](const Weak<FormBase>& guarded) { return guarded.Lock() == form; });
    if (guard) inputGuardForms_.push_back(form);
}

bool Canvas::CheckInputGuard() {
    if (inputGuardAnyKey_) {
        if (KInput::anyKey) return true;
        inputGuardAnyKey_ = false;
    }
    if (inputGuardTime_ != 0) {
        const int64_t left = inputGuardTime_ - host::Clock::Micros();
        // More than ten seconds left ends the guard too: 15000 ms, checked at once, leave about
        // 15,000,000 and are dropped.
        if (left > 0 && left <= LONGEST_GUARD) return true;
        inputGuardTime_ = 0;
    }
    if (inputGuardForms_.empty()) return false;
    // Finished and destroyed forms leave the list. A live one blocks input only while it is the
    // top form.
    std::erase_if(inputGuardForms_, [](const Weak<FormBase>& guarded) {
        const Ref<FormBase> form = guarded.Lock();
        return !form || form->GetProcessMode() == FormManagerBase::MODE_FINISH;
    });
    const Ref<FormBase> top = TopForm();
    return top && std::any_of(inputGuardForms_.begin(), inputGuardForms_.end(),
                              [&](const Weak<FormBase>& guarded) { return guarded.Lock() == top; });
}

void Canvas::ClearKeyBuffer() {
    const auto clear = [this] {
        CurrentKeypad().ClearKeyBuffer();
        if (surfaceManager_) {
            for (const Ref<SurfaceBase>& surface : surfaceManager_->GetSurfaceList()) {
                surface->ClearTouchEvent();
                surface->SetTouch(false);
            }
        }
        // While this is set, OnInputUpdate passes no touches on.
        invalidTouch_ = true;
        CancelTouches();
    };
    IApplication::RunOnUiThread(clear, true);
}

}  // namespace sorel::varnu::ui

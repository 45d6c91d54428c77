/*
 * Starts hidden functions when controller buttons are held long enough: the support form on a
 * title screen and, in debug builds, a click of Num0 and the joystick skip. Update checks the
 * buttons on each call, and all the functions share the one start time since_, which is set back
 * to zero when no hold is running.
 */
#include "app/canvas/HeldButtons.h"

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/java/JSystem.h"
#include "base/runtime/Config.h"
#include "host/input/HostKey.h"

namespace sorel::varnu::ui {
namespace {

constexpr int64_t SUPPORT_MILLIS = 4000;
constexpr int64_t DEVELOPMENT_MILLIS = 400;

}  // namespace

// True once the time has passed since the first call.
bool HeldButtons::HeldFor(int64_t millis) {
    // Zero means that no hold is running, so the first call starts the time and returns false.
    // Exactly 4000 ms are not yet enough for SUPPORT_MILLIS.
    const int64_t now = JSystem::CurrentTimeMillis();
    if (since_ == 0) since_ = now;
    return now - since_ > millis;
}

bool HeldButtons::Update() {
    const Ptr<form::FormManagerBase> forms = form::FormManagerBase::GetInstance();
    const Ref<form::FormBase> top = forms ? forms->GetTopForm() : nullptr;
    if (!top) {
        since_ = 0;
        return false;
    }
    Canvas& canvas = Canvas::GetInstance();
    const bool title = top->GetTypeName().find("Title") != std::string::npos;
    bool held = false;
    if (title && canvas.GetSoftLabelL() == "ｻｲﾄ" &&
        (canvas.GetJoystickButton(Canvas::JOYSTICK_INDEX_L) || canvas.GetJoystickButton(Canvas::JOYSTICK_INDEX_ZL))) {
        held = true;
        if (HeldFor(SUPPORT_MILLIS) && IApplication::CreateSupportForm) {
            forms->Push(IApplication::CreateSupportForm());
            return true;
        }
    }
    if (Config::DEBUG) {
        // In debug builds UpdateDevelopment decides about resetting the time, since its buttons
        // use it too.
        UpdateDevelopment(!title && forms->GetFormsNum() == 1, held);
    } else if (!held) {
        since_ = 0;
    }
    return false;
}

void HeldButtons::UpdateDevelopment(bool mainScreen, bool held) {
    Canvas& canvas = Canvas::GetInstance();
    const auto isFreeAndDown = [&](int button) {
        // A button with a key assigned to it is left to the game.
        return canvas.GetJoystick2Keycode(button) == host::HostKey::NONE && canvas.GetJoystickButton(button);
    };
    if (mainScreen && isFreeAndDown(Canvas::JOYSTICK_INDEX_ZL)) {
        held = true;
        if (HeldFor(DEVELOPMENT_MILLIS)) {
            canvas.KeyClick(Keys::Num0);
            canvas.SetInputGuardJoystick();
            // The time starts anew, so holding on needs another 400 ms for the next click.
            since_ = 0;
        }
    }
    if (isFreeAndDown(Canvas::JOYSTICK_INDEX_ZR)) {
        if (!canvas.IsJoystickSkip() && HeldFor(DEVELOPMENT_MILLIS)) {
            canvas.SetJoystickSkip(true);
            since_ = 0;
        }
        // Leaves without touching since_, or the time could never build up.
        return;
    }
    if (canvas.IsJoystickSkip()) {
        canvas.SetJoystickSkip(false);
        // Letting go of ZR ends the skip.
        canvas.SetInputGuardJoystick();
    }
    if (!held) since_ = 0;
}

}  // namespace sorel::varnu::ui

/*
 * Gives the canvas's input and device calls bodies with little or no effect. Checks of key state,
 * pulse and joystick buttons answer false, and a joystick button maps to HostKey::NONE.
 */
#include "app/Canvas.h"
#include "app/KInput.h"
#include "base/Log.h"
#include "base/NotYet.h"
#include "host/HostKey.h"
#include "host/Input.h"

namespace sorel::varnu::ui {
// Keys, touches and controllers.
NOT_YET void Canvas::DecideKeyState() {}
NOT_YET void Canvas::ClearKeyBuffer() {}
NOT_YET bool Canvas::CheckKeyState(int) { return false; }
NOT_YET bool Canvas::CheckKeyPulse(int) { return false; }
NOT_YET void Canvas::KeyClick(int) {}
NOT_YET bool Canvas::GetJoystickButton(int) const { return false; }
NOT_YET int Canvas::GetJoystick2Keycode(int) const { return host::HostKey::NONE; }
NOT_YET void Canvas::SetJoystickSkip(bool skip) { joystickSkip_ = skip; }
NOT_YET void Canvas::SetInputGuardJoystick() {}
NOT_YET void KInput::Update() {}
// Asks the host's input frame directly, so it doesn't depend on KInput::Update.
NOT_YET bool KInput::GetKeyDown(int key) { return host::Input::GetInstance().Frame().WentDown(key); }

// The device's services.
NOT_YET void Canvas::Vibrator(long long) {}
// Logs the address and returns false, so callers take the page as not opened.
NOT_YET bool Canvas::OpenBrowser(const std::string& url) {
    Log::Info("[OpenURL] " + url);
    return false;
}

}  // namespace sorel::varnu::ui

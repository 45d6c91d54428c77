/*
 * Answers the plugin's calls through the host layer: size and fullscreen state come from the
 * host's screen, dialogs go to the host's dialogs, toasts become log lines and the clock reads
 * JSystem. The app's size is the size of the screen, so the scale ratio follows the screen too.
 * Calls with an empty body have no effect, and their arguments are dropped.
 */
#include <algorithm>

#include "base/JSystem.h"
#include "base/Log.h"
#include "base/NotYet.h"
#include "host/Device.h"
#include "host/Dialogs.h"
#include "host/Screen.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::native {

NOT_YET void VarnuPlugin::Init(int, bool) {}
NOT_YET void VarnuPlugin::Finish() {}

NOT_YET int VarnuPlugin::GetWidth() { return host::Screen::GetInstance().Width(); }
NOT_YET int VarnuPlugin::GetHeight() { return host::Screen::GetInstance().Height(); }
NOT_YET int VarnuPlugin::GetAppWidth() { return GetWidth(); }
NOT_YET int VarnuPlugin::GetAppHeight() { return GetHeight(); }
NOT_YET void VarnuPlugin::UpdateAppSize() {}
NOT_YET void VarnuPlugin::ResetResolution() {}
// A percentage, and the smaller one of both axes, so that an area of width by height fits whole: a
// screen of 1920x1080 and an area of 960x640 give min(200, 168.75) = 168.75.
NOT_YET float VarnuPlugin::GetScaleRatio(int width, int height) {
    return std::min(static_cast<float>(GetAppWidth()) * 100 / static_cast<float>(width),
                    static_cast<float>(GetAppHeight()) * 100 / static_cast<float>(height));
}
NOT_YET bool VarnuPlugin::IsFullscreen() { return host::Screen::GetInstance().IsFullscreen(); }
NOT_YET void VarnuPlugin::Fullscreen(bool enable) { host::Screen::GetInstance().SetFullscreen(enable); }

NOT_YET int VarnuPlugin::ShowDialog(int type, const std::string& title, const std::string& msg,
                                    const std::optional<std::string>& buttons) {
    // No list of buttons and an empty list look the same to the host.
    return host::Dialogs::Show(type, title, msg, buttons.value_or(""));
}
NOT_YET void VarnuPlugin::ShowToast(const std::string& text, int) { Log::Info(text); }
NOT_YET std::string VarnuPlugin::GetPackageName() { return "jp.sorel.ja"; }
NOT_YET int VarnuPlugin::GetStatusBarHeight() { return 0; }
NOT_YET int VarnuPlugin::GetStatusBarPosition() { return 0; }
NOT_YET int VarnuPlugin::GetSDK() { return host::device::SDK; }
NOT_YET bool VarnuPlugin::SupportsDepth24() { return true; }
NOT_YET bool VarnuPlugin::SetClockTime(long long, int) { return false; }
NOT_YET long long VarnuPlugin::GetClockTime() { return JSystem::CurrentTimeMillis(); }
NOT_YET void VarnuPlugin::CancelNotifications(bool, bool) {}
NOT_YET void VarnuPlugin::SetNotificationBackground(bool) {}

}  // namespace sorel::varnu::native

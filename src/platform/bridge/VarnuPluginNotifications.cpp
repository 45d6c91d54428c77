#include "base/java/JSystem.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {

void VarnuPlugin::SendNotification(long long delay, const std::string& text, const std::string& option) {
    OnUiThread([&] { Tell("sendNotification", int64_t{JSystem::CurrentTimeMillis() + delay}, text, option); });
}

void VarnuPlugin::CancelNotifications(bool notify, bool alarm) {
    if (notify || alarm) Tell("cancelNotifications", notify, alarm);
}

void VarnuPlugin::SetNotificationBackground(bool enable) { Tell("setNotificationBackground", enable); }
void VarnuPlugin::SetNotificationFilter(int filterLevel) { Tell("setNotificationFilter", filterLevel); }
int VarnuPlugin::GetNotificationFilter() { return Ask("getNotificationFilter", 0, nullptr); }

std::optional<Array<std::string>> VarnuPlugin::GetNotificationData() {
    using Values = std::optional<Array<std::string>>;
    static const std::string METHOD = UTILITY.name + "#getNotificationData";  // asked in every frame
    return OnUiThread([] { return IsDevice() ? host::JavaTable::Call(METHOD, {}).As<Values>() : Values(); });
}

void VarnuPlugin::RemoveNotificationData() { Tell("removeNotificationData"); }

std::optional<std::string> VarnuPlugin::GetGCMRegistrationId() {
    return Ask("getGCMRegistrationId", std::optional<std::string>());
}

void VarnuPlugin::SetGCMRegistrationId(const std::string& regId) { Tell("setGCMRegistrationId", regId); }
bool VarnuPlugin::CheckPlayServices() { return Ask("checkPlayServices", false); }

}  // namespace sorel::varnu::native

/*
 * Waits for the push service's dependencies, then passes each registration token it reports to
 * VarnuPlugin and to the offer service. Start asks for the check, a good answer runs Init, and
 * Init hooks up OnTokenReceived; Quit unhooks it. The steps are logged through Print, which
 * LogEnabled can silence.
 */
#include "game/online/notification/FCMReceiver.h"

#include "base/runtime/Config.h"
#include "host/services/OfferService.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::game {

using host::PushService;

void FCMReceiver::Start() {
    // Set first, since the steps below already print.
    LogEnabled = Config::PRINT;
    PushService::GetInstance().SetTokenRegistrationOnInit(true);
    PushService::GetInstance().CheckAndFixDependencies([this](int status) {
        Print(fmt::format("Dependency status {}", status));
        if (status == PushService::AVAILABLE) return Init();
        Print(fmt::format("The dependencies weren't resolved: {}", status));
    });
}

void FCMReceiver::Init() {
    if (initialized_) return;
    Print("Init");
    initialized_ = true;
    // The handler holds a bare this, which is why Quit has to clear it before the receiver is
    // gone.
    PushService::GetInstance().onTokenReceived = [this](const std::string& token) { OnTokenReceived(token); };
}

void FCMReceiver::Quit() {
    if (!initialized_) return;
    Print("Quit");
    PushService::GetInstance().onTokenReceived = nullptr;
}

void FCMReceiver::OnTokenReceived(const std::string& token) const {
    Print("A registration token was received");
    // Caught here, so a failure on the Java side doesn't keep the token from the offer service
    // below.
    try {
        VarnuPlugin::SetGCMRegistrationId(token);
        Print("The registration id was received");
    } catch (const std::exception& error) {
        Swallow(error, "Handing over the push token");
    }
    host::OfferService::GetInstance().SetDeviceToken(token);
}

void FCMReceiver::OnMessageReceived(const PushService::Message& message) const {
    Print("Push notification message received from: " + message.from);
    // The data is dereferenced at the end, so a message without it stops here, with only its
    // sender logged.
    if (!message.data) return Print("remoteMessage received null");
    Print("CollaspeKey: " + message.collapseKey);
    Print("Error: " + message.error);
    Print("ErrorDescription: " + message.errorDescription);
    Print("From: " + message.from);
    Print("Link: " + message.link);
    Print("MessageId " + message.messageId);
    Print("MessageType " + message.messageType);
    Print("Notification " + message.notification);
    Print(fmt::format("NotificationOpened {}", message.notificationOpened));
    Print("Priority " + message.priority);
    Print("RawData " + message.rawData);
    Print(fmt::format("TimeToLive {}", message.timeToLive));
    Print("To " + message.to);
    std::string data = "Data";
    for (const auto& [key, value] : *message.data) data += "\n" + key + ": " + value;
    Print(data);
}

std::optional<std::string> FCMReceiver::GetString(const std::map<std::string, std::string>& data,
                                                  const std::string& key) {
    // An absent key gives nullopt, and so differs from a key with an empty value.
    const auto found = data.find(key);
    return found == data.end() ? std::nullopt : std::optional(found->second);
}

void FCMReceiver::Print(const std::string& text) const {
    if (LogEnabled) Log::Info("[FCMReceiver] " + text);
}

}  // namespace sorel::game

#pragma once

#include <string>

#include "host/Scene.h"
#include "host/services/PushService.h"

namespace sorel::game {

// Hands the device's push token to the Java side, where the notification manager finds it, and to the offer service.
// The token is never logged.
class FCMReceiver : public host::Behaviour {
public:
    void Start() override;
    void Init();
    void Quit();

    void OnTokenReceived(const std::string& token) const;
    void OnMessageReceived(const host::PushService::Message& message) const;  // for a developer to subscribe

    static std::optional<std::string> GetString(const std::map<std::string, std::string>& data, const std::string& key);

    bool LogEnabled = false;

private:
    void Print(const std::string& text) const;

    bool initialized_ = false;
};

}  // namespace sorel::game

#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "core/Ref.h"

namespace sorel::host {

// The service that delivers push messages, and issues the token by which a server addresses this device. This one is a
// device without it; a test puts another in its place. Calls and events belong to the UI thread.
class PushService {
public:
    enum : int { AVAILABLE = 0, UNAVAILABLE = 1 };

    struct Message {
        std::string from, collapseKey, error, errorDescription, link, messageId, messageType, notification;
        bool notificationOpened = false;
        std::string priority, rawData;
        int timeToLive = 0;
        std::string to;
        std::optional<std::map<std::string, std::string>> data;
    };

    inline static Ref<PushService> instance;  // set before the application starts
    static PushService& GetInstance() { return *(instance ? instance : instance = MakeRef<PushService>()); }

    virtual ~PushService() = default;

    virtual void SetTokenRegistrationOnInit(bool /*enable*/) {}
    virtual void CheckAndFixDependencies(const std::function<void(int status)>& done) { done(UNAVAILABLE); }

    std::function<void(const std::string& token)> onTokenReceived;  // also for a renewed one
};

}  // namespace sorel::host

#pragma once

#include <atomic>

#include "core/Ref.h"

namespace sorel::varnu::system::notification::ui {

// Local notifications, as far as the application drives them. There may be no manager.
class NotifyManager {
public:
    virtual ~NotifyManager() = default;

    inline static Ptr<NotifyManager> instance;

    static void RegistFcmToken();  // tells the server where push messages go, on a worker of its own

    virtual void UpdateValues() = 0;  // at the start of every visible frame
    virtual void DoNotify() = 0;      // on pause and quit
    virtual void DoCancel() = 0;      // on resume

    bool IsPushEnable() const { return pushEnable_; }
    void SetPushEnable(bool enable) { pushEnable_ = enable; }

private:
    std::atomic<bool> pushEnable_ = false;
};

}  // namespace sorel::varnu::system::notification::ui

namespace sorel {
using varnu::system::notification::ui::NotifyManager;
}

#pragma once

#include <atomic>
#include <optional>
#include <string>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::system::notification::ui {

// Notifications: local ones that the device shows later, push messages to friends, and the values that arrive with
// them. An option text holds markers such as "@level 2". For the UI thread, but for what sends a request.
class NotifyManager {
public:
    enum class FilterLevel { None = 0, Important = 1, Middle = 2, All = 3 };
    static constexpr const char* NOTIFY_DATA_PREFS = "_notification_data";
    static constexpr int PUSH_ID = 100;
    static constexpr int NO_KEY = -1;  // as the id of a push message

    NotifyManager();
    virtual ~NotifyManager() = default;

    inline static Ptr<NotifyManager> instance;  // the game's; there may be none

    static void RegistFcmToken();  // tells the notification server where push messages go, on a worker of its own

    // Local, after that many milliseconds. A "text" is shown on several lines.
    void SendString(int id, int64_t delay, const std::string& text, const std::string& option);
    void SendString(int64_t delay, const std::string& text, const std::string& option) {
        SendString(0, delay, text, option);
    }
    void SendText(int id, int64_t delay, const std::string& text, const std::string& option);
    void SendText(int64_t delay, const std::string& text, const std::string& option) {
        SendText(0, delay, text, option);
    }

    // Through the game server: they block.
    void SendPushString(int id, const std::string& friendId, const std::string& text, const std::string& option);
    void SendPushString(const std::string& friendId, const std::string& text, const std::string& option) {
        SendPushString(PUSH_ID, friendId, text, option);
    }
    void SendPushText(int id, const std::string& friendId, const std::string& text, const std::string& option);
    void SendPushText(const std::string& friendId, const std::string& text, const std::string& option) {
        SendPushText(PUSH_ID, friendId, text, option);
    }

    virtual void UpdateValues();  // at the start of every visible frame
    virtual void DoNotify();      // on pause and quit
    virtual void DoCancel();      // on resume

    // The received values, oldest first. They outlive the run until they are removed.
    int GetValuesNum() const { return static_cast<int>(values_.size()); }
    std::optional<std::string> GetValue(int index) const;
    void RemoveValues(const Array<int>& indexes);
    void ClearValues();
    void SaveValues() const;

    FilterLevel GetFilterLevel() const { return filterLevel_; }
    void SetFilterLevel(FilterLevel level);
    bool IsPushEnable() const { return pushEnable_; }
    void SetPushEnable(bool enable) { pushEnable_ = enable; }

protected:
    virtual void OnNotify() {}  // the game is left in mid-play: the time to schedule reminders
    virtual void OnReceiveValue() {}

private:
    std::vector<std::string> values_;
    std::atomic<bool> pushEnable_ = false;
    FilterLevel filterLevel_ = FilterLevel::All;
};

}  // namespace sorel::varnu::system::notification::ui

namespace sorel {
using varnu::system::notification::ui::NotifyManager;
}

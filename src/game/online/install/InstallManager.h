#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/java/JCalendar.h"
#include "codec/Property.h"
#include "core/Ref.h"
#include "game/online/install/BonusItem.h"
#include "game/state/lib/Flag.h"

namespace sorel::game {

// The install bonus: a reward a day for a player who has the makers' companion application. That application decides
// the bonus; the game tells it what was paid so far, and pays. For the UI thread, but for LaunchBonusFlow.
class InstallManager {
public:
    static constexpr int REQUEST_CODE = 11000;
    enum : int { LAYOUT_TYPE_ONEDAY_ONCE = 0, LAYOUT_VARNU_POINT_TASTE = 99 };
    enum : int { STATE_NONE = -1, STATE_RECEIVE = 0, STATE_PROVISION = 1 };

    struct InstallDataInfo {
        int gid_ = 0;
        int64_t gottenTime_ = 0;
    };

    InstallManager();
    virtual ~InstallManager() = default;

    virtual void Init();  // as if nothing had ever been paid

    // --- The bonus (InstallManager.cpp) ---

    // On a worker. It returns when a bonus was paid, and throws the companion application's answer when none was.
    void LaunchBonusFlow();
    virtual bool ExecuteApplyBonus(const Ref<BonusItem>& item);
    virtual void Provisioning(const Ref<BonusItem>& item);  // books the running flow's bonus, and saves everything

    bool EnableTodayBonus() const;
    bool EnableBonusItemData(const Ref<BonusItem>& item);
    Ptr<InstallDataInfo> SearchInstallDataInfo(int gid);
    static JCalendar getNextDay0Hour(int64_t millis);   // the local midnight after that time
    static int64_t getNextDay0HourSec(int64_t millis);  // from now until then, in milliseconds
    static std::string GetUserObjectId();
    static void LogDebug(const std::string& message);  // both for whoever develops the game
    static void LogError(const std::string& message);

    // --- Its block in the system record, and what it sends (InstallManagerRecords.cpp) ---

    void Load(const std::optional<Bytes>& data);
    Bytes Write();
    static Bytes WriteGame();  // a game's record holds only the flag of such a block
    Bytes WriteSendData(const std::optional<std::string>& userObjectId) const;
    virtual Array<Array<int>> GetBonusItemRateTable() const { return {{0, 100}, {100, 300}}; }  // empty: none

protected:
    int LAYOUT_ID = LAYOUT_TYPE_ONEDAY_ONCE;
    std::string BONUS_NAME = "ﾎﾞｰﾅｽ";
    int BONUS_MAX = 100;

private:
    static Property MakeInstallSave();
    void Book(const BonusItem& item);
    void PackInstallDataInfo(OutputStream& os) const;
    void UnpackInstallDataInfo(InputStream& in);

    Property installSave_;
    Flag hasReceivedToday_ = NO;          // only kept and sent
    int64_t lastReceivedTimeMillis_ = 0;  // 0: never
    int state_ = STATE_NONE;
    std::vector<InstallDataInfo> installList_;  // what was paid
    GameAppliState::List gameAppliStateList_;
    Ref<BonusItem> ibBonus_;  // the running flow's, until it is booked
};

}  // namespace sorel::game

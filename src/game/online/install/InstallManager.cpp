/*
 * Carries out the bonus exchange and books its outcome. LaunchBonusFlow sends what was paid so far
 * from a worker, waits for the answer and goes back to the UI thread to pay. There
 * ExecuteApplyBonus leads to Provisioning, which books the item held in ibBonus_ and saves.
 * Derived classes override these two steps to do the actual paying.
 */
#include "game/online/install/InstallManager.h"

#include "base/java/JThread.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Config.h"
#include "codec/IntentUtil.h"
#include "codec/SecureString.h"
#include "game/online/account/LoginForm.h"
#include "game/online/install/IbHelper.h"
#include "game/online/install/InstallForm.h"
#include "game/screens/shell/FormManager.h"
#include "online/VarnuClub.h"
#include "online/client/VarnuBase.h"

namespace sorel::game {
namespace {

constexpr int SAVE_ATTEMPTS = 3;

// Callers use the result, and the locals they capture by reference, right away, so the work must
// be finished on return.
template <class Work>
auto OnUiThread(Work work) {
    return IApplication::RunOnUiThread(std::move(work), true);
}

void SaveAll() {
    // The first save that succeeds returns. Each failure is followed by a pause of 500 ms, so
    // three failures take about 1.5 seconds.
    for (int attempt = 0; attempt < SAVE_ATTEMPTS; attempt++) {
        try {
            return VarnuBase::GetInstance().SaveAll();
        } catch (const std::exception& error) {
            Swallow(error, "Saving the install bonus");
        }
        try {
            JThread::Sleep(500);
        } catch (const host::InterruptedException& interruption) {
            InstallManager::LogError(interruption.what());
        }
    }
}

// A companion application that was open gets a second to close.
void CloseCompanion() {
    if (!varnu::system::VarnuClub::FinishActivity()) return;
    OnUiThread([] {
        FormManager::GetInstance().Push(InstallForm::MakeInstallBootWait(""));
        FormManager::GetInstance().DrawAllForms();
    });
    JThread::Sleep(1000);
    InstallForm::close_ = true;
}

}  // namespace

InstallManager::InstallManager() : installSave_(MakeInstallSave()) {}

void InstallManager::Init() {
    hasReceivedToday_ = NO;
    lastReceivedTimeMillis_ = 0;
    state_ = STATE_NONE;
    installList_.clear();
    gameAppliStateList_.clear();
    ibBonus_ = nullptr;
}

void InstallManager::LaunchBonusFlow() {
    VarnuBase& client = VarnuBase::GetInstance();
    client.SetReserveSaveEnable(false);
    const Guard enable([&] { client.SetReserveSaveEnable(true); });
    // Guards run in reverse order: this save comes first, then reserved saves are enabled again,
    // also when the flow throws.
    const Guard save([&] { client.Save(); });
    CloseCompanion();

    // Written on the UI thread, which owns these fields.
    const Bytes record = OnUiThread([this] { return WriteSendData(std::nullopt); });
    const IbHelper::IbResult result =
        IbHelper::LaunchBonusFlow(varnu::util::IntentUtil::PackSendData(record), REQUEST_CODE);
    LogDebug(fmt::format("The companion application answers {}, {}", result.response_, result.message_));
    if (result.response_ == IbHelper::IBHELPER_ACTIVITY_NOT_FOUND_EXCEPTION) {
        FormManager::GetInstance().Push(MakeRef<InstallForm>(InstallForm::TYPE_NO_INSTALL));
    }
    // The bonus decides, not the code: a failure that brings a bonus is still paid, and a success
    // without one throws.
    if (!result.bonus_) throw IOException(fmt::format("{},{}", result.response_, result.message_));
    OnUiThread([&] {
        // Must be set before paying, because Provisioning books only the item that equals
        // ibBonus_.
        ibBonus_ = result.bonus_;
        ExecuteApplyBonus(result.bonus_);
    });
}

bool InstallManager::ExecuteApplyBonus(const Ref<BonusItem>& item) {
    // Caps the amount from above only: with a maximum of 100, 300 becomes 100 and 40 stays.
    item->ClampBonusValue(BONUS_MAX);
    Provisioning(item);
    return true;
}

void InstallManager::Provisioning(const Ref<BonusItem>& item) {
    // Emptying ibBonus_ keeps a second call with the same item from booking it again, though it
    // still saves.
    if (item && item == ibBonus_) Book(*std::exchange(ibBonus_, nullptr));
    SaveAll();
}

void InstallManager::Book(const BonusItem& item) {
    const auto isSettled = [](int state) { return state == STATE_NONE || state == STATE_RECEIVE; };
    lastReceivedTimeMillis_ = std::max(lastReceivedTimeMillis_, item.GetReceivedTimeMillis());
    // Only STATE_NONE and STATE_RECEIVE replace each other: if 0 is held and 1 arrives, 0 stays.
    if (isSettled(state_) && isSettled(item.GetState())) state_ = item.GetState();
    // Keeps one entry per gid; a repeated one only gets the new time.
    if (const Ptr<InstallDataInfo> paid = SearchInstallDataInfo(item.GetInstallDataGid())) {
        paid->gottenTime_ = item.GetReceivedTimeMillis();
    } else {
        installList_.push_back({item.GetInstallDataGid(), item.GetReceivedTimeMillis()});
    }
    gameAppliStateList_ = item.GetGameAppliStateList();
}

// The pointer leads into installList_, so it is valid only until the list grows or is filled anew.
Ptr<InstallManager::InstallDataInfo> InstallManager::SearchInstallDataInfo(int gid) {
    const auto found = std::ranges::find(installList_, gid, &InstallDataInfo::gid_);
    return found == installList_.end() ? nullptr : &*found;
}

bool InstallManager::EnableTodayBonus() const {
    if (LAYOUT_ID != LAYOUT_TYPE_ONEDAY_ONCE || lastReceivedTimeMillis_ < 0) return false;
    // After a bonus at 10:00, 23:00 still has 3,600,000 ms left and gives false; from the next
    // midnight on it is true.
    return lastReceivedTimeMillis_ == 0 || getNextDay0HourSec(lastReceivedTimeMillis_) < 1;
}

bool InstallManager::EnableBonusItemData(const Ref<BonusItem>& item) {
    return item && LAYOUT_ID == LAYOUT_TYPE_ONEDAY_ONCE && !SearchInstallDataInfo(item->GetInstallDataGid());
}

JCalendar InstallManager::getNextDay0Hour(int64_t millis) {
    JCalendar day = JCalendar::GetInstance();
    day.SetTimeInMillis(millis);
    // On the last day of a month this passes a day such as 32 and relies on the calendar to carry
    // it into the next month.
    day.Set(day.Get(JCalendar::YEAR), day.Get(JCalendar::MONTH), day.Get(JCalendar::DATE) + 1, 0, 0, 0);
    return day;
}

int64_t InstallManager::getNextDay0HourSec(int64_t millis) {
    return getNextDay0Hour(millis).GetTimeInMillis() - ClockTime::GetTime();
}

void InstallManager::LogDebug(const std::string& message) { Log::Info("InstallManager: " + message); }

void InstallManager::LogError(const std::string& message) {
    if (Config::PRINT) Log::Error("InstallManager error: " + message);
}

std::string InstallManager::GetUserObjectId() { return LoginForm::GetUsrObjId(); }

}  // namespace sorel::game

/*
 * Runs the start of the game on the worker thread. Run goes through the steps in order: packages
 * and tables, the server, the start counters, the bow, and last the state that lets the title take
 * over. The first two can stop the start, and report a failure through Fail; an advert or a
 * counter that fails is logged and passed over. Work on the system record is sent to the UI
 * thread, while slow work such as loading and network calls stays here.
 */
#include <fmt/format.h>

#include "app/IApplication.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "game/MyConfig.h"
#include "game/online/VarnuService.h"
#include "game/online/news/NewsForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/BootForm.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "host/FailureReport.h"
#include "host/Settings.h"
#include "online/managers/NotifyManager.h"
#include "platform/ads/InterstitialAd.h"

namespace sorel::game {
namespace {

using varnu::ad::InterstitialAd;

constexpr int ADVERT_CHANCE = 66;         // in percent
constexpr int64_t SCORE_LIMIT = 1500000;  // no honest game gets there

// The system record belongs to the UI thread, which may be saving a setting of the pad just now.
template <class Work>
auto OnUiThread(Work work) {
    return IApplication::RunOnUiThread(std::move(work), true);
}

void StampVersion(AppData& apdat) {
    int& version = apdat.sysSave_->ints[SYSSAVEI_VER];
    // The stored number just goes up, and an unchanged version costs no write.
    if (version >= APPLI_VERSION) return;
    version = APPLI_VERSION;
    apdat.SaveSystem();
}

Own<InterstitialAd> LoadAdvert() {
    // A draw of 66 or more means a start without an advert, and the caller gets null.
    if (Lib::Random(100) >= ADVERT_CHANCE) return nullptr;
    auto advert = MakeOwn<InterstitialAd>();
    advert->SetEnabledCountDown(false);
    advert->SetAdUnitId(host::Settings::Get("boot-advert"));
    advert->Load();
    return advert;
}

void ShowAdvert(InterstitialAd& advert) {
    try {
        // Disposes on each way out, also when waiting or showing throws.
        const Guard dispose([&] { advert.Dispose(); });
        while (advert.GetState() == InterstitialAd::State::Load) JThread::Sleep(10);
        if (advert.GetState() == InterstitialAd::State::Error) {
            Log::Info("interstitial_[Error]");
        } else {
            advert.Show();
        }
    } catch (const std::exception& error) {
        Swallow(error, "The advert at the start");
    }
}

// Gives the name of the server's counter for this start.
std::string CountStart(AppData& apdat) {
    Array<int>& ints = apdat.sysSave_->ints;
    const bool first = ints[SYSSAVEI_FIRST_BOOT] == 0;
    ints[SYSSAVEI_FIRST_BOOT] = 1;
    // The first start gives 1. Later ones add 1, and the step after INT_MAX - 1 gives 0 instead of
    // an overflow.
    ints[SYSSAVEI_BOOT_COUNT] = first ? 1 : (ints[SYSSAVEI_BOOT_COUNT] + 1) % INT_MAX;
    apdat.SaveSystem();
    return fmt::format("{}boot_{}", first ? "first_" : "", APPLI_VERSION);
}

void SendHighScore(int64_t score) {
    if (score >= SCORE_LIMIT && Config::DEBUG)
        Log::Info(fmt::format("rank score over point={} {}", SCORE_LIMIT, score));
    // Scores from 1 to 1499999 are sent; 0 means that there is nothing to send yet.
    if (score < 1 || score >= SCORE_LIMIT) return;
    if (!MyConfig::SendWeeklyScore(score) && Config::DEBUG) Log::Info("今週のランキング取得失敗");
    MyConfig::SendTotalScore(score);
}

void ReportStart(AppData& apdat) {
    try {
        // Just the count is made on the UI thread. The request itself runs here, so a slow server
        // doesn't hold up the drawing.
        MyConfig::ConnectAccessCounter(OnUiThread([&] { return CountStart(apdat); }));
        SendHighScore(OnUiThread([&] { return apdat.GetHighScore(); }));
    } catch (const std::exception& error) {
        Swallow(error, "The start counters");
    }
}

}  // namespace

void BootForm::Run() {
    // On a failure the callee has already set the error state, so Run must end without touching
    // it.
    if (!LoadData() || !StartServices()) return;
    ReportStart(*apdat_);
    Bow();
    NotifyManager::RegistFcmToken();
    ChangeState(STATE_FINISH);
}

bool BootForm::LoadData() {
    Own<InterstitialAd> advert;
    try {
        OnUiThread([this] { StampVersion(*apdat_); });
        ChangeState(STATE_LOAD);
        // Asked for before the long load, so that the advert can arrive meanwhile.
        advert = LoadAdvert();
        Load();
        OnUiThread([this] { apdat_->RepairSlotSummaries(); });
        NewsForm::GetInstance().GetNewsData();
        JThread::Sleep(100);  // the full bar is seen
    } catch (const std::exception& error) {
        Fail("読み込みに失敗しました。", error);
        return false;
    }
    ChangeState(STATE_REGIST);
    if (advert) ShowAdvert(*advert);
    return true;
}

// False also when the player has ended the program in one of the server's dialogs.
bool BootForm::StartServices() {
    try {
        VarnuService::GetInstance().Start();
        // Ending the program removes all forms, so an empty form manager tells the loader to stop.
        return OnUiThread([this] { return formMan_->GetFormsNum() > 0; });
    } catch (const std::exception& error) {
        Fail(AppData::GetHttpErrorText(), error);
        return false;
    }
}

// The select key ends it early, by setting the count to 0.
void BootForm::Bow() {
    // Five steps of 50 ms, a quarter of a second in all. A select during a sleep sets 0, the
    // decrement makes it -1 and the loop ends; the line after puts it back to 0.
    for (bowWait_ = BOW_STEPS; bowWait_ > 0; bowWait_--) JThread::Sleep(50);
    bowWait_ = 0;
}

void BootForm::Fail(const std::string& message, const std::exception& error) {
    SwallowAsError(error, "The game can't start");
    host::FailureReport::Write(error, "The game can't start");
    // Must come before the change of state, since Update reads the text as soon as it sees
    // STATE_ERROR.
    error_ = message;
    ChangeState(STATE_ERROR);
}

}  // namespace sorel::game

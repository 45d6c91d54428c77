// The steps of the client's start, and how far they have come.
#include <algorithm>

#include "app/IApplication.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "core/Swallow.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "online/http/RetryQuestion.h"
#include "platform/analytics/AnalyticsTracker.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::system {
namespace {

// Indexes into prgStart_, whose two values are averaged when the application adds no steps of its
// own.
enum { SYSTEM_PART, GAME_PART };
constexpr int COMPLETE = 100;

// Progress only rises and stops at 100: from 50, a call with 30 leaves 50 and a call with 120
// gives 100.
void Raise(int& progress, int to) { progress = std::max(progress, std::min(to, COMPLETE)); }

void EndApplication() {
    // A failure while removing the forms is swallowed so that Terminate() is still reached.
    try {
        form::FormManagerBase::GetInstance()->RemoveAllForms();
    } catch (const std::exception& error) {
        Swallow(error, "Removing the forms");
    }
    IApplication::GetCurrentApp()->Terminate();
}

// Warns about a host written as digits and dots, or one below the rental domain. The port is cut
// off first, since its colon would make a numeric host look like a name. The dot put before the
// domain means that the bare domain itself doesn't match.
void WarnOfBlockedHost(const std::string& host) {
    const std::string name = host.substr(0, host.find(':'));
    const std::string domain = host::Settings::Get("rental-domain");
    const bool numeric = !name.empty() && name.find_first_not_of("0123456789.") == std::string::npos;
    if (!numeric && (domain.empty() || !name.ends_with("." + domain))) return;
    VarnuPlugin::ShowToast(
        "『" + host + "』は海外でブロックされる可能性があります。\n別の名前でドメインを登録しましょう。", 0);
}

}  // namespace

void VarnuBase::ListStartProcesses() {
    Store(prgStart_, {});
    Store(processNow_, 0);
    Store(processList_, {});
    AddStartProcess("login", 2);
    AddStartProcess("applist");
    AddStartProcess("start");
    // Counted before OnInit, which may add steps. A different count afterwards turns on the
    // weighted progress. "end" is added after the comparison, so it doesn't count as a step of the
    // application and stays behind those added in OnInit.
    const size_t builtIn = Locked(processList_).size();
    OnInit();
    Store(processProgressOn_, Locked(processList_).size() != builtIn);
    AddStartProcess("end");
}

void VarnuBase::AddStartProcess(const std::string& name, int taskCount, int weight) {
    const std::lock_guard hold(mutex_);
    processList_.push_back({.Name = name, .Weight = weight, .TaskCount = taskCount});
}

// Runs the steps from processNow_ on. The index moves only after a step has returned, so if one
// throws, the next call begins again at that same step. Once "end" has set start_, further calls
// do nothing.
void VarnuBase::Start() {
    if (!init_) throw InvalidOperationException("VarnuServiceが初期化されていません");
    if (start_) return;
    Store(prgStart_, {});
    if (!OfflineMode) {
        // At NETLEVEL_LOW or below the start goes ahead without a network check. Above it, a
        // player who declines to reconnect ends the application.
        if (networkLevel_ > NETLEVEL_LOW && !IApplication::RunOnUiThread([this] { return AwaitNetwork(); }, true)) {
            return EndApplication();
        }
        if (Config::DEBUG) WarnOfBlockedHost(Locked(publicHost_));
    }
    for (size_t now = Locked(processNow_); now < Locked(processList_).size(); Store(processNow_, ++now)) {
        RunStartProcess(Locked(processList_)[now].Name);
    }
}

// False when the player gives up.
bool VarnuBase::AwaitNetwork() {
    try {
        // The flag tells AskToReconnect whether the question is being repeated; it is false only
        // for the first one.
        for (bool again = false; !CheckNetwork(); again = true) {
            if (!AskToReconnect(io::Trouble::NO_NETWORK, again)) return false;
        }
    } catch (const std::exception& error) {
        // A check that throws isn't taken as a missing network: the start goes on and the login
        // meets the trouble, if there is one.
        Swallow(error, "The network check");
    }
    return true;
}

void VarnuBase::RunStartProcess(const std::string& name) {
    if (name == "login") {
        // The second argument is true at NETLEVEL_HIGH and above without a check, and at
        // NETLEVEL_MIDDLE only when the network is missing.
        ConnectLogin(false, networkLevel_ >= NETLEVEL_HIGH || (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork()));
        SetSystemStartProgress(COMPLETE / 2);
    } else if (name == "applist") {
        UpdateAppList();
        SetSystemStartProgress(COMPLETE);
    } else if (name == "start") {
        OnStart();
    } else if (name == "end") {
        SetOnStartProgress(COMPLETE);
        // From here on Start() returns at once.
        start_ = true;
        analytics::AnalyticsTracker::DispatchPageView();
    } else {
        // Any name that isn't built in belongs to a step the application added.
        OnStartProcess(name);
    }
}

// ConnectLogin can also run later, from Connect. The test for the current step keeps such a login
// from changing another step's progress.
void VarnuBase::SetLoginTask(int index) {
    const std::lock_guard hold(mutex_);
    if (processNow_ < processList_.size() && processList_[processNow_].Name == "login") {
        processList_[processNow_].TaskIndex = index;
    }
}

// Without added steps this is the mean of the two parts, so a finished system part alone gives 50.
// Otherwise weights count: with weights 10, 10 and 20, and the second step at task 1 of 2, done is
// 10 + 5 of 40, which gives 37.
int VarnuBase::GetStartProgress() const {
    const std::lock_guard hold(mutex_);
    if (!processProgressOn_) return (prgStart_[SYSTEM_PART] + prgStart_[GAME_PART]) / 2;
    int total = 0;
    int done = 0;
    for (size_t i = 0; i < processList_.size(); i++) {
        const StartProcess& step = processList_[i];
        total += step.Weight;
        if (i < processNow_) done += step.Weight;
        // A step without tasks adds nothing until it is over; the test also prevents a division by
        // zero.
        if (i == processNow_ && step.TaskCount != 0) done += step.Weight * step.TaskIndex / step.TaskCount;
    }
    return total == 0 ? 0 : done * COMPLETE / total;
}

void VarnuBase::SetSystemStartProgress(int progress) {
    const std::lock_guard hold(mutex_);
    Raise(prgStart_[SYSTEM_PART], progress);
}

void VarnuBase::SetOnStartProgress(int progress) {
    const std::lock_guard hold(mutex_);
    Raise(prgStart_[GAME_PART], progress);
}

}  // namespace sorel::varnu::system

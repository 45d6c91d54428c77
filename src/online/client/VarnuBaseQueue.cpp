// What waits in the record until the server has it: the access counters and the queued requests.
#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "base/runtime/ClockTime.h"
#include "base/runtime/Log.h"
#include "core/Swallow.h"
#include "online/client/ErrorCode.h"
#include "online/client/VarnuBase.h"
#include "online/managers/NotifyManager.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::system {
namespace {

using AccessCount = VarnuBase::AccessCount;

constexpr int LARGEST_LIMIT = 100;  // a limit is stored in one byte
constexpr int64_t DAY_MILLIS = 86'400'000;

void Count(std::vector<AccessCount>& counters, const AccessCount& more) {
    const auto counter = std::ranges::find(counters, more.name_, &AccessCount::name_);
    if (counter == counters.end()) {
        counters.push_back(more);
    } else {
        counter->value_ += more.value_;
    }
}

// A server that can't be reached is no fault of the program: what failed is tried again after the next request.
template <class Request>
void Attempt(const char* what, const Request& request) {
    try {
        request();
    } catch (const std::exception& error) {
        Log::Info(what, error);
    }
}

}  // namespace

void VarnuBase::Connected(const Script&, const Body&, bool) {
    Attempt("The push token", [this] { RegistPushToken(); });
    Attempt("The access counters", [this] { ConnectAccessCounter(); });
    Attempt("The queued requests", [this] { ExecuteConnectTask(); });
}

void VarnuBase::RegistPushToken() {
    if (!NotifyManager::instance || !NotifyManager::instance->IsPushEnable()) return;
    const std::string token = VarnuPlugin::GetGCMRegistrationId().value_or("");
    if (token.empty() || token == Locked(gcmId_)) return;
    ConnectNotificationRegist(token);
    Store(gcmId_, token);
}

std::string AccessCount::ToString() const { return fmt::format("{}{:+}", name_, value_); }

void VarnuBase::AccessCounter(int type, const std::string& name, int64_t up, bool save) {
    {
        const std::lock_guard hold(mutex_);
        Count(type == ACCESSCOUNT_COMMON ? accessCounter_ : userCounter_, {name, up});
    }
    try {
        if (save) Save();
    } catch (const std::exception& error) {
        Swallow(error, "Saving an access counter");
    }
}

void VarnuBase::ConnectAccessCounter() {
    if (!login_ || OfflineMode) return;
    SendCounters(accessCounter_, "counter.php", MakeQuery("pkg", VarnuPlugin::GetPackageName()));
    SendCounters(userCounter_, "user_counter.php", "");
}

void VarnuBase::SendCounters(Counters& counters, const std::string& script, const std::string& moreQuery) {
    Counters taken;
    {
        const std::lock_guard hold(mutex_);
        taken.swap(counters);
    }
    if (taken.empty()) return;
    std::string values;
    for (const AccessCount& counter : taken) values += (values.empty() ? "" : ",") + counter.ToString();
    try {
        HttpConnect(MakeUrl(script + MakeQuery("values", values) + moreQuery), std::nullopt, true);
    } catch (...) {
        const std::lock_guard hold(mutex_);
        for (const AccessCount& meanwhile : std::exchange(counters, taken)) Count(counters, meanwhile);
        throw;
    }
    Save();
}

void VarnuBase::ConnectAsync(const std::string& cgi, const Body& send, int count, int day) {
    VarnuBase& client = GetInstance();
    const auto task = MakeRef<ConnectTask>(ConnectTask{.url_ = client.MakeUrl(cgi, send),
                                                       .send_ = send,
                                                       .time_ = ClockTime::GetTime(),
                                                       .dayMax_ = std::min(day, LARGEST_LIMIT),
                                                       .countMax_ = std::min(count, LARGEST_LIMIT)});
    const std::lock_guard hold(client.mutex_);
    client.connectTaskList_.push_back(task);
}

int VarnuBase::GetAsyncConnectNum() const {
    const std::lock_guard hold(mutex_);
    return static_cast<int>(connectTaskList_.size());
}

// A task stays in the queue until its outcome is known, so that a save during the exchange doesn't lose it.
void VarnuBase::ExecuteConnectTask() {
    if (!login_) return;
    const std::lock_guard run(ExecuteConnectTask_Lock);
    const auto first = [this]() -> Ref<ConnectTask> {
        const std::lock_guard hold(mutex_);
        return connectTaskList_.empty() ? nullptr : connectTaskList_.front();
    };
    while (const Ref<ConnectTask> task = first()) {
        const bool named = task->url_.find("&userid=") != std::string::npos;
        try {
            HttpConnect(named ? task->url_ : task->url_ + "&userid=" + GetUserId(), task->send_, true);
        } catch (const std::exception& error) {
            Log::Info("A queued request", error);
            if (GetLastErrorCode() != ErrorCode::ERROR_MAINTENANCE) PutBack(task);
            return;
        }
        const std::lock_guard hold(mutex_);
        std::erase(connectTaskList_, task);
    }
}

// After a failed attempt: to the end of the queue, or out of it when a limit is reached.
void VarnuBase::PutBack(const Ref<ConnectTask>& task) {
    const int64_t days = (ClockTime::GetTime() - task->time_) / DAY_MILLIS;
    const auto allows = [](int limit, int64_t used) { return limit == NO_LIMIT || used < limit; };
    const std::lock_guard hold(mutex_);
    task->count_++;
    const bool wasQueued = std::erase(connectTaskList_, task) > 0;
    if (wasQueued && allows(task->dayMax_, days) && allows(task->countMax_, task->count_)) {
        connectTaskList_.push_back(task);
    }
}

void VarnuBase::ExecuteAsyncConnects() {
    Attempt("The queued requests", [] { GetInstance().ExecuteConnectTask(); });
}

}  // namespace sorel::varnu::system

#include "base/runtime/ClockTime.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <optional>

#include "base/java/JSystem.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Exception.h"
#include "core/Guard.h"
#include "host/threads/Clock.h"
#include "online/client/VarnuBase.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::util {
namespace {

constexpr int64_t EARLIEST = -62'135'596'800'000;  // the calendar's first day
constexpr int64_t LATEST = 253'370'764'800'000;    // the beginning of its last year

// Runs by the time that passes, also in the machine's sleep, whatever the device's clock shows.
struct Counter {
    int64_t time;
    int64_t start;
};

std::mutex mutex;
std::optional<Counter> counter;  // while the device keeps no clock for us
std::atomic<bool> isSet = false;
std::atomic<bool> isAsking = false;

// Until the server has answered, or has no time to tell.
void AskServer() {
    constexpr int RETRY_SECONDS[] = {5, 15, 30, 60};
    for (size_t attempt = 0;; attempt++) {
        try {
            const VarnuBase::ConnectObject withoutDialogs = VarnuBase::GetInstance().ReadyConnection();
            VarnuBase::GetInstance().ConnectTime();
            return;
        } catch (const std::exception& e) {
            const std::string message = e.what();
            if (message.find("404") != std::string::npos) {
                if (Config::PRINT) Log::Info("time.php : " + message);
                return;
            }
        }
        JThread::Sleep(RETRY_SECONDS[std::min(attempt, std::size(RETRY_SECONDS) - 1)] * 1000);
    }
}

}  // namespace

// Every request carries this clock's date: a time without one would fail them all, also those that set it right.
void ClockTime::SetTime(int64_t time, int precision) {
    if (time < EARLIEST || time > LATEST) {
        throw FormatException("The server's time " + std::to_string(time) + " lies outside the calendar.");
    }
    if (!VarnuPlugin::SetClockTime(time, precision)) {
        const std::lock_guard lock(mutex);
        counter = {time, host::Clock::MillisWithSleep()};
    }
    isSet = true;
}

int64_t ClockTime::GetTime() {
    if (!isSet) return JSystem::CurrentTimeMillis();
    {
        const std::lock_guard lock(mutex);
        if (counter) return counter->time + host::Clock::MillisWithSleep() - counter->start;
    }
    return VarnuPlugin::GetClockTime();
}

void ClockTime::UpdateServerTime() {
    {
        const std::lock_guard lock(mutex);
        if (!counter) return;
    }
    if (!VarnuBase::Exists() || isAsking.exchange(true)) return;
    JThread([] {
        const Guard end([] { isAsking = false; });
        AskServer();
    }).Start();
}

void ClockTime::Destroy() {
    const std::lock_guard lock(mutex);
    counter.reset();
}

}  // namespace sorel::varnu::util

/*
 * Gives the program its time and its sleeping, on top of the scheduler, which decides between the
 * real and the virtual clock. Millis is the calendar time and the only one that Shift moves;
 * Micros and the deadlines of waiting threads run on the scheduler's own count.
 */
#include "host/threads/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <thread>

#include "host/threads/Scheduler.h"

namespace sorel::host {
namespace {

constexpr int64_t VIRTUAL_START = 1'704'067'200'000;  // 2024-01-01, 09:00 in Tokyo

std::atomic<int64_t> shift = 0;

}  // namespace

int64_t Clock::Millis() {
    if (scheduler::IsVirtual()) return VIRTUAL_START + scheduler::Now() / 1000 + shift;
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count() + shift;
}

int64_t Clock::Micros() { return scheduler::Now(); }

int64_t Clock::MillisWithSleep() {
    // Virtual time has no machine that sleeps. On the real clock this counts from another start
    // than SteadyMillis, so values of the two can't be compared.
    if (scheduler::IsVirtual()) return SteadyMillis();
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return int64_t{now.tv_sec} * 1000 + now.tv_nsec / 1'000'000;
}

void Clock::Sleep(int64_t millis) {
    scheduler::Gate gate = scheduler::Enter();
    ThreadState& self = *scheduler::Self();
    // Asked before and after: an end that was announced earlier prevents the sleep, and one that
    // comes meanwhile cuts it short. The gate is held from the first check until the thread waits,
    // so no wake-up slips in between.
    scheduler::ThrowIfEnded(self);
    scheduler::Rest(gate, scheduler::Deadline(millis));
    scheduler::ThrowIfEnded(self);
}

void Clock::Yield() {
    if (scheduler::IsVirtual()) {
        scheduler::Gate gate = scheduler::Enter();
        // Takes a millisecond of virtual time, so that a loop that yields lets the clock move on.
        // Block, unlike Rest, isn't cut short by AbortAll.
        scheduler::Block(gate, scheduler::Deadline(1));
    } else {
        std::this_thread::yield();
    }
}

void Clock::UseVirtual() { scheduler::UseVirtual(); }
bool Clock::IsVirtual() { return scheduler::IsVirtual(); }
void Clock::Shift(int64_t millis) { shift += millis; }

}  // namespace sorel::host

/*
 * Pins down how threads take turns on the virtual clock, which stands still while a thread has
 * work and jumps to the earliest deadline once all of them wait. Most tests note events with the
 * virtual milliseconds since the fixture began and compare the whole log, so order and time must
 * both be exact. A spawned thread runs on after the handle that Spawn returned is gone.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <mutex>

#include "host/threads/Clock.h"
#include "host/threads/Condition.h"
#include "host/threads/Lock.h"
#include "host/threads/Thread.h"
#include "host/threads/WorkerPool.h"

namespace sorel::host {
namespace {

struct VirtualClock : testing::Test {
    VirtualClock() {
        Clock::UseVirtual();
        start = Clock::Millis();
    }

    void Note(const std::string& text) { log += text + "@" + std::to_string(Clock::Millis() - start) + " "; }
    Thread Spawn(std::function<void()> body) {
        Thread thread(std::move(body));
        thread.Start();
        return thread;
    }

    int64_t start;
    std::string log;
};

TEST_F(VirtualClock, TheEarliestDeadlineGoesOnAndEqualOnesInTheOrderOfTheirWaits) {
    for (const int pause : {30, 10, 20}) {
        Spawn([this, pause] {
            for (int i = 0; i < 3; i++) {
                Clock::Sleep(pause);
                Note(std::to_string(pause));
            }
        });
    }
    Note("main");
    Clock::Sleep(45);
    Note("main");
    EXPECT_TRUE(Thread::WaitForAll(1000));
    // At 20 the thread that pauses for 20 comes before the one for 10, as it has waited since 0
    // and the other only since 10. At 60 the waits began at 30 and 40, so 30 comes first.
    EXPECT_EQ(log, "main@0 10@10 20@20 10@20 30@30 10@30 20@40 main@45 30@60 20@60 30@90 ");
}

TEST_F(VirtualClock, AnHourPassesAtOnceAndALockMayBeHeldMeanwhile) {
    Lock lock;
    Condition done(lock);
    bool ready = false;
    Spawn([&] {
        const std::lock_guard guard(lock);
        const std::lock_guard again(lock);
        Clock::Sleep(3'600'000);
        ready = true;
        done.NotifyAll();
    });
    // Lets the worker take the lock first, so that the main thread is held up at its own guard for
    // the whole hour.
    Clock::Sleep(1);
    const auto before = std::chrono::steady_clock::now();
    {
        const std::lock_guard guard(lock);
        done.WaitUntil([&] { return ready; });
        Note("done");
        EXPECT_FALSE(done.Wait(50));
        Note("late");
    }
    EXPECT_EQ(log, "done@3600000 late@3600050 ");
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(5));
}

TEST_F(VirtualClock, AThreadThatOnlyYieldsLetsTimePass) {
    bool stop = false;
    Spawn([&] {
        Clock::Sleep(20);
        stop = true;
    });
    while (!stop) Clock::Yield();
    Note("stopped");
    EXPECT_EQ(log, "stopped@20 ");
}

TEST_F(VirtualClock, SettingTheDevicesClockDisturbsNoWait) {
    Spawn([this] {
        Clock::Sleep(100);
        Note("woken");
    });
    Clock::Sleep(50);
    // Only what Millis tells goes back: the worker still wakes after 100 ms, and its note reads
    // 100 - 3600000 = -3599900.
    Clock::Shift(-3'600'000);
    Clock::Sleep(60);
    EXPECT_EQ(log, "woken@-3599900 ");
}

TEST_F(VirtualClock, ThePoolTakesTasksInOrderAndOnlyAsManyAsAllowed) {
    WorkerPool::SetMaxThreads(2);
    for (int i = 0; i < 5; i++) {
        WorkerPool::Queue([this, i] {
            Note("begin" + std::to_string(i));
            Clock::Sleep(i == 0 ? 25 : 10);
        });
    }
    EXPECT_TRUE(Thread::WaitForAll(1000));
    // Task 1 ends at 10 and makes room for 2, which ends at 20 and makes room for 3; task 0 ends
    // at 25 and makes room for 4.
    EXPECT_EQ(log, "begin0@0 begin1@0 begin2@10 begin3@20 begin4@25 ");
}

TEST_F(VirtualClock, AStandstillEndsTheProcessWithTheNamesOfWhoWaits) {
    Lock lock;
    Condition never(lock);
    const std::lock_guard guard(lock);
    // The wait has no deadline and no other thread is left to notify, so time can't move on
    // either.
    EXPECT_DEATH(never.Wait(), "Every thread waits");
}

}  // namespace
}  // namespace sorel::host

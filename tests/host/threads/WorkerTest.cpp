/*
 * Checks aborting, interrupting and locking of threads, each once on the real clock and once on
 * the virtual one. The threads share locals of the test by reference, so a test must see them all
 * ended before it returns, which it does with Thread::WaitForAll. Values read without a lock are
 * atomic, and the others are touched only while the lock is held.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <mutex>

#include "host/threads/Clock.h"
#include "host/threads/Condition.h"
#include "host/threads/Lock.h"
#include "host/threads/Thread.h"

namespace sorel::host {
namespace {

Thread Spawn(std::function<void()> body) {
    Thread thread(std::move(body));
    thread.Start();
    return thread;
}

// The real clock; the same on the virtual one, where nothing races.
struct WorkerThreads : testing::TestWithParam<bool> {
    WorkerThreads() {
        if (GetParam()) Clock::UseVirtual();
    }
};
INSTANTIATE_TEST_SUITE_P(Clocks, WorkerThreads, testing::Bool(),
                         [](const auto& info) { return info.param ? "Virtual" : "Real"; });

TEST_P(WorkerThreads, AllEndSoonAfterTheAbortAndCleanUpFirst) {
    Lock lock;
    Condition never(lock);
    std::atomic<int> cleaned = 0;
    struct Cleaner {
        // Counts in its destructor, which shows that an abort unwinds the stack of the thread
        // rather than just stopping it.
        std::atomic<int>& count;
        ~Cleaner() { count++; }
    };
    // The three threads stand for three ways to be caught by an abort: in a long sleep, in a wait
    // without limit that needs the lock back, and between many short sleeps.
    Spawn([&] {
        const Cleaner cleaner{cleaned};
        try {
            Clock::Sleep(60'000);
        } catch (const std::exception&) {
            ADD_FAILURE() << "an abort is no exception";
        }
    });
    Spawn([&] {
        const Cleaner cleaner{cleaned};
        const std::lock_guard guard(lock);
        never.Wait();
    });
    Spawn([&] {
        const Cleaner cleaner{cleaned};
        while (true) Clock::Sleep(1);
    });
    Clock::Sleep(20);
    const int64_t before = Clock::Millis();
    Thread::AbortAll();
    EXPECT_TRUE(Thread::WaitForAll(1000));
    EXPECT_LT(Clock::Millis() - before, 900);
    EXPECT_EQ(cleaned, 3);
    Clock::Sleep(1);  // the main thread goes on
}

TEST_P(WorkerThreads, AnInterruptionEndsThePresentOrTheNextSleep) {
    std::atomic<int> interrupted = 0;
    std::atomic<bool> asleep = false;
    const auto sleepLong = [&] {
        try {
            Clock::Sleep(60'000);
        } catch (const InterruptedException&) {
            interrupted++;
        }
    };
    Thread thread = Spawn([&] {
        asleep = true;
        sleepLong();
        sleepLong();
    });
    while (!asleep) Clock::Sleep(1);
    // The flag is set just before the sleep begins, so this gives the thread time to be really
    // asleep.
    Clock::Sleep(20);
    thread.Interrupt();
    while (interrupted < 1) Clock::Sleep(1);
    // The thread may not have reached its second sleep yet; the interruption then has to wait for
    // it. Lost, it would leave a sleep of 60 s, far beyond the 5 s allowed below.
    thread.Interrupt();
    EXPECT_TRUE(Thread::WaitForAll(5000));
    EXPECT_EQ(interrupted, 2);
    EXPECT_FALSE(thread.IsRunning());
    EXPECT_THROW(thread.Start(), InvalidOperationException);
}

TEST_P(WorkerThreads, ALockGuardsWhatManyThreadsChange) {
    Lock lock;
    Condition changed(lock);
    int sum = 0;
    int ended = 0;
    for (int i = 0; i < 4; i++) {
        Spawn([&] {
            for (int n = 0; n < 500; n++) {
                const std::lock_guard guard(lock);
                const std::lock_guard again(lock);
                const int before = sum;
                // Yields between reading and writing the sum, with the lock held twice. If that
                // let another thread in, additions would be lost and the sum would stay below 4 *
                // 500 = 2000.
                if (n % 100 == 0) Clock::Yield();
                sum = before + 1;
            }
            const std::lock_guard guard(lock);
            ended++;
            changed.NotifyOne();
        });
    }
    {
        const std::lock_guard guard(lock);
        changed.WaitUntil([&] { return ended == 4; });
        EXPECT_EQ(sum, 2000);
    }
    // The main thread has left its guard, so neither unlocking nor waiting is allowed to it any
    // more.
    EXPECT_THROW(lock.unlock(), InvalidOperationException);
    EXPECT_THROW(changed.Wait(), InvalidOperationException);
    EXPECT_TRUE(Thread::WaitForAll(1000));
}

}  // namespace
}  // namespace sorel::host

/*
 * Checks that the main loop ends promptly while two worker threads are still blocked. Both workers
 * count themselves in started; HostUpdate watches that count and then pushes SDL_QUIT. HostQuit
 * notes the time, and the test measures from there how long Run still takes to return.
 */
#include <gtest/gtest.h>

#include <SDL.h>

#include <atomic>
#include <chrono>
#include <mutex>

#include "host/Application.h"
#include "host/Loop.h"
#include "host/threads/Clock.h"
#include "host/threads/Condition.h"
#include "host/threads/Lock.h"
#include "host/threads/Thread.h"

namespace sorel::host {
namespace {

// Closes its window while one worker sleeps for long and another waits for what only the main thread does.
struct ClosingApplication : Application {
    void HostStart() override {
        Thread([this] {
            started++;
            Clock::Sleep(60'000);
        }).Start();
        Thread([this] {
            const std::lock_guard guard(lock);
            started++;
            // Nothing sets isServed, so the condition stays false for the whole run.
            served.WaitUntil([this] { return isServed; });
        }).Start();
    }
    void HostUpdate() override {
        // The && leaves frames alone until both workers run. The event then goes out in the fourth
        // update after that, and only once, as frames moves on past 3.
        if (started == 2 && frames++ == 3) {
            SDL_Event quit{};
            quit.type = SDL_QUIT;
            SDL_PushEvent(&quit);
        }
    }
    void HostQuit() override { closing = std::chrono::steady_clock::now(); }

    Lock lock;
    Condition served{lock};
    bool isServed = false;
    std::atomic<int> started = 0;
    int frames = 0;
    std::chrono::steady_clock::time_point closing;
};

TEST(ClosingThreads, TheWindowClosesAtOnceWhileWorkersWait) {
    ClosingApplication application;
    EXPECT_EQ(Loop::GetInstance().Run(application), 0);
    EXPECT_LT(std::chrono::steady_clock::now() - application.closing, std::chrono::seconds(1));
    EXPECT_TRUE(Thread::WaitForAll(0));
}

}  // namespace
}  // namespace sorel::host

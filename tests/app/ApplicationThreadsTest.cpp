/*
 * Tests how workers and the UI thread get on: calls handed over, changes of forms, the update
 * lock, timed posts and the end of the program. The test's own thread is the UI thread and drives
 * the frames, so a worker that waits for an answer gets it only while the test is in app.Run or
 * app.Wait. Each test runs once on either clock.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "Swallowed.h"
#include "app/Handler.h"
#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

// The real clock, where threads race, and the virtual one, where each step is the same.
struct ApplicationThreads : testing::TestWithParam<bool> {
    TestApplication app;
    Ref<TraceForm> a = MakeRef<TraceForm>("a");
    std::atomic<bool> done = false;

    ApplicationThreads() {
        if (GetParam()) host::Clock::UseVirtual();
        app.paints = false;  // the sanitizer would watch the threads of the graphics driver, too
        app.create = [this] { app.forms.Push(a); };
        app.Start();
    }
    // Runs the body on a worker and drives frames until it has ended, for 1000 of them at most. A
    // body that throws never sets done and so fails the test. As done isn't set back, a test can
    // use this once. The thread gets its own copy of the body, since it may still run when this
    // gives up.
    void Work(const std::function<void()>& body) {
        JThread([&, body] {
            body();
            done = true;
        }).Start();
        for (int i = 0; i < 1000 && !done; i++) app.Run(1);
        EXPECT_TRUE(done);
    }
};
INSTANTIATE_TEST_SUITE_P(Clocks, ApplicationThreads, testing::Bool(),
                         [](const auto& info) { return info.param ? "Virtual" : "Real"; });

TEST_P(ApplicationThreads, AWorkerGetsAnswersFromTheUiThread) {
    // Nobody waits for the call that throws this, so its exception is swallowed and has to be
    // announced.
    ExpectSwallowed("nobody hears of it");
    Work([] {
        EXPECT_FALSE(IApplication::CheckUiThread());
        std::string order;
        // With false the worker goes on at once. The waiting calls further down are served after
        // this one, so order is still there when it is written to.
        IApplication::RunOnUiThread([&] { order += "a"; }, false);
        IApplication::RunOnUiThread([] { throw FormatException("nobody hears of it"); }, false);
        const int answer = IApplication::RunOnUiThread(
            [&] {
                EXPECT_TRUE(IApplication::CheckUiThread());
                // Already on the UI thread: the call has to run on the spot, as waiting for itself
                // would never end.
                IApplication::RunOnUiThread([&] { order += "b"; }, true);
                return 42;
            },
            true);
        EXPECT_EQ(answer, 42);
        EXPECT_EQ(order, "ab");
        // A caller that waits gets the exception itself.
        EXPECT_THROW(IApplication::RunOnUiThread([] { throw FormatException("for the caller"); }, true),
                     FormatException);
    });
}

TEST_P(ApplicationThreads, TheUiThreadServesWorkersWhileItWaitsForThem) {
    app.Run(1);
    std::atomic<bool> answered = false;
    JThread([&] {
        IApplication::RunOnUiThread([] {}, true);
        answered = true;
    }).Start();
    // No frame is run here, so Wait has to serve the worker's call itself. The second Wait has a
    // condition that never holds, and gives up with false.
    EXPECT_TRUE(app.Wait([&] { return answered.load(); }, 10, 5000));
    EXPECT_FALSE(app.Wait([] { return false; }, 10, 50));
}

TEST_P(ApplicationThreads, AWorkerChangesFormsThroughTheUiThread) {
    const Ref<TraceForm> b = MakeRef<TraceForm>("b");
    Work([&] {
        app.forms.ChangeCurrentForm(b);
        app.forms.Push(MakeRef<TraceForm>("c"));
        app.forms.Pop();
    });
    app.Run(2);
    // b took the place of a, and c came and went, which leaves one form.
    EXPECT_EQ(app.forms.GetFormsNum(), 1);
    EXPECT_TRUE(app.forms.GetTopForm() == b);
}

TEST_P(ApplicationThreads, TheUpdateLockHoldsTheFrames) {
    int updates = 0;
    app.update = [&] { updates++; };
    Work([&] {
        EXPECT_TRUE(app.forms.WaitLateUpdate());
        int64_t held = 0;
        for (int tries = 0; tries < 20 && held <= 50; tries++) {  // a busy machine may begin the next frame late
            app.forms.LockUpdate();
            app.forms.LockUpdate();
            // The UI thread can't answer while its frames are held, so a waiting call from the
            // holder throws instead of hanging.
            EXPECT_THROW(IApplication::RunOnUiThread([] {}, true), InvalidOperationException);
            host::Clock::Sleep(150);
            // Locked twice, so the first unlock leaves it closed and gives 0. The second opens it
            // and tells how long it held the frames up; one more, with nothing locked, gives 0
            // again.
            EXPECT_EQ(app.forms.UnlockUpdate(), 0);
            held = app.forms.UnlockUpdate();
        }
        EXPECT_GT(held, 50);
        EXPECT_EQ(app.forms.UnlockUpdate(), 0);

        app.forms.BeginSynchronize();
        // A plain int that the UI thread writes: the worker may read it only while no frame runs.
        const int before = updates;
        host::Clock::Sleep(150);
        EXPECT_EQ(updates, before);
        app.forms.EndSynchronize();
        // Comes back only if the UI thread is serving calls again.
        IApplication::RunOnUiThread([] {}, true);
    });
}

// A frame that waits for the worker which wants to copy its state.
TEST_P(ApplicationThreads, TheUpdateLockOpensWhileAFrameWaits) {
    std::atomic<bool> copied = false;
    // This runs within a frame. The worker's lock would wait for the frame to end and the frame
    // for the worker, unless Wait lets the lock through.
    a->update = [&] {
        JThread([&] {
            app.forms.LockUpdate();
            app.forms.UnlockUpdate();
            copied = true;
        }).Start();
        EXPECT_TRUE(app.Wait([&] { return copied.load(); }, 1, 2000));
        return true;
    };
    app.Run(1);
}

TEST_P(ApplicationThreads, AWorkerEndsTheProgram) {
    Work([&] {
        for (int i = 0; i < 5; i++) app.forms.Push(MakeRef<TraceForm>("b"));
        app.forms.RemoveAllForms();
        app.Terminate();
    });
    app.Run(3);
    EXPECT_TRUE(app.IsTermination());
    EXPECT_TRUE(host::Loop::GetInstance().IsQuitting());
}

TEST_P(ApplicationThreads, ALoadingThreadInitialisesForms) {
    const Ref<TraceForm> b = MakeRef<TraceForm>("b");
    app.Run(1);
    app.forms.ChangeCurrentForm(b, true);
    EXPECT_TRUE(app.forms.IsFormChanging());
    // The change goes on in the background, so frames are run until b is alive and the change is
    // over.
    for (int i = 0; i < 1000 && !(b->IsAlive() && !app.forms.IsFormChanging()); i++) app.Run(1);
    EXPECT_TRUE(app.forms.GetTopForm() == b);
    EXPECT_EQ(app.forms.GetFormsNum(), 1);
}

TEST_P(ApplicationThreads, TimedPostsComeInTheirOrder) {
    std::string order;
    Handler& handler = app.GetHandler();
    handler.PostDelayed([&] { order += "c"; }, 300);
    handler.PostDelayed([&] { order += "b"; }, 100);
    // Already due, so it overtakes the two posted before it: the time decides, not the order of
    // posting.
    handler.PostAtTime([&] { order += "a"; }, host::Clock::Millis() - 1);
    for (int i = 0; i < 100 && order.size() < 3; i++) app.Run(1);
    EXPECT_EQ(order, "abc");
}

// Three workers would go on for a minute or forever: one sleeps, one keeps calling the UI thread,
// one sleeps with the update lock held. Closing has to unwind each of their stacks, which the
// destructor of Ending counts.
TEST_P(ApplicationThreads, ClosingEndsSleepingAndWaitingWorkersAtOnce) {
    std::atomic<int> ended = 0;
    struct Ending {
        std::atomic<int>& count;
        ~Ending() { count++; }
    };
    app.Run(1);
    JThread([&] {
        const Ending ending{ended};
        JThread::Sleep(60'000);
    }).Start();
    JThread([&] {
        const Ending ending{ended};
        while (true) IApplication::RunOnUiThread([] {}, true);
    }).Start();
    JThread([&] {
        const Ending ending{ended};
        app.forms.LockUpdate();  // and it is never opened
        JThread::Sleep(60'000);
    }).Start();
    // On the real clock the workers need a moment to get to where they hang.
    if (!GetParam()) host::Clock::Sleep(50);
    const int64_t before = host::Clock::Micros();
    app.Terminate();
    app.Run(3);
    EXPECT_TRUE(host::Loop::GetInstance().IsQuitting());
    host::Loop::GetInstance().Finish();
    EXPECT_TRUE(host::Thread::WaitForAll(1000));
    // Less than a second, so no sleep of 60 seconds was waited out.
    EXPECT_LT(host::Clock::Micros() - before, 1'000'000);
    EXPECT_EQ(ended, 3);
}

}  // namespace
}  // namespace sorel

/*
 * Runs the threads and all their waiting, on the real clock or a virtual one. Whoever waits calls
 * Block with the gate held, and Wake or the deadline ends it. On the real clock that is a plain
 * wait on the thread's own signal. On the virtual one Block first hands the turn on through
 * PassOn, which picks a ready thread or moves the time to the earliest deadline, and then waits
 * until the turn comes back.
 */
#include "host/threads/Scheduler.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <list>
#include <map>
#include <thread>

#include "core/Swallow.h"
#include "host/threads/Thread.h"

namespace sorel::host::scheduler {
namespace {

constexpr int MAX_ASKED = 50'000'000;

std::atomic<bool> isVirtual = false;

// The thread has to be joined before its entry goes, since destroying a joinable std::thread ends
// the program.
struct Worker {
    std::shared_ptr<ThreadState> state;
    std::thread thread;
};

struct All {
    std::mutex gate;
    std::list<Worker> workers;
    // Atomic, like now, because it is also read without the gate.
    std::atomic<bool> aborting = false;
    ThreadState* ender = nullptr;  // waits for the workers to end

    // The virtual clock.
    std::atomic<int64_t> now = 0;
    int asked = 0;  // how often since the last wait
    std::deque<ThreadState*> ready;
    std::multimap<int64_t, ThreadState*> deadlines;  // equal ones in the order in which they came
    decltype(deadlines)::node_type spareDeadline;    // so that a frame's sleep allocates nothing here either
};

// Made at the first use and never destroyed: a thread may still wait while the program ends.
All& Everything() {
    static All& all = *new All;
    return all;
}

int64_t RealNow() {
    using namespace std::chrono;
    // Time 0 is the first call, not the start of the machine.
    static const steady_clock::time_point start = steady_clock::now();
    return duration_cast<microseconds>(steady_clock::now() - start).count();
}

std::shared_ptr<ThreadState>& SelfSlot() {
    thread_local std::shared_ptr<ThreadState> self;
    return self;
}

[[noreturn]] void ReportStandstill() {
    const All& all = Everything();
    std::fputs("Every thread waits for another one, and no time will end it:\n", stderr);
    for (const Worker& worker : all.workers) {
        // RUNNING means started and not yet ended, so these are the workers that hang. The main
        // thread has no entry in the list.
        if (worker.state->phase == ThreadState::RUNNING) std::fprintf(stderr, "  %s\n", worker.state->name.c_str());
    }
    std::abort();
}

// The next thread's turn on the virtual clock.
void PassOn() {
    All& all = Everything();
    all.asked = 0;
    ThreadState* next;
    // Time stands still as long as a thread is ready. Only then does the earliest deadline count,
    // and among equal ones the first that came.
    if (!all.ready.empty()) {
        next = all.ready.front();
        all.ready.pop_front();
    } else {
        if (all.deadlines.empty()) ReportStandstill();
        const auto first = all.deadlines.begin();
        // A deadline already behind the clock doesn't set it back.
        if (first->first > all.now) all.now = first->first;
        next = first->second;
        all.spareDeadline = all.deadlines.extract(first);
    }
    // The flag holds the turn until it is taken, so the signal may come before the wait. That also
    // lets a thread pass the turn to itself, when its own deadline is the earliest.
    next->turn = true;
    next->signal.notify_one();
}

void AddDeadline(int64_t deadline, ThreadState& thread) {
    All& all = Everything();
    // Reuses the entry that PassOn took out last; inserting it leaves the spare empty.
    if (all.spareDeadline) {
        all.spareDeadline.key() = deadline;
        all.spareDeadline.mapped() = &thread;
        all.deadlines.insert(std::move(all.spareDeadline));
    } else {
        all.deadlines.emplace(deadline, &thread);
    }
}

void WaitForTurn(Gate& gate, ThreadState& self) {
    self.signal.wait(gate, [&] { return self.turn; });
    self.turn = false;
}

void RunBody(ThreadState& self) {
    try {
        // An abort is the orderly end of a worker and is not reported; any other std::exception
        // is, and goes no further than this thread.
        self.body();
    } catch (const ThreadAbort&) {
    } catch (const std::exception& e) {
        SwallowAsError(e, "The thread \"" + self.name + "\" ended with a failure");
    }
    self.body = nullptr;  // what it holds goes on its own thread
}

void RunWorker(const std::shared_ptr<ThreadState>& self) {
    SelfSlot() = self;
    if (isVirtual) {
        Gate gate = Enter();
        // Start has put the thread among the ready ones; the body must not run beside the thread
        // that started it.
        WaitForTurn(gate, *self);
    }
    RunBody(*self);
    const Gate gate = Enter();
    self->phase = ThreadState::ENDED;
    if (ThreadState* ender = Everything().ender) Wake(*ender);
    // This thread won't wait again, so it has to hand on its turn here, or all others would stand
    // still. The ender was woken before and so can be chosen.
    if (isVirtual) PassOn();
}

// When it comes back, no thread has ended since.
void JoinEnded(Gate& gate) {
    std::list<Worker>& workers = Everything().workers;
    const auto ended = [](const Worker& worker) { return worker.state->phase == ThreadState::ENDED; };
    while (true) {
        const auto it = std::find_if(workers.begin(), workers.end(), ended);
        if (it == workers.end()) return;
        std::thread thread = std::move(it->thread);
        // Out of the list before the gate opens, so nobody else joins the same thread. Others may
        // change the list during the join, hence the new search from the beginning.
        workers.erase(it);
        gate.unlock();
        thread.join();
        gate.lock();
    }
}

}  // namespace

Gate Enter() { return Gate(Everything().gate); }

const std::shared_ptr<ThreadState>& Self() {
    std::shared_ptr<ThreadState>& self = SelfSlot();
    // A thread that Start didn't make gets its state at its first call.
    if (!self) {
        self = std::make_shared<ThreadState>();
        self->name = "main";
        self->phase = ThreadState::RUNNING;
    }
    return self;
}

bool IsVirtual() { return isVirtual; }

void UseVirtual() {
    // Gives the caller its state. It holds the first turn simply by running, and passes it on when
    // it first waits.
    Self();
    isVirtual = true;
}

int64_t Now() {
    if (!isVirtual) return RealNow();
    All& all = Everything();
    // Virtual time moves only when threads wait, so a loop that merely watches the clock would run
    // for ever. PassOn sets the count back to 0.
    if (++all.asked > MAX_ASKED) {
        std::fputs("A loop asks for the time without ever waiting: the virtual clock stands still.\n", stderr);
        std::abort();
    }
    return all.now;
}

int64_t Deadline(int64_t millis) {
    constexpr int64_t YEARS = 4'000'000'000'000;  // keeps the sum in range
    // Milliseconds come in and microseconds go out: 250 asked at 1,000,000 gives 1,250,000.
    if (millis < 0 || millis > YEARS) return FOREVER;
    if (millis == 0 && isVirtual) millis = 1;  // else who polls with it stops the clock
    return Now() + millis * 1000;
}

// The caller holds the gate, which is open only while the thread waits. Gives true when Wake ended
// the wait and false when the deadline did; a spurious signal ends neither kind.
bool Block(Gate& gate, int64_t deadline) {
    ThreadState& self = *Self();
    // Cleared under the gate, so a wake-up from before this wait doesn't end it.
    self.woken = false;
    if (isVirtual) {
        if (deadline != FOREVER) AddDeadline(deadline, self);
        PassOn();
        WaitForTurn(gate, self);
    } else if (deadline == FOREVER) {
        self.signal.wait(gate, [&] { return self.woken; });
    } else {
        // Negative for a deadline that has passed, and then the wait ends at once.
        const std::chrono::microseconds rest(deadline - RealNow());
        self.signal.wait_for(gate, rest, [&] { return self.woken; });
    }
    return self.woken;
}

void Wake(ThreadState& thread) {
    // Only the first wake-up counts, so a thread isn't put among the ready ones twice for one
    // wait.
    if (thread.woken) return;
    thread.woken = true;
    if (!isVirtual) {
        thread.signal.notify_one();
        return;
    }
    All& all = Everything();
    for (auto it = all.deadlines.begin(); it != all.deadlines.end(); ++it) {
        if (it->second == &thread) {
            // Without this the thread would get a second turn when its old deadline came.
            all.deadlines.erase(it);
            break;
        }
    }
    all.ready.push_back(&thread);
}

void ThrowIfEnded(ThreadState& thread) {
    // An abort stays in force and is thrown at each check, but only in workers. An interruption is
    // used up by being thrown once.
    if (thread.worker && IsAborting()) throw ThreadAbort();
    if (thread.interrupted) {
        thread.interrupted = false;
        throw InterruptedException("The thread was interrupted.");
    }
}

bool Rest(Gate& gate, int64_t deadline) {
    ThreadState& self = *Self();
    // Marks a wait that AbortAll may break. Waiting for a Lock uses Block alone, since waking it
    // early would let the thread go on without the lock.
    self.resting = true;
    const bool woken = Block(gate, deadline);
    self.resting = false;
    return woken;
}

void Start(const std::shared_ptr<ThreadState>& thread) {
    All& all = Everything();
    Gate gate = Enter();
    if (thread->phase != ThreadState::NEW) throw InvalidOperationException("The thread was started before.");
    // Clears away the workers that have ended, so that the list doesn't grow with every thread
    // ever started.
    JoinEnded(gate);
    all.workers.push_back({thread, std::thread(RunWorker, thread)});
    // The new thread may already run, but it needs the gate to set ENDED, so that can't be
    // overwritten here.
    thread->phase = ThreadState::RUNNING;
    if (isVirtual) all.ready.push_back(thread.get());
}

void AbortAll() {
    All& all = Everything();
    const Gate gate = Enter();
    // Set before the wake-ups, so that a woken thread finds it when it checks. A worker that isn't
    // resting notices at its next Sleep or Wait.
    all.aborting = true;
    for (const Worker& worker : all.workers) {
        if (worker.state->resting) Wake(*worker.state);
    }
}

bool IsAborting() { return Everything().aborting; }

bool WaitForAll(int64_t deadline) {
    All& all = Everything();
    Gate gate = Enter();
    // Each worker that ends now wakes this thread, which joins it and looks again. The gate is
    // held from that look until Block waits, so no end is missed.
    all.ender = Self().get();
    while (JoinEnded(gate), !all.workers.empty() && (deadline == FOREVER || Now() < deadline)) Block(gate, deadline);
    all.ender = nullptr;
    // False when the deadline came while workers were still running.
    return all.workers.empty();
}

}  // namespace sorel::host::scheduler

/*
 * Keeps a queue of tasks and as many threads as the limit and the work call for. Queue and
 * SetMaxThreads both end in StartThreads, which adds threads; each thread runs Work, taking tasks
 * until TakeTask gives none, and then ends. The pool's mutex guards the queue and both numbers,
 * and isn't held while a task runs.
 */
#include "host/threads/WorkerPool.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <thread>

#include "core/Swallow.h"
#include "host/threads/Clock.h"
#include "host/threads/Thread.h"

namespace sorel::host {
namespace {

struct Pool {
    std::mutex mutex;
    std::deque<std::function<void()>> tasks;
    int threads = 0;
    int maxThreads = WorkerPool::ProcessorCount();
};

// Never destroyed: tasks may run until the very end.
Pool& ThePool() {
    static Pool& pool = *new Pool;
    return pool;
}

// None when the thread has to go: nothing is left to do, or fewer threads are allowed now.
std::function<void()> TakeTask() {
    Pool& pool = ThePool();
    const std::lock_guard lock(pool.mutex);
    // If the limit falls from 4 to 2 with 4 threads at work, the first two to return see 4 > 2 and
    // 3 > 2 and leave; the next sees 2 > 2 and stays.
    if (pool.tasks.empty() || pool.threads > pool.maxThreads) {
        // Counted down under the lock that saw the empty queue, so a task queued right afterwards
        // finds the lower number and gets a new thread.
        pool.threads--;
        return nullptr;
    }
    std::function<void()> task = std::move(pool.tasks.front());
    pool.tasks.pop_front();
    return task;
}

void Work() {
    while (std::function<void()> task = TakeTask()) {
        try {
            task();
        } catch (const std::exception& e) {
            SwallowAsError(e, "A task of the worker pool failed");
        }
    }
}

void StartThreads() {
    Pool& pool = ThePool();
    int count;
    {
        const std::lock_guard lock(pool.mutex);
        // With 5 tasks, a limit of 4 and 3 threads, one is started. After the limit was lowered
        // the difference can be negative, and then none is.
        count = std::min(static_cast<int>(pool.tasks.size()), pool.maxThreads - pool.threads);
        // Reserved before the threads start, so that simultaneous callers can't exceed the limit
        // together.
        pool.threads += std::max(count, 0);
    }
    for (; count > 0; count--) Thread(Work, "pool worker").Start();
}

}  // namespace

void WorkerPool::Queue(std::function<void()> task) {
    {
        Pool& pool = ThePool();
        const std::lock_guard lock(pool.mutex);
        pool.tasks.push_back(std::move(task));
    }
    StartThreads();
}

int WorkerPool::MaxThreads() {
    const std::lock_guard lock(ThePool().mutex);
    return ThePool().maxThreads;
}

void WorkerPool::SetMaxThreads(int count) {
    {
        const std::lock_guard lock(ThePool().mutex);
        ThePool().maxThreads = std::max(count, 1);
    }
    // A higher limit may let queued tasks begin now.
    StartThreads();
}

int WorkerPool::ProcessorCount() {
    constexpr int VIRTUAL = 4;  // the same on every machine
    // The library may give 0 when the number is unknown.
    return Clock::IsVirtual() ? VIRTUAL : std::max(static_cast<int>(std::thread::hardware_concurrency()), 1);
}

}  // namespace sorel::host

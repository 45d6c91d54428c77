/*
 * Counts work items from queueing to their end, so that callers can wait for them and learn of a
 * failure. QueueThread raises the count and hands the item to the host's pool; on the worker, End
 * lowers it, keeps the first failure and wakes the waiters. All of this state lies in one object
 * under one lock.
 */
#include "storage/ThreadPool.h"

#include <exception>
#include <mutex>
#include <string>
#include <utility>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/threads/Condition.h"
#include "host/threads/Lock.h"
#include "host/threads/WorkerPool.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::util {
namespace {

struct Work {
    host::Lock lock;
    host::Condition ended{lock};
    int pending = 0;
    std::exception_ptr failure;
};
Work& TheWork() {
    static Work& work = *new Work;  // items may end after everything else
    return work;
}

void End(const std::exception_ptr& failure) {
    Work& work = TheWork();
    const std::lock_guard hold(work.lock);
    if (!work.failure) work.failure = failure;
    work.pending--;
    work.ended.NotifyAll();
}

}  // namespace

void ThreadPool::QueueThread(std::function<void()> item) {
    {
        const std::lock_guard hold(TheWork().lock);
        // Counted before it is queued: otherwise a quick item could end first, and IsWork would
        // see no work although some had just been handed over.
        TheWork().pending++;
    }
    host::WorkerPool::Queue([item = std::move(item)] {
        try {
            item();
        } catch (const std::exception& error) {
            Log::Error("ThreadPool", error);
            End(std::current_exception());
            return;
        } catch (...) {  // the program ends
            // Lowers the count before the exception goes on, so that nobody waits for this item
            // forever.
            End(nullptr);
            throw;
        }
        End(nullptr);
    });
}

int ThreadPool::GetWorkCount() {
    const std::lock_guard hold(TheWork().lock);
    return TheWork().pending;
}

bool ThreadPool::IsWork() {
    const std::lock_guard hold(TheWork().lock);
    if (TheWork().pending > 0) return true;
    // Taking the failure out means that it is thrown once and doesn't burden the next round of
    // work.
    if (const std::exception_ptr failure = std::exchange(TheWork().failure, nullptr)) std::rethrow_exception(failure);
    return false;
}

int ThreadPool::WaitWork(int count) {
    Work& work = TheWork();
    const std::lock_guard hold(work.lock);
    // With 5 pending and a count of 5 this returns at 4 or fewer. The test for 0 is needed for a
    // count of 0, below which the number can't fall.
    work.ended.WaitUntil([&] { return work.pending == 0 || work.pending < count; });
    return work.pending;
}

void ThreadPool::SetThreadMin() { SetThreadCount(1); }

void ThreadPool::SetThreadMax() {
    const int processors = host::WorkerPool::ProcessorCount();
    const std::string text = "processorCount = " + std::to_string(processors);
    Log::Println(text);
    if (Config::DEBUG) VarnuPlugin::ShowToast(text, 0);
    SetThreadCount(processors);
}

void ThreadPool::SetThreadCount(int count) { host::WorkerPool::SetMaxThreads(count); }

}  // namespace sorel::varnu::util

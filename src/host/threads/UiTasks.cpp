/*
 * Hands work from other threads to the one that calls Execute, through a queue under one lock. Add
 * appends a task and signals added_; Execute takes it from the front, runs it unlocked, marks it
 * finished and signals finished_. The queue, the runner and a waiting adder share each task, so it
 * lives until the last of them lets go.
 */
#include "host/threads/UiTasks.h"

#include <algorithm>
#include <exception>
#include <mutex>

#include "core/Swallow.h"
#include "host/threads/Thread.h"

namespace sorel::host {

struct UiTasks::Task {
    std::function<void()> work;
    std::exception_ptr error;
    bool awaited = false;
    bool finished = false;
};

void UiTasks::Add(const std::function<void()>& work, bool wait) {
    const auto task = std::make_shared<Task>();
    task->work = work;
    task->awaited = wait;
    {
        const std::lock_guard hold(lock_);
        queue_.push_back(task);
        added_.NotifyOne();
    }
    if (!wait) return;
    Wait(task);
    // Needs no lock: Execute stores the error before it sets finished, and doesn't touch it
    // afterwards.
    if (task->error) std::rethrow_exception(task->error);
}

void UiTasks::Wait(const std::shared_ptr<Task>& task) {
    std::unique_lock hold(lock_);
    while (!task->finished) {
        try {
            finished_.Wait();
        } catch (const InterruptedException&) {
            // The task is still to be run, so the wait goes on.
        } catch (...) {
            const auto queued = std::find(queue_.begin(), queue_.end(), task);
            // A task still in the queue hasn't begun, so removing it is enough. One that is gone
            // from it is running and may use this thread's stack, so the exception has to wait
            // until it finishes.
            if (queued != queue_.end()) {
                queue_.erase(queued);
            } else {
                while (!task->finished) finished_.WaitUnbroken();
            }
            throw;
        }
    }
}

int UiTasks::Execute() {
    int count = 0;
    std::unique_lock hold(lock_);
    while (!queue_.empty()) {
        const std::shared_ptr<Task> task = queue_.front();
        queue_.pop_front();
        // Open while the task runs, so that it can add further tasks, which this loop then finds.
        hold.unlock();
        try {
            task->work();
            count++;
        } catch (const std::exception& e) {
            if (!task->awaited) Swallow(e, "ExecuteUIMethods");
            task->error = std::current_exception();
        }
        // Cleared before the waiter is told, since what the function captured may refer to that
        // thread's stack.
        task->work = nullptr;
        hold.lock();
        task->finished = true;
        finished_.NotifyAll();
    }
    return count;
}

bool UiTasks::WaitForTask(int64_t millis) {
    const std::lock_guard hold(lock_);
    if (queue_.empty()) added_.Wait(millis);
    return !queue_.empty();
}

}  // namespace sorel::host

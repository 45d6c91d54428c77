#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>

#include "host/threads/Condition.h"
#include "host/threads/Lock.h"

namespace sorel::host {

// The work that other threads hand to the UI thread, done in the order in which it came. The lock is never held while
// a task runs, and a failing task doesn't stop the others.
class UiTasks {
public:
    // From another thread. With wait it returns when the task has run, and throws what the task threw. A waiting thread
    // that is aborted takes its task back first, since the task may refer to that thread's stack.
    void Add(const std::function<void()>& work, bool wait);

    // On the UI thread: runs all tasks, also those that come meanwhile. Gives the number of those that didn't fail.
    int Execute();
    bool WaitForTask(int64_t millis);  // false when none came in that time

private:
    struct Task;

    void Wait(const std::shared_ptr<Task>& task);

    std::deque<std::shared_ptr<Task>> queue_;
    Lock lock_;
    Condition added_{lock_};
    Condition finished_{lock_};
};

}  // namespace sorel::host

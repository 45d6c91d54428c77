#pragma once

#include <functional>

namespace sorel::varnu::util {

// Work items on the host's worker threads. How many run at once can be limited, even to one after another.
class ThreadPool {
public:
    // A failure of the work is logged and kept for IsWork.
    static void QueueThread(std::function<void()> work);

    static int GetWorkCount();  // items that have not ended yet

    // True while items are pending. When none is left and some failed, throws the first failure and forgets all.
    static bool IsWork();

    // Waits until fewer items are pending than that, or none; gives the number left.
    static int WaitWork(int count);

    static void SetThreadMin();  // one thread
    static void SetThreadMax();  // as many as the device has processors
    static void SetThreadCount(int count);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ThreadPool;
}

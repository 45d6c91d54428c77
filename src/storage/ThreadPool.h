#pragma once

#include <functional>

namespace sorel::varnu::util {

// Work items on threads of their own. How many run at once can be limited, even to one after another.
class ThreadPool {
public:
    // False when the item was not taken.
    static bool QueueThread(std::function<void()> work);

    // Items that have not ended yet.
    static int GetWorkCount();

    // True while items are pending. When none is left and one failed, throws the first failure, once.
    static bool IsWork();

    // Waits until fewer items are pending than before, or none; the number still pending.
    static int WaitWork(int before);

    static void SetThreadMin();  // one
    static void SetThreadMax();  // as many as the device has processors
    static void SetThreadCount(int count);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ThreadPool;
}

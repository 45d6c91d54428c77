#pragma once

#include <functional>

namespace sorel::host {

// Runs tasks in the order in which they came, on at most so many threads at a time. A failing task is logged.
class WorkerPool {
public:
    static void Queue(std::function<void()> task);

    static int MaxThreads();
    static void SetMaxThreads(int count);  // at least 1; at first the number of processors
    static int ProcessorCount();
};

}  // namespace sorel::host

/*
 * Spreads numbered pieces of work over the calling thread and whatever helpers a process-wide
 * count of free cores allows. Each thread draws the next number from a shared counter until none
 * is left. The caller works too, so nested calls get on even when no core is free. A failure
 * doesn't stop the other pieces.
 */
#include "packer/Parallel.h"

#include <atomic>
#include <exception>
#include <semaphore>
#include <thread>
#include <vector>

namespace sorel::packer {

void ForEachInParallel(size_t count, const std::function<void(size_t)>& work) {
    static std::counting_semaphore<> freeCores(std::max(std::thread::hardware_concurrency(), 1u) - 1);
    std::vector<std::exception_ptr> failures(count);
    std::atomic<size_t> next = 0;
    const auto workOnNext = [&] {
        const size_t i = next++;
        if (i >= count) return false;
        try {
            work(i);
        } catch (...) {
            failures[i] = std::current_exception();
        }
        return true;
    };

    std::vector<std::jthread> helpers;
    do {  // cores come free on the way
        // Starts no more helpers than there are pieces left beside the caller's own; a single
        // piece needs none.
        while (helpers.size() + next + 1 < count && freeCores.try_acquire()) {
            helpers.emplace_back([&] {
                while (workOnNext()) continue;
                freeCores.release();
            });
        }
    } while (workOnNext());
    // Joins the helpers, so that all failures are written before they are read.
    helpers.clear();
    for (const std::exception_ptr& failure : failures) {
        if (failure) std::rethrow_exception(failure);
    }
}

}  // namespace sorel::packer

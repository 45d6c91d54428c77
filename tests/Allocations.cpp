/*
 * Counts the blocks that the replaced global new is asked for and those that delete takes back;
 * the difference is what is still held.
 */
#include "Allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

namespace {

std::atomic<long> allocations = 0;
std::atomic<long> freed = 0;

}  // namespace

long Allocations() { return allocations; }
long LiveAllocations() { return allocations - freed; }

#ifndef SOREL_SANITIZED

void* operator new(size_t size) {
    allocations.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    // Deleting null is legal and gives nothing back, so it mustn't count.
    if (memory != nullptr) freed.fetch_add(1, std::memory_order_relaxed);
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept { operator delete(memory); }

#endif

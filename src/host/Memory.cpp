#include "host/Memory.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstddef>
#include <cstdint>
#include <cstdlib>

namespace sorel::host {
namespace {

// A software driver takes its buffers anew for each frame, and a loader those of its archives. Handing them back to the
// system in between costs ten times the work itself.
void KeepWhatWasFreed() {
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);  // the largest threshold that glibc accepts
    mallopt(M_ARENA_MAX, 1);              // what the loader has given back serves the next picture
}

// The driver and the first screens touch some 40 MB of fresh memory. Asking the system for that in small pages takes
// longer than most of what is done with it.
void UseHugePages() {
    constexpr size_t HEAP = 64 << 20, PAGE = 2 << 20;
    mallopt(M_TOP_PAD, HEAP);
    void* const first = std::malloc(PAGE);  // the heap grows
    const auto begin = (reinterpret_cast<uintptr_t>(first) + PAGE - 1) / PAGE * PAGE;
    const auto end = reinterpret_cast<uintptr_t>(sbrk(0)) / PAGE * PAGE;
    if (end > begin) madvise(reinterpret_cast<void*>(begin), end - begin, MADV_HUGEPAGE);
    std::free(first);
}

}  // namespace

void SetUpMemory() {
    KeepWhatWasFreed();
    UseHugePages();
}

}  // namespace sorel::host

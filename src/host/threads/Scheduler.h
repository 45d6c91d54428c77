#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

namespace sorel::host {

struct ThreadState {
    std::function<void()> body;
    std::string name;
    bool worker = false;

    // Guarded by the scheduler's gate.
    enum { NEW, RUNNING, ENDED } phase = NEW;
    bool interrupted = false;
    bool resting = false;  // in a sleep or wait that an abort ends
    bool woken = false;
    bool turn = false;  // on the virtual clock: may run
    std::condition_variable signal;
};

// Lets threads wait and wakes them, by either clock. One gate guards all of it, and callers hold it.
namespace scheduler {

using Gate = std::unique_lock<std::mutex>;
constexpr int64_t FOREVER = -1;

Gate Enter();
const std::shared_ptr<ThreadState>& Self();

bool IsVirtual();
void UseVirtual();
int64_t Now();                     // microseconds
int64_t Deadline(int64_t millis);  // negative is for ever

// Waits for Wake; false when the deadline came first. The gate is open meanwhile.
bool Block(Gate& gate, int64_t deadline);
void Wake(ThreadState& thread);

// The same as part of a sleep or wait of the system, which an abort or an interruption ends by its exception.
bool Rest(Gate& gate, int64_t deadline);
void ThrowIfEnded(ThreadState& thread);

void Start(const std::shared_ptr<ThreadState>& thread);
void AbortAll();
bool IsAborting();
bool WaitForAll(int64_t deadline);

}  // namespace scheduler
}  // namespace sorel::host

/*
 * Lets a thread give up its lock and wait until another notifies it, time runs out or the thread
 * is to end. Both kinds of wait go through Rest, and the list of waiting threads is guarded by the
 * scheduler's gate.
 */
#include "host/threads/Condition.h"

#include "core/Exception.h"
#include "host/threads/Lock.h"
#include "host/threads/Scheduler.h"

namespace sorel::host {

bool Condition::Rest(int64_t millis, bool unbroken) {
    if (!lock_.IsHeld()) throw InvalidOperationException("A wait needs the lock of its condition.");
    ThreadState& self = *scheduler::Self();
    scheduler::Gate gate = scheduler::Enter();
    if (!unbroken) scheduler::ThrowIfEnded(self);
    // Listed before the lock opens, and with the gate held until the thread waits, so whoever
    // takes the lock next can't notify in vain.
    waiting_.push_back(&self);
    const int depth = lock_.ReleaseAll();
    const int64_t deadline = scheduler::Deadline(millis);
    if (unbroken) {
        scheduler::Block(gate, deadline);
    } else {
        scheduler::Rest(gate, deadline);
    }
    // Whoever notifies takes the thread off the list; still being on it means the time ran out or
    // an abort or interruption woke it.
    const bool notified = std::erase(waiting_, &self) == 0;
    // Restore may need the gate itself, or wait for a thread that needs it, so it must be open
    // here.
    gate.unlock();
    lock_.Restore(depth);
    if (!notified && !unbroken) {
        gate.lock();
        // Thrown only with the lock held again, as the caller's guard will open it. After a
        // notification nothing is thrown, and the next wait reports the end instead.
        scheduler::ThrowIfEnded(self);
    }
    return notified;
}

bool Condition::Wait(int64_t millis) { return Rest(millis, false); }
bool Condition::WaitUnbroken(int64_t millis) { return Rest(millis, true); }

void Condition::NotifyOne() {
    const scheduler::Gate gate = scheduler::Enter();
    if (waiting_.empty()) return;
    scheduler::Wake(*waiting_.front());
    // The front has waited longest. With nobody waiting, a notification is not kept for later.
    waiting_.erase(waiting_.begin());
}

void Condition::NotifyAll() {
    const scheduler::Gate gate = scheduler::Enter();
    for (ThreadState* thread : waiting_) scheduler::Wake(*thread);
    waiting_.clear();
}

}  // namespace sorel::host

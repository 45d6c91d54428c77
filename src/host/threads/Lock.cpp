#include "host/threads/Lock.h"

#include <atomic>
#include <deque>
#include <mutex>
#include <utility>

#include "core/Exception.h"
#include "host/threads/Scheduler.h"

namespace sorel::host {

// On the real clock a mutex does the waiting. On the virtual one a waiting thread must give its turn away, so there
// the owner alone tells who has the lock, and it is handed to who waited longest.
struct Lock::State {
    std::atomic<ThreadState*> owner = nullptr;
    int depth = 0;
    std::mutex mutex;
    std::deque<ThreadState*> waiting;
};

Lock::Lock() : state_(std::make_unique<State>()) {}
Lock::~Lock() = default;

bool Lock::IsHeld() const { return state_->owner == scheduler::Self().get(); }

void Lock::lock() {
    if (IsHeld()) {
        state_->depth++;
    } else {
        Restore(1);
    }
}

bool Lock::try_lock() {
    ThreadState* self = scheduler::Self().get();
    if (state_->owner != self) {
        if (scheduler::IsVirtual() ? state_->owner != nullptr : !state_->mutex.try_lock()) return false;
        state_->owner = self;
    }
    state_->depth++;
    return true;
}

void Lock::unlock() {
    if (!IsHeld()) throw InvalidOperationException("A lock is opened by a thread that doesn't hold it.");
    if (state_->depth > 1) {
        state_->depth--;
    } else {
        ReleaseAll();
    }
}

int Lock::ReleaseAll() {
    const int depth = std::exchange(state_->depth, 0);
    if (!scheduler::IsVirtual()) {
        state_->owner = nullptr;
        state_->mutex.unlock();
    } else if (state_->waiting.empty()) {
        state_->owner = nullptr;
    } else {
        state_->owner = state_->waiting.front();
        state_->waiting.pop_front();
        scheduler::Wake(*state_->owner);
    }
    return depth;
}

void Lock::Restore(int depth) {
    ThreadState* self = scheduler::Self().get();
    if (!scheduler::IsVirtual()) {
        state_->mutex.lock();
        state_->owner = self;
    } else if (state_->owner == nullptr) {
        state_->owner = self;
    } else {
        scheduler::Gate gate = scheduler::Enter();
        state_->waiting.push_back(self);
        scheduler::Block(gate, scheduler::FOREVER);
    }
    state_->depth = depth;
}

}  // namespace sorel::host

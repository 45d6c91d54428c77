/*
 * Makes a frame thread and other threads take turns through one lock, one condition and a few
 * counters. After a frame, its thread rests in EndFrame until requests_ is zero, and it rests in
 * BeginFrame while lockCount_ is above zero. The waiters share changed_ and test their own
 * condition again after each wake-up; being stuck isn't announced there, so it is polled.
 */
#include "app/form/UpdateGate.h"

#include <algorithm>
#include <mutex>

#include "host/threads/Clock.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::form {

namespace {

constexpr int STUCK_POLL_MILLIS = 10;

}  // namespace

bool UpdateGate::IsHeldByCaller() { return UiThread::holds > 0; }

void UpdateGate::BeginFrame() {
    const std::lock_guard hold(lock_);
    if (frameThread_) return;
    // A worker that was ended while it held the lock must not keep the program from ending.
    while (lockCount_ > 0 && !host::Thread::IsAborting()) {
        // Set at the first wait only, so that Unlock measures from when the frame wanted to begin,
        // not from when the lock was taken.
        if (!heldSince_) heldSince_ = host::Clock::Micros();
        changed_.Wait();
    }
    frameThread_ = host::Thread::Current();
}

void UpdateGate::EndFrame() {
    const std::lock_guard hold(lock_);
    frameThread_ = {};
    frames_++;
    changed_.NotifyAll();
    // lock_ stays held from the notification to the wait below, so woken threads already find this
    // set.
    resting_ = true;
    while (requests_ > 0 && !host::Thread::IsAborting()) changed_.Wait();
    resting_ = false;
}

void UpdateGate::BeginSynchronize() {
    const std::lock_guard hold(lock_);
    requests_++;
    try {
        changed_.WaitUntil([&] { return resting_ && !synchronizing_; });
    } catch (...) {
        // Withdrawn, or EndFrame would wait for a thread that has given up.
        requests_--;
        changed_.NotifyAll();
        throw;
    }
    synchronizing_ = true;
    UiThread::holds++;
}

void UpdateGate::EndSynchronize() {
    const std::lock_guard hold(lock_);
    if (!synchronizing_) return;
    synchronizing_ = false;
    requests_--;
    UiThread::holds--;
    changed_.NotifyAll();
}

void UpdateGate::Lock() {
    const std::lock_guard hold(lock_);
    // Counted before the wait, so that no further frame begins meanwhile.
    if (lockCount_++ == 0) heldSince_.reset();
    UiThread::holds++;
    try {
        while (frameThread_ && frameThread_ != host::Thread::Current() && !isStuck_()) changed_.Wait(STUCK_POLL_MILLIS);
    } catch (...) {
        Unlock();
        throw;
    }
}

int64_t UpdateGate::Unlock() {
    const std::lock_guard hold(lock_);
    if (lockCount_ == 0) return 0;
    UiThread::holds = std::max(0, UiThread::holds - 1);
    if (--lockCount_ > 0) return 0;
    changed_.NotifyAll();
    return heldSince_ ? (host::Clock::Micros() - *heldSince_) / 1000 : 0;
}

bool UpdateGate::WaitFrame() {
    const std::lock_guard hold(lock_);
    const unsigned before = frames_;
    while (frames_ == before) {
        if (isStuck_()) return false;
        changed_.Wait(STUCK_POLL_MILLIS);
    }
    return true;
}

}  // namespace sorel::varnu::form

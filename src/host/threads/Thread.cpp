/*
 * A handle over a ThreadState that its copies share: the constructor fills in the state, while
 * starting, waiting and waking are left to the scheduler. Null handles are possible, so the
 * methods that need a state throw on one, and the two queries answer false.
 */
#include "host/threads/Thread.h"

#include "host/threads/Scheduler.h"

namespace sorel::host {

Thread::Thread(std::function<void()> body, std::string name) : state_(std::make_shared<ThreadState>()) {
    state_->body = std::move(body);
    state_->name = std::move(name);
    state_->worker = true;
}

void Thread::Start() {
    if (!state_) ThrowNullReference();
    scheduler::Start(state_);
}

void Thread::Interrupt() {
    if (!state_) ThrowNullReference();
    const scheduler::Gate gate = scheduler::Enter();
    state_->interrupted = true;
    // Only a thread at rest is woken. Any other keeps the flag for its next rest, and a plain
    // Block isn't disturbed.
    if (state_->resting) scheduler::Wake(*state_);
}

bool Thread::IsRunning() const {
    const scheduler::Gate gate = scheduler::Enter();
    return state_ && state_->phase == ThreadState::RUNNING;
}

bool Thread::IsWorker() const { return state_ && state_->worker; }

const std::string& Thread::Name() const {
    if (!state_) ThrowNullReference();
    return state_->name;
}

Thread Thread::Current() { return Thread(scheduler::Self()); }

void Thread::AbortAll() { scheduler::AbortAll(); }
bool Thread::IsAborting() { return scheduler::IsAborting(); }
bool Thread::WaitForAll(int64_t millis) { return scheduler::WaitForAll(scheduler::Deadline(millis)); }

}  // namespace sorel::host

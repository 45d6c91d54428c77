#include "base/java/JThread.h"

#include "host/threads/Clock.h"

namespace sorel::java::lang {

JThread::JThread(std::function<void()> body) : thread_(std::move(body)) {}

JThread::JThread(const Ref<JRunnable>& target) : thread_([target] { target->Run(); }) {}

void JThread::Start() {
    if (thread_) thread_.Start();
}

void JThread::Interrupt() {
    if (thread_) thread_.Interrupt();
}

void JThread::Sleep(int64_t millis) {
    const int count = static_cast<int>(millis);
    if (count < -1) ThrowArgumentOutOfRange(count, -1);
    host::Clock::Sleep(count);
}

void JThread::Yield() { host::Clock::Yield(); }

JThread JThread::CurrentThread() {
    JThread current;
    current.thread_ = host::Thread::Current();
    return current;
}

bool JThread::IsCurrentThread(const JThread& thread) { return thread && thread == CurrentThread(); }

void JThread::Abort() { host::Thread::AbortAll(); }
bool JThread::IsAborted() { return host::Thread::IsAborting(); }

}  // namespace sorel::java::lang

#pragma once

#include <cstdint>
#include <functional>

#include "base/java/JRunnable.h"
#include "core/Ref.h"
#include "host/threads/Thread.h"

namespace sorel::java::lang {

// A thread of the system, which starts all its workers this way and sleeps nowhere else. Copies stand for the same
// thread and compare equal; an empty JThread stands for none, where a field or an answer may be null.
//
// Once the application terminates, every worker ends at its present or next sleep or wait by a ThreadAbort. The main
// thread is never aborted.
class JThread {
public:
    static constexpr int NORM_PRIORITY = 0;
    static constexpr int MAX_PRIORITY = 1;
    static constexpr int MIN_PRIORITY = 2;

    JThread() = default;
    JThread(std::nullptr_t) {}
    explicit JThread(std::function<void()> body);
    explicit JThread(const Ref<JRunnable>& target);

    void Start();      // InvalidOperationException when it was started before
    void Interrupt();  // its present or next sleep or wait throws a host::InterruptedException
    int GetPriority() const { return priority_; }
    void SetPriority(int priority) { priority_ = priority; }  // kept only: the system schedules all threads alike

    static void Sleep(int64_t millis);  // -1 sleeps for ever
    static void Yield();
    static JThread CurrentThread();
    static bool IsCurrentThread(const JThread& thread);

    // The application terminates. Called once, by IApplication::Terminate.
    static void Abort();
    static bool IsAborted();

    explicit operator bool() const { return static_cast<bool>(thread_); }
    bool Equals(const JThread& other) const { return thread_ == other.thread_; }
    bool operator==(const JThread& other) const { return Equals(other); }

private:
    host::Thread thread_;
    int priority_ = NORM_PRIORITY;
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JThread;
}

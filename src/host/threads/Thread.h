#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "core/Exception.h"

namespace sorel::host {

struct ThreadState;

// Raised in a thread that sleeps or waits when another one interrupts it.
struct InterruptedException : Exception {
    using Exception::Exception;
};

// A thread of the system. Copies stand for the same thread; an empty one stands for none.
class Thread {
public:
    Thread() = default;
    explicit Thread(std::function<void()> body, std::string name = "worker");

    // An InvalidOperationException when it was started before. A failure that leaves the body is logged.
    void Start();
    // Ends its present sleep or wait, else its next one, with an InterruptedException.
    void Interrupt();
    bool IsRunning() const;  // started and not yet ended
    bool IsWorker() const;   // made by this class, unlike the main thread
    const std::string& Name() const;

    static Thread Current();

    // The program ends: every worker leaves its present or next sleep or wait with a ThreadAbort. One way.
    static void AbortAll();
    static bool IsAborting();
    // Waits for the workers to end; false when one still runs after that time.
    static bool WaitForAll(int64_t millis);

    explicit operator bool() const { return state_ != nullptr; }
    bool operator==(const Thread& other) const = default;

private:
    explicit Thread(std::shared_ptr<ThreadState> state) : state_(std::move(state)) {}

    std::shared_ptr<ThreadState> state_;
};

}  // namespace sorel::host

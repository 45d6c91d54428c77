#pragma once

#include <cstdint>
#include <vector>

namespace sorel::host {

class Lock;
struct ThreadState;

// Something that threads wait for while they hold a lock. Waiting gives the lock up and takes it again, also when it
// ends with a ThreadAbort or an InterruptedException.
class Condition {
public:
    explicit Condition(Lock& lock) : lock_(lock) {}
    Condition(const Condition&) = delete;
    Condition& operator=(const Condition&) = delete;

    // False when the time has passed; negative waits for ever.
    bool Wait(int64_t millis = -1);
    // The same for cleaning up: neither an abort nor an interruption ends it.
    bool WaitUnbroken(int64_t millis = -1);
    template <class Predicate>
    void WaitUntil(Predicate holds) {
        while (!holds()) Wait();
    }

    void NotifyOne();
    void NotifyAll();

private:
    bool Rest(int64_t millis, bool unbroken);

    Lock& lock_;
    std::vector<ThreadState*> waiting_;
};

}  // namespace sorel::host

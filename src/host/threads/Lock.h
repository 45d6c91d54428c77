#pragma once

#include <memory>

namespace sorel::host {

// A re-entrant lock, for std::lock_guard and std::unique_lock. Who holds it may sleep, wait and call out.
class Lock {
public:
    Lock();
    ~Lock();
    Lock(const Lock&) = delete;
    Lock& operator=(const Lock&) = delete;

    void lock();
    bool try_lock();
    void unlock();        // InvalidOperationException when the calling thread doesn't hold it
    bool IsHeld() const;  // by the calling thread

private:
    friend class Condition;
    struct State;

    int ReleaseAll();
    void Restore(int depth);

    std::unique_ptr<State> state_;
};

}  // namespace sorel::host

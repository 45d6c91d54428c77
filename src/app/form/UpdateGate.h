#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <utility>

#include "host/threads/Condition.h"
#include "host/threads/Lock.h"
#include "host/threads/Thread.h"

namespace sorel::varnu::form {

// Lets other threads in between two frames of the update thread. They either ask it to rest there until they are done
// (synchronisation), or hold the update lock, which keeps the next frame from beginning.
class UpdateGate {
public:
    // A frame is stuck while it waits for something itself, which may be the thread that asks here.
    explicit UpdateGate(std::function<bool()> isStuck) : isStuck_(std::move(isStuck)) {}

    // The update thread, at the edges of each frame.
    void BeginFrame();  // rests while the update lock is held; within a frame it does nothing
    void EndFrame();    // rests for everybody who asked for it

    // Other threads.
    void BeginSynchronize();  // returns when the update thread rests
    void EndSynchronize();
    void Lock();       // returns when no frame runs, or when it is stuck; counted
    int64_t Unlock();  // how long a frame was held up, in ms; 0 while other levels remain
    bool WaitFrame();  // until the running frame has ended; false when it is stuck

    // The calling thread keeps the update thread from going on: it must not wait for it.
    static bool IsHeldByCaller();

private:
    std::function<bool()> isStuck_;
    host::Lock lock_;
    host::Condition changed_{lock_};
    host::Thread frameThread_;  // none while no frame runs
    unsigned frames_ = 0;       // that have ended
    int lockCount_ = 0;
    std::optional<int64_t> heldSince_;  // in µs; none while the present lock has held up no frame
    int requests_ = 0;                  // threads that want to synchronise, or do it
    bool resting_ = false;              // the update thread rests for them
    bool synchronizing_ = false;
};

}  // namespace sorel::varnu::form

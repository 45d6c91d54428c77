#pragma once

#include "core/Ref.h"

namespace sorel::varnu::system {

// The game server's client, as far as the application and its forms drive it. There may be none.
class VarnuBase {
public:
    virtual ~VarnuBase() = default;

    static Ptr<VarnuBase> GetInstance() { return instance_; }

    virtual void Update() = 0;  // once a frame, before the top form; may change the forms
    virtual void SetGameState(bool inGame) = 0;
    virtual bool IsPlaying() const = 0;
    virtual void Save() = 0;
    virtual bool HasAsyncConnects() const = 0;  // it is logged in and requests are queued
    virtual void ExecuteAsyncConnects() = 0;    // on a worker
    virtual void ConnectTime() {}  // asks the server for the time and sets ClockTime with it; waits for the answer
    virtual void Finish() = 0;     // once, when the application terminates

protected:
    inline static Ptr<VarnuBase> instance_;
};

}  // namespace sorel::varnu::system

namespace sorel {
using varnu::system::VarnuBase;
}

#pragma once

namespace sorel::java::lang {

// The work of a thread.
class JRunnable {
public:
    virtual ~JRunnable() = default;
    virtual void Run() = 0;
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JRunnable;
}

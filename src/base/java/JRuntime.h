#pragma once

#include <cstdint>

namespace sorel::java::lang {

// The running process.
class JRuntime {
public:
    static JRuntime& GetRuntime();

    [[noreturn]] static void Exit(int status);  // at once, without waiting for workers
    static void Gc() {}                         // nothing here collects

    // In bytes, as the Java side tells them.
    static int64_t FreeMemory();
    static int64_t TotalMemory();
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JRuntime;
}

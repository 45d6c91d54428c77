#pragma once

#include <optional>
#include <string>

#include "host/java/JavaTable.h"

namespace sorel::varnu::native::util {

class AsyncThread {
public:
    // Calls a static Java method that starts a worker there, and waits for the worker's result. On the UI thread that
    // holds the frames: call it from a worker.
    static std::optional<std::string> CallStatic(const host::JavaClass& javaClass, const std::string& methodName,
                                                 const host::JavaArguments& args);
};

}  // namespace sorel::varnu::native::util

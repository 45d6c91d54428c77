#pragma once

#include <string>

#include "core/Array.h"

namespace sorel::java::native {

// The questions of the class library that only the device can answer. Each is asked on the UI thread, and a worker
// waits for the answer. With HOST_EDITOR built-in answers stand in; on the device a failing call reaches the caller.
class JavaPlugin {
public:
    static void Init();

    static Array<std::string> GetDefaultLocale();  // language and country
    static std::string GetDefaultTimeZone();
    static int GetUtcOffset(const std::string& timezone);  // raw, in milliseconds; 0 for an unknown id
    static int64_t FreeMemory();
    static int64_t TotalMemory();
};

}  // namespace sorel::java::native

namespace sorel {
using java::native::JavaPlugin;
}

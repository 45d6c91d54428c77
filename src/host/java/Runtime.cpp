/*
 * Answers Java's Runtime with fixed figures, 64 megabytes free of 128.
 */
#include "host/java/JavaClassTable.h"

namespace sorel::host {

// Only a display for developers reads these.
void AddRuntime() {
    static constexpr const char* NAME = "java.lang.Runtime";
    // As 64 bits, so that the products cross as int64_t: JavaValue::As wants the exact type and
    // would refuse an int.
    static constexpr int64_t MEGABYTE = 1 << 20;
    using Runtime = Ref<JavaObject>;
    JavaClassTable(NAME)
        .Add("getRuntime", [] { return MakeRef<JavaObject>(NAME); })
        .Add("freeMemory", [](const Runtime&) { return 64 * MEGABYTE; })
        .Add("totalMemory", [](const Runtime&) { return 128 * MEGABYTE; });
}

}  // namespace sorel::host

#include "base/java/JRuntime.h"

#include <cstdio>
#include <cstdlib>

namespace sorel::java::lang {

JRuntime& JRuntime::GetRuntime() {
    static JRuntime instance;
    return instance;
}

void JRuntime::Exit(int status) {
    std::fflush(nullptr);
    std::_Exit(status);
}

}  // namespace sorel::java::lang

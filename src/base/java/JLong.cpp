#include "base/java/JLong.h"

#include <fmt/format.h>

namespace sorel::java::lang {

std::string JLong::ToString(int64_t value, int radix) {
    return radix == 16 ? fmt::format("{:x}", value) : std::to_string(value);
}

}  // namespace sorel::java::lang

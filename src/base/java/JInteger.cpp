#include "base/java/JInteger.h"

#include <fmt/format.h>

namespace sorel::java::lang {

std::string JInteger::ToString(int value, int radix) {
    return radix == 16 ? fmt::format("{:x}", static_cast<int64_t>(value)) : std::to_string(value);
}

std::string JInteger::ToBinaryString(int value) { return fmt::format("{:b}", static_cast<uint32_t>(value)); }
std::string JInteger::ToOctalString(int value) { return fmt::format("{:o}", static_cast<uint32_t>(value)); }
std::string JInteger::ToHexString(int value) { return fmt::format("{:x}", static_cast<uint32_t>(value)); }

}  // namespace sorel::java::lang

#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace sorel::varnu::util {

class MD5 {
public:
    static std::string GetValue(std::span<const uint8_t> bytes);  // 32 lower-case hexadecimal digits
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::MD5;
}

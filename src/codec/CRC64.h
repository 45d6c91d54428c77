#pragma once

#include <cstdint>
#include <span>

namespace sorel::varnu::util {

// The checksum of stored and sent data: the common 32-bit CRC over inverted bytes, stored in 8 bytes.
class CRC64 {
public:
    static constexpr int SIZE = 8;

    static int64_t GetValue(std::span<const uint8_t> bytes);
    static int64_t Update(int64_t crc, std::span<const uint8_t> bytes);  // continues from a register
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::CRC64;
}

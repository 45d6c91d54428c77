#include "codec/CRC64.h"

#include <array>

namespace sorel::varnu::util {
namespace {

// The common CRC-32 table read backwards: an entry holds what the inverted byte gives there.
constexpr auto TABLE = [] {
    std::array<uint32_t, 256> table{};
    for (uint32_t i = 0; i < 256; i++) {
        uint32_t c = i;
        for (int bit = 0; bit < 8; bit++) c = (c & 1) == 0 ? (c >> 1) ^ 0xEDB88320u : c >> 1;
        table[i] = c;
    }
    return table;
}();

}  // namespace

int64_t CRC64::GetValue(std::span<const uint8_t> bytes) { return Update(0xFFFFFFFF, bytes) ^ 0xFFFFFFFF; }

int64_t CRC64::Update(int64_t crc, std::span<const uint8_t> bytes) {
    for (const uint8_t byte : bytes) crc = TABLE[(crc ^ byte) & 0xFF] ^ (crc >> 8);
    return crc;
}

}  // namespace sorel::varnu::util

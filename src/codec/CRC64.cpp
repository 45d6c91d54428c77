#include "codec/CRC64.h"

#include <array>

namespace sorel::varnu::util {
namespace {

constexpr size_t STRIDE = 16;

// The common CRC-32 table, and for each further byte of a stride what an entry becomes after one more zero.
constexpr auto TABLES = [] {
    std::array<std::array<uint32_t, 256>, STRIDE> tables{};
    for (uint32_t i = 0; i < 256; i++) {
        uint32_t c = i;
        for (int bit = 0; bit < 8; bit++) c = (c & 1) != 0 ? (c >> 1) ^ 0xEDB88320u : c >> 1;
        tables[0][i] = c;
    }
    for (size_t k = 1; k < STRIDE; k++) {
        for (size_t i = 0; i < 256; i++) tables[k][i] = tables[0][tables[k - 1][i] & 0xFF] ^ tables[k - 1][i] >> 8;
    }
    return tables;
}();

// The bytes of a stride don't wait for each other's look-ups.
uint32_t UpdateByStride(uint32_t crc, const uint8_t* bytes) {
    uint32_t next = 0;
#pragma GCC unroll 16
    for (size_t i = STRIDE; i-- > 0;) {
        const uint32_t carried = i < sizeof crc ? crc >> 8 * i : 0;
        next ^= TABLES[STRIDE - 1 - i][~(carried ^ bytes[i]) & 0xFF];
    }
    return next;
}

}  // namespace

int64_t CRC64::GetValue(std::span<const uint8_t> bytes) { return Update(0xFFFFFFFF, bytes) ^ 0xFFFFFFFF; }

int64_t CRC64::Update(int64_t crc, std::span<const uint8_t> bytes) {
    for (; crc >> 32 == 0 && bytes.size() >= STRIDE; bytes = bytes.subspan(STRIDE)) {
        crc = UpdateByStride(static_cast<uint32_t>(crc), bytes.data());
    }
    for (const uint8_t byte : bytes) crc = TABLES[0][~(crc ^ byte) & 0xFF] ^ (crc >> 8);
    return crc;
}

}  // namespace sorel::varnu::util

#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <type_traits>

namespace sorel::varnu::util {

// Flag words, and two whole numbers in one of twice their width (their type decides which), the upper half first:
// auto [high, low] = BitUtil::Split(word).
class BitUtil {
public:
    static constexpr bool Check(int64_t v, int64_t bits) { return (v & bits) != 0; }      // any of them
    static constexpr bool CheckAll(int64_t v, int64_t bits) { return (bits & ~v) == 0; }  // every one

    // In the width of v; On of a byte gives an int.
    template <std::integral T>
    static constexpr auto On(T v, std::type_identity_t<T> bits) {
        return static_cast<std::conditional_t<sizeof(T) == 1, int, T>>(static_cast<T>(v | bits));
    }
    template <std::integral T>
    static constexpr T Off(T v, std::type_identity_t<T> bits) {
        return static_cast<T>(v & ~bits);
    }

    static constexpr int16_t Join(uint8_t high, uint8_t low) { return static_cast<int16_t>(high << 8 | low); }
    static constexpr int16_t Join(int8_t high, int8_t low) { return static_cast<int16_t>(high << 8 | (low & 0xFF)); }
    static constexpr int Join(int16_t high, int16_t low) { return high << 16 | (low & 0xFFFF); }
    static constexpr int64_t Join(int high, int low) {
        return static_cast<int64_t>(high) << 32 | static_cast<uint32_t>(low);
    }

    static constexpr std::array<int8_t, 2> Split(int16_t v) {
        return {static_cast<int8_t>(v >> 8), static_cast<int8_t>(v)};
    }
    static constexpr std::array<int16_t, 2> Split(int v) {
        return {static_cast<int16_t>(v >> 16), static_cast<int16_t>(v)};
    }
    static constexpr std::array<int, 2> Split(int64_t v) { return {static_cast<int>(v >> 32), static_cast<int>(v)}; }
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::BitUtil;
}

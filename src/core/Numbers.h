#pragma once

#include <concepts>
#include <limits>
#include <type_traits>

namespace sorel {

// Division and remainder where the divisor comes from data: by zero they give 0 and the dividend. The lowest
// number divided by -1 wraps.
template <std::integral T>
constexpr T Div(T a, std::type_identity_t<T> b) {
    if (b == 0) return 0;
    if constexpr (std::is_signed_v<T>) {
        if (b == -1) return static_cast<T>(0 - static_cast<std::make_unsigned_t<T>>(a));
    }
    return static_cast<T>(a / b);
}

template <std::integral T>
constexpr T Mod(T a, std::type_identity_t<T> b) {
    if (b == 0) return a;
    if constexpr (std::is_signed_v<T>) {
        if (b == -1) return 0;
    }
    return static_cast<T>(a % b);
}

// A float as a whole number: cut towards zero, held at the type's bounds, 0 for NaN. The bare cast is undefined there.
template <std::signed_integral T>
constexpr T Truncate(double value) {
    constexpr double LIMIT = static_cast<double>(T{1} << (std::numeric_limits<T>::digits - 1)) * 2.0;
    if (__builtin_isnan(value)) return 0;
    if (value >= LIMIT) return std::numeric_limits<T>::max();
    if (value <= -LIMIT) return std::numeric_limits<T>::min();
    return static_cast<T>(value);
}

constexpr int ToInt(double value) { return Truncate<int>(value); }
constexpr long long ToLong(double value) { return Truncate<long long>(value); }

}  // namespace sorel

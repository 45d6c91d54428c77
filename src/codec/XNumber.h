#pragma once

#include <fmt/format.h>

#include <atomic>
#include <bit>
#include <cmath>
#include <string>

#include "base/java/JString.h"
#include "codec/XArrays.h"
#include "core/Numbers.h"

namespace sorel::varnu::secure {

// One stored number, whole or not. It is a value that changes from and to the plain number by itself, and may be read
// and written by several threads.
template <class T>
class XNumber {
    // The holders that change into this one by themselves.
    template <class U>
    static constexpr bool WIDENS_FROM = sizeof(U) > 1 &&
                                        (std::integral<U>
                                             ? sizeof(U) < sizeof(T) || (std::floating_point<T> && sizeof(U) <= 4)
                                             : std::floating_point<T> && sizeof(U) < sizeof(T));

public:
    XNumber(T value = 0) : value_(value) {}
    XNumber(const XNumber& src) : value_(src.Get()) {}
    template <class U>
    requires WIDENS_FROM<U> XNumber(const XNumber<U>& src) : value_(static_cast<T>(src.Get())) {}
    // Cut towards zero and held at the bounds of 32 bits, or of 64 for an XLong. Infinity gives the lowest value.
    template <std::floating_point U>
    requires(std::integral<T> && sizeof(T) > 1) explicit XNumber(const XNumber<U>& src) : value_(Whole(src.Get())) {}
    XNumber& operator=(const XNumber& src) { return Set(src.Get()); }

    T Get() const { return value_; }
    operator T() const { return value_; }
    XNumber& Set(T value) {
        value_ = value;
        return *this;
    }

    XNumber& operator++() { return Set(static_cast<T>(Get() + 1)); }
    XNumber& operator--() { return Set(static_cast<T>(Get() - 1)); }
    T operator++(int) { return value_.fetch_add(1); }
    T operator--(int) { return value_.fetch_sub(1); }

    // NaN equals itself and lies below everything else. Holders of bytes and shorts answer with the difference.
    int CompareTo(T other) const {
        const T value = Get();
        if constexpr (sizeof(T) < 4) return value - other;
        if (std::isnan(value) || std::isnan(other)) return std::isnan(other) - std::isnan(value);
        return (value > other) - (value < other);
    }
    template <class U>
    int CompareTo(const XNumber<U>& other) const {
        if (!std::same_as<T, U>) throw ArgumentException("Holders of different kinds can't be compared.");
        return CompareTo(static_cast<T>(other.Get()));
    }
    int CompareTo(std::nullptr_t) const { return 1; }

    bool Equals(T other) const { return CompareTo(other) == 0; }
    template <class U>
    bool Equals(const XNumber<U>& other) const {
        return std::same_as<T, U> && CompareTo(other) == 0;
    }

    int GetHashCode() const {
        const T value = Get();
        if constexpr (std::floating_point<T>) {
            using Bits = std::conditional_t<sizeof(T) == 4, int32_t, int64_t>;
            const T hashed = std::isnan(value) ? std::numeric_limits<T>::infinity() : value;
            return value == 0 ? 0 : XNumber<Bits>(std::bit_cast<Bits>(hashed)).GetHashCode();
        } else if constexpr (sizeof(T) == 1) {
            return value ^ value << 8;
        } else if constexpr (sizeof(T) == 2) {
            return (value & 0xFFFF) | value << 16;
        } else if constexpr (sizeof(T) == 4) {
            return value;
        } else {
            return static_cast<int>(value ^ value >> 32);
        }
    }

    std::string ToString() const { return JString::ValueOf(+Get()); }
    std::string ToString(const std::string& format) const {  // as in fmt after the colon: "04", ".2f"
        return fmt::format(fmt::runtime("{:" + format + "}"), +Get());
    }

    static auto ToArray(const auto& array) { return XArrays<XNumber, T>::Convert(array); }

private:
    static T Whole(double value) {
        using Wide = std::conditional_t<sizeof(T) == 8, int64_t, int32_t>;
        return static_cast<T>(std::isinf(value) ? std::numeric_limits<Wide>::min() : Truncate<Wide>(value));
    }

    std::atomic<T> value_;
};

using XByte = XNumber<int8_t>;
using XShort = XNumber<int16_t>;
using XInt = XNumber<int32_t>;
using XLong = XNumber<int64_t>;
using XFloat = XNumber<float>;
using XDouble = XNumber<double>;

}  // namespace sorel::varnu::secure

namespace sorel {
using varnu::secure::XByte;
using varnu::secure::XDouble;
using varnu::secure::XFloat;
using varnu::secure::XInt;
using varnu::secure::XLong;
using varnu::secure::XShort;
}  // namespace sorel

#pragma once

#include <compare>
#include <cstdint>
#include <string>

#include "core/Numbers.h"

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::type {

// A decimal number with exactly two digits after the point, whose sums and comparisons are exact. A result has the type
// of the left operand and is cut towards zero; a division by zero gives 0. An int is scaled in 32 bits, and so is exact
// up to 21,474,836.
class FixedFloat {
public:
    // The bare count. Arrays in a stream store the number through it.
    struct Hundredths {
        int64_t count;
        explicit Hundredths(int64_t hundredths) : count(hundredths) {}
        int64_t Get() const { return count; }
    };

    FixedFloat() = default;
    explicit FixedFloat(Hundredths hundredths) : value_(hundredths.count) {}
    FixedFloat(int value) : value_(value * SCALE) {}
    FixedFloat(float value);                     // 1.05f, which is a little less, gives 1.05
    FixedFloat(int intValue, int decimalValue);  // negative when either is
    static FixedFloat Truncated(float value) { return Of(ToLong(value * SCALE)); }  // 1.05f gives 1.04

    // What follows the point counts hundredths: "1.5" is 1.05. A FormatException or OverflowException for no number.
    static FixedFloat Parse(const std::string& s);
    static bool TryParse(const std::string& s, FixedFloat& result);
    std::string ToString() const;  // "-0.05"

    Hundredths Get() const { return Hundredths(value_); }
    int64_t Value() const { return value_; }
    void SetValue(int64_t hundredths) { value_ = hundredths; }
    int Integer() const { return static_cast<int>(value_ / SCALE); }
    int Decimal() const { return static_cast<int>(value_ % SCALE); }
    // Both keep the other part's magnitude and take the sign from the argument.
    void SetInteger(int integer);
    void SetDecimal(int decimal);

    explicit operator int() const { return Integer(); }
    operator float() const { return Count() / SCALE; }

    FixedFloat operator+(FixedFloat w) const { return Of(value_ + w.value_); }
    FixedFloat operator-(FixedFloat w) const { return Of(value_ - w.value_); }
    FixedFloat operator*(FixedFloat w) const { return Of(value_ * w.value_ / SCALE); }
    FixedFloat operator/(FixedFloat w) const { return Of(Div(value_ * SCALE, w.value_)); }

    template <std::signed_integral T>
    FixedFloat operator+(T w) const {
        return Of(value_ + w * SCALE);
    }
    template <std::signed_integral T>
    FixedFloat operator-(T w) const {
        return Of(value_ - w * SCALE);
    }
    template <std::signed_integral T>
    FixedFloat operator*(T w) const {
        return Of(value_ * w);
    }
    template <std::signed_integral T>
    FixedFloat operator/(T w) const {
        return Of(Div(value_, w));
    }

    FixedFloat operator+(float w) const { return Of(value_ + ToLong(w * SCALE + BIAS)); }
    FixedFloat operator-(float w) const { return Of(value_ - ToLong(w * SCALE + BIAS)); }
    FixedFloat operator*(float w) const { return Of(ToLong(Count() * w)); }
    FixedFloat operator/(float w) const { return Of(ToLong(Count() / w)); }

    template <std::signed_integral T>
    friend T operator+(T z, FixedFloat w) {
        return z + w.Integer();
    }
    template <std::signed_integral T>
    friend T operator-(T z, FixedFloat w) {
        return z - w.Integer();
    }
    template <std::signed_integral T>
    friend T operator*(T z, FixedFloat w) {
        return static_cast<T>(z * w.value_ / SCALE);
    }
    template <std::signed_integral T>
    friend T operator/(T z, FixedFloat w) {
        return static_cast<T>(Div<int64_t>(z * SCALE, w.value_));
    }

    friend float operator+(float z, FixedFloat w) { return z + w.Count() / SCALE; }
    friend float operator-(float z, FixedFloat w) { return z - w.Count() / SCALE; }
    friend float operator*(float z, FixedFloat w) { return w.Count() * z / SCALE; }
    friend float operator/(float z, FixedFloat w) { return z * SCALE / w.Count(); }

    FixedFloat& operator+=(auto w) { return *this = *this + w; }
    FixedFloat& operator-=(auto w) { return *this = *this - w; }
    FixedFloat& operator*=(auto w) { return *this = *this * w; }
    FixedFloat& operator/=(auto w) { return *this = *this / w; }
    FixedFloat& operator++() { return *this += 1; }
    FixedFloat& operator--() { return *this -= 1; }
    FixedFloat operator++(int) { return ++*this - 1; }
    FixedFloat operator--(int) { return --*this + 1; }

    bool operator==(const FixedFloat& b) const = default;
    std::strong_ordering operator<=>(const FixedFloat& b) const = default;
    template <std::signed_integral T>
    bool operator==(T b) const {
        return value_ == b * SCALE;
    }
    template <std::signed_integral T>
    std::strong_ordering operator<=>(T b) const {
        return value_ <=> b * SCALE;
    }
    // Equality cuts the float to hundredths and order doesn't: 1.50 both equals 1.509f and lies below it.
    bool operator==(float b) const { return *this == Truncated(b); }
    std::partial_ordering operator<=>(float b) const { return Count() <=> b * SCALE; }

    bool Equals(auto other) const { return *this == other; }
    int CompareTo(auto other) const { return (*this > other) - (*this < other); }
    int GetHashCode() const { return static_cast<int>(value_ ^ value_ >> 32); }

    void Serialize(java::io::OutputStream& stream) const;
    void Deserialize(java::io::InputStream& stream);

private:
    static constexpr int SCALE = 100;
    static constexpr float BIAS = 0.1f;  // of a hundredth: more than a float's error

    static FixedFloat Of(int64_t hundredths) { return FixedFloat(Hundredths(hundredths)); }
    float Count() const { return static_cast<float>(value_); }

    int64_t value_ = 0;
};

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::FixedFloat;
}

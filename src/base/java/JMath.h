#pragma once

#include <cmath>
#include <type_traits>

namespace sorel::java::lang {

// Math under its older names. Angles are in radians. The functions for every kind of number take two of one type.
class JMath {
public:
    static constexpr double E = 2.718281828459045;
    static constexpr double PI = 3.141592653589793;

    template <class T>
    static constexpr T Abs(T a) {
        if constexpr (std::is_floating_point_v<T>) return a >= 0 ? a : -a;
        return a < 0 ? static_cast<T>(-a) : a;  // the lowest number stays itself
    }
    template <class T>
    static constexpr T Max(T a, T b) {
        return a >= b ? a : b;
    }
    template <class T>
    static constexpr T Min(T a, T b) {
        return a <= b ? a : b;
    }
    // The lower bound wins when the bounds are crossed.
    template <class T>
    static constexpr T Clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
        if (value > max) value = max;
        return value < min ? min : value;
    }

    static double Ceil(double a) { return std::ceil(a); }
    static double Floor(double a) { return std::floor(a); }
    static double Sin(double a) { return std::sin(a); }
    static double Cos(double a) { return std::cos(a); }
    static double Tan(double a) { return std::tan(a); }
    static double Sqrt(double a) { return std::sqrt(a); }

    template <class T>
    static constexpr T ToDegrees(T radians) {
        return static_cast<T>(radians * 180 / PI);
    }
    template <class T>
    static constexpr T ToRadians(T degrees) {
        return static_cast<T>(degrees * PI / 180);
    }
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JMath;
}

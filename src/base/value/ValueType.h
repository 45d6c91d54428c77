#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <functional>
#include <string>

#include "core/Numbers.h"

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::type {

// What the geometric values share: an empty flag beside their numbers, for a value that stands for no value at all.
// T gives its numbers as an array (Numbers) and takes them one by one (Set); Set changes the numbers, never the flag.
template <class T>
class ValueType {
public:
    constexpr bool IsEmpty() const { return empty_; }
    constexpr explicit operator bool() const { return !empty_; }

    // Two empty values are equal, whatever their numbers. Null is equal to every empty value.
    friend constexpr bool operator==(const T& a, const T& b) {
        if (a.IsEmpty() || b.IsEmpty()) return a.IsEmpty() == b.IsEmpty();
        return a.Numbers() == b.Numbers();
    }
    friend constexpr bool operator==(const T& a, std::nullptr_t) { return a.IsEmpty(); }

    std::string ToString() const;  // "null" when empty

    // The numbers, 4 bytes each. An empty value has no such form and fails with a NullReferenceException;
    // StreamUtil has one for it.
    void Serialize(java::io::OutputStream& stream) const;
    void Deserialize(java::io::InputStream& stream);

protected:
    constexpr explicit ValueType(bool empty = false) : empty_(empty) {}

private:
    bool empty_;
};

// A number that a value's members can take: only a whole one where they are whole.
template <class S, class Number>
concept ScalarOf = std::integral<S> ||(std::floating_point<S>&& std::floating_point<Number>);

// Adds the arithmetic of the values with three numbers, member by member. A result is never empty, but that ++ and --
// keep the flag. Whole numbers divided by zero give 0.
template <class T, class Number>
class Coordinates : public ValueType<T> {
public:
    friend constexpr T operator+(const T& a, const T& b) { return Each(a, b, std::plus<Number>()); }
    friend constexpr T operator-(const T& a, const T& b) { return Each(a, b, std::minus<Number>()); }
    friend constexpr T operator*(const T& a, const T& b) { return Each(a, b, std::multiplies<Number>()); }
    friend constexpr T operator/(const T& a, const T& b) { return Each(a, b, Quotient); }

    friend constexpr T operator+(const T& a, ScalarOf<Number> auto b) { return a + All(b); }
    friend constexpr T operator-(const T& a, ScalarOf<Number> auto b) { return a - All(b); }
    friend constexpr T operator*(const T& a, ScalarOf<Number> auto b) { return a * All(b); }
    friend constexpr T operator/(const T& a, ScalarOf<Number> auto b) { return a / All(b); }

    friend constexpr T operator+(const T& a) { return a + All(0); }
    friend constexpr T operator-(const T& a) { return a * All(-1); }
    friend constexpr T& operator++(T& a) { return Move(a, 1); }
    friend constexpr T& operator--(T& a) { return Move(a, -1); }

protected:
    using ValueType<T>::ValueType;

private:
    static constexpr T All(auto number) {
        const Number n = static_cast<Number>(number);
        return T(n, n, n);
    }
    static constexpr T Each(const T& a, const T& b, auto operation) {
        const auto [ax, ay, az] = a.Numbers();
        const auto [bx, by, bz] = b.Numbers();
        return T(operation(ax, bx), operation(ay, by), operation(az, bz));
    }
    static constexpr T& Move(T& a, Number step) {
        const auto [x, y, z] = a.Numbers();
        a.Set(x + step, y + step, z + step);
        return a;
    }
    static constexpr Number Quotient(Number a, Number b) {
        if constexpr (std::integral<Number>) {
            return Div(a, b);
        } else {
            return a / b;
        }
    }
};

}  // namespace sorel::varnu::type

#pragma once

#include <functional>
#include <string>
#include <type_traits>

#include "base/java/JString.h"

namespace sorel::java::lang {

// What the value classes share: one value that never changes and converts from and to its plain type.
template <class T>
class Boxed {
public:
    constexpr Boxed(T value) : value_(value) {}
    constexpr operator T() const { return value_; }
    std::string ToString() const { return JString::ValueOf(value_); }
    // Only objects of one class can be equal: a JInteger with 3 isn't a JLong with 3.
    template <class Other>
    constexpr bool Equals(const Other& other) const {
        if constexpr (std::is_base_of_v<Boxed, Other>) return value_ == other.value_;
        return false;
    }
    int GetHashCode() const { return static_cast<int>(std::hash<T>()(value_)); }

protected:
    T value_;
};

}  // namespace sorel::java::lang

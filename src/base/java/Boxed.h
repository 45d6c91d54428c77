#pragma once

#include <string>

#include "base/java/JString.h"

namespace sorel::java::lang {

// What the value classes share: one value that never changes and converts from and to its plain type.
template <class T>
class Boxed {
public:
    constexpr Boxed(T value) : value_(value) {}
    constexpr operator T() const { return value_; }
    std::string ToString() const { return JString::ValueOf(value_); }

protected:
    T value_;
};

}  // namespace sorel::java::lang

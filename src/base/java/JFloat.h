#pragma once

#include <cmath>
#include <limits>
#include <string>

#include "base/java/Boxed.h"
#include "base/java/NumberText.h"

namespace sorel::java::lang {

class JFloat : public Boxed<float> {
public:
    static constexpr float MAX_VALUE = std::numeric_limits<float>::max();
    static constexpr float MIN_VALUE = std::numeric_limits<float>::lowest();  // not the smallest positive number
    static constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
    static constexpr float POSITIVE_INFINITY = std::numeric_limits<float>::infinity();
    static constexpr float NEGATIVE_INFINITY = -std::numeric_limits<float>::infinity();

    using Boxed::Boxed;
    float FloatValue() const { return value_; }

    // Digits with an optional sign before or after them, "," between groups and "." before the fraction; white space
    // around, no exponent. Anything else is a FormatException.
    static float ParseFloat(const std::string& text) { return numbers::ParseDecimal<float>(text); }
    static JFloat ValueOf(const std::string& text) { return ParseFloat(text); }

    using Boxed::ToString;
    static std::string ToString(float value) { return JString::ValueOf(value); }

    bool IsNaN() const { return IsNaN(value_); }
    bool IsInfinite() const { return IsInfinite(value_); }
    static bool IsNaN(float value) { return std::isnan(value); }
    static bool IsInfinite(float value) { return std::isinf(value); }
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JFloat;
}

#pragma once

#include <cmath>
#include <limits>
#include <string>

#include "base/java/Boxed.h"
#include "base/java/NumberText.h"

namespace sorel::java::lang {

class JDouble : public Boxed<double> {
public:
    static constexpr double MAX_VALUE = std::numeric_limits<double>::max();
    static constexpr double MIN_VALUE = std::numeric_limits<double>::lowest();  // not the smallest positive number
    static constexpr double NaN = std::numeric_limits<double>::quiet_NaN();
    static constexpr double POSITIVE_INFINITY = std::numeric_limits<double>::infinity();
    static constexpr double NEGATIVE_INFINITY = -std::numeric_limits<double>::infinity();

    using Boxed::Boxed;
    double DoubleValue() const { return value_; }

    // Digits with an optional sign before or after them, "," between groups and "." before the fraction; white space
    // around, no exponent. Anything else is a FormatException.
    static double ParseDouble(const std::string& text) { return numbers::ParseDecimal<double>(text); }
    static JDouble ValueOf(const std::string& text) { return ParseDouble(text); }

    using Boxed::ToString;
    static std::string ToString(double value) { return JString::ValueOf(value); }

    bool IsNaN() const { return IsNaN(value_); }
    bool IsInfinite() const { return IsInfinite(value_); }
    static bool IsNaN(double value) { return std::isnan(value); }
    static bool IsInfinite(double value) { return std::isinf(value); }
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JDouble;
}

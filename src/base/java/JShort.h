#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "base/java/Boxed.h"
#include "base/java/NumberText.h"

namespace sorel::java::lang {

class JShort : public Boxed<int16_t> {
public:
    static constexpr int16_t MAX_VALUE = std::numeric_limits<int16_t>::max();
    static constexpr int16_t MIN_VALUE = std::numeric_limits<int16_t>::min();

    using Boxed::Boxed;
    int16_t ShortValue() const { return value_; }

    // Radix 16 takes bare hexadecimal digits and gives their bits; every other radix reads decimal, with a sign and
    // white space around. Other text is a FormatException, a number that doesn't fit an OverflowException.
    static int16_t ParseShort(const std::string& text, int radix = 10) {
        return static_cast<int16_t>(numbers::ParseInteger(text, radix, 16));
    }
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JShort;
}

#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "base/java/Boxed.h"
#include "base/java/NumberText.h"

namespace sorel::java::lang {

class JByte : public Boxed<int8_t> {
public:
    static constexpr int8_t MAX_VALUE = std::numeric_limits<int8_t>::max();
    static constexpr int8_t MIN_VALUE = std::numeric_limits<int8_t>::min();

    using Boxed::Boxed;
    int8_t ByteValue() const { return value_; }

    // Radix 16 takes bare hexadecimal digits and gives their bits; every other radix reads decimal, with a sign and
    // white space around. Other text is a FormatException, a number that doesn't fit an OverflowException.
    static int8_t ParseByte(const std::string& text, int radix = 10) {
        return static_cast<int8_t>(numbers::ParseInteger(text, radix, 8));
    }
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JByte;
}

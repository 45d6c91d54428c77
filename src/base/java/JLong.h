#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "base/java/Boxed.h"
#include "base/java/NumberText.h"

namespace sorel::java::lang {

class JLong : public Boxed<int64_t> {
public:
    static constexpr int64_t MAX_VALUE = std::numeric_limits<int64_t>::max();
    static constexpr int64_t MIN_VALUE = std::numeric_limits<int64_t>::min();

    using Boxed::Boxed;
    int64_t LongValue() const { return value_; }

    // Radix 16 takes bare hexadecimal digits and gives their bits; every other radix reads decimal, with a sign and
    // white space around. Other text is a FormatException, a number that doesn't fit an OverflowException.
    static int64_t ParseLong(const std::string& text, int radix = 10) {
        return static_cast<int64_t>(numbers::ParseInteger(text, radix, 64));
    }

    // Radix 16 gives the magnitude with a minus sign in front, every other radix decimal text.
    using Boxed::ToString;
    static std::string ToString(int64_t value, int radix = 10);
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JLong;
}

#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "base/java/Boxed.h"
#include "base/java/NumberText.h"

namespace sorel::java::lang {

class JInteger : public Boxed<int> {
public:
    static constexpr int MAX_VALUE = std::numeric_limits<int>::max();
    static constexpr int MIN_VALUE = std::numeric_limits<int>::min();

    using Boxed::Boxed;
    int IntValue() const { return value_; }

    // Radix 16 takes bare hexadecimal digits and gives their bits; every other radix reads decimal, with a sign and
    // white space around. Other text is a FormatException, a number that doesn't fit an OverflowException.
    static int ParseInt(const std::string& text, int radix = 10) {
        return static_cast<int>(numbers::ParseInteger(text, radix, 32));
    }
    static JInteger ValueOf(const std::string& text, int radix = 10) { return ParseInt(text, radix); }

    // Radix 16 gives the magnitude with a minus sign in front, every other radix decimal text.
    using Boxed::ToString;
    static std::string ToString(int value, int radix = 10);

    // The 32 bits as an unsigned number without leading zeros.
    static std::string ToBinaryString(int value);
    static std::string ToOctalString(int value);
    static std::string ToHexString(int value);
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JInteger;
}

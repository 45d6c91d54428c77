#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/Array.h"

namespace sorel::java::lang {

// Makes texts: from bytes in a named encoding, and from single values. What comes out is valid UTF-8.
class JString {
public:
    // UTF-8, a leading byte-order mark skipped. Invalid sequences become U+FFFD.
    static std::string New(const Bytes& bytes);
    static std::string New(const Bytes& bytes, int offset, int length);

    // "Shift_JIS" in any case is the system's own table; every other name is asked of the platform. An unknown name
    // is an ArgumentException. The form without a range skips a leading UTF-8 byte-order mark.
    static std::string New(const Bytes& bytes, const std::string& encoding);
    static std::string New(const Bytes& bytes, int offset, int length, const std::string& encoding);

    static std::string ValueOf(bool value);  // "True" or "False"
    static std::string ValueOf(char32_t character);
    static std::string ValueOf(std::u32string_view characters) { return ValueOf(characters, 0, -1); }
    static std::string ValueOf(std::u32string_view characters, int offset, int count);  // a count of -1 means the rest
    static std::string ValueOf(int value);
    static std::string ValueOf(long value);
    static std::string ValueOf(long long value);
    static std::string ValueOf(float value);
    static std::string ValueOf(double value);
    static std::string ValueOf(const char* text) { return text; }
    static std::string ValueOf(const std::string& text) { return text; }

    // Codes that the table lacks become U+0000 and stay in the text. A lead byte at the very end is an
    // ArgumentOutOfRangeException.
    static std::string GetSJIS(const Bytes& bytes, int offset, int length);
    static char32_t GetUnicode(uint16_t sjis);  // 0 when the table lacks the code
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JString;
}

#pragma once

#include <string>
#include <string_view>

#include "core/Array.h"

namespace sorel::java::lang {

// Operations on texts under their older names. Indexes and lengths count characters; one outside the text is an
// ArgumentOutOfRangeException.
class StringEx {
public:
    static char32_t CharAt(const std::string& str, int index);
    static int Length(const std::string& str);

    static Bytes GetBytes(const std::string& str);                               // UTF-8
    static Bytes GetBytes(const std::string& str, const std::string& encoding);  // as the platform names them

    static int IndexOf(const std::string& str, char32_t character, int fromIndex = 0);  // -1 when absent
    static int LastIndexOf(const std::string& str, char32_t character);
    static int LastIndexOf(const std::string& str, char32_t character, int fromIndex);  // searches backwards

    static bool StartsWith(const std::string& str, const std::string& prefix, int offset = 0);
    static bool EqualsIgnoreCase(const std::string& str, const std::string& other);
    static std::string ToLowerCase(const std::string& str);
    static std::string ToUpperCase(const std::string& str);

    static std::string SubstringJ(const std::string& str, int beginIndex, int endIndex);  // without endIndex itself
    static std::string SubstringJ(const std::string& str, int beginIndex);
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::StringEx;
}

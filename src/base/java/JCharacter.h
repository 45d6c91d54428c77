#pragma once

#include "base/java/Boxed.h"

namespace sorel::java::lang {

class JCharacter : public Boxed<char32_t> {
public:
    static constexpr char32_t MAX_VALUE = 0xFFFF;
    static constexpr char32_t MIN_VALUE = 0;

    using Boxed::Boxed;
    char32_t CharValue() const { return value_; }

    static bool IsDigit(char32_t character);  // a decimal digit of any script
    static bool IsLowerCase(char32_t character);
    static bool IsUpperCase(char32_t character);
    static char32_t ToLowerCase(char32_t character);
    static char32_t ToUpperCase(char32_t character);
};

}  // namespace sorel::java::lang

namespace sorel {
using java::lang::JCharacter;
}

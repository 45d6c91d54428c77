#include "base/java/JCharacter.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <iterator>

namespace sorel::java::lang {
namespace {

// The first digit of each script that has ten in a row.
constexpr char32_t ZEROS[] = {0x0030, 0x0660, 0x06F0, 0x07C0, 0x0966, 0x09E6, 0x0A66, 0x0AE6, 0x0B66, 0x0BE6,
                              0x0C66, 0x0CE6, 0x0D66, 0x0DE6, 0x0E50, 0x0ED0, 0x0F20, 0x1040, 0x1090, 0x17E0,
                              0x1810, 0x1946, 0x19D0, 0x1A80, 0x1A90, 0x1B50, 0x1BB0, 0x1C40, 0x1C50, 0xA620,
                              0xA8D0, 0xA900, 0xA9D0, 0xA9F0, 0xAA50, 0xABF0, 0xFF10};

// The process itself stays in the "C" locale, which knows ASCII only.
locale_t Unicode() {
    static const locale_t locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    if (locale == nullptr) throw NotSupportedException("The system has no locale \"C.UTF-8\".");
    return locale;
}

}  // namespace

bool JCharacter::IsDigit(char32_t character) {
    const auto* next = std::upper_bound(std::begin(ZEROS), std::end(ZEROS), character);
    return next != std::begin(ZEROS) && character - next[-1] < 10;
}

bool JCharacter::IsLowerCase(char32_t character) { return iswlower_l(character, Unicode()) != 0; }
bool JCharacter::IsUpperCase(char32_t character) { return iswupper_l(character, Unicode()) != 0; }
char32_t JCharacter::ToLowerCase(char32_t character) { return towlower_l(character, Unicode()); }
char32_t JCharacter::ToUpperCase(char32_t character) { return towupper_l(character, Unicode()); }

}  // namespace sorel::java::lang

/*
 * Finds the last character to translate from the end backwards and cuts the name behind it.
 */
#include "text/language/NameElement.h"

#include <algorithm>

#include "core/Text.h"

namespace sorel::varnu::util {

NameElement::NameElement(const std::string& id, const std::string& src) : Id(id) {
    const std::u32string characters = text::Decode(src);
    // base() points just behind the character found, so nothing is lost between the parts; a name
    // of digits alone leaves Text empty.
    const auto last = std::find_if(characters.rbegin(), characters.rend(), IsLocalize).base();
    Text = text::Encode({characters.begin(), last});
    Footer = text::Encode({last, characters.end()});
}

bool NameElement::IsLocalize(char32_t character) {
    const bool isDigit = character >= '0' && character <= '9';
    const bool isRoman = character >= U'Ⅰ' && character <= U'Ⅹ';
    return !isDigit && !isRoman && character != '+' && character != '-';
}

}  // namespace sorel::varnu::util

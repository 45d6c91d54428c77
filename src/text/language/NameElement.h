#pragma once

#include <string>

namespace sorel::varnu::util {

// A name split for translation: of "Sword +12" the text "Sword " and the footer "+12", which every language shares.
struct NameElement {
    std::string Id;
    std::string Text;
    std::string Footer;

    NameElement(const std::string& id, const std::string& src);
    static bool IsLocalize(char32_t character);  // false for digits, signs and Roman numerals
    std::string ToString() const { return Text + Footer; }
};

}  // namespace sorel::varnu::util

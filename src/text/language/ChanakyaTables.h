#pragma once

#include <span>
#include <string_view>

// What the conversion of Hindi texts replaces, in the order in which it does.
namespace sorel::varnu::util::chanakya {

struct Pair {
    std::u32string_view from, to;
};
using Pairs = std::span<const Pair>;

extern const Pairs NUKTA_LETTERS;  // a letter and its dot as one character
extern const Pairs I_CLUSTERS;     // with the short i sign, which the general rule would get wrong
extern const Pairs CONJUNCTS;      // the same for the table of glyphs
extern const Pairs HALF_FORMS;     // before a consonant
extern const Pairs GLYPHS;         // as a one-byte font has them: see conv in Chanakya.cpp
extern const Pairs GLYPH_ORDER;

extern const std::u32string_view HINDI_EMPTY;  // the font lacks these: glyphs with one of them aren't used

}  // namespace sorel::varnu::util::chanakya

#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Array.h"

namespace sorel::varnu::ui {

// One character of a marked-up text, or one of its tags. What is no tag stays text.
struct MarkupItem {
    enum class Kind {
        Character,
        PageBreak,  // stands between two line feeds
        Color,      // value: ARGB
        ColorEnd,
        Size,  // value: as for Font::SetSize
        SizeEnd,
        Style,
        StyleEnd,
        Blink,     // value: frames
        Position,  // value: anchor bits, of the directions that change
        Outline,   // value: ARGB
        OutlineEnd,
        Emphasis,
        EmphasisEnd,
        Pictograph,
        Button,
        Ruby,
        RubyEnd
    };

    Kind kind = Kind::Character;
    char32_t character = 0;
    int value = 0;
    Array<std::string> parameters;  // of a picture, a button or a reading
};

std::vector<MarkupItem> ParseMarkup(const std::string& text);

// Digits with an optional sign; radix 16 gives the bits. Nothing for what is no number.
std::optional<int> ParseNumber(std::string_view text, int radix = 10);

}  // namespace sorel::varnu::ui

#pragma once

#include <string>

#include "core/Text.h"
#include "host/draw/TextStyle.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {

// How wide the characters of a font are drawn. A run is as wide as its characters together.
class CharacterWidths {
public:
    explicit CharacterWidths(const Font& font)
        : style_(font.GetTextStyle()), pixelsPerUnit_(font.GetDrawingScale() / 100) {}

    float Of(std::string_view text) const { return style_.Measure(text).x / pixelsPerUnit_; }
    float Of(char32_t character) const {
        std::string text;
        text::Append(text, character);
        return Of(text);
    }

private:
    host::TextStyle style_;
    float pixelsPerUnit_;
};

}  // namespace sorel::varnu::ui

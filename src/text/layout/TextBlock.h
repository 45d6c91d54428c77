#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/Array.h"
#include "core/Text.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {

// One run of a laid-out text: characters in one font and colour on one line, or a picture or button among them.
struct TextBlock {
    enum class Kind { Text, Pictograph, Button };
    struct TextRuby {
        std::string text;  // one character of a reading
        float x;           // its centre, from the run's left edge
    };

    Kind kind = Kind::Text;
    ui::Font font;
    std::optional<int> color;  // none: that of the layout
    std::string text;
    int length = 0;      // in characters; a picture or button is one
    float x = 0, y = 0;  // top left, from the layout's origin
    float width = 0;
    int blink = 0;  // frames on, then as many off; 0: always on
    int blinkCnt = 0;
    std::optional<int> borderColor;  // outlined
    bool isEmphasis = false;
    Array<std::string> parameters;  // of a picture or button
    std::vector<TextRuby> textRubies;

    std::string_view First(int count) const {
        std::string_view rest = text;
        while (count-- > 0 && !rest.empty()) sorel::text::TakeFirst(rest);
        return std::string_view(text).substr(0, text.size() - rest.size());
    }
};

}  // namespace sorel::varnu::ui

#pragma once

#include <string>
#include <vector>

#include "text/font/Font.h"

namespace sorel::varnu::ui {

// One run of a laid-out text: characters in one font and colour on one line, or a picture or button among them.
struct TextBlock {
    struct TextRuby {
        std::string text;  // one character of a reading
        float x;           // its centre
        float y;           // the top of the run below it
    };
    enum class Kind { Text, Pictograph, Button };

    Kind kind = Kind::Text;
    ui::Font font;
    int color = 0;
    std::u32string text;
    float x = 0, y = 0;  // top left, from the layout's origin
    float width = 0;
    int blink = 0;  // frames on, then as many off; 0: always on
    int blinkCnt = 0;
    int start = -1;  // of its first character in the text
    bool isBold = false;
    int borderColor = -1;
    bool isEmphasis = false;
    std::vector<std::string> param;  // of a picture or button
    std::vector<TextRuby> rubies;
};

}  // namespace sorel::varnu::ui

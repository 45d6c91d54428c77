#pragma once

#include "text/font/Font.h"

namespace sorel::varnu::ui {

class TextFormat;

// Gives a font, for the time that one text is drawn or measured, the size that the text has in the player's language:
// that of the text's format, or else the smaller one of languages with longer texts. What is drawn or measured within
// keeps its size.
class [[nodiscard]] LocalizedFont {
public:
    LocalizedFont(Font& font, const TextFormat& format);
    ~LocalizedFont();
    LocalizedFont(const LocalizedFont&) = delete;
    LocalizedFont& operator=(const LocalizedFont&) = delete;

    // Where the format wants the text.
    void Place(float& x, float& y, int& anchor) const;
    // How much lower a smaller text starts, so that it stays in the middle of its line: 0 when its anchor is already
    // in the middle or at the bottom.
    float GetDrop(int anchor) const;

private:
    Font& font_;
    const Font before_;
    const TextFormat& format_;
    bool isFixed_ = false;
    bool isLocked_ = false;  // by this one, not by one around it
    float drop_ = 0;
};

}  // namespace sorel::varnu::ui

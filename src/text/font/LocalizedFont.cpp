/*
 * Shrinks or resizes a font on construction and puts the earlier one back on destruction, so the
 * object must live as long as the text is drawn or measured. In Japanese nothing is changed, and
 * isFixed_ stays false so that the destructor leaves the font alone.
 */
#include "text/font/LocalizedFont.h"

#include "graphics/Graphics.h"
#include "text/font/TextFormat.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {

LocalizedFont::LocalizedFont(Font& font, const TextFormat& format) : font_(font), before_(font), format_(format) {
    if (Language::Japanese()) return;
    if (format.GetFont() != -1) {
        font.SetSize(format.GetFont());
    } else if (font.IsNeedLocalizeScale()) {
        const int before = font.GetHeight();
        font.SetSize(font.GetLocalizeScale());
        // Half the lost height: from 12 down to 10 it is 1. A size from the format leaves it 0.
        drop_ = static_cast<float>(before - font.GetHeight()) * 0.5F;
    } else {
        return;
    }
    isFixed_ = true;
    isLocked_ = Font::LockLocalizeSetting();
}

LocalizedFont::~LocalizedFont() {
    if (!isFixed_) return;
    if (isLocked_) Font::UnlockLocalizeSetting();
    font_ = before_;
}

void LocalizedFont::Place(float& x, float& y, int& anchor) const {
    if (Language::Japanese()) return;
    x = format_.GetX(x);
    y = format_.GetY(y);
    anchor = format_.GetAnchor(anchor);
}

float LocalizedFont::GetDrop(int anchor) const {
    return (anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) == 0 ? drop_ : 0;
}

}  // namespace sorel::varnu::ui

/*
 * Keeps a text with its look and draws it on a Graphics. The shorter constructors delegate to the
 * one with five parameters and then flag what the caller left out, while the setters for size,
 * colour and style clear those flags again. Draw works on a pushed font and pops it at the end, so
 * a reduced size affects neither the object nor later drawing.
 */
#include "text/font/TextContents.h"

#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {

TextContents::TextContents(const std::string& text, int color, Styles style, int color2, int size)
    : fontSize_(size), color_(color), text_(text) {
    SetStyle(style);
    // 0 keeps the second colour that SetStyle has just chosen, such as BLACK for Bold.
    if (color2 != 0) color2_ = color2;
}
TextContents::TextContents(const std::string& text) : TextContents(text, BLACK) { flag_ |= ColorDefault; }
TextContents::TextContents(const std::string& text, int color) : TextContents(text, color, 12) { flag_ |= SizeDefault; }
TextContents::TextContents(const std::string& text, int color, int size)
    : TextContents(text, color, Styles::Plain, 0, size) {
    // Must come after the delegated constructor, whose SetStyle clears this flag.
    flag_ |= StyleDefault;
}
TextContents::TextContents(const std::string& text, int color, Styles style, int color2)
    : TextContents(text, color, style, color2, 12) {
    flag_ |= SizeDefault;
}
TextContents::TextContents(const Graphics& g, const std::string& label, Styles style, int color2)
    : TextContents(label, g.GetColor(), style, color2, g.GetFont().GetSize()) {}
TextContents::TextContents(const Graphics& g, const std::string& label) : TextContents(g, label, Styles::Plain) {
    flag_ |= StyleDefault;
}

void TextContents::SetFontSize(int size) {
    fontSize_ = size;
    flag_ &= ~SizeDefault;
}
void TextContents::SetColor(int color) {
    color_ = color;
    flag_ &= ~ColorDefault;
}

TextContents::Styles TextContents::Style() const {
    // Both flags can be set through SetIsBold and SetIsShadow. Bold wins here, but Draw then does
    // both.
    if ((flag_ & Bold) != 0) return Styles::Bold;
    return (flag_ & Shadow) != 0 ? Styles::Shadow : Styles::Plain;
}

void TextContents::SetStyle(Styles style) {
    flag_ &= ~(Bold | Shadow | StyleDefault);
    if (style == Styles::Plain) color2_ = 0;
    if (style == Styles::Bold) flag_ |= Bold, color2_ = BLACK;
    if (style == Styles::Shadow) flag_ |= Shadow, color2_ = SHADOW;
}

void TextContents::Draw(Graphics& g, float x, float y, int anchor) const {
    constexpr int SMALLEST = 5;
    if (text_.empty()) return;
    g.PushFont(fontSize_);
    const Guard pop([&] { g.PopFont(); });
    if (widthMax_ > 0) {
        Font font = g.GetFont();
        const bool hangs = (anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) == 0;
        // Shrinks by one pixel at a time and stops at SMALLEST even if the text is still too wide.
        // A hanging text moves down by half of each pixel to keep its middle: from 12 to 9, y
        // grows by 1.5.
        while (font.StringWidth(text_) > widthMax_ && font.GetHeight() > SMALLEST) {
            font.SetHeight(font.GetHeight() - 1);
            if (hangs) y += 0.5F;
        }
        g.SetFont(font);
    }
    if (IsShadow()) {
        g.SetColor(SHADOW);
        g.DrawString(text_, x + 1, y, anchor);
        g.DrawString(text_, x + 1, y + 1, anchor);
        g.DrawString(text_, x, y + 1, anchor);
    }
    g.SetColor(color_);
    if (IsBold()) {
        g.DrawStringBold(text_, x, y, color2_, anchor);
    } else {
        g.DrawString(text_, x, y, anchor);
    }
}

}  // namespace sorel::varnu::ui

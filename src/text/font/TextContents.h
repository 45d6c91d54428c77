#pragma once

#include <string>

#include "core/Argb.h"

namespace sorel::varnu::ui {

class Graphics;

// A text with its size, colour and style, which shrinks when it is drawn until it fits its width.
class TextContents {
public:
    enum class Styles { Plain = 0, Bold = 1, Shadow = 2 };  // Bold is outlined

    TextContents(const std::string& text);
    TextContents(const std::string& text, int color);
    TextContents(const std::string& text, int color, int size);
    TextContents(const std::string& text, int color, Styles style, int color2);
    TextContents(const std::string& text, int color, Styles style, int color2, int size);
    // In the colour and the font size of the drawing context.
    TextContents(const Graphics& g, const std::string& label);
    TextContents(const Graphics& g, const std::string& label, Styles style, int color2 = 0);

    const std::string& Text() const { return text_; }
    void SetText(const std::string& text) { text_ = text; }
    int FontSize() const { return fontSize_; }
    void SetFontSize(int size);
    int Color() const { return color_; }
    void SetColor(int color);
    int Color2() const { return color2_; }  // of the outline or the shadow
    void SetColor2(int color) { color2_ = color; }
    int WidthMax() const { return widthMax_; }  // 0 or less: no limit
    void SetWidthMax(int width) { widthMax_ = width; }
    Styles Style() const;
    void SetStyle(Styles style);  // with its usual second colour

    bool IsBold() const { return (flag_ & Bold) != 0; }
    bool IsShadow() const { return (flag_ & Shadow) != 0; }
    void SetIsBold(bool value) { SetFlag(Bold, value); }
    void SetIsShadow(bool value) { SetFlag(Shadow, value); }

    // Whether a value comes from a default and not from the caller.
    bool IsSizeDefault() const { return (flag_ & SizeDefault) != 0; }
    bool IsColorDefault() const { return (flag_ & ColorDefault) != 0; }
    bool IsStyleDefault() const { return (flag_ & StyleDefault) != 0; }
    void SetIsSizeDefault(bool value) { SetFlag(SizeDefault, value); }
    void SetIsColorDefault(bool value) { SetFlag(ColorDefault, value); }
    void SetIsStyleDefault(bool value) { SetFlag(StyleDefault, value); }

    bool operator==(const std::string& text) const { return text_ == text; }
    const std::string& ToString() const { return text_; }

    void Draw(Graphics& g, float x, float y, int anchor) const;

private:
    enum Flags : int { Bold = 1, Shadow = 2, SizeDefault = 4, ColorDefault = 8, StyleDefault = 16 };
    static constexpr int BLACK = Argb(0xFF000000);
    static constexpr int SHADOW = 0x40000000;

    void SetFlag(int flag, bool value) { flag_ = value ? flag_ | flag : flag_ & ~flag; }

    int flag_ = 0;
    int fontSize_ = 12;
    int color_ = BLACK;
    std::string text_;
    int color2_ = BLACK;
    int widthMax_ = 0;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::TextContents;
}

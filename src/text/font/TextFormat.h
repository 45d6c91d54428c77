#pragma once

#include <optional>
#include <string>

namespace sorel::varnu::ui {

// Changes to the size and the place of a text that are made only where it isn't shown in Japanese. An empty one changes
// nothing.
class TextFormat {
public:
    TextFormat() = default;
    // "size,x,y,anchor", each of which may be left out: "10,+4,-2.5,2". A leading "+", "-", "*" or "/" works on the
    // coordinate, a bare number replaces it. Throws a FormatException for what is no number.
    explicit TextFormat(const std::string& format);
    static TextFormat Create(const std::string& format) { return TextFormat(format); }

    int GetFont() const { return font_; }  // a size as for Font::SetSize, -1 for none
    float GetX(float x) const;
    float GetY(float y) const;
    int GetAnchor(int anchor) const;

private:
    struct Element {
        char operation;  // 0 for the value itself
        int tenths;

        float Apply(float basis) const;
    };

    int font_ = -1;
    std::optional<Element> x_;
    std::optional<Element> y_;
    int anchor_ = -1;
};

inline const TextFormat NO_FORMAT;

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::TextFormat;
}

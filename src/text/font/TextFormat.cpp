/*
 * Parses a short text of up to four fields into a size, two coordinate changes and an anchor,
 * which the getters then apply to the caller's values. A field that is left out keeps its default,
 * for which the getters return what they were given.
 */
#include "text/font/TextFormat.h"

#include "base/java/JFloat.h"
#include "base/java/JInteger.h"
#include "base/util/StringUtil.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"

namespace sorel::varnu::ui {

TextFormat::TextFormat(const std::string& format) {
    const auto element = [](const std::string& field) {
        // A leading sign is an operation: "-2.5" becomes '-' with 25 tenths and moves the
        // coordinate back by 2.5, so it doesn't place the text at -2.5.
        const bool hasOperation = std::string_view("+-*/").find(field[0]) != std::string_view::npos;
        const float value = JFloat::ParseFloat(hasOperation ? field.substr(1) : field);
        return Element{hasOperation ? field[0] : '\0', ToInt(value * 10)};
    };
    const Array<std::string> fields = StringUtil::Split(format, ",");
    for (int i = 0; i < fields.Length(); i++) {
        const std::string& field = fields[i];
        // Skipping empty fields also keeps element from looking at the first character of an empty
        // string.
        if (field.empty()) continue;
        if (i == 0) font_ = JInteger::ParseInt(field);
        if (i == 1) x_ = element(field);
        if (i == 2) y_ = element(field);
        if (i == 3) anchor_ = JInteger::ParseInt(field);
    }
}

float TextFormat::Element::Apply(float basis) const {
    const float value = static_cast<float>(tenths) / 10;
    switch (operation) {
        case '+':
            return basis + value;
        case '-':
            return basis - value;
        case '*':
            return value * basis;
        case '/':
            return value != 0 ? basis / value : basis;
        default:
            return value;
    }
}

float TextFormat::GetX(float x) const { return x_ ? x_->Apply(x) : x; }
float TextFormat::GetY(float y) const { return y_ ? y_->Apply(y) : y; }

int TextFormat::GetAnchor(int anchor) const {
    constexpr int HORIZONTAL = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT;
    constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
    // Has to be checked first, because -1 has all bits set and would replace both directions.
    if (anchor_ == -1) return anchor;
    // Each direction is replaced only if the format names it, so one with just a horizontal anchor
    // keeps the caller's vertical one.
    if ((anchor_ & HORIZONTAL) != 0) anchor &= ~HORIZONTAL;
    if ((anchor_ & VERTICAL) != 0) anchor &= ~VERTICAL;
    return anchor | anchor_;
}

}  // namespace sorel::varnu::ui

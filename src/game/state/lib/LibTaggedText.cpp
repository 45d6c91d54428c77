/*
 * Draws text with outlines, backgrounds and colour tags. Tagged text is handled in two ways that
 * must agree on what a tag is: GetEraseTagStr removes the tags for measuring, and DrawTagString
 * walks the text, changing colour at tags and drawing the characters between them.
 */
#include <charconv>

#include "base/util/StringUtil.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

constexpr std::string_view COLOR_TAG = "<co=";

// Takes a tag off the front of the text, up to its ">" or the end.
std::string_view TakeTag(std::string_view& text) {
    const size_t close = text.find('>');
    const std::string_view tag = text.substr(0, close == std::string_view::npos ? close : close + 1);
    text.remove_prefix(tag.size());
    return tag;
}

int ColorOf(std::string_view tag) {
    constexpr int HEX_DIGITS = 6;
    // The tag must begin with COLOR_TAG, as the caller has checked; a shorter one would make
    // substr throw.
    const std::string_view hex = tag.substr(COLOR_TAG.size(), HEX_DIGITS);
    unsigned color = 0;
    // The parser stops at the first character that isn't a digit, so "12g456" ends after 2 and is
    // refused, as is a tag cut short.
    if (std::from_chars(hex.data(), hex.data() + hex.size(), color, 16).ptr - hex.data() != HEX_DIGITS) {
        throw FormatException(fmt::format("The tag {} needs six hexadecimal digits.", tag));
    }
    return static_cast<int>(color);
}

}  // namespace

void Lib::DrawStringBold(Graphics& g, const std::string& text, int x, int y, int anchor,
                         std::initializer_list<int> colors) {
    constexpr float RING = 0.7F;
    // Colours go from the outermost ring to the core, each drawn over the last. Three colours draw
    // the text 25, 9 and 1 times, the widest 1.4 pixels out, and a single colour draws it once.
    int reach = static_cast<int>(colors.size());
    for (const int color : colors) {
        SetGraphicsColor(g, color);
        reach--;
        for (int down = -reach; down <= reach; down++) {
            for (int right = -reach; right <= reach; right++)
                g.DrawString(text, x + right * RING, y + down * RING, anchor);
        }
    }
}

std::array<int, 2> Lib::FillString(Graphics& g, const std::string& text, int fontColor, int backColor, int x, int y,
                                   int anchor) {
    const int width = g.StringWidth(text), height = g.GetFont().GetHeight();
    const auto [left, top] = GetAnchorPos(x, y, width, height, anchor);
    SetGraphicsColor(g, backColor);
    g.FillRect(left - 1, top - 1, width + 1, height + 1);
    SetGraphicsColor(g, fontColor);
    g.DrawString(text, left, top);
    return {left, top};
}

void Lib::DrawString2(Graphics& g, const std::string& text, int x, int y, int anchor, int lineSpace) {
    TextLayout::Draw(g, text, x, y, -1, -1, g.GetColor(), lineSpace, anchor, false);
}

std::string Lib::GetEraseTagStr(const std::string& text, const std::string& args) {
    std::string plain;
    bool inTag = false;
    // Arguments are put in before the tags are taken out, so tags inside an argument vanish too.
    // An unclosed "<" swallows the rest, just as TakeTag does.
    for (const char c : args.empty() ? text : StringUtil::Replace(text, args)) {
        if (c == '<' || c == '>') {
            inTag = c == '<';
        } else if (!inTag) {
            plain += c;
        }
    }
    return plain;
}

int Lib::TagStringWidth(Graphics& g, const std::string& text, const std::string& args) {
    return g.StringWidth(GetEraseTagStr(text, args));
}

int Lib::DrawTagString(Graphics& g, const std::string& text, int x, int y, int color, int anchor) {
    // The anchor is resolved here with the width of the text without tags, because the characters
    // are drawn singly from the left.
    if (anchor == Graphics::ANCHOR_RIGHT) x -= TagStringWidth(g, text);
    if (anchor == Graphics::ANCHOR_CENTER) x -= TagStringWidth(g, text) / 2;
    SetGraphicsColor(g, color);
    // The pen keeps fractions, so rounding doesn't add up over a long line.
    float pen = x;
    for (std::string_view rest = text; !rest.empty();) {
        if (rest.front() == '<') {
            const std::string_view tag = TakeTag(rest);
            if (tag.starts_with(COLOR_TAG)) SetGraphicsColor(g, ColorOf(tag));
            // Goes back to the colour passed in, not to that of an enclosing tag, so colours don't
            // nest.
            if (tag.starts_with("</co>")) SetGraphicsColor(g, color);
        } else {
            std::string character;
            text::Append(character, text::TakeFirst(rest));
            g.DrawString(character, pen, y);
            pen += g.StringWidthF(character);
        }
    }
    return color;
}

}  // namespace sorel::game

/*
 * Holds the settings of a layout and prepares its text, while LayOut does the placing. SetText is
 * the way in: it replaces words, translates the result, puts the reveal back to its start and then
 * lays out, with the settings as they are at that moment. The replacement table is shared by all
 * layouts. The tag removers work on plain strings and need no layout.
 */
#include "text/layout/TextLayout.h"

#include <algorithm>

#include "base/util/StringUtil.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "text/language/Language.h"
#include "text/layout/TextBlock.h"

namespace sorel::varnu::ui {
namespace {

// A list and not a map, because the order counts: each entry works on the result of those before
// it. With a to b followed by b to c, an a ends up as c.
std::vector<std::pair<std::string, std::string>>& ReplaceTable() {
    static std::vector<std::pair<std::string, std::string>> table;
    return table;
}

// Takes unsigned characters because isalnum is undefined for negative values, which the bytes of
// UTF-8 text can be. An empty text fails, so "co=" is no tag and stays.
bool IsMadeOf(std::string_view text, std::string_view marks) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [&](unsigned char character) {
        return std::isalnum(character) || marks.find(static_cast<char>(character)) != std::string_view::npos;
    });
}

bool IsColorTag(std::string_view tag) {
    return tag == "/co" || (tag.starts_with("co=") && IsMadeOf(tag.substr(3), ","));
}
bool IsPositionTag(std::string_view tag) {
    return tag == "/po" || (tag.starts_with("po=") && IsMadeOf(tag.substr(3), ""));
}
// The slash is dropped first, so opening and closing tags share one list. Names that aren't in it,
// such as em or ruby, stay in the text.
bool IsSimpleTag(std::string_view tag) {
    constexpr std::array<std::string_view, 8> NAMES = {"co", "si", "st", "bl", "po", "pic", "bo", "br"};
    if (tag.starts_with('/')) tag.remove_prefix(1);
    const size_t sign = tag.find('=');
    return std::find(NAMES.begin(), NAMES.end(), tag.substr(0, sign)) != NAMES.end() &&
           (sign == std::string_view::npos || IsMadeOf(tag.substr(sign + 1), "-+,"));
}

// From begin on, the text isn't copied yet. After a "<" that opens no such tag the search goes on
// one character later, not behind the ">", so in "<<br>" the inner tag is still found and "<"
// remains. Without a further ">" the rest is kept as it is.
std::string Remove(const std::string& text, bool (*isRemoved)(std::string_view)) {
    std::string result;
    size_t begin = 0;
    for (size_t at = text.find('<'); at != std::string::npos; at = text.find('<', at)) {
        const size_t end = text.find('>', at);
        if (end == std::string::npos) break;
        if (isRemoved(std::string_view(text).substr(at + 1, end - at - 1))) {
            result.append(text, begin, at - begin);
            begin = at = end + 1;
        } else {
            at++;
        }
    }
    return result.append(text, begin);
}

}  // namespace

TextLayout::TextLayout() : TextLayout(!Language::Japanese()) {}
TextLayout::TextLayout(bool autoScale, bool localizeFontEnable)
    : autoScale_(autoScale), localizeFontEnable_(localizeFontEnable) {
    Init();
}
// Defined here, where TextBlock is complete. The header only declares it, and the vector needs the
// whole type to destroy its runs.
TextLayout::~TextLayout() = default;

// Leaves the ruby, check size and scaling switches alone. The font has to be set before its
// drawing scale is read at the end.
void TextLayout::Init() {
    font_ = Font();
    color_ = Graphics::BLACK;
    text_.clear();
    SetSize(-1, -1);
    Reset();
    speed_ = 1000;
    anchor_ = Graphics::ANCHOR_DEFAULT;
    textWidth_ = 0;
    format_ = false;
    multiLine_ = true;
    lineSpace_ = Graphics::GetLineSpace();
    scaleRatio_ = font_.GetDrawingScale();
}

void TextLayout::Dispose() {
    textBlocks_.clear();
    text_.clear();
}

// Words are replaced before the translation is looked up, so it is the replaced text that must be
// known there. A translation isn't put through the table again.
void TextLayout::SetText(const std::string& text) {
    text_ = Replace(text);
    if (const std::optional<std::string> wording = Language::TranslateConsoleText(text_)) text_ = *wording;
    pos_ = 0;
    beginTime_ = 0;
    timeOffset_ = 0;
    LayOut();
}

// Takes back any growth of textHeight_ too.
void TextLayout::SetSize(float w, float h) {
    width_ = w;
    height_ = textHeight_ = h;
}

Font TextLayout::GetUsedFont() const {
    Font font = font_;
    font.AdjustFontSize(scaleRatio_);
    if (multiLine_) {
        // Texts that wrap do without the smaller font of languages with long words.
        const int scale = Font::GetScale();
        // Divides by the font scale twice: at 80 a height of 32 becomes 40 and then 50, at 100 it
        // stays.
        font.SetSize(Div(Div(font.GetHeight() * 100, scale) * 100, scale), false);
    }
    if (localizeFontEnable_ && font.IsNeedLocalizeScale()) font.SetSize(font.GetLocalizeScale());
    return font;
}

// The arguments go in first, so the table applies to their words as well.
std::string TextLayout::Replace(const std::string& text, const std::string& args) {
    std::string result = StringUtil::Replace(text, args);
    for (const auto& [from, to] : ReplaceTable()) result = StringUtil::Replace(result, from, to);
    return result;
}

// A known word keeps its place in the order and only gets the new replacement.
void TextLayout::SetReplaceWord(const std::string& from, const std::string& to) {
    auto& table = ReplaceTable();
    const auto found = std::find_if(table.begin(), table.end(), [&](const auto& entry) { return entry.first == from; });
    if (found == table.end()) {
        table.emplace_back(from, to);
    } else {
        found->second = to;
    }
    // Remembered layouts still hold the old wording.
    ClearCache();
}

// Only the tags go, the text between them stays: "<co=FF0000>a</co>" gives "a".
std::string TextLayout::RemoveTag(const std::string& text) { return Remove(text, IsSimpleTag); }
std::string TextLayout::RemovePositionTag(const std::string& text) { return Remove(text, IsPositionTag); }
std::string TextLayout::RemoveColorTag(const std::string& text) { return Remove(text, IsColorTag); }

}  // namespace sorel::varnu::ui

/*
 * Translates a text with the language pack and falls back on a small table, then on the text
 * itself.
 */
#include "game/online/VarnuText.h"

#include "base/util/StringUtil.h"

namespace sorel::game {
namespace {

struct Translation {
    const char* japanese;  // with "<br>" for a new line
    const char* english;
};

constexpr Translation TRANSLATE_TABLE[] = {{"しばらくお待ちください", "Please wait..."}};

}  // namespace

std::string VarnuText::LT(const std::string& text) {
    std::string translated = Language::TranslateText(text, true);
    // A text that comes back unchanged counts as untranslated, except in Japanese, where it is
    // already right.
    if (translated != text || Language::Japanese()) return translated;
    // The table writes line breaks as "<br>", so the key must too. The text returned below keeps
    // its own.
    const std::string key = StringUtil::Replace(text, "\n", "<br>");
    for (const Translation& row : TRANSLATE_TABLE) {
        if (key == row.japanese) return row.english;
    }
    return text;
}

std::string VarnuText::LT(const std::string& text, const std::string& arg) {
    return StringUtil::Replace(LT(text), arg);
}

}  // namespace sorel::game

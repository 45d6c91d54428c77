/*
 * Covers the places where FindLineStarts lets a line begin for each PhraseWrap setting. Break
 * shows them within the text itself, a slash for a phrase or character and a bar for a sentence,
 * so an expected result reads like the text.
 */
#include "text/layout/PhraseBreaks.h"

#include <gtest/gtest.h>

#include "core/Text.h"

namespace sorel::varnu::ui {
namespace {

std::string Break(const std::string& text, PhraseWrap wrap) {
    const std::vector<MarkupItem> items = ParseMarkup(text);
    const std::vector<LineStart> starts = FindLineStarts(items, wrap);
    std::string result;
    for (size_t i = 0; i < items.size(); i++) {
        if (items[i].kind != MarkupItem::Kind::Character) continue;
        // starts has an entry for tags too, which is why it is indexed by item and not by
        // character. A mark before the first item would mean nothing and is left out.
        if (i > 0 && starts[i] != LineStart::No) result += starts[i] == LineStart::Sentence ? '|' : '/';
        text::Append(result, items[i].character);
    }
    return result;
}

TEST(PhraseBreaks, PhrasesBeginWithAWordAndEndWithItsParticles) {
    for (const char* text : {
             "おはよう、/コマ! /海図局の/レンよ。",
             "霧の中に/島が/見える。",
             "店の/お客の/荷物を/引き継いでね。",
             "メニューの/「道具」の/「そうび」から",
             "Lv3の/ハンマーで/2回",
         }) {
        // Input and expectation come from one string: without its slashes it is what Break gets.
        std::string plain(text);
        std::erase(plain, '/');
        EXPECT_EQ(Break(plain, PhraseWrap::Phrases), text);
    }
}

TEST(PhraseBreaks, ASentenceBeginsAfterItsMark) {
    EXPECT_EQ(Break("うん。 コマ!「いい」よ", PhraseWrap::Sentences), "うん。 |コマ!|「いい」よ");
}

TEST(PhraseBreaks, NoLineBeginsWithAClosingMarkOrASmallLetter) {
    EXPECT_EQ(Break("「いっ<co=FF0000>しょ」か!</co>", PhraseWrap::Characters), "「いっ/しょ」/か!");
    // With wrapping off there are no entries at all, so a caller has to check for an empty list
    // before indexing it.
    EXPECT_TRUE(FindLineStarts(ParseMarkup("あい"), PhraseWrap::Off).empty());
}

}  // namespace
}  // namespace sorel::varnu::ui

/*
 * Covers where a line may begin in Japanese text under each rule. Break parses a text, asks
 * FindLineStarts for the line starts and writes the characters out again, with a slash before a
 * possible line and a bar before a sentence.
 */
#include "text/layout/LineStarts.h"

#include <gtest/gtest.h>

#include "core/Text.h"

namespace sorel::varnu::ui {
namespace {

std::string Break(const std::string& text, LineRule rule) {
    const std::vector<MarkupItem> items = ParseMarkup(text);
    const std::vector<LineStart> starts = FindLineStarts(items, rule);
    std::string result;
    for (size_t i = 0; i < items.size(); i++) {
        if (items[i].kind != MarkupItem::Kind::Character) continue;
        // The first item never gets a mark. Tags are passed over above but still take up an index,
        // so items and starts run in step.
        if (i > 0 && starts[i] != LineStart::No) result += starts[i] == LineStart::Sentence ? '|' : '/';
        text::Append(result, items[i].character);
    }
    return result;
}

TEST(LineStarts, PhrasesBeginWithAWordAndEndWithItsParticles) {
    for (const char* text : {
             "おはよう、/コマ! /海図局の/レンよ。",
             "霧の中に/島が/見える。",
             "店の/お客の/荷物を/引き継いでね。",
             "メニューの/「道具」の/「そうび」から",
             "Lv3の/ハンマーで/2回",
         }) {
        // The slashes are the expected breaks, so the text without them is the input.
        std::string plain(text);
        std::erase(plain, '/');
        EXPECT_EQ(Break(plain, LineRule::Phrases), text);
    }
}

TEST(LineStarts, ASentenceBeginsAfterItsMark) {
    EXPECT_EQ(Break("うん。 コマ!「いい」よ", LineRule::Sentences), "うん。 |コマ!|「いい」よ");
}

TEST(LineStarts, NoLineBeginsWithAClosingMarkOrASmallLetter) {
    EXPECT_EQ(Break("「いっ<co=FF0000>しょ」か!</co>", LineRule::Characters), "「いっ/しょ」/か!");
    // This rule gives an empty list instead of one entry per item, so its result must not be
    // indexed.
    EXPECT_TRUE(FindLineStarts(ParseMarkup("あい"), LineRule::Anywhere).empty());
}

}  // namespace
}  // namespace sorel::varnu::ui

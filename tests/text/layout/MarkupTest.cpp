/*
 * Covers how ParseMarkup turns a text into a flat list of characters, tags and page breaks. Show
 * writes such a list as one string, so that a case is just a text and the items expected from it.
 */
#include "text/layout/Markup.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "base/util/StringUtil.h"
#include "core/Text.h"

namespace sorel::varnu::ui {
namespace {

// Characters as they are, line feeds as "/", tags with their values in brackets.
std::string Show(const std::vector<MarkupItem>& items) {
    using Kind = MarkupItem::Kind;
    std::string shown;
    for (const MarkupItem& item : items) {
        if (item.kind == Kind::Character) {
            text::Append(shown, item.character == U'\n' ? U'/' : item.character);
        } else if (item.kind == Kind::Color || item.kind == Kind::Outline) {
            shown += fmt::format("[{:08X}]", static_cast<uint32_t>(item.value));
        } else if (item.kind == Kind::PageBreak) {
            shown += "[page]";
        } else if (!item.parameters.empty()) {
            // Asked before the value, because tags such as <pic> and <ruby> carry their content
            // here; their closing tags have none and show as [0].
            shown += "[" + StringUtil::Join("|", item.parameters) + "]";
        } else {
            shown += fmt::format("[{}]", item.value);
        }
    }
    return shown;
}

struct Case {
    std::string text, items;
};

TEST(Markup, TagsAreTakenApart) {
    const std::string far(31, 'x');
    // Colors get a full alpha. Decimal parts keep their low byte and missing ones are 0, so 300,1
    // becomes 2C 01 00, as 300 - 256 = 44. Values that can't be read count as 0, and in <po> the
    // last letter wins: r is 4, b is 64.
    for (const auto& [text, items] : std::vector<Case>{
             {"a<co=FF8000>b</co>c", "a[FFFF8000]b[0]c"},
             {"<co=255,0,16>", "[FFFF0010]"},
             {"<co=300,1>", "[FF2C0100]"},
             {"<co=0><bo=red>", "[FF000000][FF000000]"},
             {"<si=24><si=x><bl=-3></bl>", "[24][0][-3][0]"},
             {"<po=lcr><po=tmb><po=x>", "[4][64][0]"},
             {"<pic=slime, ∞,,2>", "[slime|∞||2]"},
             {"<ruby=たから/ばこ>宝箱</ruby>", "[たから|ばこ]宝箱[0]"},
             {"1 < 2 <3> <CO=0>", "1 < 2 <3> <CO=0>"},
             {"a<br>b\nc<", "a/b/c<"},
             {"<" + far + ">", "<" + far + ">"},
             {"<" + far + "x>", far + "x>"},
             {"1 < 2" + far + "<br>b", "1 < 2" + far + "/b"},
             {"1 < 2<br><br><br><br><br><br><br><br>3 > 2", "1 < 2////////3 > 2"},
         }) {
        EXPECT_EQ(Show(ParseMarkup(text)), items) << text;
    }
}

TEST(Markup, PagesBreakBetweenLines) {
    // A page break stands between two line feeds; ones already there aren't doubled. Breaks at the
    // very start or end vanish, and two in a row count once. <FF> works in capitals, unlike <CO=0>
    // above.
    for (const auto& [text, items] : std::vector<Case>{
             {"a<ff>b", "a/[page]/b"},
             {"a<br><FF><br>b", "a/[page]/b"},
             {"<ff>a<ff><ff>b<ff>", "a/[page]/b"},
         }) {
        EXPECT_EQ(Show(ParseMarkup(text)), items) << text;
    }
}

TEST(Markup, KoreanParticlesFollowTheSoundBefore) {
    // The number picks a pair of particles and the sound before picks the form: 섬 ends in a
    // consonant and takes 은, 나무 in a vowel and takes 는. Tags in between are looked past, digits go
    // by their Korean reading, and an unknown number adds nothing.
    for (const auto& [text, items] : std::vector<Case>{
             {"섬<kr=0>", "섬은"},
             {"나무<kr=0>", "나무는"},
             {"<co=FF0000>나무</co><kr=1>", "[FFFF0000]나무[0]가"},
             {"3<kr=3> 2<kr=3> 10<kr=4> A<kr=4>", "3으로 2로 10과 A과"},
             {"<kr=2>", "를"},
             {"섬<kr=7>", "섬"},
         }) {
        EXPECT_EQ(Show(ParseMarkup(text)), items) << text;
    }
}

}  // namespace
}  // namespace sorel::varnu::ui

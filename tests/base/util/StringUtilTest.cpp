/*
 * Fixes the rules of the text helpers: filling placeholders, replacing, splitting, padding and
 * loading lines. Widths count bytes, so Japanese text fills a field sooner than its characters
 * suggest.
 */
#include "base/util/StringUtil.h"

#include <gtest/gtest.h>

#include "codec/ByteArrayInputStream.h"

namespace sorel {
namespace {

using Texts = Array<std::string>;

TEST(StringUtil, FillsPlaceholders) {
    // Arguments are separated by tabs and filled in by rising number. Text put in for <0> may
    // therefore hold <1> and have it filled, but not the reverse. A placeholder without an
    // argument stays as it is.
    const struct {
        std::string value, args, filled;
    } cases[] = {
        {"<0>と<1>", "A\tB", "AとB"},
        {"<0><0>", "X", "XX"},
        {"<0><2>", "a\tb", "a<2>"},
        {"<0>", "<1>\tb", "b"},
        {"<1>", "b\t<0>", "<0>"},
        {"<0>!", "", "<0>!"},
        {"<0>さん", "森さん", "森さんさん"},
    };
    for (const auto& c : cases) EXPECT_EQ(StringUtil::Replace(c.value, c.args), c.filled);

    // A static switch that stays on for later tests. It drops the template's さん after a name that
    // already ends in it, even before a closing tag; a template with さんさん of its own is left
    // alone.
    StringUtil::SanSanRemove = true;
    EXPECT_EQ(StringUtil::Replace("<0>さん", "森さん"), "森さん");
    EXPECT_EQ(StringUtil::Replace("<0>さん", "<co>森さん</co>"), "<co>森さん</co>");
    EXPECT_EQ(StringUtil::Replace("さんさん<0>さん", "森さん"), "さんさん森さんさん");
}

TEST(StringUtil, ReplacesOnce) {
    // Inserted text is not searched again, otherwise this would not end. An empty search text
    // changes nothing.
    EXPECT_EQ(StringUtil::Replace("aaa", "a", "aa"), "aaaaaa");
    EXPECT_EQ(StringUtil::Replace("xaby", "ab", ""), "xy");
    EXPECT_EQ(StringUtil::Replace("abc", "", "-"), "abc");
}

TEST(StringUtil, Splits) {
    EXPECT_EQ(StringUtil::Split("a, b ,,c", ","), (Texts{"a", "b", "", "c"}));
    // The flag drops empty pieces. Without it a lone comma gives two of them, while an empty text
    // gives no piece at all.
    EXPECT_EQ(StringUtil::Split("a, b ,,c,", ",", true), (Texts{"a", "b", "c"}));
    EXPECT_EQ(StringUtil::Split(",", ","), (Texts{"", ""}));
    EXPECT_EQ(StringUtil::Split("", ","), Texts());
    EXPECT_EQ(StringUtil::Split("　a\t", ","), Texts{"　a"});  // a wide blank is none
    EXPECT_EQ(StringUtil::Split("a--b-", "--"), (Texts{"a", "b-"}));
    EXPECT_EQ(StringUtil::Split("a b", ""), Texts{"a b"});
    EXPECT_EQ(StringUtil::SplitIntegers("1, 2,,3", ","), (Array<int>{1, 2, 3}));
    EXPECT_THROW(StringUtil::SplitIntegers("1,x", ","), FormatException);

    // A backslash protects the comma or another backslash, and \t becomes a tab. An unknown escape
    // vanishes with its whole character, and so does a backslash at the end.
    const std::pair<std::string, Texts> escaped[] = {
        {R"(a\,b,c)", {"a,b", "c"}}, {R"(a\\,b)", {R"(a\)", "b"}}, {R"(a\,b\,c)", {"a,b,c"}}, {R"(\,)", {","}},
        {R"(\tあ\んx\)", {"\tあx"}},
    };
    for (const auto& [text, pieces] : escaped)
        EXPECT_EQ(StringUtil::Split(text, ",", false, false, true), pieces) << text;
}

TEST(StringUtil, PadsByBytes) {
    EXPECT_EQ(StringUtil::FormatString(7, 3), "  7");
    EXPECT_EQ(StringUtil::Format(-5, 3, '0'), "0-5");
    EXPECT_EQ(StringUtil::FormatString("ab", 4, '*', true), "ab**");
    // Two characters take six bytes, more than the width, and nothing is cut off.
    EXPECT_EQ(StringUtil::FormatString("日本", 4), "日本");
    // Three bytes plus one wide blank make 6, still below 7, so a second one follows and the
    // result is 9 bytes long.
    EXPECT_EQ(StringUtil::FormatString("日", 7, U'　'), "　　日");
    // The separator is left out until some text has been written, so the first empty piece leaves
    // no trace but the inner one does.
    EXPECT_EQ(StringUtil::Join("-", {"", "a", "", "b"}), "a--b");
    EXPECT_EQ(StringUtil::ToWideString("A1 b日"), "Ａ１ ｂ日");
}

TEST(StringUtil, LoadsLines) {
    // Starts with a byte order mark, which must not end up in the first line. Empty lines are
    // dropped, but blanks inside a line stay.
    const std::string file = "\uFEFFa\n\n b ";
    ByteArrayInputStream stream(Bytes(file.begin(), file.end()));
    EXPECT_EQ(StringUtil::LoadStringArray(stream, true), (Texts{"a", " b "}));
}

}  // namespace
}  // namespace sorel

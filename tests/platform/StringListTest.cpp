/*
 * Checks the text form in which lists of strings travel to and from the Java side. Elements stand
 * in quotes and a missing one is written as nothing, so it differs from an empty string.
 */
#include <gtest/gtest.h>

#include "platform/bridge/StringUtil.h"

namespace sorel {
namespace {

using Codec = varnu::native::util::StringUtil;

TEST(StringList, SurvivesTheRoundTrip) {
    const Codec::List lists[] = {
        {"a"},         {"", "b"}, {"a", std::nullopt, "c"}, {"a,b", "\\", "x\\,y\\"}, {"&@", "\"quoted\"", "島,の名前"},
        {std::nullopt}};
    for (const Codec::List& list : lists) {
        const std::string text = Codec::GetString(list);
        EXPECT_EQ(Codec::GetStrArray(text), list) << text;
    }
    // A comma inside an element gets a backslash, so it can't be taken for a separator.
    EXPECT_EQ(Codec::Escape("a,b"), "\"a\\,b\"");
    EXPECT_EQ(Codec::GetString(Codec::List{}), "");
}

// Writing and reading nest the other way round: GetString puts the comma outermost, the readers
// take it as innermost. So "a"&"b","c" is written for {a, b}, {c}, but GetStrArray2 would read it
// as {a}, {b, c}. Nested lists make no round trip.
TEST(StringList, NestsAsTheJavaSideDoes) {
    EXPECT_EQ(Codec::GetString(Codec::List2{{"a", "b"}, {"c"}}), R"("a"&"b","c")");
    EXPECT_EQ(Codec::GetString(Codec::List3{{{"a", "b"}, {"c"}}, {{"d"}}}), R"("a"@"b"&"c","d")");
    EXPECT_EQ(Codec::GetStrArray2(R"("a","b"&"c")"), (Codec::List2{{"a", "b"}, {"c"}}));
    EXPECT_EQ(Codec::GetStrArray3(R"("a","b"&"c"@"d")"), (Codec::List3{{{"a", "b"}, {"c"}}, {{"d"}}}));
}

TEST(StringList, ReadsDamagedTexts) {
    const struct {
        const char* text;
        Codec::List list;
    } cases[] = {{R"("a",)", {"a", std::nullopt}}, {"\"", {""}}, {"\"\"", {""}}, {R"("a\)", {"a"}}, {R"("a\")", {"a"}}};
    for (const auto& c : cases) EXPECT_EQ(Codec::GetStrArray(c.text), c.list) << c.text;
}

}  // namespace
}  // namespace sorel

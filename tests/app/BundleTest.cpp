/*
 * Tests how a Bundle reads pairs from a text and turns their values into numbers. Each case is
 * checked for its number of keys as well as its values, so a key too many fails, too.
 */
#include "app/Bundle.h"

#include <gtest/gtest.h>

#include "core/Exception.h"

namespace sorel {
namespace {

// Of two equal keys the later wins, a word without a value is no key, and an open quote reaches to
// the end.
TEST(Bundle, ReadsPairs) {
    const struct {
        std::string text;
        std::vector<std::pair<std::string, std::string>> pairs;
    } cases[] = {
        {R"(a=1, b="x y" c=2)", {{"a", "1"}, {"b", "x y"}, {"c", "2"}}},
        {R"(a = "", b = "")", {{"a", ""}, {"b", ""}}},
        {R"(a="say \"hi\"" b="C:\\" c=1)", {{"a", R"(say "hi")"}, {"b", R"(C:\)"}, {"c", "1"}}},
        {"名=日本　b=1", {{"名", "日本"}, {"b", "1"}}},
        {"a=1 a=2 b", {{"a", "2"}}},
        {R"(a="open)", {{"a", "open"}}},
        {"", {}},
    };
    for (const auto& [text, pairs] : cases) {
        const Bundle bundle(text);
        EXPECT_EQ(bundle.Keys().size(), pairs.size()) << text;
        for (const auto& [key, value] : pairs) EXPECT_EQ(bundle.GetString(key, "missing"), value) << text;
    }
}

TEST(Bundle, ReadsNumbers) {
    const Bundle bundle(R"(a=1 b="x y" f=2.5)");
    EXPECT_EQ(bundle.GetInt("a"), 1);
    // A default stands in for a value that is no number, but not for a missing key.
    EXPECT_EQ(bundle.GetLong("b", 7), 7);
    EXPECT_EQ(bundle.GetFloat("f"), 2.5F);
    EXPECT_THROW(bundle.GetInt("b"), FormatException);
    EXPECT_THROW(bundle.GetInt("c", 7), ArgumentException);
}

}  // namespace
}  // namespace sorel

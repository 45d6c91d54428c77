/*
 * Turns lists of resource lines into a ResourceList and compares where the items land and which
 * number each line got.
 */
#include "storage/ResourceList.h"

#include <gtest/gtest.h>

#include "core/Exception.h"

namespace sorel {
namespace {

using varnu::ui::ResourceList;

// Lines with a number claim their places first: with b.png at 0, a.png gets 1 and c.png 2. When
// two lines claim 0, the later one keeps it and the earlier one gets -1.
TEST(ResourceList, LinesWithoutANumberTakeTheLowestFreeOnes) {
    const struct {
        Array<std::string> lines;
        Array<std::string> items;
        std::vector<int> numbers;
    } CASES[] = {
        {{}, {}, {}},
        {{"0\ttitle.png", "logo.png,bin", "5\tbg.png,565"},
         {"title.png", "logo.png,bin", "", "", "", "bg.png,565"},
         {0, 1, 5}},
        {{"3\ta.png", "b.png"}, {"b.png", "", "", "a.png"}, {3, 0}},
        {{"0\tx.png", "0\ty.png", ""}, {"y.png", "", ""}, {-1, 0, 1}},
        {{"a.png", "0\tb.png", "c.png"}, {"b.png", "a.png", "c.png"}, {1, 0, 2}},
    };
    for (const auto& [lines, items, numbers] : CASES) {
        const ResourceList list(lines);
        EXPECT_EQ(list.items, items);
        EXPECT_EQ(list.numbers, numbers);
    }
    // Text that isn't a number and a number that is far too high, though it fits an int, fail
    // alike.
    EXPECT_THROW(ResourceList({"one\ta.png"}), FormatException);
    EXPECT_THROW(ResourceList({"2000000000\ta.png"}), FormatException);
}

}  // namespace
}  // namespace sorel

/*
 * Checks sorting, searching and reshaping of arrays, and the bit helpers. Sort must keep equal
 * elements in order; QuickSort need not, but must give the same result each time. Both can hand
 * the exchange to the caller, who may then move other data along.
 */
#include "base/util/ArrayUtil.h"

#include <gtest/gtest.h>

#include "base/java/Vector.h"
#include "base/math/BitUtil.h"

namespace sorel {
namespace {

using Pairs = std::vector<std::pair<int, char>>;
// The sign gives the order, as in a three-way comparison; letters are ignored, so they show how
// equal numbers were moved.
int64_t ByNumber(const std::pair<int, char>& a, const std::pair<int, char>& b) { return a.first - b.first; }

TEST(ArrayUtil, SortKeepsTheOrderOfEqualElements) {
    Pairs pairs = {{2, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}};
    ArrayUtil::Sort(pairs, ByNumber);
    EXPECT_EQ(pairs, (Pairs{{1, 'b'}, {1, 'd'}, {2, 'a'}, {2, 'c'}}));
    // An end of -1 means up to the last element, so just the last two are sorted, by falling
    // letter.
    ArrayUtil::Sort(pairs, 2, -1, [](const auto& a, const auto& b) { return b.second - a.second; });
    EXPECT_EQ(pairs, (Pairs{{1, 'b'}, {1, 'd'}, {2, 'c'}, {2, 'a'}}));

    // The caller's exchange is the only one.
    Array<int> numbers{3, 1, 2};
    std::string changes;
    // 3 1 2 becomes 1 3 2 and then 1 2 3, each time by swapping neighbours. If Sort swapped as
    // well, it would undo the callback's work.
    ArrayUtil::Sort(numbers, ArrayUtil::NaturalOrder(), [&](int x, int y) {
        changes += std::to_string(x) + std::to_string(y) + " ";
        ArrayUtil::Change(numbers, x, y);
    });
    EXPECT_EQ(numbers, (Array<int>{1, 2, 3}));
    EXPECT_EQ(changes, "01 12 ");
}

TEST(ArrayUtil, QuickSortGivesTheSameOrderEveryTime) {
    Pairs pairs = {{5, 'a'}, {3, 'b'}, {5, 'c'}, {1, 'd'}, {3, 'e'}, {5, 'f'}, {1, 'g'}};
    ArrayUtil::QuickSort(pairs, ByNumber);
    // The order within equal numbers is part of the expectation, so a different pivot rule fails
    // here.
    EXPECT_EQ(pairs, (Pairs{{1, 'g'}, {1, 'd'}, {3, 'e'}, {3, 'b'}, {5, 'c'}, {5, 'f'}, {5, 'a'}}));

    int changes = 0;
    Array<int> equal{4, 4, 4};
    ArrayUtil::QuickSort(equal, ArrayUtil::NaturalOrder(), [&](int, int) { changes++; });
    EXPECT_EQ(changes, 0);

    // Runs in both directions, and one sort inside another.
    Vector<int> numbers;
    // Rises from 0 to 999, then falls from 2000 to 1001. No number occurs twice, which allows the
    // strict comparison below.
    for (int i = 0; i < 2000; i++) numbers.AddElement(i < 1000 ? i : 3000 - i);
    ArrayUtil::QuickSort(numbers);
    for (int i = 1; i < numbers.Size(); i++) ASSERT_LT(numbers[i - 1], numbers[i]);
    Array<int> outer{3, 1, 2};
    // The comparison itself sorts, so QuickSort must not keep working data that a nested call
    // would overwrite. inner[0] is the smaller of the two.
    ArrayUtil::QuickSort(outer, [](int a, int b) {
        Array<int> inner{b, a};
        ArrayUtil::QuickSort(inner);
        return a == b ? 0 : inner[0] == a ? -1 : 1;
    });
    EXPECT_EQ(outer, (Array<int>{1, 2, 3}));
}

TEST(ArrayUtil, SearchesAndScans) {
    const Array<int> numbers{1, 5, 5};
    EXPECT_EQ(ArrayUtil::Search(numbers, 5), 1);
    EXPECT_EQ(ArrayUtil::Search(numbers, 5, 2, -1), 2);
    EXPECT_EQ(ArrayUtil::Search(numbers, 1, 1, 2), -1);
    // The predicate finds the first element greater than 4.
    EXPECT_EQ(ArrayUtil::Search(numbers, 4, [](int element, int key) { return element > key; }), 1);
    EXPECT_EQ(ArrayUtil::GetHighIndices(numbers), (Array<int>{1, 2}));
    EXPECT_EQ(ArrayUtil::GetHighIndex({}), -1);

    // These return new arrays: numbers is const and serves all three calls. Expand fills up with
    // 0.
    EXPECT_EQ(ArrayUtil::Insert(numbers, 1, 9), (Array<int>{1, 9, 5, 5}));
    EXPECT_EQ(ArrayUtil::Remove(numbers, 0), (Array<int>{5, 5}));
    EXPECT_EQ(ArrayUtil::Expand(numbers, 4), (Array<int>{1, 5, 5, 0}));

    // The callback tells which cells are empty. Only (2, 1) is not, so the area is that one cell;
    // if nothing remains, the position is -1.
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int xi, int yi) { return xi != 2 || yi != 1; }), Rect(2, 1, 1, 1));
    EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int, int) { return true; }), Rect(-1, -1, 1, 1));
}

TEST(BitUtil, HalvesOfANumber) {
    // Check wants one common bit, CheckAll every bit of the mask. 1010 and 0110 share one of two,
    // and an empty mask is always met.
    static_assert(BitUtil::Check(0b1010, 0b0110) && !BitUtil::CheckAll(0b1010, 0b0110) && BitUtil::CheckAll(1, 0));
    static_assert(BitUtil::On(uint8_t{0xF0}, 0x0F) == 255 && BitUtil::On(int8_t{-16}, 0x0F) == -1);
    // The halves are put side by side and read as a signed number of twice the width: 0x8001 is
    // -32767, and 0xFFFF0005 is -65536 + 5.
    static_assert(BitUtil::Join(uint8_t{0x80}, uint8_t{1}) == -32767);
    static_assert(BitUtil::Join(int16_t{-1}, int16_t{5}) == -65531);
    static_assert(BitUtil::Join(-1, -5) == -5);
    const auto [high, low] = BitUtil::Split(-65531);
    EXPECT_EQ(high, -1);
    EXPECT_EQ(low, 5);
}

}  // namespace
}  // namespace sorel

/*
 * Pins the values of the easing, curve and slowing functions frame by frame, and the routes of the
 * path finder cell by cell. The curves work in whole numbers, so the tables record the rounding
 * too, and a formula that is equal on paper may still fail. Route turns a path into text, which
 * lets a case compare order, direction and length at once.
 */
#include "base/math/Graph.h"

#include <gtest/gtest.h>

#include "base/math/Dir.h"
#include "base/math/PassFinder.h"

namespace sorel::varnu::graph {
namespace {

std::vector<int> Eased(int v0, int v1, int length, int edging) {
    std::vector<int> values;
    // The frames run from one before the start to one after the end, so the doubled first and last
    // values show that time is clamped.
    for (int frame = -1; frame <= length + 1; frame++) values.push_back(Graph::Easing(v0, v1, length, frame, edging));
    return values;
}

TEST(Graph, EasingKeepsEveryPixel) {
    using V = std::vector<int>;
    EXPECT_EQ(Eased(0, 100, 10, 0), (V{0, 0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 100}));
    // Positive edging starts fast and negative edging starts slowly. The two are not exact mirrors
    // in whole numbers: 97 is 3 from the end, while the slow start gives 2.
    EXPECT_EQ(Eased(0, 100, 10, 80), (V{0, 0, 17, 34, 50, 64, 75, 84, 90, 94, 97, 100, 100}));
    EXPECT_EQ(Eased(0, 100, 10, -80), (V{0, 0, 2, 5, 9, 15, 24, 35, 49, 65, 82, 100, 100}));
    EXPECT_EQ(Eased(300, -20, 12, 100), (V{300, 300, 246, 195, 147, 105, 68, 38, 14, -1, -12, -17, -19, -20, -20}));
    // Strong edging would overshoot, so the value is held at the target from the third frame on.
    EXPECT_EQ(Eased(0, 240, 12, 400), (V{0, 0, 99, 192, 240, 240, 240, 240, 240, 240, 240, 240, 240, 240, 240}));

    // A quarter of the way is 2500000000, more than an int can hold, so the 64-bit form must not
    // narrow on its way.
    EXPECT_EQ(Graph::Easing(int64_t{0}, int64_t{10000000000}, int64_t{4}, int64_t{1}, 0), 2500000000);
    EXPECT_EQ(Graph::Easing(1.0f, 0.0f, 8.0f, 2.0f, 0.0f), 0.75f);
}

TEST(Graph, BezierRunsFromTheFirstPointToTheLast) {
    const std::array<int, 2> points[] = {{-30, 10},  {2, -35},   {33, -65}, {63, -82}, {92, -83},
                                         {120, -70}, {148, -43}, {174, -1}, {200, 55}};
    // The parameter runs from 0 to 4096, and (100, -200) pulls the curve without lying on it.
    // Halfway, x is (-30 + 2 * 100 + 200) / 4 = 92.5 and y is -83.75; both are cut towards zero,
    // to 92 and -83.
    for (int i = 0; i <= 8; i++) EXPECT_EQ(Graph::Bezier(-30, 10, 100, -200, 200, 55, i * 512), points[i]) << i;
    EXPECT_EQ(Graph::BezierF(0, 0, 100, 200, 200, 0, 1024), (std::array{50.0f, 75.0f}));
}

TEST(Graph, LerpSlowsDown) {
    // The steps shrink from 18 to 0, and the last frame stands at 98, not 100. A length of 0 gives
    // the start value.
    const int values[] = {0, 18, 34, 49, 61, 72, 81, 89, 94, 98, 98};
    for (int frame = 0; frame <= 10; frame++) EXPECT_EQ(Graph::Lerp(0, 100, 10, frame), values[frame]) << frame;
    EXPECT_EQ(Graph::Lerp(7, 100, 0, 5), 7);
}

std::string Route(const Array<Location>& cells) {
    std::string route;
    // Each cell becomes two digits, x before y, which is unambiguous only for coordinates below
    // 10.
    for (const Location& cell : cells) route += std::to_string(cell.Xi) + std::to_string(cell.Yi) + " ";
    return route;
}

TEST(PassFinder, TakesTheCheapestRoute) {
    PassFinder finder;
    EXPECT_THROW(finder.Search(Location(0, 0), Location(1, 1)), InvalidOperationException);

    finder.Init(Array<Array<int>>(5, Array<int>(5, 1)));
    int cost = 0;
    EXPECT_EQ(Route(finder.Search(Location(0, 0), Location(2, 0), -1, &cost)), "00 10 20 ");
    // A step onto a cell of cost 1 adds 10, and the start cell is free.
    EXPECT_EQ(cost, 20);
    // Both routes are equally long. Without a direction the path goes along y first; a start
    // direction of RIGHT turns the choice to x.
    EXPECT_EQ(Route(finder.Search(Location(0, 0), Location(2, 2))), "00 01 02 12 22 ");
    EXPECT_EQ(Route(finder.Search(Location(0, 0), Location(2, 2), Dir::RIGHT)), "00 10 20 21 22 ");
    // With a rectangle as goal, the path ends at the first of its cells it reaches.
    EXPECT_EQ(Route(finder.Search(Location(0, 0), Rect(3, 0, 2, 2))), "00 10 20 30 ");
    EXPECT_EQ(Route(finder.Search(Location(4, 4), Location(4, 4))), "44 ");

    // Rows are y and columns are x, and -1 is a wall. The way through the centre would cost 1 + 9
    // + 1 + 1 = 12, so the longer way round with six cells of cost 1 wins.
    finder.Init({{1, -1, 1}, {1, 9, 1}, {1, 1, 1}});
    EXPECT_EQ(Route(finder.Search(Location(0, 0), Location(2, 0), -1, &cost)), "00 01 02 12 22 21 20 ");
    finder.Init({{1, -1, 1}, {1, -1, 1}});
    // No route is an empty result with cost -1, while a goal outside the grid throws.
    EXPECT_TRUE(finder.Search(Location(0, 0), Location(2, 0), -1, &cost).empty());
    EXPECT_EQ(cost, -1);
    EXPECT_THROW(finder.Search(Location(0, 0), Location(3, 0)), IndexOutOfRangeException);
}

}  // namespace
}  // namespace sorel::varnu::graph

/*
 * Checks the small geometry and colour values: their empty state, arithmetic, edges, texts and
 * channels, and the direction from one cell to another. Each value carries a flag that marks it as
 * empty, apart from its coordinates. Comparison looks at that flag first, and operators and
 * conversions differ in whether they pass it on.
 */
#include "base/value/ValueType.h"

#include <gtest/gtest.h>

#include "base/math/Dir.h"
#include "base/value/Color.h"
#include "base/value/Cylinder.h"
#include "base/value/Padding.h"
#include "base/value/Rect.h"
#include "core/Exception.h"

namespace sorel {
namespace {

TEST(ValueType, EmptyValues) {
    // Two empty values are equal whatever their coordinates, and an empty one differs from a plain
    // zero.
    EXPECT_EQ(Point::Null, Point(5, 6, 7, true));
    EXPECT_NE(Point::Null, Point(0, 0, 0));
    EXPECT_EQ(Point::Null, nullptr);
    EXPECT_NE(Point(0, 0, 0), nullptr);
    EXPECT_EQ(Circle::Null, Circle(1, 2, 3, 4, true));
    EXPECT_EQ(Circle(Point::Null, 5), Circle(0, 0, 0, 5)) << "only the outer flag counts";
    EXPECT_FALSE(Rect::Null.Contains(0, 0));

    // Set changes the numbers but leaves the flag, so an empty circle stays empty after it.
    Circle moved = Circle::Null;
    moved.Set(1, 1, 1, 1);
    EXPECT_TRUE(moved.IsEmpty());
    EXPECT_EQ(moved.Radius, 1);

    // Which operators carry the flag on.
    Point counted = Point::Null;
    EXPECT_TRUE((++counted).IsEmpty());
    EXPECT_EQ(counted.X, 1);
    // Binary operators and negation build a new value without the flag, so Null counts as zeros
    // here.
    EXPECT_EQ(Point::Null + Point(1, 2, 3), Point(1, 2, 3));
    EXPECT_EQ(Point::Null * 2, Point(0, 0, 0));
    EXPECT_EQ(-Location::Null, Location(0, 0, 0));
    EXPECT_EQ(Rect::Null * 2, Rect(0, 0, 0, 0));
    EXPECT_EQ(Padding::Null.Size(), Size(0, 0));
    EXPECT_EQ(PointF(Point::Null), nullptr);
    EXPECT_EQ(Location(Point::Null), nullptr);
    // Most conversions below and above keep the flag, but going from PointF to Point drops it.
    EXPECT_EQ(Point(PointF::Null), Point(0, 0, 0));
    EXPECT_EQ(Rect(RectF::Null), nullptr);
    EXPECT_EQ(Cylinder(CylinderF::Null), nullptr);
}

TEST(ValueType, Arithmetic) {
    EXPECT_EQ(Point(7, 8, 9) / 0, Point(0, 0, 0));
    // Each component is divided by itself and cut toward zero: 7 / 2 is 3 and -8 / 3 is -2. A zero
    // divisor gives 0 instead of a crash.
    EXPECT_EQ(Point(7, -8, 9) / Point(2, 3, 0), Point(3, -2, 0));
    EXPECT_EQ(PointF(1, 2, 3) * 0.5f - Point(1, 1, 1), PointF(-0.5f, 0, 0.5f));
    EXPECT_EQ(Rect(2, 4, 6, 8) / 0, Rect(0, 0, 0, 0));
    EXPECT_EQ(Rect(3, 3, 3, 3) / 2.0f, RectF(1.5f, 1.5f, 1.5f, 1.5f));
    EXPECT_EQ(Rect(RectF(-1.7f, 2.9f, 3.5f, -0.5f)), Rect(-1, 2, 3, 0));

    // Only X and Y count for the length, here 5, and H passes through unchanged.
    EXPECT_EQ(Point(3, 4, 9).Normalize(), PointF(0.6f, 0.8f, 9));
    EXPECT_EQ(Point(0, 0, 5).Normalize(), PointF(0, 0, 5));
    PointF stretched(3, 4, 2);
    // The X and Y direction (0.6, 0.8) and the untouched H of 2 are all multiplied by 10, which is
    // why H becomes 20.
    stretched.SetLength(10);
    EXPECT_EQ(stretched, PointF(6, 8, 20));
    EXPECT_EQ(PointF(1.25f, 0.5f, 0).GetHashCode(), 17);
}

TEST(ValueType, RectanglesEndBeforeTheirEdge) {
    Rect rect(10, 20, 30, 40);
    EXPECT_EQ(rect.Center(), Point(25, 40, 0));
    EXPECT_TRUE(rect.Contains(10, 20) && rect.Contains(39, 59));
    EXPECT_FALSE(rect.Contains(40, 20) || rect.Contains(10, 60));
    // The left edge stays and the width becomes 5 - 10 = -5; nothing stops it from turning
    // negative.
    rect.SetRight(5);
    EXPECT_EQ(rect, Rect(10, 20, -5, 40));
    EXPECT_EQ(Rect(0, 0, -5, -5).Center(), Point(-2, -2, 0));
}

TEST(ValueType, Texts) {
    EXPECT_EQ(Point(-1, 0, 3).ToString(), "( X:-1 Y:0 H:3 )");
    EXPECT_EQ(Location(1, -2, 0).ToString(), "( Xi:1 Yi:-2 Hi:0 )");
    EXPECT_EQ(SizeF(1.5f, 2).ToString(), "( Width:1.5 Height:2 )");
    EXPECT_EQ(Rect(1, 2, 3, 4).ToString(), "( X:1 Y:2 Width:3 Height:4 )");
    EXPECT_EQ(Padding(1, 2, 3, 4).ToString(), "( Left:1 Top:2 Right:3 Bottom:4 )");
    EXPECT_EQ(Circle(1, 2, 3, 4).ToString(), "( X:1 Y:2 H:3 Radius:4 )");
    // The constructor takes the radius before the height, but the text names the height first.
    EXPECT_EQ(Cylinder(1, 2, 3, 4, 5).ToString(), "( X:1 Y:2 H:3 Height:5 Radius:4 )");
    EXPECT_EQ(Rect::Null.ToString(), "null");
    EXPECT_EQ(Color(0x80FF0001).ToString(), "ARGB(128,255,0,1)");
}

TEST(ValueType, ColorsHoldTheirChannels) {
    // The constructor clamps each channel to 0..255, so 300 becomes 255 and -5 becomes 0.
    EXPECT_EQ(Color(300, -5, 128), Color(0xFFFF0080));
    EXPECT_EQ(Color(1, 2, 3, 400), Color(0xFF010203));
    Color color(0xFF123456);
    // A setter keeps the low eight bits instead of clamping, so 256 becomes 0.
    color.SetR(256);
    EXPECT_EQ(color, Color(0xFF003456));
    EXPECT_EQ(Color(-1).A(), 255);
}

TEST(ValueType, DirectionsBetweenCells) {
    EXPECT_EQ(Dir::GetDirect(5, 5, 9, 5, false), Dir::RIGHT);
    // The last argument asks for neighbouring cells only, and these are four apart.
    EXPECT_EQ(Dir::GetDirect(5, 5, 9, 5, true), -1);
    EXPECT_EQ(Dir::GetDirect(5, 5, 5, 4, true), Dir::UP);
    EXPECT_EQ(Dir::GetDirect(5, 5, 6, 6, false), -1);
    EXPECT_EQ(Dir::GetDirect(5, 5, 5, 5, false), -1);
    EXPECT_EQ(Dir::GetIsometricOffset(Dir::DOWN), Point(-2, 1, 0));
    EXPECT_THROW(Dir::GetCellOffset(Dir::END), IndexOutOfRangeException);
}

}  // namespace
}  // namespace sorel

/*
 * Checks the degree-based math helpers, the transform matrix, hit tests, line cells, angles,
 * circles and whole roots against small figures that can be worked out by hand. The tests share
 * nothing but the two constants below. Many results are compared exactly, floats included, so a
 * change in rounding or in the order of operations can fail a test while the geometry still holds.
 * Most cases sit on a border: an edge, a corner, a zero vector or the end of a range.
 */
#include <gtest/gtest.h>

#include "base/math/FastMath.h"
#include "base/math/VarnuMath.h"
#include "base/value/Transform.h"

namespace sorel {
namespace {

constexpr float NAN_F = std::numeric_limits<float>::quiet_NaN();
constexpr float INF = std::numeric_limits<float>::infinity();

TEST(FastMath, Degrees) {
    EXPECT_EQ(FastMath::Sin(90), 1);
    EXPECT_EQ(FastMath::Cos(180), -1);
    // An infinite angle yields 0 instead of NaN, whereas Asin throws on a bad argument.
    EXPECT_EQ(FastMath::Tan(INF), 0);
    EXPECT_EQ(FastMath::Atan2(1, 1), 45);
    EXPECT_EQ(FastMath::Atan2(1, -1), 135);
    EXPECT_EQ(FastMath::Atan2(-1, 0), 180);
    EXPECT_THROW(FastMath::Asin(NAN_F), ArgumentException);
    try {
        FastMath::Asin(2);
        // FAIL records the failure and returns, so a missing exception cannot slip past the catch
        // below.
        FAIL();
    } catch (const ArgumentException& e) {
        EXPECT_EQ(e.Message(), "asin OutOfRange:2 / [-1, 1]");
    }

    // The inner format has 4096 steps to the unit: 1.5 * 4096 = 6144. 524288 * 4096 is 2^31, one
    // more than an int holds, and is held at the maximum; 600000 is too far out and throws.
    EXPECT_EQ(FastMath::FloatToInnerInt(1.5f), 6144);
    EXPECT_EQ(FastMath::FloatToInnerInt(-0.0001f), 0);
    EXPECT_EQ(FastMath::FloatToInnerInt(524288), 2147483647);
    EXPECT_THROW(FastMath::FloatToInnerInt(600000), ArgumentException);
    EXPECT_EQ(FastMath::InnerIntToFloat(6144), 1.5f);
}

TEST(Transform, TheLastOneGivenActsFirst) {
    varnu::m3d4::util3d::Transform t;
    const auto map = [&t](const Vector3D& v) {
        Vector3D mapped;
        t.TransVector(v, mapped);
        return mapped;
    };
    // The point is scaled first, to (2, 2, 2), and then moved to (3, 4, 5). The other way round it
    // would be (4, 6, 8).
    t.Translate(1, 2, 3);
    t.Scale(2, 2, 2);
    EXPECT_EQ(map({1, 1, 1}), Vector3D(3, 4, 5));
    EXPECT_THROW(t.Scale(1, INF, 1), ArgumentException);

    t.SetIdentity();
    // The axis has length 2, yet the turned point keeps length 1, so the axis must be normalized.
    // An axis of length 0 has no direction and throws.
    t.Rotate(0, 0, 2, 90);
    EXPECT_NEAR(map({1, 0, 0}).x_, 0, 1e-6);
    EXPECT_EQ(map({1, 0, 0}).y_, 1);
    EXPECT_THROW(t.Rotate(0, 0, 0, 90), ArgumentException);

    // LookAt writes to its third argument: the vector comes back with length 1, so it has to be a
    // variable.
    Vector3D up(0, 5, 0);
    t.LookAt({0, 0, -10}, {0, 0, 0}, up);
    EXPECT_EQ(up, Vector3D(0, 1, 0));
    EXPECT_EQ(map({0, 0, 0}), Vector3D(0, 0, 10)) << "ten units ahead";
}

TEST(VarnuMath, PointsInFigures) {
    // A point on the border of a rectangle is outside: 10 is the left edge and 15 = 10 + 5 the
    // right one. Two rectangles that merely touch do hit, as the corner case below shows.
    EXPECT_FALSE(VarnuMath::CheckHitPointRect(10, 10, 10, 10, 5, 5));
    EXPECT_TRUE(VarnuMath::CheckHitPointRect(11, 11, 10, 10, 5, 5));
    EXPECT_FALSE(VarnuMath::CheckHitPointRect(15, 12, 10, 10, 5, 5));
    EXPECT_TRUE(VarnuMath::CheckHitRect(0, 0, 10, 10, 10, 10, 5, 5)) << "touching corners";
    EXPECT_FALSE(VarnuMath::CheckHitRect(RectF(0, 0, 10, 10), RectF(10.5f, 0, 5, 5)));
    // The radius is the fourth value of CircleF. The point lies exactly on the rim, sqrt(9 + 16) =
    // 5, and counts as a hit.
    EXPECT_TRUE(VarnuMath::CheckHitPointCircle(PointF(3, 4), CircleF(0, 0, 0, 5)));

    // Seen from above, on x and z, the long edge is x + z = 4. (2, 2) lies on it and hits, 2.1 + 2
    // = 4.1 is past it; the y values play no part.
    const Vector3D a(0, 9, 0), b(4, -9, 0), c(0, 0, 4);
    EXPECT_TRUE(VarnuMath::CheckHitPointTriangle(Vector3D(2, 50, 2), a, b, c)) << "on the edge, whatever its height";
    EXPECT_FALSE(VarnuMath::CheckHitPointTriangle(Vector3D(2.1f, 0, 2), a, b, c));
    const PointF square[] = {{0, 0}, {4, 0}, {4, 4}, {0, 4}};
    EXPECT_TRUE(VarnuMath::IsContainPoint(square, 1, 3));
    EXPECT_FALSE(VarnuMath::IsContainPoint(square, 5, 3));
}

TEST(VarnuMath, CrossingLines) {
    std::array<float, 2> cross{};
    EXPECT_TRUE(VarnuMath::CheckHitLine(0.f, 0.f, 10.f, 10.f, 0.f, 10.f, 10.f, 0.f, &cross));
    EXPECT_EQ(cross, (std::array{5.0f, 5.0f}));
    EXPECT_FALSE(VarnuMath::CheckHitLine(0, 0, 10, 0, 0, 1, 10, 1)) << "parallel";
    EXPECT_TRUE(VarnuMath::CheckHitLine(0, 0, 10, 0, 10, 0, 10, 5)) << "ends meet";
    EXPECT_FALSE(VarnuMath::CheckHitLine(0, 0, 9, 0, 10, 0, 10, 5));

    // The circle spans x from 5 to 7, so the path of length 10 enters it at 5, and DeltaTime is
    // the covered share, 5 / 10. A path that starts inside has no entry and gives no hit.
    const Hit hit = VarnuMath::CheckHitLineCircle(PointF(0, 0), PointF(10, 0), CircleF(6, 0, 0, 1));
    EXPECT_TRUE(hit);
    EXPECT_EQ(hit.CrossPoint, PointF(5, 0));
    EXPECT_EQ(hit.DeltaTime, 0.5f);
    EXPECT_FALSE(VarnuMath::CheckHitLineCircle(PointF(6, 0), PointF(10, 0), CircleF(6, 0, 0, 1))) << "from inside";
    EXPECT_TRUE(VarnuMath::CheckHitLineRect(PointF(-5, 5), PointF(15, 5), 0, 0, 10, 10)) << "right through";
    // At x = 0 the path has climbed to 5 + 5 * 1.05 = 10.25, just past the corner at (0, 10).
    EXPECT_FALSE(VarnuMath::CheckHitLineRect(PointF(-5, 5), PointF(5, 15.5f), 0, 0, 10, 10));

    // The lines go on past the given points: y = x and y = 4 - x meet at (2, 2), though both pairs
    // stop at x = 1.
    EXPECT_EQ(VarnuMath::GetCrossLine(PointF(0, 0), PointF(1, 1), PointF(0, 4), PointF(1, 3)), PointF(2, 2));
    // Halfway along, the line stands at (5, 0, 10), where its x equals that of the third point.
    EXPECT_EQ(VarnuMath::GetCrossPlane(PointF(0, 0, 0), PointF(10, 0, 20), PointF(5, 7, 0)).CrossPoint,
              PointF(5, 0, 10));
    EXPECT_FALSE(VarnuMath::GetCrossPlane(Vector3D(1, 0, 1), Vector3D(1, 5, 1), Vector3D()));
    EXPECT_EQ(VarnuMath::GetLineSide(3, 3, 0, 0, 10, 10), 0);
    // Mirrored points must get opposite signs; which side is the positive one is left open.
    EXPECT_EQ(VarnuMath::GetLineSide(3, 4, 0, 0, 10, 10), -VarnuMath::GetLineSide(4, 3, 0, 0, 10, 10));
    EXPECT_FALSE(Hit());
    EXPECT_TRUE(Hit(true));
}

TEST(VarnuMath, CellsOfALine) {
    const auto cells = [](int x, int y) {
        std::string text;
        bool isXInc = false;
        // There is one cell for each step of the longer axis, plus the start. The flag is set
        // during the call and tells which axis that is; a tie, even a line of no length, counts as
        // x.
        for (const Point& p : VarnuMath::GetLine(0, 0, x, y, &isXInc)) {
            text += std::to_string(p.X) + "," + std::to_string(p.Y) + " ";
        }
        return text + (isXInc ? "x" : "y");
    };
    EXPECT_EQ(cells(3, 1), "0,0 1,0 2,1 3,1 x");
    EXPECT_EQ(cells(1, 3), "0,0 0,1 1,2 1,3 y");
    EXPECT_EQ(cells(-2, -2), "0,0 -1,-1 -2,-2 x");
    EXPECT_EQ(cells(0, 0), "0,0 x");
}

TEST(VarnuMath, Angles) {
    // Angles start at +z and grow towards +x, from 0 up to below 360. The zero vector gives 0
    // here, but NaN in the form below that takes two vectors.
    const struct {
        float x, z, angle;
    } cases[] = {{1, 0, 90}, {0, 1, 0}, {0, -1, 180}, {-1, 0, 270}, {0, 0, 0}, {-1, 1, 315}, {1, -1, 135}};
    for (const auto& c : cases) EXPECT_FLOAT_EQ(VarnuMath::VecToAngle(c.x, c.z), c.angle) << c.x << " " << c.z;
    // The angle runs from the first vector to the second, so swapping them goes round the other
    // way: 90 and 270 fill the circle.
    EXPECT_FLOAT_EQ(VarnuMath::VecToAngle(0, 5, 3, 0) + VarnuMath::VecToAngle(3, 0, 0, 5), 360);
    EXPECT_TRUE(std::isnan(VarnuMath::VecToAngle(0, 0, 1, 0)));
    EXPECT_EQ(VarnuMath::GetDifferenceAngle(350, 10), 20);
    EXPECT_EQ(VarnuMath::GetDifferenceAngle(10, 350), 20);
    // The numbers fit the throw formula sin(2a) = distance * gravity / speed^2: 100 / 100 gives 45
    // degrees, while 110 / 100 is out of reach and gives NaN.
    EXPECT_FLOAT_EQ(VarnuMath::GetArrivalAngle(10, 10, 10), 45);
    EXPECT_TRUE(std::isnan(VarnuMath::GetArrivalAngle(10, 10, 11)));
}

TEST(VarnuMath, CirclesOfATriangle) {
    using Circle3 = std::array<float, 3>;
    // Results are x, y and radius. In this 3-4-5 triangle the inner radius is (3 + 4 - 5) / 2 = 1,
    // and the outer centre is the middle of the long side.
    EXPECT_EQ(VarnuMath::GetInscribedCircle(0, 0, 4, 0, 0, 3), (Circle3{1, 1, 1}));
    EXPECT_EQ(VarnuMath::GetCircumscribedCircle(0, 0, 4, 0, 0, 3), (Circle3{2, 1.5f, 2.5f}));
    // The radius is area / (half perimeter - side). By default the side of length 4 is touched, 6
    // / (6 - 4) = 3; index 1 takes the side of length 5, 6 / (6 - 5) = 6.
    EXPECT_EQ(VarnuMath::GetEscribedCircle(0, 0, 4, 0, 0, 3), (Circle3{3, -3, 3}));
    EXPECT_EQ(VarnuMath::GetEscribedCircle(0, 0, 4, 0, 0, 3, 1), (Circle3{6, 6, 6}));
}

TEST(VarnuMath, WholeRoots) {
    // Roots go to the nearest whole number: 2 gives 1, 3 gives 2, 99 gives 10. The last case stays
    // at 3037000499, because the square of the next number no longer fits into int64_t.
    const std::pair<int64_t, int64_t> cases[] = {{0, 0},
                                                 {1, 1},
                                                 {2, 1},
                                                 {3, 2},
                                                 {5, 2},
                                                 {8, 3},
                                                 {15, 4},
                                                 {99, 10},
                                                 {10000, 100},
                                                 {123456789, 11111},
                                                 {1LL << 62, 1LL << 31},
                                                 {std::numeric_limits<int64_t>::max(), 3037000499}};
    for (const auto& [square, root] : cases) EXPECT_EQ(VarnuMath::Sqrt(square), root) << square;
    EXPECT_EQ(VarnuMath::Pow(2, 10), 1024);
    // A negative exponent gives the same result as exponent 0.
    EXPECT_EQ(VarnuMath::Pow(5, -3), 1);
}

}  // namespace
}  // namespace sorel

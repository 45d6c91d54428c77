/*
 * Finds the area of a triangle and its inscribed, circumscribed and escribed circles. Each center
 * is an average of the corners, weighted by the side lengths from Sides, and each radius comes
 * from GetTriangleArea. Corners on one line have no area, and the circumscribed circle then
 * divides by zero.
 */
#include "base/java/JMath.h"
#include "base/math/FastMath.h"
#include "base/math/VarnuMath.h"

namespace sorel::varnu::math {
namespace {

// The sides, each named after the corner it faces.
struct Sides {
    // The functions below unpack these by position, so their order has to stay a, b, c.
    float a, b, c;
    Sides(float ax, float ay, float bx, float by, float cx, float cy)
        : a(VarnuMath::GetDistance(bx, by, cx, cy)),
          b(VarnuMath::GetDistance(cx, cy, ax, ay)),
          c(VarnuMath::GetDistance(ax, ay, bx, by)) {}
};

}  // namespace

float VarnuMath::GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy) {
    // Half the cross product of two sides; its sign depends on the order of the corners, so it is
    // dropped.
    return JMath::Abs((bx - ax) * (cy - ay) - (by - ay) * (cx - ax)) * 0.5f;
}

std::array<float, 3> VarnuMath::GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    const auto [a, b, c] = Sides(ax, ay, bx, by, cx, cy);
    const float s = a + b + c;
    // For (0,0), (4,0), (0,3) the sides are 5, 3, 4 and s is 12, which gives the center (1, 1) and
    // the radius 6 / 6 = 1.
    return {(a * ax + b * bx + c * cx) / s, (a * ay + b * by + c * cy) / s,
            GetTriangleArea(ax, ay, bx, by, cx, cy) / (s * 0.5f)};
}

std::array<float, 3> VarnuMath::GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    const auto [a, b, c] = Sides(ax, ay, bx, by, cx, cy);
    const float a2 = a * a, b2 = b * b, c2 = c * c;
    const float wa = a2 * (b2 + c2 - a2), wb = b2 * (c2 + a2 - b2), wc = c2 * (a2 + b2 - c2);
    // The three weights add up to 16 * area * area, so that serves as the divisor. For (0,0),
    // (4,0), (0,3) they are 0, 288 and 288, the sum is 576, and the circle is (2, 1.5) with radius
    // 2.5.
    const float area = GetTriangleArea(ax, ay, bx, by, cx, cy), weight = area * (area * 16);
    return {(wc * cx + (wa * ax + wb * bx)) / weight, (wc * cy + (wa * ay + wb * by)) / weight, a * b * c / (area * 4)};
}

std::array<float, 3> VarnuMath::GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                                  int side) {
    auto [a, b, c] = Sides(ax, ay, bx, by, cx, cy);
    // A negative weight pushes the center out across that side: with (0,0), (4,0), (0,3) and side
    // 0, s is 4 and the circle is (3, -3) with radius 3. A side other than 0, 1 or 2 gives the
    // inscribed circle.
    if (side == 0) c = -c;
    if (side == 1) a = -a;
    if (side == 2) b = -b;
    const float s = c + (a + b);
    return {(c * cx + (a * ax + b * bx)) / s, (c * cy + (a * ay + b * by)) / s,
            GetTriangleArea(ax, ay, bx, by, cx, cy) * 2 / (a + c + b)};
}

}  // namespace sorel::varnu::math

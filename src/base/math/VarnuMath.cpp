/*
 * Computes plane geometry, angles, throws, a screen projection, integer powers and roots, and
 * sorts, with no state kept between calls. Overloads funnel into one formula: the Vector3D forms
 * of GetCrossLine and GetCrossPlane pass on x and z and leave out the height. Where no answer
 * exists, GetCrossPlane gives an empty result, and GetArrivalAngle and the VecToAngle of two
 * vectors give NaN, so callers test before they use one. TransPoint, Sort and QSort change the
 * object that the caller passes in.
 */
#include "base/math/VarnuMath.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/math/FastMath.h"
#include "base/util/ArrayUtil.h"
#include "base/value/Transform.h"
#include "core/Numbers.h"

namespace sorel::varnu::math {
namespace {

// NaN is unequal even to itself, so a caller has to test for it with std::isnan, not with ==.
constexpr float NONE = std::numeric_limits<float>::quiet_NaN();

}  // namespace

void VarnuMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y,
                             float& cx, float& cy) {
    // Each line becomes a * x + b * y + c = 0, and Cramer's rule solves the pair. For (0,0)-(2,2)
    // and (0,2)-(2,0), parallel is 8 and both numerators are 8, which gives (1, 1).
    const float a1 = v2y - v1y, b1 = v1x - v2x, c1 = -a1 * v1x - b1 * v1y;
    const float a2 = v4y - v3y, b2 = v3x - v4x, c2 = -a2 * v3x - b2 * v3y;
    const float parallel = b1 * a2 - a1 * b2;
    cx = (c1 * b2 - b1 * c2) / parallel;
    cy = (a1 * c2 - c1 * a2) / parallel;
}
PointF VarnuMath::GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4) {
    PointF cross;
    GetCrossLine(v1.X, v1.Y, v2.X, v2.Y, v3.X, v3.Y, v4.X, v4.Y, cross.X, cross.Y);
    return cross;
}
Vector3D VarnuMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x,
                                 float v4y) {
    Vector3D cross;
    GetCrossLine(v1x, v1y, v2x, v2y, v3x, v3y, v4x, v4y, cross.x_, cross.z_);
    return cross;
}
Vector3D VarnuMath::GetCrossLine(const Vector3D& v1, const Vector3D& v2, const Vector3D& v3, const Vector3D& v4) {
    return GetCrossLine(v1.x_, v1.z_, v2.x_, v2.z_, v3.x_, v3.z_, v4.x_, v4.z_);
}

Hit VarnuMath::GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p) {
    const PointF d = a2 - a1;
    if (d.X == 0 && d.Y == 0) return false;
    // r isn't held between 0 and 1, so the foot may lie beyond either end: for (0,0)-(4,0) and p
    // (6,3) it is 24 / 16 = 1.5, the point (6, 0).
    const float r = d.Dot(p - a1) / d.Dot(d);
    return {a1 + d * r, 1};
}
std::optional<Vector3D> VarnuMath::GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p) {
    const Hit foot = GetCrossPlane(PointF(a1), PointF(a2), PointF(p));
    if (!foot) return std::nullopt;
    return Vector3D(foot.CrossPoint.X, 0, foot.CrossPoint.Y);
}

int VarnuMath::GetLineSide(float px, float py, float x1, float y1, float x2, float y2) {
    // Twice the signed area of the triangle of p and the line's two points, so swapping those two
    // flips the sign. From (0,0) to (1,0), a p of (0,1) gives 1.
    const float v = (py - y1) * x2 + ((y1 - y2) * px + (y2 - py) * x1);
    return v > 0 ? 1 : v < 0 ? -1 : 0;
}

Vector<Point> VarnuMath::GetLine(int x1, int y1, int x2, int y2, bool* isXInc) {
    int width = std::abs(x2 - x1), height = std::abs(y2 - y1);
    const bool flat = width >= height;
    if (isXInc != nullptr) *isXInc = flat;

    // Each step goes along the longer side, and across it when the error has grown enough.
    Point p(x1, y1);
    const int along = flat ? width : height, across = flat ? height : width;
    const int stepX = x2 < x1 ? -1 : 1, stepY = y2 < y1 ? -1 : 1;
    // Bresenham's error, doubled to stay in integers. From (0,0) to (4,2) it runs 0, -4, 0, -4, so
    // the cells are (0,0), (1,1), (2,1), (3,2), (4,2). Equal ends leave along at 0 and give a
    // single cell.
    int error = 2 * across - along;
    Vector<Point> points(along + 1);
    points.AddElement(p);
    for (int i = 0; i < along; i++) {
        const bool both = error >= 0;
        if (flat || both) p.X += stepX;
        if (!flat || both) p.Y += stepY;
        error += 2 * (both ? across - along : across);
        points.AddElement(p);
    }
    return points;
}

float VarnuMath::VecToAngle(float x, float z) {
    if (x == 0 && z <= 0) return z < 0 ? 180 : 0;
    const float angle = FastMath::Atan2(z, x);
    return x < 0 ? std::fmod(angle + 180, 360.0f) : angle;
}

float VarnuMath::VecToAngle(float v1x, float v1y, float v2x, float v2y) {
    const auto toUnit = [](float& x, float& y) {
        const float square = x * x + y * y;
        // A vector already of unit length, within the tolerance, skips the root. A zero vector
        // goes on to 0 / 0, and that NaN reaches the dot product and comes back as NONE.
        if (square > 0.9999f && square < 1.0001f) return;
        const float length = FastMath::Sqrt(square);
        x /= length, y /= length;
    };
    toUnit(v1x, v1y);
    toUnit(v2x, v2y);
    const float dot = v1y * v2y + v1x * v2x;
    if (std::isnan(dot)) return NONE;
    // Rounding and the tolerance above can push the dot product just past 1, where an arc cosine
    // has no value.
    const float angle = FastMath::Acos(std::clamp(dot, -1.0f, 1.0f));
    // The arc cosine covers only 0 to 180, so the sign of the cross product picks the half: from
    // (1,0), (0,1) gives 90 and (0,-1) gives 270.
    return v1y * v2x - v1x * v2y > 0 ? 360 - angle : angle;
}

float VarnuMath::GetDifferenceAngle(float angle1, float angle2) {
    const float difference = std::abs(angle2 - angle1);
    if (difference <= 180) return difference;
    // One whole turn is taken off, enough for angles up to 360 apart: 350 and 10 differ by 340,
    // and 10 against 350 - 360 = -10 leaves 20.
    return std::abs(angle2 - (angle2 < angle1 ? angle1 - 360 : angle1 + 360));
}

int VarnuMath::DotProduct(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy) {
    return (dx - cx) * (bx - ax) + (dy - cy) * (by - ay);
}
float VarnuMath::DotProduct(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy) {
    return (dx - cx) * (bx - ax) + (dy - cy) * (by - ay);
}
int VarnuMath::DotProduct(int ax, int ay, int bx, int by, int cx, int cy) {
    return DotProduct(ax, ay, bx, by, ax, ay, cx, cy);
}
float VarnuMath::DotProduct(float ax, float ay, float bx, float by, float cx, float cy) {
    return DotProduct(ax, ay, bx, by, ax, ay, cx, cy);
}
float VarnuMath::DotProduct(float v1x, float v1y, float v2x, float v2y) { return v1x * v2x + v1y * v2y; }

Vector3D VarnuMath::GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3) {
    Vector3D normal;
    normal.Cross(p2 - p1, p3 - p1);
    normal.Normalize();
    return normal;
}
std::array<float, 2> VarnuMath::GetNormalVector2D(float x1, float y1, float x2, float y2) {
    // The edge, turned by a quarter and scaled to length 1: (0,0) to (3,4) gives (0.8, -0.6).
    // Coinciding points give zeros instead of a division by zero.
    const float dx = x2 - x1, dy = y2 - y1, length = FastMath::Sqrt(dx * dx + dy * dy);
    if (length == 0) return {dy, -dx};
    return {dy / length, -dx / length};
}
PointF VarnuMath::GetNormalVector2D(const PointF& v1, const PointF& v2) {
    const auto [x, y] = GetNormalVector2D(v1.X, v1.Y, v2.X, v2.Y);
    return {x, y};
}

float VarnuMath::GetDistance(float x1, float y1, float x2, float y2) {
    return FastMath::Sqrt(GetDistanceSq(x1, y1, x2, y2));
}
float VarnuMath::GetDistanceSq(float x1, float y1, float x2, float y2) {
    return (x2 - x1) * (x2 - x1) + (y2 - y1) * (y2 - y1);
}

std::array<float, 3> VarnuMath::TransPoint(float x, float y, float z, m3d4::util3d::Transform& view, int viewAngle) {
    constexpr float HALF_SCREEN = 120;
    // The move stays in the caller's view, so a second point passed with the same view is placed
    // relative to the first.
    view.Translate(x, y, z);
    Vector3D p;
    view.TransVector(Vector3D(), p);
    // The distance at which half the view angle spans 120 pixels. At 90 degrees it is 120, so a
    // point at x 1 and depth 2 lands at 1 * 120 / 2 + 120 = 180. The halving is done in int, so 45
    // counts as 44.
    const float focus = 1 / FastMath::Tan(static_cast<float>(viewAngle / 2)) * HALF_SCREEN;
    return {p.x_ * focus / p.z_ + HALF_SCREEN, p.y_ * focus / p.z_ + HALF_SCREEN, p.z_};
}

float VarnuMath::GetArrivalAngle(float speed, float gravity, float distance) {
    // For a landing at the height of the start, sin(2 * angle) = q. Speed 10, gravity 10 and
    // distance 5 give q = 0.5 and 15 degrees, the flatter of the two throws that reach it. The
    // next two functions solve the same formula for distance and speed.
    const float q = gravity * distance / (speed * speed);
    return q > 1 ? NONE : FastMath::Asin(q) * 0.5f;
}
float VarnuMath::GetArrivalDistance(float speed, float gravity, float angle) {
    return FastMath::Cos(angle) * speed * (FastMath::Sin(angle) * speed) * 2 / gravity;
}
float VarnuMath::GetArrivalSpeed(float gravity, float angle, float distance) {
    return FastMath::Sqrt(distance / (FastMath::Sin(angle + angle) / gravity));
}

int VarnuMath::Pow(int x, int y) {
    int power = 1;
    for (int i = 0; i < y; i++) power *= x;
    return power;
}

int64_t VarnuMath::Sqrt(int64_t c) {
    // The steps below would divide zero by zero.
    if (c == 0) return 0;
    // The lowest n whose square reaches c, then ten steps that settle on the root or swing about it.
    int64_t n = c < 0 ? 1 : std::llround(std::sqrt(static_cast<double>(c)));
    const auto reaches = [c](int64_t root) {
        return c < 0 || static_cast<uint64_t>(root * root) >= static_cast<uint64_t>(c);
    };
    while (!reaches(n)) n++;
    while (n > 1 && reaches(n - 1)) n--;
    // The even count matters: for c = 3, n swings from 2 to 1 and back, and only an even number of
    // steps ends on 2.
    for (int step = 0; step < 10; step++) n = (n + Div(c, n)) / 2;
    return n;
}

float VarnuMath::Cbrt(float c) { return static_cast<float>(std::cbrt(static_cast<double>(c))); }

void VarnuMath::Sort(Array<int>& numbers) { std::sort(numbers.begin(), numbers.end()); }

Array<Array<int>> VarnuMath::QSort(Array<Array<int>>& rows, int column, bool ascending) {
    ArrayUtil::QuickSort(rows, [column](const Array<int>& a, const Array<int>& b) {
        // The difference is taken in 64 bits because that of two ints can pass the int range, as
        // 2000000000 and -2000000000 do.
        return static_cast<int64_t>(a[column]) - b[column];
    });
    Array<Array<int>> result = rows;
    // Reversing after the sort also turns round the order of rows with equal values.
    if (!ascending) std::reverse(result.begin(), result.end());
    return result;
}

}  // namespace sorel::varnu::math

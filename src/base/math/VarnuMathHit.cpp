// Hit tests. A PointF made of a Vector3D lies in the ground plane, so both kinds share their formulas.

#include <algorithm>

#include "base/math/FastMath.h"
#include "base/math/VarnuMath.h"

namespace sorel::varnu::math {
namespace {

float Square(float a) { return a * a; }

// The comparisons are strict, so a rectangle whose width or height is 0 or less contains nothing.
// With ints, a left of 0 and a right of 10 let in 1 to 9.
template <class T>
bool IsInside(T x, T y, T left, T top, T right, T bottom) {
    return left < x && x < right && top < y && y < bottom;
}

// Walks round the polygon and asks on which side of each edge the point lies. A side that
// contradicts the first one ends the walk. Only agreement counts, so the corners may be listed
// either way round, but a polygon with a dent would fail points that lie within it.
template <class T>
bool ContainsPoint(std::span<const T> polygon, float x, float y) {
    float first = 0;
    for (size_t i = 0; i < polygon.size(); i++) {
        const PointF a = PointF(x, y) - PointF(polygon[i]);
        // The remainder joins the last corner to the first, which closes the polygon.
        const PointF b = PointF(x, y) - PointF(polygon[(i + 1) % polygon.size()]);
        const float side = a.Cross(b - a);
        if (i == 0) first = side;
        if ((first >= 0 && side < 0) || (first <= 0 && side > 0)) return false;
    }
    return true;
}

// Solves A + s * (B - A) = C + r * (D - C) with cross products: s is the part of the way along AB,
// r that along CD. For (0,0)-(4,4) and (0,4)-(4,0), parallel is -32 and both numerators are -16,
// so both parts are 0.5 and the crossing is (2, 2). In the int form the products are ints too;
// coordinate differences up to 32767 are sure to fit.
template <class T>
bool CrossSegments(T ax, T ay, T bx, T by, T cx, T cy, T dx, T dy, std::array<T, 2>* cross) {
    const T parallel = (bx - ax) * (dy - cy) - (by - ay) * (dx - cx);
    if (parallel == 0) return false;
    const auto part = [=](T numerator) { return static_cast<float>(numerator) / static_cast<float>(parallel); };
    const float r = part((cx - ax) * (by - ay) - (cy - ay) * (bx - ax));
    const float s = part((dy - cy) * (cx - ax) - (dx - cx) * (cy - ay));
    // Parts of exactly 0 or 1 pass, which is what makes touching ends count. A miss returns before
    // cross is written, so the caller's old value stays there.
    if (r < 0 || r > 1 || s < 0 || s > 1) return false;
    if (cross != nullptr) {
        const auto at = [=](T a, T b, T c, T d) {
            // A segment that runs straight along an axis has one fixed coordinate, which the
            // crossing must share. Taking it as it is avoids the rounding of the interpolation.
            if (c == d) return c;
            if (a == b) return a;
            const float between = static_cast<float>(a) + s * static_cast<float>(b - a);
            if constexpr (std::is_integral_v<T>) {
                return ToInt(between);
            } else {
                return between;
            }
        };
        *cross = {at(ax, bx, cx, dx), at(ay, by, cy, dy)};
    }
    return true;
}

// The part of the way along a segment at which it enters a circle; NaN when it doesn't.
float EnterCircle(const PointF& start, const PointF& along, const PointF& center, float r) {
    constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
    // A segment without length would make the divisor 2 * a zero further down.
    if (along.X == 0 && along.Y == 0) return NONE;
    const PointF w = start - center;
    // Putting start + t * along into the circle's equation gives a quadratic in t with a, b and
    // w.Dot(w) - r * r as its factors. From (-5,0) along (10,0) to a circle of radius 3 about the
    // origin, a is 100, b is -100, root is 3600 and t is (100 - 60) / 200 = 0.2, the point (-3,
    // 0).
    const float a = along.Dot(along), b = 2 * along.Dot(w);
    const float root = b * b + a * -4 * (w.Dot(w) - r * r);
    if (root < 0) return NONE;
    // The smaller solution is the way in. It is negative when the start lies inside, so such a
    // segment gives NaN even if it leaves the circle later.
    const float t = (-b - FastMath::Sqrt(root)) / (2 * a);
    return t < 0 || t > 1 ? NONE : t;
}

}  // namespace

bool VarnuMath::CheckHitPointRect(int x, int y, int rcx, int rcy, int rcw, int rch) {
    return IsInside(x, y, rcx, rcy, rcx + rcw, rcy + rch);
}
bool VarnuMath::CheckHitPointRect(float x, float y, float rcx, float rcy, float rcw, float rch) {
    return IsInside(x, y, rcx, rcy, rcx + rcw, rcy + rch);
}
bool VarnuMath::CheckHitPointRect(const Point& p, const Rect& rc) {
    return IsInside(p.X, p.Y, rc.X, rc.Y, rc.Right(), rc.Bottom());
}
bool VarnuMath::CheckHitPointRect(const PointF& p, const RectF& rc) {
    return IsInside(p.X, p.Y, rc.X, rc.Y, rc.Right(), rc.Bottom());
}

bool VarnuMath::CheckHitPointCircle(const Vector3D& p, const Vector3D& center, float r) {
    return CheckHitPointCircle(PointF(p), CircleF(PointF(center), r));
}
bool VarnuMath::CheckHitPointCircle(const PointF& p, const CircleF& circle) {
    // Comparing squares spares the root: a point 3 and 4 away from the center of a circle of
    // radius 5 has 25 <= 25 and is in.
    return Square(circle.X() - p.X) + Square(circle.Y() - p.Y) <= Square(circle.Radius);
}

bool VarnuMath::CheckHitPointBox(const Vector3D& p, const Vector3D& min, const Vector3D& max) {
    return CheckHitPointBox(PointF(p), PointF(min), PointF(max));
}
bool VarnuMath::CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max) {
    // H is compared as well as X and Y, so this is a test in three dimensions. On each axis min
    // must not be above max, or nothing fits.
    return min.X <= p.X && p.X <= max.X && min.Y <= p.Y && p.Y <= max.Y && min.H <= p.H && p.H <= max.H;
}

bool VarnuMath::CheckHitPointTriangle(const Vector3D& p, const Vector3D& v1, const Vector3D& v2, const Vector3D& v3) {
    return CheckHitPointTriangle(PointF(p), PointF(v1), PointF(v2), PointF(v3));
}
bool VarnuMath::CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3) {
    // Seen from p, the corners of a triangle around it follow one another in one turning
    // direction, so the three cross products share a sign. For (0,0), (4,0), (0,4), the point
    // (1,1) gives 4, 8, 4, while (4,4) gives 16 and -16 and is out. Zeros fit both cases, which
    // lets the edges in and makes the order of the corners irrelevant.
    const PointF a = v1 - p, b = v2 - p, c = v3 - p;
    const float ab = a.Cross(b), bc = b.Cross(c), ca = c.Cross(a);
    return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

bool VarnuMath::IsContainPoint(std::span<const Vector3D> polygon, float x, float z) {
    return ContainsPoint(polygon, x, z);
}
bool VarnuMath::IsContainPoint(std::span<const PointF> polygon, float x, float y) {
    return ContainsPoint(polygon, x, y);
}

bool VarnuMath::CheckHitCircle(const Vector3D& pos1, float rad1, const Vector3D& pos2, float rad2) {
    return CheckHitCircle(CircleF(PointF(pos1), rad1), CircleF(PointF(pos2), rad2));
}
bool VarnuMath::CheckHitCircle(const CircleF& c1, const CircleF& c2) {
    return Square(c2.X() - c1.X()) + Square(c2.Y() - c1.Y()) <= Square(c1.Radius + c2.Radius);
}

bool VarnuMath::CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2) {
    // On each axis, neither rectangle may begin after the other has ended. One from 0 to 10 and
    // one that begins at 10 still touch. Widths and heights are taken to be 0 or more.
    return x2 <= x1 + w1 && x1 <= x2 + w2 && y1 <= y2 + h2 && y2 <= y1 + h1;
}
bool VarnuMath::CheckHitRect(float x1, float y1, float w1, float h1, float x2, float y2, float w2, float h2) {
    return x2 <= x1 + w1 && x1 <= x2 + w2 && y1 <= y2 + h2 && y2 <= y1 + h1;
}
bool VarnuMath::CheckHitRect(const RectF& a, const RectF& b) {
    return CheckHitRect(a.X, a.Y, a.Width, a.Height, b.X, b.Y, b.Width, b.Height);
}

bool VarnuMath::CheckHitLine(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy,
                             std::array<int, 2>* cross) {
    return CrossSegments(ax, ay, bx, by, cx, cy, dx, dy, cross);
}
bool VarnuMath::CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy,
                             std::array<float, 2>* cross) {
    return CrossSegments(ax, ay, bx, by, cx, cy, dx, dy, cross);
}
Hit VarnuMath::CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d) {
    std::array<float, 2> cross;
    if (!CheckHitLine(a.X, a.Y, b.X, b.Y, c.X, c.Y, d.X, d.Y, &cross)) return false;
    // The height is that of a, not one interpolated along the segment, and the last value is a
    // fixed 1 rather than the part of the way.
    return {cross[0], cross[1], a.H, 1};
}

bool VarnuMath::CheckHitLineCircle(const Vector3D& start, const Vector3D& along, const Vector3D& center, float r,
                                   Vector3D* cross) {
    const float t = EnterCircle(PointF(start), PointF(along), PointF(center), r);
    if (std::isnan(t)) return false;
    // along is an offset from start, not an end point. The crossing is put at height 0, and cross
    // stays as it was on a miss.
    if (cross != nullptr) cross->Set(start.x_ + t * along.x_, 0, start.z_ + t * along.z_);
    return true;
}
Hit VarnuMath::CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle) {
    const float t = EnterCircle(p1, p2 - p1, circle.Position, circle.Radius);
    return std::isnan(t) ? Hit(false) : Hit(p1 + (p2 - p1) * t, t);
}

bool VarnuMath::CheckHitLineRect(const Vector3D& p1, const Vector3D& p2, float rcx, float rcy, float rcw, float rch) {
    return CheckHitLineRect(PointF(p1), PointF(p2), rcx, rcy, rcw, rch);
}
bool VarnuMath::CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch) {
    const float right = rcx + rcw, bottom = rcy + rch;
    const auto isInside = [=](const PointF& p) { return IsInside(p.X, p.Y, rcx, rcy, right, bottom); };
    const PointF leftTop(rcx, rcy), rightTop(right, rcy), leftBottom(rcx, bottom), rightBottom(right, bottom);
    // The inside tests catch a segment that lies wholly within and so crosses no edge. An end
    // exactly on an edge fails them, but the edge tests count touching as crossing and find it.
    return isInside(p1) || isInside(p2) || CheckHitLinePlane(p1, p2, leftTop, rightTop) ||
           CheckHitLinePlane(p1, p2, leftBottom, rightBottom) || CheckHitLinePlane(p1, p2, leftTop, leftBottom) ||
           CheckHitLinePlane(p1, p2, rightTop, rightBottom);
}

bool VarnuMath::CheckHitLinePlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& b1, const Vector3D& b2) {
    return CheckHitLinePlane(PointF(a1), PointF(a2), PointF(b1), PointF(b2));
}
bool VarnuMath::CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    // Both tests are needed. For segments on one common line the exact test has only zeros and
    // passes, so (0,0)-(1,0) and (2,0)-(3,0) are told apart by the rough one alone. Overlapping
    // segments on one line count as crossing here, unlike in CheckHitLine.
    return CheckLineCrossRough(a1, a2, b1, b2) && CheckLineCrossLeftRight(a1, a2, b1, b2);
}
bool VarnuMath::CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                  float b2y) {
    return CheckHitLinePlane(PointF(a1x, a1y), PointF(a2x, a2y), PointF(b1x, b1y), PointF(b2x, b2y));
}

bool VarnuMath::CheckLineCrossRough(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                    float b2y) {
    // Compares the bounding boxes: two ranges are apart when one ends before the other begins. A
    // pass only means that the segments may cross.
    const auto apart = [](float a1, float a2, float b1, float b2) {
        return std::max(a1, a2) < std::min(b1, b2) || std::min(a1, a2) > std::max(b1, b2);
    };
    return !apart(a1x, a2x, b1x, b2x) && !apart(a1y, a2y, b1y, b2y);
}
bool VarnuMath::CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    return CheckLineCrossRough(a1.X, a1.Y, a2.X, a2.Y, b1.X, b1.Y, b2.X, b2.Y);
}

bool VarnuMath::CheckLineCrossLeftRight(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                        float b2y) {
    const float p = a1y - a2y, q = a1x - a2x;
    const float t1 = p * (a1x - b1x) + q * (b1y - a1y);
    const float t2 = p * (a1x - b2x) + q * (b2y - a1y);
    // t1 and t2 tell on which side of the line through a each end of b lies. A positive product
    // means the same side; a zero means that an end lies on the line, and passes.
    if (t1 * t2 > 0) return false;
    const float u = b1x - b2x, w = b1y - b2y;
    // The same test with the roles swapped, since b may cross the line of a beyond its ends: for
    // (0,0)-(4,0) and (6,-1)-(6,1) the first test passes, but t3 and t4 are -12 and -4.
    const float t3 = u * (a1y - b1y) + w * (b1x - a1x);
    const float t4 = u * (a2y - b1y) + w * (b1x - a2x);
    return !(t3 * t4 > 0);
}
bool VarnuMath::CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    return CheckLineCrossLeftRight(a1.X, a1.Y, a2.X, a2.Y, b1.X, b1.Y, b2.X, b2.Y);
}

}  // namespace sorel::varnu::math

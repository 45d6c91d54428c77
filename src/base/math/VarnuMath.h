#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

#include "base/java/Vector.h"
#include "base/math/Hit.h"
#include "base/value/Circle.h"
#include "base/value/Rect.h"
#include "base/value/Vector3D.h"
#include "core/Array.h"

namespace sorel::varnu::m3d4::util3d {
class Transform;
}

namespace sorel::varnu::math {

// Plain geometry, each formula in a fixed order of float steps because results are drawn. The forms that take a
// Vector3D work in the ground plane (x and z), those that take a PointF in x and y. Angles are degrees.
class VarnuMath {
public:
    static constexpr float PI = 3.1415927f;

    // A point inside something. A rectangle's edges count as outside, every other edge as inside.
    static bool CheckHitPointRect(int x, int y, int rcx, int rcy, int rcw, int rch);
    static bool CheckHitPointRect(float x, float y, float rcx, float rcy, float rcw, float rch);
    static bool CheckHitPointRect(const Point& p, const Rect& rc);
    static bool CheckHitPointRect(const PointF& p, const RectF& rc);
    static bool CheckHitPointCircle(const Vector3D& p, const Vector3D& center, float r);
    static bool CheckHitPointCircle(const PointF& p, const CircleF& circle);
    static bool CheckHitPointBox(const Vector3D& p, const Vector3D& min, const Vector3D& max);
    static bool CheckHitPointBox(const PointF& p, const PointF& min, const PointF& max);
    static bool CheckHitPointTriangle(const Vector3D& p, const Vector3D& v1, const Vector3D& v2, const Vector3D& v3);
    static bool CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3);
    static bool IsContainPoint(std::span<const Vector3D> polygon, float x, float z);  // convex polygons only
    static bool IsContainPoint(std::span<const PointF> polygon, float x, float y);

    // Two figures that overlap or touch.
    static bool CheckHitCircle(const Vector3D& pos1, float rad1, const Vector3D& pos2, float rad2);
    static bool CheckHitCircle(const CircleF& c1, const CircleF& c2);
    static bool CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);
    static bool CheckHitRect(float x1, float y1, float w1, float h1, float x2, float y2, float w2, float h2);
    static bool CheckHitRect(const RectF& rect1, const RectF& rect2);

    // Segments: AB against CD, ends included; parallel ones never meet. The crossing point goes into cross.
    static bool CheckHitLine(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy,
                             std::array<int, 2>* cross = nullptr);
    static bool CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy,
                             std::array<float, 2>* cross = nullptr);
    static Hit CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d);

    // Where a segment enters a circle; one that starts inside doesn't. The first form's segment runs along a vector.
    static bool CheckHitLineCircle(const Vector3D& start, const Vector3D& along, const Vector3D& center, float r,
                                   Vector3D* cross = nullptr);
    static Hit CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle);
    static bool CheckHitLineRect(const Vector3D& p1, const Vector3D& p2, float rcx, float rcy, float rcw, float rch);
    static bool CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch);

    // Whether two segments cross, without the point: the rough test, then the exact one.
    static bool CheckHitLinePlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& b1, const Vector3D& b2);
    static bool CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                  float b2y);
    static bool CheckLineCrossRough(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                    float b2y);
    static bool CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckLineCrossLeftRight(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                        float b2y);
    static bool CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);

    // Where the endless lines 1-2 and 3-4 meet; parallel ones give infinities or NaN.
    static Vector3D GetCrossLine(const Vector3D& v1, const Vector3D& v2, const Vector3D& v3, const Vector3D& v4);
    static Vector3D GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x,
                                 float v4y);
    static void GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x, float v4y,
                             float& cx, float& cy);
    static PointF GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4);

    // The foot of the perpendicular from p on the line a1-a2; none when a1 and a2 coincide.
    static std::optional<Vector3D> GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p);
    static Hit GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p);

    static int GetLineSide(float px, float py, float x1, float y1, float x2, float y2);    // 1, -1, or 0 on the line
    static Vector<Point> GetLine(int x1, int y1, int x2, int y2, bool* isXInc = nullptr);  // every cell, ends included

    static float VecToAngle(float x, float z);  // from 0 to below 360: 0 along +z, 90 along +x
    static float VecToAngle(float v1x, float v1y, float v2x, float v2y);  // from v1 to v2; NaN for a zero vector
    static float GetDifferenceAngle(float angle1, float angle2);          // the shorter way round

    static int DotProduct(int ax, int ay, int bx, int by, int cx, int cy, int dx, int dy);  // AB . CD
    static float DotProduct(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy);
    static int DotProduct(int ax, int ay, int bx, int by, int cx, int cy);  // AB . AC
    static float DotProduct(float ax, float ay, float bx, float by, float cx, float cy);
    static float DotProduct(float v1x, float v1y, float v2x, float v2y);

    static Vector3D GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3);
    static std::array<float, 2> GetNormalVector2D(float x1, float y1, float x2, float y2);
    static PointF GetNormalVector2D(const PointF& v1, const PointF& v2);
    static float GetDistance(float x1, float y1, float x2, float y2);
    static float GetDistanceSq(float x1, float y1, float x2, float y2);

    // A point of space on a screen of 240 x 240, and its depth. Translates the view by the point.
    static std::array<float, 3> TransPoint(float x, float y, float z, m3d4::util3d::Transform& view, int viewAngle);

    // Circles of the triangle ABC as {center x, center y, radius}. The escribed one lies beyond side AB (0), BC (1) or
    // CA (2).
    static float GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                                  int side = 0);

    // A thrown thing.
    static float GetArrivalAngle(float speed, float gravity, float distance);  // NaN when out of reach
    static float GetArrivalDistance(float speed, float gravity, float angle);
    static float GetArrivalSpeed(float gravity, float angle, float distance);

    static int Pow(int x, int y);    // 1 when y is below 1
    static int64_t Sqrt(int64_t c);  // rounded down, but the root of k * k - 1 is k
    static float Cbrt(float c);

    static void Sort(Array<int>& numbers);
    // Rows by their value in a column, ascending. Going down, the result is a reversed copy.
    static Array<Array<int>> QSort(Array<Array<int>>& rows, int column, bool ascending);
};

}  // namespace sorel::varnu::math

namespace sorel {
using varnu::math::VarnuMath;
}

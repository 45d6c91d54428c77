#pragma once

#include "base/value/ValueType.h"

namespace sorel::varnu::m3d4::util3d {
struct Vector3D;
}

namespace sorel::varnu::type {

struct PointF;

// A point of the plane with a height beside it. The plane's operations (Length to Normalize) ignore the height.
struct Point : Coordinates<Point, int> {
    int X = 0, Y = 0, H = 0;

    static const Point Null;

    constexpr Point() = default;
    constexpr Point(int x, int y, int h = 0, bool empty = false) : Coordinates(empty), X(x), Y(y), H(h) {}
    constexpr void Set(int x, int y, int h) { X = x, Y = y, H = h; }
    constexpr std::array<int, 3> Numbers() const { return {X, Y, H}; }

    float Length() const;
    float Length2() const { return static_cast<float>(X * X + Y * Y); }
    int Cross(const Point& v) const { return X * v.Y - Y * v.X; }
    int Dot(const Point& v) const { return X * v.X + Y * v.Y; }
    PointF Normalize() const;  // of length 1; the point itself when it has no length
    int GetHashCode() const { return X + Y + H; }
};

struct PointF : Coordinates<PointF, float> {
    float X = 0, Y = 0, H = 0;

    static const PointF Null;

    constexpr PointF() = default;
    constexpr PointF(float x, float y, float h = 0, bool empty = false) : Coordinates(empty), X(x), Y(y), H(h) {}
    constexpr PointF(const Point& p)
        : PointF(static_cast<float>(p.X), static_cast<float>(p.Y), static_cast<float>(p.H), p.IsEmpty()) {}
    explicit PointF(const m3d4::util3d::Vector3D& v);  // the vector's y is the height
    constexpr explicit operator Point() const { return {ToInt(X), ToInt(Y), ToInt(H)}; }  // never empty
    constexpr void Set(float x, float y, float h) { X = x, Y = y, H = h; }
    constexpr std::array<float, 3> Numbers() const { return {X, Y, H}; }

    float Length() const;
    void SetLength(float length);  // multiplies the height by the length, too
    float Length2() const { return X * X + Y * Y; }
    float Cross(const PointF& v) const { return X * v.Y - Y * v.X; }
    float Dot(const PointF& v) const { return X * v.X + Y * v.Y; }
    PointF Normalize() const;
    int GetHashCode() const { return ToInt(X * 10 + Y * 10 + H * 10); }
};

inline constexpr Point Point::Null(0, 0, 0, true);
inline constexpr PointF PointF::Null(0, 0, 0, true);

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Point;
using varnu::type::PointF;
}  // namespace sorel

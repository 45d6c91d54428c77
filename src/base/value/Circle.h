/*
 * Describes circles by a point with three coordinates and a radius, once in whole numbers and once
 * in floating point. The two types mirror each other and convert both ways, taking the empty flag
 * along. Accessors reach through to the coordinates of the stored point, so there is no second
 * copy to keep in step.
 */
#pragma once

#include "base/value/Point.h"

namespace sorel::varnu::type {

// A centre and a radius. Only the circle's own flag makes it empty, not its centre's.
struct Circle : ValueType<Circle> {
    Point Position;
    int Radius = 0;

    // Only declared here, because a constexpr object of the type needs the complete class; the
    // definition follows below the types.
    static const Circle Null;

    constexpr Circle() = default;
    constexpr Circle(int x, int y, int h, int radius, bool empty = false)
        : ValueType(empty), Position(x, y, h), Radius(radius) {}
    constexpr Circle(const Point& position, int radius) : Position(position), Radius(radius) {}
    constexpr void Set(int x, int y, int h, int radius) { Set(Point(x, y, h), radius); }
    // Replaces the centre and the radius but not the circle's own flag, so a copy of Null stays
    // empty after it.
    constexpr void Set(const Point& position, int radius) { Position = position, Radius = radius; }
    // In the order of the constructor's parameters; the empty flag is not among them.
    constexpr std::array<int, 4> Numbers() const { return {Position.X, Position.Y, Position.H, Radius}; }

    constexpr int X() const { return Position.X; }
    constexpr int Y() const { return Position.Y; }
    constexpr int H() const { return Position.H; }
    constexpr void SetX(int x) { Position.X = x; }
    constexpr void SetY(int y) { Position.Y = y; }
    constexpr void SetH(int h) { Position.H = h; }
};

struct CircleF : ValueType<CircleF> {
    PointF Position;
    float Radius = 0;

    static const CircleF Null;

    constexpr CircleF() = default;
    constexpr CircleF(float x, float y, float h, float radius, bool empty = false)
        : ValueType(empty), Position(x, y, h), Radius(radius) {}
    constexpr CircleF(const PointF& position, float radius) : Position(position), Radius(radius) {}
    // Not explicit, so a Circle can be passed where a CircleF is expected.
    constexpr CircleF(const Circle& c)
        : CircleF(static_cast<float>(c.X()), static_cast<float>(c.Y()), static_cast<float>(c.H()),
                  static_cast<float>(c.Radius), c.IsEmpty()) {}
    // Has to be asked for by a cast, since fractions can't survive in whole numbers.
    constexpr explicit operator Circle() const {
        return {ToInt(X()), ToInt(Y()), ToInt(H()), ToInt(Radius), IsEmpty()};
    }
    constexpr void Set(float x, float y, float h, float radius) { Set(PointF(x, y, h), radius); }
    constexpr void Set(const PointF& position, float radius) { Position = position, Radius = radius; }
    constexpr std::array<float, 4> Numbers() const { return {Position.X, Position.Y, Position.H, Radius}; }

    constexpr float X() const { return Position.X; }
    constexpr float Y() const { return Position.Y; }
    constexpr float H() const { return Position.H; }
    constexpr void SetX(float x) { Position.X = x; }
    constexpr void SetY(float y) { Position.Y = y; }
    constexpr void SetH(float h) { Position.H = h; }
};

// Inline, so that many source files can include the header and still share one object.
inline constexpr Circle Circle::Null(0, 0, 0, 0, true);
inline constexpr CircleF CircleF::Null(0, 0, 0, 0, true);

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Circle;
using varnu::type::CircleF;
}  // namespace sorel

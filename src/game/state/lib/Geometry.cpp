/*
 * Converts between grid cells, isometric pixels and a top view, and holds plane geometry for
 * turns, hit tests and layout. The class keeps no state: results are returned as small arrays.
 * Both kinds of rotation go through one quarter-turn helper, and the circle methods pass straight
 * on to VarnuMath.
 */
#include "game/state/lib/Geometry.h"

#include "base/math/VarnuMath.h"
#include "core/Numbers.h"

namespace sorel::game {
namespace {

// The mask takes the turns modulo four, negative ones too: -1 becomes 3, which undoes a turn of 1.
template <class T>
std::array<T, 2> Turn(T x, T y, int quarters) {
    switch (quarters & 3) {
        case 1:
            return {-y, x};
        case 2:
            return {-x, -y};
        case 3:
            return {y, -x};
        default:
            return {x, y};
    }
}

}  // namespace

Geometry::XY Geometry::GetIsometric(int xi, int yi, int stepX, int stepY) {
    return {GetIsometricX(xi, yi, stepX), GetIsometricY(xi, yi, stepY)};
}

// A step of ofsx moves the point by (2, 1) and one of ofsy by (-2, 1), along the diamond's edges.
Geometry::XY Geometry::GetCellCenter(int xi, int yi, int ofsx, int ofsy) {
    return {GetIsometricX(xi, yi) + (ofsx - ofsy) * 2 + 30, GetIsometricY(xi, yi) + ofsx + ofsy + 15};
}

Geometry::XY Geometry::TransormTopView(int isoX, int isoY) {
    return {TransormTopViewX(isoX, isoY), TransormTopViewY(isoX, isoY)};
}

// Integer halves are cut, so a round trip can lose a pixel: (3, 0) becomes (3, -1) in the top view
// and returns as (2, 0).
Geometry::XY Geometry::TransormIsometricView(int topX, int topY) {
    return {TransormIsometricViewX(topX, topY), TransormIsometricViewY(topX, topY)};
}

Geometry::XY Geometry::GetCrossPoint(int x1, int y1, int x2, int y2, bool side) {
    if (!side) return GetCrossPoint(x2, y2, x1, y1, true);
    // c is x / 2 + y of the second point, constant along its grid line; the first point's line
    // keeps y - x / 2. For (0, 0) and (60, 0) they meet at (30, 15), and with side false at (30,
    // -15).
    const int c = (x2 + 2 * y2) / 2;
    return {c + x1 / 2 - y1, (c + y1 - x1 / 2) / 2};
}

std::array<Geometry::XY, 2> Geometry::GetCrossPoint(int x1, int y1, int x2, int y2) {
    return {GetCrossPoint(x1, y1, x2, y2, true), GetCrossPoint(x1, y1, x2, y2, false)};
}

Geometry::XY Geometry::RotatePoint(int x, int y, int dir) { return Turn(x, y, dir); }
std::array<float, 2> Geometry::RotatePoint(float x, float y, int dir) { return Turn(x, y, dir); }

// The cell is stretched to a square of 59 pixels, turned, and pressed flat again.
Geometry::XY Geometry::RotateCellPoint(int x, int y, int dir) {
    auto [turnedX, turnedY] = Turn<float>(x, y * 2.107F, dir);
    // Turning about the corner gives negative coordinates; adding the side brings them back into
    // the square, so x = 10 turned twice is -10, then 49.
    if (turnedX < 0) turnedX += 59;
    if (turnedY < 0) turnedY += 58.996F;
    return {ToInt(turnedX + 0.5F), ToInt(turnedY * 0.474F + 0.5F)};
}

// By the winding number: the edges that cross the ray to the right are counted with their direction.
bool Geometry::CheckPointInPolygon(int x, int y, std::span<const XY> aPoint) {
    int winding = 0;
    for (size_t i = 0; i < aPoint.size(); i++) {
        const auto [fromX, fromY] = aPoint[i];
        const auto [toX, toY] = aPoint[(i + 1) % aPoint.size()];
        // Skips edges that don't cross the height y, horizontal ones included, so the division
        // below never meets a zero.
        if ((fromY >= y) == (toY >= y)) continue;
        const bool oneEndIsRight = (fromX >= x) != (toX >= x);
        const int crossingX = oneEndIsRight ? fromX + (y - fromY) * (toX - fromX) / (toY - fromY) : fromX;
        if (crossingX >= x) winding += fromY >= y ? -1 : 1;
    }
    return winding != 0;
}

Geometry::XY Geometry::GetEvenlyDivisionArea(int left, int right, int padding, int index, int max) {
    if (max == 1) return {left, right};
    // From 0 to 100 with padding 10 and three cells, each is 26 wide and index 1 gives 36 to 62;
    // the remainder stays at the right.
    const int cell = Div(right - left - (max - 1) * padding, max);
    const int begin = left + index * (padding + cell);
    return {begin, begin + cell};
}

std::array<float, 3> Geometry::GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    return VarnuMath::GetInscribedCircle(ax, ay, bx, by, cx, cy);
}

std::array<float, 3> Geometry::GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    return VarnuMath::GetCircumscribedCircle(ax, ay, bx, by, cx, cy);
}

std::array<float, 3> Geometry::GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy, int side) {
    return VarnuMath::GetEscribedCircle(ax, ay, bx, by, cx, cy, side);
}

}  // namespace sorel::game

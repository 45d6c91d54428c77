#pragma once

#include <array>
#include <span>

namespace sorel::game {

// Points of the isometric view, whose cells are diamonds of 60 by 30 pixels, and of the plane. Called as AppData's.
class Geometry {
public:
    using XY = std::array<int, 2>;

    static int GetIsometricX(int xi, int yi, int stepX = 30) { return (xi - yi) * stepX; }
    static int GetIsometricY(int xi, int yi, int stepY = 15) { return (xi + yi) * stepY; }
    static XY GetIsometric(int xi, int yi, int stepX = 30, int stepY = 15);
    static XY GetCellCenter(int xi, int yi, int ofsx = 0, int ofsy = 0);  // the offset runs along the cell's axes
    static int TransormTopViewX(int isoX, int isoY) { return isoX + 2 * isoY; }
    static int TransormTopViewY(int isoX, int isoY) { return isoY - isoX / 2; }
    static XY TransormTopView(int isoX, int isoY);
    static int TransormIsometricViewX(int topX, int topY) { return topX / 2 - topY; }
    static int TransormIsometricViewY(int topX, int topY) { return (topY + topX / 2) / 2; }
    static XY TransormIsometricView(int topX, int topY);
    // Where the grid lines through two points meet; side: the first point's is the one that falls to the right.
    static XY GetCrossPoint(int x1, int y1, int x2, int y2, bool side);
    static std::array<XY, 2> GetCrossPoint(int x1, int y1, int x2, int y2);
    static XY RotatePoint(int x, int y, int dir);  // by quarter turns
    static std::array<float, 2> RotatePoint(float x, float y, int dir);
    static XY RotateCellPoint(int x, int y, int dir);
    static bool CheckPointInPolygon(int x, int y, std::span<const XY> aPoint);
    static XY GetEvenlyDivisionArea(int left, int right, int padding, int index, int max);  // a cell's left and right
    static std::array<float, 3> GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy, int side);
};

}  // namespace sorel::game

#pragma once

#include "base/value/Circle.h"

namespace sorel::varnu::type {

// A circle that stands on its centre's level and reaches Height above it. Only its own flag makes it empty.
struct Cylinder : ValueType<Cylinder> {
    type::Circle Circle;
    int Height = 0;

    static const Cylinder Null;

    constexpr Cylinder() = default;
    constexpr Cylinder(int x, int y, int h, int radius, int height, bool empty = false)
        : ValueType(empty), Circle(x, y, h, radius), Height(height) {}
    constexpr Cylinder(const type::Circle& circle, int height) : Circle(circle), Height(height) {}
    constexpr void Set(int x, int y, int h, int radius, int height) { Set(type::Circle(x, y, h, radius), height); }
    constexpr void Set(const type::Circle& circle, int height) { Circle = circle, Height = height; }
    constexpr std::array<int, 5> Numbers() const { return {X(), Y(), H(), Radius(), Height}; }

    constexpr int X() const { return Circle.X(); }
    constexpr int Y() const { return Circle.Y(); }
    constexpr int H() const { return Circle.H(); }
    constexpr int Radius() const { return Circle.Radius; }
    constexpr void SetX(int x) { Circle.SetX(x); }
    constexpr void SetY(int y) { Circle.SetY(y); }
    constexpr void SetH(int h) { Circle.SetH(h); }
    constexpr void SetRadius(int radius) { Circle.Radius = radius; }
};

struct CylinderF : ValueType<CylinderF> {
    CircleF Circle;
    float Height = 0;

    static const CylinderF Null;

    constexpr CylinderF() = default;
    constexpr CylinderF(float x, float y, float h, float radius, float height, bool empty = false)
        : ValueType(empty), Circle(x, y, h, radius), Height(height) {}
    constexpr CylinderF(const CircleF& circle, float height) : Circle(circle), Height(height) {}
    constexpr CylinderF(const Cylinder& c)
        : CylinderF(static_cast<float>(c.X()), static_cast<float>(c.Y()), static_cast<float>(c.H()),
                    static_cast<float>(c.Radius()), static_cast<float>(c.Height), c.IsEmpty()) {}
    constexpr explicit operator Cylinder() const {
        return {ToInt(X()), ToInt(Y()), ToInt(H()), ToInt(Radius()), ToInt(Height), IsEmpty()};
    }
    constexpr void Set(float x, float y, float h, float radius, float height) { Set(CircleF(x, y, h, radius), height); }
    constexpr void Set(const CircleF& circle, float height) { Circle = circle, Height = height; }
    constexpr std::array<float, 5> Numbers() const { return {X(), Y(), H(), Radius(), Height}; }

    constexpr float X() const { return Circle.X(); }
    constexpr float Y() const { return Circle.Y(); }
    constexpr float H() const { return Circle.H(); }
    constexpr float Radius() const { return Circle.Radius; }
    constexpr void SetX(float x) { Circle.SetX(x); }
    constexpr void SetY(float y) { Circle.SetY(y); }
    constexpr void SetH(float h) { Circle.SetH(h); }
    constexpr void SetRadius(float radius) { Circle.Radius = radius; }
};

inline constexpr Cylinder Cylinder::Null(0, 0, 0, 0, 0, true);
inline constexpr CylinderF CylinderF::Null(0, 0, 0, 0, 0, true);

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Cylinder;
using varnu::type::CylinderF;
}  // namespace sorel

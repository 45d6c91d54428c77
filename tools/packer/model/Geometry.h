/*
 * Vectors and affine frames, which carry shapes from their own space into that of the camera. A
 * Frame holds the columns of a 3 by 3 matrix and an origin, and frames are chained by
 * multiplication, the rightmost acting first. A mirroring frame has a negative determinant, and
 * one that flattens space has none to divide by, so it can't be inverted. Operations return new
 * values and leave their operands alone.
 */
#pragma once

#include <array>
#include <cmath>
#include <numbers>

namespace sorel::packer::model {

struct Vec {
    double x = 0, y = 0, z = 0;

    Vec operator+(const Vec& v) const { return {x + v.x, y + v.y, z + v.z}; }
    Vec operator-(const Vec& v) const { return {x - v.x, y - v.y, z - v.z}; }
    Vec operator-() const { return {-x, -y, -z}; }
    Vec operator*(double factor) const { return {x * factor, y * factor, z * factor}; }
    Vec Times(const Vec& v) const { return {x * v.x, y * v.y, z * v.z}; }
    double Dot(const Vec& v) const { return x * v.x + y * v.y + z * v.z; }
    Vec Cross(const Vec& v) const { return {y * v.z - z * v.y, z * v.x - x * v.z, x * v.y - y * v.x}; }
    double Length() const { return std::sqrt(Dot(*this)); }
    // The zero vector stays zero instead of dividing by zero.
    Vec Unit() const { return *this * (1 / std::max(Length(), 1e-9)); }
};

inline double Radians(double degrees) { return degrees * std::numbers::pi / 180; }
inline double Degrees(double radians) { return radians * 180 / std::numbers::pi; }

// Three axes and their origin, as the space around them sees them.
struct Frame {
    Vec x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    static Frame Move(const Vec& to) { return {.origin = to}; }
    static Frame Scale(const Vec& by) { return {{by.x, 0, 0}, {0, by.y, 0}, {0, 0, by.z}}; }
    static Frame Turn(double degrees) {  // the front to the left
        const double cos = std::cos(Radians(degrees)), sin = std::sin(Radians(degrees));
        return {{cos, sin, 0}, {-sin, cos, 0}, {0, 0, 1}};
    }
    static Frame Pitch(double degrees) {  // the top to the front
        const double cos = std::cos(Radians(degrees)), sin = std::sin(Radians(degrees));
        return {{1, 0, 0}, {0, cos, -sin}, {0, sin, cos}};
    }
    static Frame Roll(double degrees) {  // the top to the right
        const double cos = std::cos(Radians(degrees)), sin = std::sin(Radians(degrees));
        return {{cos, 0, -sin}, {0, 1, 0}, {sin, 0, cos}};
    }

    Vec Way(const Vec& v) const { return x * v.x + y * v.y + z * v.z; }
    Vec Point(const Vec& v) const { return Way(v) + origin; }
    // Takes normals back through the frame, also when it scales unevenly, but not their length. It
    // equals the inverse only while the axes are orthogonal and of length 1.
    Vec Along(const Vec& v) const { return {x.Dot(v), y.Dot(v), z.Dot(v)}; }  // by the transposed matrix
    // Move by 5 times Scale by 2 takes 1 to 2 and then to 7; the other way round gives 6 and then
    // 12.
    Frame operator*(const Frame& inner) const {
        return {Way(inner.x), Way(inner.y), Way(inner.z), Point(inner.origin)};
    }

    double Determinant() const { return x.Dot(y.Cross(z)); }
    Frame Inverse() const {
        const double factor = 1 / Determinant();
        // These are the rows of the inverse, so each of its columns gathers one component of all
        // three. The origin comes last, since it passes through the finished axes.
        const Vec a = y.Cross(z) * factor, b = z.Cross(x) * factor, c = x.Cross(y) * factor;
        Frame inverse{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}};
        inverse.origin = -inverse.Way(origin);
        return inverse;
    }
};

}  // namespace sorel::packer::model

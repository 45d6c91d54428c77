/*
 * Holds a vector as plain floats with its arithmetic inline and usable in constant expressions.
 * The members change the vector in place, while the operators leave their operands alone and
 * return a new one. Normalizing and streaming are defined out of line, so the stream classes need
 * only be declared here.
 */
#pragma once

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io

namespace sorel::varnu::m3d4::util3d {

// Three floats; x and z are the ground plane.
struct Vector3D {
    float x_ = 0, y_ = 0, z_ = 0;

    constexpr Vector3D() = default;
    constexpr Vector3D(float x, float y, float z) : x_(x), y_(y), z_(z) {}

    constexpr float GetX() const { return x_; }
    constexpr float GetY() const { return y_; }
    constexpr float GetZ() const { return z_; }
    constexpr void SetX(float x) { x_ = x; }
    constexpr void SetY(float y) { y_ = y; }
    constexpr void SetZ(float z) { z_ = z; }
    constexpr void Set(float x, float y, float z) { x_ = x, y_ = y, z_ = z; }
    constexpr void Set(const Vector3D& v) { *this = v; }

    constexpr void Add(float x, float y, float z) { x_ += x, y_ += y, z_ += z; }
    // The members are passed by value, so adding a vector to itself doubles it correctly.
    constexpr void Add(const Vector3D& v) { Add(v.x_, v.y_, v.z_); }
    constexpr void Cross(const Vector3D& v) { Cross(*this, v); }
    // The braces build the whole result before it is assigned; written member by member, a changed
    // x_ would spoil y_ and z_ when this is u or v.
    constexpr void Cross(const Vector3D& u, const Vector3D& v) {  // this = u x v; this may be u or v
        *this = {u.y_ * v.z_ - u.z_ * v.y_, u.z_ * v.x_ - u.x_ * v.z_, u.x_ * v.y_ - u.y_ * v.x_};
    }
    constexpr float Dot(const Vector3D& v) const { return Dot(*this, v); }
    // With the same vector twice this is the squared length, from which Normalize takes the root.
    static constexpr float Dot(const Vector3D& a, const Vector3D& b) { return a.x_ * b.x_ + a.y_ * b.y_ + a.z_ * b.z_; }
    void Normalize();  // to length 1; ArgumentException for the zero vector

    // Compares the floats exactly, without tolerance: 0 equals -0, and a vector with a NaN isn't
    // equal even to itself.
    constexpr bool operator==(const Vector3D&) const = default;
    friend constexpr Vector3D operator+(const Vector3D& a, const Vector3D& b) {
        return {a.x_ + b.x_, a.y_ + b.y_, a.z_ + b.z_};
    }
    friend constexpr Vector3D operator-(const Vector3D& a, const Vector3D& b) {
        return {a.x_ - b.x_, a.y_ - b.y_, a.z_ - b.z_};
    }
    friend constexpr Vector3D operator*(const Vector3D& a, float b) { return {a.x_ * b, a.y_ * b, a.z_ * b}; }
    // Zero isn't caught here; the members then become infinite or NaN.
    friend constexpr Vector3D operator/(const Vector3D& a, float b) { return {a.x_ / b, a.y_ / b, a.z_ / b}; }

    void Serialize(java::io::OutputStream& stream) const;
    void Deserialize(java::io::InputStream& stream);
};

}  // namespace sorel::varnu::m3d4::util3d

namespace sorel {
using varnu::m3d4::util3d::Vector3D;
}

#pragma once

#include <array>
#include <span>

#include "base/value/Vector3D.h"

namespace sorel::varnu::m3d4::util3d {

// A 4 x 4 matrix, row by row. Points are columns (p' = M p), so the translation stands in entries 3, 7 and 11.
// Translate, Scale and Rotate multiply from the right: the last one given is the first to act on a point.
// Infinite arguments fail with an ArgumentException and leave the matrix as it was.
class Transform {
public:
    Transform() = default;

    void SetIdentity() { *this = Transform(); }
    void Set(const Transform& t) { *this = t; }
    void Set(std::span<const float> entries);  // from entry 0 on, at most 16
    void Set(int index, float value);
    float Get(int index) const;
    void Get(std::span<float> entries) const;

    void Multiply(const Transform& t);
    void Translate(float x, float y, float z);
    void Translate(const Vector3D& v) { Translate(v.x_, v.y_, v.z_); }
    void Scale(float x, float y, float z);
    void Scale(const Vector3D& v) { Scale(v.x_, v.y_, v.z_); }
    void Rotate(float x, float y, float z, float angle);  // by degrees about the axis (x, y, z)
    void Rotate(const Vector3D& axis, float angle) { Rotate(axis.x_, axis.y_, axis.z_, angle); }
    void Transpose();
    void LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up);  // up becomes a unit vector

    void TransVector(const Vector3D& v, Vector3D& result) const;
    void TransVector(float& x, float& y, float& z) const;
    void TransVectorXY(float& x, float& y) const;  // of a point with z = 0
    void TransVectorXZ(float& x, float& z) const;  // of a point with y = 0

private:
    std::array<float, 16> mtx_{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
};

}  // namespace sorel::varnu::m3d4::util3d

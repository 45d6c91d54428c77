#pragma once

#include "host/draw/Vec3.h"

namespace sorel::host {

// A 4 × 4 matrix for column vectors: a * b applies b first.
struct Matrix4 {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};  // column by column

    static Matrix4 Translate(float x, float y, float z);
    static Matrix4 TranslateScale(const Vec3& translation, const Vec3& scale);  // scales first

    Matrix4 operator*(const Matrix4& other) const;
    Vec3 Map(const Vec3& point) const;

    bool operator==(const Matrix4&) const = default;
};

}  // namespace sorel::host

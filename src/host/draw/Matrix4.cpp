/*
 * Builds, multiplies and applies matrices whose element at a row and column is m[column * 4 +
 * row].
 */
#include "host/draw/Matrix4.h"

namespace sorel::host {

Matrix4 Matrix4::Translate(float x, float y, float z) { return TranslateScale({x, y, z}, {1, 1, 1}); }

Matrix4 Matrix4::TranslateScale(const Vec3& translation, const Vec3& scale) {
    // The translation is added after scaling: scale 2 and translation 5 take 3 to 11.
    return {{scale.x, 0, 0, 0, 0, scale.y, 0, 0, 0, 0, scale.z, 0, translation.x, translation.y, translation.z, 1}};
}

Matrix4 Matrix4::operator*(const Matrix4& other) const {
    Matrix4 product;
    for (int column = 0; column < 4; column++) {
        for (int row = 0; row < 4; row++) {
            float sum = 0;
            for (int k = 0; k < 4; k++) sum += m[k * 4 + row] * other.m[column * 4 + k];
            product.m[column * 4 + row] = sum;
        }
    }
    return product;
}

// Takes the point's fourth coordinate as 1 and doesn't divide by the result's, so perspective has
// no effect here.
Vec3 Matrix4::Map(const Vec3& p) const {
    return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
            m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
}

}  // namespace sorel::host

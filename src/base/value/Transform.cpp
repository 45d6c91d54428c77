#include "base/value/Transform.h"

#include <algorithm>
#include <cmath>

#include "base/math/FastMath.h"
#include "core/Exception.h"

namespace sorel::varnu::m3d4::util3d {
namespace {

void CheckFinite(float x, float y, float z) {
    if (std::isinf(x) || std::isinf(y) || std::isinf(z)) throw ArgumentException("A component is infinite.");
}

size_t CheckCount(size_t count) {
    if (count > 16) throw ArgumentException("A transform has 16 entries.");
    return count;
}

size_t CheckIndex(int index) {
    if (index < 0 || index >= 16) ThrowIndexOutOfRange(index, 16);
    return static_cast<size_t>(index);
}

Transform Of(const std::array<float, 16>& entries) {
    Transform t;
    t.Set(entries);
    return t;
}

}  // namespace

void Transform::Set(std::span<const float> entries) {
    std::copy_n(entries.begin(), CheckCount(entries.size()), mtx_.begin());
}
void Transform::Set(int index, float value) { mtx_[CheckIndex(index)] = value; }
float Transform::Get(int index) const { return mtx_[CheckIndex(index)]; }
void Transform::Get(std::span<float> entries) const {
    std::copy_n(mtx_.begin(), CheckCount(entries.size()), entries.begin());
}

void Transform::Multiply(const Transform& t) {
    std::array<float, 16> product;
    for (size_t r = 0; r < 16; r += 4) {
        for (size_t c = 0; c < 4; c++) {
            product[r + c] = mtx_[r] * t.mtx_[c] + mtx_[r + 1] * t.mtx_[4 + c] + mtx_[r + 2] * t.mtx_[8 + c] +
                             mtx_[r + 3] * t.mtx_[12 + c];
        }
    }
    mtx_ = product;
}

void Transform::Translate(float x, float y, float z) {
    CheckFinite(x, y, z);
    Multiply(Of({1, 0, 0, x, 0, 1, 0, y, 0, 0, 1, z, 0, 0, 0, 1}));
}

void Transform::Scale(float x, float y, float z) {
    CheckFinite(x, y, z);
    Multiply(Of({x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}));
}

void Transform::Rotate(float x, float y, float z, float angle) {
    CheckFinite(x, y, z);
    CheckFinite(angle, 0, 0);
    Vector3D axis(x, y, z);
    axis.Normalize();
    x = axis.x_, y = axis.y_, z = axis.z_;
    const float c = FastMath::Cos(angle), s = FastMath::Sin(angle), t = 1 - c;
    Multiply(Of({c + x * x * t, x * y * t - s * z, s * y + x * z * t, 0,  //
                 s * z + x * y * t, c + y * y * t, y * z * t - s * x, 0,  //
                 x * z * t - s * y, s * x + y * z * t, c + z * z * t, 0,  //
                 0, 0, 0, 1}));
}

void Transform::Transpose() {
    for (size_t r = 0; r < 4; r++) {
        for (size_t c = 0; c < r; c++) std::swap(mtx_[4 * r + c], mtx_[4 * c + r]);
    }
}

void Transform::LookAt(const Vector3D& position, const Vector3D& look, Vector3D& up) {
    Vector3D f = look - position;
    f.Normalize();
    up.Normalize();
    Vector3D s, u;
    s.Cross(f, up);
    u.Cross(s, f);
    mtx_ = {s.x_, s.y_, s.z_, 0, -u.x_, -u.y_, -u.z_, 0, f.x_, f.y_, f.z_, 0, 0, 0, 0, 1};
    Translate(-position.x_, -position.y_, -position.z_);
}

void Transform::TransVector(const Vector3D& v, Vector3D& result) const {
    result = v;
    TransVector(result.x_, result.y_, result.z_);
}

void Transform::TransVector(float& x, float& y, float& z) const {
    const auto row = [&, x = x, y = y, z = z](size_t r) {
        return mtx_[r + 3] + (x * mtx_[r] + y * mtx_[r + 1] + z * mtx_[r + 2]);
    };
    x = row(0), y = row(4), z = row(8);
}

void Transform::TransVectorXY(float& x, float& y) const {
    float z = 0;
    TransVector(x, y, z);
}

void Transform::TransVectorXZ(float& x, float& z) const {
    float y = 0;
    TransVector(x, y, z);
}

}  // namespace sorel::varnu::m3d4::util3d

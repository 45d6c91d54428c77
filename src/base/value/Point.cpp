#include "base/value/Point.h"

#include "base/math/FastMath.h"
#include "base/value/Vector3D.h"

namespace sorel::varnu::type {

float Point::Length() const { return FastMath::Sqrt(Length2()); }
PointF Point::Normalize() const {
    const float length = Length();
    return length > 0 ? PointF(static_cast<float>(X) / length, static_cast<float>(Y) / length, static_cast<float>(H))
                      : PointF(*this);
}

PointF::PointF(const Vector3D& v) : PointF(v.x_, v.z_, v.y_) {}

float PointF::Length() const { return FastMath::Sqrt(Length2()); }
void PointF::SetLength(float length) { *this = Normalize() * length; }
PointF PointF::Normalize() const {
    const float length = Length();
    return length > 0 ? PointF(X / length, Y / length, H) : *this;
}

}  // namespace sorel::varnu::type

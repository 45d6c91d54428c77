/*
 * Scales a vector to unit length and hands its stream form to StreamUtil.
 */
#include "base/value/Vector3D.h"

#include "base/math/FastMath.h"
#include "codec/StreamUtil.h"
#include "core/Exception.h"

namespace sorel::varnu::m3d4::util3d {

void Vector3D::Normalize() {
    if (x_ == 0 && y_ == 0 && z_ == 0) throw ArgumentException("A vector without length has no direction.");
    const float length = FastMath::Sqrt(Dot(*this));
    // Squares of tiny members can underflow to 0 although the members don't; such a vector stays
    // as it is instead of being divided by zero.
    if (length != 0) *this = *this / length;
}

void Vector3D::Serialize(java::io::OutputStream& stream) const { StreamUtil::WriteVector3D(stream, *this); }
void Vector3D::Deserialize(java::io::InputStream& stream) { *this = StreamUtil::ReadVector3D(stream); }

}  // namespace sorel::varnu::m3d4::util3d

/*
 * Scales a vector to length 1 and throws for the zero vector.
 */
#include "base/Vector3D.h"

#include "base/Exception.h"
#include "base/FastMath.h"

namespace sorel::varnu::m3d4::util3d {

void Vector3D::Normalize() {
    if (x_ == 0 && y_ == 0 && z_ == 0) throw ArgumentException("A vector without length has no direction.");
    const float length = FastMath::Sqrt(Dot(*this));
    // Tiny components can square to 0; such a vector stays unchanged instead of being divided by
    // zero.
    if (length != 0) *this = *this / length;
}

}  // namespace sorel::varnu::m3d4::util3d

/*
 * Wraps the standard math functions for angles in degrees, computing in double and narrowing the
 * result to float, and converts floats to fixed point.
 */
#include "base/math/FastMath.h"

#include <fmt/format.h>

#include <cmath>

#include "base/java/JMath.h"
#include "core/Exception.h"
#include "core/Numbers.h"

namespace sorel::varnu::m3d4::util3d {
namespace {

double Radians(float degrees) { return JMath::ToRadians<double>(degrees); }
float Degrees(double radians) { return static_cast<float>(JMath::ToDegrees(radians)); }

}  // namespace

float FastMath::Sqrt(float x) { return std::sqrt(x); }

float FastMath::Sin(float degrees) { return static_cast<float>(std::sin(Radians(degrees))); }
float FastMath::Cos(float degrees) { return static_cast<float>(std::cos(Radians(degrees))); }
float FastMath::Tan(float degrees) {
    return std::isfinite(degrees) ? static_cast<float>(std::tan(Radians(degrees))) : 0;
}

float FastMath::Asin(float a) {
    // NaN needs its own test, since it compares false with both limits below.
    if (std::isnan(a)) throw ArgumentException();
    if (a < -1 || a > 1) throw ArgumentException(fmt::format("asin OutOfRange:{} / [-1, 1]", a));
    return Degrees(std::asin(static_cast<double>(a)));
}
float FastMath::Acos(float a) { return Degrees(std::acos(static_cast<double>(a))); }
float FastMath::Atan(float a) { return Degrees(std::atan(static_cast<double>(a))); }
float FastMath::Atan2(float x, float y) {
    const float angle = Degrees(std::atan2(static_cast<double>(y), static_cast<double>(x)));
    // Opposite points get the same angle, that of the line through them: (1, -1) gives -45 + 180 =
    // 135, and so does (-1, 1).
    return y < 0 ? angle + 180 : angle;
}

int FastMath::FloatToInnerInt(float v) {
    const float p = v * 4096;
    // 1.5 becomes 6144. The comparison is strict, so that -524288, which lands on the lowest int,
    // passes.
    if (std::abs(p) > 2147483648.0f) throw ArgumentException();
    return ToInt(p);
}

}  // namespace sorel::varnu::m3d4::util3d

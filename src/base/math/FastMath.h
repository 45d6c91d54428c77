#pragma once

namespace sorel::varnu::m3d4::util3d {

// Single-precision math with angles in degrees, and the whole numbers with 12 fraction bits of moving things.
class FastMath {
public:
    static constexpr float Abs(float a) { return a < 0 ? -a : a; }
    static constexpr float Add(float x, float y) { return x + y; }
    static constexpr float Sub(float x, float y) { return x - y; }
    static constexpr float Mul(float x, float y) { return x * y; }
    static constexpr float Div(float x, float y) { return x / y; }
    static float Sqrt(float x);

    static float Sin(float degrees);
    static float Cos(float degrees);
    static float Tan(float degrees);  // 0 for an infinite angle or NaN
    static float Asin(float a);       // ArgumentException outside -1 to 1 and for NaN
    static float Acos(float a);       // NaN there
    static float Atan(float a);

    // The angle of the point (x, y), a half turn added where y is negative: always from 0 to 180.
    static float Atan2(float x, float y);

    static int FloatToInnerInt(float v);  // times 4096; ArgumentException where an int can't hold it
    static constexpr float InnerIntToFloat(int v) { return static_cast<float>(v) * (1.0f / 4096); }
};

}  // namespace sorel::varnu::m3d4::util3d

namespace sorel {
using varnu::m3d4::util3d::FastMath;
}

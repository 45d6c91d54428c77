#pragma once

#include <cmath>
#include <limits>

#include "base/value/Point.h"

namespace sorel::varnu::math {

// The answer of a hit test: whether there is a hit, and where. A default one is no hit.
struct Hit {
    PointF CrossPoint;
    float DeltaTime = std::numeric_limits<float>::quiet_NaN();  // NaN for no hit

    Hit() = default;
    Hit(bool isHit) : Hit(PointF(NONE, NONE, NONE), isHit ? 1.0f : NONE) {}
    Hit(const PointF& cross, float deltaTime) : CrossPoint(cross), DeltaTime(deltaTime) {}
    Hit(float x, float y, float h, float deltaTime) : Hit(PointF(x, y, h), deltaTime) {}

    bool IsHit() const { return !std::isnan(DeltaTime); }
    explicit operator bool() const { return IsHit(); }

private:
    static constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
};

}  // namespace sorel::varnu::math

namespace sorel {
using varnu::math::Hit;
}

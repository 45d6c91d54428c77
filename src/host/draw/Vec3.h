#pragma once

namespace sorel::host {

// A vertex position: target pixels with y pointing up, and the depth.
struct Vec3 {
    float x = 0;
    float y = 0;
    float z = 0;

    bool operator==(const Vec3&) const = default;
};

}  // namespace sorel::host

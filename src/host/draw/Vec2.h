#pragma once

namespace sorel::host {

// A texture coordinate: 0 to 1 from the left and from the bottom. Also a width and a height.
struct Vec2 {
    float x = 0;
    float y = 0;

    bool operator==(const Vec2&) const = default;
};

}  // namespace sorel::host

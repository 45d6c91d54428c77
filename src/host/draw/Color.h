#pragma once

namespace sorel::host {

// A colour as the renderer takes it: each channel from 0 to 1.
struct Color {
    float r = 0;
    float g = 0;
    float b = 0;
    float a = 0;

    bool operator==(const Color&) const = default;
};

}  // namespace sorel::host

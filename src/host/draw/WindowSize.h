#pragma once

#include <algorithm>

namespace sorel::host {

// The size of the picture: a phone of 240 by 427 units, each a whole number of pixels so that pixel art stays crisp.
struct WindowSize {
    static constexpr int UNITS_WIDE = 240;
    static constexpr int UNITS_HIGH = 427;
    static constexpr int LEAST_ZOOM = 2;
    static constexpr int FRAME = 48;  // what a title bar and borders take; only known once a window is open

    int width = UNITS_WIDE * LEAST_ZOOM;
    int height = UNITS_HIGH * LEAST_ZOOM;

    // The largest that fits on a desktop. A low one cuts the height.
    static constexpr WindowSize Fitting(int desktopWidth, int desktopHeight) {
        const WindowSize room{desktopWidth, std::max(desktopHeight - FRAME, UNITS_HIGH)};
        return {UNITS_WIDE * room.Zoom(), std::min(UNITS_HIGH * room.Zoom(), room.height)};
    }

    constexpr int Zoom() const { return std::max(LEAST_ZOOM, std::min(width / UNITS_WIDE, height / UNITS_HIGH)); }
    constexpr bool operator==(const WindowSize&) const = default;
};

}  // namespace sorel::host

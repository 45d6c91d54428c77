#pragma once

#include <algorithm>

namespace sorel::host {

// The shape that the picture takes in a window: a phone on its side or upright, each unit a whole number of pixels so
// that pixel art stays crisp.
struct WindowSize {
    static constexpr int UNITS = 240;          // the game's square
    static constexpr int UNITS_WIDE = 360;     // what a wide window shows of its height, about
    static constexpr int LEAST_WIDE = 320;     // narrower, the keys beside the square can't be read
    static constexpr int LEAST_UPRIGHT = 320;  // lower, there is no room for the pad below the square
    static constexpr int COMFORTABLE_ZOOM = 2;

    int width = 480, height = 854, zoom = 2;

    static constexpr WindowSize In(int width, int height) {
        const bool isWide = width >= height;
        const int wanted = std::max((height + UNITS_WIDE / 2) / UNITS_WIDE, std::min(height / UNITS, COMFORTABLE_ZOOM));
        const int zoom = std::max(
            isWide ? std::min(wanted, width / LEAST_WIDE) : std::min(width / UNITS, height / LEAST_UPRIGHT), 1);
        const auto whole = [zoom](int side) {
            return (side + zoom - 1) / zoom * zoom;
        };  // the window cuts the last unit
        const int high = whole(height);
        if (!isWide) return {UNITS * zoom, high, zoom};
        return {whole(width), whole(width) == high ? high - zoom : high, zoom};  // a square would be upright
    }
    constexpr bool operator==(const WindowSize&) const = default;
};

}  // namespace sorel::host

#pragma once

#include <algorithm>

namespace sorel::host {

// The picture that a window shows: a phone on its side, which fills it, or an upright one, which fills its height. A
// unit of the game is a whole number of pixels, so that pixel art stays crisp.
struct PictureSize {
    // In units.
    static constexpr int SQUARE = 240;        // what the game is laid out in
    static constexpr int LEAST_LENGTH = 320;  // with less, no keys fit beside or below the square
    static constexpr int WIDE_HEIGHT = 360;   // about what a wide picture shows

    static constexpr int COMFORTABLE_ZOOM = 2;

    int width = 480, height = 854;  // pixels
    int zoom = 2;                   // pixels to a unit

    static constexpr PictureSize In(int windowWidth, int windowHeight) {
        if (windowWidth < windowHeight) {
            const int zoom = std::max(std::min(windowWidth / SQUARE, windowHeight / LEAST_LENGTH), 1);
            return {SQUARE * zoom, windowHeight, zoom};
        }
        const int rounded = (windowHeight + WIDE_HEIGHT / 2) / WIDE_HEIGHT;
        const int wanted = std::max(rounded, std::min(windowHeight / SQUARE, COMFORTABLE_ZOOM));
        const int zoom = std::max(std::min(wanted, windowWidth / LEAST_LENGTH), 1);
        // A square picture would count as upright. The window cuts its last column.
        return {std::max(windowWidth, windowHeight + 1), windowHeight, zoom};
    }
    constexpr bool operator==(const PictureSize&) const = default;
};

}  // namespace sorel::host

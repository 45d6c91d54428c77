#pragma once

namespace sorel::host {

// One finger in one frame, in pixels with y pointing up. The pressed mouse is a finger too.
struct Touch {
    enum Phase { BEGAN, MOVED, STATIONARY, ENDED, CANCELLED };

    int id = 0;
    float x = 0, y = 0;
    float dx = 0, dy = 0;  // since the frame before
    float dt = 0;          // seconds since its last change
    Phase phase = BEGAN;
};

}  // namespace sorel::host

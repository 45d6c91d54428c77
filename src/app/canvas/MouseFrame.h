#pragma once

#include <array>

namespace sorel::varnu::ui {

// What the mouse does in one frame, live or replayed.
struct MouseFrame {
    enum { LEFT, RIGHT };

    std::array<float, 2> scrollDelta_{};
    std::array<float, 3> position_{};  // pixels, y pointing up
    std::array<bool, 2> button_{}, buttonDown_{}, buttonUp_{};
    float wheel_ = 0;
    bool capture_ = false;  // a screenshot is asked for

    static MouseFrame Live(bool capture);
    bool operator==(const MouseFrame&) const = default;
};

}  // namespace sorel::varnu::ui

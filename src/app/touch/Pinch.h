#pragma once

#include <array>
#include <optional>

#include "app/touch/MotionEvent.h"

namespace sorel::varnu::surface {

// How far two fingers on a surface drew apart, in screen pixels.
class Pinch {
public:
    using Points = std::array<std::array<int, 2>, 2>;  // x and y by finger

    void Record(const MotionEvent& event, int touchOffset);
    Points Now() const { return {{{fingers_[0].x, fingers_[0].y}, {fingers_[1].x, fingers_[1].y}}}; }

    int distance = 0;                                           // the change since it was last used
    bool started = false;                                       // nothing was told of the gesture yet
    MotionEvent::Source source = MotionEvent::Source::FINGERS;  // of the last change
    Points begin{};                                             // where both fingers were first seen

private:
    struct Finger {
        int x = 0, y = 0;
        bool down = false;
    };

    std::optional<int> FingerDistance() const;

    std::array<Finger, 2> fingers_;
};

}  // namespace sorel::varnu::surface

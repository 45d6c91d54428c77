/*
 * Reduces one frame's input to single answers: one pointer event for all touches, and one number
 * for a named axis.
 */
#include "host/input/InputSnapshot.h"

#include "host/input/PadAxes.h"

namespace sorel::host {

// A new finger wins at once, then movement, then a lift, in whatever order the touches stand: one
// finger ended and another moved gives DRAG, not RELEASE.
InputSnapshot::PointerEvent InputSnapshot::Pointer() const {
    PointerEvent event = NO_EVENT;
    for (const Touch& touch : touches_) {
        switch (touch.phase) {
            case Touch::BEGAN:
                return PRESS;
            case Touch::MOVED:
                event = DRAG;
                break;
            case Touch::ENDED:
            case Touch::CANCELLED:
                if (event == NO_EVENT) event = RELEASE;
                break;
            case Touch::STATIONARY:
                break;
        }
    }
    return event;
}

float InputSnapshot::Axis(std::string_view name) const {
    if (name == "Mouse ScrollWheel") return scroll_ / 10;
    // The place of the name is the index into axes_, so both must keep the same order and length.
    const auto axis = std::find(std::begin(PAD_AXIS_NAMES), std::end(PAD_AXIS_NAMES), name);
    return axis == std::end(PAD_AXIS_NAMES) ? 0 : axes_[static_cast<size_t>(axis - std::begin(PAD_AXIS_NAMES))];
}

}  // namespace sorel::host

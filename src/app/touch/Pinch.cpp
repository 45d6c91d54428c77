/*
 * Follows the gap between two fingers from event to event. Record measures the old gap before it
 * replaces the fingers, and adds the difference to distance. When a second finger joins, it stores
 * the starting points and sets started.
 */
#include "app/touch/Pinch.h"

#include <algorithm>
#include <cmath>

#include "core/Numbers.h"

namespace sorel::varnu::surface {

void Pinch::Record(const MotionEvent& event, int touchOffset) {
    const int action = event.GetAction();
    const std::optional<int> before = FingerDistance();
    fingers_ = {};
    if (action == MotionEvent::ACTION_CANCEL || action == MotionEvent::ACTION_OUTSIDE) {
        distance = 0;
        return;
    }

    // Only the first two pointers count, and only fingers 0 and 1 that aren't being lifted.
    for (int i = 0; i < std::min(event.GetPointerCount(), 2); i++) {
        const int id = event.GetPointerId(i);
        const int lifted = id == 0 ? MotionEvent::ACTION_POINTER_UP : MotionEvent::ACTION_POINTER_2_UP;
        if (id > 1 || (action & lifted) == lifted) continue;
        fingers_[static_cast<size_t>(i)] = {ToInt(event.GetX(i)), ToInt(event.GetY(i)) + touchOffset, true};
    }
    const std::optional<int> now = FingerDistance();
    if (now && !before) begin = Now();
    started = now && (started || !before);
    // The change adds up only while both this event and the one before had two fingers: gaps of
    // 100, 130 and 120 give 0, 30 and 20.
    distance = now && before ? distance + *now - *before : 0;
    source = event.GetSource();
}

std::optional<int> Pinch::FingerDistance() const {
    const auto& [a, b] = fingers_;
    if (!a.down || !b.down) return {};
    return ToInt(std::hypot(b.x - a.x, b.y - a.y));
}

}  // namespace sorel::varnu::surface

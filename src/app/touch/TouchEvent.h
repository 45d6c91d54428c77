#pragma once

#include <array>
#include <string>

#include "app/touch/MotionEvent.h"
#include "core/Ref.h"

namespace sorel::varnu::surface {

class TouchComponent;

// What a pointer did to one area. Events are reused in the next frame: copy what is needed later.
class TouchEvent {
public:
    static constexpr int TYPE_DOWN = 0;
    static constexpr int TYPE_UP = 1;
    static constexpr int TYPE_ENTER = 2;
    static constexpr int TYPE_LEAVE = 3;
    static constexpr int TYPE_MOVE = 4;  // the press began elsewhere
    static constexpr int TYPE_CLICK = 5;
    static constexpr int TYPE_LOST = 6;  // the pressed area is no longer under the pointer
    static constexpr int TYPE_DRAG = 7;
    static constexpr int TYPE_GRID_DRAG = 8;
    static constexpr int TYPE_CELL_DRAG = 9;
    static constexpr int TYPE_CANCEL = 10;  // the area is gone
    static constexpr int TYPE_PINCH_START = 11;
    static constexpr int TYPE_PINCH = 12;
    static constexpr int TYPE_ON = 13;  // in every frame while the pointer is on it

    TouchEvent() = default;
    TouchEvent(int eventType, Ptr<TouchComponent> area) : type(eventType), component(area) {}

    void Init() { *this = {}; }

    // The pointer is on the area after the event.
    static constexpr bool IsPositive(int type) {
        return type == TYPE_DOWN || type == TYPE_ENTER || type == TYPE_MOVE || type == TYPE_DRAG ||
               type == TYPE_GRID_DRAG || type == TYPE_CELL_DRAG;
    }
    bool IsPositive() const { return IsPositive(type); }
    std::string ToString() const;

    int type = 0;
    int x = 0, y = 0;              // game units
    int dx = 0, dy = 0;            // from the press; or grid steps, or cell column and row
    float speedX = 0, speedY = 0;  // screen pixels per second
    int pinch = 0;                 // change of the distance between two fingers
    MotionEvent::Source pinchSource = MotionEvent::Source::FINGERS;
    std::array<std::array<int, 2>, 2> pinchPointBegin_{};  // by finger, screen pixels
    std::array<std::array<int, 2>, 2> pinchPointNow_{};
    Ptr<TouchComponent> component;
};

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::TouchEvent;
}

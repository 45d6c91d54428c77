#pragma once

#include "base/value/Rect.h"

namespace sorel::varnu::graphics {

// A rectangle by its edges. Width and height are derived and may be negative.
struct Rectangle {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;

    Rectangle() = default;
    Rectangle(int left, int top, int right, int bottom) : left(left), top(top), right(right), bottom(bottom) {}

    void Set(int newLeft, int newTop, int newRight, int newBottom) {
        *this = Rectangle(newLeft, newTop, newRight, newBottom);
    }
    void Set(const Rectangle& other) { *this = other; }

    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    RectF ToRect() const { return Rect(left, top, Width(), Height()); }

    bool operator==(const Rectangle&) const = default;
};

}  // namespace sorel::varnu::graphics

namespace sorel {
using varnu::graphics::Rectangle;
}

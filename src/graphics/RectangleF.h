/*
 * Holds a rectangle as four float edges and derives size and position from them on demand, with
 * conversion from the integer form.
 */
#pragma once

#include "graphics/Rectangle.h"

namespace sorel::varnu::graphics {

// Rectangle with float edges.
struct RectangleF {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    RectangleF() = default;
    RectangleF(float left, float top, float right, float bottom) : left(left), top(top), right(right), bottom(bottom) {}
    // Explicit, because a float can't hold every int: 16777217 becomes 16777216.
    explicit RectangleF(const Rectangle& other)
        : left(static_cast<float>(other.left)),
          top(static_cast<float>(other.top)),
          right(static_cast<float>(other.right)),
          bottom(static_cast<float>(other.bottom)) {}

    void Set(float newLeft, float newTop, float newRight, float newBottom) {
        *this = RectangleF(newLeft, newTop, newRight, newBottom);
    }
    void Set(const RectangleF& other) { *this = other; }
    void Set(const Rectangle& other) { *this = RectangleF(other); }

    float Width() const { return right - left; }
    float Height() const { return bottom - top; }
    // Edges 10, 20, 30, 50 give position 10, 20 and size 20, 30.
    RectF ToRect() const { return {left, top, Width(), Height()}; }

    // Compares the edges exactly, without tolerance; a NaN edge makes a rectangle unequal even to
    // itself.
    bool operator==(const RectangleF&) const = default;
};

}  // namespace sorel::varnu::graphics

namespace sorel {
using varnu::graphics::RectangleF;
}

#pragma once

#include <algorithm>

#include "core/Numbers.h"
#include "host/input/Input.h"

namespace sorel::game {

// Between a surface's units and the screen's pixels, at a scale in percent. The hundredth keeps a whole result from
// being cut to the number below.
inline int ToPixels(float units, float scale) { return ToInt(scale * units / 100 + 0.01F); }
inline int ToUnits(float pixels, float scale) { return ToInt(pixels * 100 / scale + 0.01F); }

// How far a touch area reaches beyond its picture. A finger covers what it means, a mouse points to it; with a mouse an
// area needn't make room for its neighbour either.
inline int ReachOf(int margin) {
    constexpr int MOUSE_REACH = 2;
    return host::Input::GetInstance().IsMouse() ? std::clamp(margin, 0, MOUSE_REACH) : margin;
}

}  // namespace sorel::game

#pragma once

#include "core/Numbers.h"

namespace sorel::game {

// Between a surface's units and the screen's pixels, at a scale in percent. The hundredth keeps a whole result from
// being cut to the number below.
inline int ToPixels(float units, float scale) { return ToInt(scale * units / 100 + 0.01F); }
inline int ToUnits(float pixels, float scale) { return ToInt(pixels * 100 / scale + 0.01F); }

}  // namespace sorel::game

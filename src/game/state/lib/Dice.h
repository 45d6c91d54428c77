#pragma once

#include <algorithm>

#include "base/java/JRandom.h"

namespace sorel::game {

// A number between two bounds in either order, both included. Nothing below 0 is drawn: a range that lies wholly below
// gives its upper end.
inline int DrawBetween(JRandom& random, int a, int b) {
    const int high = std::max(a, b);
    if (a == b || high < 0) return high;
    const int low = std::max(std::min(a, b), 0);
    return low + random.NextInt(high - low + 1);
}

}  // namespace sorel::game

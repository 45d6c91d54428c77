#pragma once

#include <cmath>

#include "core/Numbers.h"

namespace sorel::game {

// A row of Player::mapEnemy_: a monster that comes up along the sailing strip. Places are pixels of the strip.
struct SeaEncounter {
    enum { WAITING, POSITION, HEIGHT, COUNTER, DIRECTION, LEADER, NOT_MET, GROUP, LEVEL, LENGTH };

    static constexpr int HOME_SHORE = 30;  // where the vessel starts

    // A way on the sea chart is twice as long on the strip.
    static int ToStrip(float way) { return std::isinf(way) ? 0 : 2 * ToInt(way); }
};

}  // namespace sorel::game

#pragma once

#include "game/island/map/MapChip.h"
#include "game/state/data/Area.h"

namespace sorel::game {

// Stands over an explored area that hasn't been opened up yet.
struct AreaPin {
    static constexpr int RISE = 24;  // above its cell
    static constexpr int LAYER = 1;  // of RESGAME_SEB_AREA_PARENT_CUR

    static bool StandsOn(const MapChip& chip) {
        const Ptr<Area> area = chip.GetArea();
        return area && area->searchEnd_ == YES && area->break_ == NO;
    }
};

}  // namespace sorel::game

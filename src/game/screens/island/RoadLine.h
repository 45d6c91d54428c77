#pragma once

#include <algorithm>
#include <cstdlib>

#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"

namespace sorel::game {

// The cells from the road's start to the cursor, in a straight line. None before the start is marked.
template <class Visit>
void ForEachCellOfRoad(const GameForm& form, Visit visit) {
    if (!form.HasRoadStart()) return;
    const Map& home = *form.apdat_->player_->GetHomeMap();
    const Ref<MapChip> cursor = form.GetCursorChip();
    const Map::XY start{form.buildRoadStartX_, form.buildRoadStartY_};
    const Map::XY end = cursor ? Map::XY{cursor->GetAX(), cursor->GetAY()} : form.GetCurCellLocation();
    const int axis = std::abs(end[0] - start[0]) > std::abs(end[1] - start[1]) ? 0 : 1;
    Map::XY cell = start;
    for (cell[axis] = std::min(start[axis], end[axis]); cell[axis] <= std::max(start[axis], end[axis]); cell[axis]++) {
        if (const Ref<MapChip>& chip = home.GetAryMapChip(cell[0], cell[1])) visit(*chip);
    }
}

}  // namespace sorel::game

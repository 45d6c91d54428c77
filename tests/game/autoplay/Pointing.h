#pragma once

#include "game/autoplay/Screens.h"

// The cursor on the islands and on the chart, moved by the arrows while the island's life goes on.
namespace sorel::game::play {

void ShowMap(Hands& hands, int type);  // Player::MAP_TYPE_
void PointAt(Hands& hands, const MapChip& cell);
Ref<SubForm> OpenCell(Hands& hands, const MapChip& cell, int screenType);  // of the map that is shown
Ref<SubForm> OpenIsland(Hands& hands, const Island& island);

}  // namespace sorel::game::play

#pragma once

#include "game/island/map/Map.h"

namespace sorel::game {

class Human;

namespace humans {

int GetCellDistance(const Human& guest, const MapChip& chip);  // along the grid's two axes

// The shop or sight that a guest goes to next: the nearest that its stamina allows. When there is none it picks one by
// chance all the same, unless longCut is set.
Ref<MapChip> GetVisitChip(const Human& guest, const Map::Chips& candidates, bool longCut);

}  // namespace humans
}  // namespace sorel::game

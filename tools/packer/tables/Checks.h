#pragma once

#include <vector>

#include "packer/maps/GridMap.h"
#include "packer/tables/World.h"

// What would hang or break the game. Each throws a SourceError for the first fault that it finds.
namespace sorel::packer {

void CheckTables(const World& world);

// Plays the game in thought, from the first morning on, and refuses what is never reached. The maps are the islands'.
void CheckReach(const World& world, const std::vector<GridMap>& maps);

}  // namespace sorel::packer

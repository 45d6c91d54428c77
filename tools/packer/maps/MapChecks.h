#pragma once

#include "packer/maps/GridMap.h"

// What a map must have for the game to work on it. Each throws a SourceError for the first fault that it finds.
namespace sorel::packer {

void CheckIslandMap(const World& world, const Row& island, const GridMap& map);
void CheckChart(const World& world, const GridMap& chart);

}  // namespace sorel::packer

#pragma once

#include <optional>

namespace sorel::game {

class Map;
class MapChip;

// Where open land borders a hidden area, the first hidden cells show as a beach, so that the island doesn't end in a
// straight cut. This is such a cell's frame; nothing for any other.
std::optional<int> GetBorderBeachFrame(const Map& map, const MapChip& chip);

// The first frame of the surf on a cell of water: where high land falls into the sea there is no beach to bring it.
std::optional<int> GetSurfFrame(const Map& map, const MapChip& chip);

}  // namespace sorel::game

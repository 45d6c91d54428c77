/*
 * Picks the frames that make beaches, surf, rivers and roads fit their surroundings. NeighborBits
 * turns a yes-or-no test on four neighbours into a number from 0 to 15, and the tables or a small
 * formula turn that into a frame. The Adjust methods store the frames in the cells, while the two
 * functions for hidden borders and surf only return one. The tests read types, heights and areas
 * but no frames, so the order of the cells doesn't matter.
 */
#include "game/island/map/MapTiling.h"

#include <bit>
#include <cstdint>
#include <cstdlib>

#include "game/island/map/Map.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

// The tables go by four neighbours, the first in the highest bit.
using FrameTable = std::array<int, 16>;
constexpr int ALL_FOUR = 0b1111;

// By which of up, down, left and right are land. Frame 0 is dry sand; it also serves where no shore would fit.
constexpr FrameTable SHORE_FRAMES{0, 0, 0, 0, 0, 23, 19, 5, 0, 17, 21, 1, 0, 7, 3, 0};
// With land on all four sides, by which of up-left, up-right, down-left and down-right are land.
constexpr FrameTable CORNER_FRAMES{0, 0, 0, 0, 0, 0, 0, 15, 0, 0, 0, 11, 0, 9, 13, 0};
// By which of up, down, left and right join.
constexpr FrameTable WAY_FRAMES{0, 4, 6, 1, 5, 14, 13, 9, 7, 12, 15, 10, 2, 8, 11, 3};

using Offsets = std::array<Map::XY, 4>;
// The order of these offsets is the order of the bits, so it must match the tables.
constexpr Offsets EDGES{{{0, -1}, {0, 1}, {-1, 0}, {1, 0}}};
constexpr Offsets CORNERS{{{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}};

template <class Test>
int NeighborBits(const Map& map, const MapChip& chip, const Offsets& offsets, Test test) {
    int bits = 0;
    for (const auto [dx, dy] : offsets) {
        const Ref<MapChip>& neighbor = map.GetAryMapChip(chip.GetAX() + dx, chip.GetAY() + dy, true);
        // A neighbour beyond the map counts as 0. Land above and to the left gives 1010, so index
        // 10 and shore frame 21.
        bits = bits << 1 | (neighbor && test(*neighbor));
    }
    return bits;
}

template <class Test>
int GetShoreFrame(const Map& map, const MapChip& chip, Test isLand) {
    const int land = NeighborBits(map, chip, EDGES, isLand);
    // The corners matter only when all four sides are land: if just up-left is missing, 0111 gives
    // frame 15.
    return land == ALL_FOUR ? CORNER_FRAMES[NeighborBits(map, chip, CORNERS, isLand)] : SHORE_FRAMES[land];
}

bool IsBorderBeach(const Map& map, const MapChip& chip) {
    const auto isOpenLand = [](const MapChip& other) { return other.GetHeight() > 0 && !other.IsAreaClosed(); };
    return chip.IsAreaHidden() && !chip.IsWater() &&
           (NeighborBits(map, chip, EDGES, isOpenLand) != 0 || NeighborBits(map, chip, CORNERS, isOpenLand) != 0);
}

}  // namespace

std::optional<int> GetBorderBeachFrame(const Map& map, const MapChip& chip) {
    if (!IsBorderBeach(map, chip)) return std::nullopt;
    // Among hidden cells only other border beaches count as land; the rest act as sea, which
    // closes the strip towards the hidden side.
    return GetShoreFrame(map, chip, [&](const MapChip& other) {
        return other.IsAreaHidden() ? IsBorderBeach(map, other) : !other.IsWater();
    });
}

std::optional<int> GetSurfFrame(const Map& map, const MapChip& chip) {
    constexpr int WAVES = 2, FIRST_CORNER = 16;
    const auto isHighLand = [](const MapChip& other) {
        return other.GetHeight() > 0 && !other.IsWater() && !other.IsAreaClosed();
    };
    // Sides go before corners and take the frames 2 to 30, two for each combination.
    if (const int sides = NeighborBits(map, chip, EDGES, isHighLand)) return sides * WAVES;
    const int corners = NeighborBits(map, chip, CORNERS, isHighLand);
    if (corners == 0) return std::nullopt;
    // The shift puts the four bits at the top of the byte, so the leading zeros give the place of
    // the first corner: up-left yields (16 + 0) * 2 = 32 and down-right (16 + 3) * 2 = 38. Further
    // corners are ignored.
    return (FIRST_CORNER + std::countl_zero(static_cast<uint8_t>(corners << 4))) * WAVES;
}

void Map::AdjustChip(bool sand) {
    if (sand) AdjustSand();
    AdjustRiver();
    AdjustRoad();
}

void Map::AdjustSand() {
    const auto isLand = [](const MapChip& chip) { return !chip.IsWater(); };
    for (const Ref<MapChip>& chip : allChips_) {
        if (!chip->GetModel().CheckOriginalType(ChipModel::TYPE_BEACH)) continue;
        chip->InitSetFrame(GetShoreFrame(*this, *chip, isLand));
    }
}

// Joins cells of the same type whose heights differ by at most heightSub. Cells joined above and
// below give 1100, so index 12 and frame 2.
void Map::AdjustRoadPattern(int type, int heightSub) {
    for (const Ref<MapChip>& chip : allChips_) {
        if (!chip->GetModel().CheckOriginalType(type)) continue;
        const auto joins = [&](const MapChip& other) {
            return other.GetModel().CheckOriginalType(type) &&
                   std::abs(other.GetHeight() - chip->GetHeight()) <= heightSub;
        };
        chip->SetFrame(WAY_FRAMES[NeighborBits(*this, *chip, EDGES, joins)]);
    }
}

void Map::AdjustRiver() { AdjustRoadPattern(ChipModel::TYPE_RIVER, 0); }
// Roads climb where rivers don't: heights 1 and 3 still join, 1 and 4 do not.
void Map::AdjustRoad() { AdjustRoadPattern(ChipModel::TYPE_ROAD, 2); }

}  // namespace sorel::game

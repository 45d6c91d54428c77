/*
 * Answers questions about the cells of an island: which belong to an area or hold a type of house,
 * and which one lies best for a given point. The list queries filter through Select, while the
 * searches for a single cell hand a score to Best, where the lowest wins and UNFIT rules a cell
 * out. Nothing here changes the map.
 */
#include <fmt/format.h>

#include <cstdlib>

#include "base/runtime/Log.h"
#include "game/island/map/Map.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

constexpr int UNFIT = INT_MAX;

template <class Cells, class Test>
Map::Chips Select(const Cells& chips, Test test) {
    Map::Chips selected;
    for (const Ref<MapChip>& chip : chips) {
        if (test(*chip)) selected.Add(chip);
    }
    return selected;
}

// The first cell with the lowest score, never an UNFIT one.
template <class Cells, class Score>
Ref<MapChip> Best(Cells&& chips, Score score) {
    Ref<MapChip> best;
    int lowest = UNFIT;
    for (const Ref<MapChip>& chip : chips) {
        const int value = score(*chip);
        // As lowest starts at UNFIT, this one test drops unfit cells as well as later ties. An
        // empty list leaves best null.
        if (value >= lowest) continue;
        lowest = value;
        best = chip;
    }
    return best;
}

int Square(int dx, int dy) { return dx * dx + dy * dy; }

template <class Cells>
Ref<MapChip> Nearest(Cells&& chips, int x, int y) {
    // The distance is counted in cells, so the point is converted first; GetNearHouse compares
    // draw coordinates instead.
    const Map::XY cell = Map::GetCellLocation(x, y);
    return Best(chips, [&](const MapChip& chip) { return Square(chip.GetAX() - cell[0], chip.GetAY() - cell[1]); });
}

Ref<MapChip> FirstOfArea(const Map::Chips& chips, int areaID) {
    for (const Ref<MapChip>& chip : chips) {
        if (chip->areaID_ == areaID) return chip;
    }
    return nullptr;
}

// How badly a cell of an area suits as its entrance for somebody who stands on the cell `from`.
int EntranceScore(const Map& map, const MapChip& chip, Map::XY from) {
    bool onBorder = false;
    int score = 0;
    for (int d = 0; d < 4; d++) {
        const Ref<MapChip>& outside = map.GetNeighbor(chip, d);
        // The edge of the map is no border, so a cell that touches only the edge and its own area
        // stays UNFIT.
        if (!outside || outside->areaID_ == chip.areaID_) continue;
        onBorder = true;
        if (outside->IsAreaHidden()) score += 10000;
        if (outside->IsWater() || outside->IsBeach()) score += 1000;
        if (std::abs(outside->GetHeight() - chip.GetHeight()) >= 2) score += 100;
        // Scores add up over the outer sides. A cell with one such side 5 cells away scores 5 and
        // beats a corner with two sides at 3 and 4, which scores 7; a cliff at the single side
        // would make it 105 and lose.
        score += std::abs(outside->GetAX() - from[0]) + std::abs(outside->GetAY() - from[1]);
    }
    return onBorder ? score : UNFIT;
}

}  // namespace

Ref<MapChip> Map::GetNearHouse(const Chips& houses, int x, int y) {
    return Best(houses, [&](const MapChip& chip) {
        const bool empty = chip.building_ && chip.building_->IsEmptyHouse();
        return empty ? Square(chip.GetDrawX() - x, chip.GetDrawY() - y) : UNFIT;
    });
}

Map::Chips Map::GetHouseChip(int modelType) const {
    // For other types the list is empty, even if the map has such chips.
    if (modelType != ChipModel::TYPE_HOME && modelType != ChipModel::TYPE_ENEMY_HOUSE) return Chips();
    return Select(allChips_,
                  [&](const MapChip& chip) { return chip.GetModel().CheckType(modelType) && !chip.IsAreaUnknown(); });
}

Ref<MapChip> Map::GetParentChip(Ptr<const MapChip> chip) const {
    return chip ? FirstOfArea(areaParent_, chip->areaID_) : nullptr;
}

Map::Chips Map::GetAreChips(Ptr<const MapChip> chip) const {
    if (!chip || !chip->GetArea()) return Chips();
    return Select(allChips_, [&](const MapChip& other) { return other.areaID_ == chip->areaID_; });
}

// Null without an area, or when the chosen list has no cell of it.
Ref<MapChip> Map::GetAreaParent(Ptr<const Area> area, bool noLimit) const {
    return area ? FirstOfArea(noLimit ? noLimitAreaParent_ : areaParent_, area->id_) : nullptr;
}

Ref<MapChip> Map::GetNearAreaChip(const Area& area, int x, int y) const {
    const XY from = GetCellLocation(x, y);
    const Ref<MapChip> entrance = Best(allChips_, [&](const MapChip& chip) {
        return chip.areaID_ == area.id_ ? EntranceScore(*this, chip, from) : UNFIT;
    });
    if (entrance) return entrance;

    // From here on the caller still gets a cell: the area's parent, or else the cell at curX_,
    // curY_.
    Log::Error(fmt::format("Area {} has no border on the map of island {}.", area.id_, id_));
    if (const Ref<MapChip> parent = GetAreaParent(&area, true)) return parent;
    const auto [column, row] = GetCellLocation(curX_, curY_);
    // The clamp keeps the index on the map: column -2 becomes 0, and column columns_ becomes
    // columns_ - 1.
    return mapchips_[std::max(std::min(row, rows_ - 1), 0)][std::max(std::min(column, columns_ - 1), 0)];
}

Ref<MapChip> Map::GetNearCircleSea(int x, int y) const { return Nearest(GetCircleSea(), x, y); }
// type must be a valid index into ports_; an empty list gives null.
Ref<MapChip> Map::GetNearPort(int type, int x, int y) const { return Nearest(ports_[type], x, y); }

}  // namespace sorel::game

/*
 * Builds the grid of the sea chart from a text table and answers questions about it: which cell
 * lies under a pixel, which cell stands for an island, where its port is. UnPack makes the cells
 * and then has UpdataMapInfo derive the lists of parent, port, road and rail cells and the bounds.
 * Those lists are snapshots, so a later change to a cell's model or parent flag shows in them only
 * after another UpdataMapInfo.
 */
#include "game/island/map/WorldMap.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/util/StringUtil.h"
#include "game/island/map/Map.h"
#include "game/state/data/Island.h"
#include "game/state/data/WorldChipModel.h"
#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

namespace {

constexpr int MAX_SIDE = 256;

template <class Test>
WorldMap::Chips Select(const WorldMap& map, Test test) {
    WorldMap::Chips selected;
    for (const auto& row : map.mapchips_) {
        for (const Ref<WorldChip>& chip : row) {
            if (test(*chip)) selected.Add(chip);
        }
    }
    return selected;
}

Ref<WorldChip> FirstOfIsland(const WorldMap::Chips& chips, int islandID) {
    for (const Ref<WorldChip>& chip : chips) {
        if (chip->islandID_ == islandID) return chip;
    }
    return nullptr;
}

WorldMap::XY CentreOf(const WorldChip& chip) { return WorldMap::GetCellCenter(chip.GetAX(), chip.GetAY()); }

}  // namespace

void WorldMap::UnPack(const std::string& text) {
    const Array<std::string> lines = StringUtil::Split(text, "\n");
    StringArrayStream head(lines[0], ",");
    head.GetString();
    const int rows = head.GetInt();
    const int columns = head.GetInt();
    // A cell's address has one byte for each coordinate, hence the limit of 256. As the sides are
    // tested first, the product can't overflow. Its "<=" accounts for the head line.
    if (rows < 0 || rows > MAX_SIDE || columns < 0 || columns > MAX_SIDE || lines.Length() <= rows * columns) {
        throw FormatException(
            fmt::format("The world map has {} lines for {} by {} cells.", lines.Length(), rows, columns));
    }

    // A search makes its nodes only when there are none, so those of the former size must go.
    routeMap_ = {};
    mapchips_ = Array<Array<Ref<WorldChip>>>(rows, Array<Ref<WorldChip>>(columns));
    for (int y = 0; y < rows; y++) {
        for (int x = 0; x < columns; x++) {
            mapchips_[y][x] = MakeRef<WorldChip>(x, y);
            mapchips_[y][x]->UnPack(lines[1 + y * columns + x]);
        }
    }
    UpdataMapInfo();
}

void WorldMap::UpdataMapInfo() {
    UpdateMapChipView();
    parentChips_ = Select(*this, [](const WorldChip& chip) { return chip.areaParent_ == YES; });
    portChips_ = Select(*this, [](const WorldChip& chip) { return chip.GetModel()->port_ == YES; });
    roadChips_ = Select(*this, [](const WorldChip& chip) { return chip.GetModel()->road_ == YES; });
    railChips_ = Select(*this, [](const WorldChip& chip) { return chip.GetModel()->railroad_ == YES; });
    // Reset first, so that no cell of an earlier state stays when no parent cell belongs to a home
    // island. Of several the last in row order wins.
    homeIslandChip_ = nullptr;
    for (const Ref<WorldChip>& chip : parentChips_) {
        const Ptr<Island> island = chip->GetIsland();
        if (island && island->homeIsland_ == YES) homeIslandChip_ = chip;
    }
}

// Takes the bounds from the drawn positions, so they change when cells are moved or islands stop
// being hidden. A lone cell drawn at 0, 0 gives x -20, y -22, width 70 and height 54.
void WorldMap::UpdateMapChipView() {
    int left = INT_MAX, top = INT_MAX, right = INT_MIN, bottom = INT_MIN;
    for (const auto& row : mapchips_) {
        for (const Ref<WorldChip>& chip : row) {
            if (chip->IsHidden()) continue;
            left = std::min(left, chip->drawX_ - CHIP_W), right = std::max(right, chip->drawX_ + STEP_X);
            top = std::min(top, chip->drawY_ - CHIP_H), bottom = std::max(bottom, chip->drawY_ + CHIP_H);
        }
    }
    // Without a visible cell the limits still hold their start values, whose difference would
    // overflow.
    if (left > right) left = top = right = bottom = 0;
    mapBBoxX_ = viewX_ = left;
    mapBBoxY_ = viewY_ = top - 13;
    mapBBoxW_ = viewW_ = right - left + 2 * CHIP_W;
    mapBBoxH_ = viewH_ = bottom - top + 4 * CHIP_H;
}

Ref<WorldChip> WorldMap::GetAryMapChip(int x, int y) const { return CheckRange(x, y) ? mapchips_[y][x] : nullptr; }

// The offsets run along the grid's axes, not the screen's: five units of ofsx lead to the centre
// of the next cell in x. Cell 3, 1 has its centre at 30, 25.
WorldMap::XY WorldMap::GetCellCenter(int x, int y, int ofsx, int ofsy) {
    return {GetIsometricX(x, y) + (ofsx - ofsy) * 2 + STEP_X, GetIsometricY(x, y) + ofsx + ofsy + STEP_Y};
}

// Counts half cells along both grid axes and halves them at the end. Pixel 30, 25 gives across 107
// and down 103, hence cell 3, 1.
WorldMap::XY WorldMap::GetCellLocation(int px, int py) {
    // Counted from 50 cells outside the grid, so that the first divisions round down also left of and above it.
    const int across = (px + py * STEP_X / STEP_Y + 990) / STEP_X;
    const int down = (py + px * STEP_Y / -STEP_X + 505) / STEP_Y;
    return {(across - 100) / 2, (down - 100) / 2};
}

Ref<WorldChip> WorldMap::GetParentChip(Ptr<const WorldChip> chip) const {
    return chip ? FirstOfIsland(parentChips_, chip->islandID_) : nullptr;
}

Ref<WorldChip> WorldMap::GetParentChip(const Island& island) const { return FirstOfIsland(parentChips_, island.id_); }
Ref<WorldChip> WorldMap::GetPortChip(int islandIndex) const { return FirstOfIsland(portChips_, islandIndex); }

std::optional<WorldMap::XY> WorldMap::GetPortPoint(int islandIndex) const {
    const Ref<WorldChip> port = GetPortChip(islandIndex);
    return port ? std::optional(CentreOf(*port)) : std::nullopt;
}

std::optional<WorldMap::XY> WorldMap::GetPortPoint(const Island& island) const { return GetPortPoint(island.id_); }

std::optional<WorldMap::XY> WorldMap::GetPortPoint(const Map& map) const {
    for (const Ref<WorldChip>& port : portChips_) {
        if (port->GetIsland()->mapIndex_ == map.id_) return CentreOf(*port);
    }
    return std::nullopt;
}

// Reads the grid itself and not the lists, so it is up to date without UpdataMapInfo. Sea cells
// that belong to the island are included.
WorldMap::Chips WorldMap::GetIslandGroup(int islandId) const {
    return Select(*this, [&](const WorldChip& chip) { return chip.islandID_ == islandId; });
}

}  // namespace sorel::game

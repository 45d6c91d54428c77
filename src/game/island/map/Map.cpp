/*
 * Finds cells by grid position, converts between cells and pixels of the diamond view, and
 * measures the visible part of the island. The conversions are integer arithmetic without any map
 * state. The bounds depend on which areas are hidden, so they must be measured again when that
 * changes.
 */
#include "game/island/map/Map.h"

#include <algorithm>

#include "game/state/AppData.h"

namespace sorel::game {

namespace {

// Lookups return references, so their null needs an object that outlives the call.
const Ref<MapChip> NO_CHIP;

}  // namespace

const Ref<MapChip>& Map::GetAryMapChip(int ax, int ay, bool force) const {
    if (!CheckRange(ax, ay)) return NO_CHIP;
    const Ref<MapChip>& chip = allChips_[ay * columns_ + ax];
    return force || !chip->IsAreaHidden() ? chip : NO_CHIP;
}

const Ref<MapChip>& Map::GetNeighbor(const MapChip& chip, int direction) const {
    const auto& step = AppData::DIRECT1[direction];
    return GetAryMapChip(chip.GetAX() + step[0], chip.GetAY() + step[1], true);
}

Map::XY Map::GetCellLocation(int x, int y) {
    // Counted from 50 cells outside the grid, so that the first divisions round down also left of and above it.
    const int across = (x + y * STEP_X / STEP_Y + 2970) / STEP_X;
    const int down = (y + x * STEP_Y / -STEP_X + 1515) / STEP_Y;
    // Pixel 60, 30 gives 103 across and 101 down, hence cell 1, 0, whose centre it is.
    return {(across - 100) / 2, (down - 100) / 2};
}

Map::XY Map::GetCellCenter(int xi, int yi, int ofsx, int ofsy) {
    // An ofsx of 15 moves 30 right and 15 down, to the centre of the next column's cell.
    return {GetIsometricX(xi, yi) + (ofsx - ofsy) * 2 + STEP_X, GetIsometricY(xi, yi) + ofsx + ofsy + STEP_Y};
}

std::array<Map::XY, 2> Map::GetCrossPoint(int x1, int y1, int x2, int y2) {
    const auto corner = [](int topX, int topY) {
        return XY{TransormIsometricViewX(topX, topY), TransormIsometricViewY(topX, topY)};
    };
    return {corner(TransormTopViewX(x2, y2), TransormTopViewY(x1, y1)),
            corner(TransormTopViewX(x1, y1), TransormTopViewY(x2, y2))};
}

void Map::UpdateMapChipView() {
    int left = INT_MAX, top = INT_MAX, right = INT_MIN, bottom = INT_MIN;
    for (const Ref<MapChip>& chip : allChips_) {
        if (chip->IsAreaHidden()) continue;
        const int x = chip->GetDrawX(), y = chip->GetDrawY();
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
    }
    // With no visible cell the limits are still INT_MAX and INT_MIN, and the subtractions below
    // would overflow.
    if (left > right) left = top = right = bottom = 0;

    bboxX_ = left;
    bboxY_ = top;
    bboxW_ = right - left + CHIP_W;
    bboxH_ = bottom - top + CHIP_H;

    // The camera may go a little beyond the cells, and further at the top, where things stand tall.
    mapBBoxX_ = viewX_ = left - CHIP_W;
    mapBBoxY_ = viewY_ = top - CHIP_H - 43;
    mapBBoxW_ = viewW_ = (right + STEP_X) - (left - CHIP_W) + 2 * CHIP_W;
    mapBBoxH_ = viewH_ = (bottom + CHIP_H) - (top - CHIP_H) + 4 * CHIP_H;
}

}  // namespace sorel::game

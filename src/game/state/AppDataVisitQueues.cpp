// A queue is no object: it is all who head for one cell, each with the number of its place.
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/state/AppData.h"

namespace sorel::game {

namespace {

bool HeadsFor(const Human& human, int xi, int yi) { return human.visitChipAx_ == xi && human.visitChipAy_ == yi; }

}  // namespace

// Gives the highest place number, or -1 if nobody of this type heads for the cell. It can differ
// from GetGoVisitNum when places have become free: with people at 0 and 3 it gives 3, while the
// count is 2.
int AppData::GetVisitLastLineQueueIndex(int humanType, int xi, int yi) const {
    int last = -1;
    for (const Ref<Human>& human : humans_[humanType]) {
        if (HeadsFor(*human, xi, yi)) last = std::max(last, human->visitQueueIndex_);
    }
    return last;
}

int AppData::GetGoVisitNum(int humanType, int xi, int yi) const {
    int count = 0;
    for (const Ref<Human>& human : humans_[humanType]) count += HeadsFor(*human, xi, yi);
    return count;
}

AppData::XY AppData::GetVisitOrderPosition(int ax, int ay, int index, int dir) {
    constexpr int PLACE_X = 8, PLACE_Y = 4;
    const auto [x, y] = Map::GetCellCenter(ax, ay);
    // Those beyond the end of the table all share its last place.
    const auto [ox, oy] = VISIT_QUEUE_OFFSET[std::min(index, VISIT_QUEUE_OFFSET.Length() - 1)];
    // Turns the offset by quarter turns to suit the direction, then projects it onto the slanted
    // grid. An offset of (1, 0) moves 8 right and 4 down for DIR_UP, but 8 left and 4 down for
    // DIR_RIGHT.
    const auto [b, a] = dir == Human::DIR_UP      ? XY{ox, oy}
                        : dir == Human::DIR_RIGHT ? XY{-oy, ox}
                        : dir == Human::DIR_DOWN  ? XY{-ox, -oy}
                                                  : XY{oy, -ox};
    return {x + (b - a) * PLACE_X, y + (b + a) * PLACE_Y + Human::humanMoveOffset_};
}

}  // namespace sorel::game

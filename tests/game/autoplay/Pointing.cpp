/*
 * Steers the cursor over the maps with held arrow keys and presses on what it has come to point
 * at. PointAt and OpenCell work on the map that is already shown, while OpenIsland first switches
 * to the world chart through ShowMap. MoveAlong does the travelling, one axis after the other, and
 * reads the cursor anew as the frames go by. A window that opens during a move, a cursor that
 * doesn't arrive or a target that is missed ends in Interrupted.
 */
#include "game/autoplay/Pointing.h"

#include "game/island/map/WorldMap.h"

namespace sorel::game::play {
namespace {

using XY = GameForm::XY;

// Gaps from -2 to 2 count as arrived. That is wider than a step of 3, so such a step can't jump
// across it: from a gap of 4 it leads to 1.
constexpr int NEAR = 2;           // pixels: the slowest step is 3
constexpr int FASTEST_STEP = 12;  // nearer than this, a held arrow would pass the goal
constexpr int MOST_FRAMES = 1500;

int ShownMap() {
    if (IslandScreen().state_ == GameForm::STATE_MAP) return Player::MAP_TYPE_WORLD;
    return Me().currentMapIndex_ == Player::MAP_SEARCH ? Player::MAP_TYPE_SEARCH : Player::MAP_TYPE_HOME;
}

void MoveAlong(Hands& hands, int axis, int goal, const std::function<bool()>& hasArrived) {
    const auto gap = [&] { return goal - IslandScreen().GetCursor()[axis]; };
    int frames = 0;
    while (std::abs(gap()) > NEAR && !hasArrived()) {
        if (++frames > MOST_FRAMES) throw Interrupted("the cursor doesn't get there");
        const int direction = gap() > 0 ? 1 : -1;
        const Keys key = axis == 0 ? (direction > 0 ? Keys::Right : Keys::Left) : direction > 0 ? Keys::Down : Keys::Up;
        hands.Hold(key);
        // Waits at least one frame, so a gap of 3 to 12 is closed by short taps and only a larger
        // one by a long hold. The product turns negative once the goal is passed, which ends the
        // hold, and the next round picks the opposite key.
        do {
            hands.Wait();
        } while (IsOnIsland() && gap() * direction > FASTEST_STEP && ++frames < MOST_FRAMES && !hasArrived());
        // The arrow goes up before the check for a window, so the exception doesn't leave it held.
        hands.Release(key);
        hands.Wait();
        if (!IsOnIsland()) throw Interrupted("a window has opened over the map");
    }
}

void MoveTo(Hands& hands, XY goal, const std::function<bool()>& hasArrived) {
    for (const int axis : {0, 1}) MoveAlong(hands, axis, goal[axis], hasArrived);
}

// Somebody who stands under the cursor would be selected in place of the cell, so there are several points to try.
void AimInto(Hands& hands, const MapChip& cell, int attempt) {
    static constexpr std::array<XY, 4> ASIDE = {{{-14, 0}, {14, 0}, {0, 7}, {0, -6}}};
    // The eight attempts of PointAt go through the four points twice; by the second round,
    // somebody in the way may have walked on.
    const auto [dx, dy] = ASIDE[attempt % ASIDE.size()];
    const int top = World().IsSelectModeNormal() ? cell.GetDrawY() : cell.GetDrawHeightY();
    MoveTo(hands, {cell.GetDrawX() + Map::STEP_X + dx, top + Map::STEP_Y + dy}, [] { return false; });
}

// The key acts on what the cursor shows, and shows it first.
void PressOnMap(Hands& hands) {
    if (!IslandScreen().IsPointing()) hands.Press(Keys::Select);
    hands.Press(Keys::Select);
}

}  // namespace

void ShowMap(Hands& hands, int type) {
    ReturnToIsland(hands);
    if (ShownMap() == type) return;
    const Ref<GameForm> form = World().frmGame_;
    PressUntil(hands, form, Keys::Soft1, [&] { return form->state_ == GameForm::STATE_MAP_SELECT; });
    PressUntil(hands, form, Keys::Right, [&] { return form->mapSelectList_[form->mapChangeSelect_] == type; });
    hands.Press(Keys::Select);
    // The island form counts as ready only when its fade is over.
    ReturnTo(hands, form);
}

void PointAt(Hands& hands, const MapChip& cell) {
    constexpr int ATTEMPTS = 8;
    ReturnTo(hands, World().frmGame_);
    for (int attempt = 0; attempt < ATTEMPTS; attempt++) {
        AimInto(hands, cell, attempt);
        // Compared by address, so the cell must be the shown map's own object and not a copy.
        if (IslandScreen().GetCursorChip() == &cell && !IslandScreen().focus_) return;
    }
    throw Interrupted(fmt::format("cell {},{} can't be pointed at", cell.GetAX(), cell.GetAY()));
}

Ref<SubForm> OpenCell(Hands& hands, const MapChip& cell, int screenType) {
    PointAt(hands, cell);
    PressOnMap(hands);
    return Await(hands, screenType);
}

Ref<SubForm> OpenIsland(Hands& hands, const Island& island) {
    constexpr XY INTO_CELL = {10, 5};
    ShowMap(hands, Player::MAP_TYPE_WORLD);
    const WorldMap& chart = *World().worldMap_;
    const Ref<WorldChip> cell = chart.GetParentChip(island);
    MoveTo(hands, {cell->GetDrawX() + INTO_CELL[0], cell->GetDrawY() + INTO_CELL[1]}, [] { return false; });
    if (chart.GetParentChip(IslandScreen().GetCursorWorldChip()) != cell)
        throw Interrupted("the cursor misses the island");
    PressOnMap(hands);
    return Await(hands, SubForm::TYPE_ISLAND_INFO);
}

}  // namespace sorel::game::play

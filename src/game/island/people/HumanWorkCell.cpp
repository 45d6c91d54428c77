/*
 * Finds a cell to work at, holds it and gives it up again. SetWorkPos searches around the home for
 * harvests and training, with area remembering between calls what this round has already visited;
 * CheckBuildChip picks the nearest free building site instead. A claim consists of workX_, workY_,
 * workChipModelID_ and the building's buildWorker_ flag, which ClaimWorkChip sets, CheckWorkChip
 * compares in part and ClearWork resets. The powers at the end combine the person's own values
 * with those of the house.
 */
#include <algorithm>
#include <cstdlib>

#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"

namespace sorel::game {
namespace {

constexpr int8_t VISITED = 0, NOT_VISITED = 1;

bool CanHarvest(const Ref<MapChip>& chip) { return chip && chip->building_ && chip->building_->CheckHarvest(); }

bool HasHarvestAroundHome(const Human& human) {
    for (int dy = -1; dy <= 1; dy++) {
        for (int dx = -1; dx <= 1; dx++) {
            if ((dx || dy) && CanHarvest(human.map_->GetAryMapChip(human.homeX_ + dx, human.homeY_ + dy))) return true;
        }
    }
    return false;
}

// Goes by the work positions of residents and enemies alike, not by the buildWorker_ flag.
bool IsTakenByOther(const Human& human, const MapChip& chip) {
    for (const int list : {HUMAN_RESIDENT, HUMAN_ENEMY}) {
        for (const Ref<Human>& other : AppData::GetInstance().humans_[list]) {
            if (other != &human && other->workX_ == chip.GetAX() && other->workY_ == chip.GetAY()) return true;
        }
    }
    return false;
}

// PASS_TWO makes the search also jump over the cell that follows, which is neither judged nor
// marked as visited.
enum Verdict { TAKE, PASS, PASS_TWO };

Verdict JudgeNewCell(const Human& human, const Ref<MapChip>& chip) {
    const bool trains =
        human.type_ == Human::TYPE_ENEMY && chip && chip->building_ && chip->GetModel().CheckType(ChipModel::TYPE_DOJO);
    // Either half of the first test implies that chip is not null, so the order keeps
    // CheckSearchEnd from being called on nothing.
    if (!(trains || CanHarvest(chip)) || !chip->CheckSearchEnd()) return PASS;
    if (trains && !AppData::GetInstance().player_->GetMaster(chip->GetAX(), chip->GetAY())) return PASS_TWO;
    return IsTakenByOther(human, *chip) ? PASS_TWO : TAKE;
}

// Within a round, only a ripe harvest is worth coming back for.
Verdict JudgeVisitedCell(const Human& human, const Ref<MapChip>& chip) {
    // A training cell is not taken a second time in a round, since only a harvest passes here.
    const bool isRipe = CanHarvest(chip) && chip->CheckSearchEnd() && chip->building_->harvestIcon_ != -1;
    return isRipe && !IsTakenByOther(human, *chip) ? TAKE : PASS;
}

bool IsAllVisited(const Array<Array<int8_t>>& area) {
    return std::ranges::none_of(area,
                                [](const Array<int8_t>& row) { return std::ranges::count(row, NOT_VISITED) > 0; });
}

}  // namespace

bool Human::IsRoundDone() const { return IsAllVisited(workArea_); }

// A cursor leaves the home downwards and circles it in growing rings, turning at the edge of the area.
Human::WorkSearch Human::SetWorkPos(Array<Array<int8_t>>& area) {
    static constexpr std::array<Position, 4> workDir = {{{0, 1}, {-1, 0}, {0, -1}, {1, 0}}};
    constexpr int MAX_STEPS = 50;
    // The middle of area stands for the home, so an index minus center is the offset from the home
    // on the map.
    const int center = area.Length() / 2;

    if (!HasHarvestAroundHome(*this)) return WORK_NOTHING_NEAR;
    // A finished round is reopened only when the next search starts. Until then IsRoundDone can
    // still see that it is over.
    if (IsAllVisited(area)) AppData::ArrayInit(area, NOT_VISITED);
    // The home has to be marked by hand after a reset; otherwise it would keep the round from ever
    // being complete.
    area[center][center] = VISITED;

    int column = center, row = center;
    size_t dir = 0;
    int step = 0;
    for (int ring = 1; step < MAX_STEPS && ring <= center; step++) {
        const auto [dx, dy] = workDir[dir];
        const bool inArea = AppData::CheckLength(area, row + dy) && AppData::CheckLength(area[0], column + dx);
        // From the home the cursor goes 1 down, 1 left, 2 up and 2 right; then ring 2 begins with
        // 3 down. A turn moves nothing but still uses up one of the steps.
        if (!inArea || std::max(std::abs(column + dx - center), std::abs(row + dy - center)) > ring) {
            dir = (dir + 1) % workDir.size();
            // A turn forced by the edge does not widen the ring. On the outermost ring the cursor
            // can thus go on down the last column, and MAX_STEPS is what stops it from circling
            // there.
            if (inArea && dir == 0) ring++;
            continue;
        }
        column += dx;
        row += dy;
        const Ref<MapChip>& chip = map_->GetAryMapChip(homeX_ + column - center, homeY_ + row - center);
        // The cell is marked whatever the verdict, so a cell passed over now is judged as a
        // visited one for the rest of the round.
        const bool isNew = std::exchange(area[row][column], VISITED) == NOT_VISITED;
        const Verdict verdict = isNew ? JudgeNewCell(*this, chip) : JudgeVisitedCell(*this, chip);
        if (verdict == TAKE) {
            workX_ = chip->GetAX();
            workY_ = chip->GetAY();
            return WORK_FOUND;
        }
        if (verdict == PASS_TWO) {
            column += dx;
            row += dy;
        }
    }
    if (step >= MAX_STEPS) workX_ = workY_ = -1;
    return WORK_NONE_FREE;
}

bool Human::CheckBuildChip() {
    Ref<MapChip> site;
    int64_t nearest = 0;
    for (const Ref<MapChip>& chip : map_->buildPos_) {
        if (!chip->building_ || chip->building_->buildWorker_ == YES) continue;
        const int64_t dx = chip->GetDrawX() - drawX_, dy = chip->GetDrawY() - drawY_;
        // Squared distances are enough for comparing. While site is null, nearest means nothing,
        // so site is tested first; of equally near sites the earlier one stays.
        if (site && dx * dx + dy * dy >= nearest) continue;
        site = chip;
        nearest = dx * dx + dy * dy;
    }
    if (!site) return false;

    workMode_ = WORK_MODE_BUILD;
    // Claimed before the walk begins, so that the test of buildWorker_ above keeps other builders
    // from setting out for the same site.
    ClaimWorkChip(*site);
    AddCommandState(STATE_BUILD);
    AddCommandMoveRoute(site->GetCenter());
    AddCommandBuild(humans::WORK_TIME);
    return true;
}

Ref<MapChip> Human::GetWorkChip() const { return map_ ? map_->GetAryMapChip(workX_, workY_) : nullptr; }

void Human::ClaimWorkChip(MapChip& chip) {
    chip.building_->buildWorker_ = YES;
    workX_ = chip.GetAX();
    workY_ = chip.GetAY();
    // Remembered so that CheckWorkChip notices when something else has taken the place of this
    // chip.
    workChipModelID_ = chip.GetModelID();
}

// True means that the work can't go on: the chip or building is gone, is under construction or is
// of another model. The worker's picture is cleared in that case.
bool Human::CheckWorkChip() {
    const Ref<MapChip> chip = GetWorkChip();
    if (chip && chip->building_ && !chip->building_->IsBuild() && chip->GetModelID() == workChipModelID_) return false;
    ClearWorkerSeb();
    return true;
}

void Human::ClearWork() {
    // Has to come before the position is reset, since GetWorkChip finds the building through it.
    if (const Ref<MapChip> chip = GetWorkChip(); chip && chip->building_) chip->building_->buildWorker_ = NO;
    workGetEffect_.Clear();
    workMode_ = WORK_MODE_NORMAL;
    shopHarvest_ = -1;
    workX_ = workY_ = workChipModelID_ = -1;
    ClearWorkerSeb();
    overwriteSeb_ = -1;
    frame_ = 0;
}

void Human::MoveInto(MapChip& house) {
    homeX_ = house.GetAX();
    homeY_ = house.GetAY();
    house.building_->humanHouseID_ = id_;
}

// A base of 7 in a house with civilization 23 and an extra of 2 gives 7 + 4 + 2 = 13. The floor of
// 1 keeps work from standing still.
int Human::GetWorkPow() const {
    int power = 0;
    if (type_ == TYPE_ENEMY) power = enemyModel_->GetParam(Enemy::PARAM_WORK_MAX);
    if (type_ == TYPE_RESIDENT) power = GetCharacter()->GetWorkPow();
    if (const Ref<MapChip> house = GetHouseChip()) {
        power += house->building_->GetParam(ChipModel::PARAM_CIVILIZATION) / 5 + house->GetModel().houseAddWorkPow_;
    }
    return std::max(power, 1);
}

// 10 without a house. With a healing power of 3 and an at-home value of 23 it is 6 + 4 = 10 as
// well, so a poor house can heal less than none.
int Human::GetHealPow() const {
    const Ref<MapChip> house = GetHouseChip();
    if (!house) return 10;
    return 2 * house->GetModel().houseHealPow_ + house->building_->GetParam(ChipModel::PARAM_AT_HOME) / 5;
}

}  // namespace sorel::game

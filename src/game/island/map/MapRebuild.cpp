/*
 * Decides when a building may be rebuilt into another model and when a rebuilt one falls back.
 * RebuildCheck looks at a cell or the square around it, first undoing rebuilds whose recipe no
 * longer holds, then marking candidates and setting their wait. UpdataRebuildWait counts that wait
 * down step by step and makes the offer when it reaches 0. Both directions test the same list of
 * recipes, and they clear livingChipsKnown_ so that the island's step picks up the change.
 */
#include "game/ids/Common.h"
#include "game/ids/Events.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

constexpr int CHECK_RADIUS = 4;

// Steps from finding a recipe until the rebuild is offered.
constexpr int8_t WAIT_AFTER_BUILDING = 127;
// Counted down once per step, so the offer comes on the fifth.
constexpr int8_t WAIT_AFTER_STAY = 5;

void ClearCandidate(Building& building) {
    building.rebuild_ = building.rebuildOk_ = NO;
    building.rebuildWait_ = 0;
}

// Marks the recipes that hold for the cell as found, and tells whether there is one.
bool FindRecipes(Map& map, MapChip& chip, bool setEvent) {
    const Ref<Human> resident = chip.building_->GetHouseHuman();
    bool found = false;
    // The loop goes on after a match, because each recipe that holds has to be marked as found,
    // not just the first.
    for (Rebuild& recipe : AppData::GetInstance().rebuildList_) {
        if (!recipe.CheckRebuild(resident, map, &chip, setEvent, chip.GetModelID())) continue;
        recipe.find_ = YES;
        found = true;
    }
    return found;
}

void AnnounceRebuild(const Building& building) {
    AppData& apdat = AppData::GetInstance();
    const Ref<Human> resident = building.GetHouseHuman();
    if (!resident) {
        apdat.StartEvent(EV_NATURE_REBUILD, Talk::TYPE_OPERATOR, 0, building.GetModel().name_);
    } else if (resident->type_ == Human::TYPE_ENEMY) {
        // An enemy is named by its place in the enemy list, other residents by their character
        // index.
        apdat.StartEvent(EV_REBUILD_OK, Talk::TYPE_RESIDENT_ENEMY, apdat.humans_[HUMAN_ENEMY].IndexOf(resident), "");
    } else {
        apdat.StartEvent(EV_REBUILD_OK, Talk::TYPE_CHARACTER, resident->characterIndex_, "");
    }
}

}  // namespace

void Map::RebuildCheck(MapChip& target, bool circle) {
    if (!target.building_) return;
    const auto chips = GetSquare(target, circle ? CHECK_RADIUS : 0);
    if (circle) {
        // Falling back changes models, which the recipes of neighbouring cells may ask for, so the
        // whole square is settled before the first candidate is judged.
        for (const Ref<MapChip>& chip : chips) DownGradeCheck(*chip);
    }
    for (const Ref<MapChip>& chip : chips) {
        if (!chip->building_) continue;
        Building& building = *chip->building_;
        // RebuildCheckOne clears these three values, so they are saved to tell a new candidate
        // from an old one and to carry its wait over.
        const bool wasCandidate = building.rebuild_ == YES;
        const Flag oldOk = building.rebuildOk_;
        const int8_t oldWait = building.rebuildWait_;
        RebuildCheckOne(*chip);
        if (building.rebuild_ != YES) continue;
        if (building.IsBuild()) {
            // A building under construction can't be offered a rebuild, though the recipes found
            // for it stay marked.
            ClearCandidate(building);
        } else if (wasCandidate) {
            // Building next to it ends the wait: the next step shows the mark and says what it means.
            building.rebuildOk_ = circle && oldWait == 0 ? YES : oldOk;
            // A wait of 90 drops to 1 and ends at the next countdown; a wait that was already 0
            // stays 0, and the line above keeps the offer open. Without circle both values are
            // just restored.
            building.rebuildWait_ = circle ? std::min<int8_t>(oldWait, 1) : oldWait;
        } else if (!circle) {
            building.rebuildWait_ = WAIT_AFTER_STAY;
        }
    }
}

void Map::RebuildCheckOne(MapChip& chip) {
    Building& building = *chip.building_;
    ClearCandidate(building);
    if (!FindRecipes(*this, chip, true)) return;
    building.rebuild_ = YES;
    building.rebuildWait_ = WAIT_AFTER_BUILDING;
    // The step counts down only the waits of cells in the living list, so the list must be built
    // anew to include this one.
    livingChipsKnown_ = false;
}

// Tells whether some recipe still leads from srcModelID to dstModelID under the present conditions
// of the cell.
bool Map::CheckReBuild(MapChip& chip, int srcModelID, int dstModelID) {
    const Ref<Human> resident = chip.building_ ? chip.building_->GetHouseHuman() : nullptr;
    for (Rebuild& recipe : AppData::GetInstance().rebuildList_) {
        if (recipe.dstChip_ == dstModelID && recipe.CheckRebuild(resident, *this, &chip, true, srcModelID)) return true;
    }
    return false;
}

void Map::DownGradeCheck(MapChip& chip) {
    constexpr int8_t MARK_FRAMES = 20;
    if (!chip.building_ || !chip.building_->IsRebuild() || chip.building_->IsBuild()) return;  // judged when it stands
    const Ref<Human> resident = chip.building_->GetHouseHuman();
    // Works on a copy, since Build is called below and the shortened history is written to the
    // building afterwards.
    Vector<int16_t> history = chip.building_->buildHistory_;
    // Goes back one model at a time, the latest first. With history A, B under the present C, it
    // asks whether B to C still holds; if not, B is built and A to B is asked next. It stops at
    // the first step that holds or at the oldest model.
    while (!history.IsEmpty()) {
        const int former = history[history.Size() - 1];
        if (CheckReBuild(chip, former, chip.GetModelID())) return;
        history.RemoveElementAt(history.Size() - 1);

        chip.Build(former);
        livingChipsKnown_ = false;
        Building& building = *chip.building_;
        building.buildHistory_ = history;
        building.build_ = NO;
        building.humanHouseID_ = resident ? resident->id_ : -1;
        building.downGradeFrame_ = MARK_FRAMES;
        // The gains depend on the models that stand, so they are recomputed before the next recipe
        // is tested.
        ColParam(false);
        AppData::GetInstance().eventList_[EV_FIRST_DOWN_GRADE].ExeEvent();
    }
}

void Map::UpdataRebuildWait(MapChip& chip) {
    Building& building = *chip.building_;
    // The countdown happens inside this condition: only the call that brings the wait from 1 to 0
    // gets past it. The cell must have a building.
    if (building.rebuild_ != YES || building.rebuildWait_ <= 0 || --building.rebuildWait_ > 0) return;
    AppData& apdat = AppData::GetInstance();
    building.rebuildOk_ = YES;
    AnnounceRebuild(building);
    // Called for the marks it sets on the recipes; the result isn't needed.
    FindRecipes(*apdat.player_->GetHomeMap(), chip, false);
    if (apdat.CheckEvent(EV_FIRST_REBUILD_OK)) return;
    // The camera moves to the building only if the home island is in view; the event starts either
    // way.
    if (apdat.frmGame_->IsHomeView()) {
        FormManager::GetInstance().Push(
            SubForm::CreateMoveCamera(chip.GetDrawX() + STEP_X, chip.GetDrawHeightY() + STEP_Y));
    }
    apdat.StartEvent(EV_FIRST_REBUILD_OK);
}

}  // namespace sorel::game

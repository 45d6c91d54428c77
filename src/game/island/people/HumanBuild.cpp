/*
 * Carries a worker's building job from the walk to the site up to the finished building, one
 * island step per call of Build. The phase is kept in the command and the progress in the
 * building's buildTime_, so a tired worker's next command continues where the last one stopped.
 * Hammer adds progress until the building is full or the stamina is gone. After a last stroke and
 * a pause, either Complete opens features and updates the map, or a rest and another building
 * command are queued.
 */
#include <algorithm>

#include "game/ids/Balloons.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game::humans {
namespace {

// Without the tool the work is done with bare hands.
int GetBuildSeb(const ChipModel& model) {
    const bool plants = model.GetBuildType() == ChipModel::BUILD_TYPE_PLANT;
    const int tool = plants ? Survival::TYPE_GROW : Survival::TYPE_BREAK_ROCK;
    if (!AppData::GetInstance().player_->GetSurvival(tool)) return RESBODY_SEB_HARVEST;
    return plants ? RESBODY_SEB_WATER : RESBODY_SEB_BUILD;
}

// The first building of some kinds opens a part of the game.
void OpenFeature(const ChipModel& model) {
    AppData& apdat = AppData::GetInstance();
    Player& player = *apdat.player_;
    // The flag goes on only when StartEvent returns true; otherwise the player's flags stay as
    // they are.
    const auto openWith = [&](int event, int flag) {
        if (apdat.StartEvent(event)) player.EventFlagOn(flag);
    };
    switch (model.type_) {
        case ChipModel::TYPE_ENEMY_HOUSE:
            apdat.StartEvent(EV_BUILD_ENEMY_HOUSE);
            break;
        case ChipModel::TYPE_RESEARCH:
            openWith(EV_BUILD_RESEARCH_HOUSE, Player::FLAG_RESEARCH_OK);
            break;
        case ChipModel::TYPE_GACHA_SHOP:
            openWith(EV_BUILD_GACHA_SHOP, Player::FLAG_GACHA_OK);
            break;
        case ChipModel::TYPE_GOLD_SHOP:
            openWith(EV_BUILD_GOLD_SHOP, Player::FLAG_GOLD_SHOP_OK);
            break;
        case ChipModel::TYPE_DOJO:
            player.EventFlagOn(Player::FLAG_MASTER_OK);
            break;
        case ChipModel::TYPE_ITEM_SHOP:
            // Once the event counts as seen, another shop changes nothing here. The first time,
            // flag and event do not depend on the view; only the shop's form needs the home view.
            if (apdat.CheckEvent(EV_BUILD_ITEM_SHOP)) break;
            player.EventFlagOn(Player::FLAG_ITEM_SHOP_OK);
            apdat.eventList_[EV_BUILD_ITEM_SHOP].ExeEvent();
            if (apdat.frmGame_->IsHomeView()) AppData::Push(MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP));
            break;
    }
}

// What the neighbours gain rises from each of them, one parameter after the other.
void ShowNeighbourGains(Map& map, const ChipModel& model) {
    AppData& apdat = AppData::GetInstance();
    apdat.RemoveSetChipEffect();
    const Vector<Map::ParamChange> changes = map.ColParam(model.circleEffect_ == NO);
    for (int i = changes.Size() - 1; i >= 0; i--) {
        const MapChip& chip = *changes[i].chip;
        // The delay starts again at 0 for each neighbour, so neighbours show their gains side by
        // side. Zero changes are skipped before the delay grows: gains in parameters 0 and 3 alone
        // appear at 0 and 50.
        int delay = 0;
        for (int param = 0; param < ChipModel::PARAM_END; param++) {
            const int change = changes[i].change[param];
            if (change == 0) continue;
            apdat.AddSetChipEffect(param, change, chip.GetDrawX() + Map::STEP_X, chip.GetDrawHeightY() + Map::STEP_Y,
                                   delay);
            delay += 50;
        }
    }
}

// The worker and building marks are cleared first, so the feature, neighbour and map calls after
// them run with the site no longer marked as under construction.
void Complete(MapChip& chip) {
    Player& player = *AppData::GetInstance().player_;
    chip.building_->buildWorker_ = NO;
    chip.building_->build_ = NO;
    OpenFeature(chip.GetModel());
    ShowNeighbourGains(*player.GetHomeMap(), chip.GetModel());
    player.GetHomeMap()->RebuildCheck(chip);
    player.UpdataMapInfo();
}

bool IsTimeFull(const Building& site) { return site.buildTime_ >= site.GetBuildTimeMax(); }

// True when the worker stops, done or tired.
bool Hammer(Human& human, Building& site, int time) {
    human.workerFrame_ = Player::GetNextLoopFrame(human.workerSeb_, human.workerFrame_)[0];
    Toil(human, time);
    // Capped at the maximum: with 95 of 100 done and a work power of 10, the result is 100. The
    // stroke counts even when it uses up the last stamina.
    site.buildTime_ = std::min(site.buildTime_ + human.GetWorkPow(), site.GetBuildTimeMax());
    return IsTimeFull(site) || human.moveHP_ < 1;
}

}  // namespace

Outcome Build(Human& human, Command& command) {
    using C = BuildCommand;
    const Ref<MapChip> chip = human.GetWorkChip();
    // Tested on every step, as the site may be gone, finished or replaced by another model since
    // the last one. The null tests must stay in front.
    if (!chip || !chip->building_ || !chip->building_->IsBuild() || chip->GetModelID() != human.workChipModelID_) {
        human.GoHome();
        return DONE;
    }
    Building& site = *chip->building_;
    // A reference into the command, so the phase survives until the next call.
    int& step = command[C::STEP];
    switch (step) {
        case C::APPROACHING:
            if (human.Move(chip->GetCenter(WORK_OFFSET_X, 0))) step = C::STARTING;
            return WAITS;
        case C::STARTING:
            human.workerSeb_ = GetBuildSeb(site.GetModel());
            human.workerFrame_ = 0;
            step = C::BUILDING;
            return WAITS;
        case C::BUILDING:
            if (Hammer(human, site, command[C::TIME])) step = C::LAST_STROKE;
            return WAITS;
        case C::LAST_STROKE:
            // Both a full building and an exhausted worker come through here, so the swing is not
            // cut off midway.
            if (!PlayWorkToEnd(human)) return WAITS;
            if (IsTimeFull(site)) human.SetFukidashi(BALLOON_KANSEI, 20);
            human.dir_ = Human::DIR_DOWN;
            human.ClearWorkerSeb();
            step = C::PAUSE;
            return WAITS;
    }
    // Only the pause gets this far, as the other phases return above. It counts from 4 to 20, so
    // 15 calls wait and the 16th ends the job.
    if (++step < C::PAUSE_END) return WAITS;
    if (IsTimeFull(site)) {
        Complete(*chip);
        human.GoHome();
    } else {
        human.AddCommandNoHouseRest();
        human.AddCommandBuild(WORK_TIME);
    }
    return DONE;
}

}  // namespace sorel::game::humans

/*
 * Decides what a resident or monster does next, mostly by queueing commands rather than acting at
 * once. ControlChar picks the planner by type and the planner switches on state_, so a state
 * command queued by one plan steers the branch taken by a later one. Both kinds share the work,
 * rest and GoHome paths, and a change there affects both. Party monsters also read the state of
 * the player's own human, which is how a trip pulls them along.
 */
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "game/ids/Balloons.h"
#include "game/ids/Events.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/ThePlayer.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Survival.h"

// What residents and monsters decide when their script has run out: work while rested, go home when tired, and follow
// the player on a trip.
namespace sorel::game {
namespace {

using humans::WORK_TIME;

constexpr int TIRED_RATIO = 20;  // of the stamina, in percent
constexpr int COMPLAINT_TIME = 40;

void Complain(Human& human, int balloon, int wait) {
    human.AddCommandFukidashi(balloon, COMPLAINT_TIME);
    human.AddCommandWait(wait);
}

void RestBesideSite(Human& human) {
    Complain(human, BALLOON_KOUJI_MATI, 80);
    human.AddCommandNoHouseRest();
}

// The chip's model ID is stored at once, while the walk and the work are only queued and run in
// the order they are added.
void GoToWork(Human& human, const MapChip& chip) {
    human.workChipModelID_ = chip.GetModelID();
    human.AddCommandMoveRoute(chip.GetCenter());
    human.AddCommandWork(WORK_TIME);
}

void ContinueWork(Human& human) {
    // The division is in integers: with a maximum of 30, a moveHP_ of 6 gives 20 and counts as
    // tired, while 7 gives 23 and works on. The maximum must not be zero.
    if (human.moveHP_ * 100 / human.GetMoveHPMax() > TIRED_RATIO) {
        human.SetWorkPos();
        // The result of SetWorkPos isn't needed, because the chip looked up afterwards decides.
        // Without one, even a rested worker falls through to the way home.
        if (const Ref<MapChip> chip = human.GetWorkChip()) return GoToWork(human, *chip);
    }
    const Ref<MapChip> house = human.GetHouseChip();
    if (house && house->building_->IsBuild()) return RestBesideSite(human);
    human.GoHome();
}

void PlanRest(Human& human) {
    const Ref<MapChip> house = human.GetHouseChip();
    if (!house) {
        Complain(human, human.IsMonster() ? BALLOON_BOKUJOU_NAI : BALLOON_IE_GA_NAI, 80);
        human.AddCommandSearchHouseOrRest();
    } else if (house->building_->IsBuild()) {
        RestBesideSite(human);
    } else {
        human.AddCommandRestHouse();
    }
}

void StartWork(Human& human, int workState) {
    // A -1 in either coordinate means that no work cell is held. When one is held the search is
    // skipped, and WORK_NONE_FREE as its result keeps the no-harvest notice below from showing.
    const bool hasWorkCell = human.workX_ != -1 && human.workY_ != -1;
    const Human::WorkSearch search = hasWorkCell ? Human::WORK_NONE_FREE : human.SetWorkPos();
    if (const Ref<MapChip> chip = human.GetWorkChip()) {
        human.AddCommandState(workState);
        return GoToWork(human, *chip);
    }
    if (search == Human::WORK_FOUND) return;
    human.GoHome();
    // The notice needs a search that found nothing near and a human that has had a house before.
    // Other failures just lead home and to the wait.
    if (search == Human::WORK_NOTHING_NEAR && human.firstGetHouse_ == YES) {
        human.AddCommandFukidashi(BALLOON_SYUUKAKU_DEKINAI, COMPLAINT_TIME);
        humans::ShowOnce(human, EV_NO_HARVEST);
    }
    // Without this wait an idle human would be planning again as soon as its walk home was over.
    human.AddCommandWait(60);
}

bool PlanRepair(Human& human) {
    for (const Survival& tool : AppData::GetInstance().survivalList_) {
        // A tool at full life is still repaired while break_ is YES, since finishing a repair is
        // what resets that flag. The first match wins, so the order of the list is the priority.
        if (tool.find_ == NO || tool.IsNotLife() || (tool.GetLifeRatio() >= 100 && tool.break_ != YES)) continue;
        human.AddCommandRepairSurvival(tool.id_);
        return true;
    }
    return false;
}

void PlanResidentAtHome(Human& human) {
    // The order is the priority: rest, then repairs by the player's characters, then building, and
    // ordinary work last.
    if (!human.CheckMoveHPMax()) return PlanRest(human);
    human.workMode_ = Human::WORK_MODE_NORMAL;
    if (human.IsPlayerCharacter() && PlanRepair(human)) return;
    if (!human.CheckBuildChip()) StartWork(human, Human::STATE_WORK);
}

void PlanMonsterAtHome(Human& human) {
    const Player& player = ThePlayer();
    if (human.IsPartyMonster() && player.human_->state_ == Human::STATE_GO_ISLAND) {
        // The old script has to go before the new state is queued, or the clearing would take the
        // state command with it.
        human.DropPlans();
        return human.AddCommandState(Human::ENEMY_STATE_GO_ISLAND);
    }
    if (human.IsPartyMonster() && player.human_->state_ == Human::STATE_GO_AREA && player.IsCharHomeMap()) {
        human.DropPlans();
        human.AddCommandState(Human::ENEMY_STATE_GO_AREA);
    }

    if (!human.CheckMoveHPMax()) return PlanRest(human);
    if (human.HasHomeCell()) return StartWork(human, Human::ENEMY_STATE_WORK);
    // Half the maximum keeps a homeless monster short of full stamina, so later plans go to
    // PlanRest, which queues the search for a house again.
    human.moveHP_ = human.GetMoveHPMax() / 2;
    Complain(human, BALLOON_BOKUJOU_NAI, 40);
    human.AddCommandSearchHouseOrRest();
}

void FollowToArea(Human& monster) {
    const Player& player = ThePlayer();
    // The last command below raises processStep_, so the route is queued once per trip. A monster
    // on another map than the searched island does nothing here.
    if (monster.processStep_ != 0 || monster.map_->id_ != player.searchIslandIndex_) return;
    const Ptr<Course> course = player.GetSearchCourse();
    if (!course) {
        if (Config::DEBUG) Log::Info("err enemy=" + monster.enemyModel_->name_);
        return monster.GoHome();
    }
    const auto [x, y] = monster.GetPosition();
    monster.AddCommandMoveRoute(monster.map_->GetNearAreaChip(*course->GetArea(), x, y)->GetCenter());
    monster.AddCommandHide(YES);
    monster.AddCommandSetProcessStep(monster.processStep_ + 1);
}

void ControlResident(Human& human) {
    switch (human.state_) {
        case Human::STATE_HOME:
            return PlanResidentAtHome(human);
        case Human::STATE_WORK:
            human.workMode_ = Human::WORK_MODE_NORMAL;
            if (!human.CheckBuildChip()) ContinueWork(human);
            return;
        case Human::STATE_GO_ISLAND:
            human.AddCommandGoPort();
            human.AddCommandMeetPort();
            human.AddCommandIslandOut();
            human.AddCommandSailing();
            human.AddCommandIslandIn();
            return;
        case Human::STATE_GO_AREA:
            if (human.processStep_ == 0) human.AddCommandGoArea();
            if (human.processStep_ == 1) ThePlayer().state_ = Player::STATE_SEARCH;
            return;
        case Human::STATE_SEARCH_ISLAND:
            ThePlayer().state_ = Player::STATE_NORMAL;
            return;
    }
}

void ControlMonster(Human& human) {
    switch (human.state_) {
        case Human::ENEMY_STATE_HOME:
            return PlanMonsterAtHome(human);
        case Human::ENEMY_STATE_WORK:
            return ContinueWork(human);
        case Human::ENEMY_STATE_GO_AREA:
            return FollowToArea(human);
        case Human::ENEMY_STATE_GO_ISLAND:
            human.AddCommandGoPort();
            human.AddCommandHide(YES);
            human.AddCommandState(Human::ENEMY_STATE_IN_PORT);
            return;
    }
}

}  // namespace

void Human::ControlChar() {
    if (type_ == TYPE_RESIDENT) ControlResident(*this);
    if (type_ == TYPE_ENEMY) ControlMonster(*this);
}

void Human::DropPlans() {
    ClearWork();
    ClearScript();
    ClearFukidashi();
}

// Queues the home state before any walk, so the state changes first. With atOnce the human is put
// on its home cell directly, visible and with no stamina left; otherwise it walks.
void Human::GoHome(bool atOnce) {
    if (type_ != TYPE_RESIDENT && type_ != TYPE_ENEMY) return;
    ClearWork();
    AddCommandState(GetHomeState());
    // Without a home cell only the state changes and the human stays where it is.
    if (!HasHomeCell()) return;

    const Position home = Map::GetCellCenter(homeX_, homeY_);
    if (atOnce) {
        moveHP_ = 0;
        hide_ = NO;
        SetMap(ThePlayer().GetHomeMap());
        SetPosition(home, DIR_DOWN);
    } else {
        // Already standing on the home cell: neither the wait nor the first-house check is queued.
        if (GetCellCenter() == home) return;
        // Leaves the present cell from a point shifted by humanMoveOffset_, follows the route, and
        // ends with a move to the exact centre of the home cell.
        AddCommandMove(GetCellCenter(0, humanMoveOffset_));
        AddCommandMoveRoute(home);
        AddCommandMove(home);
    }
    AddCommandWait(10);
    AddCommandFirstGetHouse();
}

}  // namespace sorel::game

/*
 * Starts, advances and ends the player's trips, the automatic battle and the sliding strip shown
 * at sea. Setting out only hands commands to the character and the party and marks the player as
 * going. A course run lives in searchCourse_ from GoSearchArea until a step of ProSearch finds it
 * over, and frmBattle_ is dropped by ProAutoBattle in the same way. The strip is moved by a state
 * change that restarts its frame count and by an update that eases its height.
 */
#include <cstdlib>

#include "base/math/Graph.h"
#include "core/Swallow.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Events.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

// The player character and the party drop what they are doing. Their jobs do the rest.
void SetOut(Player& player, int state, int monsterState) {
    player.human_->DropPlans();
    player.human_->AddCommandState(state);
    for (const Ref<Human>& monster : AppData::GetInstance().humans_[HUMAN_ENEMY]) {
        if (!monster->IsPartyMonster()) continue;
        monster->DropPlans();
        monster->AddCommandState(monsterState);
    }
    player.state_ = Player::STATE_GOING;
}

// False when it is over. One that fails is given up: it would fail again in every frame, and be saved so.
bool StepBattle(BattleForm& battle) {
    try {
        return battle._updata();
    } catch (const std::exception& error) {
        SwallowAsError(error, "ProAutoBattle");
        AppData::GetInstance().AddErrorLog(Describe(error));
        // The battle then counts as over, so ProAutoBattle still calls Finish on it and lets it
        // go.
        battle.Abandon();
        return false;
    }
}

}  // namespace

void Player::GoSearchMap(int island) {
    if (map_[MAP_SEARCH]) map_[MAP_SEARCH]->Dispose();
    SetCursor(MAP_SEARCH, 0, 0);
    searchIslandIndex_ = island;
    SetOut(*this, Human::STATE_GO_ISLAND, Human::ENEMY_STATE_GO_ISLAND);
}

// A run that was broken off goes on when the same course is chosen again.
void Player::GoSearchArea(const Course& course) {
    try {
        const int island = course.GetArea()->islandIndex_;
        // A new run is made only if the course or the island differs. With course 4 of island 1
        // chosen twice in a row, the second time keeps searchCourse_ and its events.
        if (course.id_ != searchAreaIndex_ || island != searchIslandIndex_) {
            ResetSearch();
            if (const Table<Course>& courses = AppData::GetInstance().courseList_; courses.Has(course.id_)) {
                if (searchCourse_) searchCourse_->Dispose();
                searchCourse_ = MakeRef<SearchCourse>(courses.Share(course.id_));
            }
        }
        searchIslandIndex_ = island;
        searchAreaIndex_ = course.id_;
        AppData::GetInstance().eventList_[EV_HINT_FIRST_TRIP].exeNum_++;  // nobody needs to ask for it any more
        SetOut(*this, Human::STATE_GO_AREA, Human::ENEMY_STATE_GO_AREA);
    } catch (const std::exception& error) {
        Swallow(error, "GoSearchArea");
        // A failure on the way leaves the player in the normal state with no course chosen, not
        // stuck in STATE_GOING.
        state_ = STATE_NORMAL;
        ResetSearch();
    }
}

Ptr<Course> Player::GetSearchCourse() const { return AppData::GetInstance().courseList_.Find(searchAreaIndex_); }

void Player::ResetSearch() {
    searchAreaIndex_ = -1;
    if (searchCourse_) RemoveReserveCasket();  // without a run they were won at sea, and wait for the next report
}

void Player::StartSearch() {
    if (!searchCourse_) return;
    // Events show that the run was already under way, so it is resumed and not begun afresh.
    if (searchCourse_->HasEvents()) {
        searchCourse_->ReStart();
    } else {
        searchCourse_->StartSearch();
    }
}

void Player::ProSearch() {
    // This reference keeps the run alive to the end of the method, whatever its step does to
    // searchCourse_.
    const Ref<SearchCourse> run = searchCourse_;
    // True from the step means that the run has stopped, either for good or for a while; until
    // then there is nothing to do here.
    if (!run || !run->ProSearch()) return;
    if (!run->IsForceEnd() && run->HasEvents()) return;  // only suspended
    // This must come before searchCourse_ is cleared, because ResetSearch removes the reserved
    // caskets only while there is a run.
    ResetSearch();
    if (run->IsForceEnd() && human_->state_ == Human::STATE_HOME) {
        human_->ClearScript();
        human_->GoHome();
    }
    run->Dispose();
    searchCourse_ = nullptr;
}

void Player::DrawSearch(Graphics& g, int x, int y, int width, int height, bool inBattle) {
    if (searchCourse_) searchCourse_->DrawSearch(g, x, y, width, height, inBattle);
}

// The result tells whether there was a battle to advance. It is still true in the call that ends
// one, and false from the next call on.
bool Player::ProAutoBattle() {
    const Ref<BattleForm> battle = frmBattle_;
    if (!battle) return false;
    if (!StepBattle(*battle)) {
        battle->Finish();
        frmBattle_ = nullptr;
    }
    return true;
}

int Player::GetMeetingSpeed() const {
    const Ptr<Survival> tool = GetSurvival(Survival::TYPE_HIGH_SPEED_MEETING);
    // The speed is one above the tool's level: level 0 gives 1, and the level just below
    // MEET_SPEED_WARP gives MEET_SPEED_WARP. Without the tool, or with a level outside that range,
    // the normal speed holds.
    return tool && tool->GetLv() >= 0 && tool->GetLv() < MEET_SPEED_WARP ? tool->GetLv() + 1 : MEET_SPEED_NORMAL;
}

void Player::ChangeSailingBottomState(int state) {
    sailingBottomState_ = state;
    // Starting again from 0 gives the new state a full slide in SailingBottomUpData.
    sailingBottomFrame_ = 0;
}

void Player::ClearSailingBottomInfo() {
    ChangeSailingBottomState(SAILING_BOTTOM_STATE_CLOSE);
    sailingBottomHeight_ = 0;
}

void Player::SailingBottomUpData() {
    constexpr int LENGTH = 80;
    // The count stops at 80, and from then on the height is left alone until the next state
    // change. The last eased step is therefore the one at 79.
    sailingBottomFrame_ = std::min(sailingBottomFrame_ + 1, LENGTH);
    if (sailingBottomFrame_ == LENGTH) return;
    const int goal = IsSailing() ? BOTTOM_HEIGHT : 0;
    sailingBottomHeight_ = Graph::Easing(sailingBottomHeight_, goal, LENGTH, sailingBottomFrame_, 50);
    // The height is a whole number and may come to rest just short of the goal, so while sailing a
    // gap of up to 2 is closed at once.
    if (IsSailing() && std::abs(goal - sailingBottomHeight_) <= 2) sailingBottomHeight_ = goal;
}

}  // namespace sorel::game

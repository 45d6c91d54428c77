/*
 * Drives an exploration from the opening of its strip to the party's way home, one island step for
 * each call of ProSearch. processStep_ leads from opening through running and closing to the end.
 * While it runs, Advance gives the dash enemies, the walker's control and the script their turns,
 * and a script that is over starts the closing. Suspend sends the party home but leaves position
 * and events alone, so that ReStart can take the walk up again.
 */
#include "game/battle/exploration/SearchCourse.h"

#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// One step of the strip's opening or closing.
void Slide(SearchCourse& run, int height, int nextStep) {
    constexpr int LENGTH = 20;
    if (++run.openFrame_ >= LENGTH) {
        run.openFrame_ = LENGTH;
        run.processStep_ = nextStep;
        return;
    }
    run.openHeight_ = Graph::Easing(run.openHeight_, height, LENGTH, run.openFrame_, 50);
    // Opening snaps to the full height from 2 pixels off, so 39 becomes 41; closing doesn't snap,
    // and Rewind zeroes what is left.
    if (height > 0 && std::abs(height - run.openHeight_) <= 2) run.openHeight_ = height;
}

// Slide counts on openFrame_, which the opening left at 20; without the reset the closing would be
// over in its first step.
void BeginClosing(SearchCourse& run) {
    run.processStep_ = SearchCourse::STEP_CLOSE;
    run.openFrame_ = 0;
}

void Advance(SearchCourse& run) {
    if (!run.UpdataDashEnemy()) run.Control();
    // Reset before the script runs, so that a YES stems from this step. When the run ends here, no
    // further Advance follows, and End still finds it.
    run.courseClear_ = NO;
    if (!run.Script()) BeginClosing(run);

    if (run.playerOverwriteSeb_ != SearchCourse::NO_SEB) return;
    if (run.script_.IsEmpty()) {
        run.AdvanceWalker();
    } else {
        run.playerFrame_ = 0;
    }
}

// A run that fails loses its events, so the next arrival begins it afresh.
void AdvanceSafely(SearchCourse& run) {
    try {
        Advance(run);
    } catch (const std::exception& error) {
        Swallow(error, "The exploration of " + run.course_->name_);
        AppData::GetInstance().eventList_[EV_SEARCH_ERR_TALK].ExeEvent();
        run.Suspend(true);
        run.event_.Clear();
    }
}

void End(SearchCourse& run) {
    Player& player = *AppData::GetInstance().player_;
    if (run.courseClear_ == YES) {
        const Ptr<Area> area = run.course_->GetArea();
        if (area->searchEnd_ == NO) AppData::Push(SubForm::CreateBreakArea(area));
        run.Suspend(false);
        if (player.IsCharSearchMap()) player.human_->AddCommandState(Human::STATE_SEARCH_ISLAND);
    } else {
        run.Suspend(player.IsCharSearchMap());
    }
    run.courseClear_ = NO;
}

// The monsters come out of the area one after another.
void SendPartyHome(AppData& apdat, bool force) {
    constexpr int GAP = 10;
    apdat.player_->human_->GoHome(force);
    int wait = GAP;
    for (const Ref<Human>& monster : apdat.humans_[HUMAN_ENEMY]) {
        if (!monster->IsPartyMonster()) continue;
        // The wait grows only for party monsters: the first gets 10, the second 20, and it is
        // queued ahead of the showing.
        monster->AddCommandWait(wait);
        monster->AddCommandHide(NO);
        monster->GoHome(force);
        wait += GAP;
    }
}

// What a suspended and a resumed run have in common: a closed strip, and nothing under way.
void Rewind(SearchCourse& run) {
    run.ClearScript();
    run.ClearEffect();
    run.ResetDashEnemies();
    run.ResetWalker();
    run.openFrame_ = run.openHeight_ = 0;
    run.processStep_ = SearchCourse::STEP_OPEN;
}

}  // namespace

SearchCourse::SearchCourse(const Ref<Course>& course) : course_(course) {}

bool SearchCourse::ProSearch() {
    if (AppData::GetInstance().player_->frmBattle_ || active_ == NO) return false;
    if (!IsForceEnd()) {
        UpdataEventObj();
        UpdataEffect();
    }
    switch (processStep_) {
        case STEP_OPEN:
            Slide(*this, STRIP_HEIGHT, STEP_RUN);
            return false;
        case STEP_RUN:
            IsForceEnd() ? BeginClosing(*this) : AdvanceSafely(*this);
            return false;
        case STEP_CLOSE:
            Slide(*this, 0, STEP_END);
            return false;
        case STEP_END:
            End(*this);
            return true;
        default:
            return false;
    }
}

void SearchCourse::Suspend(bool force) {
    AppData& apdat = AppData::GetInstance();
    Player& player = *apdat.player_;
    perfect_ = NO;
    active_ = NO;
    player.human_->AddCommandHide(NO);
    if (player.IsCharSearchMap()) {
        AppData::Push(SubForm::CreateReturnHome(!force));
    } else {
        SendPartyHome(apdat, force);
    }
    player.state_ = Player::STATE_NORMAL;
    Rewind(*this);
}

void SearchCourse::ReStart() {
    constexpr int RUN_UP = 20;
    active_ = YES;
    // On the way round an obstacle the walker may have been beyond it, and has to meet it again.
    if (HasEvents()) playerPosX_ = std::min<float>(playerPosX_, GetMainObject()[SearchEvent::OBJ_X]);
    // A walker at 300 whose object lies at 250 starts again from 230. Near the start this can fall
    // below 0.
    playerPosX_ -= RUN_UP;
    playerPosY_ = 0;
    playerHungry_ = GetHungryMax();
    Rewind(*this);
    for (Event& event : event_) {
        for (Array<int>& object : event.objects) object[SearchEvent::OBJ_SHOW] = 0;
    }
}

int SearchCourse::GetSearchRatio() const {
    if (clearFlag_ == YES) return 100;
    if (course_->searchLength_ <= 0 || GetPlayerX() <= 0) return 0;
    // Widened first, since a place above 21474836 times 100 no longer fits an int. The division
    // truncates, so 599 of 600 gives 99.
    return static_cast<int>(int64_t{GetPlayerX()} * 100 / course_->searchLength_);
}

void SearchCourse::Dispose() {
    // res_ is emptied before the call, so a second Dispose does nothing.
    if (res_) std::exchange(res_, nullptr)->Dispose();
}

}  // namespace sorel::game

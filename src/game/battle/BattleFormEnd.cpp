// Victory, defeat and flight, and what they mean for the trip.
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Events.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Motion.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

// Takes a battle from its outcome back to the trip it interrupted. ProEnd acts on state_: a win
// queues script commands that lead to the fade, while defeat and flight run a handler once per
// call until it asks for STATE_FADE_OUT itself. When the fade is over, the talk about the outcome
// starts, and the next state leads to Conclude, which writes the party's values back and, unless
// the battle was won, breaks off the exploration or voyage. endState_ has to be set before the
// fade ends, because both the talk and Conclude choose by it.
void Announce(BattleForm& form, const std::string& text, int sound) {
    form.AddTelop("");
    form.AddTelop(text);
    form.apdat_->PlaySe(sound);
}

// There is nothing left to stop or to choose.
void ClearSoftLabels(BattleForm& form) {
    if (!form.IsExAutoBattle()) form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
}

// processStep_ has to be 0 on entry, since that is what makes the first call announce the defeat.
void ProLose(BattleForm& form) {
    constexpr int DEAF_STEPS = 10;  // a key that was meant to hurry the battle doesn't skip the news
    if (form.processStep_ == 0) {
        ClearSoftLabels(form);
        form.PlayBgm(RESSND_NONE);
        Announce(form, "全滅しました…", RESSND_SE_KANASHIMI);
    }
    // The step rises first, so calls 1 to 10 return without asking CheckTelop. From the 11th call
    // on, the fade starts as soon as CheckTelop agrees.
    if (++form.processStep_ <= DEAF_STEPS || !form.CheckTelop()) return;
    form.endState_ = BattleForm::END_STATE_LOSE;
    form.ChangeState(BattleForm::STATE_FADE_OUT);
}

void ProEscape(BattleForm& form) {
    const Force& party = form.Party();
    if (form.processStep_ == 0) {
        form.processStep_ = 1;
        ClearSoftLabels(form);
        for (int i = 0; i < party.Size(); i++) {
            if (party[i]->dead_) continue;
            // The wait goes by the place in the party: 0, 5 and 10 for the first three. A dead
            // member leaves a gap in the row, as its place still counts.
            party[i]->AddCommandWait(5 * i);
            party[i]->AddCommandPlayMotion(Motion::ESCAPE);
        }
        return Announce(form, "逃げだしました", RESSND_SE_RUNAWAY);
    }
    // Set again in each later call, which does no harm; it has to stand before the fade ends.
    form.endState_ = BattleForm::END_STATE_ESCAPE;
    bool running = false;
    for (const Ref<Fighter>& member : party) {
        // A busy member holds the battle in this state even in a call that doesn't move it, as
        // when it isn't at its mark.
        if (member->dead_ || !member->IsBusy()) continue;
        running = true;
        if (!member->IsAtMark()) continue;
        member->x_ -= 10;
        member->y_ += 5;
    }
    // With nobody alive and busy the fade starts at once.
    if (!running) form.ChangeState(BattleForm::STATE_FADE_OUT);
}

// The cases are tried in order: flight, then a defeat on a course without an area, then a defeat
// with or without a reserve casket. After a fade this runs before Conclude removes the casket, so
// the test still sees it.
void TalkAboutTheEnd(const BattleForm& form) {
    if (form.endState_ == BattleForm::END_STATE_WIN) return;
    const int event = form.endState_ == BattleForm::END_STATE_ESCAPE   ? EV_BATTLE_ESCAPE_TALK
                      : !form.course_->GetArea()                       ? EV_MAP_BATTLE_DESTROY_TALK
                      : form.apdat_->player_->reserveCasket_.IsEmpty() ? EV_BATTLE_DESTROY_TALK
                                                                       : EV_BATTLE_DESTROY_CASKET_THROW;
    form.apdat_->eventList_[event].ExeEvent();
}

// True when the screen is black.
bool ProFadeOut(BattleForm& form) {
    if (form.processStep_ == 0) {
        form.processStep_ = 1;
        form.fadeType_ = BattleForm::FADE_OUT;
        form.fadeFrame_ = 0;
    }
    // The result is true in one call only, the one in which fadeFrame_ passes FADE_MAX_FRAME.
    // While fadeType_ is FADE_NONE no frame is counted.
    if (form.fadeType_ == BattleForm::FADE_NONE || ++form.fadeFrame_ <= BattleForm::FADE_MAX_FRAME) return false;
    form.ChangeState(BattleForm::STATE_BATTLE_END);
    TalkAboutTheEnd(form);
    return true;
}

void BreakOffExploration(Player& player) {
    const Ref<SearchCourse> run = player.searchCourse_;
    if (!run) return;
    run->Suspend(true);
    // The cursor goes to the middle of the player's home cell, not to its corner.
    const auto [x, y] = AppData::GetCellCenter(player.human_->homeX_, player.human_->homeY_);
    player.SetCursor(Player::MAP_HOME, x, y);
}

void BreakOffVoyage(AppData& apdat) {
    Player& player = *apdat.player_;
    player.human_->ClearScript();
    player.human_->GoHome(true);
    player.human_->mapMoveMode_ = Human::MAP_MOVE_MODE_NONE;
    int wait = 0;
    for (const Ref<Human>& monster : apdat.humans_[HUMAN_ENEMY]) {
        // The wait grows for monsters that are skipped too: the third in the list waits 30 even if
        // the first two aren't in the party.
        wait += 10;
        if (!monster->IsPartyMonster()) continue;
        // The old script goes first, or the wait and the hiding would queue up behind what the
        // monster was doing.
        monster->ClearScript();
        monster->AddCommandWait(wait);
        monster->AddCommandHide(YES);
        monster->GoHome();
    }
    player.state_ = Player::STATE_NORMAL;
    player.ClearSailingBottomInfo();
    // The field is emptied before the resources are disposed of, so it never points to disposed
    // ones, and a second call finds null and does nothing.
    if (const Ref<ResourceManager> sea = std::exchange(apdat.frmGame_->resSailingBack_, nullptr)) sea->Dispose();
    AppData::Push(SubForm::CreateReturnHome(false));
}

void Conclude(BattleForm& form) {
    AppData& apdat = *form.apdat_;
    Player& player = *apdat.player_;
    const bool exploring = form.course_->GetArea() != nullptr;
    form.ReflectionParam();
    form.DisposeOffscreen();
    // A course with an area doesn't prove that a search is still there, hence the second test.
    if (exploring && player.searchCourse_) player.searchCourse_->ClearEffect();
    if (form.endState_ == BattleForm::END_STATE_LOSE) {
        player.destroyTeam_++;
        if (exploring) player.RemoveReserveCasket();
    }
    // A battle in the background hasn't taken the screen from the island, so there is no form to
    // change back to.
    if (!form.IsExAutoBattle()) {
        apdat.frmGame_->SetFadeType(GameForm::FADE_IN);
        form.formMan_->ChangeCurrentForm(apdat.frmGame_);
    }
    // After a victory the trip simply goes on.
    if (form.endState_ == BattleForm::END_STATE_WIN) return;
    if (exploring) {
        BreakOffExploration(player);
    } else {
        BreakOffVoyage(apdat);
    }
}

}  // namespace

bool BattleForm::ProEnd() {
    switch (state_) {
        case STATE_WIN:
            // The commands play in the order in which they are queued, so the fade waits for the
            // talk and for the win menu.
            endState_ = END_STATE_WIN;
            AddCommandEndTalk();
            AddCommandWin();
            AddCommandChangeState(STATE_FADE_OUT);
            return true;
        case STATE_LOSE:
            ProLose(*this);
            return true;
        case STATE_ESCAPE:
            ProEscape(*this);
            return true;
        case STATE_FADE_OUT:
            // In the call that ends the fade, the result is false for a battle in the foreground
            // and true for one in the background. In the call that concludes the battle it is the
            // other way round.
            return !ProFadeOut(*this) || IsExAutoBattle();
        default:
            Conclude(*this);
            return !IsExAutoBattle();
    }
}

void BattleForm::ReflectionParam() {
    for (const Ref<Fighter>& member : Party()) {
        // A blow can take HP below zero, and the model gets 0 then: -12 is stored as 0. MP and
        // aura are copied as they are.
        member->model_->battleHP_ = std::max(member->GetNowParam(Fighter::PARAM_HP), 0);
        member->model_->battleMP_ = member->GetNowParam(Fighter::PARAM_MP);
        member->model_->battleAura_ = member->auraValue_;
    }
}

void BattleForm::Abandon() {
    if (state_ == STATE_BATTLE_END) return;  // it was the way home that failed
    // Set before Conclude runs, so that a failure in there which leads back here stops at the test
    // above. The outcome counts as flight, which costs neither a casket nor a lost team.
    state_ = STATE_BATTLE_END;
    endState_ = END_STATE_ESCAPE;
    Conclude(*this);
    TalkAboutTheEnd(*this);
}

}  // namespace sorel::game

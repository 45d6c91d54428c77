// After a victory: the experience is counted up, and each new level is shown.
#include "base/math/Graph.h"
#include "game/battle/menus/MenuParts.h"
#include "game/ids/Events.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/Sounds.h"
#include "game/state/data/Pieces.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using namespace battle_menu;
using Winner = BattleCommand::Winner;

constexpr int COUNT_FRAMES = BattleCommand::WIN_COUNT_FRAMES;
constexpr int HUNDREDTHS = 100;  // the unit of Enemy::workExp_

// Everybody gets the whole of it, and who only watched a quarter.
int ShareOf(const Fighter& member, int totalExp) {
    // The fallen get 0. For the others a total of 50 with a ratio of 150 makes 75, and who did not
    // enter gets 75 / 4 = 18. A quarter that rounds down to 0 is raised to 1.
    if (member.IsDead()) return 0;
    int exp = std::max(totalExp, 1);
    if (const int ratio = member.model_->GetPersonalityRatio(Enemy::PERSONALITY_ADD_EXP); ratio > 0)
        exp = exp * ratio / 100;
    return member.enterBattle_ == YES ? exp : std::max(exp / 4, 1);
}

// The steps that count frames expect frame_ to begin at 0, so the step and the counter are set
// together.
void GoTo(BattleCommand& menu, int step) {
    menu.processStep_ = step;
    menu.frame_ = 0;
}

// A press ends the opening at once. Without one, the counter has to go past WIN_OPENING_FRAMES.
bool HasOpened(BattleCommand& menu) { return IsDecide() || ++menu.frame_ > BattleCommand::WIN_OPENING_FRAMES; }

void SlideIn(BattleCommand& menu) {
    constexpr int FRAMES = BattleCommand::WIN_SLIDE_FRAMES;
    // Asked once before the loop because IsDecide takes the press; asked for each winner, it would
    // let only the first one skip.
    const bool skips = IsDecide();
    bool arrived = true;
    for (Winner& winner : menu.vec_) {
        if (skips) {
            winner.slide = 0;
            // DrawExperience slides the number and the gauge by slideFrame, so it must jump to the
            // end along with the portrait.
            winner.slideFrame = FRAMES;
        } else if (--winner.wait < 0) {
            // wait holds the later portraits back: with 0, 2 and 4 they set off two steps apart.
            winner.slide = Graph::Easing(-60, 0, FRAMES, winner.slideFrame++, 80);
        }
        arrived = arrived && winner.slide == 0;
    }
    // frame_ is still 0 from the GoTo that began this step, which is where CountUp has to start.
    if (arrived) menu.processStep_ = BattleCommand::WIN_ADD_EXP;
}

void AddShareOfFrame(Winner& winner, int frame) {
    const auto reached = [&](int at) { return Graph::Easing(0, winner.exp * HUNDREDTHS, COUNT_FRAMES, at, 0); };
    Enemy& monster = *winner.fighter->model_;
    // Adds the difference between two running totals, not a rounded share per frame. The roundings
    // cancel out, so 7 experience add up to exactly 700 hundredths after the last frame.
    monster.workExp_ += reached(frame) - reached(frame - 1);
    const int levels = monster.AddExp();
    winner.levels += levels;
    // The pose changes at the first new level only. Setting it again at a later level would
    // restart the animation.
    if (levels == 0 || winner.seb == RESENEMY_SEB_LVUP) return;
    winner.seb = RESENEMY_SEB_LVUP;
    winner.frame = 0;
}

// To the next one who has gained a level, or to the last window.
void ShowNextLevel(BattleCommand& menu, int step) {
    // Steps on before it looks, so the member just shown is left behind. With levels of 0, 1, 0, 2
    // and focus_ at -1, it stops at 1, then at 3, then runs off the end and goes to WIN_LOOK_LV.
    do {
        menu.focus_++;
    } while (menu.focus_ < menu.vec_.Size() && menu.vec_[menu.focus_].levels < 1);
    GoTo(menu, menu.focus_ < menu.vec_.Size() ? step : BattleCommand::WIN_LOOK_LV);
}

void CountUp(BattleCommand& menu) {
    const bool decided = IsDecide();
    if (menu.frame_ > COUNT_FRAMES) {
        menu.blink_ = !decided;
        if (decided) ShowNextLevel(menu, BattleCommand::WIN_LVUP_WINDOW_OPEN);
        return;
    }
    // A press runs the remaining frames in one go but leaves the last to the next call: at frame
    // 10 of 30 it makes 20 passes, 10 to 29. Levels gained on the way are still counted, as each
    // pass does the normal work.
    for (int passes = decided ? COUNT_FRAMES - menu.frame_ : 1; passes > 0; passes--, menu.frame_++) {
        // Frame 0 has no earlier total to subtract.
        if (menu.frame_ == 0) continue;
        for (Winner& winner : menu.vec_) AddShareOfFrame(winner, menu.frame_);
    }
}

void ShowLevel(BattleCommand& menu) {
    SubForm::Count(menu.frame_);
    menu.blink_ = menu.frame_ > COUNT_FRAMES;
    if (!IsDecide()) return;
    // The first press only finishes the rising numbers; a press once the mark blinks goes on to
    // the next member.
    if (!menu.blink_) {
        menu.frame_ = COUNT_FRAMES;
        return;
    }
    const Enemy& monster = *menu.vec_[menu.focus_].fighter->model_;
    if (monster.IsGrowUp()) AppData::GetInstance().eventList_[EV_FIRST_GROW_UP_SEASON].ExeEvent(monster.name_);
    ShowNextLevel(menu, BattleCommand::WIN_LVUP_CHECK);
}

}  // namespace

void BattleCommand::InitWin() {
    AppData& apdat = AppData::GetInstance();
    if (!form_->IsExAutoBattle()) form_->SetSoftLabel(SOFT_NONE, SOFT_NONE);
    form_->PlayBgm(RESSND_NONE);
    apdat.PlaySe(RESSND_SE_WIN);
    // ShowNextLevel adds one before it looks, so the first search starts at member 0.
    focus_ = -1;
    // Sorted before vec_ is filled, since that order gives the places in the window and the
    // delays.
    Enemy::ForceIDSort(form_->playerAllForce_);
    for (const Ref<Fighter>& member : form_->playerAllForce_) {
        Enemy& monster = *member->model_;
        monster.workExp_ = monster.exp_ * HUNDREDTHS;
        // Parameters and skills are noted before AddExp can change them; the level window shows
        // the difference. vec_.Size() is the number already added, so the waits are 0, 2, 4 and so
        // on.
        vec_.Add({.fighter = member,
                  .paramsBefore = monster.defParam_,
                  .skillsBefore = monster.skill_.Size(),
                  .exp = ShareOf(*member, form_->totalExp_),
                  .wait = 2 * vec_.Size(),
                  .seb = RESENEMY_SEB_WALK_RIGHT});
    }
    Notify("勝利しました!!", WIN_TELOP);
    form_->endState_ = BattleForm::END_STATE_WIN;
}

// False comes back only from the last window of an ex auto battle, where the menu is not popped
// here. Otherwise the menu pops itself and returns true.
bool BattleCommand::ProWin() {
    AppData& apdat = AppData::GetInstance();
    SubForm::Count(value1_);
    for (Winner& winner : vec_) {
        // The fallen and those who did not enter stand still.
        if (winner.fighter->IsDead() || winner.fighter->enterBattle_ == NO) continue;
        winner.frame = WrapFrame(*apdat.resEnemy_, winner.seb, winner.frame + 1);
    }
    switch (processStep_) {
        case WIN_TELOP:
            if (!form_->IsExAutoBattle() && !form_->CheckTelop()) break;
            form_->PlayBgm(RESSND_BGM_TITLE_USHIRO);
            GoTo(*this, WIN_WINDOW_OPEN);
            break;
        case WIN_WINDOW_OPEN:
            if (HasOpened(*this)) GoTo(*this, WIN_APPEAR_CHAR);
            break;
        case WIN_APPEAR_CHAR:
            SlideIn(*this);
            break;
        case WIN_ADD_EXP:
            CountUp(*this);
            break;
        case WIN_LVUP_WINDOW_OPEN:
            if (!HasOpened(*this)) break;
            apdat.PlaySe(RESSND_SE_LVUP);
            GoTo(*this, WIN_LVUP_CHECK);
            break;
        case WIN_LVUP_CHECK:
            ShowLevel(*this);
            break;
        case WIN_LOOK_LV:
            blink_ = true;
            if (!IsDecide()) break;
            if (form_->IsExAutoBattle()) return false;
            form_->PopBattleCommand();
    }
    return true;
}

}  // namespace sorel::game

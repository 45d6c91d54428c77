// The agency's lottery: one of three capsules for medals. The prize is given and saved before it is shown.
#include "base/math/Graph.h"
#include "game/MyConfig.h"
#include "game/ids/Events.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/SoftKeys.h"
#include "game/island/player/Player.h"
#include "game/state/data/Pieces.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/shops/Gacha.h"
#include "game/subscreens/shops/Shopkeeper.h"

namespace sorel::game {

using namespace gacha;

namespace {

constexpr int MIDDLE_X = 111, CAPSULE_PITCH = 60;
// SHAKE_END and RISE_END count within one step, SLIDE_END within the next, since NextResultStep
// sets frame_ back to 0.
constexpr int SHAKE_END = 40, RISE_END = 80, SLIDE_END = 40;  // frames
constexpr int EDGING = 80;

bool Leave(SubForm& form) {
    SayFirstOrUsual(EV_GACHA_FIRST_END_TALK, EV_GACHA_END_TALK);
    return form.Pop();
}

bool ProCourseSelect(SubForm& form) {
    form.SetSoftlabel();
    form.select_ = SubForm::Wrap(form.select_ + form.RepeatX(), COURSE_END);
    // Without a key the screen stays open by returning true. On the back key the result is that of
    // Leave.
    if (!form.IsDecide()) return !form.IsBack() || Leave(form);
    // This only checks the purse. The medals are taken in ProItemSelect, once a capsule has been
    // chosen.
    if (form.apdat_->player_->GetGoldPoint() < GACHA_COST.at(form.select_)) {
        return form.Push(SubForm::CreatePointCheckDialog(Player::GOLD));
    }
    CurtainFrame(form) = 0;
    form.processStep_ = CURTAIN_OPEN;
    return true;
}

void ProCurtain(SubForm& form) {
    form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    // The counter stops at the last frame: with 10 frames it reaches 9, and the next call changes
    // the step. It is left there, so the curtain is still drawn open in the steps that follow.
    if (CurtainFrame(form) + 1 < form.apdat_->resWindowItem_->seb[RESWINDOW_GACHA_CURTAIN]->GetMaxFrame()) {
        CurtainFrame(form)++;
    } else {
        form.processStep_ = ITEM_SELECT;
    }
}

bool ProItemSelect(SubForm& form) {
    Choice(form) = SubForm::Wrap(Choice(form) + form.RepeatX(), CAPSULES);
    // The back key is not read here, so the way on from the open curtain is to choose a capsule.
    if (!form.IsDecide()) return true;
    const bool highPrice = form.select_ == COURSE_DEAR;
    form.apdat_->player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, -GACHA_COST.at(form.select_));
    // The capsules are filled after the choice, so the numbers on the screen stand for nothing
    // until now. Award has to follow, as it takes its prize from the chosen capsule and changes
    // the level there.
    FillCapsules(CapsulesOf(form), highPrice);
    Award(Chosen(form).prize, highPrice);
    form.frame_ = 0;
    form.tmpStep_ = WAITING;
    // The step is set before the save form is pushed, so that the lottery goes on with the result
    // when it gets control again.
    form.processStep_ = RESULT;
    MyConfig::ConnectAccessCounter(fmt::format("gacha_{}", form.select_), MyConfig::COUNT_STATE_ANALYTICS);
    const Ref<SubForm> save = MakeRef<SubForm>(SubForm::TYPE_SAVE);
    save->saveAuto_ = true;
    return form.Push(save);
}

void NextResultStep(SubForm& form) {
    form.frame_ = 0;
    form.tmpStep_++;
}

// Lifts the capsules off the prizes. A skip jumps to frame 80, the last of the rise, and the next
// call reaches 81, which opens the capsules and ends the step.
void RaiseCapsules(SubForm& form, bool skip) {
    constexpr int LIFTED_Y = FLOOR_Y - 5, GONE_Y = 20;
    const int frame = form.frame_ = skip ? RISE_END : form.frame_ + 1;
    for (Capsule& capsule : CapsulesOf(form)) {
        capsule.open = frame > RISE_END;
        // While the capsules rise, all the prizes can be seen beneath them. Once they are open,
        // the chosen one alone remains.
        capsule.prizeShown = !capsule.open || &capsule == &Chosen(form);
        // First a slow lift from 102 to 97 over 40 frames, then the way up to 20, timed for 20
        // frames. The frames left until RISE_END give the player time to look at the prizes.
        capsule.y = frame <= SHAKE_END ? Graph::Easing(FLOOR_Y, LIFTED_Y, SHAKE_END, frame, EDGING)
                                       : Graph::Easing(LIFTED_Y, GONE_Y, 20, frame - SHAKE_END, EDGING);
    }
    if (frame > RISE_END) NextResultStep(form);
}

void SlidePrize(SubForm& form, bool skip) {
    form.frame_ = skip ? SLIDE_END : form.frame_ + 1;
    // Frame 40 is still drawn as part of the slide, also after a skip; frame 41 ends the step.
    if (form.frame_ > SLIDE_END) return NextResultStep(form);
    Chosen(form).prizeX = Graph::Easing(Chosen(form).homeX, MIDDLE_X, 30, form.frame_, EDGING);
}

// The decide key has a different effect by step: it starts the rise, skips the rise or the slide,
// and at the end leaves the lottery. The back key counts only once the prize is shown.
bool ProResult(SubForm& form) {
    const bool decide = form.IsDecide();
    if (form.tmpStep_ == WAITING) {
        if (decide) NextResultStep(form);
    } else if (form.tmpStep_ == CAPSULES_RISE) {
        RaiseCapsules(form, decide);
    } else if (form.tmpStep_ == PRIZE_SLIDES) {
        SlidePrize(form, decide);
    } else {
        form.SetSoftlabel();
        int& frame = Chosen(form).prizeFrame;
        frame = WrapFrame(*form.apdat_->resEnemy_, RESENEMY_SEB_WALK_RIGHT, frame + 1);
        if (decide || form.IsBack()) return Leave(form);
    }
    return true;
}

const SubScreen GACHA({SubForm::TYPE_GACHA}, &SubForm::InitGacha, &SubForm::ProGacha, &SubForm::DrawGacha,
                      {.spends = [](const SubForm& form) {
                          // The prize has to be seen, too.
                          return form.processStep_ == COURSE_SELECT ||
                                 (form.processStep_ == RESULT && form.tmpStep_ == PRIZE_SHOWN);
                      }});

}  // namespace

void SubForm::InitGacha() {
    Vector<Capsule>& capsules = ary1_.New<Capsule>();
    for (int i = 0; i < CAPSULES; i++) {
        // CAPSULES / 2 is 1, so the capsules stand at 51, 111 and 171, centred on MIDDLE_X.
        const int x = MIDDLE_X + CAPSULE_PITCH * (i - CAPSULES / 2);
        capsules.Add({.homeX = x, .prizeX = x});
    }
    Choice(*this) = CAPSULES / 2;
}

bool SubForm::ProGacha() {
    switch (processStep_) {
        case GREETING:
            SayFirstOrUsual(EV_GACHA_SHOP_FIRST_GREETING, EV_GACHA_SHOP_GREETING);
            // The greeting takes a single call; the next one already handles the choice of a
            // course.
            processStep_ = COURSE_SELECT;
            return true;
        case COURSE_SELECT:
            return ProCourseSelect(*this);
        case CURTAIN_OPEN:
            ProCurtain(*this);
            return true;
        case ITEM_SELECT:
            return ProItemSelect(*this);
        default:
            return ProResult(*this);
    }
}

}  // namespace sorel::game

// The ending: it adds up the score, keeps the best one, and writes what a new game may take over.
#include "base/math/Graph.h"
#include "game/MyConfig.h"
#include "game/ids/Events.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/Safekeeping.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/Trophy.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/records/ClearPoint.h"
#include "storage/SoundBase.h"

namespace sorel::game {

using namespace clear_point;

namespace {

constexpr int OPAQUE = 255;

// They stand left and right of the player in turn, each pair further out and further to the front.
Member PlaceMember(int kind, int index) {
    // Indexes 0 and 1 give x -16 and 16 with y 0, index 2 gives x -32 and y 6. The countdowns 5,
    // 10, 15 make them appear one after another.
    const int pair = index / 2;
    const int x = (index % 2 == 1 ? 16 : -16) * (pair + 1);
    return {.kind = kind,
            .x = x,
            .y = 6 * pair,
            .seb = x >= 0 ? RESENEMY_SEB_WALK_DOWN : RESENEMY_SEB_WALK_RIGHT,
            .countdown = 5 * index + 5};
}

// A tenth of the money counts, and each destroyTeam_ costs 1000. Trophies worth 30,000, money of
// 50,000 and two defeats give 30,000, 5,000 and -2,000. The lines keep their sign here; only
// InitClearPoint holds the sum at zero or above.
Array<int64_t> CountPoints(const AppData& apdat) {
    Array<int64_t> points(LINES);
    for (const Trophy& trophy : apdat.trophyList_) {
        if (trophy.IsClear()) points[LINE_TROPHIES] += trophy.clearPoint_;
    }
    points[LINE_MONEY] = std::max<int64_t>(apdat.player_->GetMoney() / 10, 0);
    points[LINE_DEFEATS] = int64_t{-1000} * apdat.player_->destroyTeam_;
    return points;
}

// The frame goes back to zero with each step, because PlayStep and the drawing measure every step
// from its own start.
void NextStep(SubForm& form) {
    form.processStep_++;
    StepFrame(form) = 0;
}

// Starts the second half of the title tune once the first half reports PAUSED, or at once if there
// is no first half. intro_ keeps it from being started again on later frames. Without loaded sound
// nothing happens and intro_ stays unset.
void FollowFanfare(SubForm& form) {
    if (form.intro_ || !MyConfig::SOUND_LOAD_OK || !form.apdat_->resSound_) return;
    const Ref<SoundBase>& fanfare = form.apdat_->resSound_->sound[RESSND_BGM_TITLE_MAE];
    if (fanfare && fanfare->GetState() != SoundBase::PAUSED) return;
    form.apdat_->PlayBgm(RESSND_BGM_TITLE_USHIRO);
    form.intro_ = true;
}

void Celebrate(SubForm& form) {
    FollowFanfare(form);
    for (Member& member : PartyOf(form)) {
        // A countdown of 3 lets three calls pass and moves the figure on the fourth. Setting it
        // back to 0 makes the next call fall below zero again, so from then on the figure moves on
        // every call.
        if (--member.countdown >= 0) continue;
        member.countdown = 0;
        member.frame = WrapFrame(*form.apdat_->resEnemy_, member.seb, member.frame + 1);
    }
    SubForm::Count(form.frame_);
}

// Here a member's frame counts its fade, not its animation. The first member starts on the fifth
// call, the next on the tenth. Every member is advanced even if an earlier one is still fading,
// and an empty party is complete at once.
bool FadePartyIn(SubForm& form) {
    bool allThere = true;
    for (Member& member : PartyOf(form)) {
        if (--member.countdown < 1) member.opacity = Graph::Easing(0, OPAQUE, FADE_FRAMES, ++member.frame, 0);
        allThere = allThere && member.opacity >= OPAQUE;
    }
    return allThere;
}

// Frame and countdown change their meaning here: the fade is over, so the frame starts afresh as
// the place in the cheering animation. Random countdowns below 10 keep the members from jumping in
// unison. One bar is counted as shown, so that BAR_OPEN has one to grow.
void StartCelebration(SubForm& form) {
    form.apdat_->PlayBgm(RESSND_BGM_TITLE_MAE);
    for (Member& member : PartyOf(form)) {
        member.seb = member.x < 0 ? RESENEMY_SEB_LVUP : RESENEMY_SEB_ENDING_JOY_LEFT;
        member.countdown = AppData::GetRandInt(10);
        member.frame = 0;
    }
    BarsShown(form) = 1;
}

// Gives true when the step is over.
bool PlayStep(SubForm& form) {
    // The first call of a step sees frame 1. FIRST_TALK does not get here, as ProClearPoint leaves
    // it beforehand; TOTAL_POINT falls to the default.
    const int frame = ++StepFrame(form);
    switch (form.processStep_) {
        case WINDOW_OPEN:
            form.apdat_->PlayBgm(RESSND_NONE);
            return frame > WINDOW_FRAMES;
        case PARTY_APPEARS:
            return FadePartyIn(form);
        case LIGHTS_ON:
            if (frame > LIGHT_FRAMES) StartCelebration(form);
            return frame > LIGHT_FRAMES;
        case BAR_OPEN:
            if (frame <= BAR_FRAMES) return false;
            // Each bar takes nine calls, eight to grow and one to pass on to the next. The step
            // ends with BarsShown at 4, one above LINES, which tells DrawLines that no bar is
            // growing any more.
            StepFrame(form) = 0;
            return ++BarsShown(form) > LINES;
        case POINT_COL:
            if (frame > LINES * LINE_FRAMES) form.apdat_->PlaySe(RESSND_SE_KIRAN);
            return frame > LINES * LINE_FRAMES;
        default:
            return frame > 2 * form.apdat_->GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT);
    }
}

// Only a higher total replaces the record; an equal one leaves the old score and island name. The
// ending flag is set before the carry-over is saved, and the talk about taking over data comes
// after the save.
void CloseTheBooks(AppData& apdat, int64_t total) {
    const bool best = total > apdat.GetHighScore();
    if (best) {
        apdat.SetHighScore(total);
        apdat.sysSave_->strs[SYSSAVES_HIGHSCORE_NAME] = apdat.player_->islandName_;
    }
    apdat.eventList_[best ? EV_ENDING_HIGH_SCORE : EV_ENDING_LOW_SCORE].ExeEvent(AppData::CommaSeparate(total));
    apdat.eventList_[EV_ENDING_TALK_2].ExeEvent();
    apdat.player_->EventFlagOn(Player::FLAG_ENDING);
    Safekeeping::GetInstance().SaveCarryOver();
    apdat.eventList_[EV_TAKE_DATA_TALK].ExeEvent();
}

const SubScreen ENDING({SubForm::TYPE_CLEARPOINT}, &SubForm::InitClearPoint, &SubForm::ProClearPoint,
                       &SubForm::DrawClearPoint);

}  // namespace

// Each 50,000 points are a rank, held between 1 and 5: 49,999 gives 1, 120,000 gives 2, and
// 250,000 or more gives 5.
int SubForm::GetClearPointRank(int64_t total) { return static_cast<int>(std::clamp<int64_t>(total / 50'000, 1, 5)); }

void SubForm::InitClearPoint() {
    Vector<Member>& party = ary1_.New<Member>();
    // The size before the add serves as the index, so the first monster gets 0.
    for (const Ref<Enemy>& monster : apdat_->player_->GetForce()) party.Add(PlaceMember(monster->id_, party.Size()));
    clearPoint_ = CountPoints(*apdat_);
    totalPoint_ = std::max<int64_t>(AppData::Sum(clearPoint_), 0);
    InitBackdrop();
    apdat_->PlayBgm(RESSND_NONE);
}

bool SubForm::ProClearPoint() {
    formMan_->DrawAllForms();
    // Celebrating starts at BAR_OPEN because StartCelebration has prepared the members by then. It
    // goes on through END, until the player closes the screen.
    if (processStep_ >= BAR_OPEN) Celebrate(*this);
    if (processStep_ == FIRST_TALK) {
        apdat_->eventList_[EV_ENDING_TALK_1].ExeEvent(std::to_string(Player::GAME_END_YEAR));
        // The talk takes no frame of its own: the step moves on and WINDOW_OPEN is played in the
        // same call.
        NextStep(*this);
    }
    if (processStep_ != END) {
        if (PlayStep(*this)) NextStep(*this);
        return true;
    }
    SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    if (!IsDecide() && !IsBack()) return true;
    CloseTheBooks(*apdat_, totalPoint_);
    return Pop();
}

}  // namespace sorel::game

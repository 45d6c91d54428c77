// The assistant reports that a project has reached its cost, and shows what came of it, one reward after the other.
#include "base/math/Graph.h"
#include "game/ids/Balloons.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResVorlett.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/Talk.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/research/ResearchParts.h"

namespace sorel::game {

namespace {

// Takes a finished project through a report, the reveal of its rewards one by one, and a list that
// can be scrolled. ProReport decides between failure, which sets the progress back and closes the
// screen, and success, which goes on to ProReveal. ProReveal keeps its animation state in the
// form's Reveal, which DrawRevealed reads. ResearchEnd is called only when the player leaves the
// final list, so until then each step reads its rewards from the project's current info.
enum : int { RESEARCH_END_STEP_REPORT, RESEARCH_END_STEP_LIST_CHECK, RESEARCH_END_STEP_LIST };
constexpr int REPORT_FRAMES = 10;
constexpr int FALL_BACK_PERCENT = 70;
constexpr int ROWS = 3, ROW_PITCH = 31, ROW_X = 20, ROW_Y = 51;

// The reward that is being revealed; those before it stand in their rows.
struct Reveal {
    // Each reward passes through these in order, and the next one starts again at SLIDE. The
    // defaults below matter: assigning {n} resets phase and frame, and assigning {n, FLASH} resets
    // the frame.
    enum Phase { SLIDE, FLASH, STAND };
    static constexpr int SLIDE_FRAMES = 20, FLASH_FRAMES = 6, STAND_FRAMES = 11;
    int reward = 0;
    Phase phase = SLIDE;
    int frame = 0;
};

const Array<Array<int>>& Rewards(const SubForm& form) { return form.research_->GetNowInfo().findScript_; }
// How many positions a window of three rows can take: 5 rewards give 3, and 3 or fewer give 1. It
// is never below 1, so wrapping has a range to work with.
int CountScrollPlaces(int rewards) { return std::max(rewards - ROWS + 1, 1); }

// A project that crawls fails: it falls back, and goes on at the same rate.
void ProReport(SubForm& form) {
    // Counts calls from the first, which plays the sound. A press is accepted from the eleventh
    // call on, so one left over from the screen before does not dismiss the report.
    if (form.frame_++ == 0) form.apdat_->PlaySe(RESSND_SE_PINGPONG);
    if (form.frame_ <= REPORT_FRAMES || !form.IsDecide()) return;
    Research& research = *form.research_;
    // A rate of one point an hour or less counts as failure.
    const bool fails = research.GetOneHourRatio() <= 1;
    form.apdat_->eventList_[EV_RESEARCH_RESULT].ExeEvent(research.name_);
    form.apdat_->eventList_[fails ? EV_RESEARCH_RESULT_FALSE : EV_RESEARCH_RESULT_TRUE].ExeEvent();
    if (fails) {
        // Multiplies before dividing, so integer division loses less: a cost of 155 gives 10850 /
        // 100 = 108.
        research.progressPoint_ = research.GetCost() * FALL_BACK_PERCENT / 100;
        // Leaves without ResearchEnd, so the step is not completed and its rewards are not shown.
        form.Pop();
    } else {
        form.processStep_ = RESEARCH_END_STEP_LIST_CHECK;
    }
}

void ProReveal(SubForm& form) {
    Reveal& reveal = form.Kept<Reveal>();
    // True once the last reward has stood its time, or at once if there are none. The list then
    // opens at its lowest position: 5 rewards give place 2.
    if (reveal.reward >= Rewards(form).Length()) {
        form.scrollValue_ = CountScrollPlaces(reveal.reward) - 1;
        form.processStep_ = RESEARCH_END_STEP_LIST;
        return;
    }
    const bool hurry = form.IsDecide();
    reveal.frame++;
    if (reveal.phase == Reveal::SLIDE && reveal.frame > Reveal::SLIDE_FRAMES) {
        form.apdat_->PlaySe(RESSND_SE_KIRAN);
        reveal = {reveal.reward, Reveal::FLASH};
    } else if (reveal.phase == Reveal::SLIDE && hurry) {
        // A press jumps to the end of the slide rather than past it. The next call counts to 21
        // and starts the flash, so the sound is still played.
        reveal.frame = Reveal::SLIDE_FRAMES;
    } else if (reveal.phase == Reveal::FLASH && (hurry || reveal.frame >= Reveal::FLASH_FRAMES)) {
        reveal = {reveal.reward, Reveal::STAND};
    } else if (reveal.phase == Reveal::STAND && (hurry || reveal.frame >= Reveal::STAND_FRAMES)) {
        // May step one past the last reward. The check at the top catches that on the next call,
        // and until then the drawing keeps to the last real one.
        reveal = {reveal.reward + 1};
    }
    // Follows the reveal with only the rewards seen so far: with reward 3 of 5 coming in, four are
    // counted, which makes 2 places and scroll value 1.
    form.scrollValue_ = CountScrollPlaces(std::min(reveal.reward + 1, Rewards(form).Length())) - 1;
}

void ProRewards(SubForm& form) {
    form.SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    // Runs round at both ends; with three rewards or fewer there is one place and nothing moves.
    form.scrollValue_ = SubForm::Wrap(form.scrollValue_ + form.RepeatY(), CountScrollPlaces(Rewards(form).Length()));
    SubForm::Count(form.frame_);
    if (!form.IsDecide() && !form.IsBack()) return;
    // Decide and back both complete the step, so the list cannot be left without doing so.
    form.research_->ResearchEnd();
    form.Pop();
}

void DrawReport(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    Research& research = *form.research_;
    apdat.DrawWindow(g, 214, 117, SubForm::WINDOW_OFFSET_Y, *Filled("<0>から報告", Talk::vorlettName), true);
    apdat.DrawBox(g, 6, 24, 202, 84);
    DrawWindowItem(g, 11, 28, RESWINDOW_STAGE);
    DrawWindowItem(g, 19, 61, RESWINDOW_RESEARCH_BENCH);
    apdat.resVorlett_->DrawSeb(g, 72, 88, RESVORLETT_STAND, FRAME_VORLETT_CALM);
    DrawCommon(g, 72, 60, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_SURPRISE);
    apdat.DrawNumResearchIcon(g, research, 102, 41, research.end_ + 1);
    DrawTextIn(g, research.name_, 122, 42, 72, AppData::COLOR_FONT_BLACK);
    DrawTextIn(g, "研究に動きがあった", 94, 65, 110, AppData::COLOR_FONT_BLACK);
    DrawTextIn(g, "ようです", 94, 82, 110, AppData::COLOR_FONT_BLACK);
    // Blinks: shown for 8 frames, hidden for the next 8.
    if (form.frame_ / 8 % 2 == 0) DrawCommon(g, 195, 102, RESCOM_SEB_MINI_ARW, FRAME_ARROW_DOWN);
    SubForm::AddDecideTouch();
}

// From the fourth on, a reward pushes the others up as it comes in.
void DrawRevealed(SubForm& form, Graphics& g) {
    SubForm::AddDecideTouch();
    const Reveal& reveal = form.Kept<Reveal>();
    // Held to the last real index while reward stands one past the end. Without rewards it is -1,
    // and then no box is drawn.
    const int last = std::min(reveal.reward, Rewards(form).Length() - 1);
    // Once reward has passed the end the phase is SLIDE again, though nothing is coming in.
    // Comparing with last stops the final box from sliding in a second time.
    const bool slides = reveal.phase == Reveal::SLIDE && reveal.reward == last;
    // How far the rows have moved up: for last = 4 it is 62, which puts the new box at 51 + 124 -
    // 62 = 113, the third row.
    int lift = ROW_PITCH * std::max(last - ROWS + 1, 0);
    const int lastY = ROW_Y + ROW_PITCH * last - lift;
    // Only the older rows use this eased value, rising by one row in 5 frames. lastY was worked
    // out before it, so the new box slides in level at its final height.
    if (slides && lift > 0) lift = Graph::Easing(lift - ROW_PITCH, lift, 5, std::min(reveal.frame, 5), RESEARCH_EDGING);
    g.PushClip(17, 49, 188, 96);
    if (last >= 0) {
        const int x = slides ? Graph::Easing(204, ROW_X, Reveal::SLIDE_FRAMES, reveal.frame, RESEARCH_EDGING) : ROW_X;
        DrawFindResearchBox(g, Rewards(form)[last], x, lastY, reveal.phase == Reveal::FLASH,
                            reveal.phase == Reveal::STAND);
    }
    // Rows lifted above the frame are still drawn, and the clip hides them.
    for (int i = last - 1; i >= 0; i--) {
        DrawFindResearchBox(g, Rewards(form)[i], ROW_X, ROW_Y + ROW_PITCH * i - lift, false, true);
    }
    g.PopClip();
    SubForm::DrawScroll(g, 215, 45, 109, CountScrollPlaces(last + 1), 1);
    form.apdat_->player_->Draw(g, 31, 169, RESBODY_SEB_WALK_RIGHT, 0);
    form.apdat_->resVorlett_->DrawSeb(g, 194, 169, RESVORLETT_STAND, FRAME_VORLETT_CALM);
}

void DrawRewards(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    const Array<Array<int>>& rewards = Rewards(form);
    SubForm::DrawScroll(g, 215, 45, 109, CountScrollPlaces(rewards.Length()), 1);
    for (int row = 0; row < ROWS && form.scrollValue_ + row < rewards.Length(); row++) {
        DrawFindResearchBox(g, rewards[form.scrollValue_ + row], ROW_X, ROW_Y + ROW_PITCH * row, false, false);
    }
    apdat.player_->Draw(g, 31, 169, RESBODY_SEB_JOY_JUMP_RIGHT,
                        WrapFrame(*apdat.resBody_, RESBODY_SEB_JOY_JUMP_RIGHT, form.frame_));
    apdat.resVorlett_->DrawSeb(g, 194, 169, RESVORLETT_STAND, FRAME_VORLETT_CHEERING);
    AppData::DrawBalloon(g, BALLOON_DEKIMASHITA, 193, 150);
    form.DrawCommand(g, "了解", 111, 156, Graphics::ANCHOR_CENTER, true, false, SubForm::Click());
}

const SubScreen RESEARCH_END({SubForm::TYPE_RESEARCH_END}, nullptr, &SubForm::ProResearchEnd,
                             &SubForm::DrawResearchEnd);

}  // namespace

bool SubForm::ProResearchEnd() {
    switch (processStep_) {
        case RESEARCH_END_STEP_REPORT:
            ProReport(*this);
            break;
        case RESEARCH_END_STEP_LIST_CHECK:
            ProReveal(*this);
            break;
        default:
            ProRewards(*this);
    }
    return true;
}

void SubForm::DrawResearchEnd(Graphics& g) {
    // The report has a smaller window of its own; the two later steps share the frame drawn below.
    if (processStep_ == RESEARCH_END_STEP_REPORT) return DrawReport(*this, g);
    constexpr int COLOR_LINE = Rgb(0xC3D5E5);
    apdat_->DrawWindow(g, 223, 174, WINDOW_OFFSET_Y, "研究完成", true);
    apdat_->DrawBox(g, 9, 24, 204, 129);
    apdat_->DrawNumResearchIcon(g, *research_, 33, 27, research_->end_ + 1);
    DrawTextIn(g, research_->name_, 53, 29, 84, AppData::COLOR_FONT_BLACK);
    DrawTextIn(g, "研究報告", 139, 29, 68, AppData::COLOR_FONT_GRAY);
    g.FillRect(10, 44, 202, 1, COLOR_LINE);
    g.DrawRect(17, 49, 187, 95, COLOR_LINE);
    (processStep_ == RESEARCH_END_STEP_LIST_CHECK ? DrawRevealed : DrawRewards)(*this, g);
}

}  // namespace sorel::game

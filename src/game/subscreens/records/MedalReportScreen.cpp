// Reports the medals of a bonus. Those of the play time are paid and saved by then, others it hands over and saves.
#include "base/math/Graph.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/ids/SoftKeys.h"
#include "game/island/player/Player.h"
#include "game/state/data/Pieces.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game {

namespace {

// The steps are passed by counting up, and the drawing compares them with >=, so their order
// matters.
enum { SPARKLE, TEXT_SLIDES, MARK_HOPS, CONFIRM };

constexpr int SLIDE_FRAMES = 10;
constexpr int HOP_SPEED = 409, HOP_END = 4096;  // frame_ is the place on the hop's curve

int Medals(const SubForm& form) { return form.value1_; }
// Zero in value2_ means that the medals are not yet paid and this screen has to do it.
bool AddsThem(const SubForm& form) { return form.value2_ == 0; }
std::string MedalName() { return Language::LT(Player::GetPointName(Player::GOLD)); }

// Gives true when the step is over.
bool PlayReportStep(SubForm& form) {
    if (form.processStep_ == SPARKLE) return ++form.frame_ >= form.apdat_->GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT);
    if (form.processStep_ == TEXT_SLIDES) return ++form.frame_ > SLIDE_FRAMES;
    return (form.frame_ += HOP_SPEED) > HOP_END;
}

void DrawMedals(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    DrawWindowItem(g, 11, 28, RESWINDOW_STAGE);
    DrawPurseIcon(g, Player::GOLD, 25, 44);
    DrawNumber(g, RESCOM_SEB_NUM3, Medals(form), 54, 46, Graphics::ANCHOR_CENTER);
    DrawCommon(g, 36, 33, RESCOM_SEB_GET, 0);
    if (form.processStep_ == SPARKLE) apdat.DrawEffect(g, 34, 53, RESEFFECT_SEB_GET_EFFECT, form.frame_);
    // The figure holds picture 0 until CONFIRM, as frame_ serves the steps before that and would
    // make it jump at the wrong pace.
    apdat.player_->Draw(
        g, 49, 89, RESBODY_SEB_JOY_JUMP_RIGHT,
        form.processStep_ == CONFIRM ? WrapFrame(*apdat.resBody_, RESBODY_SEB_JOY_JUMP_RIGHT, form.frame_) : 0);
}

void DrawHeadline(SubForm& form, Graphics& g) {
    // The text starts 80 to the right and slides to its place. The clip hides what is still
    // outside the headline's area.
    const int slide = form.processStep_ == TEXT_SLIDES ? Graph::Easing(80, 0, SLIDE_FRAMES, form.frame_, 80) : 0;
    g.SetClip(123, 41, 88, 16);
    DrawTextIn(g, *Filled("<0>をGET!", MedalName()), 125 + slide, 43, 77, AppData::COLOR_FONT_BLUE);
    // The mark at x 111 lies left of the clip, so the clip has to go before it is drawn.
    g.ClearClip();
    if (form.processStep_ < MARK_HOPS) return;
    // The curve starts and ends at 0 with its middle point 5 higher, so the mark hops up and lands
    // where it began. Only the y value is used.
    const int hop = form.processStep_ == MARK_HOPS ? Graph::Bezier(0, 0, 0, -5, 0, 0, form.frame_)[1] : 0;
    DrawCommon(g, 111, 47 + hop, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_SURPRISE);
}

void DrawClosingLine(SubForm& form, Graphics& g) {
    constexpr int X = 95, Y = 65, WIDTH = 108, COLOR = AppData::COLOR_FONT_BLACK;
    if (Language::English()) {
        TextLayout::Draw(g, *Filled("<0>を発見して手にいれました。", MedalName()), X, Y, WIDTH, 30, COLOR, 5, 0, false);
    } else {
        DrawTextIn(g, *Filled("<0>を発見して手に", MedalName()), X, Y, WIDTH, COLOR);
        DrawTextIn(g, "いれました。", X, Y + 17, WIDTH, COLOR);
    }
    if (form.frame_ / 8 % 2 == 0) DrawCommon(g, 195, 102, RESCOM_SEB_MINI_ARW, FRAME_ARROW_DOWN);
}

const SubScreen MEDAL_REPORT({SubForm::TYPE_GOLD_GET_DIALOG}, nullptr, &SubForm::ProGoldGetDialog,
                             &SubForm::DrawGoldGetDialog);

}  // namespace

bool SubForm::ProGoldGetDialog() {
    if (processStep_ != CONFIRM) {
        // A press of decide cuts the current step short, not the whole report, so three presses
        // lead to CONFIRM.
        if (!PlayReportStep(*this) && !IsDecide()) return true;
        // The next step reads frame_ in its own way and must start from zero.
        frame_ = 0;
        processStep_++;
        return true;
    }
    SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    Count(frame_);
    if (!IsDecide() && !IsBack()) return true;
    // The medals are added only on closing, and before the save is pushed, so that the save can
    // include them. Pop follows in the same call, which keeps them from being added twice.
    if (AddsThem(*this))
        apdat_->player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, Medals(*this), START_UP);
    // The play bonus goes on to its event instead of a save.
    if (mode_ == GOLD_GET_MODE_PLAY_BONUS) {
        apdat_->eventList_[EV_FIRST_PLAY_BONUS].ExeEvent();
    } else {
        Push(MakeRef<SubForm>(TYPE_SAVE));
    }
    return Pop();
}

void SubForm::DrawGoldGetDialog(Graphics& g) {
    apdat_->DrawWindow(g, 214, 117, WINDOW_OFFSET_Y, "報告", true);
    apdat_->DrawBox(g, 6, 24, 202, 84);
    DrawMedals(*this, g);
    // The headline stays from its slide onward, while the closing line waits for CONFIRM, the step
    // in which a press closes the report.
    if (processStep_ >= TEXT_SLIDES) DrawHeadline(*this, g);
    if (processStep_ == CONFIRM) DrawClosingLine(*this, g);
    AddDecideTouch();
}

}  // namespace sorel::game

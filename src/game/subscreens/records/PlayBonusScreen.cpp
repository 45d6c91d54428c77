// Offers the medals that the time of play has earned.
#include "base/math/Graph.h"
#include "game/MyConfig.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResGame.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Pieces.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game {

namespace {

// Plays a short opening and then lets the player take the waiting medals or leave them.
// processStep_ goes through these steps in the order declared, and both EaseIn and the increment
// in ProPlayBonus depend on that order. frame_ times each opening step and afterwards drives the
// player's jump. The medal count stays in the system save until TakeMedals moves it to the player,
// so leaving the offer changes nothing.
enum Step { BAND_OPENS, BOX_SLIDES, COUNT_RISES, CHOICE };
enum Button { TAKE, LEAVE };

constexpr int STEP_FRAMES = 10;
constexpr int BAND_HEIGHT = 66, OFFER_HEIGHT = 54;

// A reference into the save data itself: setting it to 0 is what withdraws the offer.
int& MedalsWaiting(SubForm& form) { return form.apdat_->sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD]; }

// The value moves during that step, and rests before and after it.
int EaseIn(const SubForm& form, Step step, int from, int to) {
    // Compares steps by their order. The box, for example, stays a full DESIGN_SIZE away while the
    // band opens and rests at 0 once the count starts rising.
    if (form.processStep_ != step) return form.processStep_ < step ? from : to;
    return Graph::Easing(from, to, STEP_FRAMES, form.frame_, 80);
}

// They are in the same save as the offer's end, so that they are either still offered or owned.
void TakeMedals(SubForm& form) {
    // The amount is kept in a local because the count in the save is cleared here, while the
    // player and the dialog still need it.
    const int medals = std::exchange(MedalsWaiting(form), 0);
    form.apdat_->player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, medals, SubForm::START_UP);
    form.Push(SubForm::CreateGoldGetDialog(medals, SubForm::GOLD_GET_MODE_PLAY_BONUS, false));
    try {
        // Must come after both changes above. Saving between them would store medals that are
        // neither offered nor owned.
        form.apdat_->frmGame_->AutoSave();
    } catch (const std::exception& error) {
        // A failed save does not take the medals back: they stay with the player in memory, and
        // the offer still closes.
        Swallow(error, "The play bonus");
        form.Push(MakeRef<SubForm>(SubForm::TYPE_SAVE));  // below the report: tries again, and tells why it failed
    }
}

void DrawBand(SubForm& form, Graphics& g) {
    const int width = EaseIn(form, BAND_OPENS, 1, SubForm::SCREEN_WIDTH);
    const int height = EaseIn(form, BAND_OPENS, 1, BAND_HEIGHT);
    // Derived from the current width, as y is from the height, so the band grows outwards from its
    // centre.
    const int x = SubForm::SCREEN_WIDTH / 2 - width / 2;
    const int y = SubForm::WINDOW_OFFSET_Y + SubForm::SCREEN_HEIGHT / 2 - height / 2;
    g.FillRect(x, y, width, height, Rgb(0x65A0B6));
    for (const int line : {y + 5, y + height - 5}) g.FillRect(x, line, width, 1, Rgb(0x82B5C5));
}

void DrawButton(SubForm& form, Graphics& g, Button button, const std::string& text, int x) {
    // Neither button is highlighted until the choice is open, since input is ignored before then.
    const bool chosen = form.processStep_ == CHOICE && form.select_ == button;
    g.SetColor(AppData::COLOR_FONT_BLACK);
    form.DrawCommand(g, text, x, 37, chosen, chosen, SubForm::Drug(SubForm::Tv(GameView::VALUE_SELECT, button)));
}

void DrawOffer(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    const bool choosing = form.processStep_ == CHOICE;
    SubForm::DrawExBox(g, 0, 0, 204, OFFER_HEIGHT);
    apdat.resGame_->DrawSeb(g, 43, -23, RESGAME_SEB_AREA_INFO, 0, 0);
    DrawCentered(g, "ﾌﾟﾚｲ時間ﾎﾞｰﾅｽ", 106, -19, 110, AppData::COLOR_FONT_BLACK);
    DrawPurseIcon(g, Player::GOLD, 61, 11);
    DrawNumber(g, RESCOM_SEB_NUM3, EaseIn(form, COUNT_RISES, 0, MedalsWaiting(form)), 90, 12, Graphics::ANCHOR_CENTER);
    DrawCommon(g, 102, 13, RESCOM_SEB_GET, 0);
    if (choosing && MedalsWaiting(form) >= MyConfig::PLAY_BONUS_MAX) {
        DrawTextIn(g, "(最大です)", 137, 12, 62, AppData::COLOR_FONT_GRAY);
    }
    DrawButton(form, g, TAKE, "受け取る", 43);
    DrawButton(form, g, LEAVE, "また次回", 116);
    // During the opening frame_ counts step time, so the figure holds frame 0 until the choice.
    apdat.player_->Draw(g, 13, 50, RESBODY_SEB_JOY_JUMP_RIGHT, choosing ? form.frame_ : 0);
    // Cuts the operator off at the lower edge of the box.
    g.SetClip(0, 0, SubForm::SCREEN_WIDTH, OFFER_HEIGHT);
    apdat.resGame_->DrawSeb(g, 188, 60, RESGAME_SEB_OPERATOR, 0);
    g.ClearClip();
}

const SubScreen PLAY_BONUS({SubForm::TYPE_PLAY_BONUS}, nullptr, &SubForm::ProPlayBonus, &SubForm::DrawPlayBonus);

}  // namespace

bool SubForm::ProPlayBonus() {
    int& hasRung = value1_;
    // Rings on the first call only; value1_ remembers that it has.
    if (std::exchange(hasRung, 1) == 0) apdat_->PlaySe(RESSND_SE_PINGPONG);
    formMan_->DrawAllForms();
    if (processStep_ != CHOICE) {
        // Frames 1 to 10 belong to the step, and the eleventh call resets the counter and moves
        // on. The easing therefore gets to its end value before the next step begins.
        if (++frame_ <= STEP_FRAMES) return true;
        frame_ = 0;
        processStep_++;
        return true;
    }
    frame_ = WrapFrame(*apdat_->resBody_, RESBODY_SEB_JOY_JUMP_RIGHT, frame_ + 1);
    // LEAVE + 1 is the number of buttons, so moving right from LEAVE comes round to TAKE.
    select_ = Wrap(select_ + RepeatX(), LEAVE + 1);
    if (!IsDecide()) return true;
    if (select_ == TAKE) TakeMedals(*this);
    return Pop();
}

void SubForm::DrawPlayBonus(Graphics& g) {
    DrawBand(*this, g);
    if (processStep_ == BAND_OPENS) return;
    Lib::SetCenterOrigin(g);
    // Moves the origin to the sliding box, so DrawOffer works in the box's own coordinates. The
    // band has to be drawn before this, as it uses the unshifted ones.
    g.SetOrigin(g.GetOriginX() + 18 + EaseIn(*this, BOX_SLIDES, GameView::DESIGN_SIZE, 0),
                g.GetOriginY() + WINDOW_OFFSET_Y + 104);
    DrawOffer(*this, g);
}

}  // namespace sorel::game

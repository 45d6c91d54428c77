/*
 * Paints the workshop scene for the current step: falling materials, the rising workpiece, then
 * the name plate with the result text, and for the smith a separate window with the gains.
 * DrawSurvivalLvUp is the entry and picks the parts by processStep_. Positions come from the
 * counters reached through Workshop.h, which the step functions advance and the drawing only
 * reads. One field holds the token total during TOKENS and a frame counter afterwards, so a part
 * must be drawn only in the step it belongs to.
 */
#include "base/math/Graph.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEvent.h"
#include "game/island/player/Player.h"
#include "game/state/data/Character.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/companions/CompanionParts.h"
#include "game/subscreens/items/ListParts.h"
#include "game/subscreens/items/Workshop.h"

namespace sorel::game {

using namespace workshop;

namespace {

constexpr int CHARACTER_SMITH = 32;
constexpr int CENTER_X = 109, TEXT_WIDTH = 181;
constexpr int WORKPIECE_X = 102, WORKPIECE_Y = 80;
constexpr int SLIDE_FRAMES = 10, SLIDE_EDGING = 80;  // of the smith's gains

// Through PLATE the worker holds the last frame of the working motion, where ProWork left frame_.
// At RESULT the player's jump runs on frame_, while the smith stands still at frame 0.
void DrawWorker(SubForm& form, Graphics& g) {
    const bool done = form.processStep_ == RESULT;
    if (IsSmith(form)) {
        form.apdat_->charList_[CHARACTER_SMITH].Draw(g, 88, 95, done ? RESBODY_SEB_TALK_WAIT_RIGHT : WorkMotion(form),
                                                     done ? 0 : form.frame_);
    } else {
        form.apdat_->player_->Draw(g, 100, 95, done ? RESBODY_SEB_JOY_JUMP_RIGHT : WorkMotion(form), form.frame_);
    }
}

// Composing and strengthening both show compEquip_, so a composed piece appears as it was before,
// not as its result.
void DrawWorkpiece(SubForm& form, Graphics& g, int y) {
    if (form.type_ == SubForm::TYPE_SURVIVAL_LV_UP) {
        form.lvupSurvival_->DrawIcon(g, WORKPIECE_X, y);
    } else if (form.type_ == SubForm::TYPE_ITEM_CREATE) {
        form.createCons_->DrawIcon(g, WORKPIECE_X, y);
    } else {
        form.compEquip_->DrawIcon(g, WORKPIECE_X, y);
    }
}

void DrawProgress(SubForm& form, Graphics& g, int percent) {
    form.apdat_->DrawMater(g, RESCOM_SEB_MATER, 87, 101, percent);
}

void DrawTokens(SubForm& form, Graphics& g) {
    constexpr int HIGHEST_SEEN = -16;
    DrawWorkpiece(form, g, WORKPIECE_Y);
    for (const Token& token : TokensOf(form)) {
        // Tokens lie in the list from the lowest to the highest and fall at one speed, so once one
        // is too high to be seen, those after it are too.
        if (token.y < HIGHEST_SEEN) break;
        token.equip ? token.equip->DrawIcon(g, WORKPIECE_X, token.y + 25)
                    : DrawPurseIcon(g, token.purse, WORKPIECE_X, token.y + 25);
    }
    // With 40 tokens at the start and 10 left the gauge shows 100 - 25 = 75.
    DrawProgress(form, g, 100 - Div(form.ary1_.Size() * 100, TokenTotal(form)));
}

void DrawWork(SubForm& form, Graphics& g) {
    // The piece moves from y 80 to 0 in 30 frames and so passes the upper edge of the scene's clip
    // at 34.
    DrawWorkpiece(form, g, WORKPIECE_Y + Graph::Easing(0, -80, RISE_FRAMES, Rise(form), 0));
    form.apdat_->DrawEffect(g, 110, 96, RESEFFECT_SEB_HEAL, StepFrame(form));
    DrawProgress(form, g, 100);
}

void DrawScene(SubForm& form, Graphics& g) {
    form.resEvent_->DrawSeb(g, 19, 34, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    DrawWindowItem(g, 71, 36, RESWINDOW_STAGE);
    // The clip cuts off tokens that are still above the stage, the rising piece and the plate on
    // its way in. It has to be cleared before the texts, which lie below it.
    g.SetClip(19, 34, 180, 80);
    DrawWorker(form, g);
    if (form.processStep_ == TOKENS) {
        DrawTokens(form, g);
    } else if (form.processStep_ == WORK) {
        DrawWork(form, g);
    } else {
        // The plate slides from y 0 down to 46 and rests there, as StepFrame stays at PLATE_FRAMES
        // during RESULT.
        form.DrawNamebox(g, form.type_, CENTER_X, 46 + Graph::Easing(-46, 0, PLATE_FRAMES, StepFrame(form), 0));
    }
    g.ClearClip();
}

// The dots come and go without moving the text.
void DrawWorkingText(SubForm& form, Graphics& g) {
    static const std::array<std::string, 4> DOTS = {"", ".", "..", "..."};
    constexpr int ROOM = 160, Y = 136;
    const std::string& text = form.Kept<Texts>().working;
    DrawCentered(g, text, CENTER_X, Y, ROOM, AppData::COLOR_FONT_BLUE);
    // The dots start where the centred text ends. A text wider than ROOM counts as 160, so they
    // begin at 109 + 80 = 189 at the latest. At frame 20 the index is 20 / 8 % 4 = 2, which gives
    // two dots.
    DrawTextIn(g, DOTS[DotsFrame(form) / 8 % 4], CENTER_X + std::min(g.StringWidth(text), ROOM) / 2, Y, 20,
               AppData::COLOR_FONT_BLUE);
}

void DrawResultText(SubForm& form, Graphics& g) {
    // The clip grows from height 0 to 54 while the plate slides in, so the text is uncovered from
    // the top down.
    g.SetClip(19, 114, TEXT_WIDTH, 54 - Graph::Easing(54, 0, PLATE_FRAMES, StepFrame(form), 0));
    // The start depends on how many lines the Prepare functions made: the smith's single line sits
    // at 144, the two of composing at 128 and 144. The other kinds start higher, because a tool
    // can add further lines.
    int y = IsSmith(form) ? 144 : form.type_ == SubForm::TYPE_COMP_EQUIP ? 128 : 120;
    for (const std::string& line : form.Kept<Texts>().result) {
        DrawCentered(g, line, CENTER_X, y, TEXT_WIDTH, AppData::COLOR_FONT_BLUE);
        y += 16;
    }
    g.ClearClip();
    if (form.processStep_ == RESULT) SubForm::DrawNextMark(g, 192, 163);
}

// The index i picks both the name and the parameter, so GAIN_NAMES must keep the order of
// GetParam. Names fill two columns: i = 3 lands at x 107, y 52.
void DrawGains(Graphics& g, const Equip& equip, int frame) {
    for (int i = 0; i < std::ssize(companions::GAIN_NAMES); i++) {
        const int x = 23 + 84 * (i % 2), y = 35 + 17 * (i / 2);
        companions::DrawGainName(g, companions::GAIN_NAMES[i], x, y);
        // The gain is measured against one strengthening less, which is right only after
        // Strengthen has raised strengthen_. A parameter without gain keeps its bare name.
        const int gain = equip.GetParam(i) - equip.GetParam(i, equip.strengthen_ - 1);
        if (gain <= 0) continue;
        g.SetClip(x + 36, y - 3, 45, 20);
        // Later numbers start further down, 10 pixels for the first and 40 for the fourth, and the
        // clip hides them until they come near their line.
        DrawTextIn(g, fmt::format("+{}", gain), x + 42,
                   y + Graph::Easing(10 * i + 10, 0, SLIDE_FRAMES, frame, SLIDE_EDGING), 38, Graphics::WHITE);
        g.ClearClip();
    }
}

// Draws nothing when the last strengthening left the slot count as it was.
void DrawFreedSlot(Graphics& g, const Equip& equip, int frame) {
    const int before = equip.GetStrengthenNum(equip.strengthen_ - 1);
    if (before == equip.GetSlotNum()) return;
    g.SetClip(0, 82, 190, 24);
    DrawCentered(g, *Filled("消費ｽﾛｯﾄ数が <0>→<1> に強化!", before, equip.GetSlotNum()), 95,
                 88 + Graph::Easing(60, 0, SLIDE_FRAMES, frame, SLIDE_EDGING), 170, Graphics::WHITE);
    g.ClearClip();
}

}  // namespace

void workshop::DrawEquipStrengthenResult(Graphics& g, const Equip& equip, int frame) {
    constexpr int OPENING_FRAMES = 5;
    const auto [x, y] = SubForm::DrawMoveWindow(g, *Filled("<0> <1>", equip.name_, "強化結果"),
                                                SubForm::WINDOW_OFFSET_Y, 190, 109, frame, OPENING_FRAMES, false);
    g.SetOrigin(x, y);
    // The contents have their own clock, which starts after the window's 5 opening frames: frame 6
    // is their frame 1. Their coordinates count from the window's corner set above.
    const int open = frame - OPENING_FRAMES;
    if (open < 1) return;
    DrawGains(g, equip, open);
    DrawFreedSlot(g, equip, open);
    companions::DrawGoOnMark(g, open, 179, 100);
}

void SubForm::DrawSurvivalLvUp(Graphics& g) {
    AddDecideTouch();
    if (processStep_ == SMITH_RESULT) return DrawEquipStrengthenResult(g, *compEquip_, frame_);
    apdat_->DrawWindow(g, 218, 179, WINDOW_OFFSET_Y, "イベント", true);
    apdat_->DrawBox(g, 10, 26, 198, 144);
    DrawScene(*this, g);
    // This comparison relies on the order of Step, with TOKENS and WORK before PLATE.
    processStep_ < PLATE ? DrawWorkingText(*this, g) : DrawResultText(*this, g);
}

}  // namespace sorel::game

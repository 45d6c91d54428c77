/*
 * Paints the ending's window as it stands at the current step, without moving the steps on.
 * DrawClearPoint first opens the window, then sets the origin to its corner and paints the stage,
 * the score and the bars inside it. The step chooses what is visible, and StepFrame says how far a
 * fade, a growing bar or an effect has come. The party and the number of bars come from the same
 * shared fields that the step code in ClearPointScreen.cpp advances, so the timings of both must
 * agree.
 */
#include "base/math/Graph.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEvent.h"
#include "game/island/player/Player.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Pieces.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/records/ClearPoint.h"

namespace sorel::game {

using namespace clear_point;

namespace {

constexpr Rect STAGE(16, 19, 180, 80);
// The player's figure stands here, and the members' x and y are added to it.
constexpr int CENTER_X = 107, FLOOR_Y = 76;
constexpr int BARS_X = 4, BARS_Y = 106, BAR_PITCH = 22;

// The two weights add up to 255: an opacity of 64 mixes 64 parts of the drawing with 191 of what
// is below. The plain mode is set again afterwards, not the one before, so calls must not be
// nested.
template <class Draw>
void WithOpacity(Graphics& g, int opacity, Draw draw) {
    if (opacity <= 0) return;
    g.SetRenderMode(Graphics::OP_ADD, opacity, 255 - opacity);
    draw();
    g.SetRenderMode();
}

void DrawDarkness(Graphics& g) { g.FillRect(STAGE.X, STAGE.Y, STAGE.Width, STAGE.Height, Graphics::BLACK); }

void DrawFigures(SubForm& form, Graphics& g) {
    AppData& apdat = *form.apdat_;
    // From this step on Celebrate uses a member's frame for its animation. Before it the same
    // field counts the fade, so the members are drawn with picture 0 until then.
    const bool cheering = form.processStep_ >= BAR_OPEN;
    const int seb = cheering ? RESBODY_SEB_JOY_JUMP : RESBODY_SEB_WALK_DOWN;
    const int opacity =
        form.processStep_ == PARTY_APPEARS ? Graph::Easing(0, 255, FADE_FRAMES, StepFrame(form), 0) : 255;
    WithOpacity(g, opacity,
                [&] { apdat.player_->Draw(g, CENTER_X, FLOOR_Y, seb, WrapFrame(*apdat.resBody_, seb, form.frame_)); });
    for (const Member& member : PartyOf(form)) {
        WithOpacity(g, member.opacity, [&] {
            apdat.enemyList_[member.kind].Draw(g, CENTER_X + member.x, FLOOR_Y + member.y, 0, member.seb,
                                               cheering ? member.frame : 0);
        });
    }
}

void DrawStage(SubForm& form, Graphics& g) {
    if (form.processStep_ == PARTY_APPEARS) {
        DrawDarkness(g);
    } else {
        form.resEvent_->DrawSeb(g, STAGE.X, STAGE.Y, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    }
    // The darkness thins out over the backdrop before the figures are drawn, so they stay fully
    // lit meanwhile.
    if (form.processStep_ == LIGHTS_ON) {
        WithOpacity(g, Graph::Easing(255, 0, LIGHT_FRAMES, StepFrame(form), 0), [&] { DrawDarkness(g); });
    }
    DrawFigures(form, g);
}

void DrawScore(SubForm& form, Graphics& g) {
    SubForm::FillRect2(g, 27, 25, 164, 20, Rgb(0xFFCCD9), Rgb(0xFCFFD5));
    DrawTextIn(g, "最終ｽｺｱ", 31, 29, 48, AppData::COLOR_FONT_BLACK);
    DrawCommon(g, 81, 31, RESCOM_SEB_RANK_BADGE, SubForm::GetClearPointRank(form.totalPoint_));
    form.apdat_->DrawCommaNum(g, RESCOM_SEB_NUM_YELLOW_2, form.totalPoint_, 186, 30, Graphics::ANCHOR_RIGHT);
    // The effect runs at half speed, which is why PlayStep waits for twice its length. The record
    // badge follows after it, 12 frames on and 12 off. It can still compare with the old record,
    // since that is replaced only when the screen closes.
    if (form.processStep_ == TOTAL_POINT) {
        form.apdat_->DrawEffect(g, 85, 35, RESEFFECT_SEB_GET_EFFECT, StepFrame(form) / 2);
    } else if (form.totalPoint_ > form.apdat_->GetHighScore() && form.frame_ / 12 % 2 == 0) {
        DrawCommon(g, 131, 16, RESCOM_SEB_NEW_RECORD, 0);
    }
}

void DrawBar(ResourceManager& package, Graphics& g, int y, int grownFrames) {
    Lib::ForEachPart(*package.seb[RESWINDOW_RESULT_ROW], 0, [&](const Sprite& part, int) {
        // Every part is cut to the same share of its width: one 80 wide measures 20 at frame 2 of
        // 8.
        Lib::DrawPart(g, package.img, part, BARS_X, y, part.W() * grownFrames / BAR_FRAMES);
    });
}

void DrawLine(Graphics& g, int line, int64_t points, int y) {
    static const Array<std::string> LABELS = {"ﾄﾛﾌｨ合計", "最終資金", "全滅回数"};
    DrawTextIn(g, LABELS[line], 6, y + 4, 86, Graphics::WHITE, Graphics::ANCHOR_CENTER);
    DrawTextIn(g, AppData::CommaSeparate(points) + "P", 96, y + 4, 96,
               line == LINE_DEFEATS ? Graphics::RED : Rgb(0x0F3C5E), Graphics::ANCHOR_RIGHT);
}

void DrawLines(SubForm& form, Graphics& g) {
    const int step = form.processStep_;
    for (int line = 0; line < std::min<int>(BarsShown(form), LINES); line++) {
        const int y = BARS_Y + BAR_PITCH * line;
        DrawBar(*form.apdat_->resWindowItem_, g, y, line + 1 == BarsShown(form) ? StepFrame(form) : BAR_FRAMES);
        // The first line is written at once, the second from frame 10 and the third from frame 20.
        // After POINT_COL all stay written.
        const bool written = step > POINT_COL || (step == POINT_COL && StepFrame(form) >= LINE_FRAMES * line);
        if (written) DrawLine(g, line, form.clearPoint_[line], y);
    }
}

}  // namespace

void SubForm::DrawClearPoint(Graphics& g) {
    AddDecideTouch();
    const bool opening = processStep_ <= WINDOW_OPEN;
    static const std::string COUNTING = "ｸﾘｱﾎﾟｲﾝﾄの計算", THANKS = "おつかれさま";
    // The window grows with StepFrame only in the first two steps. Later steps reuse that counter,
    // so the full WINDOW_FRAMES is passed to keep the window open.
    const auto [x, y] = DrawMoveWindow(g, processStep_ == END ? THANKS : COUNTING, WINDOW_OFFSET_Y, 214, 178,
                                       opening ? StepFrame(*this) : WINDOW_FRAMES, WINDOW_FRAMES, true);
    if (opening) return;
    g.SetOrigin(x, y);
    DrawStage(*this, g);
    if (processStep_ >= TOTAL_POINT) DrawScore(*this, g);
    DrawLines(*this, g);
}

}  // namespace sorel::game

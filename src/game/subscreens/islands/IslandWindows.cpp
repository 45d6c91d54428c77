/*
 * Draws the pieces that several island windows build on: the framed card, the row of investment
 * pips and the money helicopter with its turning rotor.
 */
#include "game/subscreens/islands/IslandWindows.h"

#include "game/ids/ResGame.h"
#include "game/state/data/Island.h"
#include "game/subscreens/ScreenParts.h"

namespace sorel::game {

namespace {

Seb& GetHelicopter() { return *AppData::GetInstance().resGame_->seb[RESGAME_SEB_INVEST_HELI]; }

}  // namespace

// The callback runs between PushClip and PopClip, over a shaded background, so it can't paint over
// the frame. It must leave the clip stack as it found it.
void DrawIslandCard(Graphics& g, const std::function<void()>& drawPicture) {
    constexpr Rect PICTURE(16, 46, 73, 50);
    AppData& apdat = AppData::GetInstance();
    apdat.DrawBox(g, 9, 41, 204, 109);
    SubForm::DrawRect(g, 14, 44, 76, 53, Rgb(0xB57E22));
    SubForm::DrawRect(g, 15, 45, 74, 51, Rgb(0xF2E3CD));
    g.PushClip(PICTURE.X, PICTURE.Y, PICTURE.Width, PICTURE.Height);
    SubForm::FillRect(g, PICTURE.X, PICTURE.Y, PICTURE.Width, PICTURE.Height, Rgb(0xACCFCF), Rgb(0x84A1B1), 4);
    drawPicture();
    g.PopClip();
    SubForm::DrawExBox(g, 92, 44, 115, 54);
    apdat.DrawBox(g, 14, 100, 193, 46);
}

void DrawInvestSteps(Graphics& g, const Island& island, int kind, int done, int x, int y) {
    for (int step = 0; step < island.investEnvent_[kind].Length(); step++) {
        DrawWindowItem(g, x + 11 * step, y, RESWINDOW_INVEST_STEP, step < done ? FRAME_STEP_DONE : FRAME_STEP_OPEN);
    }
}

void SpinRotor(int& frame, int time, int every) {
    // With the default arguments this holds in every call. `every` must not be 0.
    if (time % every == 0) frame = Mod(frame + 1, GetHelicopter().GetMaxFrame());
}

void SubForm::DrawHeli(Graphics& g, int x, int y, int lift, int frame) {
    constexpr int SHADOW = 0, BODY = 1;
    ResourceManager& pictures = *AppData::GetInstance().resGame_;
    // Lift must stay within 0 and HELI_OUT_OF_SIGHT, or the weights leave the range 0 to 255.
    // Halfway, at 40, fading is 127 and the shadow is drawn at 128.
    const int fading = 255 * lift / HELI_OUT_OF_SIGHT;  // or the shadow would stay behind
    g.PushRenderMode(Graphics::OP_ADD, 255 - fading, fading);
    pictures.DrawSeb(g, x, y, RESGAME_SEB_INVEST_HELI, frame, SHADOW);
    g.PopRenderMode();
    // Only the body rises; the shadow stays on the ground at y.
    pictures.DrawSeb(g, x, y - lift, RESGAME_SEB_INVEST_HELI, frame, BODY);
}

}  // namespace sorel::game

// The party marches out, under a caption that names where to.
#include "base/math/Graph.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResGame.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Pieces.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// Plays the party's march to the right under a caption. InitDepartureEvent puts the force into
// ary1_ and chooses the text, ProDepartureEvent advances frame_ and decides when to close, and the
// drawing works out the place of each figure from frame_, with no other counter to keep in step.
constexpr int OPENING_FRAMES = 40;  // it can't be closed before, and closes by itself after the last
constexpr int LAST_FRAME = 120;
constexpr int MARCH_Y = 101;
constexpr int CART_ROOM = 20;

// Places are in tenths of a pixel.
int GetMarchX(const SubForm& form, int start) { return (start + 18 * form.frame_) / 10; }

void DrawMember(SubForm& form, Graphics& g, int place, int shift) {
    Enemy& member = *form.ary1_.As<Ref<Enemy>>()[place];
    // Place 0 starts 12 pixels left of the origin, and each further one 22 behind the last: at
    // frame 40 the first two stand at 60 and 38, less the room for a cart.
    const int x = GetMarchX(form, -120 - 220 * place) - shift;
    // Odd places run 5 frames ahead, so that neighbours don't walk in step.
    const int frame = WrapFrame(*form.apdat_->resEnemy_, RESENEMY_SEB_WALK_RIGHT, form.frame_ + place % 2 * 5);
    member.Draw(g, x, MARCH_Y, 0, RESENEMY_SEB_WALK_RIGHT, frame);
    if (!member.IsDead()) return;
    const int bob = (form.frame_ / 4 + place) % 2;
    AppData::DrawBalloon(g, BALLOON_OOKEGA, x, MARCH_Y - member.GetSizeHeight(false) + bob);
}

void DrawMarch(SubForm& form, Graphics& g) {
    const AppData& apdat = *form.apdat_;
    const bool cart = apdat.player_->CheckEnemyTruck();
    form.resEvent_->DrawSeb(g, 19, 34, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    g.SetClip(20, 35, 178, 78);
    // From the last to the first, so that those ahead are painted over those behind.
    for (int place = form.ary1_.As<Ref<Enemy>>().Size() - 1; place >= 0; place--) {
        DrawMember(form, g, place, cart ? CART_ROOM : 0);
    }
    // The player covers 1.8 pixels a frame: x is 12 at frame 0, 84 at 40 and 228 at 120, past the
    // clip's right edge at 198.
    const int x = GetMarchX(form, 120);
    const int frame = WrapFrame(*apdat.resBody_, RESBODY_SEB_WALK_RIGHT, form.frame_);
    if (cart) apdat.resGame_->DrawSeb(g, x - CART_ROOM, MARCH_Y, RESGAME_SEB_CART, frame);
    apdat.player_->Draw(g, x, MARCH_Y, RESBODY_SEB_WALK_RIGHT, frame);
    g.ClearClip();
}

void DrawCaption(SubForm& form, Graphics& g) {
    // The caption unrolls downwards as its clip grows from 0 to 54 pixels during the opening.
    g.SetClip(0, 114, 218, Graph::Easing(0, 54, OPENING_FRAMES, form.frame_, 80));
    DrawCentered(g, form.eventText_, 109, 137, 186, Rgb(0xD2D2D2));
    DrawCentered(g, form.eventText_, 109, 136, 186, AppData::COLOR_FONT_BLUE);
    g.ClearClip();
}

const SubScreen DEPARTURE({SubForm::TYPE_DEPARTURE_EVENT}, &SubForm::InitDepartureEvent, &SubForm::ProDepartureEvent,
                          &SubForm::DrawDepartureEvent);

}  // namespace

void SubForm::InitDepartureEvent() {
    ary1_.New<Ref<Enemy>>() = apdat_->player_->GetForce();
    eventText_ = text_.empty() ? LT("未開の探検地帯に向かいます") : LT("<0>に向かいます", text_);
    jingle_ = RESSND_SE_LVUP;
    InitBackdrop();
}

bool SubForm::ProDepartureEvent() {
    // Hurrying shortens the opening from 40 updates to 10; the keys then count from frame 44.
    frame_ += IsHurried() ? 4 : 1;
    if (frame_ <= OPENING_FRAMES) {
        SetSoftLabel(SOFT_NONE, SOFT_NONE);
        return true;
    }
    SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    return IsDecide() || IsBack() || frame_ > LAST_FRAME ? Pop() : true;
}

void SubForm::DrawDepartureEvent(Graphics& g) {
    apdat_->DrawWindow(g, 218, 179, WINDOW_OFFSET_Y, "イベント", true);
    apdat_->DrawBox(g, 10, 26, 198, 144);
    DrawMarch(*this, g);
    DrawCaption(*this, g);
    // Eight frames on, eight off. Frames 41 to 47 fall into an off phase, so the arrow first shows
    // at 48.
    if (frame_ > OPENING_FRAMES && frame_ / 8 % 2 == 0) DrawCommon(g, 195, 163, RESCOM_SEB_MINI_ARW, FRAME_ARROW_DOWN);
    AddDecideTouch();
}

}  // namespace sorel::game

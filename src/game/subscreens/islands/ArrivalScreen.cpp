// The first arrival at an island: a band of sea opens across the view, and the island slides in.
#include "base/math/Graph.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResGame.h"
#include "game/ids/Sounds.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/VoyageBackdrop.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/Island.h"
#include "game/state/data/VehicleModel.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/islands/IslandScenes.h"

namespace sorel::game {

namespace {

// processStep_ moves through these in order and never back: 10 updates darken the view, 41 open
// the band, 21 show the name, and the last one waits for the player. The drawing tests the same
// value, so an entry added in between needs a look at both.
enum { ARRIVE_ISLAND_FADE_IN, ARRIVE_ISLAND_OPEN, ARRIVE_ISLAND_TITLE, ARRIVE_ISLAND_END };

// All three are lengths in updates of the screen.
constexpr int DARKENING = 10, OPENING = 40, TITLE_TIME = 20;
// The edge is a plain strip above and below the picture, which leaves 66 - 2 * 3 = 60 rows for
// sea, sky and island.
constexpr int BAND_HEIGHT = 66, BAND_EDGE = 3;

// The counters live in the form's general-purpose fields, so they last from update to update and
// the drawing can read them. Each stays at its end value once its step is over, which keeps the
// view dark and the band open.
int& Darkening(SubForm& form) { return form.value1_; }
int& Opening(SubForm& form) { return form.value2_; }
int& TitleTime(SubForm& form) { return form.value3_; }
// Zero means the raft; any other value means an aircraft.
bool IsBySea(const SubForm& form) { return form.value4_ == 0; }
// Flips between 0 and 1 every 12 frames. The quick one below flips every 8, so hulls and waves
// don't move in step.
int SlowBob(const SubForm& form) { return form.frame_ / 12 % 2; }
int QuickBob(const SubForm& form) { return form.frame_ / 8 % 2; }

// Black adds no light of its own, so only the second weight shows: at the end the view keeps 127
// of 255 parts, about half its brightness. Without the quality setting the view stays as bright as
// it was.
void Darken(SubForm& form, Graphics& g) {
    const int ratio = Graph::Easing(0, 128, DARKENING, Darkening(form), 0);
    if (ratio <= 0 || !form.apdat_->CheckQuality()) return;
    g.SetRenderMode(Graphics::OP_ADD, ratio, 255 - ratio);
    SubForm::FillRect(g, GameForm::VIEW_X, GameForm::VIEW_Y, GameForm::VIEW_W, GameForm::VIEW_H, Graphics::BLACK);
    // Back to the normal mode, or the band and everything on it would be blended as well.
    g.SetRenderMode();
}

// Width and height grow from one pixel around the middle of the screen on the same counter, so
// both are full at the same moment. The clip stays set on return: what is drawn next is cut to the
// band until the caller clears it.
Rect OpenBand(SubForm& form, Graphics& g) {
    const int width = Graph::Easing(1, SubForm::SCREEN_WIDTH, OPENING, Opening(form), SCENE_EDGING);
    const int height = Graph::Easing(1, BAND_HEIGHT, OPENING, Opening(form), SCENE_EDGING);
    const Rect band(SubForm::SCREEN_WIDTH / 2 - width / 2, SubForm::SCREEN_HEIGHT / 2 - height / 2, width, height);
    g.SetClip(band.X, band.Y, width, height);
    SubForm::FillRect(g, band.X, band.Y, width, height, Rgb(0x65A0B6));
    // While the band is 7 pixels high or less there is no room between the edges, and the clip
    // stays on the whole band.
    if (height - 2 * BAND_EDGE > 1) g.SetClip(band.X, band.Y + BAND_EDGE, width, height - 2 * BAND_EDGE);
    return band;
}

void DrawSeaAndSky(SubForm& form, Graphics& g, const Rect& band) {
    constexpr int SIZE = GameView::DESIGN_SIZE;
    const int width = SubForm::SCREEN_WIDTH;
    AppData::DrawRepeat(g, *form.resEvent_, 0, 0, band.X, band.Y + 34, VoyageBackdrop::LAYER_FAR, width);
    SubForm::FillRect(g, 0, band.Y + BAND_EDGE, width, 52, Rgb(0x32A6DB), Rgb(0xB6F5FF), 2);
    for (int i = 0; i < VoyageBackdrop::CLOUDS; i++) {
        // The position is a percentage of twice the design size, multiplied before dividing so
        // that the fraction isn't lost. At 50 percent the last SIZE cancels out and (width - SIZE)
        // / 2 - band.Width / 2 remains, so the clouds drift left by half a screen as the band
        // opens.
        const int x = (width - SIZE) / 2 + GameForm::cloudPosRatio_[i] * 2 * SIZE / 100 - band.Width / 2 - SIZE;
        VoyageBackdrop::DrawCloud(g, *form.resEvent_, i, x, band.Y + 10, form.frame_);
    }
}

// On the band's upper edge: inside it the island and the balloon would cover the name.
void DrawTitle(SubForm& form, Graphics& g, int top) {
    // Eight pixels of margin on either side of the measured name.
    const int center = SubForm::SCREEN_WIDTH / 2, width = g.StringWidth(form.text_) + 16;
    form.apdat_->DrawBox(g, center - width / 2, top - 14, width, 21);
    g.DrawString(form.text_, center, top - 9, Graphics::ANCHOR_CENTER, AppData::COLOR_FONT_BLACK);
}

void DrawCheering(SubForm& form, Graphics& g, int x, int y) {
    form.apdat_->player_->GetCharacter()->Draw(g, x, y, RESBODY_SEB_JOY_JUMP_RIGHT);
}

// Varnuman is drawn with its map picture, 4 pixels higher. Every other vehicle type appears as the
// balloon with the hero's character aboard.
void DrawAircraft(AppData& apdat, Graphics& g, int x, int y) {
    const Human& hero = *apdat.player_->human_;
    if (hero.vehicleType_ == Human::VEHICLE_TYPE_VARNUMAN) {
        apdat.vehicleList_[VehicleModel::ID_VARNUMAN].DrawMap(g, x, y - 4, 0, 0, VehicleModel::ANGLE_RIGHT);
    } else {
        apdat.vehicleList_[VehicleModel::ID_BALLOON].DrawMain(g, x, y, 0, 0, 0, hero.characterIndex_);
    }
}

// The colosseum wins when both flags are set.
int GetLandSprite(const Island& island) {
    if (island.colosseumFlag_ == YES) return RESGAME_SEB_ARRIVE_COLISEUM;
    return island.pirateShipFlag_ == YES ? RESGAME_SEB_ARRIVE_PIRATE_SHIP : RESGAME_SEB_ARRIVE_ISLAND;
}

// The player stands on an island, but stays beside a ship in whatever brought them.
void DrawLandfall(SubForm& form, Graphics& g, int x, int top) {
    AppData& apdat = *form.apdat_;
    const int land = GetLandSprite(*form.island_), waterline = top + 60, bob = SlowBob(form);
    const bool ship = land == RESGAME_SEB_ARRIVE_PIRATE_SHIP;
    // On land the hero stands at the middle of the island. Beside a ship they stay on the raft 30
    // pixels to the left, or in the aircraft 70 pixels to the left.
    const int boatX = x - 30, heroX = !ship ? x : IsBySea(form) ? boatX : x - 70;
    // A ship rides against the raft, down when the raft is up, while land keeps still. It is drawn
    // first so that raft and hero come out in front of it.
    apdat.resGame_->DrawSeb(g, x, waterline + (ship ? 1 - bob : 0), land, 0);
    if (IsBySea(form)) apdat.resBody_->DrawSeb(g, boatX, waterline + bob, RESBODY_SEB_EMPTY_RAFT, 0);
    if (!ship) {
        DrawCheering(form, g, heroX, top + 49);
    } else if (IsBySea(form)) {
        DrawCheering(form, g, heroX, top + 58 + bob);
    } else {
        DrawAircraft(apdat, g, heroX, top + 58 + bob);
    }
    // The balloon appears together with the next mark, when a key press is finally accepted. Its
    // height follows the hero, who is lower beside a ship than on land.
    if (form.processStep_ == ARRIVE_ISLAND_END) {
        AppData::DrawBalloon(g, BALLOON_TOUTYAKU, heroX, top + (ship ? 40 : 33) + QuickBob(form));
    }
}

const SubScreen ARRIVAL({SubForm::TYPE_ARRIVE_ISLAND}, &SubForm::InitArriveIslnad, &SubForm::ProArriveIslnad,
                        &SubForm::DrawArriveIslnad);

}  // namespace

void SubForm::InitArriveIslnad() {
    // The pictures of an earlier scene are released before the field is given new ones.
    if (resEvent_) resEvent_->Dispose();
    resEvent_ = VoyageBackdrop::Load(false);
    text_ = Language::LT("<0>に到着!!", island_->GetName());
}

bool SubForm::ProArriveIslnad() {
    formMan_->DrawAllForms();
    // Drives the bobbing and the clouds, and runs on through all steps, the waiting one included.
    Count(frame_);
    SetSoftlabel();
    switch (processStep_) {
        case ARRIVE_ISLAND_FADE_IN:
            if (++Darkening(*this) >= DARKENING) processStep_ = ARRIVE_ISLAND_OPEN;
            break;
        case ARRIVE_ISLAND_OPEN:
            // Updates 1 to 40 widen the band; the 41st sets the counter back to 40, so that the
            // drawing doesn't ease past the end.
            if (++Opening(*this) <= OPENING) break;
            Opening(*this) = OPENING;
            jingle_ = RESSND_SE_LVUP;
            processStep_ = ARRIVE_ISLAND_TITLE;
            break;
        case ARRIVE_ISLAND_TITLE:
            if (++TitleTime(*this) > TITLE_TIME) processStep_ = ARRIVE_ISLAND_END;
            break;
        default:
            // A press is looked at here only, so the opening can't be skipped.
            if (IsDecide()) Pop();
    }
    return true;
}

void SubForm::DrawArriveIslnad(Graphics& g) {
    AddDecideTouch();
    Darken(*this, g);
    // The band's counter hasn't started yet, and even its first size would show as a dot.
    if (processStep_ == ARRIVE_ISLAND_FADE_IN) return;
    const Rect band = OpenBand(*this, g);
    DrawSeaAndSky(*this, g, band);
    // With the band one pixel wide this is the right edge of the screen, and with the band fully
    // open it is the middle, so the island slides in as the band grows.
    DrawLandfall(*this, g, SCREEN_WIDTH - band.Width / 2, band.Y);
    // Drawn after the landfall, so that the near waves pass in front of the hulls and the shore.
    AppData::DrawRepeat(g, *resEvent_, 0, 0, band.X, band.Y + 30 + QuickBob(*this), VoyageBackdrop::LAYER_NEAR,
                        SCREEN_WIDTH);
    // The name's box begins 14 pixels above the band and would be cut off by the clip.
    g.ClearClip();
    if (TitleTime(*this) > 0) DrawTitle(*this, g, band.Y);
    if (processStep_ == ARRIVE_ISLAND_END) DrawNextMark(g, SCREEN_WIDTH / 2 + 90, band.Y + 50);
}

}  // namespace sorel::game

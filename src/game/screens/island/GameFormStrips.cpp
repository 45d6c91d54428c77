// What lies below the island: the strip of a voyage, of an exploration, or a battle in the background.
#include "base/math/Graph.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/BottomBar.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/SeaEncounter.h"
#include "game/screens/island/VoyageBackdrop.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/data/VehicleModel.h"

namespace sorel::game {

namespace {

using Foe = SeaEncounter;

constexpr int SCENE_HEIGHT = 31;
constexpr int WATERLINE = 30;  // from the strip's top
constexpr int BATTLE_HEIGHT = 58;

// A battle still in STATE_BATTLE_IN doesn't count yet: until it leaves that state, DrawBottomStrip
// goes on drawing the voyage or the exploration beneath it.
bool IsFighting(const Player& player) {
    return player.frmBattle_ && player.frmBattle_->state_ != BattleForm::STATE_BATTLE_IN;
}

// One picture of the sailing strip.
struct Voyage {
    int left, top, width;
    int length;  // these three in pixels of the strip
    int travelled;
    int scroll;  // 0 or negative
    bool flying;

    // Turns a place on the strip into one on the screen. With left at 0, 300 travelled and a
    // scroll of -210, the vessel stands at HOME_SHORE + 90.
    int X(int position) const { return left + scroll + position; }
    int VesselX() const { return X(Foe::HOME_SHORE + travelled); }
    // The swell depends on the way travelled and not on time, so it rests when the vessel does.
    int Wave() const { return VoyageBackdrop::Wave(travelled / 2); }
};

// Moves the camera by half of the remaining gap: from 100 towards 108 it goes to 104, then 106.
// The first call after the strip was hidden puts it straight on the vessel, or it would glide in
// from 0. As each call moves it, call this once per drawing.
int FollowVessel(GameForm& form, const Player& player) {
    const float position = player.sailingMoveLengthNow_ * 2;
    float& camera = form.drawSailingCam_;
    camera = std::exchange(form.firstInit_, true) ? camera + (position - camera) * 0.5f : position;
    return ToInt(camera);
}

Voyage LayOut(GameForm& form, int left, int top) {
    constexpr int LEAD = 90;  // the view follows from here, and stops as far before the end
    const Player& player = *form.apdat_->player_;
    const int viewWidth = form.view_->GetGameWidth();
    const int length = Foe::ToStrip(player.sailingMoveLengthMax_), travelled = FollowVessel(form, player);
    // With a length of 600, the scroll stays 0 up to 90 travelled, is -210 at 300 and stops at
    // -420, so near either end the vessel moves across a resting view.
    return {.left = left,
            .top = top,
            .width = viewWidth > GameView::DESIGN_SIZE ? viewWidth + 1 : viewWidth,
            .length = length,
            .travelled = travelled,
            .scroll = -AppData::Clamp(travelled - LEAD, 0, length - 2 * LEAD),
            .flying = player.human_->moveState_ == Map::C3TYPE_SKY};
}

void DrawFrame(Graphics& g, const Voyage& v) {
    g.DrawLine(0, v.top, v.width, v.top, 1, Rgb(0x0BC8F3));
    g.DrawRect(0, v.top + 1, v.width - 1, SCENE_HEIGHT, Rgb(0x546C70));
    g.DrawLine(0, v.top + 1, v.width, v.top + 1, 1, Rgb(0x0B9DBA));
}

void DrawDistance(Graphics& g, ResourceManager& backdrop, const Voyage& v) {
    const int y = v.top + 2;
    // The far layer moves at two thirds of the strip's speed: a scroll of -210 shifts it by -140.
    AppData::DrawRepeat(g, backdrop, 0, 0, v.left + v.scroll * 10 / 15, y, VoyageBackdrop::LAYER_FAR, v.width);
    for (int i = 0; i < VoyageBackdrop::CLOUDS; i++) {
        // X adds the whole scroll to this quarter, so clouds pass faster than the shores: -262 at
        // a scroll of -210. Their places are percentages of the voyage's length.
        const int x = v.X(Foe::HOME_SHORE + v.scroll / 4 + GameForm::cloudPosRatio_[i] * v.length / 100);
        VoyageBackdrop::DrawCloud(g, backdrop, i, x, y, v.travelled);
    }
}

void DrawShores(AppData& apdat, Graphics& g, const Voyage& v) {
    const Ptr<Island> goal = apdat.player_->GetSearchIsland();
    // A goal with the pirate ship flag sinks by one pixel while the wave is between -1 and 1.
    // Without a goal nothing rolls.
    const bool rolls = goal && goal->pirateShipFlag_ == YES && std::abs(v.Wave()) <= 1;
    const int y = v.top + WATERLINE;
    apdat.resGame_->DrawSeb(g, v.X(20), y, RESGAME_SEB_BOTTOM_ISLAND, 0);
    // The vessel's X is the same once it has travelled the whole length, so it arrives exactly
    // here.
    apdat.resGame_->DrawSeb(g, v.X(Foe::HOME_SHORE + v.length), y + rolls, GameForm::GetIslandIcon(goal), 0);
}

void DrawVessel(AppData& apdat, Graphics& g, const Voyage& v) {
    constexpr int LAYER_BALLOON = 1;  // without the shadow, which would hang in the air
    const Human& hero = *apdat.player_->human_;
    // The vessel follows half of the wave, while the near layer takes all of it, so the water
    // rises and falls against the hull.
    const int y = v.top + WATERLINE + v.Wave() / 2;
    if (!v.flying) {
        hero.GetCharacter()->Draw(g, v.VesselX(), y, RESBODY_SEB_RAFT_SIDE);
    } else if (hero.vehicleType_ == Human::VEHICLE_TYPE_VARNUMAN) {
        apdat.vehicleList_[VehicleModel::ID_VARNUMAN].DrawMap(g, v.VesselX(), v.top + 22, 0, 0,
                                                              VehicleModel::ANGLE_RIGHT);
    } else {
        apdat.resGame_->DrawSeb(g, v.VesselX(), y, RESGAME_SEB_MINI_BALLOON, 0, LAYER_BALLOON);
    }
}

void DrawRacingMonster(AppData& apdat, Graphics& g, Enemy& monster, int x, int y, int counter, bool toTheRight) {
    const int frames = apdat.GetEffectMaxFrame(RESEFFECT_SEB_DASH_LEFT);
    // With this sign a positive dx trails the monster and a negative one runs ahead of it,
    // whichever way it races.
    const int behind = toTheRight ? -1 : 1, rise = Mod(counter, frames);
    const auto splash = [&](int dx, int dy, int frame) {
        if (toTheRight) g.SetFlipMode(Graphics::FLIP_VERTICAL);
        apdat.DrawEffect(g, x + dx * behind, y + dy, toTheRight ? RESEFFECT_SEB_DASH_RIGHT : RESEFFECT_SEB_DASH_LEFT,
                         Mod(frame, frames));
        // Put back at once, or the monster drawn between the splashes would be flipped as well.
        g.SetFlipMode(Graphics::FLIP_NONE);
    };
    // One splash lies under the monster and two over it. Their different frames keep them from
    // moving in step.
    splash(-10, -rise / 2 - 2, counter + 4);
    monster.Draw(g, x, y, 0);
    splash(0, 0, counter);
    splash(8, 2 - rise, 2 * counter);
}

void DrawMonster(AppData& apdat, Graphics& g, const Voyage& v, const Array<int>& foe) {
    Enemy& monster = apdat.enemyList_[foe[Foe::LEADER]];
    const int x = v.X(foe[Foe::POSITION]), y = v.top + foe[Foe::HEIGHT], counter = foe[Foe::COUNTER];
    const bool toTheRight = foe[Foe::DIRECTION] != Human::DIR_LEFT;
    // The monster is the entry of enemyList_ itself, so its picture has to be set for this
    // direction before each drawing.
    monster.SetSeb(toTheRight ? RESENEMY_SEB_DASH_RIGHT : RESENEMY_SEB_DASH_LEFT);
    monster.Frame();
    if (foe[Foe::WAITING] != 0) {
        // The curve reaches its end after 26 counts, as 25 * 163 is 4075 and the next is capped at
        // 4096. It leaves the monster 80 higher, which takes its height from 110 to 30, the same
        // as a racer's.
        monster.Draw(g, x, y, Graph::Bezier(0, 0, 0, -160, 0, -80, std::min(counter * 163, 4096))[1]);
    } else {
        DrawRacingMonster(apdat, g, monster, x, y, counter, toTheRight);
    }
    if (foe[Foe::NOT_MET] == 0) apdat.DrawEffect(g, v.VesselX(), v.top + WATERLINE, RESEFFECT_SEB_HIT_L, false);
}

// Goes from back to front. The near layer comes last, so it covers the lower part of the vessel
// and of a monster. The backdrop must have been loaded, as DrawSailing does beforehand.
void DrawScene(GameForm& form, Graphics& g, const Voyage& v) {
    AppData& apdat = *form.apdat_;
    DrawDistance(g, *form.resSailingBack_, v);
    if (!v.flying) DrawShores(apdat, g, v);
    DrawVessel(apdat, g, v);
    if (const Ref<Array<int>> foe = apdat.player_->mapEnemy_.FirstElement()) DrawMonster(apdat, g, v, *foe);
    // The camera's tenth keeps this layer moving near the ends of the voyage, where the scroll
    // itself stands still.
    AppData::DrawRepeat(g, *form.resSailingBack_, 0, 0, v.left + 2 * v.scroll - ToInt(form.drawSailingCam_ / 10),
                        v.top + 2 + (v.flying ? 0 : v.Wave()), VoyageBackdrop::LAYER_NEAR, v.width);
}

void DrawTimeOfDay(GameForm& form, Graphics& g, const Voyage& v, bool isBattle) {
    if (isBattle) {
        g.PushImageClip(0, g.GetOriginY() - 8, v.width, SCENE_HEIGHT + 2);
        g.PushOrigin(0, -25, false);
        form.DrawSky(g, 100);
        g.PopOrigin();
        g.PopImageClip();
    } else {
        // The clip is needed because DrawScaleSky stretches a veil down to the lower edge of the
        // view.
        g.SetClip(0, v.top + 1, v.width, SCENE_HEIGHT);
        form.DrawSky(g, 100);
        g.ClearClip();
    }
}

void DrawProgress(GameForm& form, Graphics& g, const Voyage& v, bool withNumber) {
    AppData& apdat = *form.apdat_;
    // A voyage without a length would divide by zero, so it shows 0. 150 of 600 gives 25.
    const int percent = v.length >= 1 ? v.travelled * 100 / v.length : 0;
    AppData::DrawScaleMater(g, *apdat.resGame_, RESGAME_SEB_CAPTURE_GAUGE, 0, v.top + 33, percent, v.width);
    if (!withNumber) return;
    const int right = v.width - form.view_->GetSideSoftWidth(), y = v.top + 32;
    apdat.resCom_->DrawSeb(g, right - 12, y, RESCOM_SEB_NUM5, FRAME_NUM5_PERCENT);
    // Anchored at its right, the number grows to the left, and the percent sign keeps its place.
    apdat.DrawNumImage(g, RESCOM_SEB_NUM5, percent, right - 14, y, 0, Graphics::ANCHOR_RIGHT);
}

// Three lines lie just above the 58 rows of the battle, which is why GetBottomStripHeight adds 3,
// and two more cover its last rows.
void DrawBattleEdges(Graphics& g, int width, int bottom) {
    constexpr int DARK = Rgb(0x067696), LIGHT = Rgb(0x0095EA);
    for (const int above : {61, 59, 2}) g.FillRect(0, bottom - above, width, 1, DARK);
    for (const int above : {60, 1}) g.FillRect(0, bottom - above, width, 1, LIGHT);
}

}  // namespace

int GetBottomStripHeight(const Player& player) {
    if (IsFighting(player)) return BATTLE_HEIGHT + 3;  // with its edge
    const Ref<SearchCourse>& run = player.searchCourse_;
    // Both strips rise from the same lower edge, so the higher one decides. An exploration that
    // isn't active counts as 0.
    return std::max(player.sailingBottomHeight_, run && run->IsActive() ? run->openHeight_ : 0);
}

void GameForm::DrawBottomStrip(Graphics& g) {
    Player& player = *apdat_->player_;
    const int left = view_->GetSideSoftWidth(), width = view_->GetGameWidth(), bottom = view_->GetGameHeight();
    const Ref<BattleForm> battle = player.frmBattle_;
    const bool fighting = IsFighting(player);
    if (const int height = GetBottomStripHeight(player); height > 0) {  // a click on it doesn't mean the plot behind it
        GameView::AddTouch(g, GameView::ID_NONE, 0, bottom - height, width, height);
    }
    if (!fighting) {
        player.DrawSearch(g, left, bottom, width - 2 * left, bottom, false);
        // Called even at a height of 0, since that is how DrawSailing learns to free its backdrop.
        // During a fight it isn't called, and the backdrop and camera stay as they were.
        DrawSailing(g, left, bottom - player.sailingBottomHeight_, false);
    }
    if (!battle) return;
    // The battle is drawn from 88 above the bottom, so this clip cuts off its upper 30 rows. It
    // has to end before the edges are drawn, as three of their lines lie outside it.
    g.PushClip(0, bottom - BATTLE_HEIGHT, width + 1, BATTLE_HEIGHT);
    battle->DrawAutoBattle(g, left, bottom - 88, GameView::DESIGN_SIZE, GameView::DESIGN_SIZE);
    g.PopClip();
    if (fighting) DrawBattleEdges(g, width + 1, bottom);
}

void GameForm::DrawSailing(Graphics& g, int ofx, int ofy, bool isBattle) {
    if (ofy >= view_->GetGameHeight()) {
        // The member is emptied before Dispose, so the next voyage loads a backdrop again and
        // never draws with the freed one.
        if (resSailingBack_) std::exchange(resSailingBack_, nullptr)->Dispose();
        firstInit_ = false;
        drawSailingCam_ = 0;
        return;
    }
    const Voyage voyage = LayOut(*this, ofx, ofy);
    // Chosen once for as long as the strip shows: sea or sky is asked again only after it has been
    // out of view.
    if (!resSailingBack_) resSailingBack_ = VoyageBackdrop::Load(voyage.flying);
    DrawFrame(g, voyage);
    // If the scene throws, the veils and the progress are still drawn, and the rest of the screen
    // goes on.
    try {
        DrawScene(*this, g, voyage);
    } catch (const std::exception& error) {
        Swallow(error, "The sailing strip");
    }
    DrawTimeOfDay(*this, g, voyage, isBattle);
    DrawProgress(*this, g, voyage, !isBattle);
}

}  // namespace sorel::game

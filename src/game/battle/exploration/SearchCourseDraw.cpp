// The strip of an exploration: three layers of scenery with the walker between them, his progress and his hunger.
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/SearchEvent.h"

namespace sorel::game {

namespace {

enum { LAYER_BACK, LAYER_SCENERY, LAYER_FRONT };  // of the course's one animation
constexpr int SEB_SCENE = 0;
constexpr int SCENE_HEIGHT = 31;
constexpr int GROUND = 30;                // below the strip's top
constexpr int LOW_SCENERY_PICTURES = 11;  // the picture list whose scenery stands lower

// The measures of one frame, worked out once in DrawSearch and shared by the drawing functions, so
// that they agree on where the strip stands. It holds a reference to the run and is meant for that
// one call.
struct Strip {
    SearchCourse& run;
    int left, top, width;
    int scroll;  // 0, or below 0 once the view follows the walker

    // The screen position of x = 0 on the course. Once the view follows the walker, scroll cancels
    // his steps: at x = 40 scroll is 0 and he stands at left + 70, and at x = 100 scroll is -60,
    // which again gives left + 70.
    int GetOriginX() const { return left + scroll + 30; }
    bool IsWater() const { return run.course_->searchBackMove_ == Course::BACK_MOVE_TYPE_WATER; }
    void ClipToScene(Graphics& g) const { g.SetImageClip(0, top + 1, width, SCENE_HEIGHT); }

    // The waves go with the walker's steps; a larger shift makes them slower.
    int GetWave(int shift) const {
        // A position below 0 counts as 0. At x = 37 a shift of 3 picks entry 4 and a shift of 4
        // picks entry 2, before the remainder wraps them to the table's size.
        return SearchCourse::waveTable_[(std::max(run.GetPlayerX(), 0) >> shift) % SearchCourse::waveTable_.size()];
    }
};

void DrawFrame(Graphics& g, const Strip& strip) {
    const int gameWidth = GameView::GetInstance().GetGameWidth();
    g.DrawLine(0, strip.top, strip.width, strip.top, 1, Rgb(0x0BC8F3));
    g.DrawRect(0, strip.top + 1, gameWidth <= GameView::DESIGN_SIZE ? gameWidth - 1 : gameWidth, SCENE_HEIGHT,
               Rgb(0x546C70));
    g.DrawLine(0, strip.top + 1, strip.width + strip.left, strip.top + 1, 1, Rgb(0x0B9DBA));
}

// Each place lies 30 to 90 pixels after the one before. The length is tested before the step, so
// the last one may fall beyond the end: on a course of 100, steps of 60 and 60 give 60 and 120.
// Any length above 0 yields at least one place.
void ScatterScenery(SearchCourse& run) {
    for (int x = 0; x < run.course_->searchLength_;) run.backObjPos_.Add(x += AppData::GetRand(30, 90));
}

void DrawBackground(Graphics& g, const Strip& strip) {
    SearchCourse& run = strip.run;
    // The layers shift by different amounts to give depth. With scroll at -60 the backdrop moves
    // by -40, the scenery below by -75 (the origin's -60 and another -15), and the foreground in
    // DrawForeground by -120.
    AppData::DrawRepeat(g, *run.res_, SEB_SCENE, 0, strip.scroll * 10 / 15, strip.top + 2, LAYER_BACK,
                        strip.width + strip.left);
    // Scattered at the first drawing and then kept in the run; new random places in each frame
    // would make the scenery jump about.
    if (run.backObjPos_.IsEmpty()) ScatterScenery(run);
    const int onLand = run.course_->searchBackImg_ == LOW_SCENERY_PICTURES ? 5 : 0;
    for (int i = 0; i < run.backObjPos_.Size(); i++) {
        const int x = strip.GetOriginX() + strip.scroll / 4 + run.backObjPos_[i];
        // Even and odd pieces take different shifts, so neighbours on the water bob out of step.
        // The lower stand for certain pictures counts on land alone.
        const int y = strip.top + (strip.IsWater() ? 2 + strip.GetWave(i % 2 == 0 ? 4 : 3) / 2 : onLand);
        run.res_->DrawSeb(g, x, y, SEB_SCENE, 0, LAYER_SCENERY);
    }
}

// The veil of the hour. In a battle the strip lies above the origin, where the veil wouldn't reach.
void DrawSky(Graphics& g, const Strip& strip, bool isBattle) {
    GameForm& island = *AppData::GetInstance().frmGame_;
    if (!isBattle) return island.DrawSky(g, 100);
    // The clip keeps the shifted sky to the 33 rows around the strip, so it doesn't spill over the
    // battle. Clip and origin are pushed here and have to be popped in the reverse order.
    g.PushImageClip(0, g.GetOriginY() - 14, strip.width, 33);
    g.PushOrigin(0, -GameForm::VIEW_Y, false);
    island.DrawSky(g, 100);
    g.PopOrigin();
    g.PopImageClip();
}

void DrawWalker(Graphics& g, const Strip& strip) {
    const AppData& apdat = AppData::GetInstance();
    const SearchCourse& run = strip.run;
    const int x = strip.GetOriginX() + run.GetPlayerX();
    const int y = strip.top + GROUND + ToInt(run.playerPosY_) + (strip.IsWater() ? strip.GetWave(2) / 2 : 0);
    const int seb = run.GetPlayerSeb();
    // The cart is drawn first, so the walker stands in front of it. Its frame follows his while he
    // walks or swims to the right; in any other animation it rests at frame 0.
    if (apdat.player_->CheckEnemyTruck()) {
        const bool rolls = seb == RESBODY_SEB_WALK_RIGHT || seb == RESBODY_SEB_SWIM_WALK_RIGHT;
        apdat.resGame_->DrawSeb(g, x - 20, y, RESGAME_SEB_CART, rolls ? run.playerFrame_ : 0);
    }
    apdat.player_->Draw(g, x, y, seb, run.playerFrame_);
}

void DrawForeground(Graphics& g, const Strip& strip) {
    const int y = strip.top + (strip.IsWater() ? 2 + strip.GetWave(3) : 3);
    AppData::DrawRepeat(g, *strip.run.res_, SEB_SCENE, 0, 2 * strip.scroll, y, LAYER_FRONT, strip.width);
}

void DrawProgress(Graphics& g, const Strip& strip, int areaW) {
    AppData& apdat = AppData::GetInstance();
    // A run without events counts as complete. Otherwise the ratio is capped, so a walker beyond
    // the end still shows 100.
    const int percent = strip.run.HasEvents() ? std::min(strip.run.GetSearchRatio(), 100) : 100;
    const int right = strip.left + areaW;
    AppData::DrawScaleMater(g, *apdat.resGame_, RESGAME_SEB_CAPTURE_GAUGE, 0, strip.top + 33, percent, strip.width);
    apdat.resCom_->DrawSeb(g, right - 12, strip.top + 32, RESCOM_SEB_NUM5, FRAME_NUM5_PERCENT);
    apdat.DrawNumImage(g, RESCOM_SEB_NUM5, percent, right - 14, strip.top + 32, 0, Graphics::ANCHOR_RIGHT);
}

// Layer 0 is the vessel; the others fill it from below.
void DrawHunger(Graphics& g, const Strip& strip) {
    ResourceManager& res = *AppData::GetInstance().resGame_;
    const Seb& gauge = *res.seb[RESGAME_SEB_HUNGER_GAUGE];
    // The walker's remaining food, not a coordinate as in Strip. It sets how many rows of each
    // layer are drawn.
    const int left = strip.run.playerHungry_;
    res.DrawSeb(g, strip.left, strip.top, RESGAME_SEB_HUNGER_GAUGE, 0, 0);
    for (int layer = 1; layer < gauge.GetLayersNum(); layer++) {
        const Sprite part = gauge.GetSprite(0, layer);
        if (!part || part.TexId() < 0) continue;
        const int percent = AppData::GetRatio(left, SearchCourse::GetHungryMax());
        // At least one row stays visible while anything is left: with a part 20 high, 1 percent
        // would round down to 0 rows and is raised to 1, while 35 percent gives 7.
        const int height = std::max(part.H() * percent / 100, left >= 1 ? 1 : 0);
        if (height == 0) continue;
        // The rows left out at the top are skipped in the picture as well as on the screen, so the
        // part is uncovered from below and not squeezed. For 7 rows of 20, both start 13 rows
        // down.
        const int empty = part.H() - height;
        g.DrawImage(res.GetImage(part.TexId()), strip.left + part.X(), strip.top + part.Y() + empty, part.U(),
                    part.V() + empty, part.W(), height);
    }
}

}  // namespace

void SearchCourse::DrawSearch(Graphics& g, int ofx, int ofy, int areaW, int areaH, bool isBattle) {
    if (active_ == NO) return;
    // Loaded at the first drawing of an active run and then kept. It has to come before
    // DrawBackground and DrawForeground, which use res_ without a check.
    if (!res_) res_ = course_->LoadResource();
    // The strip's top lies openHeight_ above ofy; while that is still at or below the bottom of
    // the area, there is nothing to draw.
    if (ofy - openHeight_ >= areaH) return;

    const int gameWidth = GameView::GetInstance().GetGameWidth();
    // The view holds still until the walker is at 40, follows him, and stops 180 before the
    // course's end. On a course of 1000, x = 20 gives a scroll of 0, x = 100 gives -60 and x = 950
    // gives -820, so near the end he walks on towards the right of the view.
    const Strip strip{.run = *this,
                      .left = ofx,
                      .top = ofy - openHeight_,
                      .width = gameWidth > GameView::DESIGN_SIZE ? gameWidth + 1 : gameWidth,
                      .scroll = -AppData::Clamp(GetPlayerX() - 40, 0, course_->searchLength_ - 180)};
    const int originX = strip.GetOriginX(), groundY = strip.top + GROUND;
    DrawFrame(g, strip);
    strip.ClipToScene(g);
    DrawBackground(g, strip);
    DrawSky(g, strip, isBattle);

    // Things and monsters may stand out above the scene, and are cut off at the ground.
    g.SetImageClip(0, 0, strip.width, areaH - 11);
    DrawEventObj(g, originX, groundY);
    // From here on the order decides what covers what: the walker goes over the things of the
    // events, the dashing monsters over him, and the effects over both.
    strip.ClipToScene(g);
    DrawWalker(g, strip);
    g.ClearClip();
    g.SetImageClip(0, 0, strip.width, areaH - 9);
    DrawDashEnemy(g, originX, groundY);
    // The effects are drawn without the clip, since balloons, smoke and leaping monsters may reach
    // beyond the scene.
    g.ClearImageClip();
    DrawEffect(g, originX, groundY);

    // Drawn after all that moves, so that the foreground passes in front of it. The clip is lifted
    // again afterwards because the gauge starts at top + 33, below the scene's last row.
    strip.ClipToScene(g);
    DrawForeground(g, strip);
    g.ClearImageClip();
    DrawProgress(g, strip, areaW);
    DrawHunger(g, strip);
}

// Draws what belongs to the events still in the run and then the objects kept in dummyEvObj_, so
// the latter lie on top where they overlap. Both use the same origin, as their places are counted
// from the course's start.
void SearchCourse::DrawEventObj(Graphics& g, int ofx, int ofy) const {
    const auto draw = [&](const Objects& objects) {
        for (const Array<int>& object : objects) SearchEvent::Draw(g, object, ofx, ofy, *course_);
    };
    for (const Event& event : event_) draw(event.objects);
    for (const Objects& passed : dummyEvObj_) draw(passed);
}

}  // namespace sorel::game

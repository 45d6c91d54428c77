/*
 * Paints the island or the sea chart into one offscreen image, and the top bar into another.
 * MakeOffscreen creates both with callbacks into the form; the large one is painted again just
 * when requestUpdateOffscreen_ asks for it. UpdateOffscreen lays down the sea and the ground, then
 * people, vehicles and effects go through the z-sort lists in AppData, and the sky comes over
 * them. Those lists are shared by both views, so they must be cleared, filled and sorted, in this
 * order, before they are drawn. Meanwhile WorldView changes the static view rectangle, which all
 * the drawing reads.
 */
#include <algorithm>

#include "core/Guard.h"
#include "core/Swallow.h"
#include "game/ids/Common.h"
#include "game/ids/ResChip.h"
#include "game/ids/ResWorldChip.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/IslandPicture.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "graphics/Graphics.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

constexpr int TOP_BAR_IMAGE_HEIGHT = 32;

// While it lives, the view rectangle has the size of the visible world, as the map's picture needs it.
class WorldView {
public:
    explicit WorldView(const GameForm& form) {
        GameForm::VIEW_W = form.GetGameWidth();
        GameForm::VIEW_H = form.GetGameHeight();
    }
    ~WorldView() {
        GameForm::VIEW_W = width_;
        GameForm::VIEW_H = height_;
    }
    // A copy would put the old size back a second time, possibly while another WorldView is in
    // force.
    WorldView(const WorldView&) = delete;
    WorldView& operator=(const WorldView&) = delete;

    void ClipImages(Graphics& g) const {
        g.SetImageClip(GameForm::VIEW_X, GameForm::VIEW_Y, GameForm::VIEW_W, GameForm::VIEW_H);
    }

private:
    // Read before the constructor's body overwrites them. WorldViews may be nested, as
    // UpdateOffscreen does within DrawIsland: the inner one saves the size of the world and
    // restores just that, so the outer one stays in force.
    const int width_ = GameForm::VIEW_W;
    const int height_ = GameForm::VIEW_H;
};

// Point sampling keeps the pixels hard-edged when the image is scaled.
Offscreen::Layout SharpLayout(int width, int height) {
    return {width, height, static_cast<int>(Image::Format::ARGB32), static_cast<int>(Image::Filter::Point)};
}

// The offscreens are rendered also while the title is shown, when the game may be gone.
bool HasGame(const GameForm& form) {
    const AppData& apdat = AppData::GetInstance();
    // The last test turns away a form that AppData no longer holds as its game.
    return apdat.save_ && apdat.player_ && apdat.frmGame_ == &form;
}

void RegisterIslanders(AppData& apdat, const Map& map, int ofX, int ofY) {
    for (const Vector<Ref<Human>>& humans : apdat.humans_) {
        for (int i = 0; i < humans.Size(); i++) {
            Human& human = *humans[i];
            // Whoever travels over the sea is left to RegisterTravellers. The index passed on is
            // the place in the person's own list, so these lists must not change before the
            // drawing.
            if (human.mapMoveMode_ == Human::MAP_MOVE_MODE_NONE && human.map_ == &map) human.RegistZSort(i, ofX, ofY);
        }
    }
    for (const Ref<Vehicle>& vehicle : apdat.player_->tourVehicle_) vehicle->RegistMainZSort(ofX, ofY);
}

void DrawIsland(GameForm& form, Graphics& g, const std::function<void()>& scene) {
    AppData& apdat = *form.apdat_;
    Map& map = *apdat.player_->GetCurrentMap();
    const Ref<MapChip> cursor = form.GetCursorChip();
    const WorldView view(form);
    const int ofX = form.GetViewOffsetX(), ofY = form.GetViewOffsetY();

    // The numbers mark how far the picture has come. DrawIslandPicture reports the last one when
    // something throws.
    form.errLine_ = 1;
    // The offsets lead from the world to the screen, so their negatives are the world's corner of
    // the view: an offset of -120 means that the visible part begins at 120.
    map.SetDrawArea(-ofX, -ofY, GameForm::VIEW_W, GameForm::VIEW_H);
    form.UpdateOffscreen(g);

    form.errLine_ = 5;
    // The cell is marked just while the player is pointing in the main state; otherwise the map
    // gets no cursor.
    const bool pointing = form.state_ == GameForm::STATE_MAIN && (form.cursorHideWait_ > 0 || form.drugPos_);
    // Without this the objects of the previous picture would be drawn again.
    apdat.ClearZSortObjects();
    map.RegistZSort(ofX, ofY, pointing ? cursor : nullptr);
    RegisterIslanders(apdat, map, ofX, ofY);
    apdat.RegistZSortEffect(ofX, ofY);
    apdat.Zsort(ZLIST_NORMAL);

    form.errLine_ = 9;
    // Needed again, since UpdateOffscreen has cleared the image clip at its end.
    view.ClipImages(g);
    apdat.DrawZSortObjects(g, ZLIST_NORMAL);
    for (const Ref<Vehicle>& vehicle : apdat.player_->tourVehicle_) vehicle->DrawMain(g, ofX, ofY);
    // An optional extra that lies over the sorted objects, but under the sky and the lights.
    if (scene) scene();
    form.DrawSky(g, form.GetScale());
    map.DrawLight(g, ofX, ofY);

    form.errLine_ = 14;
    // Set anew, so that what follows doesn't depend on the clip that the scene, the sky or the
    // lights leave behind.
    view.ClipImages(g);
    for (const Vector<Ref<Human>>& humans : apdat.humans_) {
        for (const Ref<Human>& human : humans) {
            if (human->map_ == &map) human->DrawOpt(g, ofX, ofY);
        }
    }
    form.errLine_ = 15;
    form.DrawOverlays(g, ofX, ofY, cursor);
}

void DrawTiled(Graphics& g, ResourceManager& sprites, int seb, int frame, int ofX, int ofY) {
    const Rect tile = sprites.seb[seb]->GetBoundingRect();
    const int right = GameForm::VIEW_X + GameForm::VIEW_W, bottom = GameForm::VIEW_Y + GameForm::VIEW_H;
    // The remainder takes the sign of the offset, so one more tile is subtracted to begin below
    // zero in any case. With tiles of 32, an offset of 70 begins at 6 - 32 = -26 and one of -70 at
    // -6 - 32 = -38. As the start follows the offset, the pattern moves with the map.
    for (int y = ofY % tile.Height - tile.Height; y < bottom; y += tile.Height) {
        for (int x = ofX % tile.Width - tile.Width; x < right; x += tile.Width) sprites.DrawSeb(g, x, y, seb, frame);
    }
}

// Under the whole sea chart, which would else have holes for its hidden islands and end at its corners.
void DrawChartSea(Graphics& g, int ofX, int ofY) {
    DrawTiled(g, *AppData::GetInstance().resWorldChip_, RESWORLDCHIP_SEB_OPEN_SEA, 0, ofX, ofY);
}

// Under the island and far beyond its map. The sea has small holes, in which the background colour glitters.
void DrawIslandSea(Graphics& g, const Map& map, int ofX, int ofY) {
    // Multiplied first, as the division drops the fraction: with 4 pictures and a cycle of 40,
    // step 25 gives 100 / 40 = 2, while 25 / 40 would be 0 throughout. The step must stay below
    // SEA_WAT to keep the frame in range.
    const int frame = map.seaFrame_ * RESCHIP_OPEN_SEA_FRAMES / Map::SEA_WAT;
    DrawTiled(g, *AppData::GetInstance().resChip_, RESCHIP_SEB_OPEN_SEA, frame, ofX, ofY);
}

void RegisterTravellers(AppData& apdat, int ofX, int ofY) {
    const Player& player = *apdat.player_;
    const int index = apdat.humans_[HUMAN_RESIDENT].IndexOf(player.human_);
    // The counterpart of the test in RegisterIslanders, so the player's figure is registered on
    // the chart or on the island, but not on both.
    if (index != -1 && player.human_->mapMoveMode_ != Human::MAP_MOVE_MODE_NONE) {
        player.human_->RegistZSort(index, ofX, ofY);
    }

    const auto [x, y] =
        WorldMap::GetCellLocation(player.heliPosX_ / Human::HEIGHT_UNIT, player.heliPosY_ / Human::HEIGHT_UNIT);
    const Ref<WorldChip> below = apdat.worldMap_->GetAryMapChip(x, y);
    // The helicopter is sorted by the cell below it. Beyond the chart there is no such cell, and
    // the depth is 0.
    const int depth = below ? ofY + below->drawY_ + below->height_ - WorldMap::heightList[below->height_] + 5 : 0;
    apdat.InsertGameObject(ZLIST_NORMAL, GOBJTYPE_INVEST_HELI, 0, depth, 0, 0, ofX, ofY);

    for (const Ref<Vehicle>& vehicle : player.tourVehicle_) vehicle->RegistMapZSort(ofX, ofY);
}

// The list keeps this order, and with it the order in which the vehicles act.
void SortFromBackToFront(Vector<Ref<Vehicle>>& vehicles) {
    // Reads the list anew at each call, so it stays right after a swap. Keys of 30, 10, 20 become
    // 20, 10, 30 and then 10, 20, 30 in the first round.
    const auto key = [&](int i) { return vehicles[i]->mapY_ + vehicles[i]->mapH_; };
    for (int i = 0; i < vehicles.Size() - 1; i++) {
        for (int j = vehicles.Size() - 1; j > i; j--) {
            if (key(i) > key(j)) std::swap(vehicles[i], vehicles[j]);
        }
    }
}

}  // namespace

void GameForm::MakeOffscreen() {
    drawBottomChipInfoFlag_ = drawHumanInfoFlag_ = false;
    DisposeOffscreen();
    // Both callbacks hold this form, so the images must be disposed of before the form goes.
    imgGameScreen_ = Offscreen::CreateOffscreen([this](Graphics& g, Offscreen&) { return DynamicRender(g); }, nullptr,
                                                &GameForm::GetLayout, 0, 1, this);
    imgGameScreenTop_ = Offscreen::CreateOffscreen([this](Graphics& g, Offscreen&) { return DynamicRenderTop(g); },
                                                   nullptr, &GameForm::GetLayoutTop);
    requestUpdateOffscreen_ = true;  // or the first frame would show an empty picture
    InitOffscreen();
}

// May be called again at any time: the pointers are cleared, and a second call finds nothing to
// do.
void GameForm::DisposeOffscreen() {
    if (imgGameScreen_) imgGameScreen_->Dispose();
    if (imgGameScreenTop_) imgGameScreenTop_->Dispose();
    imgGameScreen_ = imgGameScreenTop_ = nullptr;
}

void GameForm::InitOffscreen() {
    oldDrawAreaW_ = oldDrawAreaH_ = -1;
    offMoney_ = offYear_ = offMonth_ = offHour_ = -1;
    refreshTopBar_ = true;
    ResetOffscreen();
    ViewChange();
}

// Large enough for the smallest zoom, so that zooming never makes a new image.
Offscreen::Layout GameForm::GetLayout() {
    GameView& view = GameView::GetInstance();
    // The added pixel makes up for the division, which rounds down. A width of 240 at a smallest
    // scale of 70 gives 342 + 1, and 343 * 0.7 still covers the 240.
    return SharpLayout(view.GetGameWidth() * 100 / SCALE_SMALLEST + 1, view.GetGameHeight() * 100 / SCALE_SMALLEST + 1);
}

Offscreen::Layout GameForm::GetLayoutTop() {
    return SharpLayout(GameView::GetInstance().GetGameWidth(), TOP_BAR_IMAGE_HEIGHT);
}

bool GameForm::DynamicRender(Graphics& g) {
    // A request that comes while there is no game isn't lost, as the flag is cleared after this
    // test.
    if (!requestUpdateOffscreen_ || !HasGame(*this)) return false;
    // Cleared before the drawing, so that a request made during it holds for the next call.
    requestUpdateOffscreen_ = false;
    return IsMapView() ? DrawOffscreenMap(g) : DrawOffscreen(g);
}

bool GameForm::DynamicRenderTop(Graphics& g) {
    if (!HasGame(*this)) return false;
    UpdateOffscreenTopBar(g);
    return true;
}

void GameForm::UpdateOffscreen(Graphics& g) {
    const WorldView view(*this);
    const auto [red, green, blue] = GetBackColor();
    g.SetColor(red, green, blue);
    // The colour fills the whole world view first, or the old picture would show through wherever
    // nothing is painted over it.
    g.FillRect(VIEW_X, VIEW_Y, VIEW_W, VIEW_H);
    view.ClipImages(g);
    if (mode_ == MODE_MAP && drawExMapFlag_) {
        DrawChartSea(g, GetViewOffsetX() + shakeX_, GetViewOffsetY() + shakeY_);
        apdat_->worldMap_->DrawAll(g, GetViewOffsetX() + shakeX_, GetViewOffsetY() + shakeY_);
    } else if (mode_ == MODE_MAP) {
        DrawChartSea(g, GetViewOffsetX(), GetViewOffsetY());
        apdat_->worldMap_->Draw(g, GetViewOffsetX(), GetViewOffsetY(), nullptr, true, false);
    } else {
        Map& map = *apdat_->player_->GetCurrentMap();
        // The sea is painted afresh right below, so a pending wish for it is fulfilled.
        map.seaDrawUpdata_ = false;
        DrawIslandSea(g, map, GetViewOffsetX(), GetViewOffsetY());
        map.DrawOffScreen(g, GetViewOffsetX(), GetViewOffsetY());
    }
    g.ClearImageClip();
    // Remembers the camera position for which this picture was made.
    qCamX_ = camX_;
    qCamY_ = camY_;
}

// A failure costs the rest of this one picture and not the game. WorldView puts the view rectangle
// back while the exception passes, and the clip is cleared after the try block, so both are in
// order either way.
void DrawIslandPicture(GameForm& form, Graphics& g, const std::function<void()>& scene) {
    form.errFunc_ = 11;
    form.errLine_ = 0;
    try {
        DrawIsland(form, g, scene);
    } catch (const std::exception& error) {
        Swallow(error, "The island's picture, errLine=" + std::to_string(form.errLine_));
    }
    g.ClearImageClip();
}

bool GameForm::DrawOffscreen(Graphics& g) {
    DrawIslandPicture(*this, g);
    return true;
}

bool GameForm::DrawOffscreenMap(Graphics& g) {
    if (!IsMapView()) return false;
    const WorldMap& world = *apdat_->worldMap_;
    auto& vehicles = apdat_->player_->tourVehicle_;
    const WorldView view(*this);
    const int ofX = GetViewOffsetX(), ofY = GetViewOffsetY();
    UpdateOffscreen(g);

    const Ref<WorldChip> cursor = GetCursorWorldChip();
    apdat_->ClearZSortObjects();
    // A second pass over the chart, this time with the cursor. UpdateOffscreen has laid down the
    // first pass without it.
    if (!drawExMapFlag_) world.Draw(g, ofX, ofY, cursor, false, world.GetParentChip(cursor) != nullptr);
    RegisterTravellers(*apdat_, ofX, ofY);
    apdat_->Zsort(ZLIST_NORMAL);

    view.ClipImages(g);
    apdat_->DrawZSortObjects(g, ZLIST_NORMAL);
    // DrawMap paints one vehicle over the other, so those further down on the chart have to come
    // last.
    SortFromBackToFront(vehicles);
    for (const Ref<Vehicle>& vehicle : vehicles) vehicle->DrawMap(g, ofX, ofY);
    DrawSky(g, GetScale());
    g.ClearImageClip();
    return true;
}

}  // namespace sorel::game

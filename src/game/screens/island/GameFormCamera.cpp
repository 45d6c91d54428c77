/*
 * Keeps camera, zoom and cursor in agreement while the window changes its size. The camera is the
 * upper left corner of the view in map pixels; SetCursor derives it from the cursor, and
 * SetCameraPosition puts the cursor in the middle of the camera's view. Both call ViewChange
 * first, so that they reckon with the present window. The world map's cursor is kept in the form
 * and an island's in the player, a difference that GetCursor and PutCursor hide from the rest.
 */
#include <algorithm>

#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/screens/island/ClickedPlot.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Talk.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

constexpr int CURSOR_SIZE = 6;

// Where the camera may go on the map that is shown.
Rect Bounds(const GameForm& form) {
    const auto viewOf = [](const auto& map) { return Rect(map.viewX_, map.viewY_, map.viewW_, map.viewH_); };
    const AppData& apdat = AppData::GetInstance();
    return form.mode_ == GameForm::MODE_MAP ? viewOf(*apdat.worldMap_) : viewOf(*apdat.player_->GetCurrentMap());
}

}  // namespace

// What stood in the middle stays there, whatever was shown while the view changed.
void GameForm::ViewChange() {
    const int oldWidth = VIEW_W, oldHeight = VIEW_H;
    VIEW_X = MAIN_VIEW_X;
    VIEW_Y = MAIN_VIEW_Y;
    VIEW_W = GameView::GetInstance().GetGameWidth();
    VIEW_H = GameView::GetInstance().GetGameHeight() - VIEW_Y;
    // With an unchanged size the camera must not be touched, as this runs again in each Draw and
    // each cursor move.
    if (VIEW_W == oldWidth && VIEW_H == oldHeight) return;
    const Rect bounds = Bounds(*this);
    const auto half = [this](int length) { return length * 100 / GetScale() / 2; };  // as SetCursor halves it
    // At a scale of 50, a view that grows from 240 to 320 wide has halves of 240 and 320 map
    // pixels, so the camera goes 80 to the left.
    camX_ += half(oldWidth) - half(VIEW_W);
    camY_ += half(oldHeight) - half(VIEW_H);
    camX_ = AppData::Clamp(camX_, bounds.X, bounds.Right() - GetGameWidth());
    camY_ = AppData::Clamp(camY_, bounds.Y, bounds.Bottom() - GetGameHeight());
}

// The limit depends on the window, so a scale that was allowed can become too small when the
// window widens. Draw then raises it.
int GameForm::GetScaleMin() const {
    return GameView::GetInstance().GetGameWidth() <= GameView::DESIGN_SIZE ? SCALE_SMALLEST : 75;
}

int GameForm::GetGameWidth() const { return (GameView::GetInstance().GetGameWidth() - VIEW_X) * 100 / GetScale(); }
int GameForm::GetGameHeight() const { return (GameView::GetInstance().GetGameHeight() - VIEW_Y) * 100 / GetScale(); }

void GameForm::SetScale(int scale) {
    scale = std::clamp(scale, GetScaleMin(), GetScaleMax());
    if (scale == GetScale()) return;
    // Sizes and cursor belong to the old scale and have to be read before scale_ changes.
    const int oldWidth = GetGameWidth(), oldHeight = GetGameHeight();
    const auto [x, y] = GetCursor();
    scale_ = scale;
    if (HoldsClickedPlot(*this)) {  // it keeps its place in the view
        // A plot 60 from the left of a view 240 wide is 30 from it when the view shrinks to 120.
        // SetCameraPosition moves the cursor to the middle, so PutCursor has to follow.
        SetCameraPosition(x - (x - camX_) * GetGameWidth() / oldWidth, y - (y - camY_) * GetGameHeight() / oldHeight);
        PutCursor(x, y);
    } else {
        SetCameraPosition(camX_ - (GetGameWidth() - oldWidth) / 2, camY_ - (GetGameHeight() - oldHeight) / 2);
    }
    ResetOffscreen();
}

GameForm::XY GameForm::GetCursor() const {
    return mode_ == MODE_MAP ? XY{mapCursorX_, mapCursorY_} : AppData::GetInstance().player_->GetCursor();
}

void GameForm::PutCursor(int x, int y) {
    if (mode_ == MODE_MAP) {
        mapCursorX_ = x;
        mapCursorY_ = y;
    } else {
        AppData::GetInstance().player_->SetCursor(x, y);
    }
}

void GameForm::SetCursor(int x, int y, bool limit) {
    ViewChange();
    const int width = GetGameWidth(), height = GetGameHeight();
    const Rect bounds = Bounds(*this);
    if (limit) {
        x = AppData::Clamp(x, bounds.X, bounds.Right() - CURSOR_SIZE);
        y = AppData::Clamp(y, bounds.Y, bounds.Bottom() - CURSOR_SIZE);
    }
    PutCursor(x, y);
    camX_ = x - width / 2;
    camY_ = y - height / 2;
    // At the map's edge the camera stops while the cursor goes on, so it leaves the middle.
    // Without the limit the view may reach beyond the map.
    if (limit) {
        camX_ = AppData::Clamp(camX_, bounds.X, bounds.Right() - width);
        camY_ = AppData::Clamp(camY_, bounds.Y, bounds.Bottom() - height);
    }
}

void GameForm::SetCameraPosition(int x, int y) {
    ViewChange();
    const int width = GetGameWidth(), height = GetGameHeight();
    const Rect bounds = Bounds(*this);
    camX_ = AppData::Clamp(x, bounds.X, bounds.Right() - width);
    // The lower bound wins in a view taller than the map: for a map from 0 to 200 and a height of
    // 300 the result is -100, which sets the map at the bottom.
    camY_ = std::min(std::max(y, bounds.Y), bounds.Bottom() - height);
    PutCursor(camX_ + width / 2, camY_ + height / 2);
}

void GameForm::StartPursuit() {
    Player& player = *apdat_->player_;
    cameraMode_ = CAMERA_MODE_PURSUIT;
    if (player.CheckEventFlag(Player::FLAG_EXPL_CUSTOMER_FOLLOW)) return;
    const Ref<SubForm> talk =
        SubForm::MakeTalkForm("人の追跡を開始します。<br>このあと、もう一回人をタッチすると詳しい情報も見れます。", "",
                              Talk::TYPE_OPERATOR, 0, "");
    // Draw compares the top form with this one, so that the explanation doesn't end the pursuit it
    // explains.
    pursuitTalk_ = talk;
    Push(talk);
    player.EventFlagOn(Player::FLAG_EXPL_CUSTOMER_FOLLOW);
}

}  // namespace sorel::game

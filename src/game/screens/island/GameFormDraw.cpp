/*
 * Draws a frame of the island screen and fits it to the window's present size. Draw prepares the
 * offscreen pictures, the focus, the view and the scale, since _draw relies on all of them, and
 * lays a fade over the result. In between, _draw registers the touch areas, paints the world map
 * or the island, and puts the panels over it. The members errFunc_ and errLine_ record how far the
 * frame got, and errLine_ is logged before an exception is passed on.
 */
#include "app/touch/TouchOption.h"
#include "base/math/Graph.h"
#include "base/runtime/Log.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/ScreenUnits.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Graphics.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

void AddTouchAreas(GameForm& form, Graphics& g) {
    if (form.view_->CheckFirstTouch(GameView::ID_CAMERA)) {
        // A drag that began on the map stays with it, wherever the finger goes.
        constexpr int FLAGS = TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT;
        GameView::AddTouch(g, GameView::ID_CAMERA, -1000, -1000, 2000, 2000, 0, TouchOption::Drag(1, 1, FLAGS));
    } else {
        GameView::AddTouch(g, GameView::ID_CAMERA, GameForm::VIEW_X, GameForm::VIEW_Y, GameForm::VIEW_W,
                           GameForm::VIEW_H, 0, TouchOption::Drag(1, 1));
    }
    // In other states the bar has no touch area. In this one it reaches from far above the window
    // to a little below the bar, which makes it easy to hit.
    if (form.state_ != GameForm::STATE_MAIN) return;
    // A tap on the top bar opens the menu.
    GameView::AddTouch(g, GameView::ID_KEYCLICK, GameForm::VIEW_X, -200, GameForm::VIEW_W,
                       GameForm::VIEW_Y + 200 + ReachOf(10), Canvas::KEYID_SOFT2,
                       TouchOption::Create(TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
}

void FollowViewSize(GameForm& form, int width, int height) {
    if (width == form.oldDrawAreaW_ && height == form.oldDrawAreaH_) return;
    // The size is stored before the mode is asked, so a change seen on an island doesn't move the
    // chart later.
    form.oldDrawAreaW_ = width;
    form.oldDrawAreaH_ = height;
    if (form.mode_ != GameForm::MODE_MAP || form.touchCursorRevision_) return;  // the chart stays after a click
    // The chart is centred on its cursor without limits, so it may show space beyond its edges.
    form.SetCursor(form.mapCursorX_, form.mapCursorY_, false);
}

void DrawFade(GameForm& form, Graphics& g) {
    const bool out = form.fadeType_ == GameForm::FADE_OUT;
    // Fading out runs from 0 to 255, and anything else runs back from 255 to 0.
    const int alpha = Graph::Easing(out ? 0 : 255, out ? 255 : 0, GameForm::FADE_MAX_FRAME, form.fadeFrame_, 0);
    if (alpha == 0) return;
    // The two weights add up to 255: with an alpha of 64, black covers a quarter and the picture
    // keeps 191 parts of 255.
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.SetColor(Graphics::BLACK);
    g.FillRect(0, 0, form.view_->GetGameWidth() + 1, form.view_->GetGameHeight());
    g.SetRenderMode();
}

}  // namespace

void GameForm::Draw(Graphics& g) {
    if (!imgGameScreen_) MakeOffscreen();
    MyFormBase::Draw(g);
    errFunc_ = 2;
    errLine_ = 0;
    // Another window on top ends the focus on a person, except for the talk that StartPursuit
    // opened.
    if (!IsTopForm() && formMan_->GetTopForm() != pursuitTalk_.Lock()) focus_ = nullptr;
    if (!IsTopForm()) drugPos_.reset();  // the window that opened in mid-drag hears how it ends
    ViewChange();
    // The minimum rises when the window becomes wide, so the old scale may now lie below it.
    if (GetScale() < GetScaleMin()) SetScale(GetScaleMin());
    try {
        _draw(g);
    } catch (const std::exception&) {
        Log::Info("errLine=" + std::to_string(errLine_));
        throw;
    }
    if (fadeType_ != FADE_NONE) DrawFade(*this, g);
    // Reached only by a frame that succeeded; after an exception errFunc_ keeps the value it had.
    errFunc_ = -1;
}

void GameForm::_draw(Graphics& g) {
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    const bool top = IsTopForm();
    // A covered form registers nothing, so touches on the map go to the window above.
    if (top && state_ != STATE_MAP_SELECT) AddTouchAreas(*this, g);
    FollowViewSize(*this, width, height);

    if (IsMapView()) {
        DrawMapArea(g);
    } else {
        DrawMainArea(g);
        if (showIslandNameTime_ > 0) DrawIslandName(g);
    }
    if (apdat_->player_->heliState_ == Player::HELI_STATE_GO_ISLAND) {
        apdat_->resGame_->DrawSeb(g, 0, VIEW_Y + 1, RESGAME_SEB_TRANSPORT_MONEY, 0);
    }
    DrawPointPanel(g);
    if (IsIslandRunning()) {
        if (top) DrawTrophyEvent(g, 0, VIEW_Y + 1);
        DrawBottomStrip(g);
    }
    // Below the side keys' tab of a wide view.
    if (top) apdat_->DrawPopup(g, width - GameView::DESIGN_SIZE, width > GameView::DESIGN_SIZE ? 73 : 69);
    if (state_ == STATE_MAP_SELECT) {
        // The panel keeps its place relative to the middle: in a window 40 higher than DESIGN_SIZE
        // it starts at 113 instead of 93.
        DrawMapSelect(g, 0, (height - GameView::DESIGN_SIZE) / 2 + 93);
        SubForm::DrawBattleMembar(g, view_->GetSideSoftWidth() + 1, height - 43, Graphics::ANCHOR_LEFT, true);
    }
}

void GameForm::DrawMapImage(Graphics& g) {
    // The stored picture is asked for anew with each drawing, so what is shown here was prepared
    // before this request.
    requestUpdateOffscreen_ = true;
    g.DrawImage(imgGameScreenTop_->Image(), 0, 0);
    // The source is measured in map pixels and the target in view pixels, so this is where the
    // zoom happens. At a scale of 50, twice the width is squeezed into the view.
    g.DrawScaledImage(imgGameScreen_->Image(), VIEW_X, VIEW_Y, VIEW_W, VIEW_H, VIEW_X, VIEW_Y, GetGameWidth(),
                      GetGameHeight());
}

void GameForm::DrawMainArea(Graphics& g) {
    DrawMapImage(g);
    g.SetClip(VIEW_X, VIEW_Y, VIEW_W, VIEW_H);
    DrawDragEdges(g);
    if (drawBottomChipInfoFlag_) DrawBottomChipInfo(g, GetViewOffsetX(), GetViewOffsetY(), GetCursorChip());
    if (drawHumanInfoFlag_) DrawHumanInfo(g, focus_);
    g.ClearClip();
    // Tells the log in Draw that the island view was finished, if a later step throws.
    errLine_ = 33;
}

}  // namespace sorel::game

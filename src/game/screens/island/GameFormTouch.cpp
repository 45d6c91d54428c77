// Fingers on the map. A gesture is: down, then drags or a pinch, then up, and a tap if the finger stayed.
#include "app/IApplication.h"
#include "app/touch/TouchEvent.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/ClickedPlot.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/KeyRest.h"
#include "game/screens/shell/TouchEffectManager.h"
#include "game/state/AppData.h"

namespace sorel::game {

namespace {

using XY = GameForm::XY;

constexpr int PINCH_SACLE_PADDING = 40;  // the zoom rests at 100 % for so much of a pinch
constexpr int TREMBLE = 3;               // pixels that a tapping finger may move
constexpr int DRAG_END_WAIT = 40;

XY GetMapPoint(const GameForm& form, const TouchEvent& e) {
    return {form.camX_ + e.x * 100 / form.GetScale(), form.camY_ + (e.y - GameForm::VIEW_Y) * 100 / form.GetScale()};
}

// A slow drag: dividing each movement by the zoom would round it away, so both of its ends are divided.
XY GetMapMovement(const GameForm& form, const TouchEvent& e) {
    const auto between = [&](int from, int to) { return to * 100 / form.GetScale() - from * 100 / form.GetScale(); };
    return {between(e.x - e.dx, e.x), between(e.y - e.dy, e.y)};
}

// A tap points, however long the finger was down.
void ClickSelect(GameForm& form) {
    form.cursorHideWait_ = GameForm::CURSOR_HIDE_WAIT;
    form.canvas_->KeyClick(Canvas::KEY_SELECT);
}

// What is taken up or removed is the building that one sees, and what is put down needs a plot.
Ref<MapChip> GetMeantChip(const GameForm& form, XY point) {
    const bool takes =
        form.state_ == GameForm::STATE_DESTRUCT || (form.state_ == GameForm::STATE_REPLACE && form.replaceModel_ == -1);
    return takes ? form.GetSeenChip(point) : form.GetChipAt(point);
}

// The margin for fingers reaches over no other plot.
bool TouchesBuildCursor(const GameForm& form, XY point) {
    const XY cell = form.GetBuildRoadLastLocation();
    if (const Ref<MapChip> chip = GetMeantChip(form, point)) return cell == XY{chip->GetAX(), chip->GetAY()};
    return form.CheckTouchCell(cell[0], cell[1], point[0], point[1]);
}

void TakeBuildCursor(GameForm& form) {
    form.touchDragCamera_ = false;
    form.touchBuildDrag_ = true;
    if (form.state_ != GameForm::STATE_BUILD_ROAD || form.HasRoadStart()) return;
    // The road starts under the finger at once. That counts as a movement, or the tap would end it there too.
    form.touchCameraPoint_ = XY{0, 0};
    form.clickedPlot_ = {-1, -1};  // and so would the next one
    ClickSelect(form);
}

void FocusTouchedHuman(GameForm& form, const TouchEvent& e) {
    const Ref<Human> human = form.GetTouchHuman();
    if (human) form.drugPos_.reset();
    if (human && human == form.focus_) return;
    if (human) {
        TouchEffectManager::GetInstance().AddEffect(*form.view_, TouchEffect::ID_HUMAN, e.x, e.y, e.component, human);
    }
    form.focus_ = human;
    form.cameraMode_ = GameForm::CAMERA_MODE_NORMAL;
}

void OnDown(GameForm& form, const TouchEvent& e) {
    const XY point = GetMapPoint(form, e);
    form.touchCameraPoint_.reset();
    form.touchCameraSpeed_ = {};
    form.touchDragCamera_ = true;
    form.touchBuildDrag_ = false;
    form.touchBuildDragFrame_ = 0;
    form.cursorHideWait_ = GameForm::CURSOR_HIDE_WAIT;
    form.buildDownX_ = e.x;
    form.buildDownY_ = e.y;
    form.buildLock_ = true;
    form.drugPos_.reset();
    form.drugEndPos_.reset();
    if (!KeyRest::GetInstance().DoesClickCount(e)) return;  // but it may drag
    form.isPlotChosen_ = true;
    if (form.IsBuildState() && TouchesBuildCursor(form, point)) TakeBuildCursor(form);
    if (!form.IsIslandRunning()) return;
    form.PutCursor(point[0], point[1]);
    form.touchCursorRevision_ = true;
    form.drugPos_ = point;
    if (form.state_ == GameForm::STATE_MAIN) FocusTouchedHuman(form, e);
}

void OnUp(GameForm& form, const TouchEvent& e) {
    if (form.touchCameraPoint_ && form.touchDragCamera_) {
        const XY movement = GetMapMovement(form, e);
        for (const int axis : {0, 1}) form.touchCameraSpeed_[axis] = movement[axis] - (*form.touchCameraPoint_)[axis];
        form.touchCameraDecimal_ = {};
    }
    if (form.drugPos_) form.drugEndPos_ = GameForm::DragEnd{(*form.drugPos_)[0], (*form.drugPos_)[1], DRAG_END_WAIT};
    form.touchDragCamera_ = false;
    form.drugPos_.reset();
}

XY GetPlot(const Ref<MapChip>& chip) { return chip ? XY{chip->GetAX(), chip->GetAY()} : XY{-1, -1}; }

void PointAt(GameForm& form, const MapChip& chip) {
    const XY plot = {chip.GetDrawX() + Map::STEP_X, chip.GetDrawHeightY() + Map::STEP_Y};
    form.PutCursor(plot[0], plot[1]);
    if (form.drugEndPos_) form.drugEndPos_ = GameForm::DragEnd{plot[0], plot[1], DRAG_END_WAIT};
}

void TapIsland(GameForm& form, XY point) {
    form.drugPos_.reset();
    if (form.focus_ && form.cameraMode_ != GameForm::CAMERA_MODE_PURSUIT) {
        form.CenterCursor();
        form.StartPursuit();
    } else if (!form.focus_ || GameForm::CheckTouchHuman(*form.focus_, point)) {
        const Ref<MapChip> seen = form.focus_ ? nullptr : form.GetSeenChip(point);
        if (seen != form.GetChipAt(point) && seen) PointAt(form, *seen);
        ClickSelect(form);
    }
}

// The map stays where it is, or the second click would meet another plot.
void ChoosePlot(GameForm& form, const MapChip& chip) {
    PointAt(form, chip);
    form.touchCursorRevision_ = true;
    if (form.state_ != GameForm::STATE_DESTRUCT) KeyRest::GetInstance().Choose();
}

// The first click chooses the plot, even where the cursor happens to stand, and the second one acts on it. The one
// after that chooses again, or it would take up what was just put down.
void TapPlot(GameForm& form, XY point) {
    const Ref<MapChip> chip = GetMeantChip(form, point);
    const bool again = chip && form.clickedPlot_ == GetPlot(chip) && chip == form.GetCursorChip();  // it may have moved
    form.clickedPlot_ = GetPlot(again ? nullptr : chip);
    if (again) {
        ClickSelect(form);
    } else if (chip) {
        ChoosePlot(form, *chip);
    }
}

void OnTap(GameForm& form, const TouchEvent& e) {
    if (form.touchCameraPoint_) return;
    const XY point = GetMapPoint(form, e);
    if (form.state_ == GameForm::STATE_MAP) ClickSelect(form);
    if (form.state_ == GameForm::STATE_MAIN) TapIsland(form, point);
    if (form.IsBuildState()) TapPlot(form, point);
}

int KeepInside(int value, int start, int length) {
    return value > start + length ? start + length - 1 : value < start ? start + 1 : value;
}

void DragCamera(GameForm& form, XY movement) {
    if (HoldsClickedPlot(form)) return ScrollWithCursor(form, {-movement[0], -movement[1]});
    if (std::exchange(form.touchCursorRevision_, false)) form.CenterCursor();
    form.cursorHideWait_ = 0;
    if (!form.IsBuildState()) {
        form.focus_ = nullptr;  // who is followed would take the view back
        form.cameraMode_ = GameForm::CAMERA_MODE_NORMAL;
        return form.SetCameraPosition(form.camX_ - movement[0], form.camY_ - movement[1]);
    }
    const Map& map = *form.apdat_->player_->GetCurrentMap();
    const auto [x, y] = form.GetCursor();
    form.SetCursor(KeepInside(x - movement[0], map.bboxX_, map.bboxW_),
                   KeepInside(y - movement[1], map.bboxY_, map.bboxH_));
}

void OnDrag(GameForm& form, const TouchEvent& e) {
    if (Canvas::GetTouchCount() > 1) return;
    if (form.buildLock_ && std::abs(e.x - form.buildDownX_) <= TREMBLE && std::abs(e.y - form.buildDownY_) <= TREMBLE) {
        return;
    }
    form.buildLock_ = false;
    form.drugEndPos_.reset();
    const auto [x, y] = GetMapPoint(form, e);
    const XY movement = GetMapMovement(form, e);
    if (form.touchDragCamera_) DragCamera(form, movement);
    if (form.touchBuildDrag_) {
        form.PutCursor(x, y);
        form.clickedPlot_ = GetPlot(form.GetChipAt({x, y}));
        form.touchCursorRevision_ = true;
    }
    if (form.IsBuildState()) form.cursorHideWait_ = GameForm::CURSOR_HIDE_WAIT;
    form.touchCameraPoint_ = movement;
}

int GetPinchOf(int scale, bool grows) {
    return scale + (scale > 100 || (scale == 100 && grows) ? PINCH_SACLE_PADDING : 0);
}

// Each turn of the wheel shows, and none jumps over 100 %.
void OnWheel(GameForm& form, int change) {
    const int before = form.GetScale(), after = before + change;
    form.SetScale((before < 100) == (after < 100) || before == 100 ? after : 100);
    form.pinchScaleValue_ = GetPinchOf(form.GetScale(), false);
}

// A press of a zoom key shows at once, also at 100 %. Only while it is held the zoom rests there, on its way through.
void BeginKeyZoom(GameForm& form, int change) {
    const int frame = IApplication::TotalFrames();
    if (frame - std::exchange(form.keyZoomFrame_, frame) > 1) {
        form.pinchScaleValue_ = GetPinchOf(form.GetScale(), change > 0);
    }
}

void OnPinch(GameForm& form, const TouchEvent& e) {
    int& value = form.pinchScaleValue_;
    form.touchBuildDrag_ = form.touchDragCamera_ = false;
    if (form.mode_ == GameForm::MODE_MAP) return;  // the chart has one size
    if (e.pinchSource == MotionEvent::Source::WHEEL) return OnWheel(form, e.pinch);
    if (e.pinchSource == MotionEvent::Source::ZOOM) BeginKeyZoom(form, e.pinch);
    value = std::clamp(value + e.pinch, form.GetScaleMin(), GameForm::GetScaleMax() + PINCH_SACLE_PADDING);
    form.SetScale(value <= 100 ? value : std::max(value - PINCH_SACLE_PADDING, 100));
}

void OnTouchCamera(GameForm& form, const TouchEvent& e) {
    if (e.type == TouchEvent::TYPE_DOWN) OnDown(form, e);
    if (e.type == TouchEvent::TYPE_UP) OnUp(form, e);
    if (e.type == TouchEvent::TYPE_CLICK) OnTap(form, e);
    if (e.type == TouchEvent::TYPE_GRID_DRAG) OnDrag(form, e);
    if (e.type == TouchEvent::TYPE_PINCH) OnPinch(form, e);
}

}  // namespace

bool GameForm::OnTouchEvent(TouchEvent& e) {
    if (e.component->id != GameView::ID_CAMERA) return true;
    OnTouchCamera(*this, e);
    return false;
}

void GameForm::SetTouchValue(int type, int value) {
    if (Kind(type) != GameView::VALUE_GAME_MAP_CHANGE_SELECT) return MyFormBase::SetTouchValue(Kind(type), value);
    // A short tap sets it twice in one frame: the entry that was left is the first one's.
    if (mapChangeSelectOld_ == -1) mapChangeSelectOld_ = mapChangeSelect_;
    mapChangeSelect_ = value;
}

bool GameForm::IsDraggingBuildCursor() const {
    return IsBuildState() && touchBuildDrag_ && view_->CheckFirstTouch(GameView::ID_CAMERA);
}

GameForm::Arrows GameForm::GetTouchedEdges() const {
    if (!IsDraggingBuildCursor()) return {};
    const int x = view_->LastTouchX() - VIEW_X, y = view_->LastTouchY() - VIEW_Y;
    return {.up = y<SCROLL_EDGE, .right = x> VIEW_W - SCROLL_EDGE,
            .down = y > VIEW_H - SCROLL_EDGE_BOTTOM,
            .left = x < SCROLL_EDGE};
}

}  // namespace sorel::game

// The cursor on its cell, the mark at the very point aimed at, and the hints around a dragged building.
#include "base/math/Graph.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/screens/island/BottomBar.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

// DrawPointer wraps buildTouchFrame_ at this length and DrawPulse takes its age from it, so both
// must use the same value.
constexpr int PULSE_FRAMES = 20;
constexpr int BLINK = 8;  // updates for each frame of the cursor
// The length of the steady phase and also of the fade that follows it.
constexpr int HINT_FRAMES = 20;

// A copy of the cursor that swells and fades.
void DrawPulse(Graphics& g, Seb& seb, int frame, int x, int y, int counter) {
    // The shift sets where the cycle begins: counter 0 gives age 14, and counter 6 gives age 0,
    // the start of a new pulse.
    const int age = (counter + 14) % PULSE_FRAMES;
    const Sprite cursor = seb.GetSprite(frame, 0);
    // Grows from 1.1 at age 0 to 1.48 at age 19, while the opacity below falls from 128 towards 0.
    const float size = 1.1F + 0.02F * age;
    const int w = ToInt(cursor.W() * size), h = ToInt(cursor.H() * size);
    g.SetRenderMode(Graphics::OP_ADD, Graph::Easing(128, 0, PULSE_FRAMES, age, 0));
    // Half of the growth is taken off the position, which keeps the copy centred: a width of 40
    // swollen to 44 moves x by -2.
    AppData::DrawSebScale(g, x + (cursor.W() - w) / 2, y + (cursor.H() - h) / 2, seb, frame, w, h);
    g.SetRenderMode();
}

void DrawCellCursor(const GameForm& form, Graphics& g, int x, int y) {
    ResourceManager& res = *form.apdat_->resGame_;
    const int blink = form.loopCounter_ / BLINK;
    if (form.state_ == GameForm::STATE_DESTRUCT) {
        if (form.HasRoadStart()) DrawPulse(g, *res.seb[RESGAME_SEB_FRM_DESTRUCT], 0, x, y, form.buildTouchFrame_);
        // Without a start the frame blinks, 8 updates on and 8 off. Once a road's start is set it
        // stays on and pulses, to show that the end is awaited.
        if (form.HasRoadStart() || blink % 2 == 0) res.DrawSeb(g, x, y, RESGAME_SEB_FRM_DESTRUCT, 0);
        return;
    }
    if (!form.IsBuildState() && !form.IsPointing()) return;
    Seb& cursor = *res.seb[RESGAME_SEB_SELECT];
    const int frame = Mod(blink, cursor.GetMaxFrame());
    res.DrawSeb(g, x, y, RESGAME_SEB_SELECT, frame);
    if (form.IsBuildState()) DrawPulse(g, cursor, frame, x, y, form.buildTouchFrame_);
    if (form.state_ == GameForm::STATE_REPLACE) {
        form.apdat_->resCom_->DrawSeb(g, x + 18, y - 20, RESCOM_SEB_CHANGE_CURSOR, 0);
    }
}

// Decides the look of the pointer only. Without a cell under the cursor, building and destruction
// are refused, whereas STATE_REPLACE falls through to the normal look.
bool IsRefused(const GameForm& form, Ptr<const MapChip> cursor) {
    const Table<ChipModel>& models = form.apdat_->chipModel_;
    if (form.state_ == GameForm::STATE_REPLACE && cursor) {
        // At -1 there is no model to put down, so the question is whether the one on this cell may
        // be removed.
        if (form.replaceModel_ == -1) return !cursor->GetModel().CheckBuildInfo(ChipModel::BUILD_INFO_REMOVE);
        return !cursor->CheckBuild(models.Find(form.replaceModel_)) ||
               (cursor->GetAX() == form.replaceX_ && cursor->GetAY() == form.replaceY_);
    }
    // While buildEffectWait_ is still running, the pointer keeps its normal look whatever the cell
    // would answer.
    const bool mayBuild = form.state_ == GameForm::STATE_BUILD && form.buildEffectWait_ <= 0;
    if (!mayBuild && form.state_ != GameForm::STATE_DESTRUCT) return false;
    return !cursor || !cursor->CheckBuild(models.Find(form.buildNo_)) || !cursor->CheckSearchEnd();
}

void DrawDragArrows(const GameForm& form, Graphics& g, const MapChip& cursor, int alpha) {
    constexpr GameForm::XY PLACES[] = {{60, -30}, {60, 30}, {-60, 30}, {-62, -37}};  // by frame
    // From world to screen, with the scale in percent: 200 units from the camera at scale 50
    // become 100 pixels. The arrows' own distances are added afterwards, so they do not shrink
    // with the view.
    const int x = GameForm::VIEW_X + form.GetScale() * (cursor.GetDrawX() - form.camX_ + Map::STEP_X) / 100;
    const int y = GameForm::VIEW_Y + form.GetScale() * (cursor.GetDrawHeightY() - form.camY_ + Map::STEP_Y) / 100;
    g.SetRenderMode(Graphics::OP_ADD, alpha);
    int frame = 0;
    for (const auto& [dx, dy] : PLACES)
        form.apdat_->resGame_->DrawSeb(g, x + dx, y + dy, RESGAME_SEB_TOUCH_ARROW, frame++);
    g.SetRenderMode();
}

// An edge runs along its width or its height; the other one is -1.
void DrawEdge(Graphics& g, ResourceManager& res, int frame, int x, int y, int width, int height) {
    AppData::DrawSebScale(g, x, y, *res.seb[RESGAME_SEB_TOUCH_SCR_BAR], frame, width, height);
    // The arrow sits at the middle of the edge. The side given as -1 adds nothing, because -1 / 2
    // is 0.
    res.DrawSeb(g, x + width / 2, y + height / 2, RESGAME_SEB_TOUCH_SCR_ARW, frame);
}

}  // namespace

bool GameForm::IsPointing() const { return cursorHideWait_ > 0 || drugPos_ || drugEndPos_; }

// Works in the picture's coordinates, where ofX and ofY are the world's origin. Besides drawing,
// it raises the flag for the human's or the cell's info, but only if the early return is not
// taken.
void GameForm::DrawPointer(Graphics& g, int ofX, int ofY, Ptr<MapChip> cursor) {
    // Comes before the return, so the pulse moves on even while another form lies on top.
    if (cursor && IsBuildState()) buildTouchFrame_ = (buildTouchFrame_ + 1) % PULSE_FRAMES;
    const bool dustFlies = state_ == STATE_DESTRUCT && apdat_->SearchEffect(EFF_TYPE_DESTRUCT);
    if (!IsTopForm() || dustFlies) return;
    (focus_ ? drawHumanInfoFlag_ : drawBottomChipInfoFlag_) = true;
    if (!focus_ && cursor && (state_ == STATE_MAIN || IsBuildState())) {
        DrawCellCursor(*this, g, ofX + cursor->GetDrawX(), ofY + cursor->GetDrawHeightY());
    }
    // With a person in focus the point is shown only in the normal camera mode.
    if (!IsPointing() || fadeType_ != FADE_NONE || (focus_ && cameraMode_ != CAMERA_MODE_NORMAL)) return;
    const auto [x, y] = GetDrugPos();
    apdat_->resCom_->DrawSeb(g, ofX + x, ofY + y, RESCOM_SEB_CURSOR,
                             IsRefused(*this, cursor) ? FRAME_CURSOR_REFUSED : FRAME_CURSOR_NORMAL);
}

// Works in screen coordinates, unlike DrawPointer. Each call during a drag ages the hints by one,
// and the counter is not set back here.
void GameForm::DrawDragEdges(Graphics& g) {
    if (!IsDraggingBuildCursor()) return;
    const int age = touchBuildDragFrame_++;
    // Ages 0 to 19 are fully opaque; age 20 starts the fade at its frame 1, and age 39 reaches 0.
    // The bars at the edges do not depend on this.
    const int alpha = age < HINT_FRAMES ? 255 : Graph::Easing(255, 0, HINT_FRAMES, age - HINT_FRAMES + 1, 0);
    if (const Ref<MapChip> cursor = GetCursorChip(); cursor && alpha > 0) DrawDragArrows(*this, g, *cursor, alpha);

    // These values are also the frames of the bar and of its arrow, so their order must match the
    // pictures.
    enum : int { TOP, RIGHT, BOTTOM, LEFT };
    ResourceManager& res = *apdat_->resGame_;
    const Arrows edges = GetTouchedEdges();
    // The bottom bar is left out, so the lower edge lies directly above it.
    const int height = VIEW_H - BottomBar::HEIGHT;
    if (edges.up) DrawEdge(g, res, TOP, VIEW_X, VIEW_Y, VIEW_W, -1);
    if (edges.right) DrawEdge(g, res, RIGHT, VIEW_X + VIEW_W, VIEW_Y, -1, height);
    if (edges.down) DrawEdge(g, res, BOTTOM, VIEW_X, VIEW_Y + height, VIEW_W, -1);
    if (edges.left) DrawEdge(g, res, LEFT, VIEW_X, VIEW_Y, -1, height);
}

}  // namespace sorel::game

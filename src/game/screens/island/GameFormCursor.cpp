// How the cursor moves: by the arrows, by a building dragged to the view's edge, and on after a flick.
#include "base/math/VarnuMath.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/ClickedPlot.h"
#include "game/state/AppData.h"

namespace sorel::game {

namespace {

using XY = GameForm::XY;
using Arrows = GameForm::Arrows;

constexpr XY STILL{0, 0};

Arrows ReadArrows(Canvas& canvas) {
    return {canvas.CheckKeyState(Canvas::KEY_UP), canvas.CheckKeyState(Canvas::KEY_RIGHT),
            canvas.CheckKeyState(Canvas::KEY_DOWN), canvas.CheckKeyState(Canvas::KEY_LEFT)};
}

// Held arrows gather speed, and slow frames take longer steps. Diagonals follow the axes of the cells.
XY GetStep(const GameForm& form, const Arrows& arrows) {
    // Times up to 50 give 1 and times from 100 give 2. At 1 the steps are 3, then 6 after three
    // presses and 12 after twenty; at 2 they are 6, 12 and 24, the last after ten.
    const float accel = std::clamp(form.diffKeyTime_ / 50.0F, 1.0F, 2.0F);
    const int gear = form.cursorPressCnt_ > ToInt(20 / accel) ? 2 : form.cursorPressCnt_ > ToInt(3 / accel) ? 1 : 0;
    const int straight = ToInt(accel * std::array{3, 6, 12}[gear]);
    const int diagonal = ToInt(accel * std::array{4, 8, 10}[gear]);
    // With opposite arrows held, right wins over left and up over down.
    const int x = arrows.right ? 1 : arrows.left ? -1 : 0;
    const int y = arrows.up ? -1 : arrows.down ? 1 : 0;
    // Diagonals go half as far down as across, so 8 across comes with 4 down.
    return x != 0 && y != 0 ? XY{x * diagonal, y * diagonal / 2} : XY{x * straight, y * straight};
}

const Map& ShownMap(const GameForm& form) { return *form.apdat_->player_->GetCurrentMap(); }

XY ClampToCells(const Map& map, int x, int y) {
    return {AppData::Clamp(x, map.bboxX_, map.bboxX_ + map.bboxW_),
            AppData::Clamp(y, map.bboxY_, map.bboxY_ + map.bboxH_)};
}

void MoveByKey(GameForm& form, XY step) {
    const auto [x, y] = form.GetCursor();
    // A held plot scrolls along with the view. Otherwise, if touchCursorRevision_ is set, the
    // first press clears it and brings the cursor to the centre, and its step is dropped.
    if (HoldsClickedPlot(form)) {
        ScrollWithCursor(form, step);
    } else if (std::exchange(form.touchCursorRevision_, false)) {
        form.CenterCursor();
    } else {
        form.SetCursor(x + step[0], y + step[1]);
    }
    // A key stops a flick that is still running.
    form.touchCameraSpeed_ = {};
}

// How far the building cursor may go: it doesn't leave the cells' box, and comes back into it from outside.
XY AddBuildCursor(const Map& map, int x, int y, int addX, int addY) {
    const auto inside = [&](int px, int py) {
        return VarnuMath::CheckHitPointRect(px, py, map.bboxX_, map.bboxY_, map.bboxW_, map.bboxH_);
    };
    // A step that would leave the box is dropped whole, not shortened. From outside, the step is
    // ignored: at 120 with an edge at 100 the answer is -20.
    if (inside(x, y)) return inside(x + addX, y + addY) ? XY{addX, addY} : STILL;
    const auto [edgeX, edgeY] = ClampToCells(map, x, y);
    return {edgeX - x, edgeY - y};
}

// The whole pixels of this frame on one axis; fractions are carried on.
int Coast(float& speed, float& carried) {
    // A speed of 7 moves 7 pixels, then 4, then 2 with about 0.29 carried on. Below 0.5 the speed
    // becomes zero, which lets Flick end.
    carried += speed;
    speed /= 1.75F;
    if (std::abs(speed) < 0.5F) speed = 0;
    const int whole = ToInt(carried);
    carried -= whole;
    return whole;
}

bool Flick(GameForm& form) {
    auto& [speedX, speedY] = form.touchCameraSpeed_;
    if (speedX == 0 && speedY == 0) return false;
    const int moveX = Coast(speedX, form.touchCameraDecimal_[0]);
    const int moveY = Coast(speedY, form.touchCameraDecimal_[1]);
    if (HoldsClickedPlot(form)) {
        // The held plot, the building cursor and the free camera differ in what leads: both
        // together, the cursor with the view behind it, or the view with the cursor in its middle.
        ScrollWithCursor(form, {moveX, moveY});
    } else if (form.IsBuildState()) {
        const auto [x, y] = form.GetCursor();
        const auto [addX, addY] = AddBuildCursor(ShownMap(form), x, y, moveX, moveY);
        form.SetCursor(x + addX, y + addY);
    } else {
        form.SetCameraPosition(form.camX_ + moveX, form.camY_ + moveY);
    }
    return true;
}

}  // namespace

// Arrows come before a drag at the view's edge, and a flick runs on only when neither gives a
// step. The result tells KeyBuilding that the player has chosen a plot.
bool GameForm::MoveCursor() {
    const XY before = GetCursor();
    if (const XY step = GetStep(*this, ReadArrows(*canvas_)); step != STILL) {
        drugEndPos_.reset();
        cursorPressCnt_++;
        MoveByKey(*this, step);
    } else if (const XY scroll = GetStep(*this, GetTouchedEdges()); scroll != STILL) {
        cursorPressCnt_++;
        ScrollWithCursor(*this, scroll);
    } else {
        cursorPressCnt_ = 0;
        // A flick counts as movement even in a frame of less than a whole pixel, and leaves the
        // wait for hiding the cursor alone.
        if (Flick(*this)) return true;
    }
    // Places are compared, not keys, so pushing against the edge of the map isn't movement and the
    // cursor may hide.
    const bool moved = GetCursor() != before;
    cursorHideWait_ = moved ? CURSOR_HIDE_WAIT : std::max(cursorHideWait_ - 1, 0);
    return moved;
}

// Cursor and camera take the same step, so the cursor keeps its place in the view until one of
// them meets its limit.
void ScrollWithCursor(GameForm& form, XY step) {
    const Map& map = ShownMap(form);
    const auto [oldX, oldY] = form.GetCursor();
    const auto [x, y] = ClampToCells(map, oldX + step[0], oldY + step[1]);
    form.PutCursor(x, y);
    // A view that lies further out already doesn't jump back.
    const int right = std::max(map.bboxX_ + map.bboxW_ - form.GetGameWidth(), form.camX_);
    const int bottom = std::max(map.bboxY_ + map.bboxH_ - form.GetGameHeight(), form.camY_);
    form.camX_ = AppData::Clamp(form.camX_ + step[0], map.viewX_, right);
    // The lower limit is applied last and therefore wins where the two contradict each other.
    form.camY_ = std::min(std::max(form.camY_ + step[1], map.viewY_), bottom);
}

void GameForm::SetPlayerCursor(bool sailing) {
    Player& player = *apdat_->player_;
    const Human& figure = *player.human_;
    // While sailing, if that was asked for, the figure's own position is skipped and the home cell
    // is used directly.
    if (!sailing || !player.IsSailing()) {
        const bool abroad = player.IsCharSearchMap();
        // On neither map there is no place to show, and the cursors stay as they are.
        if (!abroad && !player.IsCharHomeMap()) return;
        const auto [x, y] = figure.GetPosition();
        player.SetCursor(abroad ? Player::MAP_SEARCH : Player::MAP_HOME, x, y);
        SetCursor(x, y);
        // Abroad, the home map's cursor is set as well, so that it waits at the figure's home
        // cell.
        if (!abroad) return;
    }
    const auto [x, y] = Map::GetCellCenter(figure.homeX_, figure.homeY_);
    player.SetCursor(Player::MAP_HOME, x, y);
    // The view follows only if the home map is shown; otherwise the place is just remembered.
    if (player.currentMapIndex_ == Player::MAP_HOME) SetCursor(x, y);
}

}  // namespace sorel::game

/*
 * Draws the party editor from the slots and cursors that the editor's steps maintain, and
 * registers a touch area for each cell as it is drawn. Cells, cursors and balloons are drawn in
 * separate passes, so that a balloon rising out of its cell isn't covered by a neighbour. All
 * positions derive from the cell rectangle, which has two shapes: low cells in several rows, or
 * tall ones if the party has just the front row.
 */
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResWindow.h"
#include "game/screens/shell/GameView.h"
#include "game/state/lib/Lib.h"
#include "game/state/lib/ScopedClip.h"
#include "game/subscreens/companions/BattleEditScreen.h"

namespace sorel::game {
namespace {

using namespace companions;
using namespace companions::editor;

constexpr int CELL_WIDTH = 59, HEADER_HEIGHT = 10;
constexpr int COLOR_INNER_LINE = Rgb(0xCACACA);
constexpr int INFO_Y = 157;

bool HasReserves(const SubForm& form) { return form.qlist1_.Length() > 1; }
bool IsSwapping(const SubForm& form) { return form.processStep_ == BATTLE_EDIT_CHANGE_MAIN; }
// The cell the keys act on now. During a swap that is the destination, while Cursor still marks
// the source.
SlotCursor Pointed(SubForm& form) { return IsSwapping(form) ? Destination(form) : Cursor(form); }
bool IsAt(SlotCursor cursor, int row, int column) { return cursor.row == row && cursor.column == column; }

// Column 2 starts at 14 + 2 * 67 = 148 and ends at 207, inside the surrounding box, which ends at
// 213. With reserves, row 1 starts at 27 + 42 = 69.
Rect CellAt(const SubForm& form, int row, int column) {
    const int left = 14 + CELL_PITCH_X * column;
    return HasReserves(form) ? Rect(left, 27 + CELL_PITCH_Y * row, CELL_WIDTH, 39) : Rect(left, 34, CELL_WIDTH, 107);
}

// The part below the header, inside the frame. A low cell of 39 leaves a picture 26 high, a tall
// one of 107 leaves 94.
Rect PictureOf(const Rect& cell) {
    return {cell.X + 2, cell.Y + HEADER_HEIGHT + 2, cell.Width - 3, cell.Height - HEADER_HEIGHT - 3};
}

// A tall cell has its floor where a monster stands in the middle.
int FloorOf(const Rect& picture) { return picture.Y + std::min(picture.Height, 72); }

void DrawHeader(SubForm& form, Graphics& g, const Rect& cell, bool front, const Ref<Enemy>& member) {
    AppData& apdat = *form.apdat_;
    SubForm::DrawRect(g, cell.X, cell.Y, cell.Width, HEADER_HEIGHT, COLOR_CELL);
    SubForm::FillRect(g, cell.X + 1, cell.Y + 1, 58, 9, front ? COLOR_FRONT_ROW : Rgb(0xFFB785));
    DrawWindowItem(g, cell.X + (Language::Japanese() ? 8 : 3), cell.Y + 1, RESWINDOW_PARTY_PLACE,
                   front ? FRAME_PLACE_FRONT : FRAME_PLACE_RESERVE);
    const int right = cell.X + cell.Width - 2, y = cell.Y + 2;
    DrawCommon(g, right - 21, y, RESCOM_SEB_NUM_MINI, FRAME_MINI_LEVEL);
    // Returns once the level is drawn, so the dashes below stand only for an empty slot.
    if (member) return apdat.DrawNumImage(g, RESCOM_SEB_NUM_MINI, member->Lv_, right, y, 0, Graphics::ANCHOR_RIGHT);
    for (const int x : {right - 10, right - 5}) DrawCommon(g, x, y, RESCOM_SEB_NUM_MINI, FRAME_MINI_DASH);
}

// The strip is aligned with the bottom of the picture. It is 30 high and the low picture 26, so
// the clip cuts off its top 4 pixels. It needs the resources loaded by InitBattleEdit.
void DrawGrassland(SubForm& form, Graphics& g, const Rect& picture) {
    enum { SEB_STRIP = 0, LAYER_GROUND = 0, STRIP_HEIGHT = 30 };
    const ScopedClip clip(g, picture.X, picture.Y, picture.Width, picture.Height);
    AppData::DrawRepeat(g, *form.resEvent_, SEB_STRIP, 0, 0, picture.Y + picture.Height - STRIP_HEIGHT, LAYER_GROUND);
}

void DrawMember(SubForm& form, Graphics& g, const Rect& picture, Enemy& member, int walkFrame) {
    // How far the floor lies above the picture's bottom edge: 94 - 72 = 22 in a tall cell, 0 in a
    // low one.
    const int lift = picture.Y + picture.Height - FloorOf(picture);
    DrawCropped(g, member, picture, RESENEMY_SEB_WALK_DOWN, walkFrame, (member.IsDead() ? 10 : 0) - lift);
    // The shade comes before the attribute and the heart, so those stay bright over a beaten
    // monster.
    if (member.IsDead()) Lib::FillAlpha(g, true, Rgb(0), picture.X, picture.Y, picture.Width, picture.Height, 127);
    member.DrawAttribute(g, picture.X + 1, picture.Y + 1);
    // Blinks: 20 frames shown, 20 hidden.
    if (member.friend_ == YES && form.frame_ / 20 % 2 == 0) {
        DrawCommon(g, picture.X + 1, picture.Y + 12, RESCOM_SEB_FRIEND_HEART, FRAME_HEART_OVER);
    }
}

void DrawCell(SubForm& form, Graphics& g, int row, int column, int walkFrame) {
    const Rect cell = CellAt(form, row, column), picture = PictureOf(cell);
    const Ref<Enemy> member = MemberAt(form, row, column);
    SubForm::DrawRect(g, cell.X, cell.Y, cell.Width, cell.Height, COLOR_CELL);
    DrawHeader(form, g, cell, row == 0, member);
    SubForm::DrawRect(g, picture.X - 1, picture.Y - 1, picture.Width + 1, picture.Height + 1, COLOR_INNER_LINE);
    if (row == 0 && HasReserves(form)) DrawGrassland(form, g, picture);
    if (member) {
        // During a swap the monsters at both the source and the destination walk; the others stand
        // still in frame 0.
        const bool walks = IsAt(Cursor(form), row, column) || IsAt(Pointed(form), row, column);
        DrawMember(form, g, picture, *member, walks ? walkFrame : 0);
    } else {
        // The front row is left unfilled, because the grass may already lie there.
        if (row > 0) SubForm::FillRect(g, picture.X, picture.Y, picture.Width, picture.Height, COLOR_CELL);
        DrawCommon(g, picture.X + 13, picture.Y + picture.Height / 2 - 5, RESCOM_SEB_FUKIDASHI, FRAME_PLATE_EMPTY);
    }
    // Row and column are packed into one number: row 1, column 2 gives 102. With a single row the
    // column alone is enough, under another kind of value. Whoever reads the touch must unpack it
    // the same way.
    const int value = HasReserves(form) ? SubForm::Tv(GameView::VALUE_BATTLE_EDIT_MAP, 100 * row + column)
                                        : SubForm::Tv(GameView::VALUE_2, column);
    GameView::AddTouch(g, GameView::ID_DLGSEL, cell.X, cell.Y, cell.Width, cell.Height, value);
}

void DrawCursors(SubForm& form, Graphics& g) {
    const SlotCursor source = Cursor(form), pointed = Pointed(form);
    const Rect cell = CellAt(form, pointed.row, pointed.column);
    DrawCellCursor(g, cell);
    // The source is drawn second, so its own colours show when both cursors are on one cell, as at
    // the start of a swap.
    if (IsSwapping(form)) DrawCellCursor(g, CellAt(form, source.row, source.column), Rgb(0x7CFF9B), Rgb(0x49FFC6));
    // The finger is hidden while a menu or the companion list is open, since the keys don't move
    // the cursor then.
    if (form.processStep_ == BATTLE_EDIT_MAIN_SELECT || IsSwapping(form)) {
        DrawCommon(g, cell.X, cell.Y + cell.Height - 10, RESCOM_SEB_FINGER_R);
    }
}

void DrawBalloons(SubForm& form, Graphics& g, int row, int column) {
    const Ref<Enemy> member = MemberAt(form, row, column);
    if (!member) return;
    const Rect picture = PictureOf(CellAt(form, row, column));
    const int x = picture.X + picture.Width / 2;
    // A big monster would push its balloon out of the cell. In a low picture with the floor at 26,
    // a height of 40 gives -14, which is raised to 6 below the top edge.
    const int overHead = std::max(FloorOf(picture) - member->GetSizeHeight(false), picture.Y + 6);
    // Placed lower than the other balloons, because a beaten monster can show one of those as
    // well.
    if (member->IsDead()) AppData::DrawBalloon(g, BALLOON_OOKEGA, x, std::max(overHead + 10, picture.Y + 20));
    if (IsSwapping(form) && IsAt(Cursor(form), row, column)) {
        AppData::DrawBalloon(g, BALLOON_IDOU_MOTO, x, overHead);
    } else if (FriendFlash(form) > 0 && member->friend_ == YES) {
        // The countdown makes the balloon bob by one pixel, changing every four frames.
        const int y = overHead - FriendFlash(form) / 4 % 2;
        AppData::DrawBalloon(g, BALLOON_NAKAYOSHI, x, y);
        DrawCommon(g, x + 18, y - 24, RESCOM_SEB_FRIEND_HEART, FRAME_HEART_BESIDE);
    }
}

void DrawReading(Graphics& g, const char* label, int now, int max, int labelX, int width) {
    constexpr int LABEL_WIDTH = 14;
    g.DrawString(label, labelX, INFO_Y, Graphics::ANCHOR_DEFAULT, AppData::COLOR_FONT_BLUE);
    // Both patterns take the same two values; the first only turns the current one red when it is
    // low.
    const Ref<const std::string> text = Filled(IsLow(now, max) ? "<co=255,0,0><0></co>/<1>" : "<0>/<1>", now, max);
    TextLayout::Draw(g, *text, labelX + LABEL_WIDTH, INFO_Y, width, 12, AppData::COLOR_FONT_BLACK, 0,
                     Graphics::ANCHOR_CENTER, false);
}

// Follows the pointed cell, so during a swap it describes the monster at the destination. Over an
// empty slot the whole footer, hint included, is left out.
void DrawMemberFooter(SubForm& form, Graphics& g) {
    const Ref<Enemy> member = MemberAt(form, Pointed(form));
    if (!member) return;
    DrawTextIn(g, member->name_, 10, INFO_Y, 64, AppData::COLOR_FONT_BLUE);
    DrawReading(g, "HP", member->battleHP_, member->GetParam(Enemy::PARAM_HP_MAX), 76, 60);
    DrawReading(g, "MP", member->battleMP_, member->GetParam(Enemy::PARAM_MP_MAX), 154, 48);
    if (IsSwapping(form) || (form.mode_ == SubForm::BATTLE_EDIT_MODE_ALL && CountMembers(form) >= 2)) {
        DrawWindowItem(g, CENTER_X, 175, RESWINDOW_PARTY_HINT,
                       IsSwapping(form) ? FRAME_HINT_PLACE : FRAME_HINT_COMPANION);
    }
}

}  // namespace

void SubForm::DrawBattleEdit(Graphics& g) {
    // Slot 4 becomes row 1, column 1. Running over list1_ rather than over full rows avoids
    // reading past the end of a short last row.
    const auto forEachCell = [&](const auto& draw) {
        for (int slot = 0; slot < list1_.Length(); slot++)
            draw(slot / Player::FORCE_LINE_MAX, slot % Player::FORCE_LINE_MAX);
    };
    apdat_->DrawWindow(g, WINDOW_WIDTH, WINDOW_HEIGHT, WINDOW_OFFSET_Y, "戦闘編成", true);
    apdat_->DrawBox(g, 9, 23, 204, 131);
    // Fetched once for the whole drawing, so all walking monsters share the same frame.
    const int walkFrame = PlayMonsterSeb(RESENEMY_SEB_WALK_DOWN);
    // The line lies in the gap between the first row, which ends at 66, and the second, which
    // starts at 69.
    if (HasReserves(*this)) g.DrawLine(10, 68, 211, 68, 1, COLOR_INNER_LINE);
    forEachCell([&](int row, int column) { DrawCell(*this, g, row, column, walkFrame); });
    DrawCursors(*this, g);
    forEachCell([&](int row, int column) { DrawBalloons(*this, g, row, column); });
    DrawMemberFooter(*this, g);
}

}  // namespace sorel::game

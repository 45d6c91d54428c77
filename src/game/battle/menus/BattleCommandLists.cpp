/*
 * Keeps the cursor of a paged list in two columns and draws that list, and draws the rows of
 * fighters from which a target is picked. The cursor is held as page_, focusX_ and focusY_;
 * GetListIndex() turns these into a place in dVec_, and SetListCursor() does the reverse. The
 * cursor moves over whole pages, so it can rest on an empty cell, and whoever uses the index has
 * to compare it with the size of dVec_ first. Which targets can be touched is left to the skill or
 * item menu, asked through CheckTouchTarget().
 */
#include "game/battle/menus/MenuParts.h"
#include "game/ids/ResCom.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

using namespace battle_menu;

constexpr int COLUMNS = 2, ROWS = 3, PER_PAGE = COLUMNS * ROWS;
constexpr int PANEL_WIDTH = 240, FOOTER_Y = 60;

int CountPages(const BattleCommand& menu) { return AppData::GetPageMax(menu.dVec_.Size(), PER_PAGE); }

// Where the arrow keys go to the other column first, these turn the page.
void AddPageArrows(const BattleCommand& menu, Graphics& g, int x, int y, int w) {
    const Ref<Seb>& arrow = AppData::GetInstance().resCom_->seb[RESCOM_SEB_SCROLL_ARROW];
    // It runs from 0 to 3 and changes every 5 counts of draw_, so 13 gives 2. The left arrow
    // subtracts it and the right one adds it, so that they swing outwards together.
    const int swing = menu.draw_ % 20 / 5;
    GameView::AddTouch(g, GameView::ID_ARROW_PRESS, x - swing, y + 10, arrow, FRAME_ARROW_LEFT,
                       SubForm::Tv(GameView::VALUE_PAGE_LEFT, 0), TouchOption::Create()->Margin(80, 40, 50, 5));
    GameView::AddTouch(g, GameView::ID_ARROW_PRESS, x + w + swing - 2, y + 10, arrow, FRAME_ARROW_RIGHT,
                       SubForm::Tv(GameView::VALUE_PAGE_RIGHT, 0), TouchOption::Create()->Margin(40, 80, 50, 5));
}

void DrawPageTab(const BattleCommand& menu, Graphics& g) {
    AppData& apdat = AppData::GetInstance();
    SubForm::DrawRect(g, 80, -14, 86, 14, COLOR_LINE);
    SubForm::FillRect(g, 81, -13, 85, 13, Rgb(0x7EC1F1));
    AddPageArrows(menu, g, 91, -15, 69);
    // page_ counts from 0, but the player sees pages from 1.
    apdat.DrawNumImage(g, RESCOM_SEB_NUM_BLUE, menu.page_ + 1, 118, -11, 0, Graphics::ANCHOR_RIGHT);
    DrawCommon(g, 120, -11, RESCOM_SEB_NUM_BLUE, FRAME_NUM_SLASH);
    apdat.DrawNumImage(g, RESCOM_SEB_NUM_BLUE, CountPages(menu), 143, -11, 0, Graphics::ANCHOR_RIGHT);
}

void DrawCell(const BattleCommand& menu, Graphics& g, int cell) {
    // Cells are numbered along the rows: cell 3 is in the second column of the second row, at x
    // 117 and y ROW_HEIGHT.
    const int x = cell % COLUMNS * 117, y = cell / COLUMNS * ROW_HEIGHT;
    const int index = menu.page_ * PER_PAGE + cell;
    const bool chosen = index == menu.GetListIndex();
    if (chosen) SubForm::FillRect(g, x + 4, y + 7, 109, 15, AppData::COLOR_COMMAND_BG);
    // The touch is added before the test for an entry, so an empty cell can get the cursor by
    // touch as it can by key. It sends the cell within the page, not the index in dVec_.
    GameView::AddTouch(g, GameView::ID_SEL, x + 4, y + 7, 109, 15, SubForm::Tv(GameView::VALUE_BATTLE_FOCUS_XY, cell),
                       TouchOption::Create()->Margin(7, 7, 7, 7));
    if (index >= menu.dVec_.Size()) return;
    g.SetColor(chosen ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
    g.DrawText(menu.dVec_[index].name, x + 6, y + 9, 86, Graphics::ANCHOR_DEFAULT);
    g.SetColor(chosen ? AppData::DEF_COLOR_BLACK : Rgb(0xBFC362));
    g.DrawString(menu.dVec_[index].number, x + 109, y + 9, Graphics::ANCHOR_RIGHT);
}

}  // namespace

void BattleCommand::TurnListPage(int move) { page_ = SubForm::Wrap(page_ + move, CountPages(*this)); }

// Past the edge of a page lies the next one.
void BattleCommand::MoveListCursor() {
    // The columns of all the pages are treated as one long row. With two pages, going right from
    // column 1 of page 0 gives 2, which is column 0 of page 1; going right from 3 wraps to 0. The
    // row of the cursor stays the same.
    const int column = SubForm::Wrap(page_ * COLUMNS + focusX_ + RepeatX(), CountPages(*this) * COLUMNS);
    page_ = column / COLUMNS;
    focusX_ = column % COLUMNS;
    focusY_ = SubForm::Wrap(focusY_ + RepeatY(), ROWS);
}

// With 7 entries the cursor can reach the last cell of page 1, and the result is 6 + 4 + 1 = 11.
int BattleCommand::GetListIndex() const { return page_ * PER_PAGE + focusY_ * COLUMNS + focusX_; }

void BattleCommand::SetListCursor(int index) {
    // An index that isn't in the list puts the cursor on the first entry. Otherwise 9 becomes page
    // 1, column 1, row 1, from which GetListIndex() makes 9 again.
    if (!AppData::CheckLength(dVec_, index)) index = 0;
    page_ = index / PER_PAGE;
    focusX_ = index % COLUMNS;
    focusY_ = index % PER_PAGE / COLUMNS;
}

bool BattleCommand::CheckTouchTarget(int value) const {
    if (type_ == TYPE_SKILL) return CheckTouchSkillTarget(value);
    // A menu that is neither for skills nor for items accepts no target.
    return type_ == TYPE_ITEM_SELECT && CheckTouchItemTarget(value);
}

void BattleCommand::DrawBottomList(Graphics& g, int ofx, int ofy) {
    // From here on positions count from the corner of the panel, so the helpers need no offset.
    // DrawBottomTarget() adds ofx and ofy itself instead.
    g.SetOrigin(g.GetOriginFX() + ofx, g.GetOriginFY() + ofy);
    if (CountPages(*this) > 1) DrawPageTab(*this, g);
    for (int cell = 0; cell < PER_PAGE; cell++) DrawCell(*this, g, cell);
    DrawCommon(g, focusX_ * 117 + 117, focusY_ * ROW_HEIGHT + 17, RESCOM_SEB_FINGER_L);
    DrawRule(g, 0, RULE_Y, PANEL_WIDTH);
    // On an empty cell the finger is still drawn, but there is no explanation to show.
    if (GetListIndex() >= dVec_.Size()) return;
    g.SetColor(Rgb(0xB4C4D8));
    g.DrawText(dVec_[GetListIndex()].explanation, 6, FOOTER_Y, PANEL_WIDTH - 12, Graphics::ANCHOR_CENTER);
}

void BattleCommand::DrawBottomTarget(Graphics& g, int type, bool targetAll, int ofx, int ofy,
                                     const std::string& explain) {
    const Force& side = form_->force_.at(type);
    for (int i = 0; i < side.Size(); i++) {
        // Here the dead keep their row, so that the row is also the index in the side, and they
        // can be chosen for reviving.
        const Rect row(ofx + 14, ofy + FIRST_ROW_Y + ROW_HEIGHT * i, 99, 15);
        // With targetAll every living fighter is marked, and the one at target_ is marked in any
        // case.
        const bool chosen = i == target_ || (targetAll && !side[i]->IsDead());
        if (chosen) {
            SubForm::FillRect(g, row.X, row.Y, row.Width, row.Height, AppData::COLOR_COMMAND_BG);
            DrawCommon(g, ofx + 12, row.Y + 7, RESCOM_SEB_FINGER_R);
        }
        if (CheckTouchTarget(i)) {
            AddFighterTouch(g, *side[i], row, SubForm::Tv(GameView::VALUE_BATTLE_TARGET, i));
            // A party member can also be touched outside its row; both touches send the same
            // value.
            if (type != ENEMIES) form_->AddMemberTouch(g, i, SubForm::Tv(GameView::VALUE_BATTLE_TARGET, i));
        } else {  // a click on who can't be chosen doesn't mean the next one
            GameView::AddTouch(g, GameView::ID_NONE, row.X, row.Y, row.Width, row.Height, 0,
                               TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY));
        }
        g.SetColor(chosen ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
        g.DrawText(*side[i]->GetName(), ofx + 21, row.Y + 2, 90, Graphics::ANCHOR_DEFAULT);
        DrawAilments(g, *side[i], false, ofx + 123, row.Y + 2, 112);
    }
    DrawRule(g, ofx, ofy + RULE_Y, PANEL_WIDTH);
    // For an enemy the footer shows its level information and explain isn't used; target_ must
    // then be a valid index in that side.
    if (type == ENEMIES) return DrawLvInfo(g, ofx, ofy + RULE_Y, PANEL_WIDTH, *side[target_]);
    TextLayout::Draw(g, *Filled("<co=128,128,128>｢</co><0><co=128,128,128>｣を使います</co>", explain), ofx,
                     ofy + FOOTER_Y, PANEL_WIDTH, 12, AppData::DEF_COLOR_WHITE, 0, Graphics::ANCHOR_CENTER, false);
}

}  // namespace sorel::game

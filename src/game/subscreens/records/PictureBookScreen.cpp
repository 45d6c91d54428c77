// The picture book of the monsters: a list of all kinds in pages, and a page for each kind that has been met.
#include "game/ids/ResEnemy.h"
#include "game/ids/ResEvent.h"
#include "game/state/data/Area.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/data/Pieces.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game {

namespace {

// Runs in two steps held in processStep_: a paged grid of all kinds, and the sheet of a single
// kind. ProPictureBook handles input for the current step and DrawPictureBook draws it. Both steps
// identify a kind by its index in enemyList_: the grid derives it from page_, selectX_ and
// selectY_, while the details keep it in value1_. ProList converts from the first form to the
// second, and ProDetails back again, so the grid reopens on the kind last shown.
enum { PICTURE_BOOK_LIST, PICTURE_BOOK_DETAILS };

constexpr int COLUMNS = 2, ROWS = 6, PER_PAGE = COLUMNS * ROWS;
constexpr int CELL_WIDTH = 88, CELL_HEIGHT = 14, COLUMN_PITCH = 95;
constexpr int RULE_COLOR = Rgb(0xCECCC0);
constexpr int LABEL_COLOR = AppData::COLOR_FONT_BLUE;

// Returns a reference, so assigning to the result writes straight into the form. DrawPictureBook
// indexes enemyList_ with it unchecked, so only an entry that FindKnown accepts may be stored
// here.
int& ShownKind(SubForm& form) { return form.value1_; }
int CountKinds(const SubForm& form) { return form.apdat_->enemyList_.Length(); }
int CountPages(const SubForm& form) { return AppData::GetPageMax(CountKinds(form), PER_PAGE); }
// Entries run down a column before going on to the next one. Page 1, column 1, row 2 gives 12 + 6
// + 2 = 20. On the last page the result can lie past the end of the list, so callers have to allow
// for that.
int EntryAt(const SubForm& form, int column, int row) { return form.page_ * PER_PAGE + column * ROWS + row; }

// Null means either that there is no such entry or that the kind has not been met. A caller that
// must tell the two apart compares the entry with CountKinds, as DrawCell does.
Ptr<Enemy> FindKnown(const SubForm& form, int entry) {
    const Ptr<Enemy> kind = form.apdat_->enemyList_.Find(entry);
    return kind && kind->IsFind() ? kind : nullptr;
}

bool ProList(SubForm& form) {
    // The cursor moves first, so that the entry worked out below is the one it stands on after
    // this frame's input.
    form.MoveInGrid(COLUMNS, ROWS, CountPages(form));
    const int entry = EntryAt(form, form.selectX_, form.selectY_);
    // Deciding on an unmet kind or an empty cell opens nothing.
    if (form.IsDecide() && FindKnown(form, entry)) {
        ShownKind(form) = entry;
        form.processStep_ = PICTURE_BOOK_DETAILS;
        return true;
    }
    // Pop is reached only when back was pressed; otherwise the short circuit returns true and the
    // screen stays open.
    return !form.IsBack() || form.Pop();
}

void ProDetails(SubForm& form) {
    int& entry = ShownKind(form);
    // Unmet kinds are skipped. The search starts from a known kind, because ProList opens this
    // step for no other.
    entry = SubForm::FindNext(entry, form.RepeatX(), CountKinds(form),
                              [&](int kind) { return FindKnown(form, kind) != nullptr; });
    if (!form.IsDecide() && !form.IsBack()) return;
    // The reverse of EntryAt: entry 20 gives page 20 / 12 = 1, column 8 / 6 = 1 and row 20 % 6 =
    // 2. The row needs no % PER_PAGE first, since a page is a whole number of columns.
    form.page_ = entry / PER_PAGE;
    form.selectX_ = entry % PER_PAGE / ROWS;
    form.selectY_ = entry % ROWS;
    form.processStep_ = PICTURE_BOOK_LIST;
}

void DrawWalking(SubForm& form, Graphics& g, Enemy& kind, int x, int y) {
    kind.Draw(g, x, y, 0, RESENEMY_SEB_WALK_RIGHT,
              WrapFrame(*form.apdat_->resEnemy_, RESENEMY_SEB_WALK_RIGHT, form.loopCounter_));
}

void DrawSheet(AppData& apdat, Graphics& g) {
    constexpr int TOP = 27, HEIGHT = ROWS * LIST_ROW_PITCH;
    apdat.DrawBox(g, 9, 23, 204, 111);
    for (int column = 0; column < COLUMNS; column++) {
        const int left = 18 + COLUMN_PITCH * column;
        g.DrawRect(left, TOP, CELL_WIDTH + 3, HEIGHT, RULE_COLOR);
        // Starts at row 1 because the rectangle above already draws the top edge.
        for (int row = 1; row < ROWS; row++)
            g.FillRect(left, TOP + LIST_ROW_PITCH * row, CELL_WIDTH + 3, 1, RULE_COLOR);
    }
    // A dotted divider, 2 pixels drawn out of every 4, in the gap between the two columns.
    for (int y = TOP; y < TOP + HEIGHT; y += 4) g.FillRect(111, y, 1, 2, RULE_COLOR);
}

Rect CellAt(int column, int row) {
    // Two pixels inside the ruled sheet on both axes (18 to 20, 27 to 29). DrawSheet and this must
    // keep the same pitches, or the text drifts off the rules.
    return {20 + COLUMN_PITCH * column, 29 + LIST_ROW_PITCH * row, CELL_WIDTH, CELL_HEIGHT};
}

void DrawCell(SubForm& form, Graphics& g, int column, int row) {
    constexpr int NUMBER_WIDTH = 16;
    const int entry = EntryAt(form, column, row);
    const Ptr<Enemy> kind = FindKnown(form, entry);
    const Rect cell = CellAt(column, row);
    const bool selected = column == form.selectX_ && row == form.selectY_;
    if (selected) DrawSelectionBar(g, cell);
    // Registered before the return below, so cells past the end of the list take touches too. The
    // value packs the position as 100 * row + column: row 2, column 1 is 201. The marker flag is
    // set only for a known kind.
    GameView::AddTouch(g, GameView::ID_SEL, cell.X, cell.Y, cell.Width, cell.Height,
                       SubForm::Tv(GameView::VALUE_PICTURE_BOOK, 100 * row + column),
                       TouchOption::Create(kind ? TouchOption::FLAG_MARKER : 0));
    // From here on the entry exists, so a null kind can only be one that has not been met.
    if (entry >= CountKinds(form)) return;
    const int nameX = cell.X + NUMBER_WIDTH, nameWidth = cell.Width - NUMBER_WIDTH;
    if (kind) {
        DrawSmallTextIn(g, kind->name_, nameX, cell.Y + 1, nameWidth, AppData::COLOR_FONT_BLACK);
    } else {
        g.FillRect(nameX, cell.Y + 1, nameWidth - 1, cell.Height - 2, AppData::COLOR_FONT_GRAY);
        DrawTextIn(g, "????", nameX, cell.Y + 1, nameWidth, Graphics::WHITE, Graphics::ANCHOR_CENTER);
    }
    DrawNumber(g, RESCOM_SEB_NUM_PLAIN, entry + 1, nameX - 2, cell.Y + 3, Graphics::ANCHOR_RIGHT);
}

void DrawHabitat(SubForm& form, Graphics& g, Enemy& kind) {
    constexpr int COLOR = Rgb(0x8F8F8F), LEFT = 70, WIDTH = 125;
    // Keeps the walking figure inside the left part of the box, clear of the text that starts at x
    // 70.
    g.SetClip(18, 137, 51, 31);
    DrawWalking(form, g, kind, 43, 164);
    g.ClearClip();
    const Ptr<Island> island = form.apdat_->islandList_.Find(kind.lastFindIsland_);
    const Ptr<Area> area = form.apdat_->areaList_.Find(kind.lastFindArea_);
    // Both places must be found, as each of the two lines below names one of them.
    if (!island || !area) return DrawCentered(g, "生息地不明", 136, 146, WIDTH, COLOR);
    DrawTextIn(g, *Filled("最後に<0>の", island->GetName()), LEFT, 139, WIDTH, COLOR, Graphics::ANCHOR_RIGHT);
    DrawTextIn(g, *Filled("<co=0,50,255><0></co> で発見", area->name_), LEFT, 154, WIDTH, COLOR,
               Graphics::ANCHOR_RIGHT);
}

void DrawList(SubForm& form, Graphics& g) {
    DrawSheet(*form.apdat_, g);
    for (int column = 0; column < COLUMNS; column++) {
        for (int row = 0; row < ROWS; row++) DrawCell(form, g, column, row);
    }
    // Drawn after all the cells, so that no neighbouring cell paints over the finger.
    const Rect cursor = CellAt(form.selectX_, form.selectY_);
    DrawCommon(g, cursor.X + cursor.Width + 5, cursor.Y + 7, RESCOM_SEB_FINGER_L);
    form.apdat_->DrawBox(g, 9, 135, 204, 35);
    if (const Ptr<Enemy> kind = FindKnown(form, EntryAt(form, form.selectX_, form.selectY_)))
        DrawHabitat(form, g, *kind);
}

void DrawPortrait(SubForm& form, Graphics& g, Enemy& kind) {
    constexpr Rect FRAME(17, 44, 76, 55);
    constexpr int MEADOW_X = FRAME.X - 1, MEADOW_Y = FRAME.Y - 23;
    g.SetClip(FRAME.X, FRAME.Y, FRAME.Width, FRAME.Height);
    // Back layer, monster, front layer: the order puts the monster inside the meadow rather than
    // on top of it. The clip cuts all three to the frame.
    form.resEvent_->DrawSeb(g, MEADOW_X, MEADOW_Y, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    DrawWalking(form, g, kind, FRAME.X + FRAME.Width / 2, 89);
    form.resEvent_->DrawSeb(g, MEADOW_X, MEADOW_Y, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_FRONT);
    g.ClearClip();
    g.DrawRect(FRAME.X, FRAME.Y, FRAME.Width - 1, FRAME.Height - 1, Rgb(0xB57E22));
}

// Only taming a kind tells what it can do.
void DrawRank(Graphics& g, const Enemy& kind, int rankKind, int x, int y) {
    SubForm::DrawParamLv(g, x, y, kind.isCapture_ == YES ? kind.GetParamRank(rankKind) : 0);
}

void DrawLastFind(Graphics& g, const Enemy& kind) {
    constexpr int LABEL_X = 100, LABEL_WIDTH = 52, VALUE_X = 156;
    DrawTextIn(g, "基準Lv", LABEL_X, 48, LABEL_WIDTH, LABEL_COLOR);
    DrawNumber(g, RESCOM_SEB_NUM_BLUE, kind.lastFindLv_, VALUE_X, 49);
    DrawTextIn(g, "発見ﾗﾝｸ", LABEL_X, 66, LABEL_WIDTH, LABEL_COLOR);
    // The level counts from 0, so level 0 lights one star and level 2 lights three.
    for (int i = 0; i < Enemy::RACIAL_MAX_LV; i++) {
        DrawCommon(g, 160 + 10 * i, 72, RESCOM_SEB_STAR,
                   i <= kind.lastFindRacialLv_ ? FRAME_STAR_LIT : FRAME_STAR_UNLIT);
    }
    DrawTextIn(g, "特徴", LABEL_X, 84, LABEL_WIDTH, LABEL_COLOR);
    if (kind.isCapture_ == YES) {
        kind.DrawFeature(g, VALUE_X, 84, COLOR_FONT_BROWN, 42);
    } else {
        DrawTextIn(g, "不明", VALUE_X, 84, 52, COLOR_FONT_BROWN);
    }
}

void DrawDetails(SubForm& form, Graphics& g, Enemy& kind) {
    // From Enemy::PARAM_RANK_HP on.
    static constexpr std::array NAMES = {Enemy::NAME_HP,  Enemy::NAME_MP,  Enemy::NAME_ATK,
                                         Enemy::NAME_DEF, Enemy::NAME_SPD, Enemy::NAME_WORK};
    DrawListBox(g);
    DrawCentered(g, kind.name_, 55, 26, 92, AppData::COLOR_FONT_GRAY);
    DrawTextIn(g, "EXP", 112, 26, 26, LABEL_COLOR);
    DrawRank(g, kind, Enemy::PARAM_RANK_EXP, 140, 25);
    DrawPortrait(form, g, kind);
    DrawLastFind(g, kind);
    for (int i = 0; i < std::ssize(NAMES); i++) {
        // Two columns filled row by row: i = 5 lands at x 118, y 133. The same i is added to
        // PARAM_RANK_HP, so NAMES must keep the order of those ranks.
        const int x = 19 + 99 * (i % 2), y = 103 + 15 * (i / 2);
        DrawTextIn(g, Enemy::GetParamVeryShortName(NAMES[i]), x, y, 20, LABEL_COLOR);
        DrawRank(g, kind, Enemy::PARAM_RANK_HP + i, x + 22, y);
    }
    DrawListFooter(g, kind.explain_, AppData::COLOR_FONT_BLACK);
}

const SubScreen PICTURE_BOOK({SubForm::TYPE_PICTURE_BOOK}, &SubForm::InitBackdrop, &SubForm::ProPictureBook,
                             &SubForm::DrawPictureBook);

}  // namespace

bool SubForm::ProPictureBook() {
    SetSoftlabel();
    if (processStep_ == PICTURE_BOOK_LIST) return ProList(*this);
    ProDetails(*this);
    return true;
}

void SubForm::DrawPictureBook(Graphics& g) {
    const bool lists = processStep_ == PICTURE_BOOK_LIST;
    // The counter in the title follows the step: page out of pages for the grid, kind out of kinds
    // for the details. Both positions are passed counting from 0.
    DrawWindow(g, LIST_WINDOW_WIDTH, LIST_WINDOW_HEIGHT, WINDOW_OFFSET_Y, "ケモノ図鑑",
               lists ? page_ : ShownKind(*this), lists ? CountPages(*this) : CountKinds(*this), true);
    lists ? DrawList(*this, g) : DrawDetails(*this, g, apdat_->enemyList_[ShownKind(*this)]);
}

}  // namespace sorel::game

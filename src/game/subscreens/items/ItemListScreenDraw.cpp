/*
 * Draws the item list from the form's rows, selection, scroll position and step. DrawItemList lays
 * down window, tabs and box, then draws the visible rows, each as a tool or as something kept in
 * stock. Touch areas of the list are added only in the main step; in the others the step window
 * comes last, on top. Drawing also records which rows were seen, which the list's leaving code
 * relies on.
 */
#include "game/subscreens/items/ItemList.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game {

using namespace item_list;

namespace {

// Indexed by tab number, so the order has to match the ITEM_TAB values.
const TabNames TAB_NAMES = {"すべて", "そうび", "消耗品", "ｻﾊﾞｲﾊﾞﾙ"};
constexpr int NAME_X = 41;

constexpr int NameColor(bool atHand) { return atHand ? AppData::COLOR_FONT_BLACK : AppData::COLOR_FONT_GRAY; }

void DrawTool(Graphics& g, const Survival& tool, int y) {
    const bool whole = tool.break_ == NO;
    // The name gives up room only when a level follows: 41 + 80 ends just before the level at 122.
    DrawTextIn(g, tool.name_, NAME_X, y + 2, tool.IsLvup() ? 80 : 108, NameColor(whole));
    // lv_ counts from 0, so a tool with lv_ 0 is shown as Lv 1.
    if (tool.IsLvup()) DrawTextIn(g, fmt::format("Lv {}", tool.lv_ + 1), 122, y + 2, 29, AppData::COLOR_FONT_GRAY);
    if (tool.IsNotLife()) return;
    if (whole) {
        AppData::GetInstance().DrawMater(g, RESCOM_SEB_DEVELOP_GAUGE, 170, y + 4, tool.GetLifeRatio());
    } else {
        DrawTextIn(g, "修理中", 164, y + 2, 40, AppData::COLOR_FONT_GRAY);
    }
}

void DrawStock(Graphics& g, const Ware& row, int y) {
    DrawTextIn(g, row.Name(), NAME_X, y + 2, row.equip ? 84 : 108, NameColor(row.Stock() > 0));
    if (row.equip) AppData::GetInstance().DrawNumStar(g, row.equip->GetSlotNum(), 134, y + 8);
    DrawNumber(g, RESCOM_SEB_NUM_BLUE, row.Stock(), 183, y + 3, Graphics::ANCHOR_CENTER);
}

void DrawRow(SubForm& form, Graphics& g, int index, int y) {
    const Ware& row = RowsOf(form)[index];
    const Rect bar(17, y, 189, LIST_ROW_HEIGHT);
    const bool choosing = form.processStep_ == MAIN_SELECT;
    if (index == form.select_) {
        DrawSelectionBar(g, bar);
        if (choosing && form.IsTopForm()) DrawCommon(g, 213, y + 7, RESCOM_SEB_FINGER_L);
    }
    if (choosing) AddListRowTouch(g, bar, index, index == form.scrollValue_, !row.tool || row.tool->IsLvup());
    // Only rows that are really drawn get here, so rows never scrolled into view keep their new
    // mark.
    row.MarkSeen();
    row.DrawIcon(g, 20, y);
    row.tool ? DrawTool(g, *row.tool, y) : DrawStock(g, row, y);
    if (row.IsNew()) DrawCommon(g, 4, y + 4, RESCOM_SEB_NEW);
}

void DrawEmptyTab(Graphics& g, int tab) {
    const Ref<const std::string> text =
        tab == SubForm::ITEM_TAB_ALL ? Filled("なにもありません") : Filled("<0>はありません", TAB_NAMES.at(tab));
    DrawCentered(g, *text, LIST_CENTER_X, 50, 196, AppData::COLOR_FONT_GRAY);
}

}  // namespace

void SubForm::DrawItemList(Graphics& g) {
    const bool choosing = processStep_ == MAIN_SELECT;
    const int rows = ary1_.Size();
    DrawListWindow(g, "どうぐ一覧");
    // A touch kind of 0 switches the tabs off while a step window is open. The arrows swing by 0
    // to 2 pixels, changing every 12 frames: frame 30 gives 2, frame 36 gives 0 again.
    DrawListTabs(g, TAB_NAMES, TabOf(*this), choosing ? GameView::VALUE_ITEM_TAB : 0, frame_ / 12 % 3);
    DrawListBox(g);
    if (choosing) AddListScrollBar(g, rows);
    // Leaves before Chosen, which needs at least one row.
    if (rows == 0) return DrawEmptyTab(g, TabOf(*this));

    ForEachVisibleRow(*this, rows, [&](int index, int y) { DrawRow(*this, g, index, y); });
    DrawListDivider(g, 151);
    if (select_ < rows) DrawListFooter(g, Chosen(*this).explain);
    // Has to come last, because it dims the list and moves the origin to the small window's
    // corner.
    if (!choosing) DrawStepWindow(*this, g);
}

}  // namespace sorel::game

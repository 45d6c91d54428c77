#pragma once

#include <array>
#include <string>

#include "game/screens/shell/GameView.h"
#include "game/subscreens/ScreenParts.h"

// What the lists of items and the shops have in common: a window of one size, four tabs, and a box of six rows.
namespace sorel::game {

constexpr int LIST_WINDOW_WIDTH = 223, LIST_WINDOW_HEIGHT = 174, LIST_CENTER_X = 111;
constexpr int LIST_ROWS = 6, LIST_ROW_PITCH = 17, LIST_ROW_HEIGHT = 15;
constexpr int LIST_FOOTER_Y = 155;
constexpr int LIST_TABS = 4;
using TabNames = std::array<std::string, LIST_TABS>;

void DrawListWindow(Graphics& g, const std::string& title);  // the origin is its corner afterwards
void DrawListBox(Graphics& g);
void AddListScrollBar(Graphics& g, int rows, int visibleRows = LIST_ROWS);
void DrawListDivider(Graphics& g, int x);
void DrawListFooter(Graphics& g, std::string_view text, int color = AppData::COLOR_FONT_BLUE);

// touchKind is GameView::VALUE_ITEM_TAB or VALUE_SHOP_TAB; with 0 the tabs can't be touched.
void AddListTabTouches(Graphics& g, int touchKind);
void DrawListTabs(Graphics& g, const TabNames& names, int shown, int touchKind, int arrowSwing);

// The first tap marks the row, the second decides, if the row leads anywhere. The topmost one leaves room for the tabs.
void AddListRowTouch(Graphics& g, const Rect& bar, int index, bool topmost, bool leadsOn = true);
void DrawSelectionBar(Graphics& g, const Rect& bar);

// Calls draw(index, top) for the visible rows of a list.
template <class DrawRow>
void ForEachVisibleRow(const SubForm& form, int rows, DrawRow draw) {
    for (int k = 0; k < LIST_ROWS && form.scrollValue_ + k < rows; k++) {
        draw(form.scrollValue_ + k, 45 + LIST_ROW_PITCH * k);
    }
}

// Dims the list and opens a small window in the middle of the view; the origin is its corner afterwards.
void DrawWindowOverList(Graphics& g, int width, int height);

constexpr int PriceDigits(bool affordable) { return affordable ? RESCOM_SEB_NUM_BLUE : RESCOM_SEB_NUM_RED; }
constexpr int PriceColor(bool affordable) { return affordable ? AppData::COLOR_FONT_BLACK : Graphics::RED; }
void DrawPurseIcon(Graphics& g, int purse, int x, int y);

}  // namespace sorel::game

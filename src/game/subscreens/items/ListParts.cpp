/*
 * Draws the frame, tabs, box, bars and small windows shared by the lists, and adds their touch
 * areas. Coordinates count from the corner of the list window, so DrawListWindow has to come
 * first; DrawWindowOverList moves the origin again, after which only the small window's own
 * content should follow. The functions keep no state: selection, tab and swing come from the
 * caller.
 */
#include "game/subscreens/items/ListParts.h"

#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

// Holds the six rows: they start at 45, 17 apart, so the last one runs from 130 to 145, inside the
// box's end at 150.
constexpr Rect BOX(9, 41, 204, 109);
constexpr int TAB_PITCH = 53, TABS_TOP = 22;

int TabLeft(int tab) { return 6 + TAB_PITCH * tab; }

}  // namespace

void DrawListWindow(Graphics& g, const std::string& title) {
    AppData::GetInstance().DrawWindow(g, LIST_WINDOW_WIDTH, LIST_WINDOW_HEIGHT, SubForm::WINDOW_OFFSET_Y, title, true);
}

void DrawListBox(Graphics& g) { AppData::GetInstance().DrawBox(g, BOX.X, BOX.Y, BOX.Width, BOX.Height); }

void AddListScrollBar(Graphics& g, int rows, int visibleRows) {
    SubForm::DrawScroll(g, 215, BOX.Y, BOX.Height, rows, visibleRows);
}

void DrawListDivider(Graphics& g, int x) { g.FillRect(x, BOX.Y + 1, 2, BOX.Height - 2, Rgb(0xDEDEDE)); }

void DrawListFooter(Graphics& g, std::string_view text, int color) {
    DrawCentered(g, text, LIST_CENTER_X, LIST_FOOTER_Y, 213, color);
}

void AddListTabTouches(Graphics& g, int touchKind) {
    constexpr int FAR = 40;
    for (int tab = 0; tab < LIST_TABS; tab++) {
        GameView::AddTouch(g, GameView::ID_KEYCLICK, TabLeft(tab), TABS_TOP,
                           AppData::GetInstance().resCom_->seb[RESCOM_SEB_BUILD_UI], FRAME_TAB_IDLE,
                           SubForm::Tv(touchKind, tab),
                           TouchOption::Create()->Margin(tab == 0 ? FAR : 0, tab == LIST_TABS - 1 ? FAR : 0, FAR, 0));
    }
}

void DrawListTabs(Graphics& g, const TabNames& names, int shown, int touchKind, int arrowSwing) {
    constexpr int ARROW_Y = 31;
    g.FillRect(5, 21, 213, 19, Rgb(0xACA46E));
    for (int tab = 0; tab < LIST_TABS; tab++) {
        const int left = TabLeft(tab);
        DrawCommon(g, left, TABS_TOP, RESCOM_SEB_BUILD_UI, tab == shown ? FRAME_TAB_SHOWN : FRAME_TAB_IDLE);
        DrawSmallTextIn(g, names[tab], left + 1, TABS_TOP + 4, 50, tab == shown ? Rgb(0x615C37) : Rgb(0xDDC621),
                        Graphics::ANCHOR_CENTER);
    }
    if (touchKind != 0) AddListTabTouches(g, touchKind);
    // The arrows frame the shown tab and swing away from it: for tab 1, which starts at 59, they
    // stand at 61 and 115 without swing.
    DrawCommon(g, 8 + TAB_PITCH * shown - arrowSwing, ARROW_Y, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_LEFT);
    DrawCommon(g, 62 + TAB_PITCH * shown + arrowSwing, ARROW_Y, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
}

void AddListRowTouch(Graphics& g, const Rect& bar, int index, bool topmost, bool leadsOn) {
    const int flag = leadsOn ? TouchOption::FLAG_MARKER : 0;
    GameView::AddTouch(g, GameView::ID_SLIST, bar.X, bar.Y, bar.Width, bar.Height,
                       SubForm::Tv(GameView::VALUE_SELECT, index),
                       TouchOption::Create(flag)->Margin(80, -10, topmost ? -5 : 3, 3));
}

void DrawSelectionBar(Graphics& g, const Rect& bar) {
    g.FillRect(bar.X, bar.Y, bar.Width, bar.Height, AppData::COLOR_COMMAND_BG);
}

void DrawWindowOverList(Graphics& g, int width, int height) {
    // Dimmed before the origin moves, because the dark area is measured from the list window's
    // corner.
    Lib::FillAlpha(g, Graphics::BLACK, 0, 0, LIST_WINDOW_WIDTH, LIST_WINDOW_HEIGHT);
    g.SetOrigin((SubForm::SCREEN_WIDTH - width) / 2, SubForm::WINDOW_OFFSET_Y + (SubForm::SCREEN_HEIGHT - height) / 2);
    AppData::GetInstance().DrawMiniWindow(g, 0, 0, width, height);
}

// The purse number doubles as the frame number of the icon.
void DrawPurseIcon(Graphics& g, int purse, int x, int y) { DrawCommon(g, x, y, RESCOM_SEB_RESEARCH_POINT_ICON, purse); }

}  // namespace sorel::game

/*
 * Draws selectable labels, highlighted rows, arrows and scroll bars for sub-screens and pairs them
 * with touch areas. The DrawCommand overloads end in an AppData drawing call, whose returned
 * rectangle goes on to AddTouch, so a tap lands where the label was laid out. The DrawSelect
 * overloads all forward to DrawCommand. DrawScroll hands a touch component to GameView, while
 * DrawScrollTable and DrawHorizontalScroll draw from scrollValue_.
 */
#include "game/ids/ResCom.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// Margins for the overloads that take no margin of their own: DrawCommand passes 4, DrawSelect
// passes 1. The fixed-width overloads use neither.
constexpr int COMMAND_MARGIN = 4;
constexpr int SELECT_MARGIN = 1;
constexpr int SCROLL_BAR_WIDTH = 3;

}  // namespace

Rect SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, bool active, bool cursor,
                          const TouchCommand& touch) {
    return DrawCommand(g, str, x, y, 0, active, COMMAND_MARGIN, cursor, touch);
}

Rect SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, bool cursor,
                          const TouchCommand& touch) {
    return DrawCommand(g, str, x, y, anchor, active, COMMAND_MARGIN, cursor, touch);
}

Rect SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin,
                          bool cursor, const TouchCommand& touch, int addTouchRange) {
    const auto [left, top, w, h] =
        apdat_->DrawCommand(g, str, x, y, anchor, active, margin, cursor, this, loopCounter_);
    // The touch area grows on all four sides, so the size gains twice the range: with 3, a 40 by
    // 12 label is touchable over 46 by 18, starting 3 further left and up. The drawing is not
    // affected.
    return AddTouch(g, left - addTouchRange, top - addTouchRange, w + 2 * addTouchRange, h + 2 * addTouchRange, touch);
}

Rect SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin,
                          bool cursor, int color, const TouchCommand& touch) {
    const auto [left, top, w, h] =
        apdat_->DrawCommand(g, str, x, y, anchor, active, margin, cursor, this, loopCounter_, color);
    return AddTouch(g, left, top, w, h, touch);
}

// Takes as many arguments as the margin overload without its touch range, so the types decide: an
// int sixth and a bool seventh argument select this one, a bool sixth and an int seventh the
// other. The cursor flag has no effect here.
Rect SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active,
                          bool /*cursor*/, const TouchCommand& touch) {
    const auto [left, top, width, h] = AppData::DrawCommandInBox(g, str, x, y, w, anchor, active);
    return AddTouch(g, left, top, width, h, touch);
}

Rect SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, bool active, bool cursor,
                         const TouchCommand& touch) {
    return DrawCommand(g, str, x, y, 0, active, SELECT_MARGIN, cursor, touch);
}

Rect SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, bool cursor,
                         const TouchCommand& touch) {
    return DrawCommand(g, str, x, y, anchor, active, SELECT_MARGIN, cursor, touch);
}

Rect SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin,
                         bool cursor, const TouchCommand& touch) {
    return DrawCommand(g, str, x, y, anchor, active, margin, cursor, touch);
}

Rect SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active, int margin,
                         bool cursor, int color, const TouchCommand& touch) {
    return DrawCommand(g, str, x, y, anchor, active, margin, cursor, color, touch);
}

Rect SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int w, int anchor, bool active, bool cursor,
                         const TouchCommand& touch) {
    return DrawCommand(g, str, x, y, w, anchor, active, cursor, touch);
}

void SubForm::FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, bool finger,
                              const TouchCommand& touch) {
    // The touch area is registered before the focus test, so rows without focus can be tapped too.
    // Only the part inside the clip is registered; a row scrolled wholly out of view gets no touch
    // area.
    if (const std::optional<Rect> visible = Lib::ClipArea(g, x, y, w, h)) AddTouch(g, *visible, touch);
    if (!focus) return;
    FillRect(g, x, y, w, h, AppData::COLOR_COMMAND_BG);
    // The finger goes 3 pixels right of the area at half its height: y 20 and h 15 give 27.
    if (finger) AppData::GetInstance().resCom_->DrawSeb(g, x + w + 3, y + h / 2, RESCOM_SEB_FINGER_L);
}

void SubForm::FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, const TouchCommand& touch) {
    FillCommandArea(g, focus, x, y, w, h, true, touch);
}

void SubForm::DrawLRArrow(Graphics& g, int x, int y, int w, bool addTouch) {
    // Steps through 0, 1 and 2, changing every 12 counts of draw_, and both arrows move outward by
    // it. At draw_ 30 the swing is 2, and at 36 it is back to 0.
    const int swing = draw_ / 12 % 3;
    const int left = x - swing;
    const int right = x + w + swing;
    ResourceManager& res = *apdat_->resCom_;
    if (addTouch) {
        const Ref<Seb>& arrow = res.seb[RESCOM_SEB_SCROLL_ARROW];
        // Both arrows share ID_ARROW, so only the key ID tells a left tap from a right one.
        GameView::AddTouch(g, GameView::ID_ARROW, left, y, arrow, FRAME_ARROW_LEFT, Canvas::KEYID_LEFT);
        GameView::AddTouch(g, GameView::ID_ARROW, right - 2, y, arrow, FRAME_ARROW_RIGHT, Canvas::KEYID_RIGHT);
    } else {
        res.DrawSeb(g, left, y, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_LEFT);
        res.DrawSeb(g, right, y, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
    }
}

void SubForm::DrawScroll(Graphics& g, int x, int y, int height, int num, int showMax) {
    // The flag is set when all entries fit: 8 entries with 8 shown set it, 9 do not.
    const int flag = num <= showMax ? TouchOption::FLAG_SCROLL_BAR_ADD_MARGIN : 0;
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR, x, y, SCROLL_BAR_WIDTH, height, GameView::VALUE_SCROLL,
                       TouchOption::Create({num, showMax, GameView::VALUE_SELECT}, flag));
}

void SubForm::DrawScrollTable(Graphics& g, const WindowRect& wnd, int num, int showMax, int expand) {
    // The bar stands 2 pixels right of the box and stays 1 pixel short of it at either end: top 40
    // and height 100 give a bar from 41, 98 tall, before expand. The last index is passed, not the
    // count, so 10 entries give 9.
    apdat_->DrawVerticalScroll(g, wnd[WNDRET_BOX_RIGHT] + 2, wnd[WNDRET_BOX_TOP] + 1, SCROLL_BAR_WIDTH,
                               wnd[WNDRET_BOX_HEIGHT] - 2 + expand, scrollValue_, num - 1, showMax);
}

void SubForm::DrawHorizontalScroll(Graphics& g, const WindowRect& wnd, int y, int num, int showMax) {
    // Keeps 3 pixels free at both ends, so a box 120 wide gets a bar of 114.
    AppData::DrawHorizontallScroll(g, wnd[WNDRET_BOX_LEFT] + 3, y, wnd[WNDRET_BOX_WIDTH] - 6, SCROLL_BAR_WIDTH,
                                   scrollValue_, num - 1, showMax);
}

}  // namespace sorel::game

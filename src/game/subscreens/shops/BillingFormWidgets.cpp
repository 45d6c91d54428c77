/*
 * Draws the lines, nested frames, bands and buttons of which BillingForm's screens are built. The
 * frame helpers work from the outside in: one draws its outline and passes a smaller area on to a
 * simpler one. Most DrawCommand overloads just fill in an argument and call the next, down to the
 * one with a colour, which lets AppData draw and makes the returned rectangle a touch area. The
 * overload with a width takes a separate path through AppData's boxed drawing.
 */
#include "game/screens/shell/GameView.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/shops/BillingForm.h"

namespace sorel::game {

void BillingForm::DrawLine(Graphics& g, int x1, int y1, int x2, int y2, int c) { g.DrawLine(x1, y1, x2, y2, 1, c); }

void BillingForm::DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int c) {
    // Strokes start 3 apart: from 0 to 9 they begin at 0, 3 and 6. Only x advances, so the pattern
    // is meant for horizontal lines, and no stroke passes x2.
    for (int x = x1; x < x2; x += 3) DrawLine(g, x, y1, x + 1, y2, c);
}

void BillingForm::DrawRect2(Graphics& g, int x, int y, int w, int h, int c1, int c2) {
    SubForm::DrawRect(g, x, y, w, h, c1);
    SubForm::DrawRect(g, x + 1, y + 1, w - 2, h - 2, c2);
}

void BillingForm::DrawRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3) {
    DrawRect2(g, x, y, w, h, c1, c2);
    SubForm::DrawRect(g, x + 2, y + 2, w - 4, h - 4, c3);
}

// The outline call takes one less than the size, the inside two less and starts one further in. A
// width of 10 at x 0 gives the outline 9 and leaves 8 from x 1.
void BillingForm::FillRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3) {
    SubForm::DrawRect(g, x, y, w - 1, h - 1, c1);
    SubForm::FillRect2(g, x + 1, y + 1, w - 2, h - 2, c2, c3);
}

void BillingForm::FillRect4(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3, int c4) {
    SubForm::DrawRect(g, x, y, w - 1, h - 1, c1);
    FillRect3(g, x + 1, y + 1, w - 2, h - 2, c2, c3, c4);
}

// A framed box with a shadow along the inner right and bottom edges. For x 0 and w 10 the shadow
// is in column 8, and the fill takes columns 1 to 7, so that it does not paint over the shadow
// although it is drawn last.
void BillingForm::FillRectShadow(Graphics& g, int x, int y, int w, int h, int line, int shadow, int fill) {
    const int right = x + w - 2, bottom = y + h - 2;
    SubForm::DrawRect(g, x, y, w - 1, h - 1, line);
    DrawLine(g, x + 1, bottom, right, bottom, shadow);
    DrawLine(g, right, y + 1, right, bottom, shadow);
    SubForm::FillRect(g, x + 1, y + 1, w - 3, h - 3, fill);
}

// A band with an edge above and below but none at the sides. With y 0 and h 10 the edges are rows
// 0 and 9 and the fill is rows 1 to 8; h must be at least 3 for any fill to remain.
void BillingForm::DrawObi(Graphics& g, int x, int y, int w, int h, int edge, int fill) {
    for (const int row : {y, y + h - 1}) SubForm::FillRect(g, x, row, w, 1, edge);
    SubForm::FillRect(g, x, y + 1, w, h - 2, fill);
}

void BillingForm::DrawMiniBox(Graphics& g, int x, int y, int w) {
    FillRect3(g, x, y, w, 18, Rgb(0x4258B8), Rgb(0x7984B5), Rgb(0xDEE4FF));
}

void BillingForm::DrawCoinBox(Graphics& g, int x, int y, int w, int h, int c1, int c2) {
    FillRect3(g, x, y, w, h, c1, c2, Rgb(0xFDB5FF));
}

void BillingForm::DrawButton(Graphics& g, const std::string& text, int x, int y, int index, int anchor) {
    constexpr int WIDTH = 85, HEIGHT = 25;
    // A right-anchored x names the right edge. It is turned into the left edge before anything is
    // drawn, so the picture, the text and the touch area agree: 200 becomes 115.
    if (Check(anchor, Graphics::ANCHOR_RIGHT)) x -= WIDTH;
    DrawCommon(g, x, y, RESCOM_SEB_BUTTON);
    g.DrawString(text, x + WIDTH / 2, y + HEIGHT / 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, WIDTH, HEIGHT, Tv(GameView::VALUE_SELECT, index));
}

Rect BillingForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, bool active, bool cursor) {
    return DrawCommand(g, text, x, y, 0, active, cursor);
}

Rect BillingForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active,
                              bool cursor) {
    // The overloads are told apart by the order of int and bool arguments, which convert into each
    // other silently. A swapped margin, anchor or flag can therefore pick another overload without
    // an error.
    return DrawCommand(g, text, x, y, anchor, active, 1, cursor);
}

Rect BillingForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, bool cursor,
                              const TouchCommand& touch) {
    // A caller that brings its own touch gets a margin of 4, where the shorter overload above uses
    // 1.
    return DrawCommand(g, text, x, y, anchor, active, 4, cursor, touch);
}

Rect BillingForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, int margin,
                              bool cursor, const TouchCommand& touch) {
    return DrawCommand(g, text, x, y, anchor, active, margin, cursor, AppData::COLOR_COMMAND_TEXT, touch);
}

Rect BillingForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, int margin,
                              bool cursor, int color, const TouchCommand& touch) {
    // The touch area uses the rectangle that AppData reports, not x and y, because the anchor,
    // margin and text also decide where the command ends up.
    const auto [left, top, w, h] =
        apdat_->DrawCommand(g, text, x, y, anchor, active, margin, cursor, this, loopCounter_, color);
    return SubForm::AddTouch(g, left, top, w, h, touch);
}

Rect BillingForm::DrawCommand(Graphics& g, const std::string& text, int x, int y, int w, int anchor, bool active,
                              bool /*cursor*/, const TouchCommand& touch) {
    const auto [left, top, width, h] = AppData::DrawCommandInBox(g, text, x, y, w, anchor, active);
    return SubForm::AddTouch(g, left, top, width, h, touch);
}

}  // namespace sorel::game

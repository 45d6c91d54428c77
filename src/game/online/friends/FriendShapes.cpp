/*
 * Draws the windows, borders, bands and picture numbers shared by the friend and match screens.
 * The larger shapes are built from the smaller: each outer layer is drawn first, then the next
 * helper gets a rectangle 1 pixel further in on every side. The line helpers leave their colour
 * set in the Graphics, so callers must set their own before drawing with the current colour.
 */
#include "game/online/friends/FriendShapes.h"

#include "game/online/friends/FriendForm.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"
#include "text/language/FilledText.h"

namespace sorel::game {

// DrawWindow is called from origin 0, 0 and moves the origin itself, and its rectangle counts from
// where it leaves it. The difference of the two origins converts that back: with the caller's
// origin at 40, a new one at 53 and a box left of 8, x is 13 and left is 21, and both 40 + 21 and
// 53 + 8 are 61. The width is a length and needs no shift.
BoxedWindow DrawWindowInPlace(MyFormBase& form, Graphics& g, const WindowSize& size, std::string_view title, int flag,
                              int page, int pageMax) {
    using Form = MyFormBase;
    const int originX = g.GetOriginX(), originY = g.GetOriginY();
    g.SetOrigin(0, 0);
    const Form::WindowRect r = form.DrawWindow(g, size.width, size.height, *Filled(title), size.side, size.top,
                                               size.bottom, flag, page, pageMax);
    const int x = g.GetOriginX() - originX, y = g.GetOriginY() - originY;
    g.SetOrigin(originX, originY);
    return {.left = x + r[Form::WNDRET_BOX_LEFT],
            .top = y + r[Form::WNDRET_BOX_TOP],
            .right = x + r[Form::WNDRET_BOX_RIGHT],
            .bottom = y + r[Form::WNDRET_BOX_BOTTOM],
            .width = r[Form::WNDRET_BOX_WIDTH],
            .cornerX = x + r[Form::WNDRET_RIGHT],
            .cornerY = y + r[Form::WNDRET_BOTTOM]};
}

void DrawLine(Graphics& g, int x1, int y1, int x2, int y2, int color) {
    g.SetColor(color);
    g.DrawLine(x1, y1, x2, y2);
}

// Steps along x only, so x1 must be less than x2 or nothing is drawn. From 10 to 20 the strokes
// begin at 10, 13, 16 and 19.
void DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int color) {
    for (int x = x1; x < x2; x += 3) DrawLine(g, x, y1, x + 1, y2, color);
}

void DrawRect2(Graphics& g, int x, int y, int w, int h, int c1, int c2) {
    SubForm::DrawRect(g, x, y, w, h, c1);
    SubForm::DrawRect(g, x + 1, y + 1, w - 2, h - 2, c2);
}

void DrawRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3) {
    DrawRect2(g, x, y, w, h, c1, c2);
    SubForm::DrawRect(g, x + 2, y + 2, w - 4, h - 4, c3);
}

// An outline of width n reaches the column x + n, hence the w - 1: the border ends at x + w - 1
// and the whole shape covers exactly w by h. DrawRect2 passes w unchanged, so it reaches one pixel
// further.
void FillRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3) {
    SubForm::DrawRect(g, x, y, w - 1, h - 1, c1);
    SubForm::FillRect2(g, x + 1, y + 1, w - 2, h - 2, c2, c3);
}

void FillRect4(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3, int c4) {
    SubForm::DrawRect(g, x, y, w - 1, h - 1, c1);
    FillRect3(g, x + 1, y + 1, w - 2, h - 2, c2, c3, c4);
}

// The shadow runs just inside the edge, at the right and at the bottom. With x 0 and w 10 the edge
// takes columns 0 and 9, the shadow 8 and the fill 1 to 7.
void FillRectShadow(Graphics& g, int x, int y, int w, int h, int edge, int shadow, int fill) {
    const int right = x + w - 2, bottom = y + h - 2;
    SubForm::DrawRect(g, x, y, w - 1, h - 1, edge);
    DrawLine(g, x + 1, bottom, right, bottom, shadow);
    DrawLine(g, right, y + 1, right, bottom, shadow);
    SubForm::FillRect(g, x + 1, y + 1, w - 3, h - 3, fill);
}

void DrawObi(Graphics& g, int x, int y, int w, int h, int c1, int c2) {
    SubForm::FillRect(g, x, y, w, 1, c1);
    SubForm::FillRect(g, x, y + h - 1, w, 1, c1);
    // A height of 1 or 2 is used up by the edges, leaving no room for a middle.
    if (h > 2) SubForm::FillRect(g, x, y + 1, w, h - 2, c2);
}

// Two edges of 5 rows enclose a DrawObi. The offer's first visible height, 13, leaves 3 rows for
// it; the full 66 leave 56.
void DrawBonusObi(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3) {
    constexpr int EDGE = 5;
    if (h <= EDGE) return;
    SubForm::FillRect(g, x, y, w, EDGE, c1);
    SubForm::FillRect(g, x, y + h - EDGE, w, EDGE, c1);
    if (h > EDGE + 1) DrawObi(g, x, y + EDGE, w, h - 2 * EDGE, c2, c3);
}

// Takes frames 0 to 9 of the sprite as the digits and the size of frame 0 as the cell for every
// character, a minus included. The padding stands only between cells, so it is taken off once at
// the end: three digits 8 wide with padding 2 span 3 * 10 - 2 = 28.
void DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding, int anchor) {
    constexpr int FRAME_MINUS = '-';
    ResourceManager& pictures = *FriendForm::resFriend_;
    const Sprite cell = pictures.seb[seb]->GetSprite(0, 0);
    const int pitch = padding + cell.W();
    const std::string digits = std::to_string(value);
    auto [left, top] = Lib::GetAnchorPos(x, y, pitch * static_cast<int>(digits.size()) - padding, cell.H(), anchor);
    for (const char digit : digits) {
        // Only a sprite with more than 45 frames, the code of '-', can have a picture for the
        // minus. For others it is drawn as text, first in white one pixel down and right, then in
        // black on top.
        if (digit != '-') {
            pictures.DrawSeb(g, left, top, seb, digit - '0');
        } else if (pictures.seb[seb]->GetMaxFrame() > FRAME_MINUS) {
            pictures.DrawSeb(g, left, top, seb, FRAME_MINUS);
        } else {
            g.DrawString("-", left + 1, top + 1, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
            g.DrawString("-", left, top, Graphics::ANCHOR_DEFAULT, Graphics::BLACK);
        }
        left += pitch;
    }
}

}  // namespace sorel::game

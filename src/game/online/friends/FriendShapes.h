#pragma once

#include <string_view>

#include "game/screens/shell/MyFormBase.h"
#include "graphics/Graphics.h"

// What the friend and match screens are drawn of. Colours go from the outside in. Single outlines and fills, FillRect2
// and the banded gradient are SubForm's.
namespace sorel::game {

// The edges of the box in a window, and the window's lower right corner.
struct BoxedWindow {
    int left, top, right, bottom, width;
    int cornerX, cornerY;
};
struct WindowSize {
    int width, height, side, top, bottom;
};
// As MyFormBase::DrawWindow, but the origin stays, and the result counts from it.
BoxedWindow DrawWindowInPlace(MyFormBase& form, Graphics& g, const WindowSize& size, std::string_view title,
                              int flag = MyFormBase::WNDFLAG_BOX, int page = 0, int pageMax = -1);

void DrawLine(Graphics& g, int x1, int y1, int x2, int y2, int color);
void DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int color);
void DrawRect2(Graphics& g, int x, int y, int w, int h, int c1, int c2);
void DrawRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3);
void FillRect3(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3);
void FillRect4(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3, int c4);
void FillRectShadow(Graphics& g, int x, int y, int w, int h, int edge, int shadow, int fill);
void DrawObi(Graphics& g, int x, int y, int w, int h, int c1, int c2);  // a band, edged above and below
void DrawBonusObi(Graphics& g, int x, int y, int w, int h, int c1, int c2, int c3);

// A number in the digits of a sprite of FriendForm::resFriend_.
void DrawNumImage(Graphics& g, int seb, int64_t value, int x, int y, int padding = 0,
                  int anchor = Graphics::ANCHOR_LEFT);

}  // namespace sorel::game

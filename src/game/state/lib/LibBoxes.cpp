/*
 * Sets colours, blending and origins on a Graphics, paints boxes, lines and patterns with them,
 * and works out clipped areas and anchored positions. The drawing state lives in the Graphics and
 * outlasts a call: the fills leave their last colour set, and a mode from SetAlpha holds until
 * ClearAlpha or another mode replaces it. The patterns set a clip of their own and must pop it
 * before they return.
 */
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

int Channel(int value) { return std::clamp(value, 0, 255); }

// Rounds up, so that a cut cell counts too: 11 pixels in cells of 5 make 3. The result is at least
// 1, and a cell below 1 never reaches the division.
int CountCells(int length, int cell) { return length < 1 || cell < 1 ? 1 : (length + cell - 1) / cell; }

int Sign(float value) { return value < 0 ? -1 : 1; }

}  // namespace

// Channels out of range are clamped so that they can't spill into their neighbours: (300, -5, 16)
// gives 0xFF0010.
int Lib::GetColorOfRGB(int r, int g, int b) { return Channel(r) << 16 | Channel(g) << 8 | Channel(b); }

void Lib::SetGraphicsColor(Graphics& g, int color) { g.SetColor(Rgb(color)); }

void Lib::SetAlpha(Graphics& g, int alpha) {
    // Negative values are clamped to 0 and so also leave the current mode as it is.
    alpha = Channel(alpha);
    if (alpha > 0) g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
}

void Lib::SetHalfDarkAlpha(Graphics& g) { g.SetRenderMode(Graphics::OP_REPL, 128, 0); }

void Lib::ClearAlpha(Graphics& g) { g.SetRenderMode(); }

void Lib::FillAlpha(Graphics& g, int color, int x, int y, int w, int h, int alpha) {
    FillAlpha(g, false, color, x, y, w, h, alpha);
}

void Lib::FillAlpha(Graphics& g, bool force, int color, int x, int y, int w, int h, int alpha) {
    // When skipped, the colour and the render mode stay untouched; otherwise the mode is reset at
    // the end, and one that the caller had set is lost.
    if (!force && !AppData::GetInstance().CheckQuality()) return;
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    SetGraphicsColor(g, color);
    g.FillRect(x, y, w, h);
    ClearAlpha(g);
}

void Lib::SetFontSize(Graphics& g, Font font, int size) {
    // A negative size keeps the current font of g; the given one isn't set either.
    if (size < 0) return;
    font.SetSize(size);
    g.SetFont(font);
}

void Lib::SetCenterOrigin(Graphics& g, int width, int height) {
    GameView& view = GameView::GetInstance();
    g.SetOrigin((view.GetGameWidth() - width) / 2, (view.GetGameHeight() - height) / 2);
}

void Lib::SetOffsetPos(Graphics& g, int x, int y) { g.SetOrigin(x, y); }

void Lib::DrawBox(Graphics& g, int x, int y, int w, int h, std::initializer_list<int> colors,
                  std::optional<int> shadow) {
    // The shadow comes first, so that the box is painted over it.
    if (shadow) {
        SetGraphicsColor(g, *shadow);
        g.DrawRect(x + 1, y + 1, w - 1, h - 1);
    }
    int inset = 0;
    for (const int color : colors) {
        SetGraphicsColor(g, color);
        // Each colour lies one pixel further in: with three colours and w = 20 the outlines are 20
        // and 18 wide and the fill is 16. A single colour only fills.
        if (inset + 1 < std::ssize(colors)) {
            g.DrawRect2(x + inset, y + inset, w - 2 * inset, h - 2 * inset);
        } else {
            g.FillRect(x + inset, y + inset, w - 2 * inset, h - 2 * inset);
        }
        inset++;
    }
}

// Of whole pixels, so that it looks like the sprites around it.
void Lib::DrawLine(Graphics& g, float x1, float y1, float x2, float y2) {
    const float w = std::abs(x2 - x1), h = std::abs(y2 - y1);
    // A flat or upright line is one rectangle, a pixel longer than the distance so that both ends
    // are included. Past this point steps is at least 1 and can be divided by.
    if (w < 1 || h < 1) return g.FillRect(std::min(x1, x2), std::min(y1, y2), w + 1, h + 1);
    const int steps = ToInt(std::max(w, h));
    std::optional<std::array<int, 2>> last;
    for (int i = 0; i <= steps; i++) {
        // Walks the longer axis pixel by pixel and shares out the shorter one: from (0, 0) to (4,
        // 2) the y values are 0, 0, 1, 1, 2.
        const float across = static_cast<float>(i) / steps * ToInt(std::min(w, h));
        const std::array dot = {ToInt(x1 + (w >= h ? i : across) * Sign(x2 - x1)),
                                ToInt(y1 + (w >= h ? across : i) * Sign(y2 - y1))};
        // A repeated dot is skipped, since painting it twice would show while blending.
        if (dot != last) g.FillRect(dot[0], dot[1], 1, 1);
        last = dot;
    }
}

void Lib::DrawBrokenLine(Graphics& g, int x, int y, int w, int step) {
    // A step of 0 would never advance, hence the test in the condition. The last dash isn't
    // shortened to fit w.
    for (int pen = 0; step > 0 && pen < w; pen += 2 * step) g.FillRect(x + pen, y, step, 1);
}

void Lib::FillCheck(Graphics& g, int x, int y, int w, int h, int color1, int color2, int ofx, int ofy, int size) {
    SetGraphicsColor(g, color1);
    g.FillRect(x, y, w, h);
    g.ClipRect(x, y, w, h, true);
    const int period = 2 * size;
    // Columns count pairs of squares, as a row paints every second one, but rows count single
    // squares: 23 by 12 pixels in size 5 need 3 of both without an offset.
    const int firstColumn = ofx > 0 ? -1 : 0, columns = CountCells(w, period) + (ofx != 0 ? 2 : 0);
    const int firstRow = ofy > 0 ? -1 : 0, rows = CountCells(h, size) + (ofy != 0 ? 2 : 0);
    SetGraphicsColor(g, color2);
    for (int row = firstRow; row < firstRow + rows; row++) {
        // Odd rows shift by one square, which makes the checks: in size 5 without an offset, row 0
        // paints at 0, 10, 20 and row 1 at 5, 15, 25.
        const int left = x + Mod(ofx, period) + size * (2 * firstColumn + row % 2);
        const int top = y + Mod(ofy, period) + row * size;
        for (int column = 0; column < columns; column++) g.FillRect(left + column * period, top, size, size);
    }
    g.PopClip();
}

void Lib::FillCross(Graphics& g, int x, int y, int w, int h, int lineColor, int start, int end) {
    constexpr int PITCH = 5;
    FillGradationRectV(g, x, y, w, h, start, end, 1);
    g.ClipRect(x, y, w, h, true);
    SetGraphicsColor(g, lineColor);
    // The lines start outside the box, hence the three extra ones; the clip hides what sticks out.
    // The first visible ones are at y + 4 and x + 2.
    for (int i = 0; i < h / PITCH + 3; i++) g.FillRect(x, y - 6 + i * PITCH, w, 1);
    for (int i = 0; i < w / PITCH + 3; i++) g.FillRect(x - 8 + i * PITCH, y, 1, h);
    g.PopClip();
}

std::optional<Rect> Lib::ClipArea(Graphics& g, int x, int y, int w, int h) {
    // The scale is a percentage. The clip is converted to drawing units before the origin is taken
    // off: at 200, a left edge of 100 with origin 10 becomes 40.
    const auto units = [scale = ToInt(g.GetScale())](int pixels) { return Div(pixels * 100, scale); };
    const auto [left, top, width, height] = g.GetClip();
    return ClipArea(units(left) - g.GetOriginX(), units(top) - g.GetOriginY(), units(width), units(height), x, y, w, h);
}

std::optional<Rect> Lib::ClipArea(int clipX, int clipY, int clipW, int clipH, int x, int y, int w, int h) {
    const Rect shared = AppData::GetContainRect(clipX, clipY, clipW, clipH, x, y, w, h);
    if (shared.Width < 1 || shared.Height < 1) return std::nullopt;
    return shared;
}

std::array<int, 2> Lib::GetAnchorPos(int x, int y, int objW, int objH, int anchor) {
    const auto shift = [anchor](int length, int middle, int end) {
        // The middle flag wins over the end flag, and with neither the point is the object's left
        // or top edge. At x = 100, a width of 40 gives 80 centred and 60 for right.
        return anchor & middle ? length / 2 : anchor & end ? length : 0;
    };
    return {x - shift(objW, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
            y - shift(objH, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM)};
}

std::array<int, 2> Lib::GetAnchorPos(int objW, int objH, int offX, int offY, int areaW, int areaH, int anchor) {
    int x = 0, y = 0;
    // Here ANCHOR_CENTER centres both axes, and the edge flags below override it, so their order
    // matters: a 20 by 10 object in 100 by 50 with center and bottom lands at (40, 40).
    if (anchor & (Graphics::ANCHOR_CENTER | ANCHOR_WIDTH_CENTER)) x = (areaW - objW) / 2;
    if (anchor & (Graphics::ANCHOR_CENTER | ANCHOR_HEIGHT_CENTER)) y = (areaH - objH) / 2;
    if (anchor & Graphics::ANCHOR_TOP) y = 0;
    if (anchor & Graphics::ANCHOR_BOTTOM) y = areaH - objH;
    if (anchor & Graphics::ANCHOR_LEFT) x = 0;
    if (anchor & Graphics::ANCHOR_RIGHT) x = areaW - objW;
    return {x + offX, y + offY};
}

}  // namespace sorel::game

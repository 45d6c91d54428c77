/*
 * Fills rectangles with strips of one colour each, whose colours run from start to end. The
 * vertical fill does the main work: the centred fill calls it twice, once upside down, and the box
 * puts it inside two borders.
 */
#include "game/state/lib/Lib.h"

namespace sorel::game {

int Lib::GetGradationColor(int start, int end, int ratio) {
    const Graphics::ARGB from = Graphics::GetColorElements(start);
    const Graphics::ARGB to = Graphics::GetColorElements(end);
    // Ratio 0 gives a and 100 gives b; nothing is clamped here, so callers keep the range. From
    // 200 to 100 at 25 the result is 200 - 25 = 175.
    const auto mix = [ratio](int a, int b) { return a + ratio * (b - a) / 100; };
    return Graphics::GetColorOfRGB(mix(from.R, to.R), mix(from.G, to.G), mix(from.B, to.B));
}

// The last rows keep the colour of the strip before them.
void Lib::FillGradationRectV(Graphics& g, int x, int y, int w, int h, int start, int end, int step, int maxRatio,
                             bool reverse) {
    if (w <= 0 || h <= 0) return;
    step = std::max(step, 1);
    // The end colour is reached after this many rows: with h 100 and maxRatio 50, rows from 50 on
    // stay at the end colour.
    const int length = h * std::clamp(maxRatio, 0, 100) / 100;
    const auto fill = [&](int top, int rows) { g.FillRect(x, y + (reverse ? h - top - rows : top), w, rows); };
    // A rectangle no higher than one step skips the loop and is filled with this colour.
    SetGraphicsColor(g, start);
    int top = 0;
    for (; top < h - step; top += step) {
        g.SetColor(GetGradationColor(start, end, std::min(100, Div(top * 100, length))));
        fill(top, step);
    }
    fill(top, h - top);
}

void Lib::FillCenterGradationRectV(Graphics& g, int x, int y, int w, int h, int start, int end, int step,
                                   int maxRatio) {
    FillGradationRectV(g, x, y, w, h / 2, start, end, step, maxRatio);
    // The lower part takes the odd row, so heights of 5 split into 2 and 3 without a gap.
    FillGradationRectV(g, x, y + h / 2, w, h - h / 2, start, end, step, maxRatio, true);
}

void Lib::FillGradationRectU(Graphics& g, int x, int y, int w, int h, int start, int end, int step) {
    step = std::max(step, 1);
    for (int left = 0; left < w; left += step) {
        g.SetColor(GetGradationColor(start, end, left * 100 / w));
        g.FillRect(x + left, y, step, h);
    }
}

void Lib::DrawGradationBox(Graphics& g, int x, int y, int w, int h, int border1, int border2, int start, int end,
                           int step) {
    SetGraphicsColor(g, border1);
    g.DrawRect2(x, y, w, h);
    SetGraphicsColor(g, border2);
    g.DrawRect2(x + 1, y + 1, w - 2, h - 2);
    FillGradationRectV(g, x + 2, y + 2, w - 4, h - 4, start, end, step);
}

}  // namespace sorel::game

/*
 * Draws the bars of the interface, such as meters, gauges and scroll bars, from sprites or plain
 * rectangles. Each method works out pixel lengths from the numbers it is given, in whole numbers,
 * and draws at once without keeping anything. The shorter overloads fill in the common resources
 * or the usual frame order and pass the work on. Much of the arithmetic here guards against empty
 * ranges and lengths beyond the bar.
 */
#include "game/ids/ResCom.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

void Fill(Graphics& g, int color, int x, int y, int w, int h) {
    g.SetColor(color);
    g.FillRect(x, y, w, h);
}

void RepeatDown(Graphics& g, ResourceManager& res, const Sprite& part, int x, int y, int height) {
    // The last tile is cut to fit: a part 8 high fills 20 pixels as 8, 8 and 4. The test of H()
    // also matters, since a part without height would never move the pen.
    for (int pen = 0; part.H() > 0 && pen < height; pen += part.H()) {
        Lib::DrawPart(g, res.img, part, x, y + pen, part.W(), std::min(part.H(), height - pen));
    }
}

}  // namespace

void AppData::DrawMater(Graphics& g, int sebID, int x, int y, int ratio) { DrawMater(g, *resCom_, sebID, x, y, ratio); }

void AppData::DrawMater(Graphics& g, ResourceManager& res, int sebID, int x, int y, int ratio) {
    Lib::DrawMater(g, res, sebID, x, y, ratio);
}

void AppData::DrawScaleMater(Graphics& g, int sebID, int x, int y, int ratio, int width) {
    DrawScaleMater(g, *resCom_, sebID, x, y, ratio, width);
}

void AppData::DrawScaleMater(Graphics& g, ResourceManager& res, int sebID, int x, int y, int ratio, int width) {
    enum { LAYER_CASE, LAYER_FILLING };
    const auto stretch = [&](int layer, int percent) {
        const Sprite part = res.seb[sebID]->GetSprite(0, layer);
        // The picture is cut by the same percentage as the target, so the filling isn't squeezed.
        // With a part 50 wide, a width of 200 and a ratio of 40, 20 source pixels cover 80.
        const int source = percent * part.W() / 100;
        if (source < 1) return;
        g.DrawScaledImage(res.img[part.TexId()], x + part.X(), y + part.Y(), width * percent / 100, part.H(), part.U(),
                          part.V(), source, part.H());
    };
    stretch(LAYER_CASE, 100);
    // The case comes first so that the filling lies over it.
    stretch(LAYER_FILLING, std::clamp(ratio, 0, 100));
}

void AppData::DrawGauge(Graphics& g, int x, int y, int w, int value, int max, Seb& seb, int fillFrame) {
    enum { LEFT, RIGHT, MIDDLE };
    DrawGauge(g, x, y, w, value, max, seb, LEFT, RIGHT, MIDDLE, fillFrame);
}

void AppData::DrawGauge(Graphics& g, int x, int y, int w, int value, int max, Seb& seb, int bgLeftFrame,
                        int bgRightFrame, int bgMiddleFrame, int fillFrame) {
    const int left = seb.GetSprite(bgLeftFrame, 0).W(), right = seb.GetSprite(bgRightFrame, 0).W();
    seb.DrawFrame(g, x, y, seb.img(), bgLeftFrame);
    seb.DrawFrame(g, x + w - right, y, seb.img(), bgRightFrame);
    const int inner = w - left - right;
    // The product is taken in 64 bits, as a large value times the width could overflow an int.
    // With 100 pixels inside, 30 of 40 fills 75. A max below 1 leaves the gauge empty and avoids
    // dividing by zero.
    const int filled = max < 1 ? 0 : static_cast<int>(int64_t{inner} * std::clamp(value, 0, max) / max);
    if (inner > 0) DrawSeb(&g, x + left, y, seb, seb.img(), bgMiddleFrame, 1000, 1000, inner);
    if (filled > 0) DrawSeb(&g, x + left, y + 1, seb, seb.img(), fillFrame, 1000, 1000, filled);
}

// Thin bars side by side, each of which stands for an equal share of max.
void AppData::DrawMeter(Graphics& g, int x, int y, int value, int max, int scaleNum, bool reverse, int anchor,
                        int height) {
    // Each bar takes one pixel and a gap of one, with 3 more for the borders: 10 bars need 23.
    const int width = 2 * scaleNum + 3;
    const bool framed = height >= 9;
    // Only the x of the anchored place is used, so the anchor can't move the meter up or down.
    x = Lib::GetAnchorPos(x, y, width, 0, anchor)[0];
    Fill(g, Graphics::BLACK, x, y, width, height - 4);
    if (framed) Fill(g, Rgb(0x404040), x + 1, y + 1, width - 2, height - 6);

    const int barTop = y + (framed ? 2 : 1);
    const int barHeight = height - (framed ? 8 : 6);
    const int unit = Div(max, scaleNum);
    // Each bar takes its share off value, so they fill in turn. With max 100, 10 bars and value
    // 25, two are full, the third is half lit, and the rest stay dark because value has gone below
    // zero.
    for (int i = 0; i < scaleNum; i++, value -= unit) {
        const int barX = x + 2 + 2 * (reverse ? scaleNum - 1 - i : i);
        const int lit = std::min(Div(value * barHeight, unit), barHeight);
        Fill(g, Rgb(0x202020), barX, barTop, 1, barHeight);
        if (lit > 0) Fill(g, Rgb(0x40FF80), barX, barTop + barHeight - lit, 1, lit);
    }
}

void AppData::DrawVerticalScroll(Graphics& g, int x, int y, int /*w*/, int h, int value, int maximum, int largeChange,
                                 bool touch) {
    enum { TRACK = 0, THUMB = 3, THUMB_TOUCHED = 6 };  // each: top end, bottom end, middle
    constexpr int END = 2;
    const auto draw = [&](int first, int left, int top, int length) {
        // The ends lie outside the given length, which is why the track is shorter than h by both
        // of them.
        resCom_->DrawSeb(g, left, top - END, RESCOM_SEB_SCROLL_UI, first);
        resCom_->DrawSeb(g, left, top + length, RESCOM_SEB_SCROLL_UI, first + 1);
        RepeatDown(g, *resCom_, resCom_->seb[RESCOM_SEB_SCROLL_UI]->GetSprite(first + 2, 0), left, top, length);
    };
    const int track = h - 2 * END;
    // Positions run from 0 to maximum, so maximum + 1 is the whole length. Raising it here keeps a
    // short list from giving a thumb longer than its track.
    maximum = std::max(maximum, largeChange - 1);
    // With maximum 9, largeChange 4 and a track of 100, the thumb is 40 long.
    const int thumb = std::max(std::min(track, Div(largeChange * track, maximum + 1)), 0);
    const int hidden = maximum + 1 - largeChange;
    // In that example 6 positions are hidden and 60 pixels are free, so value 3 moves the thumb by
    // 30. A value past the end is held there, and with nothing hidden the division is skipped.
    const int moved = hidden > 0 && maximum > 0 ? (track - thumb) * std::min(hidden, value) / hidden : 0;
    draw(TRACK, x, y + END, track);
    draw(touch ? THUMB_TOUCHED : THUMB, x - 1, y + END + moved, thumb);
}

void AppData::DrawHorizontallScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum, int largeChange) {
    constexpr int RAIL = Rgb(0x3BC2E4);
    Fill(g, RAIL, x, y + 1, w - 2, 1);
    for (const int end : {x, x + w - 3}) Fill(g, RAIL, end, y, 1, h);

    // At least 1, so the divisions below can't be by zero, even for an empty list.
    const int range = std::max({maximum, largeChange - 1, 0}) + 1;
    const int left = x + value * w / range;
    // Cut so that the thumb doesn't run past x + w when value is near the end.
    const int thumb = std::min(largeChange * w / range, x + w - left);
    if (thumb < 1) return;
    Fill(g, Rgb(0x0DA1E1), left, y, thumb, h);
    // Painting the four corner pixels in the rail's colour makes the thumb look rounded.
    for (const int cornerX : {left, left + thumb - 1}) {
        for (const int cornerY : {y, y + h - 1}) Fill(g, RAIL, cornerX, cornerY, 1, 1);
    }
}

}  // namespace sorel::game

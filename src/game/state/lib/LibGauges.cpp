/*
 * Draws gauges and numbers out of sprite frames. A gauge method draws the case first and gets the
 * filling back, then cuts the filling to a percentage and lays it over the case. Overloads without
 * a resource manager use the shared one of AppData, which must exist by then.
 */
#include "game/state/AppData.h"
#include "game/state/lib/Digits.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

// Draws a gauge's case and gives its filling.
Sprite DrawCase(Graphics& g, ResourceManager& res, int seb, int x, int y) {
    enum { LAYER_CASE, LAYER_FILLING };
    Lib::DrawPart(g, res.img, res.seb[seb]->GetSprite(0, LAYER_CASE), x, y);
    return res.seb[seb]->GetSprite(0, LAYER_FILLING);
}

// Clamps before it multiplies, so a ratio of 130 fills the length and no more. The division rounds
// down: 25 percent of 30 pixels is 7.
int Share(int length, int ratio) { return std::clamp(ratio, 0, 100) * length / 100; }

ResourceManager& Common() { return *AppData::GetInstance().resCom_; }

}  // namespace

void Lib::DrawMater(Graphics& g, int seb, int x, int y, int ratio) { DrawMater(g, Common(), seb, x, y, ratio); }

void Lib::DrawMater(Graphics& g, ResourceManager& res, int seb, int x, int y, int ratio) {
    const Sprite filling = DrawCase(g, res, seb, x, y);
    DrawPart(g, res.img, filling, x, y, Share(filling.W(), ratio));
}

void Lib::DrawMaterReverse(Graphics& g, int seb, int x, int y, int ratio) {
    DrawMaterReverse(g, Common(), seb, x, y, ratio);
}

void Lib::DrawMaterReverse(Graphics& g, ResourceManager& res, int seb, int x, int y, int ratio) {
    const Sprite filling = DrawCase(g, res, seb, x, y);
    const int width = Share(filling.W(), ratio);
    // Pushes the cut piece to the right end: a filling 40 wide at 25 percent is 10 wide and starts
    // 30 pixels further right.
    DrawPart(g, res.img, filling, x + filling.W() - width, y, width);
}

void Lib::DrawMaterV(Graphics& g, ResourceManager& res, int seb, int x, int y, int ratio) {
    const Sprite filling = DrawCase(g, res, seb, x, y);
    const int height = Share(filling.H(), ratio);
    DrawPart(g, res.img, filling, x, y + filling.H() - height, filling.W(), height);
}

void Lib::DrawNumAnime(Graphics& g, int64_t value, int x, int y, int anchor, int seb, int signFrame,
                       std::span<const int> table, int frame, int interval) {
    ResourceManager& res = Common();
    const Sprite digit = res.seb[seb]->GetSprite(0, 0);
    // The extra pixel parts the sign from the digits and counts in the anchored width.
    const int signWidth = signFrame == -1 ? 0 : res.seb[seb]->GetSprite(signFrame, 0).W() + 1;
    const Digits digits(value);
    const auto [left, top] = GetAnchorPos(x, y, signWidth + digits.Count() * digit.W(), digit.H(), anchor);
    int pen = left;
    const auto draw = [&, top = top](int glyph, int drop, int width) {
        // Glyphs play the table one after another, interval frames apart. With frame 5 and
        // interval 2 they read places 5, 3 and 1; the next, at -1, is outside the table and stays
        // at rest.
        const int bounce = frame >= 0 && frame < std::ssize(table) ? table[frame] : 0;
        res.DrawSeb(g, pen, top + drop + bounce, seb, glyph);
        pen += width;
        frame -= interval;
    };
    if (signFrame != -1) draw(signFrame, 2, signWidth);
    for (const char character : digits.Text()) draw(character - '0', 0, digit.W());
}

void Lib::DrawSignNum(Graphics& g, int64_t value, int x, int y, int anchor, int seb, int signFrame) {
    DrawNumAnime(g, value, x, y, anchor, seb, signFrame);
}

}  // namespace sorel::game

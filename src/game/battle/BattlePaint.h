#pragma once

#include "base/math/Graph.h"
#include "graphics/Graphics.h"

// The fills that stage, panels and fades of a battle share.
namespace sorel::game::battle_paint {

// Lays a colour over what is there, at a strength of up to 255.
inline void Veil(Graphics& g, int color, int strength, int x, int y, int w, int h) {
    if (strength <= 0) return;
    g.SetRenderMode(Graphics::OP_ADD, strength, 255 - strength);
    g.FillRect(x, y, w, h, color);
    g.SetRenderMode();
}

struct Gradient {
    static constexpr int ROW = 2;

    Graphics::ARGB top, bottom;  // a part below 0 shows as 0
    int length;                  // from here on it has the bottom's colour
    int edging = 0;

    int ColorAt(int y) const {
        const auto ease = [&](int from, int to) { return Graph::Easing(from, to, length, y, edging); };
        return Graphics::GetColorOfRGB(ease(top.R, bottom.R), ease(top.G, bottom.G), ease(top.B, bottom.B));
    }

    void Fill(Graphics& g, int x, int y, int w, int h, int rowHeight = ROW) const {
        for (int row = 0; row < h; row += ROW) g.FillRect(x, y + row, w, rowHeight, ColorAt(row));
    }
};

}  // namespace sorel::game::battle_paint

/*
 * Draws sprite frames scaled, shifted to another cell of their picture, mirrored in place or
 * tiled, and works out rectangles for them. As a rule Lib::ForEachPart hands over the parts of a
 * frame one by one, each with its offset from the given point, its source place and the index of
 * its picture, and the method changes one of these before it draws. The tiling methods repeat a
 * whole frame instead and take their step from the sprite's bounding width.
 */
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::game {

namespace {

// The part with its source moved to another cell of its picture.
void DrawCell(Graphics& g, const Ref<Image>& image, const Sprite& part, int x, int y, int u, int v) {
    g.DrawImage(image, x + part.X(), y + part.Y(), u, v, part.W(), part.H());
}

// The start of the cell so many steps on, or of the part's own when the picture ends before.
int CellStart(int own, int size, int steps, int limit) {
    // With own 0, size 16 and limit 64, 2 steps give 32, while 5 steps would give 80 and so fall
    // back to 0.
    const int start = own + steps * size;
    return start + size < limit ? start : own;
}

// The first pixel is always there and only the rest is scaled: 11 at a share of 500 gives 10 * 500
// / 1000 + 1 = 6. A share of 1000 gives the full length, and larger ones are clamped to it.
int PerMille(int length, int share) { return (length - 1) * std::clamp(share, 0, 1000) / 1000 + 1; }

// One pixel wider than it is, so that no gap shows between tiles on a tablet's scale.
void DrawOverlapping(Graphics& g, ResourceManager& res, int seb, int frame, int layer, int x, int y) {
    const Seb& sprite = *res.seb[seb];
    Lib::ForEachPart(sprite, Mod(frame, sprite.GetMaxFrame()), [&](const Sprite& part, int partLayer) {
        if (layer != -1 && partLayer != layer) return;
        // Only the target is a pixel wider. The source keeps its width, so nothing of a
        // neighbouring cell in the picture gets in.
        g.DrawScaledImage(res.img[part.TexId()], x + part.X(), y + part.Y(), part.W() + 1, part.H(), part.U(), part.V(),
                          part.W(), part.H());
    });
}

}  // namespace

// A part is cut to a smaller size and stretched to a larger one.
Rect AppData::DrawSeb(Ptr<Graphics> g, int x, int y, Seb& seb, const Images& imgs, int frame, int w1000, int h1000,
                      int maxWidth, int maxHeight) {
    Rect bounds(x, y, 0, 0);
    if (w1000 <= 0 || h1000 <= 0) return bounds;
    Lib::ForEachPart(seb, frame, [&](const Sprite& part, int) {
        const int width = PerMille(maxWidth == -1 ? part.W() : maxWidth, w1000);
        const int height = PerMille(maxHeight == -1 ? part.H() : maxHeight, h1000);
        // The place is that of the part at hand, while the size only grows. After several parts
        // the result thus has the last one's corner and the largest width and height.
        bounds.Set(x + part.X(), y + part.Y(), std::max(bounds.Width, width), std::max(bounds.Height, height));
        // Without graphics the call only measures.
        if (!g) return;
        if (width <= part.W() && height <= part.H()) return Lib::DrawPart(*g, imgs, part, x, y, width, height);
        // Each direction is handled by itself: a part 16 wide is stretched to a width of 20, but a
        // height below its own still cuts it, as the source then shrinks along with the target.
        g->DrawScaledImage(imgs[part.TexId()], bounds.X, bounds.Y, width, height, part.U(), part.V(),
                           std::min(width, part.W()), std::min(height, part.H()));
    });
    return bounds;
}

void AppData::DrawSeb(Graphics& g, int x, int y, Seb& seb, const Ref<Image>& img, int frame) {
    Lib::ForEachPart(seb, frame, [&](const Sprite& part, int) { DrawCell(g, img, part, x, y, part.U(), part.V()); });
}

void AppData::DrawSebU(Graphics& g, int x, int y, Seb& seb, const Images& imgs, int frame, int ucnt) {
    Lib::ForEachPart(seb, frame, [&](const Sprite& part, int) {
        DrawCell(g, imgs[part.TexId()], part, x, y, part.U() + ucnt * part.W(), part.V());
    });
}

void AppData::DrawSebU(Graphics& g, int x, int y, Seb& seb, const Images& imgs, int frame, int layer, int ucnt) {
    // Unlike the overload above, this one draws a single layer and stays within the picture.
    const Sprite part = seb.GetSprite(frame, layer);
    const Ref<Image>& image = imgs[part.TexId()];
    DrawCell(g, image, part, x, y, CellStart(part.U(), part.W(), ucnt, image->GetWidth()), part.V());
}

void AppData::DrawSebV(Graphics& g, int x, int y, Seb& seb, const Images& imgs, int frame, int vcnt) {
    Lib::ForEachPart(seb, frame, [&](const Sprite& part, int) {
        const Ref<Image>& image = imgs[part.TexId()];
        DrawCell(g, image, part, x, y, part.U(), CellStart(part.V(), part.H(), vcnt, image->GetHeight()));
    });
}

// Only the places are mirrored, not the pictures.
void AppData::DrawSebReverse(Graphics& g, int x, int y, Seb& seb, int frame, const Images& imgs) {
    Lib::ForEachPart(seb, frame, [&](const Sprite& part, int) {
        // A part 10 wide at offset 3 covers x + 3 to x + 13, and mirrored x - 13 to x - 3. Its
        // width has to come off too, because the picture is drawn from its left edge.
        g.DrawImage(imgs[part.TexId()], x - part.X() - part.W(), y + part.Y(), part.U(), part.V(), part.W(), part.H());
    });
}

void AppData::DrawSebScale(Graphics& g, int x, int y, Seb& seb, int frame, int width, int height) {
    Lib::ForEachPart(seb, frame, [&](const Sprite& part, int) {
        // The given size holds for each part alike, and the offsets aren't scaled with it.
        g.DrawScaledImage(seb.img()[part.TexId()], x + part.X(), y + part.Y(), width == -1 ? part.W() : width,
                          height == -1 ? part.H() : height, part.U(), part.V(), part.W(), part.H());
    });
}

Rect AppData::GetBRectSeb(Seb& seb, int x, int y, int frame) {
    const Rect bounds = seb.GetBoundingRect(frame);
    return {x + bounds.X, y + bounds.Y, bounds.Width, bounds.Height};
}

void AppData::DrawLong(Graphics& g, ResourceManager& res, int seb, int frame, int layer, int x, int y, int w) {
    const int tile = res.seb[seb]->GetBoundingRect().Width;
    // The last tile isn't cut: tiles of 16 over a width of 40 reach 48. A sprite without width
    // draws nothing, as the loop would never end.
    for (int pen = x; tile > 0 && pen < x + w; pen += tile) res.DrawSeb(g, pen, y, seb, frame, layer);
}

// Tiles from the left edge to width, lined up with x.
void AppData::DrawRepeat(Graphics& g, ResourceManager& res, int seb, int frame, int x, int y, int layer, int width) {
    static const bool tablet = VarnuPlugin::IsTablet();
    Graphics::SetImageExpand(0);
    const int tile = res.seb[seb]->GetBoundingRect().Width;
    if (tile < 1) return;
    // The remainder keeps the sign of x, so both cases start at or left of the edge: with tiles of
    // 16, x = 20 leaves 4 and starts at -12, and x = -20 starts at -4.
    for (int pen = x % tile > 0 ? x % tile - tile : x % tile; pen < width; pen += tile) {
        if (tablet) {
            DrawOverlapping(g, res, seb, frame, layer, pen, y);
        } else {
            res.DrawSeb(g, pen, y, seb, frame, layer);
        }
    }
}

Rect AppData::GetContainRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2) {
    const int left = std::max(x1, x2), top = std::max(y1, y2);
    // Rectangles that don't meet give a size of 0 instead of a negative one.
    return {left, top, std::max(std::min(x1 + w1, x2 + w2) - left, 0), std::max(std::min(y1 + h1, y2 + h2) - top, 0)};
}

Rect AppData::CompositeRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2) {
    const int left = std::min(x1, x2), top = std::min(y1, y2);
    return {left, top, std::max(x1 + w1, x2 + w2) - left, std::max(y1 + h1, y2 + h2) - top};
}

Rect AppData::CompositeRect(const Rect& a, const Rect& b) {
    // An empty rectangle must not count, or its corner would stretch the result towards it.
    if (a.IsEmpty()) return b;
    if (b.IsEmpty()) return a;
    return CompositeRect(a.X, a.Y, a.Width, a.Height, b.X, b.Y, b.Width, b.Height);
}

}  // namespace sorel::game

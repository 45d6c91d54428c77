/*
 * Draws sprites whole, anchored, scaled, tiled or with a moving shine. A frame is made of parts,
 * and a part names its texture, its place there and its offset on screen. DrawPart turns one part
 * into one image call, and RepeatPart lays it side by side for the stretched bars. Mirroring isn't
 * done by DrawPart, so callers that want it wrap the call in DrawMirrored.
 */
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

bool HasFrame(const Seb& seb, int frame) { return frame >= 0 && frame < seb.GetMaxFrame(); }

template <class Draw>
void DrawMirrored(Graphics& g, const Sprite& part, Draw draw) {
    // The two mirrorings add up as bits: 1 for U, 2 for V, 3 for both.
    const int flip = part.ReverseU() + 2 * part.ReverseV();
    if (flip != Graphics::FLIP_NONE) g.SetFlipMode(flip);
    draw();
    // The flip mode stays on the graphics object, so it has to be put back or the next image would
    // be mirrored too.
    if (flip != Graphics::FLIP_NONE) g.SetFlipMode(Graphics::FLIP_NONE);
}

}  // namespace

void Lib::DrawPart(Graphics& g, const Array<Ref<Image>>& images, const Sprite& part, int x, int y, int width,
                   int height) {
    // Zero means nothing to draw, as with an empty gauge, while a negative size below stands for
    // the part's full size.
    if (width == 0 || height == 0) return;
    g.DrawImage(images[part.TexId()], x + part.X(), y + part.Y(), part.U(), part.V(), width < 0 ? part.W() : width,
                height < 0 ? part.H() : height);
}

int Lib::RepeatPart(Graphics& g, const Array<Ref<Image>>& images, const Sprite& part, int x, int y, int width,
                    int height) {
    // A part without width would keep the pen in place and the loop would not end. The 0 tells the
    // caller that no room was used.
    if (width < 1 || part.W() < 1) return 0;
    for (int pen = 0; pen < width; pen += part.W()) {
        // Cuts the last piece to fit: a part 16 wide over 40 pixels is drawn 16, 16 and 8 wide.
        DrawPart(g, images, part, x + pen, y, std::min(part.W(), width - pen), height);
    }
    return width;
}

void Lib::DrawAnchorSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int anchor) {
    DrawAnchorSeb(g, res, x, y, seb, res.seb[seb]->GetCurFrame(), anchor);
}

void Lib::DrawAnchorSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int anchor) {
    DrawAnchorSeb(g, res, x, y, seb, frame, -1, anchor);
}

// The overloads differ just in how many numbers follow seb, and the anchor is the last of them, so
// a forgotten argument still compiles with another meaning.
void Lib::DrawAnchorSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int layer, int anchor) {
    frame = Mod(frame, res.seb[seb]->GetMaxFrame());
    // The bounds are those of the whole frame even when one layer is drawn, so layers drawn by
    // separate calls keep their places towards each other.
    const Rect bounds = res.seb[seb]->GetBoundingRect(frame);
    const auto [left, top] = GetAnchorPos(x, y, bounds.Width, bounds.Height, anchor);
    res.DrawSeb(g, left, top, seb, frame, layer);
}

void Lib::DrawScaleSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, float scale) {
    DrawScaleSeb(g, res, x, y, seb, frame, -1, scale, scale);
}

void Lib::DrawScaleSeb(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int layer, float scaleW,
                       float scaleH) {
    const Seb& sprite = *res.seb[seb];
    if (!HasFrame(sprite, frame)) return;
    // A layer out of range, such as -1, means all layers.
    const bool oneLayer = layer >= 0 && layer < sprite.GetLayersNum();
    ForEachPart(sprite, frame, [&](const Sprite& part, int partLayer) {
        if (oneLayer && partLayer != layer) return;
        DrawMirrored(g, part, [&] {
            // Offsets grow with the sizes, so neighbouring parts still meet: an offset of 10 at
            // scale 1.5 becomes 15.
            g.DrawScaledImage(res.img[part.TexId()], x + part.X() * scaleW, y + part.Y() * scaleH, part.W() * scaleW,
                              part.H() * scaleH, part.U(), part.V(), part.W(), part.H());
        });
    });
}

void Lib::DrawCenterSeb(Graphics& g, ResourceManager& res, int x, int y, int w, int h, int seb, int frame) {
    const Rect bounds = res.seb[seb]->GetBoundingRect();
    res.DrawSeb(g, x + (w - bounds.Width) / 2, y + (h - bounds.Height) / 2, seb, frame);
}

void Lib::DrawSlashShining(Graphics& g, ResourceManager& res, int x, int y, int seb, int frame, int shineW, int moveX) {
    const Seb& sprite = *res.seb[seb];
    if (!HasFrame(sprite, frame)) return;
    ForEachPart(sprite, frame,
                [&](const Sprite& part, int) { DrawMirrored(g, part, [&] { DrawPart(g, res.img, part, x, y); }); });
    // The shine is a second pass that adds light onto the picture just drawn, so the plain pass
    // must come first.
    g.SetRenderMode(Graphics::OP_ADD, 255, 255);
    ForEachPart(sprite, frame, [&](const Sprite& part, int) {
        DrawMirrored(g, part, [&] {
            DrawSlashShiningImg(g, res.img[part.TexId()], x + part.X(), y + part.Y(), part.U(), part.V(), part.W(),
                                part.H(), shineW, x + moveX);
        });
    });
    ClearAlpha(g);
}

void Lib::DrawSlashShiningImg(Graphics& g, const Ref<Image>& image, int x, int y, int u, int v, int w, int h,
                              int shineW, int moveX) {
    // Finds where the band and the image overlap. With x 100, w 40, a band from 110 and 12 wide,
    // cut is 10 and width is 12; with the band from 90, cut is 0 and width 2. The same cut moves
    // screen and texture, so the light falls on its own pixels.
    const int cut = std::max(moveX - x, 0);
    const int width = std::min(x + w, moveX + shineW) - x - cut;
    if (ClipArea(0, 0, image->GetWidth(), image->GetHeight(), u + cut, v, width, h)) {
        g.DrawImage(image, x + cut, y, u + cut, v, width, h);
    }
}

void Lib::DrawWide(Graphics& g, ResourceManager& res, int seb, int x, int y, int width, int anchor) {
    const Seb& sprite = *res.seb[seb];
    const Sprite left = sprite.GetSprite(0, 0), middle = sprite.GetSprite(1, 0), right = sprite.GetSprite(2, 0);
    // A width smaller than the two ends leaves no middle, and the bar is then as wide as its ends
    // together.
    const int inner = std::max(0, width - left.W() - right.W());
    int pen = GetAnchorPos(x, y, left.W() + inner + right.W(), 0, anchor)[0];
    DrawPart(g, res.img, left, pen, y);
    pen += left.W();
    pen += RepeatPart(g, res.img, middle, pen, y, inner);
    DrawPart(g, res.img, right, pen, y);
}

void Lib::DrawRepeat(Graphics& g, ResourceManager& res, int seb, int x, int y, int w) {
    RepeatPart(g, res.img, res.seb[seb]->GetSprite(0, 0), x, y, w);
}

void Lib::DrawRepeat(Graphics& g, const Array<Ref<Image>>& images, Seb& seb, int x, int y, int set, int imgH,
                     int centerWidth) {
    // A set is three frames in a row, left, middle and right: set 2 uses frames 6, 7 and 8. Here
    // centerWidth is the middle alone, whereas DrawWide takes the width of the whole bar.
    const Sprite left = seb.GetSprite(3 * set, 0);
    DrawPart(g, images, left, x, y, left.W(), imgH);
    x += left.W() + left.X();
    x += RepeatPart(g, images, seb.GetSprite(3 * set + 1, 0), x, y, centerWidth, imgH);
    DrawPart(g, images, seb.GetSprite(3 * set + 2, 0), x, y, -1, imgH);
}

void Lib::DrawMoveBack(Graphics& g, int x, int y, int w, int h, ResourceManager& res, int seb, int frame, int sx,
                       int sy) {
    const Rect tile = res.seb[seb]->GetBoundingRect();
    // Leaves before the divisions by the tile's size and before the clip is pushed, so that
    // ClipRect and PopClip stay paired.
    if (tile.Width < 1 || tile.Height < 1) return;
    g.ClipRect(x, y, w, h, true);
    // The shift is less than one tile either way, so a spare tile on both sides keeps the edges
    // covered. With w 100 and tiles of 32, columns -1 to 4 span -32 to 160, and a shift of -31
    // still reaches 129.
    for (int row = -1; row <= h / tile.Height + 1; row++) {
        for (int column = -1; column <= w / tile.Width + 1; column++) {
            res.DrawSeb(g, x + column * tile.Width + sx % tile.Width, y + row * tile.Height + sy % tile.Height, seb,
                        frame);
        }
    }
    g.PopClip();
}

}  // namespace sorel::game

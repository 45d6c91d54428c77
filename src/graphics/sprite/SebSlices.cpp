/*
 * Draws bars from three pieces and boxes from nine: the end pieces keep their length and the
 * middle is repeated to fill the gap. Each bar method collects its pieces, has their boxes turned
 * into a Bar of positions, and hands both to DrawBar or DrawThickBar. The sign of the first box's
 * offset picks the layout: below zero the end pieces reach out past the area, otherwise they lie
 * inside it. The box methods draw the middle row themselves and leave the top and bottom rows to
 * the horizontal bar methods.
 */
#include <algorithm>
#include <array>

#include "graphics/LocalFrame.h"
#include "graphics/sprite/Seb.h"

namespace sorel::varnu::ui {

namespace {

// A rectangle of pixels, as floats.
struct Box {
    float x, y, w, h;

    explicit Box(const Rect& r)
        : x(static_cast<float>(r.X)),
          y(static_cast<float>(r.Y)),
          w(static_cast<float>(r.Width)),
          h(static_cast<float>(r.Height)) {}
    float Right() const { return x + w; }
    float Bottom() const { return y + h; }
};

// One of the pieces: a whole frame, or one layer of a frame.
struct Piece {
    int frame;
    int layer;  // -1: the whole frame
    Box box;
};

// The origin handed to a draw call, not the visible corner: DrawRectLayer adds the sprite's own X
// and Y to it.
struct Place {
    float x, y;
};

// Where the pieces of a bar are drawn, and how long the middle one is.
struct Bar {
    Place first, middle, last;
    // Zero or less when the ends leave no gap; the middle is then skipped.
    float length;
};

using Pieces = std::array<Piece, 3>;

Pieces Frames(const Seb& seb, int head) {
    const auto piece = [&](int i) { return Piece{head + i, -1, Box(seb.GetBRect(head + i))}; };
    return {piece(0), piece(1), piece(2)};
}

Pieces Layers(const Seb& seb, int frame, int headLayer) {
    const auto piece = [&](int i) { return Piece{frame, headLayer + i, Box(seb.GetBRect(frame, headLayer + i))}; };
    return {piece(0), piece(1), piece(2)};
}

Bar HorizontalFrames(const Pieces& pieces, float x, float y, float width) {
    const Box &l = pieces[0].box, &r = pieces[2].box;
    // Here width spans the origins of the two ends. With a left box of x -4 and w 6, a right box
    // at x -2 and a width of 100, the middle starts at x + 2 and is -2 + 100 - 2 = 96 long, so it
    // stops at x + 98, where the right box begins.
    if (l.x < 0) return {{x, y}, {x + l.Right(), y}, {x + width, y}, r.x + width - l.Right()};
    // The ends are never shortened, so a bar too narrow for them grows: ends of 8 and 6 turn a
    // width of 10 into 14 and leave the middle a length of 0.
    width = std::max(width, l.w + r.w);
    return {{x, y}, {x + l.w, y}, {x + width - r.w, y}, width - l.w - r.w};
}

// Each y has its box's y taken off, so layers that lie at different heights in the frame come out
// with their tops on one line.
Bar HorizontalLayers(const Pieces& pieces, float x, float y, float width) {
    const Box &l = pieces[0].box, &m = pieces[1].box, &r = pieces[2].box;
    if (l.x < 0) return {{x, y - l.y}, {x + l.Right(), y - m.y}, {x + width - r.x, y - r.y}, width};
    width = std::max(width, l.w + r.w);
    // The offsets along x are cancelled as well. A right layer at x 30 with w 8 in a bar of 100
    // gets the origin x + 62, and so covers x + 92 to x + 100.
    return {{x - l.x, y - l.y}, {x + l.w - m.x, y - m.y}, {x + width - r.Right(), y - r.y}, width - l.w - r.w};
}

Bar VerticalFrames(const Pieces& pieces, float x, float y, float height) {
    const Box &t = pieces[0].box, &b = pieces[2].box;
    if (t.y < 0) return {{x, y}, {x, y + t.Bottom()}, {x, y + height}, b.y + height - t.Bottom()};
    height = std::max(height, t.h + b.h);
    return {{x, y}, {x, y + t.h}, {x, y + height - b.h}, height - t.h - b.h};
}

// The sideways offset is cancelled only where the ends reach out; in the inner layout the layers
// keep their own x.
Bar VerticalLayers(const Pieces& pieces, float x, float y, float height) {
    const Box &t = pieces[0].box, &m = pieces[1].box, &b = pieces[2].box;
    if (t.y < 0) return {{x - t.x, y}, {x - m.x, y + t.Bottom()}, {x - b.x, y + height - b.y}, height};
    height = std::max(height, t.h + b.h);
    return {{x, y - t.y}, {x, y + t.h - m.y}, {x, y + height - b.Bottom()}, height - t.h - b.h};
}

// Differs from VerticalLayers only in the inner middle piece: its x offset is taken off, its y
// offset stays, and it counts from t.Bottom() instead of t.h.
Bar VerticalRectLayers(const Pieces& pieces, float x, float y, float height) {
    const Box &t = pieces[0].box, &m = pieces[1].box, &b = pieces[2].box;
    if (t.y < 0) return VerticalLayers(pieces, x, y, height);
    height = std::max(height, t.h + b.h);
    return {{x, y - t.y}, {x - m.x, y + t.Bottom()}, {x, y + height - b.Bottom()}, height - t.h - b.h};
}

// The caps as they are, the middle tiled.
void DrawBar(Seb& seb, Graphics& g, const Pieces& pieces, const Bar& bar, bool isVertical) {
    const auto& [first, middle, last] = pieces;
    seb.Draw(g, bar.first.x, bar.first.y, first.frame, first.layer);
    // The test matters for negative gaps too, since a length of -1 would be read as the piece's
    // own size.
    if (bar.length > 0) {
        // The -1 gives the middle its own thickness across the bar. A whole frame's layer of -1
        // becomes 0, so of a middle frame only layer 0 is repeated.
        seb.DrawRepeatLayer(g, bar.middle.x, bar.middle.y, isVertical ? -1 : bar.length, isVertical ? bar.length : -1,
                            middle.frame, std::max(middle.layer, 0));
    }
    seb.Draw(g, bar.last.x, bar.last.y, last.frame, last.layer);
}

// All stretched to a thickness.
void DrawThickBar(Seb& seb, Graphics& g, const Pieces& pieces, const Bar& bar, bool isVertical, float thickness) {
    const auto& [first, middle, last] = pieces;
    // Settled once from the middle piece; a -1 passed on would let each piece take its own
    // thickness.
    if (thickness == -1) thickness = isVertical ? middle.box.w : middle.box.h;
    const auto draw = [&](const Piece& piece, const Place& at, float length, Seb::WrapModes along) {
        if (isVertical) {
            seb.DrawRectLayer(g, at.x, at.y, thickness, length, piece.frame, std::max(piece.layer, 0), Seb::Scale,
                              along);
        } else {
            seb.DrawRectLayer(g, at.x, at.y, length, thickness, piece.frame, std::max(piece.layer, 0), along,
                              Seb::Scale);
        }
    };
    // The ends are scaled to the length they already have, so only their thickness changes, while
    // the middle repeats along the bar and keeps its pattern's pitch.
    draw(first, bar.first, isVertical ? first.box.h : first.box.w, Seb::Scale);
    if (bar.length > 0) draw(middle, bar.middle, bar.length, Seb::Repeat);
    draw(last, bar.last, isVertical ? last.box.h : last.box.w, Seb::Scale);
}

}  // namespace

void Seb::DrawHorizontal(Graphics& g, float x, float y, float width, int head) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Frames(*this, head);
    DrawBar(*this, g, pieces, HorizontalFrames(pieces, x, y, width), false);
}

void Seb::DrawHorizontalLayer(Graphics& g, float x, float y, float width, int frame, int headLayer) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Layers(*this, frame, headLayer);
    DrawBar(*this, g, pieces, HorizontalLayers(pieces, x, y, width), false);
}

void Seb::DrawHorizontalRect(Graphics& g, float x, float y, float width, float height, int head) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Frames(*this, head);
    DrawThickBar(*this, g, pieces, HorizontalFrames(pieces, x, y, width), false, height);
}

void Seb::DrawHorizontalRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int headLayer) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Layers(*this, frame, headLayer);
    DrawThickBar(*this, g, pieces, HorizontalLayers(pieces, x, y, width), false, height);
}

void Seb::DrawVertical(Graphics& g, float x, float y, float height, int head) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Frames(*this, head);
    DrawBar(*this, g, pieces, VerticalFrames(pieces, x, y, height), true);
}

void Seb::DrawVerticalLayer(Graphics& g, float x, float y, float height, int frame, int headLayer) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Layers(*this, frame, headLayer);
    DrawBar(*this, g, pieces, VerticalLayers(pieces, x, y, height), true);
}

void Seb::DrawVerticalRect(Graphics& g, float x, float y, float width, float height, int head) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Frames(*this, head);
    DrawThickBar(*this, g, pieces, VerticalFrames(pieces, x, y, height), true, width);
}

void Seb::DrawVerticalRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int headLayer) {
    const LocalFrame local(g, x, y);
    const Pieces pieces = Layers(*this, frame, headLayer);
    DrawThickBar(*this, g, pieces, VerticalRectLayers(pieces, x, y, height), true, width);
}

// The nine frames from head run row by row: 0 to 2 the top, 3 to 5 the middle, 6 to 8 the bottom.
// The middle row is drawn first, so the other two lie over its ends.
void Seb::DrawRect(Graphics& g, float x, float y, float width, float height, int head) {
    const LocalFrame local(g, x, y);
    const Box topLeft(GetBRect(head)), topRight(GetBRect(head + 2)), bottomLeft(GetBRect(head + 6));
    if (topLeft.x < 0) {
        // The bottom row's origin is y + height, so its box's y counts from there: a height of 60,
        // a bottomLeft.y of -3 and a top left box ending at 5 give sides of 52.
        const float length = bottomLeft.y + height - topLeft.Bottom();
        if (length > 0) {
            DrawRepeat(g, x, y + topLeft.Bottom(), -1, length, head + 3);
            DrawRepeat(g, x, y, width, height, head + 4);
            DrawRepeat(g, x + width, y + topRight.Bottom(), -1, length, head + 5);
        }
        DrawHorizontal(g, x, y, width, head);
        // The bottom row chooses its layout by its own first box, not by topLeft.
        DrawHorizontal(g, x, y + height, width, head + 6);
        return;
    }
    width = std::max(width, topLeft.w + topRight.w);
    height = std::max(height, topLeft.h + bottomLeft.h);
    const float length = height - topLeft.h - bottomLeft.h;
    if (length > 0) {
        DrawRepeat(g, x, y + topLeft.h, -1, length, head + 3);
        // Corners of 8 by 8 in a box of 50 by 20 leave a centre of 34 by 4 at x + 8, y + 8.
        DrawRepeat(g, x + topLeft.w, y + topLeft.h, width - topLeft.w - topRight.w, length, head + 4);
        DrawRepeat(g, x + width - topRight.w, y + topRight.h, -1, length, head + 5);
    }
    DrawHorizontal(g, x, y, width, head);
    DrawHorizontal(g, x, y + height - bottomLeft.h, width, head + 6);
}

void Seb::DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int headLayer) {
    const LocalFrame local(g, x, y);
    const auto box = [&](int i) { return Box(GetBRect(frame, headLayer + i)); };
    const Box topLeft = box(0), topRight = box(2), bottomLeft = box(6);
    if (topLeft.x < 0) {
        if (height > 0) {
            DrawRepeatLayer(g, x, y + topLeft.Bottom(), -1, height, frame, headLayer + 3);
            DrawRepeatLayer(g, x, y, width, height, frame, headLayer + 4);
            DrawRepeatLayer(g, x + width - topRight.x, y + topRight.Bottom(), -1, height, frame, headLayer + 5);
        }
        // HorizontalLayers takes the box's y off, so it is added beforehand: with a topLeft.y of
        // -5 the row shows from y - 5. The bottom row gets no such addition and shows from y +
        // height.
        DrawHorizontalLayer(g, x, y + topLeft.y, width, frame, headLayer);
        DrawHorizontalLayer(g, x, y + height, width, frame, headLayer + 6);
        return;
    }
    width = std::max(width, topLeft.w + topRight.w);
    height = std::max(height, topLeft.h + bottomLeft.h);
    const float inner = width - topLeft.w - topRight.w;
    const float length = height - topLeft.h - bottomLeft.h;
    if (inner > 0 && length > 0) {
        // The left and centre layers keep their own offsets, so they line up only if the frame
        // already places them beside and below the corner. The right one has its x cancelled,
        // which ties it to the right edge at any width.
        DrawRepeatLayer(g, x, y, -1, length, frame, headLayer + 3);
        DrawRepeatLayer(g, x, y, inner, length, frame, headLayer + 4);
        DrawRepeatLayer(g, x + width - box(5).x - topRight.w, y, -1, length, frame, headLayer + 5);
    }
    DrawHorizontalLayer(g, x, y, width, frame, headLayer);
    DrawHorizontalLayer(g, x, y + height - bottomLeft.h, width, frame, headLayer + 6);
}

}  // namespace sorel::varnu::ui

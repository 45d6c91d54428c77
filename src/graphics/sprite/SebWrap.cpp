/*
 * Fills an area with one layer of a sprite, with a wrap mode of its own for each axis.
 * DrawRectLayer turns both lengths into pixels and EachSpan cuts each axis into spans; each pair
 * of a row and a column span becomes one draw call. The repeat and ratio methods end there too, so
 * the rules for skipped layers sit in one place.
 */
#include <algorithm>

#include "core/Numbers.h"
#include "graphics/LocalFrame.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {

namespace {

// A stretch of one axis: where it lies in the area, and what it shows of the piece.
struct Span {
    float at;
    float length;
    int source;
    float sourceLength;
};

// Cuts a length into the spans that fill it with a piece of a size.
template <class Draw>
void EachSpan(Seb::WrapModes mode, float length, int size, Draw draw) {
    const auto whole = static_cast<float>(size);
    if (length <= 0) return;
    switch (mode) {
        case Seb::Repeat:
            // A size of 0 would never move the loop on.
            if (size <= 0) return;
            for (float done = 0; done < length; done += whole) {
                // The last tile is cut, not squeezed: a size of 16 over a length of 40 gives 16,
                // 16 and 8.
                const float part = std::min(whole, length - done);
                draw(Span{done, part, 0, part});
            }
            break;
        case Seb::Magnify:
        case Seb::Ratio:
            // A length of 40 stretches all 16 pixels, but one of 10 shows just the first 10 at
            // their own size, where Scale would squeeze in all 16.
            draw(Span{0, length, 0, std::min(whole, length)});
            break;
        case Seb::Scale:
            draw(Span{0, length, 0, whole});
            break;
        case Seb::Clamp:
            if (size <= 0) return;
            draw(Span{0, std::min(whole, length), 0, std::min(whole, length)});
            // The last pixel is stretched over the rest: 16 over 40 adds a span of 24 that shows
            // pixel 15.
            if (whole < length) draw(Span{whole, length - whole, size - 1, 1});
            break;
    }
}

float AxisLength(Seb::WrapModes mode, float length, int size) {
    // Comes before the mode, so -1 means the full size for Ratio too. Otherwise Ratio takes a
    // percentage: 50 of 16 is 8.
    if (length == -1) return static_cast<float>(size);
    return mode == Seb::Ratio ? static_cast<float>(size) * length / 100 : length;
}

}  // namespace

void Seb::DrawRectLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer,
                        WrapModes horizontal, WrapModes vertical) {
    const Sprite sprite = GetSprite(frame, layer);
    const bool isShape = sprite && sprite.TexId() == TEXID_FRECT;
    // Emptiness is tested first because TexId throws on an empty sprite. Of the negative ids only
    // TEXID_FRECT goes on.
    if (!sprite || (sprite.TexId() < 0 && !isShape)) return;
    width = AxisLength(horizontal, width, sprite.W());
    height = AxisLength(vertical, height, sprite.H());

    const LocalFrame local(g, x, y);
    x += static_cast<float>(sprite.X());
    y += static_cast<float>(sprite.Y());
    if (isShape) {
        const int color = sprite.Color();
        g.SetColor(color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF);
    }
    const Ref<Image>& image = FindImage(sprite.TexId(), img(), &Resource->CustomImages());
    EachSpan(vertical, height, sprite.H(), [&](const Span& row) {
        EachSpan(horizontal, width, sprite.W(), [&](const Span& column) {
            if (isShape) {
                g.FillRect(x + column.at, y + row.at, column.length, row.length);
            } else {
                // The small addition keeps a float error from costing a pixel: 7.9999 reaches
                // ToInt as 8.0009.
                g.DrawScaledImage(image, x + column.at, y + row.at, column.length, row.length,
                                  sprite.U() + column.source, sprite.V() + row.source,
                                  ToInt(column.sourceLength + 0.001F), ToInt(row.sourceLength + 0.001F));
            }
        });
    });
}

void Seb::DrawRepeatLayer(Graphics& g, float x, float y, float width, float height, int frame, int layer) {
    DrawRectLayer(g, x, y, width, height, frame, layer, Repeat, Repeat);
}

void Seb::DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame) {
    for (int layer = 0; layer < GetLayersNum(); layer++) DrawRatioLayer(g, x, y, widthRatio, heightRatio, frame, layer);
}

void Seb::DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio, int frame, int layer) {
    // A negative ratio could otherwise come out as -1, the sign for full size.
    if (widthRatio <= 0 || heightRatio <= 0) return;
    const Rect rect = GetBRect(frame, layer);
    const auto part = [](int size, float ratio) {
        return static_cast<float>(ToInt(static_cast<float>(size) * ratio / 100));
    };
    // The piece is cut or repeated, not scaled: 75 percent of 32 shows its first 24 pixels, 150
    // percent one and a half tiles.
    DrawRepeatLayer(g, x, y, part(rect.Width, widthRatio), part(rect.Height, heightRatio), frame, layer);
}

}  // namespace sorel::varnu::ui

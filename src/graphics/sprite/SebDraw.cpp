/*
 * Draws the pieces of an animation, pictures as well as plain shapes, through Graphics. The public
 * overloads differ in where the images and the frame come from, and all end in DrawSprite, mostly
 * by way of DrawLayers. Those that show the current frame first call PushThisFrameRender, which
 * may restart the animation, and only then read currentFrame_. DrawAnchor works by setting
 * offset_, which DrawSprite adds to each piece, and clears it on leaving. DrawSprite undoes its
 * matrix, render mode and flip through guards.
 */
#include <fmt/format.h>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {

namespace {

// Blends by the strength of the sprite, weakened by what the context does already.
void PushBlend(Graphics& g, const Sprite& sprite) {
    int strength = sprite.Color() >> 24 & 0xFF;
    // Inside a context that itself draws at 128, a strength of 128 becomes 128 * 128 / 255 = 64.
    if (g.GetRenderModeOperator() == Graphics::OP_REPL) {
        strength = strength * g.GetRenderModeSrcRatio() / 255;
    }
    // Mode 1 mixes, as what lies beneath keeps the remaining 255 - strength. Modes 2 and 3 keep it
    // whole and add to it or subtract from it.
    switch (sprite.Blend()) {
        case 1:
            g.PushRenderMode(Graphics::OP_ADD, strength, 255 - strength);
            break;
        case 2:
            g.PushRenderMode(Graphics::OP_ADD, strength, 255);
            break;
        case 3:
            g.PushRenderMode(Graphics::OP_SUB, strength, 255);
            break;
        default:
            // DrawSprite pops for every blend other than 0, so an unlisted mode has to push as
            // well.
            g.PushRenderMode();
            break;
    }
}

void DrawShape(Graphics& g, float x, float y, const Sprite& sprite) {
    const int color = sprite.Color();
    const auto width = static_cast<float>(sprite.W());
    const auto height = static_cast<float>(sprite.H());
    // The alpha is left out here; it takes effect only through PushBlend, when the piece blends.
    g.SetColor(color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF);
    switch (sprite.TexId()) {
        case Seb::TEXID_FRECT:
            g.FillRect(x, y, width, height);
            break;
        case Seb::TEXID_RECT:
            g.DrawRect(x, y, width, height);
            break;
        case Seb::TEXID_LINE:
            g.DrawLine(x, y, x + width, y + height);
            break;
        // Other negative texture numbers draw nothing.
        default:
            break;
    }
}

}  // namespace

void Seb::Draw(Graphics& g, float x, float y) {
    PushThisFrameRender();
    DrawLayers(g, x, y, img(), &Resource->CustomImages(), currentFrame_, -1);
}

void Seb::Draw(Graphics& g, float x, float y, const Images& images, int layer) {
    PushThisFrameRender();
    // Without a map of custom images, only the given array is searched.
    DrawLayers(g, x, y, images, nullptr, currentFrame_, layer);
}

void Seb::Draw(Graphics& g, float x, float y, const Images& images, const ImageMap& customImages, int layer) {
    PushThisFrameRender();
    DrawLayers(g, x, y, images, &customImages, currentFrame_, layer);
}

void Seb::Draw(Graphics& g, float x, float y, int frame, int layer) {
    // The flip mark is taken off before wrapping and put back after, as it would spoil the
    // remainder. Frame 12 of 10 becomes 2, still flipped if it was. This overload leaves
    // currentFrame_ and the automatic advance alone.
    frame = GetFlipFrame(Mod(GetRemoveFlipFrame(frame), GetMaxFrame()), IsFlipFrame(frame));
    DrawLayers(g, x, y, img(), &Resource->CustomImages(), frame, layer);
}

void Seb::DrawFrame(Graphics& g, float x, float y, const Images& images, int frame, int layer) {
    // The frame goes on as given, without wrapping.
    DrawLayers(g, x, y, images, nullptr, frame, layer);
}

void Seb::DrawFrame(Graphics& g, float x, float y, const Images& images, const ImageMap& customImages, int frame,
                    int layer) {
    DrawLayers(g, x, y, images, &customImages, frame, layer);
}

void Seb::Draw(Graphics& g, float x, float y, const Images& images, const Sprite& sprite) {
    DrawSprite(g, x, y, images, nullptr, sprite);
}

void Seb::Draw(Graphics& g, float x, float y, const Images& images, const ImageMap& customImages,
               const Sprite& sprite) {
    DrawSprite(g, x, y, images, &customImages, sprite);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int anchor) {
    PushThisFrameRender();
    DrawAnchor(g, x, y, currentFrame_, -1, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int frame, int layer, int anchor) {
    // Set up before the offset, so that it is cleared however the drawing ends; otherwise later
    // draws would be shifted too.
    const Guard clear([&] { ClearOffset(); });
    offset_ = GetAnchorPosition(0, 0, GetFlipFrame(Mod(GetRemoveFlipFrame(frame), GetMaxFrame()), IsFlipFrame(frame)),
                                anchor);
    Draw(g, x, y, frame, layer);
}

std::array<float, 2> Seb::GetAnchorPosition(float x, float y, int frame, int anchor) const {
    const Rect rect = GetBRect(frame);
    // Only an axis that the anchor names is measured from the edge of the rectangle. With a left
    // edge at -8, x grows by 8 and the edge lands on the anchor point. The other axis keeps the
    // animation's origin.
    if ((anchor & (Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT)) != 0) {
        x -= static_cast<float>(rect.X);
    }
    if ((anchor & (Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) != 0) {
        y -= static_cast<float>(rect.Y);
    }
    return Graphics::GetAnchorPositionF(x, y, static_cast<float>(rect.Width), static_cast<float>(rect.Height), anchor);
}

const Ref<Image>& Seb::FindImage(int texId, const Images& images, const ImageMap* customImages) const {
    // The function returns a reference, so the empty result has to outlive the call.
    static const Ref<Image> none;
    if (texId < 0) return none;
    if (customImages != nullptr && !customImages->empty()) {
        const auto custom = customImages->find(texId);
        // A custom image wins over the array, but an empty entry in the map falls through to it.
        if (custom != customImages->end() && custom->second) return custom->second;
    }
    if (texId < images.Length()) {
        // The array is recognised by its address: the resource manager's own goes through
        // GetImage, any other is indexed directly.
        return Resource && &images == &Resource->img ? Resource->GetImage(texId) : images[texId];
    }
    if (Config::PRINT) {
        Log::Info(
            fmt::format("{} のテクスチャIDが画像配列の範囲外を指しています。{}/{}", name_, texId, images.Length()));
    }
    return none;
}

void Seb::DrawLayers(Graphics& g, float x, float y, const Images& images, const ImageMap* customImages, int frame,
                     int layer) {
    // Layer -1 stands for all of them, drawn in ascending order, so that at equal depth later ones
    // lie on top.
    if (layer != -1) {
        DrawSprite(g, x, y, images, customImages, GetSprite(frame, layer));
        return;
    }
    const int layers = GetLayersNum();
    for (int i = 0; i < layers; i++) DrawSprite(g, x, y, images, customImages, GetSprite(frame, i));
}

void Seb::DrawSprite(Graphics& g, float x, float y, const Images& images, const ImageMap* customImages,
                     const Sprite& sprite) {
    if (!sprite.IsDrawn()) return;
    const float px = offset_[0] + static_cast<float>(sprite.X());
    const float py = offset_[1] + static_cast<float>(sprite.Y());
    // Under a local transform everything turns about the animation's origin, not about the piece's own corner.
    const bool isLocal = g.CheckLocalMatrix();
    if (isLocal) {
        // The place goes into the matrix, and x and y stay as they came in.
        g.PushMatrix(Matrix::Translate(px, py));
    } else {
        x += px;
        y += py;
    }
    const bool isBlend = sprite.Blend() != 0;
    if (isBlend) PushBlend(g, sprite);
    // Covers the early return for shapes as well. The guard for the flip is declared later and
    // therefore runs before this one.
    const Guard pop([&] {
        if (isBlend) g.PopRenderMode();
        if (isLocal) g.PopMatrix();
    });

    if (sprite.TexId() < 0) {
        DrawShape(g, x, y, sprite);
        return;
    }
    // 1 flips along U, 2 along V and 3 along both.
    const int flip = sprite.ReverseU() + 2 * sprite.ReverseV();
    if (flip != 0) g.SetFlipMode(flip);
    const Guard unflip([&] {
        if (flip != 0) g.SetFlipMode(Graphics::FLIP_NONE);
    });
    g.DrawImage(FindImage(sprite.TexId(), images, customImages), x, y, sprite.U(), sprite.V(), sprite.W(), sprite.H());
}

}  // namespace sorel::varnu::ui

/*
 * Draws a part of an image into a rectangle. The source is brought into pixels of the real
 * texture, which may be an atlas page or a grayscale copy, then cut to the texture's bounds and
 * turned into texture coordinates. The quad is drawn once for each render pass, either into a mesh
 * or at once. Materials and colours of the passes are kept in the state's render cache, so
 * repeated draws of one texture skip the lookup.
 */
#include <algorithm>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "graphics/FoldedPosition.h"
#include "graphics/GraphicsState.h"
#include "graphics/RenderPass.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageDrawing.h"
#include "host/draw/Painter.h"
#include "host/draw/Texture2D.h"

namespace sorel::varnu::ui {
namespace {

using varnu::graphics::MaterialManager;
using varnu::graphics::MeshBuilder;
using RenderCache = GraphicsState::RenderCache;

// The edge of what is sampled lies a little inside, so that no neighbour shows.
constexpr float INSET = 0.005F;

// Materials and colours of the passes. They are the same for every draw of the texture until the state changes, which
// empties the cache.
const RenderCache& FindPasses(Graphics& g, const Ref<Image>& texture) {
    RenderCache& cache = g.State().renderCache_;
    const int renderQueue = g.State().renderQueue_;
    const int alphaType = texture->GetAlphaType();
    // The alpha type is compared too, because images of different types can share an atlas page,
    // and _drawBitmap sets the type on that page before each draw.
    if (!cache.Empty && cache.Image == texture->Serial() && cache.AlphaType == alphaType &&
        cache.RenderQueue == renderQueue) {
        return cache;
    }
    MaterialManager& materials = MaterialManager::GetInstance();
    const bool atOnce = g.IsRenderGUIMode();
    cache.Reset();
    cache.Count = 0;
    for (Graphics::RenderPass& pass : g.GetRenderPass(texture)) {
        RenderCache::Pass& cached = cache.Passes[static_cast<size_t>(cache.Count++)];
        cached.Color = pass.Begin()[0];
        // Ends the pass at the close of each round, also when the material lookup throws. The
        // colour is read from Begin first, since its alpha helps to choose the material.
        const Guard end([&] { pass.End(); });
        cached.Material = pass.Material
                              ? materials.GetMaterial(pass.Material, texture)
                              : materials.GetMaterial(g, texture, cached.Color.a, false, pass.opaqueTransOrder_);
        // Null means that DrawQuad paints at once instead of collecting.
        cached.Mesh = atOnce ? nullptr : &g.GetMeshManager()->GetMeshBuilder(cached.Material);
    }
    cache.Image = texture->Serial();
    cache.AlphaType = alphaType;
    cache.RenderQueue = renderQueue;
    // Set last, so that a cache left half filled by an exception is not taken for a match.
    cache.Empty = false;
    return cache;
}

void DrawQuad(Graphics& g, const Image& image, const Ref<Image>& texture, const std::array<host::Vec3, 4>& corners,
              const RectangleF& uv) {
    const RenderCache& passes = FindPasses(g, texture);
    for (int i = 0; i < passes.Count; i++) {
        const RenderCache::Pass& pass = passes.Passes[static_cast<size_t>(i)];
        if (pass.Mesh) {
            // The mesh takes the width and height of the texture area, while the painter below
            // takes its right and bottom edges.
            pass.Mesh->AddQuad(corners, uv.left, uv.top, uv.Width(), uv.Height(), pass.Color);
            continue;
        }
        pass.Material->SetPass();
        host::Painter::GetInstance().DrawQuad(corners, uv.left, uv.top, uv.right, uv.bottom, pass.Color);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(&image, 1);
    }
}

// Into texture coordinates, which count from the bottom: the rectangle's top is the lower edge.
RectangleF ToTexture(const RectangleF& source, const host::Texture& texture) {
    const auto width = static_cast<float>(texture.Width());
    const auto height = static_cast<float>(texture.Height());
    // The left and top edges move in by one INSET, the right and bottom by two. For a source of 0,
    // 0, 64, 32 in a 256 by 256 texture, the vertical range runs from 224.01 / 256 to 255.995 /
    // 256.
    return {(source.left + INSET) / width, (height - source.bottom + 2 * INSET) / height,
            (source.right - 2 * INSET) / width, (height - source.top - INSET) / height};
}

}  // namespace

void Graphics::_drawBitmap(const Ref<Image>& image, float dx, float dy, float width, float height, float sx, float sy,
                           float swidth, float sheight) {
    GraphicsState& s = *state_;
    image->CheckUse();
    // Callers give the source in the image's standard size. If that is 100 wide and the image has
    // 200 pixels, sx 10 and swidth 30 become 20 and 60. The axes scale separately, a standard size
    // below 1 leaves its axis alone, and the destination is not scaled.
    if (!image->HasOptimize() || !image->optimizeSeb_.empty()) {
        const auto toPixels = [](int size, int standard, float& source, float& length) {
            if (standard < 1) return;
            const float scale = static_cast<float>(size) / static_cast<float>(standard);
            source *= scale;
            length *= scale;
        };
        toPixels(image->width_, image->standardWidth_, sx, swidth);
        toPixels(image->height_, image->standardHeight_, sy, sheight);
    }

    const Ref<Image>* texture = &image;
    RectangleF source(sx, sy, sx + swidth, sy + sheight);
    if (const Ptr<const AtlasRegion> region = image->PackedRegion()) {
        // FindPasses reads the alpha type from the texture, so the page has to take over that of
        // the image drawn now.
        texture = &region->Atlas->GetImage();
        (*texture)->SetAlphaType(image->GetAlphaType());
        const auto x = static_cast<float>(region->X);
        const auto y = static_cast<float>(region->Y);
        // Moves the source to the image's place on the page: with X = 128, 0 to 32 becomes 128 to
        // 160.
        source = {source.left + x, source.top + y, source.right + x, source.bottom + y};
    }
    if (s.blendMode_.mode == BLEND_GRAYSCALE && (*texture)->GetImage().As<host::Texture2D>()) {
        texture = &GetGrayscale(*this, image, **texture, sx, sy, source);
        (*texture)->checkCount_ = Config::checkCount_;  // or it would expire while it is shown
        // The grayscale texture holds just the part that was cut out, so the source starts again
        // at 0.
        source = {0, 0, swidth, sheight};
    }
    if (!(*texture)->GetImage()) return;

    const RectangleF place(dx, dy, dx + width, dy + height);
    // Remembered so that the guard pops exactly when a push was made, including on the early
    // return below.
    const bool hasQueue = image->renderQueue_ != 0;
    if (hasQueue) PushRenderQueue(s.renderQueue_ + image->renderQueue_);
    const Guard popQueue([&] {
        if (hasQueue) PopRenderQueue();
    });
    const FoldedPosition position(*this, dx, dy);
    // Touch areas are added before the source is cut, so they are there even if no pixel is left
    // to draw.
    if (s.isGUI_) AddTouchAreas(*image, dx, dy, source.left, source.top);

    const host::Texture& pixels = *(*texture)->GetImage();
    // Only the source is cut. The destination keeps its size, so what remains of the source fills
    // all of it.
    const RectangleF inside(std::max(source.left, 0.0F), std::max(source.top, 0.0F),
                            std::min(source.right, static_cast<float>(pixels.Width())),
                            std::min(source.bottom, static_cast<float>(pixels.Height())));
    if (inside.Width() <= 0 || inside.Height() <= 0) return;

    // This may flush meshes under the old clip, so it has to come before the quad is added.
    UpdateGLClip();
    // Half on each side, so the quad grows by imageExpand_ in total around the same centre.
    const float expand = GraphicsState::imageExpand_ / 2;
    const RectangleF quad(dx - expand, dy - expand, dx + width + expand, dy + height + expand);
    // The flag is on only while the corners are computed, so other transforms do not see it.
    s.callDrawBitmap_ = true;
    const std::array<host::Vec3, 4> corners = GetTransRectGL(quad, &place);
    s.callDrawBitmap_ = false;
    DrawQuad(*this, *image, *texture, corners, ToTexture(inside, pixels));

    if (s.isGUI_) DrawTasks(*this, *image, {dx, dy, dx + width, dy + height}, source);
    // Counts the source pixels really sampled, not the size on screen.
    CountImage(*image, inside.Width() * inside.Height());
}

}  // namespace sorel::varnu::ui

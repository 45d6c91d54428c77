/*
 * Draws an indexed triangle list, textured from an image or in plain colours. DrawPolygons checks
 * the arrays, moves the vertices to drawing coordinates, and then goes through the passes that
 * GetRenderPass returns. For each pass DrawPass draws at once in GUI render mode, or else adds the
 * list to the mesh of the pass's material. Positions are computed once; the colours are made anew
 * for each pass.
 */
#include <algorithm>
#include <limits>
#include <numeric>
#include <vector>

#include "base/math/VarnuMath.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "graphics/FoldedPosition.h"
#include "graphics/GraphicsState.h"
#include "graphics/RenderPass.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/image/Image.h"
#include "graphics/image/ImageDrawing.h"
#include "host/draw/Painter.h"
#include "host/draw/Texture.h"

namespace sorel::varnu::ui {
namespace {

using varnu::graphics::Material;
using varnu::graphics::MaterialManager;
using varnu::graphics::MeshBuilder;
using Vertex = host::Painter::Vertex;

// Needs at least one colour, as it divides by their number; DrawPolygons has returned by then for
// an empty list.
float MeanAlpha(std::span<const host::Color> colors) {
    const float sum = std::accumulate(colors.begin(), colors.end(), 0.0F,
                                      [](float alpha, const host::Color& color) { return alpha + color.a; });
    const float mean = sum / static_cast<float>(colors.size());
    // Rounding in the sum can leave opaque colours just below 1, so 0.9995 counts as 1.
    return mean >= 0.999F ? 1 : mean;
}

void DrawPass(Graphics& g, const Graphics::RenderPass& pass, const Ref<Image>& texture, std::span<Vertex> vertices,
              std::span<const host::Color> colors, std::span<const int> indicies) {
    MaterialManager& materials = MaterialManager::GetInstance();
    const Ref<Material>& material =
        pass.Material ? materials.GetMaterial(pass.Material, texture)
                      : materials.GetMaterial(g, texture, colors, MeanAlpha(colors), false, pass.opaqueTransOrder_);
    for (size_t i = 0; i < vertices.size(); i++) vertices[i].color = colors[i];
    if (g.IsRenderGUIMode()) {
        static std::vector<Vertex> corners;
        corners.clear();
        // DrawTriangles gets plain corners without indices, so shared ones are written out: two
        // triangles over 4 vertices become 6 corners.
        for (const int index : indicies) corners.push_back(vertices[static_cast<size_t>(index)]);
        material->SetPass();
        host::Painter::GetInstance().DrawTriangles(corners);
        return;
    }
    MeshBuilder& mesh = g.GetMeshManager()->GetMeshBuilder(material);
    mesh.ReadyAddition();
    for (const auto& [position, texcoord, color] : vertices) mesh.AddVertex(position, texcoord.x, texcoord.y, color);
    mesh.AddIndicies(indicies);
}

void CountTriangles(Image& image, std::span<const float> texCoords, std::span<const int> indicies) {
    float area = 0;
    const auto coordinate = [&](size_t corner, size_t axis) {
        return texCoords[static_cast<size_t>(indicies[corner]) * 2 + axis];
    };
    for (size_t i = 0; Config::COUNT_ENABLE && i + 2 < indicies.size(); i += 3) {
        area += VarnuMath::GetTriangleArea(coordinate(i, 0), coordinate(i, 1), coordinate(i + 1, 0),
                                           coordinate(i + 1, 1), coordinate(i + 2, 0), coordinate(i + 2, 1));
    }
    CountImage(image, area);
}

}  // namespace

void Graphics::DrawPolygons(const Ref<Image>& image, std::span<const float> verticies, std::span<const float> texCoords,
                            std::span<const int> colors, std::span<const int> indicies,
                            const std::optional<std::array<float, 2>>& pivot) {
    // Three floats a vertex: x, y and z. Ten floats make 3 vertices and the last one is ignored.
    const size_t count = verticies.size() / 3;
    const bool textured = image && !texCoords.empty();
    const auto check = [](size_t needed, size_t given) {
        // Reports the highest index that would be read: 4 vertices need 8 texture coordinates, so
        // with 6 given it names index 7.
        if (needed > given) ThrowIndexOutOfRange(static_cast<long long>(needed) - 1, static_cast<long long>(given));
    };
    if (textured) check(count * 2, texCoords.size());
    if (!colors.empty()) check(count, colors.size());
    // The cast turns a negative index into a huge one, so one comparison refuses both ends. An
    // empty list with indices throws too, as the count is tested after this.
    for (const int index : indicies) check(static_cast<size_t>(static_cast<unsigned>(index)) + 1, count);
    if (count == 0) return;
    const auto sample = Profiler::BeginSample("DrawPolygons");

    // Without a pivot the list turns about its top left corner.
    GraphicsState& s = *state_;
    std::array<float, 2> place = {std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    if (pivot) {
        place = *pivot;
    } else {
        for (size_t i = 0; i < count; i++) {
            place = {std::min(place[0], verticies[i * 3]), std::min(place[1], verticies[i * 3 + 1])};
        }
        for (float& axis : place) axis += GraphicsState::imageExpand_ / 2;
    }
    auto [x, y] = place;
    // May move x and y, while place keeps the point as it was; the difference shifts the vertices
    // below together.
    const FoldedPosition position(*this, x, y);

    const Ref<Image>* texture = &image;
    float left = 0;
    float top = 0;
    if (image) {
        if (const Ptr<const AtlasRegion> region = image->PackedRegion()) {
            texture = &region->Atlas->GetImage();
            (*texture)->SetAlphaType(image->GetAlphaType());
            left = static_cast<float>(region->X);
            top = static_cast<float>(region->Y);
        }
        (*texture)->CheckUse();
        if (!(*texture)->GetImage()) return;
    }

    static std::vector<Vertex> vertices;
    static std::vector<host::Color> vertexColors;
    vertices.resize(count);
    vertexColors.resize(count);
    const host::Color plain = ArgbToColor(image ? WHITE : s.color_);
    for (size_t i = 0; i < count; i++) {
        const float* from = &verticies[i * 3];
        // With a pivot moved from 10 to 0, a vertex at 15 goes to 5 before the transform. Its z is
        // then taken from the list untransformed.
        vertices[i].position = GetTransPointGL(from[0] + x - place[0], from[1] + y - place[1]);
        vertices[i].position.z = from[2];
        vertexColors[i] = colors.empty() ? plain : ArgbToColor(colors[i]);
        if (!textured) continue;
        const host::Texture& pixels = *(*texture)->GetImage();
        const auto height = static_cast<float>(pixels.Height());
        // The vertical coordinate counts from the bottom. In a 100 by 200 atlas with the region at
        // 10, 20, the coordinate 5, 30 gives 0.15 and (200 - 50) / 200 = 0.75.
        vertices[i].texcoord = {(texCoords[i * 2] + left) / static_cast<float>(pixels.Width()),
                                (height - (texCoords[i * 2 + 1] + top)) / height};
    }

    const bool hasQueue = textured && image->renderQueue_ != 0;
    // The image's queue is an offset to the current one, and the guard takes it back even when
    // drawing throws.
    if (hasQueue) PushRenderQueue(s.renderQueue_ + image->renderQueue_);
    const Guard popQueue([&] {
        if (hasQueue) PopRenderQueue();
    });
    UpdateGLClip();
    for (RenderPass& pass : GetRenderPass(*texture, vertexColors)) {
        const std::span<const host::Color> passColors = image ? pass.Begin() : pass.BeginShape();
        const Guard endPass([&] { pass.End(); });
        DrawPass(*this, pass, textured ? *texture : Ref<Image>(), vertices, passColors, indicies);
        if (Log::IsLoggingDrawCall && IsRenderGUIMode()) Log::AddLogDrawCall(image.Get(), 1);
    }
    if (textured) {
        // Counted once, however many passes there were, and from the image's own coordinates
        // without the atlas offset.
        CountTriangles(*image, texCoords, indicies);
    } else if (Config::COUNT_ENABLE) {
        Config::drawShapeCount_++;
    }
}

}  // namespace sorel::varnu::ui

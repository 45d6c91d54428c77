/*
 * Draws quads, triangles and thin lines through one template that runs once for each render pass
 * of the colour. In GUI mode the corners go straight to the painter; otherwise they are added to
 * the mesh builder of the pass's material. The forms without a colour take the current one of the
 * graphics and count the call as a shape.
 */
#include "graphics/ShapeDrawing.h"

#include <array>
#include <vector>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "graphics/RenderPass.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/backend/MeshManager.h"
#include "host/draw/Painter.h"

namespace sorel::varnu::ui {
namespace {

using varnu::graphics::Material;
using varnu::graphics::MaterialManager;
using varnu::graphics::MeshBuilder;

// The indices of that many quads or triangles. The list only grows, and every shape uses its beginning.
template <int CORNERS>
std::span<const int> Indicies(size_t corners) {
    // One list for each CORNERS. The span that is returned points into it and holds until a longer
    // request makes it grow.
    static std::vector<int> indicies;
    constexpr std::array<int, 6> QUAD = {0, 1, 2, 0, 2, 3};
    constexpr size_t PER_PIECE = CORNERS == 4 ? 6 : 3;
    // Whole pieces only: six corners of quads give one quad and six indices.
    const size_t count = corners / CORNERS * PER_PIECE;
    for (size_t i = indicies.size(); i < count; i++) {
        // The first corner of the piece plus the offset in it: for quads, i = 7 gives 4 + 1 = 5.
        // Triangles use just the first three offsets.
        indicies.push_back(static_cast<int>(i / PER_PIECE * CORNERS) + QUAD[i % PER_PIECE]);
    }
    return {indicies.data(), count};
}

template <int CORNERS>
void DrawShape(Graphics& g, std::span<const host::Vec3> corners, std::string_view name, int color) {
    MaterialManager& materials = MaterialManager::GetInstance();
    for (Graphics::RenderPass& pass : g.GetRenderPass(Graphics::ArgbToColor(color))) {
        // A shape has a single colour, so the first entry is enough. It is copied, as the span
        // ends with the next pass.
        const host::Color c = pass.BeginShape()[0];
        // Closes the pass even when the material or the drawing throws, so its modes don't leak
        // into the next one.
        const Guard end([&] { pass.End(); });
        const Ref<Material>& material =
            pass.Material ? materials.GetMaterial(pass.Material, nullptr) : materials.GetMaterial(g, nullptr, c.a);
        if (g.IsRenderGUIMode()) {
            material->SetPass();
            host::Painter& painter = host::Painter::GetInstance();
            if constexpr (CORNERS == 4) {
                painter.DrawQuads(corners, c);
            } else if constexpr (CORNERS == 3) {
                painter.DrawTriangles(corners, c);
            } else {
                painter.DrawLines(corners, c);
            }
            if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(std::string(name), 1);
        } else if constexpr (CORNERS > 2) {
            MeshBuilder& mesh = g.GetMeshManager()->GetMeshBuilder(material);
            mesh.ReadyAddition();
            for (const host::Vec3& corner : corners) mesh.AddVertex(corner, c);
            mesh.AddIndicies(Indicies<CORNERS>(corners.size()));
        }
    }
}

template <int CORNERS>
void DrawCounted(Graphics& g, std::span<const host::Vec3> corners, std::string_view name) {
    DrawShape<CORNERS>(g, corners, name, g.GetColor());
    // Once for each call, however many passes it took.
    if (Config::COUNT_ENABLE) Config::drawShapeCount_++;
}

}  // namespace

void DrawQuads(Graphics& g, std::span<const host::Vec3> corners, std::string_view name, int color) {
    DrawShape<4>(g, corners, name, color);
}
void DrawQuads(Graphics& g, std::span<const host::Vec3> corners, std::string_view name) {
    DrawCounted<4>(g, corners, name);
}
void DrawTriangles(Graphics& g, std::span<const host::Vec3> corners, std::string_view name) {
    DrawCounted<3>(g, corners, name);
}
void DrawTriangles(Graphics& g, std::span<const host::Vec3> corners, std::string_view name, int color) {
    DrawShape<3>(g, corners, name, color);
}
void DrawThinLines(Graphics& g, std::span<const host::Vec3> ends, std::string_view name) {
    DrawCounted<2>(g, ends, name);
}

}  // namespace sorel::varnu::ui

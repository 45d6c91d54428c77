#pragma once

#include <array>
#include <span>
#include <vector>

#include "core/Ref.h"
#include "graphics/RectangleF.h"
#include "host/draw/Color.h"
#include "host/draw/HostMesh.h"
#include "host/draw/Vec2.h"
#include "host/draw/Vec3.h"

namespace sorel::varnu::graphics {

class Material;
class MeshManager;

// Collects the triangles of one material. A primitive starts with ReadyAddition, gives its vertices and then its
// indices, which count from 0; AddQuad does all of it. Each primitive lies a little nearer than the one before. The
// storage stays from frame to frame.
class MeshBuilder {
public:
    // As many triangles as one mesh of the host takes.
    struct Group {
        host::HostMesh mesh;
        std::vector<host::Vec3> verticies;
        std::vector<host::Vec2> texcoords;
        std::vector<host::Color> colors;  // none when the material ignores them
        std::vector<int> indicies;
        int head = 0;                     // the primitive's first vertex
        std::vector<int> removeIndicies;  // places in indicies that wait for removal
        bool change = false;              // the mesh isn't up to date

        int IndexCount() const { return static_cast<int>(indicies.size()); }
    };
    // What was added at one depth layer.
    struct Layer {
        explicit Layer(int number);

        const int layer;
        std::vector<Own<Group>> groups;  // drawn in this order
        int currentGroup = 0;            // those behind it are empty

        Group& Current() const { return *groups[static_cast<size_t>(currentGroup)]; }
        int GetIndexCount() const;
    };

    MeshBuilder(MeshManager& manager, const Ref<Material>& material);
    ~MeshBuilder();

    void Reset();                                          // for the next frame
    bool IsTranslucent() const { return isTranslucent_; }  // and so drawn in the order of its primitives

    void ReadyAddition();
    void AddVertex(const host::Vec3& position, const host::Color& color) { AddVertex(position, 0, 0, color); }
    void AddVertex(const host::Vec3& position, float u, float v) { AddVertex(position, u, v, {1, 1, 1, 1}); }
    void AddVertex(const host::Vec3& position, float u, float v, const host::Color& color);
    void AddVertex(float x, float y, float z, const host::Color& color) { AddVertex({x, y, z}, 0, 0, color); }
    void AddVertex(float x, float y, float z, float u, float v) { AddVertex({x, y, z}, u, v, {1, 1, 1, 1}); }
    void AddVertex(float x, float y, float z, float u, float v, const host::Color& color) {
        AddVertex({x, y, z}, u, v, color);
    }
    void AddIndex(int tris) { AddIndicies({&tris, 1}); }
    void AddIndicies(std::span<const int> tris);
    void AddTriangleIndicies();
    void AddQuadIndicies();

    // Corners in turn, from the one at (tu, tv + th) over (tu + tw, tv + th).
    void AddQuad(std::span<const host::Vec3, 4> corners, float tu, float tv, float tw, float th,
                 const host::Color& color = {1, 1, 1, 1});
    void AddQuad(const RectangleF& rect, float tu, float tv, float tw, float th,
                 const host::Color& color = {1, 1, 1, 1});

    bool HasVertexColor() const { return vertexColor_; }
    int GetTriangleCount() const;
    int GetVertexCount() const;
    const Ref<Material>& GetMaterial() const { return material_; }
    const std::vector<Own<Layer>>& Layers() const { return layers_; }  // in the order of their first use

    // Off: primitives keep one depth, whatever their order. For all builders.
    static bool DepthStepEnable() { return depthStepEnable_; }
    static void SetDepthStepEnable(bool enable) { depthStepEnable_ = enable; }

    int emptyFrames = 0;  // ends of frames without a triangle, counted by the manager

private:
    Layer& GetLayer();
    void Append(const host::Vec3& position, const host::Vec2& texcoord, const host::Color& color);

    inline static bool depthStepEnable_ = true;

    MeshManager& manager_;
    const Ref<Material> material_;
    const bool vertexColor_;
    const bool isTranslucent_;
    const float depthScale_;
    const float depthStep_;
    std::vector<Own<Layer>> layers_;
    Layer* currentLayer_;
    Group* currentGroup_;
};

}  // namespace sorel::varnu::graphics

namespace sorel {
using varnu::graphics::MeshBuilder;
}

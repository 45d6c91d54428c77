#pragma once

#include <cstdint>
#include <span>

#include "host/draw/Color.h"
#include "host/draw/Vec2.h"
#include "host/draw/Vec3.h"

namespace sorel::host {

// Triangles that stay on the graphics card and are drawn again and again with Painter::DrawMesh.
class HostMesh {
public:
    HostMesh() = default;
    ~HostMesh();
    HostMesh(const HostMesh&) = delete;
    HostMesh& operator=(const HostMesh&) = delete;

    // Takes copies. Give only the part of an array that is in use. Without colours the mesh is white, without texture
    // coordinates they are 0. ArgumentException when lengths differ or an index names no vertex.
    void Set(std::span<const Vec3> positions, std::span<const Vec2> texcoords, std::span<const Color> colors,
             std::span<const int> triangles);

    int VertexCount() const { return vertexCount_; }
    int IndexCount() const { return indexCount_; }

private:
    friend class Painter;
    uint32_t array_ = 0;
    uint32_t vertices_ = 0;
    uint32_t indices_ = 0;
    int vertexCount_ = 0;
    int indexCount_ = 0;
};

}  // namespace sorel::host

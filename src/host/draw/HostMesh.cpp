/*
 * Checks a mesh's arrays, packs them into one vertex per position and uploads them into buffers
 * that the mesh owns. The graphics objects are made by the first Set, so a mesh can exist before
 * the graphics library is open. Painter::DrawMesh then draws from the vertex array, within the
 * index count kept here.
 */
#include "host/draw/HostMesh.h"

#include <vector>

#include "core/Exception.h"
#include "host/draw/Painter.h"
#include "host/draw/gl/Batch.h"

namespace sorel::host {

HostMesh::~HostMesh() {
    gl::Discard(gl::Kind::VERTEX_ARRAY, array_);
    gl::Discard(gl::Kind::BUFFER, vertices_);
    gl::Discard(gl::Kind::BUFFER, indices_);
}

void HostMesh::Set(std::span<const Vec3> positions, std::span<const Vec2> texcoords, std::span<const Color> colors,
                   std::span<const int> triangles) {
    // All checks come before the first change, so a refused call leaves the mesh as it was.
    if ((!texcoords.empty() && texcoords.size() != positions.size()) ||
        (!colors.empty() && colors.size() != positions.size())) {
        throw ArgumentException("A mesh needs as many colours and texture coordinates as positions.");
    }
    for (int index : triangles) {
        if (index < 0 || static_cast<size_t>(index) >= positions.size()) {
            throw ArgumentException("A triangle names a vertex that the mesh doesn't have.");
        }
    }

    // All meshes share it, so Set must not run on two threads at once.
    static std::vector<gl::Vertex> buffer;  // kept, since meshes of the running frame come again and again
    buffer.resize(positions.size());
    const auto white = gl::Vertex::Pack({1, 1, 1, 1});
    for (size_t i = 0; i < positions.size(); i++) {
        const Vec2 texcoord = texcoords.empty() ? Vec2{} : texcoords[i];
        buffer[i] = {positions[i].x, positions[i].y, positions[i].z,
                     texcoord.x,     texcoord.y,     colors.empty() ? white : gl::Vertex::Pack(colors[i])};
    }

    if (array_ == 0) {
        Painter::GetInstance();  // opens the graphics library
        glGenVertexArrays(1, &array_);
        glGenBuffers(1, &vertices_);
        glGenBuffers(1, &indices_);
        // The vertex array remembers the index buffer and the layout, so both are set only once.
        // The layout refers to the vertex buffer bound at that moment, which is why it comes last.
        glBindVertexArray(array_);
        glBindBuffer(GL_ARRAY_BUFFER, vertices_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
        gl::Batch::DescribeVertices();
    }
    glBindVertexArray(array_);
    // Unlike the index buffer, this binding isn't part of the vertex array and has to be made each
    // time.
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(buffer.size() * sizeof(gl::Vertex)), buffer.data(),
                 GL_DYNAMIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size_bytes()), triangles.data(),
                 GL_DYNAMIC_DRAW);
    vertexCount_ = static_cast<int>(positions.size());
    indexCount_ = static_cast<int>(triangles.size());
}

}  // namespace sorel::host

/*
 * Records the vertices, meshes and clears of one game frame through the batch's listener calls,
 * then draws them again from its own copies. They are kept as stretches in drawing order, a new
 * one starting at a clear or when the framebuffer or matrix changes. RecordFrame must come first:
 * it fills the stretches and proves them by a second drawing, after which Send can repeat them as
 * often as wanted.
 */
#include "game/FrameQuads.h"

#include <algorithm>
#include <cstring>

#include "core/Exception.h"
#include "host/Loop.h"
#include "host/draw/Painter.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/draw/gl/Program.h"

namespace sorel::game::bench {
namespace {

using host::Painter;

template <class T>
std::vector<T> ReadBuffer(GLenum kind) {
    GLint size = 0;
    glGetBufferParameteriv(kind, GL_BUFFER_SIZE, &size);
    const auto* const first = static_cast<const T*>(glMapBufferRange(kind, 0, size, GL_MAP_READ_BIT));
    std::vector<T> content(first, first + size / sizeof(T));
    glUnmapBuffer(kind);
    return content;
}

// Two triangles form a quad when they share the diagonal from the first to the third corner, as in
// 0 1 2, 0 2 3.
bool StartsWithQuad(std::span<const uint32_t> indices) {
    return indices.size() >= 6 && indices[3] == indices[0] && indices[4] == indices[2];
}

}  // namespace

void FinishDrawing() {
    Painter::GetInstance().Flush();
    glFinish();
}

FrameQuads::Target FrameQuads::Target::Bound() {
    Target target;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target.framebuffer);
    glGetIntegerv(GL_VIEWPORT, target.viewport.data());
    return target;
}

void FrameQuads::Target::Bind() const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(viewport[0], viewport[1], viewport[2], viewport[3]);
}

void FrameQuads::RecordFrame() {
    // What was batched before this frame must be flushed before the listener is set, or it would
    // be recorded too.
    FinishDrawing();
    stretches_.clear();
    Batch::listener = this;
    host::Loop::GetInstance().Step();
    // Flushes the last vertices of the frame while the listener still hears them.
    FinishDrawing();
    Batch::listener = nullptr;
    CheckPicture();
}

void FrameQuads::CheckPicture() {
    host::Screen& screen = host::Screen::GetInstance();
    const Ref<host::Texture2D> drawn = screen.Capture();
    // Magenta replaces the drawn picture, so that a missing quad shows as a difference rather than
    // as the old pixels.
    Painter::GetInstance().Clear(true, true, true, {1, 0, 1, 1});
    Send();
    const Ref<host::Texture2D> sent = screen.Capture();
    if (std::memcmp(drawn->Pixels().data(), sent->Pixels().data(), drawn->Pixels().size_bytes()) != 0) {
        throw InvalidOperationException("The recorded quads don't make the picture of their frame.");
    }
}

void FrameQuads::Send() {
    for (const Stretch& stretch : stretches_) {
        stretch.target.Bind();
        if (const auto& clear = stretch.clear) {
            Painter::GetInstance().Clear(clear->color, clear->depth, clear->stencil, clear->value);
        }
        batch_.Forget();
        batch_.SetProjection(stretch.transform);
        for (const auto& [pass, shape, vertices] : stretch.runs) {
            std::ranges::copy(vertices, batch_.Add(pass, shape, static_cast<int>(vertices.size())));
        }
        batch_.Flush();
    }
    glFinish();
}

int FrameQuads::Count() const {
    // A triangle adds three corners, so two quads and four triangles, with 8 + 12 corners, count
    // as five.
    size_t corners = 0;
    for (const Stretch& stretch : stretches_) {
        for (const Run& run : stretch.runs) corners += run.vertices.size();
    }
    return static_cast<int>(corners / 4);
}

void FrameQuads::OnVertices(const host::gl::Pass& pass, const host::Matrix4& transform, Batch::Shape shape,
                            std::span<const Vertex> vertices) {
    const Target target = Target::Bound();
    // A stretch that has only a clear so far takes on the matrix of the first vertices that follow
    // it.
    const bool goesOn = !stretches_.empty() && stretches_.back().target.framebuffer == target.framebuffer &&
                        (stretches_.back().runs.empty() || stretches_.back().transform == transform);
    if (!goesOn) stretches_.push_back({target});
    stretches_.back().transform = transform;
    stretches_.back().runs.push_back({pass, shape, {vertices.begin(), vertices.end()}});
}

// A mesh lies only on the graphics card, behind the vertex array that is bound.
void FrameQuads::OnMesh(const host::gl::Pass& pass, const host::Matrix4& transform, int firstIndex, int indexCount) {
    GLint buffer = 0;
    glGetVertexAttribiv(host::gl::POSITION, GL_VERTEX_ATTRIB_ARRAY_BUFFER_BINDING, &buffer);
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    const std::vector<Vertex> vertices = ReadBuffer<Vertex>(GL_ARRAY_BUFFER);
    const std::vector<uint32_t> indices = ReadBuffer<uint32_t>(GL_ELEMENT_ARRAY_BUFFER);
    for (auto rest = std::span(indices).subspan(firstIndex, indexCount); rest.size() >= 3;) {
        const bool quad = StartsWithQuad(rest);
        // A quad's fourth corner is the last of its six indices. A triangle repeats its third
        // corner here, which keeps the read within its three indices, and the span below leaves
        // the repeat out.
        const std::array corners{vertices[rest[0]], vertices[rest[1]], vertices[rest[2]], vertices[rest[quad ? 5 : 2]]};
        OnVertices(pass, transform, quad ? Batch::Shape::QUADS : Batch::Shape::TRIANGLES,
                   std::span(corners).first(quad ? 4 : 3));
        rest = rest.subspan(quad ? 6 : 3);
    }
}

void FrameQuads::OnClear(bool color, bool depth, bool stencil, const host::Color& value) {
    stretches_.push_back({Target::Bound(), Clear{color, depth, stencil, value}});
}

}  // namespace sorel::game::bench

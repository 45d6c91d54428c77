/*
 * Gathers vertices in one array, split into runs of equal pass and shape, and on Flush uploads the
 * array once and draws the runs in the order they came. A mesh has its own vertex array, so
 * DrawMesh flushes what is waiting before it draws, which keeps that order. Both go through Use,
 * which sets only the GL state that differs from the last pass and so depends on Forget being
 * called after foreign changes. One projection serves a whole flush, so it may be replaced only
 * when nothing is waiting.
 */
#include "host/draw/gl/Batch.h"

#include <algorithm>
#include <cstddef>

#include "host/draw/gl/Program.h"

namespace sorel::host::gl {
namespace {

constexpr int INDICES_PER_QUAD = 6;

void MakeQuadIndices() {
    std::vector<uint16_t> indices;
    indices.reserve(Batch::MAX_VERTICES / 4 * INDICES_PER_QUAD);
    for (int corner = 0; corner < Batch::MAX_VERTICES; corner += 4) {
        // Each quad becomes the triangles 0-1-2 and 0-2-3, so its corners must follow one another
        // round the edge. The second quad gets 4, 5, 6, 4, 6, 7.
        for (int offset : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(corner + offset));
    }
    GLuint buffer = 0;
    glGenBuffers(1, &buffer);
    // This binding is stored in the bound vertex array, so the batch's own must be bound by now.
    // Flush then gets the indices back just by binding that array.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint16_t)), indices.data(),
                 GL_STATIC_DRAW);
}

void Switch(GLenum what, bool on) { on ? glEnable(what) : glDisable(what); }

void UseBlend(Shader::Blend blend) {
    using enum Shader::Blend;
    Switch(GL_BLEND, blend != NONE && blend != KEEP);
    // KEEP leaves the colours as they are, so that a draw can change the stencil or depth alone.
    const GLboolean writes = blend != KEEP;
    glColorMask(writes, writes, writes, writes);
    const bool subtracts = blend == SUBTRACT || blend == SUBTRACT_HALF;
    // The reversed form takes the source from what is already there, not the other way round.
    glBlendEquation(subtracts ? GL_FUNC_REVERSE_SUBTRACT : GL_FUNC_ADD);
    switch (blend) {
        case NONE:
        case KEEP:
            break;
        case NORMAL:
            // Alpha has its own factors so that coverage adds up: 0.5 over 0.5 gives 0.5 + 0.5 *
            // 0.5 = 0.75, where GL_SRC_ALPHA would give 0.5.
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case FADE:
            // The source's colour counts for nothing; its alpha only dims what is there. An alpha
            // of 0.25 leaves three quarters of the colour.
            glBlendFuncSeparate(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case ADD:
        case SUBTRACT:
            glBlendFunc(GL_SRC_ALPHA, GL_ONE);
            break;
        case SUBTRACT_HALF:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
    }
}

void UseStencil(Shader::Stencil stencil) {
    using enum Shader::Stencil;
    Switch(GL_STENCIL_TEST, stencil != IGNORE);
    // The reference is also what GL_REPLACE writes: 1 for SET, 0 for RESET. INSIDE passes where
    // the stored value isn't 0.
    glStencilFunc(stencil == INSIDE ? GL_NOTEQUAL : GL_ALWAYS, stencil == SET ? 1 : 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, stencil == SET || stencil == RESET ? GL_REPLACE : GL_KEEP);
}

void UseDepth(bool test, bool write) {
    // GL writes no depth while the test is off, so a pass that only writes turns it on with
    // GL_ALWAYS.
    Switch(GL_DEPTH_TEST, test || write);
    glDepthFunc(test ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(write);
}

}  // namespace

std::array<uint16_t, 4> Vertex::Pack(const Color& color) {
    auto pack = [](float channel) { return static_cast<uint16_t>(std::clamp(channel, 0.0f, 1.0f) * 65535 + 0.5f); };
    return {pack(color.r), pack(color.g), pack(color.b), pack(color.a)};
}

Batch::Batch() : vertices_(MAX_VERTICES) {
    glGenVertexArrays(1, &vertexArray_);
    glBindVertexArray(vertexArray_);
    glGenBuffers(1, &vertexBuffer_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    DescribeVertices();
    MakeQuadIndices();
    glBindVertexArray(0);
}

void Batch::DescribeVertices() {
    auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    glEnableVertexAttribArray(POSITION);
    glEnableVertexAttribArray(TEXCOORD);
    glEnableVertexAttribArray(COLOR);
    glVertexAttribPointer(POSITION, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, x)));
    glVertexAttribPointer(TEXCOORD, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, u)));
    // GL_TRUE maps 0 to 65535 back to 0 to 1, which undoes Vertex::Pack.
    glVertexAttribPointer(COLOR, 4, GL_UNSIGNED_SHORT, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
}

Vertex* Batch::Add(const Pass& pass, Shape shape, int count) {
    // The 3 is the most that the rounding below can add, so the run still fits after it.
    if (vertexCount_ + count + 3 > MAX_VERTICES) {
        Flush();
        // Growing helps triangles and lines only: the quad indices end at MAX_VERTICES.
        if (count > static_cast<int>(vertices_.size())) vertices_.resize(count);
    }
    if (runs_.empty() || runs_.back().shape != shape || !(runs_.back().pass == pass)) {
        // A count of 5 becomes 8, and 8 stays 8. The index buffer is laid out for such starts, and
        // Flush finds a run's indices from first / 4.
        vertexCount_ = (vertexCount_ + 3) & ~3;  // quads start at a multiple of four
        runs_.push_back({pass, shape, vertexCount_, 0});
    }
    Vertex* room = &vertices_[vertexCount_];
    runs_.back().count += count;
    vertexCount_ += count;
    return room;
}

void Batch::Flush() {
    if (runs_.empty()) return;
    glBindVertexArray(vertexArray_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBufferData(GL_ARRAY_BUFFER, vertexCount_ * static_cast<GLsizeiptr>(sizeof(Vertex)), vertices_.data(),
                 GL_STREAM_DRAW);
    for (const Run& run : runs_) {
        Use(run.pass, projection_);
        if (listener != nullptr) {
            listener->OnVertices(run.pass, projection_, run.shape, std::span(vertices_).subspan(run.first, run.count));
        }
        if (run.shape == Shape::QUADS) {
            // Six indices of two bytes stand for four vertices: a run that starts at vertex 8
            // begins with quad 2, at byte 24.
            const size_t offset = run.first / 4 * INDICES_PER_QUAD * sizeof(uint16_t);
            glDrawRangeElements(GL_TRIANGLES, run.first, run.first + run.count - 1, run.count / 4 * INDICES_PER_QUAD,
                                GL_UNSIGNED_SHORT, reinterpret_cast<const void*>(offset));
        } else {
            glDrawArrays(run.shape == Shape::LINES ? GL_LINES : GL_TRIANGLES, run.first, run.count);
        }
    }
    runs_.clear();
    vertexCount_ = 0;
    // An empty flush returns early, so the number moves only when something was sent.
    number++;
}

void Batch::DrawMesh(const Pass& pass, GLuint vertexArray, const Matrix4& matrix, int firstIndex, int indexCount) {
    Flush();
    Use(pass, projection_ * matrix);
    glBindVertexArray(vertexArray);
    // Use has just stored the product of projection and matrix in lastTransform_, so this has to
    // come after it.
    if (listener != nullptr) listener->OnMesh(pass, lastTransform_, firstIndex, indexCount);
    glDrawElements(GL_TRIANGLES, indexCount, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
}

void Batch::Use(const Pass& pass, const Matrix4& transform) {
    const bool all = !known_;
    const bool newProgram = all || pass.program != last_.program;
    const Program& program = Program::Get(pass.program);
    if (newProgram) glUseProgram(program.name);
    // Uniform values belong to the program, so a switch sends them again even when the transform
    // is the same.
    if (newProgram || !(transform == lastTransform_)) glUniformMatrix4fv(program.transform, 1, GL_FALSE, transform.m);
    // A negative location means that the program has no such colour.
    if (program.blendColor >= 0 && (newProgram || !(pass.blendColor == last_.blendColor))) {
        const Color& color = pass.blendColor;
        glUniform4f(program.blendColor, color.r, color.g, color.b, color.a);
    }
    if (all || pass.texture != last_.texture) glBindTexture(GL_TEXTURE_2D, pass.texture);
    if (all || pass.blend != last_.blend) UseBlend(pass.blend);
    if (all || pass.stencil != last_.stencil) UseStencil(pass.stencil);
    if (all || pass.depthTest != last_.depthTest || pass.depthWrite != last_.depthWrite) {
        UseDepth(pass.depthTest, pass.depthWrite);
    }
    if (all || pass.clipped != last_.clipped) Switch(GL_SCISSOR_TEST, pass.clipped);
    // An unclipped pass leaves its rectangle in last_ without sending it, so after one the scissor
    // is set even if the two rectangles are equal.
    if (pass.clipped && (all || pass.clip != last_.clip || !last_.clipped)) {
        glScissor(pass.clip[0], pass.clip[1], pass.clip[2], pass.clip[3]);
    }
    last_ = pass;
    lastTransform_ = transform;
    known_ = true;
}

}  // namespace sorel::host::gl

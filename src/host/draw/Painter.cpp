/*
 * Turns draw calls into vertices for a batch, under the settings of the current context. The
 * contexts form a stack: the first is the window's picture, and PushTarget and PopTarget add and
 * remove the others, each with its own target, clip, pass and texture. SetPass and SetClip only
 * write into the current context. Methods that change the target or use the graphics library
 * directly first flush what waits, so that the call order holds, and those that leave another
 * framebuffer bound end with Bind.
 */
#include "host/draw/Painter.h"

#include <algorithm>

#include "core/Exception.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/HostMesh.h"
#include "host/draw/Matrix4.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/draw/gl/PainterState.h"
#include "host/draw/gl/Program.h"

namespace sorel::host {
namespace {

using Shape = gl::Batch::Shape;

// Maps the pixels of a target and a range of depths to the graphics library's cube.
Matrix4 Projection(int width, int height, float front, float back) {
    // From front 1 to back −100 this is −2/101, which takes z 1 to −1 and z −100 to 1.
    const float depth = 2 / (back - front);
    return Matrix4::TranslateScale({-1, -1, -1 - front * depth}, {2.0f / width, 2.0f / height, depth});
}

}  // namespace

Painter& Painter::GetInstance() {
    static Painter& painter = *new Painter;  // lives as long as the screen
    // Before the first frame the window's context has no target, so one is begun here.
    if (!painter.state_->contexts[0].target) painter.BeginFrame(false);
    return painter;
}

Painter::Painter() {
    Screen::GetInstance();
    state_ = std::make_unique<State>();
    auto white = MakeRef<Texture2D>(1, 1);
    white->SetPixel(0, 0, {1, 1, 1, 1});
    state_->white = white;
}

// Stands here because State has to be complete where its unique_ptr is destroyed.
Painter::~Painter() = default;

void Painter::State::Bind() {
    RenderTarget& target = *Now().target;
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer_);
    glViewport(0, 0, target.Width(), target.Height());
    // The number of contexts decides the range of depths, so the stack has to be changed before
    // Bind is called.
    batch.SetProjection(contexts.size() == 1 ? Projection(target.Width(), target.Height(), 1, -100)
                                             : Projection(target.Width(), target.Height(), 0, 1500000));
}

void Painter::BeginFrame(bool drops) {
    // What still waits belongs to the old contexts and has to go before they are replaced.
    Flush();
    gl::EmptyTrash();
    state_->batch.Forget();
    state_->drops = drops;
    state_->hasPicture = false;
    // Leaves a single fresh context, which also drops targets that were never popped, and any
    // clip.
    state_->contexts.assign(1, {});
    state_->Now().target = &Screen::GetInstance().Picture();
    state_->Bind();
}

void Painter::PushTarget(RenderTarget& target) {
    Flush();
    state_->contexts.emplace_back().target = &target;
    state_->Bind();
    // Comes after Bind, as it clears whichever framebuffer is bound.
    Clear(false, true, true);
}

void Painter::PopTarget() {
    if (state_->contexts.size() == 1) throw InvalidOperationException("No target is left to be put back.");
    // The waiting shapes belong to the target that is about to go. Its predecessor's clip and pass
    // return with the context, and Bind restores the rest.
    Flush();
    state_->contexts.pop_back();
    state_->Bind();
}

RenderTarget& Painter::Target() { return *state_->Now().target; }

bool Painter::Drops() const { return state_->Drops(); }

bool Painter::HasPicture() const { return state_->hasPicture; }

void Painter::BeginPicture(const Color& background) {
    // Set before the test, so HasPicture is also true in a frame that is dropped.
    state_->hasPicture = true;
    if (state_->Drops()) return;
    Flush();
    Screen& screen = Screen::GetInstance();
    screen.NextPicture();
    // The screen is asked again, since NextPicture may have changed which target is the picture.
    state_->contexts[0].target = &screen.Picture();
    state_->Bind();
    Clear(true, true, true, background);
}

void Painter::Clear(bool color, bool depth, bool stencil, const Color& value) {
    if (state_->Drops()) return;
    // Shapes drawn before the clear would otherwise appear on top of it.
    Flush();
    state_->batch.Forget();
    if (gl::Batch::listener != nullptr) gl::Batch::listener->OnClear(color, depth, stencil, value);
    // The scissor and the write masks limit a clear as well, so those left by the last pass have
    // to be lifted. The batch was told to forget above, because this changes the state behind its
    // back.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(true, true, true, true);
    glDepthMask(true);
    glStencilMask(0xFF);
    glClearColor(value.r, value.g, value.b, value.a);
    glClearDepthf(1);
    glClearStencil(0);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0) | (depth ? GL_DEPTH_BUFFER_BIT : 0) |
            (stencil ? GL_STENCIL_BUFFER_BIT : 0));
    // SetPass leaves the depth test off until something writes depth again, as there is nothing to
    // be hidden behind.
    if (depth) state_->Now().depthWritten = false;
}

void Painter::SetClip(int x, int y, int width, int height) {
    gl::Pass& pass = state_->Now().pass;
    pass.clipped = true;
    // A negative size becomes an empty clip, as the graphics library refuses negative ones.
    pass.clip = {x, y, std::max(width, 0), std::max(height, 0)};
}

void Painter::ResetClip() {
    state_->Now().pass.clipped = false;
    state_->Now().pass.clip = {};
}

void Painter::SetPass(const HostMaterial& material) {
    const Shader::Rules& rules = material.shader->GetRules();
    State::Context& now = state_->Now();
    now.pass.program = gl::Program::Number(rules);
    now.pass.blend = rules.blend;
    now.pass.stencil = rules.stencil;
    now.pass.depthWrite = rules.depthWrite;
    // The test is only switched on where it can matter. A pass that writes depth needs it even on
    // a cleared target, because the graphics library writes no depth while the test is off.
    now.pass.depthTest = rules.depthTest && (now.depthWritten || rules.depthWrite);
    now.depthWritten |= rules.depthWrite;
    // Stays zero for a shader that doesn't blend, so that materials differing only in this unused
    // value still give equal passes. The same goes for the texture below.
    now.pass.blendColor = {};
    if (rules.blendColor) {
        const Color& color = material.blendColor;
        now.pass.blendColor = {color.r, color.g, color.b, material.blendAlpha};
    }
    const Ref<Texture>& texture = material.texture ? material.texture : state_->white;
    if (!rules.texture) {
        now.texture = nullptr;
        now.pass.texture = 0;
    } else if (!(now.texture == texture)) {
        now.texture = texture;
    }
}

void Painter::DrawQuads(std::span<const Vec3> corners, const Color& color) {
    if (state_->Drops()) return;
    const auto packed = gl::Vertex::Pack(color);
    // A rest of fewer than four corners is left out: 10 corners make two quads.
    for (; corners.size() >= 4; corners = corners.subspan(4)) {
        gl::Vertex* vertex = state_->Add(Shape::QUADS, 4);
        for (int i = 0; i < 4; i++) vertex[i] = {corners[i].x, corners[i].y, corners[i].z, 0, 0, packed};
    }
}

void Painter::DrawQuad(std::span<const Vec3, 4> corners, float u0, float v0, float u1, float v1, const Color& color) {
    if (state_->Drops()) return;
    const auto packed = gl::Vertex::Pack(color);
    gl::Vertex* vertex = state_->Add(Shape::QUADS, 4);
    vertex[0] = {corners[0].x, corners[0].y, corners[0].z, u0, v1, packed};
    vertex[1] = {corners[1].x, corners[1].y, corners[1].z, u1, v1, packed};
    vertex[2] = {corners[2].x, corners[2].y, corners[2].z, u1, v0, packed};
    vertex[3] = {corners[3].x, corners[3].y, corners[3].z, u0, v0, packed};
}

void Painter::DrawTriangles(std::span<const Vec3> corners, const Color& color) {
    if (state_->Drops() || corners.size() < 3) return;
    const auto packed = gl::Vertex::Pack(color);
    // Rounds down to whole triangles: 8 corners give 6 vertices. DrawLines does the same with
    // pairs.
    gl::Vertex* vertex = state_->Add(Shape::TRIANGLES, static_cast<int>(corners.size() / 3 * 3));
    for (size_t i = 0; i < corners.size() / 3 * 3; i++) {
        vertex[i] = {corners[i].x, corners[i].y, corners[i].z, 0, 0, packed};
    }
}

void Painter::DrawTriangles(std::span<const Vertex> corners) {
    if (state_->Drops() || corners.size() < 3) return;
    gl::Vertex* vertex = state_->Add(Shape::TRIANGLES, static_cast<int>(corners.size() / 3 * 3));
    for (size_t i = 0; i < corners.size() / 3 * 3; i++) {
        const auto& [position, texcoord, color] = corners[i];
        vertex[i] = {position.x, position.y, position.z, texcoord.x, texcoord.y, gl::Vertex::Pack(color)};
    }
}

void Painter::DrawLines(std::span<const Vec3> ends, const Color& color) {
    if (state_->Drops() || ends.size() < 2) return;
    const auto packed = gl::Vertex::Pack(color);
    gl::Vertex* vertex = state_->Add(Shape::LINES, static_cast<int>(ends.size() / 2 * 2));
    for (size_t i = 0; i < ends.size() / 2 * 2; i++) vertex[i] = {ends[i].x, ends[i].y, ends[i].z, 0, 0, packed};
}

void Painter::DrawMesh(const HostMesh& mesh, const Matrix4& matrix, int firstIndex, int indexCount) {
    if (state_->Drops()) return;
    // With 30 indices, a first of 24 and a count of 12 draw the last 6. A negative count draws all
    // from the first on, and a first beyond the end draws nothing.
    firstIndex = std::clamp(firstIndex, 0, mesh.indexCount_);
    const int most = mesh.indexCount_ - firstIndex;
    indexCount = indexCount < 0 ? most : std::min(indexCount, most);
    if (indexCount == 0) return;
    State::Context& now = state_->Now();
    // The mesh doesn't go through the waiting vertices, so these are sent before it to keep the
    // order.
    state_->batch.Flush();
    // SetPass only keeps the texture itself; the value that the pass needs is fetched here, just
    // before drawing.
    if (now.texture) now.pass.texture = state_->Use(*now.texture);
    state_->batch.DrawMesh(now.pass, mesh.array_, matrix, firstIndex, indexCount);
}

void Painter::ClearWindow() {
    Flush();
    state_->batch.Forget();
    glDisable(GL_SCISSOR_TEST);
    // Framebuffer 0 is the window itself, while its picture is a target with a framebuffer of its
    // own.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClearColor(0, 0, 0, 1);
    glColorMask(true, true, true, true);
    glClear(GL_COLOR_BUFFER_BIT);
    state_->Bind();
}

void Painter::CopyTarget(RenderTarget& from, Ptr<RenderTarget> to, int x, int y, int width, int height) {
    Flush();
    state_->batch.Forget();
    // A scissor left on would crop the copy.
    glDisable(GL_SCISSOR_TEST);
    // This binds the framebuffer for reading as well as drawing, so the source has to be bound
    // after it.
    glBindFramebuffer(GL_FRAMEBUFFER, to ? to->framebuffer_ : 0);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.framebuffer_);
    // At equal size each pixel is copied exactly; otherwise neighbours are mixed to smooth the
    // scaling.
    const bool sameSize = width == from.Width() && height == from.Height();
    glBlitFramebuffer(0, 0, from.Width(), from.Height(), x, y, x + width, y + height, GL_COLOR_BUFFER_BIT,
                      sameSize ? GL_NEAREST : GL_LINEAR);
    state_->Bind();
}

void Painter::Flush() { state_->batch.Flush(); }

}  // namespace sorel::host

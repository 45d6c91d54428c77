/*
 * Makes a texture that a framebuffer object can draw into, with a renderbuffer for depth and
 * stencil, and copies its pixels back to memory. Everything here needs the context that Screen
 * opens, so the constructor and the size limit ask for the screen first. Reading back first
 * flushes the painter, whose batched triangles would otherwise be missing.
 */
#include "host/draw/RenderTarget.h"

#include <fmt/format.h>

#include <vector>

#include "core/Exception.h"
#include "host/draw/Painter.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/draw/gl/Gl.h"

namespace sorel::host {

RenderTarget::RenderTarget(int width, int height, Format format, Filter filter)
    : Texture(width, height, format, filter) {
    Screen::GetInstance();
    // Without alpha in the texture, whatever is drawn leaves it at 1.
    const std::vector<uint32_t> black(static_cast<size_t>(width) * height);
    Create(black.data(), HasAlpha() ? 4 : 3);

    glGenRenderbuffers(1, &depth_);
    glBindRenderbuffer(GL_RENDERBUFFER, depth_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);

    // Targets can be made in the middle of drawing, so the bound framebuffer is noted here and
    // bound again below.
    GLint bound = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &bound);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name_, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
    // Asks about the bound framebuffer, so it has to come before the old one is restored.
    const GLenum status = glCheckFramebufferStatus(GL_FRAMEBUFFER);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(bound));
    if (status != GL_FRAMEBUFFER_COMPLETE) {
        throw Exception(fmt::format("The graphics driver can't draw into a picture of {} × {}.", width, height));
    }
}

RenderTarget::~RenderTarget() {
    gl::Discard(gl::Kind::FRAMEBUFFER, framebuffer_);
    gl::Discard(gl::Kind::RENDERBUFFER, depth_);
}

int RenderTarget::MaxSize() {
    Screen::GetInstance();
    GLint size = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    return size;
}

void RenderTarget::ReadPixels(int x, int y, int width, int height, Texture2D& to, int toX, int toY) {
    if (width < 1 || height < 1) return;
    Painter::GetInstance().Flush();
    std::vector<Texture2D::Pixel> block(static_cast<size_t>(width) * height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_);
    // The rows come from the bottom up. Four bytes to a pixel also meet OpenGL's default row
    // alignment at any width.
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, block.data());
    to.SetPixels(toX, toY, width, height, block);
    to.Apply();
}

}  // namespace sorel::host

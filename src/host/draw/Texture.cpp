/*
 * Keeps the graphics card's side of a texture: its name, storage and sampling. The constructor
 * touches no GL, so a filter or wrapping set before Create is only stored, and Create applies it.
 * Later changes call BeforeChange first, then bind the texture and set the parameters under an
 * upload scope.
 */
#include "host/draw/Texture.h"

#include "core/Exception.h"
#include "host/draw/Painter.h"
#include "host/draw/gl/Batch.h"
#include "host/draw/gl/Gl.h"

namespace sorel::host {
namespace {

constexpr int LARGEST_TEXTURE = 16384;

void SetParameters(Texture::Filter filter, bool repeat) {
    const GLint sampling = filter == Texture::Filter::POINT ? GL_NEAREST : GL_LINEAR;
    const GLint wrapping = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sampling);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, sampling);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrapping);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrapping);
}

}  // namespace

Texture::Texture(int width, int height, Format format, Filter filter)
    : width_(width), height_(height), format_(format), filter_(filter) {
    for (int side : {width, height}) {
        // Both ends are allowed: 1 and 16384 pass, 0 and 16385 throw.
        if (side < 1 || side > LARGEST_TEXTURE) ThrowArgumentOutOfRange(side, LARGEST_TEXTURE);
    }
}

Texture::~Texture() { gl::Discard(gl::Kind::TEXTURE, name_); }

void Texture::Create(const void* pixels, int channels) {
    gl::UploadScope scope;
    // A second call keeps the name and replaces only the storage.
    if (name_ == 0) glGenTextures(1, &name_);
    glBindTexture(GL_TEXTURE_2D, name_);
    glTexImage2D(GL_TEXTURE_2D, 0, channels == 4 ? GL_RGBA8 : GL_RGB8, width_, height_, 0,
                 channels == 4 ? GL_RGBA : GL_RGB, GL_UNSIGNED_BYTE, pixels);
    // Such a format may still be stored as RGBA8 with any alpha bytes; the swizzle makes shaders
    // read 1.
    if (!HasAlpha()) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_ONE);
    SetParameters(filter_, repeat_);
}

void Texture::BeforeChange() {
    // Batch::Flush raises the number once it has sent something, so a second change in a row
    // doesn't flush again.
    if (lastBatch_ == gl::Batch::number) Painter::GetInstance().Flush();
}

void Texture::SetFilter(Filter filter) {
    if (filter == filter_) return;
    filter_ = filter;
    UpdateParameters();
}

void Texture::SetRepeat(bool repeat) {
    if (repeat == repeat_) return;
    repeat_ = repeat;
    UpdateParameters();
}

void Texture::UpdateParameters() {
    if (name_ == 0) return;
    BeforeChange();
    gl::UploadScope scope;
    glBindTexture(GL_TEXTURE_2D, name_);
    SetParameters(filter_, repeat_);
}

}  // namespace sorel::host

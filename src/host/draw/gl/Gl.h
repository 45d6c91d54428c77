#pragma once

#include <GLES3/gl3.h>

namespace sorel::host::gl {

enum class Kind { TEXTURE, FRAMEBUFFER, RENDERBUFFER, BUFFER, VERTEX_ARRAY };

// Gives something back that may still wait to be drawn, from whatever thread: it goes when the batch is sent off.
void Discard(Kind kind, GLuint name);
void EmptyTrash();

// Textures are changed on a unit of their own, so that the one that draws keeps its state.
struct UploadScope {
    UploadScope() { glActiveTexture(GL_TEXTURE1); }
    ~UploadScope() { glActiveTexture(GL_TEXTURE0); }
};

// The context is open from the first picture to the end of the program. Without it names mean nothing.
void SetOpen(bool open);

}  // namespace sorel::host::gl

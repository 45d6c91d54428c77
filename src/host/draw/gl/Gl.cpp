/*
 * Collects the names of graphics objects that are no longer wanted and deletes them together
 * later. Discard only notes kind and name under a mutex, while EmptyTrash makes the library calls
 * and so has to run on the thread that holds the context.
 */
#include "host/draw/gl/Gl.h"

#include <atomic>
#include <mutex>
#include <utility>
#include <vector>

namespace sorel::host::gl {
namespace {

std::atomic<bool> open = false;

// Never destroyed: textures in other static objects may outlive everything here.
struct Trash {
    std::mutex mutex;
    std::vector<std::pair<Kind, GLuint>> names;
};
Trash& GetTrash() {
    static Trash& trash = *new Trash;
    return trash;
}

void Delete(Kind kind, GLuint name) {
    switch (kind) {
        case Kind::TEXTURE:
            glDeleteTextures(1, &name);
            break;
        case Kind::FRAMEBUFFER:
            glDeleteFramebuffers(1, &name);
            break;
        case Kind::RENDERBUFFER:
            glDeleteRenderbuffers(1, &name);
            break;
        case Kind::BUFFER:
            glDeleteBuffers(1, &name);
            break;
        case Kind::VERTEX_ARRAY:
            glDeleteVertexArrays(1, &name);
            break;
    }
}

}  // namespace

void SetOpen(bool value) { open = value; }

void Discard(Kind kind, GLuint name) {
    // The library never gives out 0 as the name of a new object, so 0 means there is nothing to
    // delete.
    if (name == 0 || !open) return;
    Trash& trash = GetTrash();
    std::lock_guard lock(trash.mutex);
    trash.names.emplace_back(kind, name);
}

void EmptyTrash() {
    Trash& trash = GetTrash();
    std::lock_guard lock(trash.mutex);
    for (auto [kind, name] : trash.names) Delete(kind, name);
    // The library may hand out a deleted name again, so a name left in the list would take a newer
    // object with it next time.
    trash.names.clear();
}

}  // namespace sorel::host::gl

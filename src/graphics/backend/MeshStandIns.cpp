/*
 * Supplies bodies for several mesh manager methods and for Offscreen's Flush. The constructor
 * stores the graphics, target and mode and sets the low depth flag to false; the other bodies are
 * empty.
 */
#include "base/NotYet.h"
#include "graphics/backend/MeshManager.h"
#include "graphics/backend/Offscreen.h"

namespace sorel::varnu::graphics {

NOT_YET MeshManager::MeshManager(ui::Graphics& graphics, Ptr<Offscreen> offscreen, bool dynamic)
    : graphics_(graphics), offscreen_(offscreen), dynamic_(dynamic), isLowDepth_(false) {}
NOT_YET MeshManager::~MeshManager() {}
NOT_YET void MeshManager::BeginMesh() {}
NOT_YET void MeshManager::EndMesh() {}
NOT_YET void MeshManager::RenderMesh(const host::Matrix4&) {}
NOT_YET void MeshManager::Clear() {}
NOT_YET void MeshManager::SetDepth(int, bool) {}
NOT_YET void Offscreen::Flush() {}

}  // namespace sorel::varnu::graphics

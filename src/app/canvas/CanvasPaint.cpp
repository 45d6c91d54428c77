#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/backend/MeshManager.h"
#include "host/draw/Painter.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {
namespace {

// Does one step with the mesh manager of that number, or with all of them for -1.
void ForMeshes(const Graphics& g, int meshId, void (MeshManager::*step)()) {
    if (g.IsRenderGUIMode()) return;
    for (int id = 0; id < g.GetMeshManagerCount(); id++) {
        const Ptr<MeshManager> meshes = g.GetMeshManager(id);
        if (meshes && (meshId == -1 || meshId == id)) (meshes.Get()->*step)();
    }
}

}  // namespace

// Gives the context itself, or the screen's when there is none and it isn't being painted.
Ptr<Graphics> Canvas::OpenContext(Ptr<Graphics> g) {
    if (g || graphics_) return g;
    host::Painter& painter = host::Painter::GetInstance();
    if (!painter.HasPicture()) painter.BeginPicture({0, 0, 0, 1});
    if (!screenGraphics_) screenGraphics_ = MakeOwn<Graphics>();
    screenGraphics_->Init(nullptr);
    return screenGraphics_;
}

Ptr<Graphics> Canvas::StartContext(Ptr<Graphics> g, int meshId) {
    g->ResetRender();
    g->SetFont(*defaultFont_);
    if (meshId != -1 && !g->IsRenderGUIMode()) g->SetCurrentMeshManager(meshId);
    if (g == screenGraphics_.Get()) graphics_ = g;
    return Graphics::current_ = g.Get();
}

Ptr<Graphics> Canvas::BeginPaint(Ptr<Graphics> g, int meshId) {
    g = OpenContext(g);
    if (!g) return nullptr;
    ForMeshes(*g, meshId, &MeshManager::BeginMesh);
    return StartContext(g, meshId);
}

Ptr<Graphics> Canvas::BeginAlterStaticRender(Ptr<Graphics> g, int meshId) {
    g = OpenContext(g);
    return g ? StartContext(g, meshId) : nullptr;
}

void Canvas::EndPaint(Ptr<Graphics> g, int meshId) { CloseContext(*g, meshId, &MeshManager::EndMesh); }

void Canvas::EndAlterStaticRender(Ptr<Graphics> g, int meshId) {
    CloseContext(*g, meshId, &MeshManager::EndAlterRender);
}

// The screen can be painted again in the next frame, whatever fails here.
void Canvas::CloseContext(Graphics& g, int meshId, void (MeshManager::*end)()) {
    const Guard close([&] {
        if (graphics_ == &g) graphics_ = nullptr;
    });
    g.EndGLRender(true);
    ForMeshes(g, meshId, end);
}

}  // namespace sorel::varnu::ui

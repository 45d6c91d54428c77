#include <limits>

#include "app/Canvas.h"
#include "app/KInput.h"
#include "base/Log.h"
#include "base/NotYet.h"
#include "graphics/Graphics.h"
#include "graphics/backend/MeshManager.h"
#include "host/HostKey.h"
#include "host/Input.h"
#include "host/Painter.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/font/Font.h"

namespace sorel::varnu::ui {
namespace {

Canvas* canvas = nullptr;

}  // namespace

// Painting and soft keys.
NOT_YET Canvas::Canvas()
    : aspectRatio_(std::numeric_limits<float>::quiet_NaN()),
      assignedKeyCodeZL_(host::HostKey::KEYPAD_0),
      assignedKeyCodeZR_(host::HostKey::KEYPAD_0 + 4) {}
NOT_YET Canvas::~Canvas() {}
NOT_YET Canvas& Canvas::GetInstance() { return *GetInstance(true); }
NOT_YET Ptr<Canvas> Canvas::GetInstance(bool make) {
    if (!canvas && make) canvas = new Canvas;
    return canvas;
}
NOT_YET Ptr<Graphics> Canvas::BeginPaint(Ptr<Graphics> g, int meshId) {
    if (g) {
        for (int id = 0; id < g->GetMeshManagerCount(); id++) {
            if (meshId == -1 || meshId == id) g->GetMeshManager(id)->BeginMesh();
        }
        g->ResetRender();
        if (meshId != -1) g->SetCurrentMeshManager(meshId);
        return g;
    }
    if (graphics_) return nullptr;
    static Graphics& context = *new Graphics;
    host::Painter::GetInstance().BeginPicture({});
    context.Init(nullptr);
    context.ResetRender();
    return graphics_ = &context;
}
NOT_YET void Canvas::EndPaint(Ptr<Graphics> g, int meshId) {
    for (int id = 0; id < g->GetMeshManagerCount() && !g->IsRenderGUIMode(); id++) {
        if (meshId == -1 || meshId == id) g->GetMeshManager(id)->EndMesh();
    }
    g->EndGLRender(true);
    if (g == graphics_) graphics_ = nullptr;
}
NOT_YET Ptr<Graphics> Canvas::BeginAlterStaticRender(Ptr<Graphics> g, int) {
    g->ResetRender();
    return g;
}
NOT_YET void Canvas::EndAlterStaticRender(Ptr<Graphics> g, int) {
    for (int id = 0; id < g->GetMeshManagerCount(); id++) g->GetMeshManager(id)->EndAlterRender();
}
NOT_YET void Canvas::SetSoftLabel(const SoftLabel& sk1, const SoftLabel& sk2, const SoftLabel& sk3,
                                  const SoftLabel& sk4) {
    softLabel_ = {sk1, sk2, sk3, sk4};
}
NOT_YET void Canvas::UpdateSoftLabel() { showSoftLabel_ = softLabel_; }
NOT_YET int Canvas::GetWidth() { return VarnuPlugin::GetWidth(); }
NOT_YET int Canvas::GetHeight() { return VarnuPlugin::GetHeight(); }
NOT_YET bool Canvas::IsFullscreen() { return VarnuPlugin::IsFullscreen(); }
NOT_YET int Canvas::GetStatusBarHeight() { return 0; }
NOT_YET int Canvas::GetStatusBarPosition() { return 0; }

// Keys, touches and controllers.
NOT_YET void Canvas::DecideKeyState() {}
NOT_YET void Canvas::OnInputUpdate() {}
NOT_YET void Canvas::ClearKeyBuffer() {}
NOT_YET bool Canvas::CheckKeyState(int) { return false; }
NOT_YET bool Canvas::CheckKeyPulse(int) { return false; }
NOT_YET void Canvas::KeyClick(int) {}
NOT_YET void Canvas::DrawTouchEffect(Graphics&) {}
NOT_YET bool Canvas::GetJoystickButton(int) const { return false; }
NOT_YET int Canvas::GetJoystick2Keycode(int) const { return host::HostKey::NONE; }
NOT_YET void Canvas::SetJoystickSkip(bool skip) { joystickSkip_ = skip; }
NOT_YET void Canvas::SetInputGuardJoystick() {}
NOT_YET void KInput::Update() {}
NOT_YET bool KInput::GetKeyDown(int key) { return host::Input::GetInstance().Frame().WentDown(key); }

// The device's services.
NOT_YET void Canvas::Vibrator(long long) {}
NOT_YET bool Canvas::OpenBrowser(const std::string& url) {
    Log::Info("[OpenURL] " + url);
    return false;
}

}  // namespace sorel::varnu::ui

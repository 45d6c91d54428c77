/*
 * Sets up, resets and tears down the drawing contexts of the screen, of images and of offscreens.
 * Each constructor creates the GraphicsState, puts a mesh manager into slot 0 and calls Init,
 * which fixes the target, its size and the coordinates. ResetRender returns modes, clips and
 * stacks to their start but keeps the target. Both also write the static imageExpand_, so
 * preparing one context changes the value for all.
 */
#include "graphics/Graphics.h"

#include "base/runtime/Config.h"
#include "graphics/GraphicsState.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/draw/Camera.h"

namespace sorel::varnu::ui {
namespace {

using varnu::graphics::MeshManager;
using varnu::graphics::Offscreen;

float StartImageExpand() { return Config::HOST_EDITOR ? 0.2F : Graphics::DefaultImageExpand; }

}  // namespace

Graphics::Graphics() : state_(MakeOwn<GraphicsState>()) {
    state_->isGUI_ = true;
    state_->meshManList_.push_back(MakeOwn<MeshManager>(*this, nullptr, true));
    Init(nullptr);
}

Graphics::Graphics(const Ref<Image>& target) : state_(MakeOwn<GraphicsState>()) {
    state_->meshManList_.push_back(MakeOwn<MeshManager>(*this, nullptr, true));
    Init(target);
}

Graphics::Graphics(Offscreen& offscreen, bool dynamic) : state_(MakeOwn<GraphicsState>()) {
    state_->dynamic_ = dynamic;
    state_->meshManList_.push_back(MakeOwn<MeshManager>(*this, &offscreen, dynamic));
    // Only the dynamic layer notes the offscreen in its state; the other one hands it to its mesh
    // manager alone.
    if (dynamic) state_->offscreen_ = &offscreen;
    Init(offscreen.Image());
}

Graphics::~Graphics() {
    // Keeps GetCurrent from returning a destroyed context.
    if (current_ == this) current_ = nullptr;
}

void Graphics::Init(const Ref<Image>& target) {
    GraphicsState& s = *state_;
    GraphicsState::imageExpand_ = StartImageExpand();
    s.render_ = target;
    const host::Camera& camera = host::Camera::Main();
    s.width_ = target ? target->GetWidth() : camera.PixelWidth();
    s.height_ = target ? target->GetHeight() : camera.PixelHeight();
    s.renderRect_ = {0, 0, s.width_, s.height_};
    InitText();
    s.linearFilter_ = true;
    s.scale_ = 100;
    s.localMatrixStack_.clear();
    s.localCoordinates_.clear();
    s.renderMatrixEnable_.clear();
    s.backupWorldMatrix_.clear();
    ClearGravityPoints();
    // Comes after scale and render rectangle are set, as both are part of the way from a point to
    // the target.
    UpdateWorldMatrix();
    SetRenderMode();
}

void Graphics::ResetRender() {
    GraphicsState& s = *state_;
    ResetText();
    s.renderModeStack_.clear();
    s.blendModeStack_.clear();
    s.originStack_.clear();
    s.clipStack_.clear();
    s.clipEnableStack_.clear();
    s.renderQueueStack_.clear();
    s.imageClipStack_.clear();
    s.cullingStack_.clear();
    // The remembered depths belong to the stacks just emptied.
    s.stackState_.clear();
    s.depthOffsetStack_.clear();
    s.imageExpandStack_.clear();
    s.localMatrixStack_.clear();
    s.localCoordinates_.clear();
    s.renderMatrixEnable_.clear();
    s.backupWorldMatrix_.clear();
    // Undoes an expansion whose pop was missed in the last paint.
    GraphicsState::imageExpand_ = StartImageExpand();
    s.renderCache_ = {};  // lets go of the images that were drawn last

    s.setFigureClip_ = s.useFigureClip_ = s.isFigureClipMask_ = false;
    ClearImageClip();
    ClearCulling();
    // Must precede ClearRenderRect, because a render rectangle is measured at the scale in force.
    s.scale_ = 100;
    ClearRenderRect();
    // Pictures are drawn whole; what limits them is the clip of whoever draws the picture.
    SetClipEnable(s.isGUI_);

    SetRenderMode();
    SetBlendMode(BLEND_NONE, 0);
    SetFlipMode(FLIP_NONE);
    SetColor(BLACK);
    s.renderQueue_ = 0;
    s.depthOffset_ = 0;
    s.cameraDepth_ = 0;
    s.meshId_ = 0;
}

void Graphics::Dispose(bool keep) {
    if (keep) return;
    auto& managers = state_->meshManList_;
    for (size_t i = managers.size(); i-- > 0;) {
        if (managers[i]) managers[i]->Clear();
    }
    managers.clear();
    // Leaves slot 0 in place but null.
    managers.resize(1);
}

bool Graphics::IsGUI() const { return state_->isGUI_; }
bool Graphics::IsRenderGUIMode() const { return state_->isGUI_ && !state_->glRender_; }

}  // namespace sorel::varnu::ui

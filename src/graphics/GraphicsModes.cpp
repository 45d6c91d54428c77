/*
 * Sets the drawing modes of a context, mostly as a current value with a stack beside it: a push
 * saves the value, a pop sets it back and does nothing on an empty stack. Render and blend mode
 * return through their setters, so derived fields follow and the cached passes are dropped.
 * BeginState notes the stack heights and EndState pops back to them. Line graphs, nested fills and
 * the stretch area are sections that the caller opens and closes.
 */
#include <cmath>

#include "base/runtime/Config.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/GraphicsState.h"
#include "graphics/backend/Offscreen.h"

namespace sorel::varnu::ui {

void Graphics::SetRenderMode(int op, int srcRatio, int dstRatio) {
    // 128 and 128 are meant as two halves.
    if (op == OP_ADD && srcRatio + dstRatio == 256) dstRatio--;
    GraphicsState& s = *state_;
    s.renderMode_ = {op, srcRatio, dstRatio};
    // True when the source fully covers the target: ratio 255 with OP_REPL, whatever the target
    // ratio, or with OP_ADD and a target ratio of 0. GetRenderPass then keeps the mode as it
    // stands instead of splitting it by ratios.
    s.renderIsReplace_ = srcRatio >= 255 && (op == OP_REPL || (op == OP_ADD && dstRatio == 0));
    s.renderCache_.Reset();
}
// For OP_ADD the target gets the rest, so 100 becomes 100 and 155; a sum of 255 is what
// GetRenderPass can draw without a separate dimming pass.
void Graphics::SetRenderMode(int op, int srcRatio) { SetRenderMode(op, srcRatio, op == OP_ADD ? 255 - srcRatio : 255); }
void Graphics::PushRenderMode() { state_->renderModeStack_.push_back(state_->renderMode_); }
void Graphics::PushRenderMode(int op, int srcRatio, int dstRatio) {
    PushRenderMode();
    SetRenderMode(op, srcRatio, dstRatio);
}
void Graphics::PopRenderMode() {
    if (state_->renderModeStack_.empty()) return;
    const auto [op, srcRatio, dstRatio] = state_->renderModeStack_.back();
    state_->renderModeStack_.pop_back();
    SetRenderMode(op, srcRatio, dstRatio);
}
int Graphics::GetRenderModeOperator() const { return state_->renderMode_.op; }
int Graphics::GetRenderModeSrcRatio() const { return state_->renderMode_.srcRatio; }
int Graphics::GetRenderModeDstRatio() const { return state_->renderMode_.dstRatio; }

void Graphics::SetBlendMode(int mode, int color) {
    if (mode < BLEND_NONE || mode > BLEND_GRAYSCALE) throw ArgumentException();
    GraphicsState& s = *state_;
    s.blendMode_ = {mode, color};
    s.blendColor_ = ArgbToColor(color);
    s.renderCache_.Reset();
}
void Graphics::SetBlendMode(int mode, int r, int g, int b, int a) { SetBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
void Graphics::PushBlendMode() { state_->blendModeStack_.push_back(state_->blendMode_); }
void Graphics::PushBlendMode(int mode, int color) {
    PushBlendMode();
    SetBlendMode(mode, color);
}
void Graphics::PushBlendMode(int mode, int r, int g, int b, int a) { PushBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
void Graphics::PopBlendMode() {
    if (state_->blendModeStack_.empty()) return;
    const auto [mode, color] = state_->blendModeStack_.back();
    state_->blendModeStack_.pop_back();
    SetBlendMode(mode, color);
}
int Graphics::GetBlendMode() const { return state_->blendMode_.mode; }
int Graphics::GetBlendColor() const { return state_->blendMode_.color; }

// With scale 100, offset 2 and depth 3 the mesh manager gets 500. GetDepth returns the plain 3,
// without offset or scale.
void Graphics::SetDepth(float depth) {
    GetMeshManager()->SetDepth(ToInt(state_->depthScale_ * (state_->depthOffset_ + depth)));
    state_->setDepthValue_ = depth;
}
float Graphics::GetDepth() const { return state_->setDepthValue_; }
void Graphics::SetDepthOffset(float offset) {
    state_->depthOffset_ = offset;
    // Brings the new offset to the mesh manager at once, and sets the depth itself back to 0.
    SetDepth(0);
}
float Graphics::GetDepthOffset() const { return state_->depthOffset_; }
void Graphics::PushDepthOffset() { state_->depthOffsetStack_.push_back(state_->depthOffset_); }
void Graphics::PushDepthOffset(float offset) {
    PushDepthOffset();
    // Adds to the offset in force, where SetDepthOffset replaces it: pushing 1 and then 2 from 0
    // gives 3.
    state_->depthOffset_ += offset;
    GetMeshManager()->SetDepth(ToInt(state_->depthScale_ * state_->depthOffset_));
}
// The depth itself stays until the next SetDepth.
void Graphics::PopDepthOffset() {
    if (state_->depthOffsetStack_.empty()) return;
    state_->depthOffset_ = state_->depthOffsetStack_.back();
    state_->depthOffsetStack_.pop_back();
}
void Graphics::SetDepthScale(float scale) { state_->depthScale_ = scale; }
int Graphics::GetDepthBits() const { return state_->render_ ? varnu::graphics::Offscreen::GetDepthBits() : DepthBits; }
void Graphics::SetCameraDepth(int depth) { state_->cameraDepth_ = depth; }
int Graphics::GetCameraDepth() const { return state_->cameraDepth_; }

void Graphics::SetRenderQueue(int queue) { state_->renderQueue_ = queue; }
int Graphics::GetRenderQueue() const { return state_->renderQueue_; }
void Graphics::PushRenderQueue() { state_->renderQueueStack_.push_back(state_->renderQueue_); }
void Graphics::PushRenderQueue(int queue) {
    PushRenderQueue();
    SetRenderQueue(queue);
}
void Graphics::PopRenderQueue() {
    if (state_->renderQueueStack_.empty()) return;
    SetRenderQueue(state_->renderQueueStack_.back());
    state_->renderQueueStack_.pop_back();
}

void Graphics::SetImageExpand(float expand) {
    // In the editor the default is swapped for 0.2. PushImageExpand assigns its argument directly
    // and so skips this swap.
    GraphicsState::imageExpand_ = expand == DefaultImageExpand && Config::HOST_EDITOR ? 0.2F : expand;
}
float Graphics::GetImageExpand() { return GraphicsState::imageExpand_; }
void Graphics::PushImageExpand() { state_->imageExpandStack_.push_back(GraphicsState::imageExpand_); }
void Graphics::PushImageExpand(float expand) {
    PushImageExpand();
    GraphicsState::imageExpand_ = expand;
}
void Graphics::PopImageExpand() {
    if (state_->imageExpandStack_.empty()) return;
    GraphicsState::imageExpand_ = state_->imageExpandStack_.back();
    state_->imageExpandStack_.pop_back();
}

// Lets a caller lay out at widthMin and have the result squeezed into width: 50 against 100 scales
// by 0.5, and width comes back as 100. A wide enough area is left alone.
void Graphics::BeginStretchArea(int& x, int& width, int widthMin) {
    if (width >= widthMin) return;
    const float scale = static_cast<float>(width) / static_cast<float>(widthMin);
    // Must come before width is overwritten. There is one slot, so areas cannot nest: the inner
    // EndStretchArea would empty it and the outer one would leave its matrix in place.
    GraphicsState::stretchArea_ = StretchArea{x, width, widthMin, scale};
    PushMatrix(Matrix::Scale(scale, 1, 0, 0));
    BeginLocalCoordination(&x);
    width = widthMin;
}
void Graphics::EndStretchArea() {
    // Empty when BeginStretchArea found enough room, so the pair can be called regardless.
    if (!GraphicsState::stretchArea_) return;
    EndLocalCoordination();
    PopMatrix();
    GraphicsState::stretchArea_.reset();
}
const Graphics::StretchArea* Graphics::GetStretchArea() {
    return GraphicsState::stretchArea_ ? &*GraphicsState::stretchArea_ : nullptr;
}

void Graphics::BeginLineGraph() {
    // DrawLine keeps its last line outside graphs too, and the first line of a graph must not be
    // joined to it.
    state_->lastLine_.reset();
    state_->beginLineGraph_ = true;
}
void Graphics::EndLineGraph() {
    state_->lastLine_.reset();
    state_->beginLineGraph_ = false;
}

void Graphics::BeginFill() {
    // Fills nest, and only the outermost BeginFill opens the section; EndFill closes it when the
    // count goes from 1 to 0.
    if (state_->beginFillCount_++ != 0) return;
    state_->beginFill_ = true;
    ClearGravityPoints();
    BeginGLRender(true);
}
void Graphics::EndFill() {
    if (state_->beginFillCount_-- != 1) return;
    state_->beginFill_ = false;
    EndGLRender(false);
}

const host::Vec3* Graphics::GetGravityPoint(float x, float y) const {
    // The first point within 1 on both axes wins. The pointer leads into the vector, so it is void
    // after ClearGravityPoints or an AddGravityPoint that makes the vector grow.
    for (const GraphicsState::GravityPoint& point : state_->gravityPoints_) {
        if (std::abs(point.x - x) <= 1 && std::abs(point.y - y) <= 1) return &point.to;
    }
    return nullptr;
}
void Graphics::AddGravityPoint(float x, float y, float toX, float toY) {
    if (!GetGravityPoint(x, y)) state_->gravityPoints_.push_back({x, y, {toX, toY, 0}});
}
void Graphics::ClearGravityPoints() { state_->gravityPoints_.clear(); }

void Graphics::BeginState() {
    const GraphicsState& s = *state_;
    // Heights, not values: a mode changed without a push is not brought back by EndState. The
    // depth offset stack is not among them, so its pushes need their own pops.
    state_->stackState_.push_back({s.clipStack_.size(), FontDepth(), s.renderModeStack_.size(),
                                   s.localMatrixStack_.size(), s.blendModeStack_.size(), s.clipEnableStack_.size(),
                                   s.originStack_.size(), s.renderQueueStack_.size(), s.imageClipStack_.size(),
                                   s.cullingStack_.size(), s.imageExpandStack_.size()});
}
// Pops what was pushed since the matching BeginState: render modes at height 2 then and 5 now take
// three pops. A stack that is already lower stays as it is.
void Graphics::EndState() {
    GraphicsState& s = *state_;
    if (s.stackState_.empty()) return;
    const GraphicsState::StackState to = s.stackState_.back();
    s.stackState_.pop_back();
    while (s.clipStack_.size() > to.clip) PopClip();
    while (FontDepth() > to.font) PopFont();
    while (s.renderModeStack_.size() > to.renderMode) PopRenderMode();
    while (s.localMatrixStack_.size() > to.matrix) PopMatrix();
    while (s.blendModeStack_.size() > to.blendMode) PopBlendMode();
    while (s.clipEnableStack_.size() > to.clipEnable) PopClipEnable();
    while (s.originStack_.size() > to.origin) PopOrigin();
    while (s.renderQueueStack_.size() > to.renderQueue) PopRenderQueue();
    while (s.imageClipStack_.size() > to.imageClip) PopImageClip();
    while (s.cullingStack_.size() > to.culling) PopCulling();
    while (s.imageExpandStack_.size() > to.imageExpand) PopImageExpand();
}

}  // namespace sorel::varnu::ui

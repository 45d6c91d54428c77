/*
 * Keeps the clip rectangle, the clip switch, the image clip and the culling area, each with a
 * stack to save and restore it. Nothing here reaches the painter: setters only change the state
 * and, for the clip, empty the render cache, and UpdateGLClip applies the result before the next
 * draw. Pops on an empty stack leave the current value as it is.
 */
#include <algorithm>
#include <cmath>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/value/Size.h"
#include "core/Numbers.h"
#include "graphics/FoldedPosition.h"
#include "graphics/Graphics.h"
#include "graphics/GraphicsState.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/backend/Offscreen.h"
#include "host/draw/Camera.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ui {
namespace {

void SetClipArea(GraphicsState& s, const Area& area) {
    const auto [x, y, w, h] = area;
    s.clipRect_ = area;
    // The exact area is kept for later intersections, the whole-number region for the painter. The
    // small addition keeps 9.995 from falling to 9, as it becomes 10.005 first. Right and bottom
    // come from the summed edges, so areas that touch still share an edge afterwards.
    s.clipRegion_ = {ToInt(x + 0.01F), ToInt(y + 0.01F), ToInt(x + w + 0.01F), ToInt(y + h + 0.01F)};
    s.renderCache_.Reset();
}

}  // namespace

void Graphics::SetClip(float x, float y, float w, float h) {
    const FoldedPosition position(*this, x, y);
    // Called for its warning only. The area is stored even while clipping is off.
    CheckClip();
    const RectangleF rect = GetTransRect(x, y, w, h);
    SetClipArea(*state_, {rect.left, rect.top, rect.Width(), rect.Height()});
}

void Graphics::ClipRect(float x, float y, float w, float h, bool push) {
    // Saved before the area shrinks, so the caller can undo it with PopClip.
    if (push) PushClip();
    const FoldedPosition position(*this, x, y);
    CheckClip();
    const RectangleF rect = GetTransRect(x, y, w, h);
    const auto [clipX, clipY, clipWidth, clipHeight] = state_->clipRect_;
    const float left = std::max(rect.left, clipX);
    const float top = std::max(rect.top, clipY);
    // Intersects with the current clip. In a clip from 0 to 100, a rectangle from 80 to 150 leaves
    // 100 - 80 = 20, and one from 120 to 150 gives -20, which becomes an empty width of 0.
    SetClipArea(*state_, {left, top, std::max(0.0F, std::min(rect.right, clipX + clipWidth) - left),
                          std::max(0.0F, std::min(rect.bottom, clipY + clipHeight) - top)});
}

void Graphics::PushClip() { state_->clipStack_.push_back(state_->clipRect_); }
void Graphics::PushClip(float x, float y, float w, float h) {
    PushClip();
    SetClip(x, y, w, h);
}
void Graphics::PopClip() {
    if (state_->clipStack_.empty()) return;
    // The area is passed by reference to the stack's last entry, so it must be used before the
    // entry is removed.
    SetClipArea(*state_, state_->clipStack_.back());
    state_->clipStack_.pop_back();
}
void Graphics::ClearClip() {
    // With no clip set, drawing is still bounded by the render rectangle.
    const auto [x, y, w, h] = state_->renderRect_;
    SetClipArea(*state_, {static_cast<float>(x), static_cast<float>(y), static_cast<float>(w), static_cast<float>(h)});
}

std::array<int, 4> Graphics::GetClip() const {
    // Works on a copy, so the stored clip stays as it is. The margins of a centred canvas are
    // taken off: on a screen 1920 wide with a canvas of 1440, the margin is 240 and x = 300
    // becomes 60. Width and height do not change.
    auto [x, y, w, h] = state_->clipRect_;
    if (IApplication::screenLimit_) {
        x -= static_cast<float>((host::Camera::Main().PixelWidth() - Canvas::GetInstance().GetWidth()) / 2);
    }
    const int screenHeight = host::Camera::Main().PixelHeight();
    if (Config::Platform() == Config::x86 && screenHeight > VarnuPlugin::GetSteamScreenSize().Height) {
        y -= static_cast<float>((screenHeight - Canvas::GetInstance().GetHeight()) / 2);
    }
    return {ToInt(x), ToInt(y), ToInt(w), ToInt(h)};
}

bool Graphics::CheckClip() {
    // Shared by all Graphics objects, so the message comes at most once per run, and the chance is
    // used up even when printing is off.
    static bool warned = false;
    if (!state_->clipEnable_ && !warned) {
        warned = true;
        if (Config::PRINT) Log::Info("クリップが無効です");
    }
    return state_->clipEnable_;
}

void Graphics::SetClipEnable(bool enable) {
    state_->clipEnable_ = enable;
    // UpdateGLClip compares only rectangles, so without this a switch with an unchanged region
    // would go unnoticed.
    state_->isClipRegionGL_ = false;
    state_->renderCache_.Reset();
}
void Graphics::PushClipEnable() { state_->clipEnableStack_.push_back(state_->clipEnable_); }
void Graphics::PushClipEnable(bool enable) {
    PushClipEnable();
    SetClipEnable(enable);
}
void Graphics::PopClipEnable() {
    if (state_->clipEnableStack_.empty()) return;
    SetClipEnable(state_->clipEnableStack_.back());
    state_->clipEnableStack_.pop_back();
}
bool Graphics::IsClipEnable() const { return state_->clipEnable_; }

void Graphics::SetImageClip(float x, float y, float w, float h) { state_->imageClip_ = {x, y, w, h}; }
void Graphics::PushImageClip() { state_->imageClipStack_.push_back(state_->imageClip_); }
void Graphics::PushImageClip(float x, float y, float w, float h) {
    PushImageClip();
    SetImageClip(x, y, w, h);
}
void Graphics::PopImageClip() {
    if (state_->imageClipStack_.empty()) return;
    state_->imageClip_ = state_->imageClipStack_.back();
    state_->imageClipStack_.pop_back();
}
// No image clip is stored as a value that is not a number, so the stack can save and restore that
// state too. GetImageClip tests only the first element.
void Graphics::ClearImageClip() { state_->imageClip_.fill(NO_NUMBER); }
std::optional<std::array<float, 4>> Graphics::GetImageClip() const {
    if (std::isnan(state_->imageClip_[0])) return {};
    return state_->imageClip_;
}

// Stored as edges, not as a size, and exactly as given, without the transform that SetClip
// applies.
void Graphics::SetCulling(float x, float y, float w, float h) { state_->culling_ = RectangleF(x, y, x + w, y + h); }
void Graphics::PushCulling() { state_->cullingStack_.push_back(state_->culling_); }
void Graphics::PushCulling(float x, float y, float w, float h) {
    PushCulling();
    SetCulling(x, y, w, h);
}
void Graphics::PopCulling() {
    if (state_->cullingStack_.empty()) return;
    state_->culling_ = state_->cullingStack_.back();
    state_->cullingStack_.pop_back();
}
void Graphics::ClearCulling() { state_->culling_.reset(); }
std::optional<RectangleF> Graphics::GetCulling() const { return state_->culling_; }

}  // namespace sorel::varnu::ui

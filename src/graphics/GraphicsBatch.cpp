/*
 * Collects GUI draws into meshes and a list of texts, and hands them to the painter when the batch
 * ends or when something they depend on changes. BeginGLRender and EndGLRender may be nested and
 * share one batch, whose texts are drawn over its meshes. The same state also carries the clip,
 * which is applied late, just before a draw, as a painter rectangle or as a stencil. A figure clip
 * goes through begin, drawing the figure, end and clear in that order, and the rectangle clip
 * stands still meanwhile.
 */
#include <array>

#include "app/canvas/Canvas.h"
#include "base/runtime/Log.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "graphics/GraphicsState.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/MaterialManager.h"
#include "graphics/backend/MeshRecord.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/backend/ShaderBuilder.h"
#include "host/draw/Matrix4.h"
#include "host/draw/Painter.h"

namespace sorel::varnu::ui {
namespace {

using varnu::graphics::MaterialManager;
using varnu::graphics::MeshManager;
using varnu::graphics::MeshRecord;
using varnu::graphics::ShaderBuilder;

// Region of the painter group now open, or empty if none is. It is shared by all Graphics objects,
// as is the painter, so at most one group is open through here.
std::optional<Rectangle> guiGroupRect;

bool CanBatch(const GraphicsState& s) { return s.isGUI_ && !s.offscreen_; }

// Draws what was collected so far, before something changes that it must not see.
void FlushMeshes(Graphics& g) {
    GraphicsState& s = g.State();
    if (s.offscreen_) {
        s.offscreen_->Flush();
    } else if (s.glRender_) {
        // Only meshes go out. Queued texts carry their own clip and wait for the full flush.
        g.FlushGLRender(true);
    }
}

}  // namespace

void Graphics::BeginGLRender(bool clipEnable) {
    GraphicsState& s = *state_;
    if (!CanBatch(s)) return;
    if (s.glRender_) {
        // A nested begin first draws all that the outer level collected, texts included, so that
        // it lies below what follows.
        FlushGLRender(false);
    } else {
        for (const Own<MeshManager>& manager : s.meshManList_) {
            if (manager) manager->BeginMesh();
        }
        s.glTextCount_ = 0;
        s.glRender_ = true;
    }
    s.glRenderCount_++;
    // Cached passes hold pointers to mesh builders, so they are looked up again in the new batch.
    s.renderCache_.Reset();
    PushClipEnable(clipEnable);
}

void Graphics::EndGLRender(bool force) {
    GraphicsState& s = *state_;
    if (!CanBatch(s) || !s.glRender_) return;
    // This undoes the push in BeginGLRender. It does not touch the painter's clip, which changes
    // only at the next UpdateGLClip, so the flush below still draws under the clip its meshes were
    // collected for.
    PopClipEnable();
    s.glRenderCount_--;
    // An inner end leaves the batch open: after two begins the first end brings the count to 1 and
    // the second to 0, which flushes. With force the batch closes at any depth, and ends that come
    // later return at the check above.
    if (s.glRenderCount_ < 1 || force) {
        FlushGLRender(false);
        s.glRenderCount_ = 0;
        s.glRender_ = false;
    }
    s.renderCache_.Reset();
}

bool Graphics::IsGLRender() const { return state_->glRender_; }

void Graphics::FlushGLRender(bool meshOnly) {
    GraphicsState& s = *state_;
    if (!CanBatch(s) || !s.glRender_) return;
    const auto sample = Profiler::BeginSample("FlushGLRender");

    for (const Own<MeshManager>& manager : s.meshManList_) {
        // Slots that SetCurrentMeshManager skipped over are null.
        if (!manager) continue;
        manager->EndMesh();
        manager->RenderMesh(host::Matrix4());
    }

    if (!meshOnly && s.glTextCount_ > 0) {
        const Rectangle region = s.clipRegion_;
        // UpdateGUIGroup takes its rectangle from clipRegion_, so each text puts its own clip
        // there for a moment. The guard brings back the region and its group, even if a label
        // throws.
        const Guard restore([&] {
            s.clipRegion_ = region;
            UpdateGUIGroup();
        });
        for (size_t i = 0; i < s.glTextCount_; i++) {
            const GLText& text = s.glTextList_[i];
            s.clipRegion_ = text.IsClip ? text.Clip : Rectangle(0, 0, s.width_, s.height_);
            UpdateGUIGroup();
            host::Painter::GetInstance().DrawLabel(text.Text, text.Style, text.X, text.Y);
            if (text.Log) Log::AddLogDrawCall("* DrawString", 1);
        }
        // Only the count is reset. The entries stay in the list, and the count alone tells how
        // many are valid.
        s.glTextCount_ = 0;
    }

    // Without this, depth left by the meshes just drawn could hide later ones. The managers then
    // begin again, so collecting can go on in the same batch.
    GLClear(true, false, false);
    for (const Own<MeshManager>& manager : s.meshManList_) {
        if (manager) manager->BeginMesh();
    }
}

// The label is drawn only at the flush, so text, style and clip are copied here, and so is the
// logging switch as it stands at the time of the call.
void Graphics::GLText::Init(float x, float y, const std::string& text, const host::TextStyle& style,
                            const Rectangle* clip) {
    X = x;
    Y = y;
    Text = text;
    Style = style;
    IsClip = clip != nullptr;
    if (clip) Clip = *clip;
    Log = varnu::util::Log::IsLoggingDrawCall;
}

void Graphics::GLClear(bool clearDepth, bool clearColor, bool clearStencil, int color) {
    // The painter takes colour before depth, the other way round from this method.
    host::Painter::GetInstance().Clear(clearColor, clearDepth, clearStencil, ArgbToColor(color));
    if (!Log::IsLoggingDrawCall) return;
    const int bits = (clearColor ? ShaderBuilder::NAMEBIT_CLEAR_COLOR : 0) |
                     (clearDepth ? ShaderBuilder::NAMEBIT_CLEAR_DEPTH : 0) |
                     (clearStencil ? ShaderBuilder::NAMEBIT_CLEAR_STENCIL : 0);
    Log::AddLogDrawCall(state_->isGUI_ ? "* GLClear" : ShaderBuilder::GetName(bits), 1);
}

// On the screen the region is an upright rectangle of whole pixels, which the host cuts out by itself. In an offscreen
// it goes through the offscreen's own transform, so there it is drawn into the stencil.
void Graphics::UpdateGLClip() {
    GraphicsState& s = *state_;
    // While a figure is being drawn into the stencil or is in use, the rectangle must not replace
    // it. This also ends a nested call made while FillClipRect draws below.
    if (s.setFigureClip_ || s.useFigureClip_) return;
    if (s.isClipRegionGL_ && s.clipRegionGL_ == s.clipRegion_) return;
    if (s.isGUI_) {
        // Meshes collected so far belong to the old clip and must be drawn before it changes.
        if (s.glRender_) FlushGLRender(true);
        const Rectangle& region = s.clipRegion_;
        host::Painter& painter = host::Painter::GetInstance();
        if (s.clipEnable_) {
            // The painter counts y from the bottom: with a height of 480, a region from 10 to 110
            // starts at 480 - 110 = 370.
            painter.SetClip(region.left, s.height_ - region.bottom, region.Width(), region.Height());
        } else {
            painter.ResetClip();
        }
    }
    s.clipRegionGL_ = s.clipRegion_;
    s.isClipRegionGL_ = true;
    if (s.isGUI_ || !s.clipEnable_ || !s.offscreen_) return;

    // The first flush draws earlier content under the old stencil. The second puts the rectangle
    // into the stencil before later draws are tested against it.
    s.offscreen_->Flush();
    GLClear(true, false, true);
    s.setFigureClip_ = true;
    s.isFigureClipMask_ = false;
    const Guard end([&] { s.setFigureClip_ = false; });
    FillClipRect(static_cast<float>(s.clipRegion_.left), static_cast<float>(s.clipRegion_.top),
                 static_cast<float>(s.clipRegion_.Width()), static_cast<float>(s.clipRegion_.Height()));
    s.offscreen_->Flush();
}

void Graphics::SetFigureClipBegin(bool clear) {
    GraphicsState& s = *state_;
    // Clipping must stay enabled from here to ClearFigureClip, since each of the four steps does
    // nothing while it is off.
    if (!CheckClip()) return;
    FlushMeshes(*this);
    s.setFigureClip_ = true;
    s.isFigureClipMask_ = false;
    host::Painter::GetInstance().ResetClip();
    GLClear(true, false, true);
    // Without clear, the figure starts from the current clip rectangle instead of an empty
    // stencil.
    if (!clear) {
        const Rectangle& region = s.clipRegion_;
        FillClipRect(static_cast<float>(region.left), static_cast<float>(region.top),
                     static_cast<float>(region.Width()), static_cast<float>(region.Height()));
    }
    s.renderCache_.Reset();
}

void Graphics::SetFigureClipMode(bool clip) {
    if (!CheckClip()) return;
    state_->isFigureClipMask_ = !clip;
    state_->renderCache_.Reset();
}

void Graphics::SetFigureClipEnd() {
    GraphicsState& s = *state_;
    if (!CheckClip()) return;
    // The figure's own meshes must reach the stencil while setFigureClip_ is still on.
    FlushMeshes(*this);
    s.setFigureClip_ = false;
    s.useFigureClip_ = true;
    s.isFigureClipMask_ = false;
    s.renderCache_.Reset();
}

void Graphics::ClearFigureClip() {
    GraphicsState& s = *state_;
    if (!CheckClip()) return;
    FlushMeshes(*this);
    s.useFigureClip_ = false;
    // SetFigureClipBegin reset the painter's clip, so the next UpdateGLClip has to apply the
    // region again even if it is unchanged.
    s.isClipRegionGL_ = false;
    s.renderCache_.Reset();
}

void Graphics::InitGUIGroup() { EndGUIGroup(); }

void Graphics::EndGUIGroup() {
    if (guiGroupRect) host::Painter::GetInstance().EndGroup();
    guiGroupRect.reset();
}

void Graphics::UpdateGUIGroup() {
    const GraphicsState& s = *state_;
    // An empty guiGroupRect equals no region, so with no group open this goes on to begin one.
    if (s.setFigureClip_ || s.useFigureClip_ || guiGroupRect == s.clipRegion_) return;
    EndGUIGroup();
    const Rectangle& region = s.clipRegion_;
    host::Painter::GetInstance().BeginGroup(region.left, region.top, region.Width(), region.Height());
    guiGroupRect = region;
}

void Graphics::SetCurrentMeshManager(int id) {
    GraphicsState& s = *state_;
    const size_t slot = static_cast<size_t>(id);
    // Slot 0 must exist already, as new slots are made from it, and id must not be negative.
    // Choosing 3 in a list of one grows it to four and leaves 1 and 2 null.
    if (slot >= s.meshManList_.size()) s.meshManList_.resize(slot + 1);
    if (!s.meshManList_[slot]) {
        s.meshManList_[slot] = s.meshManList_[0]->MakeSlot();
        s.meshManList_[slot]->BeginMesh();
    }
    s.meshId_ = id;
    // The cached builders belong to the slot used before.
    s.renderCache_.Reset();
}

int Graphics::GetMeshManagerCount() const { return static_cast<int>(state_->meshManList_.size()); }
Ptr<MeshManager> Graphics::GetMeshManager() const { return state_->meshManList_[static_cast<size_t>(state_->meshId_)]; }
// An id past the end throws here, while the overload above relies on meshId_ naming a slot that
// was filled.
Ptr<MeshManager> Graphics::GetMeshManager(int id) const { return state_->meshManList_.at(static_cast<size_t>(id)); }
Ref<MeshRecord> Graphics::BeginMeshRecord() { return GetMeshManager()->BeginRecord(); }
Ref<MeshRecord> Graphics::EndMeshRecord() { return GetMeshManager()->EndRecord(); }

}  // namespace sorel::varnu::ui

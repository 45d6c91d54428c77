/*
 * Keeps the matrices that carry drawing coordinates to the screen. The world matrix is built from
 * render rect, scale and origin; above it lies a stack of local matrices, each level holding its
 * own matrix and a base gathered from the levels below. UpdateScreenMatrix joins the top level
 * with the world matrix into screenMatrix_, which the GetTrans methods read, so a change to either
 * has to be followed by it. Local frames and render matrices fold a drawing position into this
 * chain, and their begin and end calls must nest.
 */
#include <algorithm>
#include <cmath>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "graphics/GraphicsState.h"

namespace sorel::varnu::ui {
namespace {

// The bases from a level up, after the matrices below have changed.
void RebuildBases(GraphicsState& s, size_t from) {
    // A level's base leaves out its own matrix, so changing that one makes only the bases above it
    // stale.
    for (size_t i = from; i < s.localMatrixStack_.size(); i++) {
        GraphicsState::Level& level = s.localMatrixStack_[i];
        if (i == 0) {
            level.base.Reset();
        } else {
            const GraphicsState::Level& below = s.localMatrixStack_[i - 1];
            level.base.SetConcat(below.own, below.base);
        }
    }
}

// In a fill, corners that lie on one point for the caller are drawn on one point.
void Snap(Graphics& g, std::array<host::Vec3, 4>& corners, const RectangleF& keys) {
    for (size_t i = 0; i < corners.size(); i++) {
        // The corners must come in the order of GetTransRectGL: left top, right top, right bottom,
        // left bottom.
        const float x = i == 1 || i == 2 ? keys.right : keys.left;
        const float y = i >= 2 ? keys.bottom : keys.top;
        // The first corner with a given key stores its point and later ones take it over, so
        // neighbours that share an edge meet without a gap.
        if (const host::Vec3* point = g.GetGravityPoint(x, y)) {
            corners[i] = *point;
        } else {
            g.AddGravityPoint(x, y, corners[i].x, corners[i].y);
        }
    }
}

// Turns y upwards, from the full height when dynamic_ is set: with height 240, y 10 becomes 230,
// otherwise -10.
float ToMeshY(const GraphicsState& s, float y) { return (s.dynamic_ ? static_cast<float>(s.height_) : 0) - y; }

}  // namespace

void Graphics::UpdateWorldMatrix() {
    GraphicsState& s = *state_;
    s.worldMatrix_.Reset();
    // The rect was already multiplied by the scale in SetRenderRect, so it goes in before the
    // scale, and the origin, in unscaled units, after it.
    s.worldMatrix_.PreTranslate(static_cast<float>(s.renderRect_[0]), static_cast<float>(s.renderRect_[1]));
    s.worldMatrix_.PreScale(s.scale_ / 100, s.scale_ / 100, 0, 0);
    s.worldMatrix_.PreTranslate(s.originX_, s.originY_);
    UpdateScreenMatrix();
}

void Graphics::UpdateScreenMatrix() {
    GraphicsState& s = *state_;
    if (s.localMatrixStack_.empty()) {
        s.screenMatrix_ = s.worldMatrix_;
    } else {
        const GraphicsState::Level& top = s.localMatrixStack_.back();
        s.screenMatrix_.SetConcat(top.own, top.base).PostConcat(s.worldMatrix_);
    }
}

void Graphics::Scale(float scaleRatio) {
    // A percentage, so 100 leaves sizes as they are. A render rect set earlier keeps the scale it
    // was made with.
    state_->scale_ = scaleRatio;
    UpdateWorldMatrix();
}
float Graphics::GetScale() const { return state_->scale_; }

void Graphics::SetOrigin(float x, float y) {
    state_->originX_ = x;
    state_->originY_ = y;
    UpdateWorldMatrix();
}
int Graphics::GetOriginX() const { return ToInt(state_->originX_); }
int Graphics::GetOriginY() const { return ToInt(state_->originY_); }
float Graphics::GetOriginFX() const { return state_->originX_; }
float Graphics::GetOriginFY() const { return state_->originY_; }

void Graphics::PushOrigin() { state_->originStack_.push_back({state_->originX_, state_->originY_}); }
void Graphics::PushOrigin(float x, float y, bool concat) {
    PushOrigin();
    if (concat) {
        SetOrigin(state_->originX_ + x, state_->originY_ + y);
    } else {
        SetOrigin(x, y);
    }
}
void Graphics::PopOrigin() {
    auto& stack = state_->originStack_;
    // A pop too many leaves the origin as it is.
    if (stack.empty()) return;
    const auto [x, y] = stack.back();
    stack.pop_back();
    SetOrigin(x, y);
}

void Graphics::SetRenderRect(int x, int y, int w, int h) {
    GraphicsState& s = *state_;
    // At scale 150 a value of 10 becomes 15; the 0.01 makes up for products that fall just short
    // of a whole number.
    const auto scaled = [&](int value) { return ToInt(static_cast<float>(value) * s.scale_ / 100 + 0.01F); };
    s.renderRect_ = {scaled(x), scaled(y), scaled(w), scaled(h)};
    // Besides clearing the origin this rebuilds the world matrix, so it must come after the new
    // rect is stored.
    SetOrigin(0, 0);
    ClearClip();
}

void Graphics::ClearRenderRect() {
    GraphicsState& s = *state_;
    s.renderRect_ = {0, 0, s.width_, s.height_};
    SetOrigin(0, 0);
    ClearClip();
}

std::array<float, 4> Graphics::GetRenderRect() const { return state_->clipRect_; }

void Graphics::Screen(int w, int h) {
    GraphicsState& s = *state_;
    std::vector<GraphicsState::Level> levels;
    // With the stack set aside, SetMatrix replaces the world matrix itself, and the fill covers
    // the full surface whatever was pushed.
    levels.swap(s.localMatrixStack_);
    SetMatrix();
    SetRenderMode(OP_ADD, 128, 127);
    SetColor(BLACK);
    FillRect(0, 0, static_cast<float>(s.width_), static_cast<float>(s.height_));
    SetRenderMode();
    levels.swap(s.localMatrixStack_);
    // Rebuilds the world matrix that SetMatrix overwrote, now with the levels back in place. At
    // scale 100 a surface 240 wide and w 200 give a left edge of 20. The colour stays BLACK.
    SetRenderRect((s.width_ - w) / 2, (s.height_ - h) / 2, w, h);
}

void Graphics::PushMatrix() { PushMatrix(Matrix()); }
void Graphics::PushMatrix(const Matrix& matrix) {
    GraphicsState& s = *state_;
    s.localMatrixStack_.push_back({matrix, {}});
    // Only the new top needs a base; those below don't depend on it.
    RebuildBases(s, s.localMatrixStack_.size() - 1);
    UpdateScreenMatrix();
}

void Graphics::PopMatrix() {
    GraphicsState& s = *state_;
    if (!s.localMatrixStack_.empty()) {
        s.localMatrixStack_.pop_back();
    } else if (Config::PRINT) {
        Log::Info("PopMatrix の呼び出し回数が PushMatrix を超えています");
    }
    UpdateScreenMatrix();
}

void Graphics::SetMatrix() { SetMatrix(Matrix()); }
// Replaces the top level's own matrix, and no base needs rebuilding as nothing lies above it. With
// an empty stack it overwrites the world matrix, which lasts only until Scale or SetOrigin builds
// that anew.
void Graphics::SetMatrix(const Matrix& matrix) {
    GraphicsState& s = *state_;
    (s.localMatrixStack_.empty() ? s.worldMatrix_ : s.localMatrixStack_.back().own) = matrix;
    UpdateScreenMatrix();
}

const Matrix& Graphics::GetMatrix() const {
    return state_->localMatrixStack_.empty() ? state_->worldMatrix_ : state_->localMatrixStack_.back().own;
}

// The index isn't checked and must lie between 0 and the stack's size, where the size itself acts
// as a push.
void Graphics::InsertMatrix(int index, const Matrix& matrix) {
    GraphicsState& s = *state_;
    s.localMatrixStack_.insert(s.localMatrixStack_.begin() + index, {matrix, {}});
    RebuildBases(s, static_cast<size_t>(index));
    UpdateScreenMatrix();
}

void Graphics::RemoveMatrix(int index) {
    GraphicsState& s = *state_;
    s.localMatrixStack_.erase(s.localMatrixStack_.begin() + index);
    // The level that moved into the gap still has the removed matrix in its base.
    RebuildBases(s, static_cast<size_t>(index));
    UpdateScreenMatrix();
}

void Graphics::ClearLocalMatrix() {
    state_->localMatrixStack_.clear();
    UpdateScreenMatrix();
}

Matrix Graphics::GetLocalMatrix() const {
    if (state_->localMatrixStack_.empty()) return {};
    const GraphicsState::Level& top = state_->localMatrixStack_.back();
    return Matrix().SetConcat(top.own, top.base);
}

const Matrix& Graphics::GetScreenMatrix() const { return state_->screenMatrix_; }

// An open frame counts even if its matrix has been popped.
bool Graphics::CheckLocalMatrix() const { return !state_->localMatrixStack_.empty() || CheckLocalCoordinate(); }
bool Graphics::CheckLocalCoordinate() const { return !state_->localCoordinates_.empty(); }

// The translation goes under all matrices pushed since the enclosing frame began.
void Graphics::BeginLocalCoordination(float x, float y) {
    GraphicsState& s = *state_;
    const auto top = static_cast<int>(s.localMatrixStack_.size());
    // With A pushed, the first frame goes in at 0, giving T A, and notes begin 2. After pushing B
    // a second goes in at 2, giving T A U B. Ending both removes 2, then 0, and leaves A B. The
    // minimum covers matrices popped from below the noted begin.
    const int index = s.localCoordinates_.empty() ? 0 : std::min(s.localCoordinates_.back().begin_, top);
    InsertMatrix(index, Matrix::Translate(x, y));
    s.localCoordinates_.push_back({static_cast<int>(s.localMatrixStack_.size()), index});
}

void Graphics::BeginLocalCoordination(float* x, float* y) {
    // Without a local matrix the caller keeps its coordinates. No frame is open then either, so a
    // matching EndLocalCoordination does nothing.
    if (!CheckLocalMatrix()) return;
    BeginLocalCoordination(*x, y ? *y : 0);
    *x = 0;
    if (y) *y = 0;
}

void Graphics::BeginLocalCoordination(int* x, int* y) {
    if (!CheckLocalMatrix()) return;
    UpdateGLClip();
    BeginLocalCoordination(static_cast<float>(*x), y ? static_cast<float>(*y) : 0);
    *x = 0;
    if (y) *y = 0;
}

void Graphics::EndLocalCoordination() {
    GraphicsState& s = *state_;
    if (s.localCoordinates_.empty()) return;
    const int index = s.localCoordinates_.back().index_;
    s.localCoordinates_.pop_back();
    // Whoever popped more matrices than it pushed has taken the frame's as well.
    if (index < static_cast<int>(s.localMatrixStack_.size())) RemoveMatrix(index);
}

// Moves x and y into the matrices and zeroes them. EndRenderMatrix may be called only after true:
// on false nothing was recorded, and it would take an outer call's entry.
bool Graphics::BeginRenderMatrix(float& x, float& y) {
    GraphicsState& s = *state_;
    if (!CheckLocalMatrix()) return false;
    const bool folds = x != 0 || y != 0;
    if (folds) {
        const Matrix world = s.worldMatrix_;
        if (CheckLocalCoordinate()) {
            BeginLocalCoordination(x, y);
        } else {
            s.worldMatrix_.PreTranslate(x, y);
            UpdateScreenMatrix();
        }
        s.backupWorldMatrix_.push_back(world);
        x = y = 0;
    }
    // Recorded even when there was nothing to fold, so that each end finds its own entry.
    s.renderMatrixEnable_.push_back(folds);
    return true;
}

void Graphics::EndRenderMatrix() {
    GraphicsState& s = *state_;
    if (s.renderMatrixEnable_.empty()) return;
    const bool folded = s.renderMatrixEnable_.back();
    s.renderMatrixEnable_.pop_back();
    if (!folded) return;
    // Put back first, because both ways below build the screen matrix from it. Frames opened since
    // the begin must be closed by now, as the same test chooses how to undo the fold.
    s.worldMatrix_ = s.backupWorldMatrix_.back();
    s.backupWorldMatrix_.pop_back();
    if (CheckLocalCoordinate()) {
        EndLocalCoordination();
    } else {
        UpdateScreenMatrix();
    }
}

std::array<float, 2> Graphics::GetTransPoint(float x, float y) const {
    state_->screenMatrix_.MapPoints(x, y);
    return {x, y};
}

RectangleF Graphics::GetTransRect(float x, float y, float w, float h) const {
    return GetTransRect(RectangleF(x, y, x + w, y + h));
}
RectangleF Graphics::GetTransRect(const RectangleF& rect) const {
    // Two opposite corners stand for the whole, which holds while the sides stay level;
    // GetTransRectGL maps all four.
    const auto [left, top] = GetTransPoint(rect.left, rect.top);
    const auto [right, bottom] = GetTransPoint(rect.right, rect.bottom);
    return {left, top, right, bottom};
}

host::Vec3 Graphics::GetTransPointGL(float x, float y) const {
    state_->screenMatrix_.MapPoints(x, y);
    return {x, ToMeshY(*state_, y), 0};
}

std::array<host::Vec3, 4> Graphics::GetTransRectGL(float x, float y, float w, float h, bool transform,
                                                   const RectangleF* gravityPoints) {
    const GraphicsState& s = *state_;
    const auto corner = [&](float cornerX, float cornerY) {
        // Without transform only y is turned.
        if (transform) s.screenMatrix_.MapPoints(cornerX, cornerY);
        return host::Vec3{cornerX, ToMeshY(s, cornerY), 0};
    };
    std::array corners = {corner(x, y), corner(x + w, y), corner(x + w, y + h), corner(x, y + h)};
    // Snapping uses the caller's coordinates from before the transform as keys, or gravityPoints
    // when given.
    if (s.beginFill_ && s.callDrawBitmap_) {
        Snap(*this, corners, gravityPoints ? *gravityPoints : RectangleF(x, y, x + w, y + h));
    }
    return corners;
}
std::array<host::Vec3, 4> Graphics::GetTransRectGL(const RectangleF& rect, const RectangleF* gravityPoints) {
    return GetTransRectGL(rect.left, rect.top, rect.Width(), rect.Height(), true, gravityPoints);
}

std::array<float, 2> Graphics::GetTransPointGUI(float x, float y) const {
    state_->screenMatrix_.MapPoints(x, y);
    // Measured from the corner of the clip region: a mapped x of 50 with the region's left at 20
    // gives 30.
    return {x - static_cast<float>(state_->clipRegion_.left), y - static_cast<float>(state_->clipRegion_.top)};
}
RectangleF Graphics::GetTransRectGUI(float x, float y, float w, float h) const {
    return GetTransRectGUI(RectangleF(x, y, x + w, y + h));
}
RectangleF Graphics::GetTransRectGUI(const RectangleF& rect) const {
    const auto [left, top] = GetTransPointGUI(rect.left, rect.top);
    const auto [right, bottom] = GetTransPointGUI(rect.right, rect.bottom);
    return {left, top, right, bottom};
}

}  // namespace sorel::varnu::ui

/*
 * Turns the render mode into the passes a primitive is drawn in. GetRenderPass fills static pass
 * objects; for each of them the caller runs Begin or BeginShape, draws with the colours it
 * returns, and runs End before the next. Begin pushes the pass's render mode where it needs one
 * and scales the colours, and End pops what was pushed. The passes and their colours live in
 * shared buffers that later calls overwrite.
 */
#include <algorithm>
#include <vector>

#include "graphics/GraphicsState.h"
#include "graphics/RenderPass.h"
#include "graphics/image/Image.h"

namespace sorel::varnu::ui {
namespace {

using varnu::graphics::Material;

constexpr host::Color OPAQUE_WHITE = {1, 1, 1, 1};

}  // namespace

void Graphics::RenderPass::Init(Graphics& g, const Ref<varnu::graphics::Material>& material,
                                std::span<const host::Color> colors) {
    Init(g, OP_REPL, 255, 0, 255, 255, colors);
    Material = material;
}

void Graphics::RenderPass::Init(Graphics& g, int renderOperator, int renderSrcRatio, int renderDstRatio, int colorRatio,
                                int alphaRatio, std::span<const host::Color> colors) {
    g_ = &g;
    RenderOperator = renderOperator;
    RenderSrcRatio = renderSrcRatio;
    RenderDstRatio = renderDstRatio;
    // The passes are reused, and a material left from a forced draw would keep EnterModes from
    // pushing the mode.
    if (Material) Material = nullptr;
    opaqueTransOrder_ = -1;
    colorRatio_ = static_cast<float>(colorRatio) / 255;
    alphaRatio_ = static_cast<float>(alphaRatio) / 255;
    colors_ = colors;
}

void Graphics::RenderPass::EnterModes() {
    pushBlendColor_ = false;
    if (Material || RenderOperator == KEEP) return;
    g_->PushRenderMode(RenderOperator, RenderSrcRatio, RenderDstRatio);
    // The destination pass only dims what is there.
    if (RenderSrcRatio == 0 && RenderDstRatio < 255 && g_->GetBlendMode() == BLEND_COLOR) {
        g_->PushBlendMode(BLEND_NONE, 0);
        pushBlendColor_ = true;
    }
}

void Graphics::RenderPass::End() {
    if (Material) return;
    if (RenderOperator != KEEP) g_->PopRenderMode();
    if (pushBlendColor_) g_->PopBlendMode();
}

// One buffer serves Begin and BeginShape of all passes, so the colours in a returned span hold
// until the next Begin.
std::span<host::Color> Graphics::RenderPass::Result() const {
    static std::vector<host::Color> result;
    if (result.size() < colors_.size()) result.resize(colors_.size());
    return {result.data(), colors_.size()};
}

std::span<const host::Color> Graphics::RenderPass::Begin() {
    EnterModes();
    const GraphicsState& s = g_->State();
    const bool lit = s.blendMode_.mode == BLEND_LIGHT;
    const host::Color& blend = s.blendColor_;
    const std::span<host::Color> result = Result();
    for (size_t i = 0; i < colors_.size(); i++) {
        host::Color c = colors_[i];
        c = {c.r * colorRatio_, c.g * colorRatio_, c.b * colorRatio_, c.a * alphaRatio_};
        // Light also scales by the blend colour's alpha: a blend red of 1 with alpha 0.5 halves
        // the red. The colour's own alpha stays.
        if (lit) c = {c.r * blend.r * blend.a, c.g * blend.g * blend.a, c.b * blend.b * blend.a, c.a};
        result[i] = c;
    }
    return result;
}

// A shape has no texture whose colours its material could blend, so its own are blended here.
std::span<const host::Color> Graphics::RenderPass::BeginShape() {
    const std::span<const host::Color> result = Begin();
    const GraphicsState& s = g_->State();
    if (s.blendMode_.mode != BLEND_COLOR) return result;
    const host::Color& blend = s.blendColor_;
    // Own 0.2 and other 1 at a blend alpha of 0.25 give 0.4 before the ratio. The mix starts from
    // colors_, since Begin has already put the ratio into its result.
    const auto mix = [&](float own, float other) { return (other * blend.a + own * (1 - blend.a)) * colorRatio_; };
    const std::span<host::Color> mixed = Result();
    for (size_t i = 0; i < colors_.size(); i++) {
        const host::Color& c = colors_[i];
        mixed[i] = {mix(c.r, blend.r), mix(c.g, blend.g), mix(c.b, blend.b), c.a * alphaRatio_};
    }
    return mixed;
}

std::span<Graphics::RenderPass> Graphics::GetRenderPass() { return GetRenderPass(nullptr, OPAQUE_WHITE); }
std::span<Graphics::RenderPass> Graphics::GetRenderPass(const host::Color& color) {
    return GetRenderPass(nullptr, color);
}
std::span<Graphics::RenderPass> Graphics::GetRenderPass(const Ref<Image>& image) {
    return GetRenderPass(image, OPAQUE_WHITE);
}
std::span<Graphics::RenderPass> Graphics::GetRenderPass(const Ref<Image>& image, const host::Color& color) {
    // The passes keep a span of the colour after this returns, so it cannot be a local.
    static host::Color one;
    one = color;
    return GetRenderPass(image, std::span<const host::Color>(&one, 1));
}

std::span<Graphics::RenderPass> Graphics::GetRenderPass(const Ref<Image>& image, std::span<const host::Color> colors) {
    static std::array<RenderPass, 4> passes;
    GraphicsState& s = *state_;
    if (s.renderForceMaterial_) {
        passes[0].Init(*this, s.renderForceMaterial_, colors);
        return {passes.data(), 1};
    }

    const auto [op, src, dst] = s.renderMode_;
    size_t count = 0;
    if (s.renderIsReplace_ || s.setFigureClip_ || (op != OP_ADD && op != OP_SUB)) {
        passes[count++].Init(*this, RenderPass::KEEP, 255, 255, src, 255, colors);
    } else if (src + dst == 255) {
        passes[count++].Init(*this, op, src, dst, 255, src, colors);
    } else {
        // Two steps when the ratios do not complement each other: with 200 and 200 the first pass
        // dims the target at alpha 55, the second applies the source at alpha 200. A ratio that
        // changes nothing drops its pass.
        if (dst < 255) passes[count++].Init(*this, op, 0, dst, 255, 255 - dst, colors);
        if (src > 0) passes[count++].Init(*this, op, src, 255, 255, src, colors);
    }

    // In a mesh the opaque pixels of a mixed image come first, so that they cover by depth.
    if (image && !IsRenderGUIMode() && image->GetAlphaType() == Image::ALPHATYPE_OPATRANS) {
        // Backwards, so that a pass is read before its slot is overwritten: pass 1 goes to 2 and
        // 3, then pass 0 to 0 and 1. Two passes at most become four, the size of the array.
        for (size_t i = count; i-- > 0;) {
            passes[2 * i] = passes[2 * i + 1] = passes[i];
            passes[2 * i].opaqueTransOrder_ = 1;
            passes[2 * i + 1].opaqueTransOrder_ = 2;
        }
        count *= 2;
    }
    return {passes.data(), count};
}

// A null material returns GetRenderPass to the render mode.
void Graphics::SetMaterial(const Ref<varnu::graphics::Material>& material) {
    state_->renderForceMaterial_ = material;
    state_->renderCache_.Reset();
}

}  // namespace sorel::varnu::ui

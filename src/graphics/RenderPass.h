#pragma once

#include <span>

#include "graphics/Graphics.h"

namespace sorel::varnu::ui {

// One of the passes in which a primitive is drawn. Between Begin and End the context is in the modes of the pass, so
// that the material is asked for meanwhile.
class Graphics::RenderPass {
public:
    static constexpr int KEEP = -1;  // as operator: the context's own render mode stays

    int RenderOperator = KEEP;
    int RenderSrcRatio = 255;
    int RenderDstRatio = 255;
    Ref<varnu::graphics::Material> Material;  // in place of the one that the modes ask for
    int opaqueTransOrder_ = -1;               // of an image only the opaque (1) or only the translucent (2) pixels

    void Init(Graphics& g, const Ref<varnu::graphics::Material>& material, std::span<const host::Color> colors);
    void Init(Graphics& g, int renderOperator, int renderSrcRatio, int renderDstRatio, int colorRatio, int alphaRatio,
              std::span<const host::Color> colors);

    // Both give the vertex colours, valid until the next pass begins.
    std::span<const host::Color> Begin();  // of an image
    std::span<const host::Color> BeginShape();
    void End();

private:
    void EnterModes();
    std::span<host::Color> Result() const;

    Ptr<Graphics> g_;
    std::span<const host::Color> colors_;
    float colorRatio_ = 1;
    float alphaRatio_ = 1;
    bool pushBlendColor_ = false;
};

}  // namespace sorel::varnu::ui

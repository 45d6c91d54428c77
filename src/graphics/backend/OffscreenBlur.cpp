/*
 * Blurs an Offscreen's picture in place: it is drawn into a copy half a pixel off, then back by
 * the same half. SetBlur switches this on or off, and while it is on, Pass calls UpdateBlur, which
 * also decides how long an undrawn picture is blurred on. Each turn starts from what the target
 * holds, so the blur grows while nothing new is drawn.
 */
#include <array>

#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/draw/Camera.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/Painter.h"

namespace sorel::varnu::graphics {

namespace {

using host::RenderTarget;
using host::Texture;

// Draws a picture into another of its size, moved by a part of a pixel: each pixel becomes the mean of four.
void DrawMoved(const Ref<RenderTarget>& from, RenderTarget& to, float pixels) {
    host::Shader::Rules rules;
    rules.texture = true;
    rules.vertexColor = false;
    rules.blend = host::Shader::Blend::NONE;
    rules.depthTest = false;
    static const Ref<const host::Shader> SHADER = MakeRef<const host::Shader>("Varnu/Blur", rules);

    const auto width = static_cast<float>(to.Width());
    const auto height = static_cast<float>(to.Height());
    const std::array<host::Vec3, 4> corners = {
        {{0, height, 0}, {width, height, 0}, {width, 0, 0}, {0, 0, 0}},
    };
    host::HostMaterial material;
    material.shader = SHADER;
    material.texture = from;
    const Texture::Filter filter = from->GetFilter();
    from->SetFilter(Texture::Filter::BILINEAR);
    host::Painter& painter = host::Painter::GetInstance();
    painter.PushTarget(to);
    painter.SetPass(material);
    // At half a pixel each sample falls where four pixels meet, so the bilinear filter weighs them
    // alike. With a width of 200, u runs from 0.0025 to 1.0025.
    painter.DrawQuad(corners, pixels / width, pixels / height, 1 + pixels / width, 1 + pixels / height, {1, 1, 1, 1});
    painter.PopTarget();
    from->SetFilter(filter);
}

}  // namespace

void Offscreen::SetBlur(bool blur) {
    if (blur_ == blur) return;
    blur_ = isBlurring_ = blur;
    blurFrame_ = 0;
    if (!blur) blurCopy_ = nullptr;
    if (!blur || !image_) return;
    guiSkip_ = true;
    image_->textRenderTasks_.RemoveAllElementsKeep();
    image_->balloonRenderTasks_.RemoveAllElementsKeep();
    image_->touchTasks_.RemoveAllElementsKeep();
}

void Offscreen::UpdateBlur(bool drawn) {
    if (drawn && !isBlurring_) {
        isBlurring_ = true;
        blurFrame_ = 0;
    } else if (!drawn && isBlurring_) {
        // With a blurCount_ of 3, three undrawn passes in a row still blur and the fourth ends it.
        isBlurring_ = ++blurFrame_ != blurCount_ + 1;
    }
    if (!isBlurring_) blurCopy_ = nullptr;
    if (!isBlurring_ || !camera_->target) return;
    const Ref<RenderTarget> target = camera_->target;
    if (!blurCopy_ || blurCopy_->Width() != target->Width() || blurCopy_->Height() != target->Height() ||
        blurCopy_->GetFormat() != target->GetFormat()) {
        blurCopy_ = MakeRef<RenderTarget>(target->Width(), target->Height(), target->GetFormat());
    }
    DrawMoved(target, *blurCopy_, 0.5F);
    // Moving back cancels the shift. Away from the edges a pixel ends up with the weights 1-2-1
    // across and down.
    DrawMoved(blurCopy_, *target, -0.5F);
}

}  // namespace sorel::varnu::graphics

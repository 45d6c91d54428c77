/*
 * Draws a frame of an animation and then a callback on top of it, both under one blend mode, where
 * either may be left out.
 */
#include "graphics/sprite/RenderContents.h"

#include "core/Guard.h"
#include "graphics/LocalFrame.h"
#include "graphics/sprite/Seb.h"

namespace sorel::varnu::ui {

RenderContents::RenderContents(const Ref<varnu::ui::Seb>& seb, int frame, int blendMode, int blendColor)
    : RenderContents(seb, frame, {}, blendMode, blendColor) {}

RenderContents::RenderContents(RenderMethodType method, const Rect& rectangle, int blendMode, int blendColor)
    : BlendMode(blendMode), BlendColor(blendColor), Rectangle(rectangle), RenderMethod(std::move(method)) {}

// The animation must not be null here, since its rectangle is read at once. That happens only now:
// a later change of Frame or Seb leaves Rectangle as it was.
RenderContents::RenderContents(const Ref<varnu::ui::Seb>& seb, int frame, RenderMethodType method, int blendMode,
                               int blendColor)
    : Seb(seb),
      Frame(frame),
      BlendMode(blendMode),
      BlendColor(blendColor),
      Rectangle(seb->GetBRect(frame)),
      RenderMethod(std::move(method)) {}

void RenderContents::Draw(Graphics& g, float x, float y) const {
    if (BlendMode != Graphics::BLEND_NONE) g.PushBlendMode(BlendMode, BlendColor);
    // Set up before the early return, so the blend mode is popped on both ways out. It reads
    // BlendMode again, so the callback must not change it.
    const Guard pop([&] {
        if (BlendMode != Graphics::BLEND_NONE) g.PopBlendMode();
    });
    if (Seb) Seb->Draw(g, x, y, Frame, -1);
    if (!RenderMethod) return;
    const LocalFrame local(g, x, y);
    RenderMethod(g, RectF(x + static_cast<float>(Rectangle.X), y + static_cast<float>(Rectangle.Y),
                          static_cast<float>(Rectangle.Width), static_cast<float>(Rectangle.Height)));
}

std::string RenderContents::ToString() const { return Seb ? Seb->GetName() : "RenderContents"; }

}  // namespace sorel::varnu::ui

#pragma once

#include <functional>
#include <string>

#include "base/value/Rect.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {

class Graphics;
class Seb;

// A frame of an animation, or a method that draws, or both, with a blend mode: a piece of content that others place.
class RenderContents {
public:
    using RenderMethodType = std::function<void(Graphics&, const RectF&)>;

    RenderContents() = default;
    RenderContents(const Ref<varnu::ui::Seb>& seb) : RenderContents(seb, 0) {}
    RenderContents(const Ref<varnu::ui::Seb>& seb, int frame, int blendMode = 0, int blendColor = 0);
    RenderContents(RenderMethodType method, const Rect& rectangle, int blendMode = 0, int blendColor = 0);
    RenderContents(const Ref<varnu::ui::Seb>& seb, int frame, RenderMethodType method, int blendMode = 0,
                   int blendColor = 0);

    Ref<varnu::ui::Seb> Seb;
    int Frame = 0;
    int BlendMode = 0;  // Graphics::BLEND_
    int BlendColor = 0;
    Rect Rectangle;  // from the position that it is drawn at
    RenderMethodType RenderMethod;

    void Draw(Graphics& g, float x, float y) const;
    std::string ToString() const;  // the animation's name
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::RenderContents;
}

/*
 * Makes, replaces and disposes the offscreen picture of one component. A setter resets it only on
 * a real change; the reset drops the old picture and, if enabled and held by a container, builds
 * another with the component's render methods as callbacks.
 */
#include "graphics/component/UIOffscreen.h"

#include <utility>

#include "graphics/backend/Offscreen.h"
#include "graphics/component/UIComponent.h"

namespace sorel::varnu::component {

UIOffscreen::~UIOffscreen() {
    if (object_) object_->Dispose();
}

void UIOffscreen::SetEnable(bool enable) {
    if (std::exchange(enable_, enable) != enable) ResetOffscreen();
}

void UIOffscreen::SetDensity(int density) {
    if (std::exchange(density_, density) != density) ResetOffscreen();
}

void UIOffscreen::SetOrder(int order) {
    if (std::exchange(order_, order) != order) ResetOffscreen();
}

void UIOffscreen::ResetOffscreen() {
    // object_ is already null while Dispose runs, so nothing called from there finds the old
    // picture.
    if (object_) std::exchange(object_, nullptr)->Dispose();
    if (!enable_ || com_.ParentContainers().empty()) return;
    const auto layout = [this] {
        Offscreen::Layout size{};
        com_.OffscreenLayout(size.width, size.height, size.format, size.filter);
        return size;
    };
    // The callbacks hold the bare address of com_, so the offscreen must not outlive it.
    object_ = Offscreen::CreateOffscreen(std::bind_front(&UIComponent::DynamicRender, &com_),
                                         std::bind_front(&UIComponent::StaticRender, &com_), layout, order_, density_);
    object_->useLowDepthScaling_ = false;
}

Ref<ui::Image> UIOffscreen::Image() const { return object_ ? object_->Image() : nullptr; }

}  // namespace sorel::varnu::component

#include "graphics/component/UIComponent.h"

#include "app/form/FormBase.h"

namespace sorel::varnu::component {

void UIComponent::AddChild(const Ref<UIComponent>& component, DisplayModes mode, int layer) {
    Ptr<UIComponent> holder = this;
    while (holder && !holder->Form) holder = holder->Parent;
    const Ptr<form::FormBase> form = holder ? holder->Form : nullptr;
    if (mode == DisplayModes::Float && form) {
        form->AddComponent(component, mode, layer);
        return;
    }
    component->DisplayMode = mode;
    component->Layer = layer;
    component->Parent = this;
    component->Form = form;
    components_.AddElement(component);
}

}  // namespace sorel::varnu::component

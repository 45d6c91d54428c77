/*
 * Keeps the tree of components consistent from both sides: a parent owns its children in a list,
 * and each child records the containers that hold it. Adding and removing go through
 * InvokeAddComponent and InvokeRemoveComponent, which update that record, derive Parent and Form
 * from it and only then call the hooks. A component that loses its last container is disposed,
 * unless it is marked to be kept.
 */
#include "graphics/component/UIComponent.h"

#include <algorithm>
#include <utility>

#include "app/form/FormBase.h"

namespace sorel::varnu::component {
namespace {

Vector<Ref<UIComponent>>& KeepComponents() {
    static auto& kept = *new Vector<Ref<UIComponent>>;  // its offscreens must not end after the screen
    return kept;
}

}  // namespace

// Ends only if RemoveComponent really takes the entry out. In a destructor the virtual calls reach
// the class being destroyed, so that class must implement both.
void IComponentContainer::RemoveAllComponents() {
    while (!Components().IsEmpty()) RemoveComponent(Ref(Components().LastElement()));
}

UIComponent::UIComponent(std::string name) : Name(std::move(name)), keypad_(this), offscreen_(*this) {}

UIComponent::~UIComponent() { RemoveAllComponents(); }

void UIComponent::SetVisible(bool visible) {
    visible_ = visible;
    VisibleChanged();
}

void UIComponent::SetPosition(const PointF& position) {
    position_ = position;
    PositionChanged();
}

void UIComponent::SetSize(const SizeF& size) {
    size_ = size;
    SizeChanged();
}

// PositionChanged runs while the size is still the old one.
void UIComponent::SetPosition(float x, float y, float width, float height) {
    SetPosition(PointF(x, y));
    SetSize(SizeF(width, height));
}

void UIComponent::AddChild(const Ref<UIComponent>& component, DisplayModes mode, int layer) {
    // A floating component belongs to the form and doesn't enter this list. Without a form it
    // becomes an ordinary child.
    if (mode == DisplayModes::Float && Form) {
        Form->AddComponent(component, mode, layer);
        return;
    }
    component->DisplayMode = mode;
    component->Layer = layer;
    components_.AddElement(component);
    component->InvokeAddComponent(*this);
}

void UIComponent::RemoveComponent(const Ref<UIComponent>& component) {
    const Ref<UIComponent> child = component;  // the list may be where the argument lies
    if (components_.RemoveElement(child)) child->InvokeRemoveComponent(*this);
}

void UIComponent::InvokeAddComponent(IComponentContainer& parent) {
    parentContainers_.push_back(&parent);
    FindHolders();
    OnAddComponent(parent);
    offscreen_.ResetOffscreen();
}

void UIComponent::InvokeRemoveComponent(IComponentContainer& parent) {
    const auto entry = std::ranges::find(parentContainers_, &parent);
    // Takes out one entry only, so a component that is still held elsewhere isn't disposed below.
    if (entry != parentContainers_.end()) parentContainers_.erase(entry);
    FindHolders();
    OnRemoveComponent(parent);
    if (parentContainers_.empty()) Dispose();
    offscreen_.ResetOffscreen();
}

// Parent and Form follow the containers that hold it now, the latest first, and so do those of its children.
void UIComponent::FindHolders() {
    Parent = nullptr;
    Form = nullptr;
    for (IComponentContainer* container : parentContainers_) {
        if (auto* const parent = dynamic_cast<UIComponent*>(container)) {
            Parent = parent;
            Form = parent->Form;
        } else {
            Form = dynamic_cast<FormBase*>(container);
        }
    }
    // Comes last because the children copy the Form that was just set here.
    for (const Ref<UIComponent>& child : components_) child->FindHolders();
}

void UIComponent::Dispose() {
    // The containers may hold the last references, so this one keeps the object alive until the
    // end.
    const Ref<UIComponent> self = Self();
    // Emptied first and taken out of the lists directly, so InvokeRemoveComponent doesn't run and
    // can't lead back here.
    for (IComponentContainer* container : std::exchange(parentContainers_, {})) {
        container->Components().RemoveElement(self);
    }
    FindHolders();
    offscreen_.ResetOffscreen();
    // A kept component is only detached; its children and its own state stay usable.
    if (keep_ || isDispose_) return;
    for (int i = components_.Size() - 1; i >= 0; i--) {
        // Each child takes itself out of the list, hence the way backwards, and a hook may remove
        // more, hence the check.
        if (i < components_.Size()) Ref(components_[i])->Dispose();
    }
    OnDispose();
    isDispose_ = true;
}

void UIComponent::SetKeep(bool keep) {
    // Switching it off leaves the entry in the list, which goes on owning the component until
    // RemoveKeepComponents.
    if (keep && !KeepComponents().Contains(Self())) KeepComponents().AddElement(Self());
    keep_ = keep;
}

void UIComponent::RemoveKeepComponents() {
    for (Vector<Ref<UIComponent>>& kept = KeepComponents(); !kept.IsEmpty();) {
        const Ref<UIComponent> component = kept.LastElement();
        kept.RemoveElementAt(kept.Size() - 1);
        if (component->isDispose_) continue;
        // With the mark still set, Dispose would stop after detaching.
        component->keep_ = false;
        component->Dispose();
    }
}

Ref<UIComponent> UIComponent::GetComponent(const std::string& name) { return GetComponent<UIComponent>(name); }

Ref<UIComponent> UIComponent::GetComponent(const std::type_info& type) {
    return FindComponent<UIComponent>([&](const UIComponent& child) { return typeid(child) == type; });
}

Ref<UIComponent> UIComponent::GetComponent(const std::type_info& type, const std::string& name) {
    return FindComponent<UIComponent>(
        [&](const UIComponent& child) { return typeid(child) == type && child.Name == name; });
}

Array<Ref<UIComponent>> UIComponent::GetComponents(const std::type_info& type) {
    Vector<Ref<UIComponent>> found;
    for (const Ref<UIComponent>& child : components_) {
        // Only direct children of exactly this class match, not those of derived classes.
        if (typeid(*child) == type) found.AddElement(child);
    }
    return found.ToArray();
}

TouchValue UIComponent::DoGetTouchValue(int type, int index) {
    // A disabled component still answers while it is the current one.
    return Enable || Current == this ? GetTouchValue(type, index) : TouchValue::Empty;
}

bool UIComponent::DoSetTouchValue(int type, int value) {
    return (Enable || Current == this) && SetTouchValue(type, value);
}

}  // namespace sorel::varnu::component

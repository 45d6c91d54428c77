#pragma once

#include <string>
#include <utility>

#include "app/touch/TouchValue.h"
#include "base/java/Vector.h"
#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::varnu::form {
class FormBase;
}
namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::component {

// What forms and surfaces know of a retained component. Nothing creates one yet.
class UIComponent {
public:
    enum class DisplayModes { Form = 0, Float = 1, Manual = 2 };

    explicit UIComponent(std::string name = {}) : Name(std::move(name)) {}
    virtual ~UIComponent() = default;

    inline static Ptr<UIComponent> Current;  // the one whose drawing or update runs now

    std::string Name;
    Ptr<form::FormBase> Form;
    Ptr<UIComponent> Parent;
    DisplayModes DisplayMode = DisplayModes::Form;
    DisplayModes DefaultDisplayMode = DisplayModes::Form;
    int Layer = 0;
    int DefaultLayer = 0;

    // Children. A floating one goes to the form that this component belongs to, if there is one.
    Vector<Ref<UIComponent>>& Components() { return components_; }
    template <class T>
    Ref<T> AddComponent(const Ref<T>& component) {
        return AddComponent(component, component->DisplayMode, component->Layer);
    }
    template <class T>
    Ref<T> AddComponent(const Ref<T>& component, DisplayModes mode, int layer) {
        AddChild(component, mode, layer);
        return component;
    }

    // Direct children of a class or of one derived from it; null when there is none.
    template <class T>
    Ref<T> GetComponent() {
        return FindComponent<T>([](const T&) { return true; });
    }
    template <class T>
    Ref<T> GetComponent(const std::string& name) {
        return FindComponent<T>([&](const T& child) { return child.Name == name; });
    }
    template <class T>
    Array<Ref<T>> GetComponents() {
        Vector<Ref<T>> found;
        for (const Ref<UIComponent>& child : components_) {
            if (Ref<T> match = child.As<T>()) found.AddElement(match);
        }
        return found.ToArray();
    }

    virtual void Update() {}
    virtual void Draw(ui::Graphics&) {}
    virtual surface::TouchValue DoGetTouchValue(int /*type*/, int /*index*/) { return {}; }
    virtual bool DoSetTouchValue(int /*type*/, int /*value*/) { return false; }  // true when it took the value

private:
    void AddChild(const Ref<UIComponent>& component, DisplayModes mode, int layer);
    template <class T, class Matches>
    Ref<T> FindComponent(Matches matches) {
        for (const Ref<UIComponent>& child : components_) {
            if (Ref<T> match = child.As<T>(); match && matches(*match)) return match;
        }
        return nullptr;
    }

    Vector<Ref<UIComponent>> components_;
};

}  // namespace sorel::varnu::component

namespace sorel {
using varnu::component::UIComponent;
}

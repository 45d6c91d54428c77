#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "app/canvas/Keypad.h"
#include "app/touch/TouchValue.h"
#include "base/value/Point.h"
#include "base/value/Size.h"
#include "core/Array.h"
#include "graphics/component/IComponentContainer.h"
#include "graphics/component/UIOffscreen.h"

namespace sorel::varnu::surface {
class SurfaceBase;
class TouchEvent;
}  // namespace sorel::varnu::surface
namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::component {

// A piece of a screen that a form holds, draws and updates beside its own drawing. Classes derive from it and override
// the hooks. Make components with MakeRef. For the UI thread only.
class UIComponent : public IComponentContainer, public std::enable_shared_from_this<UIComponent> {
public:
    // Form: drawn and updated by its holder. Float: drawn above all forms, and not updated by its holder. Manual:
    // updated by its holder, and not drawn.
    enum class DisplayModes { Form = 0, Float = 1, Manual = 2 };
    enum class KeyInputModes { Disable = 0, Modeless = 1, Modal = 2 };  // a modal one takes the keys from the form

    explicit UIComponent(std::string name = {});
    ~UIComponent() override;

    inline static Ptr<UIComponent> Current;  // the one whose drawing or update runs now
    inline static bool RefreshLock = false;  // Refresh asks for nothing

    std::string Name;
    Ptr<form::FormBase> Form;  // that holds it or its top ancestor
    Ptr<UIComponent> Parent;
    DisplayModes DisplayMode = DisplayModes::Form;
    DisplayModes DefaultDisplayMode = DisplayModes::Form;
    int Layer = 0;
    int DefaultLayer = 0;
    KeyInputModes KeyInputMode = KeyInputModes::Disable;
    bool Enable = false;  // takes input; while it is drawn, as far as its parent and its form do
    int Alpha = 255;
    int BackColor = 0;  // of its offscreen picture
    int ForeColor = 0;
    bool Origin = true;        // false: its position counts from the surface's corner
    bool RenderEnable = true;  // its offscreen picture may be drawn anew
    std::any Tag, Option;      // free for the application
    std::function<void(UIComponent&)> PreUpdate;
    std::function<void(UIComponent&, ui::Graphics&, Ptr<surface::SurfaceBase>)> PreDraw;

    Ref<UIComponent> Self() { return weak_from_this().lock(); }
    bool Visible() const { return visible_; }
    void SetVisible(bool visible);
    const type::PointF& Position() const { return position_; }
    void SetPosition(const type::PointF& position);
    const type::SizeF& Size() const { return size_; }
    void SetSize(const type::SizeF& size);
    void SetPosition(float x, float y, float width, float height);
    Ptr<ui::Keypad> Keypad() { return KeyInputMode == KeyInputModes::Modal ? &keypad_ : nullptr; }

    // A component is disposed when the last container lets it go, or with its parent. A kept one only leaves them.
    virtual void Dispose();
    bool IsDispose() const { return isDispose_; }
    bool Keep() const { return keep_; }
    void SetKeep(bool keep);
    static void RemoveKeepComponents();  // disposes them

    // For containers, once they have taken it into their list, or out of it.
    void InvokeAddComponent(IComponentContainer& parent);
    void InvokeRemoveComponent(IComponentContainer& parent);
    const std::vector<IComponentContainer*>& ParentContainers() const { return parentContainers_; }

    // Children. A floating one goes to the form that this component belongs to, if there is one.
    Vector<Ref<UIComponent>>& Components() override { return components_; }
    template <class T>
    Ref<T> AddComponent(const Ref<T>& component) {
        return AddComponent(component, component->DefaultDisplayMode, component->DefaultLayer);
    }
    template <class T>
    Ref<T> AddComponent(const Ref<T>& component, DisplayModes mode, int layer) {
        AddChild(component, mode, layer);
        return component;
    }
    void RemoveComponent(const Ref<UIComponent>& component) override;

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
    Ref<UIComponent> GetComponent(const std::string& name);
    Ref<UIComponent> GetComponent(const std::type_info& type);  // of exactly that class
    Ref<UIComponent> GetComponent(const std::type_info& type, const std::string& name);
    Array<Ref<UIComponent>> GetComponents(const std::type_info& type);

    void Draw(ui::Graphics& g);
    void Draw(ui::Graphics& g, float x, float y, float width, float height);
    void Update(bool forceUpdate = false);  // unforced only when it is enabled, visible and was drawn before

    bool DoTouchEvent(surface::TouchEvent& event) { return !Enable || OnTouchEvent(event); }
    surface::TouchValue DoGetTouchValue(int type, int index);
    bool DoSetTouchValue(int type, int value);  // true when it took the value

    // Drawing through an offscreen: enable it, draw in the render hooks, and show its image in OnDraw.
    UIOffscreen& Offscreen() { return offscreen_; }
    void OffscreenLayout(int& width, int& height, int& format, int& filter);
    bool StaticRender(ui::Graphics& g, graphics::Offscreen& offscreen);
    bool DynamicRender(ui::Graphics& g, graphics::Offscreen& offscreen);
    void Refresh(bool dynamicOnly = false);  // also while its form isn't on top
    bool Blur() const;
    void SetBlur(bool blur);
    int BlurCount() const;
    void SetBlurCount(int count);

protected:
    virtual void PositionChanged() {}
    virtual void SizeChanged() {}
    virtual void VisibleChanged() {}
    virtual void OnDispose() {}
    virtual void OnPreDraw(ui::Graphics&, Ptr<surface::SurfaceBase>) {}
    virtual void OnDraw(ui::Graphics&, float /*x*/, float /*y*/, float /*width*/, float /*height*/) {}
    virtual void OnPreUpdate() {}
    virtual void OnUpdate() {}
    virtual bool OnTouchEvent(surface::TouchEvent&) { return true; }
    virtual surface::TouchValue GetTouchValue(int /*type*/, int /*index*/) { return {}; }
    virtual bool SetTouchValue(int /*type*/, int /*value*/) { return false; }
    virtual void OnOffscreenLayout(int& /*width*/, int& /*height*/, int& /*format*/, int& /*filter*/) {}
    virtual void OnStaticRender(ui::Graphics&, graphics::Offscreen&) {}
    virtual void OnPreDynamicRender(ui::Graphics&, graphics::Offscreen&) {}
    virtual void OnDynamicRender(ui::Graphics&, graphics::Offscreen&) {}
    virtual void OnAddComponent(IComponentContainer& /*parent*/) {}
    virtual void OnRemoveComponent(IComponentContainer& /*parent*/) {}

private:
    enum class Redraw { NONE, DYNAMIC_LAYER, BOTH_LAYERS };

    void AddChild(const Ref<UIComponent>& component, DisplayModes mode, int layer);
    void FindHolders();
    bool IsOnTopForm() const;
    template <class T, class Matches>
    Ref<T> FindComponent(Matches matches) {
        for (const Ref<UIComponent>& child : components_) {
            if (Ref<T> match = child.As<T>(); match && matches(*match)) return match;
        }
        return nullptr;
    }

    Vector<Ref<UIComponent>> components_;
    std::vector<IComponentContainer*> parentContainers_;
    type::PointF position_;
    type::SizeF size_;
    ui::Keypad keypad_;
    UIOffscreen offscreen_;
    int drawCall_ = 0;
    Redraw refresh_ = Redraw::NONE;
    bool forceRender_ = false;
    bool visible_ = true;
    bool keep_ = false;
    bool isDispose_ = false;
};

}  // namespace sorel::varnu::component

namespace sorel {
using varnu::component::UIComponent;
}

#pragma once

#include <string>
#include <utility>

#include "app/TouchValue.h"
#include "base/Ref.h"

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
    DisplayModes DisplayMode = DisplayModes::Form;
    DisplayModes DefaultDisplayMode = DisplayModes::Form;
    int Layer = 0;
    int DefaultLayer = 0;

    virtual void Update() {}
    virtual void Draw(ui::Graphics&) {}
    virtual surface::TouchValue DoGetTouchValue(int /*type*/, int /*index*/) { return {}; }
    virtual bool DoSetTouchValue(int /*type*/, int /*value*/) { return false; }  // true when it took the value
};

}  // namespace sorel::varnu::component

namespace sorel {
using varnu::component::UIComponent;
}

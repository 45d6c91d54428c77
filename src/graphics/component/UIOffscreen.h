#pragma once

#include "core/Ref.h"

namespace sorel::varnu::graphics {
class Offscreen;
}
namespace sorel::varnu::ui {
class Image;
}

namespace sorel::varnu::component {

class UIComponent;

// A component's offscreen picture and its settings. The picture exists while it is enabled and something holds the
// component; a changed setting makes a new one.
class UIOffscreen {
public:
    explicit UIOffscreen(UIComponent& component) : com_(component) {}
    ~UIOffscreen();
    UIOffscreen(const UIOffscreen&) = delete;
    UIOffscreen& operator=(const UIOffscreen&) = delete;

    bool Enable() const { return enable_; }
    int Density() const { return density_; }
    int Order() const { return order_; }
    void SetEnable(bool enable);
    void SetDensity(int density);
    void SetOrder(int order);
    void ResetOffscreen();

    const Ref<graphics::Offscreen>& Object() const { return object_; }
    Ref<ui::Image> Image() const;  // null without an offscreen

private:
    UIComponent& com_;
    int order_ = 0;
    int density_ = 1;
    bool enable_ = false;
    Ref<graphics::Offscreen> object_;
};

}  // namespace sorel::varnu::component

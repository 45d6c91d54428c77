#pragma once

#include "base/java/Vector.h"
#include "core/Ref.h"

namespace sorel::varnu::component {

class UIComponent;

// What holds components: a form, or another component.
class IComponentContainer {
public:
    virtual ~IComponentContainer() = default;

    virtual Vector<Ref<UIComponent>>& Components() = 0;  // in drawing order
    virtual void RemoveComponent(const Ref<UIComponent>& component) = 0;

protected:
    void RemoveAllComponents();  // for destructors: a component that lives on must not point back
};

}  // namespace sorel::varnu::component

#pragma once

#include <limits>
#include <vector>

#include "core/Ref.h"

namespace sorel::varnu::component {
class UIComponent;
}
namespace sorel::varnu::form {
class FormBase;
}

namespace sorel::varnu::surface {

class SurfaceBase;
class TouchOption;

// An area of a surface that can be touched, in game units. A form registers its areas in every draw; from frame to
// frame an area is known by its key alone, never by its address. Copy what is needed after the frame.
class TouchComponent {
public:
    static constexpr int NO_PAINT = std::numeric_limits<int>::max();

    TouchComponent() = default;
    // A copy is in use, held by nobody, and has an option of its own.
    TouchComponent(const TouchComponent& other) { *this = other; }
    TouchComponent& operator=(const TouchComponent& other);

    void Init();
    void SetPaint(int px, int py, int frame = 0) { paintX = px, paintY = py, paintFrame = frame; }

    long long GetKey() const { return GetKey(id, value); }
    static constexpr long long GetKey(int id, int value) {
        return static_cast<long long>(static_cast<unsigned long long>(static_cast<unsigned>(id)) << 32 |
                                      static_cast<unsigned>(value));
    }
    static constexpr int GetId(long long key) { return static_cast<int>(key >> 32); }
    static constexpr int GetValue(long long key) { return static_cast<int>(key); }

    bool Check(int bit) const;                                            // a flag of its option
    int GetPriority() const;                                              // higher ones are touched first
    static void SortByPriority(std::vector<Ptr<TouchComponent>>& areas);  // ascending; equal ones keep their order

    Ptr<SurfaceBase> surface_;
    int id = -1;
    int x = 0, y = 0, width = 0, height = 0;
    int value = 0;            // as a rule a touch value
    Ref<TouchOption> option;  // may be null
    int paintX = NO_PAINT, paintY = NO_PAINT;
    int paintFrame = 0;
    bool isLock = false;                     // in use in this frame
    int hasCount = 0;                        // offscreen pictures that keep it
    Weak<component::UIComponent> component;  // that was being drawn when the area was registered

    // The form that registered it, if any. The option's handler belongs to it and isn't called once it is gone.
    void SetForm(const Ref<form::FormBase>& form) { form_ = form, isForms_ = form != nullptr; }
    Ref<form::FormBase> GetForm() const { return form_.Lock(); }
    bool HasLostForm() const { return isForms_ && !form_; }

private:
    Weak<form::FormBase> form_;
    bool isForms_ = false;
};

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::TouchComponent;
}

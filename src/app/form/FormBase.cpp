/*
 * Holds what screens have in common: soft labels, frame rates, key codes for the controller and
 * retained components. The process mode tells how far a form has come, and IsAlive and CheckUsable
 * judge by it. The GetComponent variants hand a test of their own to SearchComponents, which may
 * reach other forms, while UpdateComponents and DrawComponents walk only this form's list and
 * leave out the floating ones.
 */
#include "app/form/FormBase.h"

#include <limits>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "app/joystick/Joystick.h"
#include "base/reflect/Assembly.h"
#include "base/runtime/Config.h"
#include "core/TypeName.h"
#include "host/input/HostKey.h"

namespace sorel::varnu::form {
namespace {

constexpr std::array<int, FormBase::JOYIDX_END> JOYSTICK_KEYCODES = {
    host::HostKey::KEYPAD_ENTER, host::HostKey::BACKSPACE, 'm', host::HostKey::KEYPAD_ENTER};
constexpr int CANCEL_FRAMES = 5;

}  // namespace

FormBase::FormBase(int id) : id_(id), softLabels_{"", "", {}, {}}, joystickKeycode_(JOYSTICK_KEYCODES) {}

// Done here because components_ is a member of this class and is gone by the time the base
// destructors run.
FormBase::~FormBase() { RemoveAllComponents(); }

bool FormBase::CheckMainWindow() { return !Config::FRAMEWORK; }

const std::string& FormBase::GetTypeName() {
    // Filled on the first call. Inside a constructor typeid names the class being constructed, so
    // a call from a base constructor would keep that name for good.
    if (typeName_.empty()) typeName_ = TypeName(typeid(*this));
    return typeName_;
}

bool FormBase::IsAlive() const {
    return formProcMode_ == FormManagerBase::MODE_PREUPDATE || formProcMode_ == FormManagerBase::MODE_UPDATE ||
           formProcMode_ == FormManagerBase::MODE_DRAW;
}

bool FormBase::IsSubFormEx() const {
    return Config::USE_FORMEDITOR && util::Type::IsOrDerivesFrom(typeid(*this), "SubFormEx");
}

bool FormBase::CheckUsable() const { return formManager_ && formProcMode_ != FormManagerBase::MODE_FINISH; }

// Without a manager the answer is true although nothing is pushed; Pop does the same.
bool FormBase::Push(const Ref<FormBase>& form) { return !formManager_ || formManager_->Push(this, form); }

bool FormBase::Pop() { return !formManager_ || formManager_->Pop(this); }

void FormBase::SetSoftLabel(const std::optional<std::string>& left, const std::optional<std::string>& right,
                            const std::optional<std::string>& soft3, const std::optional<std::string>& soft4) {
    if (!CheckUsable()) return;
    softLabels_ = {left, right, soft3, soft4};
    ui::Canvas::GetInstance().SetSoftLabel(left, right, soft3, soft4);
}

void FormBase::SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip) {
    frameRate_ = frameRate;
    updateFrameRate_ = updateFrameRate == -1 ? frameRate : updateFrameRate;
    frameSkip_ = frameSkip;
}

int FormBase::GetJoystickKeycode(int index) const {
    const auto button = static_cast<size_t>(index);
    // A button cancelled in frame 100 gives NONE in frames 100 to 104 and its key again from 105.
    // The stored frame starts at 0, so totals below 5 count as cancelled too.
    const bool cancelled = Joystick::AutoDisplayAssign && !joystickAssigned_.at(button) &&
                           IApplication::TotalFrames() - joystickCancelFrame_[button] < CANCEL_FRAMES;
    return cancelled ? host::HostKey::NONE : joystickKeycode_.at(button);
}

void FormBase::AssignJoystick(size_t index, int keycode) {
    joystickKeycode_[index] = keycode;
    // A key set explicitly exempts the button from automatic cancelling, even if it equals the
    // usual one.
    joystickAssigned_[index] = true;
}

void FormBase::SetAutoCancelJoystick(int button) {
    const auto index = static_cast<size_t>(button);
    // A negative button becomes a huge size_t and fails the range test, so it is ignored;
    // GetJoystickKeycode throws for it instead.
    if (Joystick::AutoDisplayAssign && index < JOYIDX_END && !joystickAssigned_[index]) {
        joystickCancelFrame_[index] = IApplication::TotalFrames();
    }
}

Ref<FormBase::Component> FormBase::AddComponent(const Ref<Component>& component) {
    return AddComponent(component, component->DefaultDisplayMode, component->DefaultLayer);
}

Ref<FormBase::Component> FormBase::AddComponent(const Ref<Component>& component, Component::DisplayModes mode,
                                                int layer) {
    component->DisplayMode = mode;
    component->Layer = layer;
    components_.AddElement(component);
    // By now the component is in the list with its mode and layer set, so the callback can rely on
    // them.
    component->InvokeAddComponent(*this);
    return component;
}

void FormBase::RemoveComponent(const Ref<Component>& component) {
    const Ref<Component> held = component;  // the list may be where the argument lies
    // The callback runs only if the component was in the list, so a second removal does nothing.
    if (components_.RemoveElement(held)) held->InvokeRemoveComponent(*this);
}

// visit runs inside loops over the live lists, so it must not add or remove components.
void FormBase::SearchComponents(const std::function<bool(const Ref<Component>&)>& visit) {
    for (const Ref<Component>& component : components_) {
        if (visit(component)) return;
    }
    if (!formManager_) return;
    for (int i = 0; i < formManager_->GetFormsNum(); i++) {
        const Ref<FormBase> form = formManager_->GetForm(i);
        if (form == this) continue;
        for (const Ref<Component>& component : form->components_) {
            if (component->DisplayMode == Component::DisplayModes::Float && visit(component)) return;
        }
    }
}

Ref<FormBase::Component> FormBase::GetComponent(const std::string& name) { return GetComponent<Component>(name); }

Ref<FormBase::Component> FormBase::GetComponent(const std::type_info& type) {
    Ref<Component> found;
    SearchComponents([&](const Ref<Component>& component) {
        if (typeid(*component) == type) found = component;
        return found != nullptr;
    });
    return found;
}

Ref<FormBase::Component> FormBase::GetComponent(const std::type_info& type, const std::string& name) {
    Ref<Component> found;
    SearchComponents([&](const Ref<Component>& component) {
        if (typeid(*component) == type && component->Name == name) found = component;
        return found != nullptr;
    });
    return found;
}

Array<Ref<FormBase::Component>> FormBase::GetComponents(const std::type_info& type) {
    std::vector<Ref<Component>> found;
    SearchComponents([&](const Ref<Component>& component) {
        if (typeid(*component) == type) found.push_back(component);
        return false;
    });
    return Array<Ref<Component>>(found.begin(), found.end());
}

void FormBase::UpdateComponents() {
    // Goes backwards, so that a component that removes itself doesn't shift those still to come.
    // If the update at index 4 of 5 leaves three, index 3 is skipped and 2 is next.
    for (int i = components_.Size() - 1; i >= 0; i--) {
        if (i >= components_.Size()) continue;  // an update may take others away
        // This reference keeps the component alive even if its own Update takes it off the list.
        const Ref<Component> component = components_.ElementAt(i);
        if (component->DisplayMode != Component::DisplayModes::Float) component->Update();
    }
}

void FormBase::DrawComponents(ui::Graphics& g) {
    DrawComponents(g, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

void FormBase::DrawComponents(ui::Graphics& g, int beginLayer, int lastLayer) {
    for (int i = 0; i < components_.Size(); i++) {
        const Ref<Component> component = components_.ElementAt(i);
        // Layers filter but don't sort: for 1 to 3, a component of layer 3 that stands in the list
        // before one of layer 1 is drawn first.
        const bool layer = beginLayer <= component->Layer && component->Layer <= lastLayer;
        if (layer && component->DisplayMode == Component::DisplayModes::Form) component->Draw(g);
    }
}

}  // namespace sorel::varnu::form

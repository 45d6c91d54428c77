#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>

#include "app/touch/TouchValueAccessor.h"
#include "base/java/Vector.h"
#include "core/Ref.h"
#include "graphics/component/UIComponent.h"

namespace sorel::varnu::ui {
struct AppEvent;
class Graphics;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::form {

class FormManagerBase;

// A screen. The form manager keeps forms on its stack, initialises them, updates the top one, draws them and
// finishes them. A form outlives its time on the stack and may be pushed again. Make forms with MakeRef.
class FormBase : public surface::TouchValueAccessor,
                 public component::IComponentContainer,
                 public std::enable_shared_from_this<FormBase> {
public:
    // Ids of the framework's own forms; the game's forms use small ones.
    static constexpr int FORMID_CONTROLLER = 200;
    static constexpr int FORMID_LANGUAGESELECT = 201;
    static constexpr int FORMID_GAMEOVER = 202;
    static constexpr int FORMID_DIALOG = 203;
    static constexpr int FORMID_SPLASH = 204;
    static constexpr int FORMID_TROPHY = 205;
    static constexpr int FORMID_SOCIAL = 206;
    static constexpr int FORMID_TROPHY_MANAGER = 207;
    static constexpr int FORMID_GRAPHICS_FONT = 208;
    static constexpr int FORMID_ACCOUNT_DELETE = 209;
    static constexpr int FORMID_REVIEW = 210;

    static constexpr int JOYIDX_A = 0;
    static constexpr int JOYIDX_B = 1;
    static constexpr int JOYIDX_X = 2;
    static constexpr int JOYIDX_Y = 3;
    static constexpr int JOYIDX_END = 4;

    explicit FormBase(int id);
    ~FormBase() override;

    // The manager's calls. Init, Update, Resume and Finish answer whether the step is complete: after false they are
    // called again, Update within the same frame, the others in the next one.
    virtual bool Init() { return true; }
    virtual bool Update() { return true; }
    virtual void Draw(ui::Graphics&) {}
    virtual bool Resume() { return true; }
    virtual void Suspend() {}
    virtual bool Finish() { return true; }
    virtual void RefreshSoftLabel() {}

    // True when the form handled it; the forms below are then not asked.
    virtual bool ProcessEvent(const ui::AppEvent&) { return false; }
    virtual bool ProcessBackKey() { return !CheckMainWindow(); }

    // Which lower forms are drawn: a main window is drawn in every frame, another lower form only when all are.
    virtual bool CheckMainWindow();
    virtual bool IsFilledScreen() { return CheckMainWindow(); }
    virtual bool IsShowLowerForm() { return false; }

    int GetTouchValue(int /*type*/, int /*index*/) override { return 0; }
    void SetTouchValue(int /*type*/, int /*value*/) override {}
    virtual int DoGetTouchValue(int type, int index) { return GetTouchValue(type, index); }
    virtual void DoSetTouchValue(int type, int value) { SetTouchValue(type, value); }

    virtual std::string ToString() { return GetTypeName(); }
    const std::string& GetTypeName();  // the form's class

    Ref<FormBase> Self() { return shared_from_this(); }
    int GetId() const { return id_; }
    int GetProcessMode() const { return formProcMode_; }  // FormManagerBase MODE_…
    void SetProcessMode(int mode) { formProcMode_ = mode; }
    bool IsAlive() const;                                          // initialised and not leaving
    bool CheckUsable() const;                                      // has a manager and isn't leaving
    bool IsSubFormEx() const;                                      // made with the form editor
    int GetContinuousUpdate() const { return continuousUpdate_; }  // updates since another form lay above it

    bool Push(const Ref<FormBase>& form);  // directly above this form
    bool Pop();

    // Kept for the form and given to the canvas; nothing happens while the form can't be used.
    void SetSoftLabel(const std::optional<std::string>& left, const std::optional<std::string>& right,
                      const std::optional<std::string>& soft3 = {}, const std::optional<std::string>& soft4 = {});
    const std::optional<std::string>& GetLeftSoftLabel() const { return softLabels_[0]; }
    const std::optional<std::string>& GetRightSoftLabel() const { return softLabels_[1]; }
    const std::optional<std::string>& GetSoftLabel3() const { return softLabels_[2]; }
    const std::optional<std::string>& GetSoftLabel4() const { return softLabels_[3]; }

    // The rate of the frames, and of the updates (-1: the same), while the form is on top. There is at least one update
    // in each frame. frameSkip: updates missed in a slow frame are caught up.
    void SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip);
    void SetFrameRate(bool frameSkip) { frameSkip_ = frameSkip; }

    // Host key codes that the controller's buttons stand for on this form.
    int GetJoystickKeycode(int index) const;
    int JoystickAKeycode() const { return GetJoystickKeycode(JOYIDX_A); }
    int JoystickBKeycode() const { return GetJoystickKeycode(JOYIDX_B); }
    int JoystickXKeycode() const { return GetJoystickKeycode(JOYIDX_X); }
    int JoystickYKeycode() const { return GetJoystickKeycode(JOYIDX_Y); }
    void SetJoystickAKeycode(int keycode) { AssignJoystick(JOYIDX_A, keycode); }
    void SetJoystickBKeycode(int keycode) { AssignJoystick(JOYIDX_B, keycode); }
    void SetJoystickXKeycode(int keycode) { AssignJoystick(JOYIDX_X, keycode); }
    void SetJoystickYKeycode(int keycode) { AssignJoystick(JOYIDX_Y, keycode); }
    // With Joystick AutoDisplayAssign, a button whose glyph is shown loses its usual key for a few frames.
    void SetAutoCancelJoystick(int button);

    // Retained components. A search goes through the form's own first, then through the floating ones of the other
    // forms, from the bottom of the stack up; null when there is none.
    using Component = component::UIComponent;
    Vector<Ref<Component>>& Components() override { return components_; }
    Ref<Component> AddComponent(const Ref<Component>& component);
    Ref<Component> AddComponent(const Ref<Component>& component, Component::DisplayModes mode, int layer);
    void RemoveComponent(const Ref<Component>& component) override;
    Ref<Component> GetComponent(const std::string& name);
    Ref<Component> GetComponent(const std::type_info& type);  // exactly that class
    Ref<Component> GetComponent(const std::type_info& type, const std::string& name);
    Array<Ref<Component>> GetComponents(const std::type_info& type);
    template <class T>
    Ref<T> GetComponent();  // of the class or derived from it
    template <class T>
    Ref<T> GetComponent(const std::string& name);
    template <class T>
    Array<Ref<T>> GetComponents();
    void UpdateComponents();
    void DrawComponents(ui::Graphics& g);
    void DrawComponents(ui::Graphics& g, int layer) { DrawComponents(g, layer, layer); }
    void DrawComponents(ui::Graphics& g, int beginLayer, int lastLayer);

protected:
    Ptr<FormManagerBase> formManager_;  // null until the form is pushed

private:
    friend class FormManagerBase;

    // Calls visit with each component that a search meets, until it answers true.
    void SearchComponents(const std::function<bool(const Ref<Component>&)>& visit);
    void AssignJoystick(size_t index, int keycode);

    int id_;
    std::array<std::optional<std::string>, 4> softLabels_;
    std::atomic<int> formProcMode_ = 0;  // workers wait for a form to close
    int continuousUpdate_ = 0;
    int frameRate_ = -1;
    int updateFrameRate_ = -1;
    bool frameSkip_ = false;
    std::array<int, JOYIDX_END> joystickKeycode_;
    std::array<int, JOYIDX_END> joystickCancelFrame_{};
    std::array<bool, JOYIDX_END> joystickAssigned_{};
    std::string typeName_;
    Vector<Ref<Component>> components_;
};

template <class T>
Ref<T> FormBase::GetComponent() {
    Ref<T> found;
    SearchComponents([&](const Ref<Component>& c) { return (found = c.template As<T>()) != nullptr; });
    return found;
}

template <class T>
Ref<T> FormBase::GetComponent(const std::string& name) {
    Ref<T> found;
    SearchComponents([&](const Ref<Component>& c) {
        if (c->Name == name) found = c.template As<T>();
        return found != nullptr;
    });
    return found;
}

template <class T>
Array<Ref<T>> FormBase::GetComponents() {
    std::vector<Ref<T>> found;
    SearchComponents([&](const Ref<Component>& c) {
        if (const Ref<T> match = c.template As<T>()) found.push_back(match);
        return false;
    });
    return Array<Ref<T>>(found.begin(), found.end());
}

}  // namespace sorel::varnu::form

namespace sorel {
using varnu::form::FormBase;
}

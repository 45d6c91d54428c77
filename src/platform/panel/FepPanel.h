#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "core/Ref.h"

namespace sorel::varnu::panel {

class Button;
class Component;
class Label;
class TextBox;

// The device's text input with a label, a text box and two buttons. It stays open over the frames, and the form manager
// asks it once a frame whether it was answered. Make panels with MakeRef: the open one is kept alive here.
class FepPanel : public std::enable_shared_from_this<FepPanel> {
public:
    static constexpr int BUTTON_PRESSED = 1;
    static constexpr int SELECTION_CHANGED = 2;
    static constexpr int TEXT_CHANGED = 3;

    virtual ~FepPanel();

    static const Ref<FepPanel>& Current() { return current_; }  // the open one, or null; UI thread only

    void Add(const Ref<Component>& component);  // of two buttons the first is the positive one
    void Start();                               // opens it and returns
    void Show();                                // blocks until it is answered
    bool Update();                              // true when it closed

    virtual void ComponentAction(Component& component, int type, int parameter) = 0;

    static int GetStringLength(const std::string& text);  // a full-width character counts 2
    static bool IsSimpleChara(char32_t character);        // a half-width one

protected:
    Ref<Label> label_;
    Ref<TextBox> text_;
    Ref<Button> btn1_;
    Ref<Button> btn2_;

private:
    void Finish(const std::array<std::optional<std::string>, 2>& result);

    inline static Ref<FepPanel> current_;
};

}  // namespace sorel::varnu::panel

namespace sorel {
using varnu::panel::FepPanel;
}

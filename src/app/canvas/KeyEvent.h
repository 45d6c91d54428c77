#pragma once

namespace sorel::varnu::ui {

// A key of the device that went down or up.
class KeyEvent {
public:
    static constexpr int ACTION_DOWN = 0;
    static constexpr int ACTION_UP = 1;
    static constexpr int KEYCODE_HOME = 278;
    static constexpr int KEYCODE_BACK = 27;
    static constexpr int KEYCODE_FOCUS = 311;

    KeyEvent(int action, int keyCode) : action_(action), keyCode_(keyCode) {}

    int GetAction() const { return action_; }
    int GetKeyCode() const { return keyCode_; }  // a host key
    int GetRepeatCount() const { return 0; }

private:
    int action_;
    int keyCode_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::KeyEvent;
}

#pragma once

namespace sorel::varnu::ui {

// What the host's devices do in this frame, in short, and which of them the player used last.
class KInput {
public:
    static void Update();  // once a frame, before the forms

    static bool GetKey(int key);  // held; keys are HostKey codes
    static bool GetKeyDown(int key);
    static bool GetKeyUp(int key);
    static float GetMouseWheel() { return wheel; }
    static bool IsMouseWheelMove() { return false; }

    inline static bool anyKey = false;       // a key or button is held
    inline static bool anyJoystick = false;  // a controller is used
    inline static bool anyKeyboard = false;  // a key that forms can ask for is held
    inline static float wheel = 0;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::KInput;
}

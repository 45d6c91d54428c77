#pragma once

#include <memory>
#include <string_view>

#include "host/input/InputSnapshot.h"

union SDL_Event;

namespace sorel::host {

class InputReceiver;

// Collects what the devices report and gives it out once per frame. What went down and up between two frames still
// reads as down for one frame and as up in the next.
class Input {
public:
    static Input& GetInstance();

    const InputSnapshot& Frame() const;  // of the current frame
    void Latch();                        // once per frame, before its first pass
    // Everything that is held reads as released, and fingers as cancelled: the window lost the focus, a dialog opened.
    void ReleaseAll();

    // From now on that one gets all keys and pointers, or the application when null. Gives who had them before.
    InputReceiver* SetReceiver(InputReceiver* receiver);

    // That one hears what is typed, and the application gets its keys all the same. Null ends it.
    void SetTypist(InputReceiver* typist);

    // On a desktop host the mouse is only a mouse. Else the host plays a phone: see MouseDown.
    static bool IsDesktop() { return desktop_; }
    static void SetDesktop(bool desktop) { desktop_ = desktop; }

    bool IsMouse() const;     // pointed last; else a finger, or nothing yet
    bool MultiTouch() const;  // off: only the first finger counts
    void SetMultiTouch(bool enabled);

    // What the window system reports. Other events than input are left alone.
    void Handle(const SDL_Event& event);

    // The same by hand, as scripts do it. Positions are pixels from the top left of the picture.
    void KeyDown(int key);
    void KeyUp(int key);
    void Type(std::string_view text);  // only a receiver or a typist takes it
    void TouchDown(int finger, float x, float y);
    void TouchMove(int finger, float x, float y);
    void TouchUp(int finger);
    void MouseMove(float x, float y);
    void MouseDown(int button);  // the left one is a finger as well, the right one Backspace
    void MouseUp(int button);
    void Wheel(float steps);

private:
    Input();
    ~Input();
    void Paste();

    inline static bool desktop_ = false;

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace sorel::host

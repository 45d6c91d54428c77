#pragma once

namespace sorel::host {

// Press, drag and release come at most once a frame together, however many fingers move; then comes one repaint.
enum class GuiEvent { PRESS, DRAG, RELEASE, REPAINT };

// What the loop drives, in this order. A call may throw: the loop logs it and goes on.
class Application {
public:
    virtual ~Application() = default;

    virtual void HostCreate() {}     // once, with the screen open
    virtual void HostStart() {}      // once, before the first update
    virtual void HostFocus(bool) {}  // between frames
    virtual void HostPause(bool) {}  // between frames
    virtual void HostUpdate() {}     // once a frame, as all below
    virtual void HostLateUpdate() {}
    virtual void HostBeforeRender() {}  // then the cameras draw
    virtual void HostGui(GuiEvent) {}
    virtual void HostSpareTime() {}  // after the picture is shown, before the loop sleeps
    // Between frames: the window is to be closed, or without mayAsk the program was told to end. False keeps it open.
    virtual bool HostClose(bool /*mayAsk*/) { return true; }
    virtual void HostQuit() {}  // once, after the last frame
};

}  // namespace sorel::host

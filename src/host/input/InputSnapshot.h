#pragma once

#include <array>
#include <bitset>
#include <string>
#include <string_view>
#include <vector>

#include "host/input/HostKey.h"
#include "host/input/Touch.h"

namespace sorel::host {

// What keys, fingers, mouse and pads do in one frame: the same in every call of it.
class InputSnapshot {
public:
    enum PointerEvent { NO_EVENT, PRESS, DRAG, RELEASE };

    bool IsHeld(int key) const { return Has(held_, key); }
    bool WentDown(int key) const { return Has(down_, key); }
    bool WentUp(int key) const { return Has(up_, key); }
    bool AnyHeld() const { return held_.any() || mouseHeld_.any(); }  // keys, pad buttons, mouse buttons
    const std::string& Typed() const { return typed_; }               // the printable keys that went down

    const std::vector<Touch>& Touches() const { return touches_; }
    // The one pointer event that the frame's touches make together.
    PointerEvent Pointer() const;

    // Button 0 is the left one, 1 the right one.
    bool IsMouseHeld(int button) const { return Has(mouseHeld_, button); }
    bool MouseWentDown(int button) const { return Has(mouseDown_, button); }
    bool MouseWentUp(int button) const { return Has(mouseUp_, button); }
    float MouseX() const { return mouseX_; }
    float MouseY() const { return mouseY_; }  // points up
    float Scroll() const { return scroll_; }  // steps of the wheel, up is positive

    // A named axis of a pad, from -1 to 1, or "Mouse ScrollWheel", a tenth for each step. 0 for other names.
    float Axis(std::string_view name) const;

private:
    friend class Input;
    static constexpr int PAD_AXES = 8;

    template <size_t N>
    static bool Has(const std::bitset<N>& set, int index) {
        return index >= 0 && index < static_cast<int>(N) && set[static_cast<size_t>(index)];
    }

    std::bitset<HostKey::LIMIT> held_, down_, up_;
    std::bitset<3> mouseHeld_, mouseDown_, mouseUp_;
    std::vector<Touch> touches_;
    std::string typed_;
    std::array<float, PAD_AXES> axes_{};
    float mouseX_ = 0, mouseY_ = 0, scroll_ = 0;
};

}  // namespace sorel::host

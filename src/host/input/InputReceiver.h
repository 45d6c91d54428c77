#pragma once

#include <string_view>

namespace sorel::host {

// Takes all keys and pointers instead of the application. Positions are pixels of the picture from its top left.
class InputReceiver {
public:
    virtual ~InputReceiver() = default;
    virtual void KeyDown(int key, bool repeated) = 0;  // repeated again and again while it is held
    virtual void Type(std::string_view text) = 0;
    virtual void Compose(std::string_view text) = 0;  // what the input method hasn't settled yet
    virtual void Press(float x, float y) = 0;
    virtual void Move(float x, float y) = 0;
    virtual void Release() = 0;
};

}  // namespace sorel::host

#pragma once

#include <string>

namespace sorel::varnu::surface {

// A number that may be absent: what a component answers when it is asked for a touch value.
struct TouchValue {
    int Value = 0;
    bool Active = false;

    TouchValue() = default;
    TouchValue(int value) : Value(value), Active(true) {}
    TouchValue(bool active) : Active(active) {}

    static const TouchValue Empty;

    operator int() const { return Value; }
    explicit operator bool() const { return Active; }
    bool operator!() const { return !Active; }
    std::string ToString() const { return std::to_string(Value); }
};

inline const TouchValue TouchValue::Empty;

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::TouchValue;
}

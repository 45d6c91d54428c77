#pragma once

namespace sorel::varnu::panel {

// A part of a text-input panel. The device places it.
class Component {
public:
    virtual ~Component() = default;

    void SetLocation(int /*x*/, int /*y*/) {}
};

}  // namespace sorel::varnu::panel

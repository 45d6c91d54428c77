/*
 * Holds the caption of a panel's button, ready for the device; the reported size is fixed, however
 * long the caption is.
 */
#pragma once

#include <string>

#include "platform/panel/Component.h"

namespace sorel::varnu::panel {

class Button : public Component {
public:
    explicit Button(const std::string& label);  // translated

    const std::string& GetLabel() const { return label_; }
    int GetWidth() const { return 60; }
    int GetHeight() const { return 12; }

private:
    std::string label_;
};

}  // namespace sorel::varnu::panel

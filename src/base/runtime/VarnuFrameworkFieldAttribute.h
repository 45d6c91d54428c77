#pragma once

#include <limits>
#include <string>

namespace sorel::varnu::behaviour {

// Describes a component's field that its form may set. Everything but OnCreate is a hint for an editor.
struct VarnuFrameworkFieldAttribute {
    std::string Folder;
    std::string Summary;
    double Minimum = std::numeric_limits<double>::quiet_NaN();  // none
    double Maximum = std::numeric_limits<double>::quiet_NaN();
    bool PlayingReadOnly = false;
    bool OnCreate = false;  // set when the component is created, not when it starts
};

}  // namespace sorel::varnu::behaviour

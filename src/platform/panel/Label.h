/*
 * Holds the line of text that a panel shows with its input; a default-built one is empty, and its
 * size is fixed.
 */
#pragma once

#include <string>

#include "platform/panel/Component.h"

namespace sorel::varnu::panel {

class Label : public Component {
public:
    Label() = default;
    explicit Label(const std::string& text);  // translated

    const std::string& GetText() const { return text_; }
    int GetWidth() const { return 240; }
    int GetHeight() const { return 12; }

private:
    std::string text_;
};

}  // namespace sorel::varnu::panel

#pragma once

#include "platform/panel/MainPanel.h"

namespace sorel::game {

// Asks the player for a name.
class MainPanel : public zrt::panel::MainPanel {
public:
    MainPanel() = default;
    MainPanel(const std::string& label, const std::string& defaultText, int maxLength = 14)
        : zrt::panel::MainPanel(label, defaultText, maxLength, NAME_INPUT_MODE, std::nullopt) {}

private:
    static constexpr int NAME_INPUT_MODE = 2;
};

// Asks for any other text: a code, an address, a password.
class InputPanel : public zrt::panel::MainPanel {
public:
    using MainPanel::MainPanel;
};

}  // namespace sorel::game

#pragma once

#include "platform/panel/MainPanel.h"
#include "text/language/Language.h"

namespace sorel::game {

// Asks the player for a name.
class MainPanel : public zrt::panel::MainPanel {
public:
    MainPanel() = default;
    MainPanel(const std::string& label, const std::string& defaultText, int maxLength = 14)
        : zrt::panel::MainPanel(label, defaultText, maxLength, NAME_INPUT_MODE, std::nullopt) {}

    // The label, and how many letters there is room for; a Japanese one counts twice.
    static std::string WithLimit(const std::string& label, int maxLength) {
        const int letters = Language::Japanese() ? maxLength / 2 : maxLength;
        return Language::LT("<0> (全角<1>文字まで)", label + "\t" + std::to_string(letters));
    }

private:
    static constexpr int NAME_INPUT_MODE = 2;
};

// Asks for any other text: a code, an address, a password.
class InputPanel : public zrt::panel::MainPanel {
public:
    using MainPanel::MainPanel;
};

}  // namespace sorel::game

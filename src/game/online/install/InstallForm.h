#pragma once

#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// Drives the bonus for installing our other games.
class InstallForm : public MyFormBase {
public:
    static constexpr int FORMID_INSTALL_BONUS = 905;

    explicit InstallForm(int type = 0) : MyFormBase(FORMID_INSTALL_BONUS), type_(type) {}

    bool Update() override;
    bool CheckMainWindow() override { return false; }

    int type_;
};

}  // namespace sorel::game

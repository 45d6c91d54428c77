#pragma once

namespace sorel::game {

// The sprites of install_bonus.dat, AppData::resInstallBonus_.
enum : int {
    RESINSTALL_SEB_BANNER = 0,
    RESINSTALL_SEB_DOUBLE_BONUS = 1,
    RESINSTALL_SEB_PRESENTER_LEFT = 2,
    RESINSTALL_SEB_PRESENTER_RIGHT = 3,
};

}  // namespace sorel::game

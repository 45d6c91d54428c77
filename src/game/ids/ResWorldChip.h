#pragma once

namespace sorel::game {

// The animations of worldchip.dat (AppData::resWorldChip_). All others are named by the world chip table.
enum : int {
    RESWORLDCHIP_SEB_HEIGHT = 0,  // the walls under a raised cell; the frame is its height
};

}  // namespace sorel::game

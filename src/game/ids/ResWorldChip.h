#pragma once

namespace sorel::game {

// The animations of worldchip.dat (AppData::resWorldChip_). All others are named by the world chip table.
enum : int {
    RESWORLDCHIP_SEB_HEIGHT = 0,     // the walls under a raised cell; the frame is its height
    RESWORLDCHIP_SEB_OPEN_SEA = 18,  // many cells of water as one tile
    RESWORLDCHIP_SEB_PARTED = 19,    // where the sea parts: the hole's wall and floor, the water, its foam
    RESWORLDCHIP_SEB_SHORE = 21,     // what lies under a cell of land: shallows, surf, sand
};

}  // namespace sorel::game

#pragma once

namespace sorel::game {

// The animations of chip.dat (AppData::resChip_). All others are named by the chip table.
enum : int {
    RESCHIP_SEB_OPEN_SEA = 119,  // many cells of water as one tile
    RESCHIP_OPEN_SEA_FRAMES = 4,
    RESCHIP_SEB_SURF = 120,   // two frames for each set of sides with land, then two for each corner
    RESCHIP_SEB_SOILS = 121,  // what the soils show on a map, each with frames of its own
    RESCHIP_SOIL_FRAMES = 8,
};

// Rows of that table: the soils, and the lamps, whose animations carry a light mark.
enum : int {
    CHIP_MODEL_FIRST_SOIL = 4,
    CHIP_MODEL_LAST_SOIL = 12,
    CHIP_MODEL_TORCH = 35,       // always burns; the mark lies in layer 1
    CHIP_MODEL_LIGHTHOUSE = 95,  // frame 0 is unlit; the mark lies in layer 2
    CHIP_MODEL_MOTH_LAMP = 128,  // as the torch
};

}  // namespace sorel::game

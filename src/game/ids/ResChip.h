#pragma once

namespace sorel::game {

// The animations of chip.dat (AppData::resChip_). All others are named by the chip table.
enum : int {
    RESCHIP_SEB_OPEN_SEA = 119,  // many cells of water as one tile
    RESCHIP_OPEN_SEA_FRAMES = 4,
    RESCHIP_SEB_SURF = 120,  // two frames for each set of sides with land, then two for each corner
};

// Two rows of that table are lamps, whose animations carry a light mark.
enum : int {
    CHIP_MODEL_TORCH = 35,       // always burns; the mark lies in layer 1
    CHIP_MODEL_LIGHTHOUSE = 95,  // frame 0 is unlit; the mark lies in layer 2
};

}  // namespace sorel::game

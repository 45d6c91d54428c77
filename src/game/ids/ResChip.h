#pragma once

namespace sorel::game {

// Code names no animation of chip.dat: each row of the chip table names its own. But two of the rows are lamps, whose
// animations carry a light mark.
enum : int {
    CHIP_MODEL_TORCH = 35,       // always burns; the mark lies in layer 1
    CHIP_MODEL_LIGHTHOUSE = 95,  // frame 0 is unlit; the mark lies in layer 2
};

}  // namespace sorel::game

#pragma once

namespace sorel::game {

// The sprites of vorlett.dat, AppData::resVorlett_: the mascot.
enum : int {
    RESVORLETT_STAND = 0,
    RESVORLETT_CAUGHT = 2,
};

// The frames of STAND.
enum : int {
    FRAME_VORLETT_CALM = 0,
    FRAME_VORLETT_CHEERING = 1,
};

}  // namespace sorel::game

#pragma once

namespace sorel::game {

// The sprites of load.dat, BootForm::resLoad_.
enum : int {
    RESLOAD_SEB_WAVE = 0,
    RESLOAD_SEB_PARTS = 1,
    RESLOAD_SEB_VARNU = 2,
    RESLOAD_SEB_MAN = 3,
};

// The frames of PARTS.
enum : int {
    FRAME_LOAD_SIGNBOARD = 0,
    FRAME_LOAD_PLATE = 1,
    FRAME_LOAD_LARGE_CLOUD = 2,
    FRAME_LOAD_SMALL_CLOUD = 3,
};

}  // namespace sorel::game

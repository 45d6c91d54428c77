#pragma once

namespace sorel::game {

// The sprites of lineup_layout.dat.
enum : int {
    RESLINEUPLAY_SEB_BG = 0,
    RESLINEUPLAY_SEB_DL = 1,
};

}  // namespace sorel::game

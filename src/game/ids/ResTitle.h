#pragma once

namespace sorel::game {

// The sprites of title.dat, AppData::resTitle_.
enum : int {
    RESTITLE_SEB_ICON = 0,
    RESTITLE_SEB_LAYOUT = 1,
    RESTITLE_SEB_LOGO = 2,
    RESTITLE_SEB_SELECT = 3,
    RESTITLE_SEB_SKY = 4,
    RESTITLE_SEB_WINGS = 5,  // the sea left and right of the island
    RESTITLE_SEB_VISITORS = 6,
};

// Its pictures that are drawn by number.
enum : int {
    RESTITLE_IMG_SKY01 = 8,
    RESTITLE_IMG_YOHAKU = 9,  // the margins of a wide screen
};

// The frames of SELECT.
enum : int {
    FRAME_BUTTON_IDLE = 0,
    FRAME_BUTTON_CHOSEN = 1,
};

}  // namespace sorel::game

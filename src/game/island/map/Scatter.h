#pragma once

#include "game/island/map/MapChip.h"

namespace sorel::game {

// Which of several pictures a cell shows, so that a meadow or a bank of fog is no wallpaper. Always the same for a
// cell.
inline int Scatter(const MapChip& chip, int pictures) {
    const unsigned mixed = chip.GetAX() * 0x9E3779B1U ^ chip.GetAY() * 0x85EBCA77U;
    return static_cast<int>((mixed ^ mixed >> 15) * 0x2C1B3C6DU >> 16) % pictures;
}

}  // namespace sorel::game

#pragma once

#include "base/value/Location.h"

namespace sorel::varnu::type {

// The four directions of a grid and what one step in each means. Y grows downward.
class Dir {
public:
    static constexpr int UP = 0, RIGHT = 1, DOWN = 2, LEFT = 3;
    static constexpr int END = 4;  // their number

    struct Offset {
        int x, y;
    };
    static constexpr std::array<Offset, END> CELL_OFFSET{{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};
    static constexpr std::array<Offset, END> VECTOR = CELL_OFFSET;
    static constexpr std::array<Offset, END> ISOMETRIC_OFFSET{{{2, -1}, {2, 1}, {-2, 1}, {-2, -1}}};

    static Location GetCellOffset(int dir);
    static Point GetIsometricOffset(int dir);

    // The direction that leads from cell 1 to its neighbour cell 2, or -1. Without adjacentOnly also to any cell that
    // lies straight along one axis.
    static int GetDirect(int xi1, int yi1, int xi2, int yi2, bool adjacentOnly);
    static int GetDirect(const Location& from, const Location& to, bool adjacentOnly);
};

}  // namespace sorel::varnu::type

namespace sorel {
using varnu::type::Dir;
}

/*
 * Turns a direction number into a step by table lookup, and a pair of cells back into a direction
 * by trying the cell steps in turn.
 */
#include "base/math/Dir.h"

#include <algorithm>

#include "core/Exception.h"

namespace sorel::varnu::type {
namespace {

const Dir::Offset& At(const std::array<Dir::Offset, Dir::END>& offsets, int dir) {
    // Checked before the cast, which would turn -1 into a huge index.
    if (dir < 0 || dir >= Dir::END) ThrowIndexOutOfRange(dir, Dir::END);
    return offsets[static_cast<size_t>(dir)];
}

}  // namespace

Location Dir::GetCellOffset(int dir) {
    const Offset& offset = At(CELL_OFFSET, dir);
    return {offset.x, offset.y};
}

Point Dir::GetIsometricOffset(int dir) {
    const Offset& offset = At(ISOMETRIC_OFFSET, dir);
    return {offset.x, offset.y};
}

int Dir::GetDirect(int xi1, int yi1, int xi2, int yi2, bool adjacentOnly) {
    if (!adjacentOnly) {
        // Pulls the target next to the start: from (5, 5), (9, 5) becomes (6, 5) and gives RIGHT,
        // while (9, 7) becomes the diagonal (6, 6) and gives -1, as does the start itself.
        xi2 = std::clamp(xi2, xi1 - 1, xi1 + 1);
        yi2 = std::clamp(yi2, yi1 - 1, yi1 + 1);
    }
    for (int dir = 0; dir < END; dir++) {
        const Offset& step = At(CELL_OFFSET, dir);
        if (xi1 + step.x == xi2 && yi1 + step.y == yi2) return dir;
    }
    return -1;
}

int Dir::GetDirect(const Location& from, const Location& to, bool adjacentOnly) {
    return GetDirect(from.Xi, from.Yi, to.Xi, to.Yi, adjacentOnly);
}

}  // namespace sorel::varnu::type

/*
 * Turns a line of the motion table into a row: an id, then one number for each side, party first.
 */
#include "game/state/data/Motion.h"

#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

Ref<Motion> Motion::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Motion> row = MakeRef<Motion>();
    row->id_ = cells.GetInt();
    row->seb_.Resize(SIDE_END);
    for (int& seb : row->seb_) seb = cells.GetInt();
    return row;
}

}  // namespace sorel::game

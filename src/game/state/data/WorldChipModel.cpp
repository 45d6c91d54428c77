/*
 * Turns a line of cells into one kind of chart cell and remembers the first sea row.
 */
#include "game/state/data/WorldChipModel.h"

#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

Ref<WorldChipModel> WorldChipModel::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<WorldChipModel> row = MakeRef<WorldChipModel>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->seb_ = cells.GetInt();
    row->sea_ = cells.GetFlag();
    row->port_ = cells.GetFlag();
    row->road_ = cells.GetFlag();
    row->railroad_ = cells.GetFlag();
    row->beach_ = cells.GetFlag();
    // SEA_INDEX is shared by all rows and set once, so the order of reading decides which sea row
    // it names.
    if (SEA_INDEX == -1 && row->sea_ == YES) SEA_INDEX = row->id_;
    return row;
}

}  // namespace sorel::game

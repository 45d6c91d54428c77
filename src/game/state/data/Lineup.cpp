#include "game/state/data/Lineup.h"

#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

Ref<Lineup> Lineup::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Lineup> row = MakeRef<Lineup>();
    row->id_ = cells.GetInt();
    row->gameID_ = cells.GetInt();
    row->explain_ = cells.GetString();
    row->url_ = cells.GetString();
    return row;
}

}  // namespace sorel::game

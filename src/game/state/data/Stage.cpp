/*
 * Names the kinds of battle backdrop and reads a row with its four picture numbers.
 */
#include "game/state/data/Stage.h"

#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

// In the order of TYPE_, so both must change together.
const Array<std::string> Stage::typeName = {"草原", "水辺", "砂浜", "雪原",   "沼",         "山", "密林",
                                            "砂漠", "火山", "洞窟", "海賊船", "コロシアム", "海", "空"};

Ref<Stage> Stage::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Stage> row = MakeRef<Stage>();
    row->id_ = cells.GetInt();
    row->farID_ = cells.GetInt();
    row->groundID_ = cells.GetInt();
    row->nearID_ = cells.GetInt();
    row->leftID_ = cells.GetInt();
    // The ids in the table must therefore match TYPE_.
    row->type_ = row->id_;
    return row;
}

}  // namespace sorel::game

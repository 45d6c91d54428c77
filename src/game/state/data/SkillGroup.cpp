/*
 * Reads a row made of an id, a count and that many lists, whose entries hold a level and a skill.
 */
#include "game/state/data/SkillGroup.h"

#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

Ref<SkillGroup> SkillGroup::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<SkillGroup> row = MakeRef<SkillGroup>();
    row->id_ = cells.GetInt();
    row->list_.Resize(cells.GetCount());
    for (Array<Array<int>>& list : row->list_) list = cells.GetDoubleArray();
    return row;
}

}  // namespace sorel::game

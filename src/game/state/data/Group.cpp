#include "game/state/data/Group.h"

#include "game/state/data/RowTools.h"

namespace sorel::game {

Ref<Group> Group::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Group> row = MakeRef<Group>();
    row->id_ = cells.GetInt();
    row->eventGroup_ = cells.GetFlag();
    row->changeBgm_ = cells.GetFlag();
    row->data_ = cells.GetDoubleArray();
    row->groupLeader_ = cells.GetInt();
    row->talkEvent_ = cells.GetDoubleArray();
    row->endTalkEvent_ = cells.GetDoubleArray();
    return row;
}

void Group::NewGame() { exeEvent_ = NO; }
void Group::Save(OutputStream& os) const { WriteFlag(os, exeEvent_); }
void Group::Load(InputStream& in) { exeEvent_ = ReadFlag(in); }

}  // namespace sorel::game

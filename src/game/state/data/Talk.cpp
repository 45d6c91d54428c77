/*
 * Builds one talk row from a line of cells and tells its kind of speaker.
 */
#include "game/state/data/Talk.h"

#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

Ref<Talk> Talk::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Talk> row = MakeRef<Talk>();
    row->id_ = cells.GetInt();
    row->charIndex_ = cells.GetIntArray();
    // GetCount runs once, before the pages; pages a and b become a, tab, b, tab.
    for (int pages = cells.GetCount(); pages > 0; pages--) row->txt_ += cells.GetString() + "\t";
    return row;
}

int Talk::GetTalkType() const {
    return charIndex_.empty() || charIndex_[SPEAKER_TYPE] == -1 ? TALK_DEFAULT : charIndex_[SPEAKER_TYPE];
}

}  // namespace sorel::game

#pragma once

#include "game/state/AppData.h"

namespace sorel::game {

// A moment of the game in play, as it is written: its record, what the title lists of it, and the monsters that were
// tamed. AppData's saveLine_ tells how far the making and the writing have come.
struct PackedGame {
    static PackedGame OfNow();
    void Write(bool automatic) const;

    int slot;
    AppData::SlotSummary summary;
    Bytes record, captures;
};

void ListInSlot(int slot, bool automatic, const AppData::SlotSummary& summary);

}  // namespace sorel::game

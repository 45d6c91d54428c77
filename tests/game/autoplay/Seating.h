#pragma once

#include "game/autoplay/Screens.h"

// The keys of the party's editor.
namespace sorel::game::play {

void Seat(Hands& hands, const Enemy& monster, int slot);  // from the island; who sat there leaves, or takes its seat
void SwapSeats(Hands& hands, int from, int to);           // in the editor that is about to open

}  // namespace sorel::game::play

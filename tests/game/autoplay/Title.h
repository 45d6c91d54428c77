#pragma once

#include "game/autoplay/Hands.h"

// Into a game and out of the program.
namespace sorel::game::play {

// From the start of the program to the island: continues the first slot, or begins there when it is empty or a new game
// is due.
void EnterGame(Hands& hands);
void SaveAndQuit(Hands& hands);  // the program has ended afterwards

}  // namespace sorel::game::play

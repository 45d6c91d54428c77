#pragma once

#include "game/autoplay/Hands.h"

namespace sorel::game::play {

// Plays one start of the program as a sensible person would, and quits it. The diary's chapter says what is left.
void PlayPlainly(Hands& hands);

bool RunErrands(Hands& hands);  // on the island; true when one of them has been done

}  // namespace sorel::game::play

#pragma once

#include "game/autoplay/Hands.h"

namespace sorel::game::play {

// Plays one start of the program as a sensible person would, and quits it. The diary's chapter says what is left.
void PlayPlainly(Hands& hands);

}  // namespace sorel::game::play

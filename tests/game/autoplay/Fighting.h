#pragma once

#include "game/autoplay/Hands.h"

namespace sorel::game::play {

void Fight(Hands& hands);  // one key in the battle that is on top

}  // namespace sorel::game::play

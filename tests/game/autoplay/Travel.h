#pragma once

#include "game/autoplay/Screens.h"
#include "game/state/data/Area.h"
#include "game/state/data/Island.h"

// The keys that send the party off, and bring it back.
namespace sorel::game::play {

void SetOut(Hands& hands, const Area& area, int course);  // on this island; a place among its open courses
void Sail(Hands& hands, const Island& island);
void GoHome(Hands& hands);

}  // namespace sorel::game::play

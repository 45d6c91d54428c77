#pragma once

#include "game/island/player/Player.h"
#include "game/state/AppData.h"

namespace sorel::game {

// Of the game in play. The title has none.
inline Player& ThePlayer() { return *AppData::GetInstance().player_; }

}  // namespace sorel::game

#pragma once

#include <functional>

#include "game/RunningGame.h"

namespace sorel::game {

enum : int { DRIFTWOOD_BEACH };  // the first area of the table

PlayedIsland WithExplorers(int level);

Ref<SubForm> MakeAreaWindow(int area);  // as a touch on that area of the home island opens it

// Confirms every window until the condition holds, which is asked before each frame.
void ConfirmUntil(RunningGame& game, const std::function<bool()>& done);

bool IsShowing(RunningGame& game, int type);

}  // namespace sorel::game

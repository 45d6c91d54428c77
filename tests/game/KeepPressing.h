#pragma once

#include "app/canvas/Canvas.h"
#include "game/RunningGame.h"
#include "game/screens/shell/KeyRest.h"

namespace sorel::game {

// For the calls of StepUntil: clicks the key for what lies above the island, and is always false. The key is up in
// every other frame, or it would count as held, and while keys rest after a message. It is clicked on the canvas, so
// that it can't outlast the last window and reach the island.
inline bool KeepPressing(RunningGame& game, Keys key = Keys::Select) {
    static bool down = false;
    Canvas& canvas = Canvas::GetInstance();
    down = !down && !game.IsOnIsland() && KeyRest::GetInstance().DoKeysCount();
    if (down) canvas.KeyClick(key);
    return false;
}

}  // namespace sorel::game

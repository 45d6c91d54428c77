/*
 * Waits until the title is on top, alive and at rest, and opens the language list from there by a
 * tap 20 pixels in from the top and right edges.
 */
#pragma once

#include "game/RunningGame.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/BootForm.h"
#include "game/screens/start/TitleForm.h"
#include "game/screens/start/TitleScene.h"

namespace sorel::game {

inline void WaitForTitleMenu(RunningGame& game) {
    TitleForm& title = *game.State().frmTitle_;
    game.StepUntil([&] { return game.Top() == game.State().frmTitle_ && title.IsAlive() && title.scene_->IsAtRest(); });
    game.Step(2);
}

inline void TapLanguageButton(RunningGame& game) {
    WaitForTitleMenu(game);
    game.Tap(GameView::GetInstance().GetGameWidth() - 20, 20);
    game.Step(3);
}

}  // namespace sorel::game

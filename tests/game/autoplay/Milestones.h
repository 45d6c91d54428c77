#pragma once

#include "game/autoplay/Diary.h"

// The pace of a game beside the one that it was designed for.
namespace sorel::game::play {

void NoteMilestones(Diary::Game& game);
bool IsLastBossBeaten();
void ReportGame(const Diary& diary);  // to the terminal, while that game is loaded

}  // namespace sorel::game::play

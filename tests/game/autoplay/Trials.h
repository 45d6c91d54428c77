#pragma once

#include "game/autoplay/Diary.h"
#include "game/autoplay/Options.h"

// What system_play can do to saved games in place of playing them plainly; its usage tells of each. They answer false
// after a failure.
namespace sorel::game::play {

bool PlayCarelessly(const Options& options, Diary& diary);
bool PlayImpatiently(const Options& options, Diary& diary);
bool ReloadAll(const Options& options, Diary& diary);
bool KillWhileSaving(const Options& options, Diary& diary);
bool LoadDamagedGames(const Options& options, Diary& diary);

}  // namespace sorel::game::play

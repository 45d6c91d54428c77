#pragma once

#include <sys/types.h>

#include <functional>

#include "game/autoplay/Hands.h"

// One application fits into a process, so each start of the game is a child of system_play.
namespace sorel::game::play {

using Conduct = std::function<void(Hands&)>;  // what the player does in one start

pid_t BeginStart(const Options& options, Diary& diary, const Conduct& conduct);
bool RunOneStart(const Options& options, Diary& diary, const Conduct& conduct);  // false after a failure, which is told
bool IsSoundEnd(int status);                                                     // of waitpid; a crash is told

}  // namespace sorel::game::play

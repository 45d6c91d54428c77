#pragma once

#include <string>
#include <vector>

#include "game/autoplay/Hands.h"

// A saved game is here a folder that can be the program's XDG_DATA_HOME, with the game in the first slot.
namespace sorel::game::play {

std::vector<std::string> ListSavedGames(const std::string& folder);  // that one, or those in it; never none
void PutOnDevice(const std::string& savedGame);                      // in place of all that is there
void CopyDevice(const std::string& savedGame);

// For the trials that go through many games in one start. Only these reach into the game without a key.
void AwaitTitle(Hands& hands);
Bytes TakeRecord(const std::string& savedGame, int record);  // it goes onto the device, and is given deciphered
void ShowLoadedGame(Hands& hands);
void LeaveForTitle(Hands& hands);

}  // namespace sorel::game::play

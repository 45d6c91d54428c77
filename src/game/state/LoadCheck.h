#pragma once

namespace sorel::game {

class AppData;

// Throws a FormatException when the game that was just read names a row, a picture or a state that there isn't. Told
// now it is a failed load, and the other save of the slot can be tried; later it would end the game.
// A game that is refused is lost to its player: only what could never be played may be refused.
void CheckLoadedGame(const AppData& apdat);

}  // namespace sorel::game

#include "game/player/Fighting.h"

namespace sorel::game::play {

// The first entry of each menu leads to an attack.
void Fight(Hands& hands) { hands.Press(Keys::Select); }

}  // namespace sorel::game::play

#pragma once

#include "core/Ref.h"

namespace sorel::game {

class Enemy;

// A monster in a battle, on either side.
class Fighter {
public:
    Ref<Enemy> model_;  // a party member's is the one in the player's box
};

}  // namespace sorel::game

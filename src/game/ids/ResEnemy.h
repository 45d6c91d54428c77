#pragma once

namespace sorel::game {

// The animations of enemy.dat, which serve every kind of monster. Those of the battle stand in the motion table.
// Walking and looking go round by direction: RESENEMY_SEB_WALK_UP + dir.
enum : int {
    RESENEMY_SEB_SHADOW = 0,  // frame: size + 1
    RESENEMY_SEB_WALK_UP = 1,
    RESENEMY_SEB_WALK_RIGHT = 2,
    RESENEMY_SEB_WALK_DOWN = 3,
    RESENEMY_SEB_WALK_LEFT = 4,
    RESENEMY_SEB_LOOK_UP = 5,
    RESENEMY_SEB_LOOK_RIGHT = 6,
    RESENEMY_SEB_LOOK_DOWN = 7,
    RESENEMY_SEB_LOOK_LEFT = 8,
    RESENEMY_SEB_HARVEST_GET = 9,
    RESENEMY_SEB_DASH_LEFT = 18,
    RESENEMY_SEB_DASH_RIGHT = 19,
    RESENEMY_SEB_LVUP = 32,
    RESENEMY_SEB_JOY_LEFT = 34,
    RESENEMY_SEB_MAP_EAT = 37,
    RESENEMY_SEB_MAP_SLEEP = 38,
    RESENEMY_SEB_ENDING_JOY_LEFT = 39,
};

}  // namespace sorel::game

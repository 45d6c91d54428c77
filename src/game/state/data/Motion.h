#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// Which animation of enemy.dat shows a motion in battle.
class Motion : public BaseData {
public:
    enum : int {
        WAIT,
        ATTACK,
        DAMAGE,
        ESCAPE,
        CRITICAL_DAMAGE,
        CRITICAL_ATTACK,
        DEFENCE,
        EVADE,
        EAT,
        CHANGE_FORWARD,
        SKILL,
        REVERSE_WAIT,
        TURN
    };
    enum : int { SIDE_PARTY, SIDE_ENEMY, SIDE_END };  // places in seb_

    static Ref<Motion> UnPack(const std::string& line);

    Array<int> seb_;
};

}  // namespace sorel::game

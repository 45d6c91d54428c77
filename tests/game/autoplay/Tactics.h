#pragma once

#include <optional>
#include <vector>

#include "game/battle/BattleForm.h"

namespace sorel::game::play {

// What the plain player makes of a turn. It follows from the battle alone, so it comes out the same at every key.
struct Tactics {
    enum Plan { ORDERS, ITEM, EXCHANGE, AUTOMATIC, FLIGHT };
    struct Order {
        int command = Fighter::COMMAND_DEFENCE;
        int skill = 0;  // a place among the member's
        int target = 0;
    };

    explicit Tactics(BattleForm& battle);

    Plan plan = ORDERS;
    Ptr<Consumables> item;
    static constexpr int FOR_ALL = -1;
    int itemTarget = 0;                     // a place in the party, or FOR_ALL
    int fallenSlot = -1, reserveSlot = -1;  // of the exchange
    std::vector<Order> orders;              // for each member
    bool usesAura = false;
};

}  // namespace sorel::game::play

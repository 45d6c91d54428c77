#pragma once

#include "base/java/Vector.h"
#include "core/Ref.h"

namespace sorel::game {

class Character;
class Island;
class SubForm;

// The island information screen by its own names, for its steps and its drawing.
struct IslandInfo {
    enum { ISLAND_INFO_STEP_SELECT, ISLAND_INFO_STEP_INVEST_SELECT, ISLAND_INFO_STEP_GO_ISLAND };
    enum { COMMAND_INVEST, COMMAND_GO };
    enum { SEEING_OFF, WARMING_UP, CLIMBING, GONE };  // the helicopter's send-off
    static constexpr int COLOSSEUM_COST = 2;          // medals

    explicit IslandInfo(SubForm& form);

    bool IsForeignTown() const;  // inhabited, and not the player's
    bool CanInvest() const;
    bool IsTripIsland() const;
    static bool IsTripAbroad();
    static bool IsTravelling();   // to another island, or exploring there
    bool IsVisited() const;       // the player stands on it
    int GetCost(int kind) const;  // of its next step
    bool CanPay(int kind) const;

    SubForm& form;
    Island& island;
    const Vector<int>& kinds;  // of investment that are open
    const Vector<Ptr<Character>>& residents;
    int &command, &row;
    int &sendOff, &timer, &lift, &rotor;
};

}  // namespace sorel::game

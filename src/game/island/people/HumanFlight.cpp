/*
 * Carries inhabitants through the air, one step for each call, with all progress kept in the
 * command's STEP, COUNTER and HEIGHT. WAITS means that there is more to do, DONE that the command
 * is over. The travelling commands share Rise, whose last step moves STEP on to the flight; the
 * landings run Lift the other way.
 */
#include "base/math/Graph.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"

namespace sorel::game::humans {
namespace {

enum { RISING, FLYING, SINKING };

// One step of a rise or a descent. True when it is over; the last height stays.
bool Lift(Command& command, int from, int to, int length) {
    // The end is tested before the height is written, so a length of 60 eases through counters 1
    // to 59.
    if (++command[Flight::COUNTER] >= length) return true;
    command[Flight::HEIGHT] = Graph::Easing(from, to, length, command[Flight::COUNTER], EDGING);
    return false;
}

void NextStep(Command& command) {
    command[Flight::STEP]++;
    // The next Lift counts from 0, so a leftover counter would cut the descent short.
    command[Flight::COUNTER] = 0;
}

Outcome Rise(Command& command, int length) {
    if (Lift(command, 0, Flight::CRUISING_HEIGHT, length)) NextStep(command);
    return WAITS;
}

int GetLiftTime(const Human& human) { return human.vehicleType_ == Human::VEHICLE_TYPE_VARNUMAN ? 20 : 40; }

}  // namespace

Outcome BalloonFloatToMove(Human& human, Command& command) {
    if (command[Flight::STEP] == RISING) return Rise(command, 60);
    return human.Move({command[Flight::X], command[Flight::Y]}) ? DONE : WAITS;
}

Outcome VarnuManFloatToMove(Human& human, Command& command) {
    if (command[Flight::STEP] == RISING) return Rise(command, 30);
    // The journey itself becomes a route command of its own, so this one ends at once.
    human.AddCommandMoveRoute(command[Flight::X], command[Flight::Y]);
    return DONE;
}

Outcome MapMoveBalloon(Human& human, Command& command) {
    switch (command[Flight::STEP]) {
        case RISING:
            return Rise(command, GetLiftTime(human));
        case FLYING:
            if (human.Move({command[Flight::X], command[Flight::Y]})) NextStep(command);
            return WAITS;
        default:
            return Lift(command, Flight::CRUISING_HEIGHT, 0, GetLiftTime(human)) ? DONE : WAITS;
    }
}

Outcome BalloonArriveDown(Human& human, Command& command) {
    // No rise comes before this, so the descent starts from its own height, twice that of the
    // flight.
    return Lift(command, 2 * Flight::CRUISING_HEIGHT, 0, GetLiftTime(human)) ? DONE : WAITS;
}

}  // namespace sorel::game::humans

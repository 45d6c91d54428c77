/*
 * Counts how often each wish comes in a month and throws at the 201st time, before that wish is
 * told or fulfilled.
 */
#include "game/autoplay/Errands.h"

#include "game/autoplay/Sight.h"

namespace sorel::game::play {

bool Fulfil(Hands& hands, const Wish& wish) {
    constexpr int MOST_IN_A_MONTH = 200;
    static std::map<std::pair<int, std::string>, int> counts;
    if (++counts[{MonthsBegun(), wish.name}] > MOST_IN_A_MONTH)
        throw Failure("Standstill: in vain the player " + wish.name);
    hands.sitting.Tell(wish.name);
    wish.fulfil(hands);
    return true;
}

}  // namespace sorel::game::play

#pragma once

#include <functional>
#include <optional>
#include <string>

#include "game/autoplay/Hands.h"

// What the plain player does when the island runs. Each errand looks at the game, does at most one thing, and answers
// whether it did. They keep no plans, so a game can be taken up at any moment.
namespace sorel::game::play {

bool CareForParty(Hands& hands);  // its members, their equipment and their health
bool SpendWood(Hands& hands);     // buildings, research and tools
bool SpendMoney(Hands& hands);    // shops and investments
bool SpendMedals(Hands& hands);
bool Explore(Hands& hands);
bool Browse(Hands& hands);  // the books and tables, now and then

void LeaveHeirlooms(Hands& hands);  // after the ending: as much as can be for the next game

// Something to spend on.
struct Wish {
    std::string name;
    int64_t cost;
    std::function<void(Hands&)> fulfil;
};
using MaybeWish = std::optional<Wish>;

bool Fulfil(Hands& hands, const Wish& wish);  // always true. A wish that comes again and again is a failure

}  // namespace sorel::game::play

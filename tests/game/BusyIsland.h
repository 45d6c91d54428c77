#pragma once

#include "game/PlayedIsland.h"

namespace sorel::game {

struct Crowd {
    int residents;  // with the player
    int monsters;
    int guests;

    // All the island's people and a full box of monsters. No rule limits the guests, only what the vehicles bring.
    static Crowd Largest();
    Crowd Share(int parts) const;
    static Crowd Present();
};

// The home island in its fifth year: all areas open and built over, all residents, a full box of monsters of which
// three are the party, one of every item, every trophy, and ferries from every island. Nobody talks.
PlayedIsland YearFive();

// Puts a square island that is built over in the home island's place, with new inhabitants and no vehicles. A game that
// is saved with it doesn't load.
void ReplaceHomeIsland(int side, const Crowd& crowd);

// Guests appear on the paths until there are so many. Those who wait for their ship go first.
void TopUpGuests(int guests);

}  // namespace sorel::game

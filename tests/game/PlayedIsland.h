#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace sorel::game {

class AppData;

// A game as it might be after some hours of play. What isn't named is as in a new game.
struct PlayedIsland {
    struct Placed {
        int model;           // a row of the cell models
        int x = -1, y = -1;  // left out: the nearest cell to the player's house on which it may be built
    };

    int slot = 0;
    int year = 1, month = 4, hour = 7, minute = 0;
    int64_t money = 50;
    int food = 30, wood = 30, medals = 5;
    bool allAreasOpen = false;           // those of the home island are explored to their end
    std::vector<Placed> buildings;       // complete, and there before the inhabitants look for houses
    std::vector<int> residents;          // rows of the characters, beside the player's own
    std::vector<int> monsters;           // kinds, beside the first companion
    std::vector<int> flags;              // Player::FLAG_…
    bool story = false;                  // off: the talks that come once count as heard, and no event starts by itself
    int64_t seed = 1;                    // of the game's chance, from the making on
    std::function<void(AppData&)> more;  // whatever else, just before the save
};

// Makes it, and writes both records of its slot. The game has booted.
void SavePlayedIsland(const PlayedIsland& island);

}  // namespace sorel::game

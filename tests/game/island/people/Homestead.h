#pragma once

#include <functional>

#include "game/RunningGame.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"

namespace sorel::game {

// A played island with nothing but grass around the player's house, on which only the inhabitants move: no clock, no
// events and no pictures, so a working day takes no time.
class Homestead : public RunningGame {
public:
    // Rows of the cell models.
    enum {
        GRASS = 4,
        LARDER = 32,
        GRANARY = 36,
        HUT = 43,
        PEN = 46,
        LAB = 49,
        DOJO = 54,
        POTATOES = 55,
        JUICE_STAND = 72
    };

    explicit Homestead(const PlayedIsland& island = {});

    Human& Hero() { return *GetPlayer().human_; }
    Human& Monster() { return *State().humans_[HUMAN_ENEMY][0]; }
    Map& Home() { return *GetPlayer().GetHomeMap(); }

    MapChip& Cell(int dx, int dy);  // counted from the player's house
    MapChip& Put(int model, int dx, int dy);
    MapChip& Order(int model, int dx, int dy);  // a building site
    void HouseMonster(int dx, int dy);          // in a new pen, and rested
    void PlaceMaster(const MapChip& hall);
    Survival& FindTool(int kind);

    void Live(int steps = 1);
    int LiveUntil(const std::function<bool()>& done, int mostSteps = 20000);  // the steps it took; throws when never
    int LiveUntilRuns(const Human& human, int code);
};

}  // namespace sorel::game

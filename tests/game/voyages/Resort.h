#pragma once

#include "game/RunningGame.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/state/data/Island.h"

namespace sorel::game {

// Rows of the tables.
enum { COCKLE_KEY = 1, MOSSBACK, SAFFRON_DUNES, ODD_SOCK, MITTEN_ISLE, TEACUP_ARENA, KETTLE_ISLE };
enum { FERRY, BUS, COACH, STEAM_TRAIN, EXPRESS, BALLOON, HELICOPTER, MASCOT };
enum { MEADOW_GRASS = 4, HELIPAD = 40, JUICE_BAR = 72, SHELL_SHOP = 73, GUEST_INN = 85 };

// An explored home island with road and railway, and a shop near each of its stops.
PlayedIsland ResortIsland();

// Lets the island rise and its people be found, and gives its main cell on the sea chart.
Ref<WorldChip> Discover(AppData& apdat, int island);

// Starts a line from that island.
Ref<Vehicle> OpenLine(AppData& apdat, int island, int model);

// On it only vehicles and guests move: no clock, no events and no pictures.
class Resort : public RunningGame {
public:
    explicit Resort(const PlayedIsland& island = ResortIsland()) : RunningGame(island) {}

    Map& Home() { return *GetPlayer().GetHomeMap(); }
    Vector<Ref<Human>>& Guests() { return State().humans_[HUMAN_GUEST]; }
    MapChip& Put(int model, int x, int y);
    Ref<Human> AddGuest(int x, int y, int visits = 1);  // who came by ferry, and stands on that cell

    void Live();  // one step; fails when a guest jumps
    void LiveUntil(const std::function<bool()>& done, int mostSteps = 20000);
};

}  // namespace sorel::game

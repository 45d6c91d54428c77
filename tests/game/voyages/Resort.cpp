/*
 * Sets up a home island for tour and guest tests and moves its traffic by hand, one step at a
 * time. Discover and OpenLine put vehicles on the player's tour list, while Put and AddGuest
 * change the home map and its guests directly. Live then advances whatever these left in the
 * shared state, and LiveUntil repeats it until a condition holds.
 */
#include "game/voyages/Resort.h"

#include <gtest/gtest.h>

#include "game/island/map/WorldMap.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

PlayedIsland ResortIsland() {
    return {.money = 5000,
            .allAreasOpen = true,
            .buildings = {{JUICE_BAR, 21, 9}, {JUICE_BAR, 16, 21}, {JUICE_BAR, 15, 4}},
            .flags = {Player::FLAG_WORLD_MAP_OK, Player::FLAG_ROAD_OK, Player::FLAG_RAIL_ROAD_OK}};
}

Ref<WorldChip> Discover(AppData& apdat, int id) {
    Island& island = apdat.islandList_[id];
    island.hide_ = island.hideSea_ = NO;
    for (const Ptr<Character> guest : island.GetGuest()) guest->find_ = YES;
    apdat.player_->UpdataMapInfo();
    return apdat.worldMap_->GetParentChip(island);
}

Ref<Vehicle> OpenLine(AppData& apdat, int island, int model) {
    Discover(apdat, island);
    const Ref<Vehicle> vehicle = MakeRef<Vehicle>(model, island);
    EXPECT_TRUE(vehicle->Init());
    apdat.player_->tourVehicle_.Add(vehicle);
    return vehicle;
}

MapChip& Resort::Put(int model, int x, int y) {
    MapChip& chip = *Home().GetAryMapChip(x, y, true);
    chip.Destruct(Home(), model, true);
    GetPlayer().UpdataMapInfo();
    return chip;
}

Ref<Human> Resort::AddGuest(int x, int y, int visits) {
    const MapChip& wharf = *Home().ports_[ChipModel::VEHICLE_PORT_WHARF][0];
    // This vehicle is a temporary that never joins tourVehicle_. It serves only to create the
    // guest, who is then picked up as the last one in the list.
    Vehicle(FERRY, COCKLE_KEY)
        .AddGuest(*State().islandList_[COCKLE_KEY].GetGuest()[0], wharf.GetAX(), wharf.GetAY(), 0, 0, FERRY);
    const Ref<Human> guest = Guests().LastElement();
    guest->SetPosition(Home().GetAryMapChip(x, y)->GetCenter(0, Human::humanMoveOffset_), Human::DIR_DOWN);
    guest->guestMoveCount_ = visits;
    return guest;
}

void Resort::Live() {
    for (const Ref<Vehicle>& vehicle : GetPlayer().tourVehicle_) vehicle->Control();
    for (const Ref<Vehicle>& vehicle : GetPlayer().tourVehicle_) vehicle->Updata(0);
    // Backwards, because removing a guest moves those behind it down by one.
    for (int i = Guests().Size() - 1; i >= 0; i--) {
        Human& guest = *Guests()[i];
        const float x = guest.x_, y = guest.y_;
        guest.Control(i);
        const bool stays = guest.Update(i);
        EXPECT_LT(std::hypot(guest.x_ - x, guest.y_ - y), 3 * Human::DEFAULT_SPEED) << "A guest has jumped.";
        if (!stays) Guests().RemoveElementAt(i);
    }
}

void Resort::LiveUntil(const std::function<bool()>& done, int mostSteps) {
    // The condition is asked before the limit is checked. With mostSteps 2 it is asked up to three
    // times around two steps, so success on the last step still counts.
    for (int step = 0; !done(); step++) {
        if (step == mostSteps) throw InvalidOperationException("The test waited in vain.");
        Live();
    }
}

}  // namespace sorel::game

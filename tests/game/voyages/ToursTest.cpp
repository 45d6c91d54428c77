/*
 * Plays whole rounds of the tour traffic and watches the state of vehicles and guests from
 * outside. The vehicle tests open lines on a Resort, step it with LiveUntil from one state to the
 * next, and check the queue, the position or the money at the moment of change. The guest tests
 * mostly run without a line and place guests beside chosen shops. Order matters throughout: a
 * value that the next phase overwrites is read before that phase is awaited.
 */
#include <gtest/gtest.h>

#include "game/ids/Balloons.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/HumanGuestChoice.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/WorldChipModel.h"
#include "game/voyages/Resort.h"

namespace sorel::game {
namespace {

class EveryVehicle : public testing::TestWithParam<int> {};

// Follows one guest from landing through paying to boarding, then the vehicle through the rest of
// its round. The two paths overlap in time, so the vehicle is awaited only after the guest is
// gone.
TEST_P(EveryVehicle, BringsGuestsWhoPayAndLeave) {
    Resort resort;
    const int model = GetParam();
    const Ref<Vehicle> vehicle = OpenLine(resort.State(), SAFFRON_DUNES, model);
    resort.LiveUntil([&] { return !resort.Guests().IsEmpty(); });
    const Ref<Human> guest = resort.Guests()[0];
    EXPECT_EQ(guest->guestVehicleModelID_, model);
    if (model >= BALLOON) OpenLine(resort.State(), COCKLE_KEY, FERRY);  // aircraft take nobody back

    resort.LiveUntil([&] { return guest->state_ == Human::GUEST_STATE_VISIT; });
    const int64_t before = resort.GetPlayer().GetMoney();
    // The price has to be read while the guest still stands on the shop's cell, since the building
    // is found through the cell under the guest. The money may rise by more than this, because
    // other guests can pay in the meantime.
    const int price = guest->GetUnderChip()->building_->GetGuestPrice();
    resort.LiveUntil([&] { return guest->state_ != Human::GUEST_STATE_VISIT; });
    EXPECT_GE(resort.GetPlayer().GetMoney(), before + price);

    resort.LiveUntil([&] { return guest->state_ == Human::GUEST_STATE_DEAD; });
    // A vehicle at the head of its queue and not on the sea chart is standing at its stop. Some
    // vehicle must be there when the guest boards, though not necessarily the one that brought it.
    const auto isLoading = [](const Ref<Vehicle>& v) { return v->queueIndex_ == 0 && !v->IsMap(); };
    EXPECT_TRUE(std::ranges::any_of(resort.GetPlayer().tourVehicle_.ToArray(), isLoading));
    // GUEST_STATE_DEAD comes first and the removal from the list shortly after, hence the small
    // limit.
    resort.LiveUntil([&] { return !resort.Guests().Contains(guest); }, 3);

    resort.LiveUntil([&] { return vehicle->state_ == Vehicle::STATE_RETURN_HOME_ISLAND; });
    resort.LiveUntil([&] { return vehicle->state_ == Vehicle::STATE_GO_TOUR_ISLAND; });
    EXPECT_EQ(vehicle->queueIndex_, -1);
}

INSTANTIATE_TEST_SUITE_P(Tours, EveryVehicle, testing::Values(FERRY, BUS, EXPRESS, BALLOON, HELICOPTER, MASCOT));

TEST(Tours, TheSecondShipWaitsItsTurnAndAllGiveUpALostStop) {
    Resort resort;
    const Ref<Vehicle> first = OpenLine(resort.State(), COCKLE_KEY, FERRY);
    const Ref<Vehicle> second = OpenLine(resort.State(), COCKLE_KEY, FERRY);
    const Ref<Vehicle> third = OpenLine(resort.State(), COCKLE_KEY, FERRY);
    resort.LiveUntil([&] { return first->GetScriptID() == Vehicle::SCR_SHIP_IN_QUAY; });
    // The waiting place is noted before the first ship gives up its own, so the check below
    // compares the second ship with the spot where it had to wait: 48 to the left of the cell's
    // centre and 24 below it.
    const auto [x, y] = Map::GetCellCenter(second->queueX_, second->queueY_);
    resort.LiveUntil([&] { return first->queueIndex_ == -1; });
    EXPECT_NEAR(second->mainX_, x - 48, 1);
    EXPECT_NEAR(second->mainY_, y + 24, 1);

    resort.LiveUntil([&] { return second->GetScriptID() == Vehicle::SCR_SHIP_IN_QUAY; });
    // Index 0 is the ship in the quay, so 1 is the next in line. Once its queue cell turns into
    // meadow, that ship must turn back within two steps and forget the cell.
    EXPECT_EQ(third->queueIndex_, 1);
    resort.Put(MEADOW_GRASS, third->queueX_, third->queueY_);
    resort.LiveUntil([&] { return third->state_ == Vehicle::STATE_RETURN_HOME_ISLAND; }, 2);
    EXPECT_EQ(third->queueX_, -1);
}

TEST(Tours, FerriesStayOnTheWaterAlsoAfterTheirPortHasMoved) {
    Resort resort;
    for (const int island : {COCKLE_KEY, SAFFRON_DUNES, MITTEN_ISLE, KETTLE_ISLE}) {
        // A homeX_ of 0 no longer fits the port on the map. It goes into the saved game, so the
        // ferries checked below are the reloaded ones, taken afresh from the player's list.
        OpenLine(resort.State(), island, FERRY)->homeX_ = 0;
    }
    resort.State().SaveGame(false);
    resort.State().LoadGame(0, false);
    resort.GetPlayer().UpdataMapInfo();
    const WorldMap& chart = *resort.State().worldMap_;
    for (const Ref<Vehicle>& ferry : resort.GetPlayer().tourVehicle_) {
        for (const int state : {Vehicle::STATE_RETURN_HOME_ISLAND, Vehicle::STATE_GO_TOUR_ISLAND}) {
            // The condition doubles as the check: LiveUntil asks it before each step, so the
            // ferry's chart cell is tested all along the way and not just at the end.
            resort.LiveUntil([&] {
                const auto [x, y] = WorldMap::GetCellLocation(ferry->mapX_, ferry->mapY_);
                const WorldChipModel& cell = *chart.GetAryMapChip(x, y)->GetModel();
                EXPECT_TRUE(cell.sea_ == YES || cell.port_ == YES) << x << ", " << y << ": " << cell.name_;
                return ferry->state_ == state;
            });
        }
    }
}

TEST(Tours, ATrainWhoseRailIsGoneStillLeaves) {
    Resort resort;
    const Ref<Vehicle> train = OpenLine(resort.State(), MITTEN_ISLE, STEAM_TRAIN);
    resort.LiveUntil([&] { return train->GetScriptID() == Vehicle::SCR_STATION; });
    // Removes the cell at the end of the rail while the train stands in the station. The train
    // must still get back to the chart within 200 steps.
    resort.Put(MEADOW_GRASS, Vehicle::GetRailEnd()->GetAX(), 0);
    resort.LiveUntil([&] { return train->IsMap(); }, 200);
}

TEST(Tours, AVehicleRisesOneLevelForEachReturn) {
    Resort resort;
    const Ref<Vehicle> aircraft = OpenLine(resort.State(), COCKLE_KEY, BALLOON);
    resort.State().islandList_[COCKLE_KEY].visitSkyLv_ = 5;
    // The balloon is row 5, so the first return makes it row 6 and the second row 7. The third
    // leaves it at MASCOT, which shows that the rise ends there.
    for (const int model : {HELICOPTER, MASCOT, MASCOT}) {
        resort.LiveUntil([&] { return aircraft->state_ == Vehicle::STATE_RETURN_HOME_ISLAND; });
        resort.LiveUntil([&] { return aircraft->state_ == Vehicle::STATE_GO_TOUR_ISLAND; });
        EXPECT_EQ(aircraft->modelID_, model);
    }
}

// Plays the same 1500 steps twice from one saved state and compares them. The save must come
// before the first run, which changes the state, and both runs start from the same random seed.
TEST(Tours, ASavedGameGoesOnAsItWouldHave) {
    Resort resort;
    for (const int model : {FERRY, BUS, HELICOPTER}) OpenLine(resort.State(), SAFFRON_DUNES, model);
    resort.LiveUntil([&] { return resort.Guests().Size() >= 2; });
    resort.State().SaveGame(false);
    const auto playOn = [&] {
        AppData::Randomize(7);
        // One line of text for each step holds the money, the vehicles and the guests, so the
        // first difference names the step where the two runs part.
        std::vector<std::string> steps(1500);
        for (std::string& state : steps) {
            resort.Live();
            state = std::to_string(resort.GetPlayer().GetMoney());
            for (const Ref<Vehicle>& v : resort.GetPlayer().tourVehicle_) {
                state += fmt::format(" {}:{},{}:{},{}", v->state_, v->mainX_, v->mainY_, v->mapX_, v->mapY_);
            }
            for (const Ref<Human>& guest : resort.Guests()) state += fmt::format(" {},{}", guest->x_, guest->y_);
        }
        return steps;
    };
    const std::vector<std::string> unbroken = playOn();
    resort.State().LoadGame(0, false);
    resort.GetPlayer().UpdataMapInfo();  // as the island screen does when it opens
    const std::vector<std::string> loaded = playOn();
    for (size_t step = 0; step < loaded.size(); step++) ASSERT_EQ(loaded[step], unbroken[step]) << "in step " << step;

    // No vehicle model has row 99, so loading this game must throw and not yield a broken vehicle.
    resort.GetPlayer().tourVehicle_[0]->modelID_ = 99;
    resort.State().SaveGame(false);
    EXPECT_THROW(resort.State().LoadGame(0, false), std::exception);
    resort.Continue(0, true);
}

TEST(Guests, FiveQueueTheSixthGivesUpAndEachPaysOnce) {
    Resort resort({.allAreasOpen = true, .buildings = {{JUICE_BAR, 13, 17}}});
    Building& shop = *resort.Home().tourPos_[0]->building_;
    shop.shopHarvest_.Add(0);
    const int64_t before = resort.GetPlayer().GetMoney();
    // The guests act from the last in the list to the first, as Live runs backwards. Guest 5
    // therefore gets to the shop first, guests 4 to 1 line up behind it, and guest 0 finds the
    // queue full.
    for (int i = 0; i < 6; i++) resort.AddGuest(13, 16);
    resort.LiveUntil([&] { return resort.Guests()[0]->fukidashiNo_ == BALLOON_MANINKA; }, 100);
    for (int i = 0; i < 20; i++) resort.Live();
    const auto [x, y] = Map::GetCellCenter(13, 17);
    for (int place = 1; place < 5; place++) {
        // Place 1 is guest 4 at x + 8, y + 4, and place 4 is guest 1 at x + 32, y - 8.
        EXPECT_EQ(resort.Guests()[5 - place]->GetPosition(), (Human::Position{x + 8 * place, y + 8 - 4 * place}));
    }

    const auto isLeaving = [](const Ref<Human>& guest) { return guest->state_ == Human::GUEST_STATE_RETURN_ISLAND; };
    resort.LiveUntil([&] { return std::ranges::all_of(resort.Guests().ToArray(), isLeaving); });
    // Five guests pay the entrance price, and the single piece of stock is sold once. The sixth
    // leaves without paying.
    EXPECT_EQ(resort.GetPlayer().GetMoney() - before, 5 * shop.GetGuestPrice() + resort.State().harvestList_[0].price_);
}

TEST(Guests, TheyPreferStockedShopsSleepOnceAndForgetADemolishedOne) {
    Resort resort(
        {.allAreasOpen = true, .buildings = {{JUICE_BAR, 13, 15}, {SHELL_SHOP, 13, 13}, {GUEST_INN, 12, 15}}});
    // Only the shop at 13, 13 has stock. It is chosen although the juice bar is right next to the
    // guest.
    resort.Home().GetAryMapChip(13, 13)->building_->shopHarvest_.Add(0);
    const Ref<Human> guest = resort.AddGuest(13, 16, 2);
    resort.LiveUntil([&] { return guest->visitChipAx_ != -1; });
    EXPECT_EQ(guest->visitChipAy_, 13);
    // The guest is still on its way, so its target vanishes under it and it has to choose again.
    resort.Put(MEADOW_GRASS, 13, 13);
    resort.LiveUntil([&] { return guest->state_ == Human::GUEST_STATE_VISIT; });
    EXPECT_EQ(guest->visitChipAy_, 15);

    // It came by air, and only the ferry runs: the nearer bus stop would keep it for ever.
    guest->guestVehicleModelID_ = BALLOON;
    OpenLine(resort.State(), COCKLE_KEY, FERRY);
    resort.LiveUntil([&] { return guest->state_ == Human::GUEST_STATE_HOTEL; });
    resort.LiveUntil([&] { return guest->state_ == Human::GUEST_STATE_DEAD; });
    EXPECT_EQ(guest->guestActHistory_.Size(), 3);
    EXPECT_EQ(guest->guestVehicleModelID_, FERRY);
}

TEST(Guests, VisitAsManyShopsAsTheyMeantToAndNoneTwice) {
    Resort resort({.allAreasOpen = true, .buildings = {{JUICE_BAR, 13, 15}, {SHELL_SHOP, 13, 13}}});
    for (const int wanted : {1, 3}) {
        const Ref<Human> guest = resort.AddGuest(13, 16, wanted);
        resort.LiveUntil([&] { return guest->state_ == Human::GUEST_STATE_RETURN_ISLAND; });
        // Only two shops exist, so a wish for 3 ends after 2 visits, while a wish for 1 ends after
        // 1.
        EXPECT_EQ(guest->guestActHistory_.Size(), std::min(wanted, 2));
    }
}

TEST(Guests, AFarShopIsChosenOnlyWithinTheirStamina) {
    Resort resort({.allAreasOpen = true, .buildings = {{JUICE_BAR, 14, 8}}});
    const Ref<Human> guest = resort.AddGuest(14, 17);
    const Map::Chips& shops = resort.Home().tourPos_;
    guest->moveHP_ = 10000;
    EXPECT_EQ(humans::GetVisitChip(*guest, shops, true), shops[0]);
    guest->moveHP_ = 50;
    EXPECT_EQ(humans::GetVisitChip(*guest, shops, true), nullptr);
    // With the last argument false the stamina of 50 no longer counts, and the same shop is
    // returned.
    EXPECT_EQ(humans::GetVisitChip(*guest, shops, false), shops[0]);
}

}  // namespace
}  // namespace sorel::game

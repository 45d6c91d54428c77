/*
 * Follows the party on its ways off the home island: by raft, mascot or balloon to another island,
 * on foot to an area, and the helicopter over the chart. A trip is started through the player and
 * then stepped until its state changes. Where there is a choice of vehicle, the test answers the
 * hero's dialog by setting its result, and the voyage goes on from there.
 */
#include <gtest/gtest.h>

#include "game/island/map/WorldMap.h"
#include "game/island/people/Homestead.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Island.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

constexpr int NEXT_ISLAND = 1;

// Expects a trip that has been ordered, with its dialog answered if there was one, and follows it
// from the port to the landing. The references are taken at the call, so it may also be used after
// a load.
void ExpectVoyage(Homestead& home, int vehicle) {
    Player& player = home.GetPlayer();
    Human& hero = home.Hero();
    home.LiveUntil([&] { return player.IsSailing(); });
    EXPECT_EQ(hero.vehicleType_, vehicle);
    EXPECT_EQ(home.Monster().state_, Human::ENEMY_STATE_IN_PORT);
    EXPECT_FALSE(home.Monster().Visible());
    home.LiveUntil([&] { return !player.IsSailing(); });
    // The voyage ends when its length has been covered; the last step may miss the exact end by up
    // to 2.
    EXPECT_NEAR(player.sailingMoveLengthNow_, player.sailingMoveLengthMax_, 2);

    home.LiveUntil([&] { return player.state_ == Player::STATE_NORMAL; });
    EXPECT_TRUE(player.IsCharSearchMap());
    EXPECT_EQ(hero.GetUnderChip(), player.GetSearchMap()->ports_[1][0]);
    EXPECT_EQ(hero.vehicleType_, Human::VEHICLE_TYPE_NONE);
    EXPECT_EQ(player.GetSearchIsland()->firstArrive_, YES);
}

TEST(Trips, TheRaftTakesThePartyToAnotherIslandWhichItMustLeaveAfterADay) {
    Homestead home;
    Player& player = home.GetPlayer();
    player.GoSearchMap(NEXT_ISLAND);
    ExpectVoyage(home, Human::VEHICLE_TYPE_RAFT);
    // The call reports true when the stay is over: 23 hours pass quietly and the 24th ends it.
    for (int hour = 1; hour < 24; hour++) EXPECT_FALSE(player.OneHourProcess());
    EXPECT_TRUE(player.OneHourProcess());
}

TEST(Trips, TheMascotFliesThere) {
    Homestead home;
    Survival& mascot = home.FindTool(Survival::TYPE_VARNU_MAN);
    home.GetPlayer().GoSearchMap(NEXT_ISLAND);
    home.LiveUntil([&] { return home.Hero().dialog_ != nullptr; });
    home.Hero().dialog_->resultVehicle_ = &mascot;
    ExpectVoyage(home, Human::VEHICLE_TYPE_VARNUMAN);
}

TEST(Trips, AGameSavedAtTheChoiceOfVehicleAsksAgain) {
    Homestead home;
    home.FindTool(Survival::TYPE_MOVE_SKY);
    home.GetPlayer().GoSearchMap(NEXT_ISLAND);
    home.LiveUntil([&] { return home.Hero().dialog_ != nullptr; });
    EXPECT_EQ(home.Hero().dialog_->vehicleCommand_.Length(), 1);  // no raft, and no gap in its place

    home.State().SaveGame(false);
    home.State().LoadGame(0, false);
    // The loaded script must still stand at the choice, so the dialog has to be back within two
    // steps, without a new walk to the port.
    home.LiveUntil([&] { return home.Hero().dialog_ != nullptr; }, 2);
    home.Hero().dialog_->resultVehicle_ = home.Hero().dialog_->vehicleCommand_[0];
    ExpectVoyage(home, Human::VEHICLE_TYPE_BALLOON);
}

TEST(Trips, AnExplorationBeginsWhenTheWholePartyHasComeToTheArea) {
    Homestead home;
    Player& player = home.GetPlayer();
    // A course on the home island, so that the party can walk to its area without a voyage first.
    const Course& course = *std::ranges::find_if(
        home.State().courseList_, [&](const Course& row) { return row.GetArea()->islandIndex_ == home.Home().id_; });
    player.GoSearchArea(course);
    const Ref<SearchCourse> run = player.searchCourse_;
    // Holds the monster back for 500 steps. If the hero's arrival alone were enough, the
    // exploration would begin sooner.
    home.Monster().AddCommandWait(500);
    EXPECT_GT(home.LiveUntil([&] { return player.state_ == Player::STATE_SEARCH; }), 500);
    EXPECT_FALSE(home.Hero().Visible());
    EXPECT_FALSE(home.Monster().Visible());

    // A second order during an exploration must change nothing: the run stays the same object and
    // the casket already found isn't thrown away.
    player.AddReserveCasket(Player::CASKET_TYPE_BAG, {1});
    player.GoSearchArea(course);
    EXPECT_EQ(player.searchCourse_, run);
    EXPECT_EQ(player.reserveCasket_.Size(), 1);
}

TEST(Trips, TheHelicopterLandsOnTheIslandAndComesBack) {
    Homestead home;
    Player& player = home.GetPlayer();
    const WorldMap& chart = *home.State().worldMap_;
    const auto expectOver = [&](const WorldChip& chip) {
        // The position is kept in 4096ths of a chart pixel, so 8192 stands for pixel 2. The + 10
        // and + 5 lead from the drawing corner of a cell to the point flown to. The heights are
        // compared undivided, hence the tolerance of 4096.
        EXPECT_NEAR(player.heliPosX_ / 4096.0, chip.GetDrawX() + 10, 1);
        EXPECT_NEAR(player.heliPosY_ / 4096.0, chip.GetDrawY() + 5, 1);
        EXPECT_NEAR(player.heliHeight_, player.heliGoalHeight_, 4096);
    };
    const WorldChip& goal = *chart.GetParentChip(home.State().islandList_[NEXT_ISLAND]);
    player.GoInvestHeli(goal, 0);
    // ProHeli makes one step and reports true on reaching the goal. The limit ends the test if
    // that doesn't happen.
    for (int steps = 0; !player.ProHeli(); steps++) ASSERT_LT(steps, 5000);
    expectOver(goal);

    player.ReturnInvestHeli();
    // The way back is different: it ends by the state returning to none, and ProHeli mustn't
    // report an arrival.
    for (int steps = 0; player.heliState_ != Player::HELI_STATE_NONE; steps++)
        ASSERT_FALSE(player.ProHeli() || steps > 5000);
    expectOver(*chart.homeIslandChip_);
}

}  // namespace
}  // namespace sorel::game

// Trips that take another course than the raft's, and what the island's window answers meanwhile.
#include <gtest/gtest.h>

#include "game/battle/BattleForm.h"
#include "game/ids/Events.h"
#include "game/island/map/WorldMap.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "game/voyages/Resort.h"

namespace sorel::game {
namespace {

// Drives the real island screens by key presses, with the sea chart already open, so that the
// tests meet the same windows and refusals as a player.
class Traveller : public RunningGame {
public:
    Traveller() : RunningGame(PlayedIsland{.hour = 9, .allAreasOpen = true, .flags = {Player::FLAG_WORLD_MAP_OK}}) {}

    // Marks the survival tools of that kind as found. The tests use it to choose what the player
    // travels by.
    void Give(int toolKind) {
        for (Survival& tool : State().survivalList_) {
            if (tool.searchPlace_ == toolKind) tool.find_ = YES;
        }
    }

    // Takes the command to go there, of that island's window.
    void Choose(int island) {
        FormManager::GetInstance().Push(SubForm::CreateIslnadInfo(Discover(State(), island)));
        Step(3);
        Press(Keys::Right);
        Press(Keys::Select);
        Step(2);
    }

    // Returns the text of the dialog that answers the command, or an empty string if another
    // window came up. It then presses Select until the island's window is on top again and closes
    // it, so it fits only commands that leave that window open underneath.
    std::string Refusal(int island) {
        Choose(island);
        const std::string text = TopScreen()->type_ == SubForm::TYPE_DIALOG ? TopScreen()->text_ : "";
        while (TopScreen()->type_ != SubForm::TYPE_ISLAND_INFO) Press(Keys::Select), Step(2);
        Press(Keys::Soft2);
        return text;
    }

    // Resets the countdown to the next monster before each frame: the default of 5000 keeps
    // monsters away, and 0 calls one up at once. The assertion ends just this function, not the
    // test that called it.
    void TravelUntil(const std::function<bool()>& done, int stepsToMonster = 5000) {
        for (int frame = 0; !done(); frame++) {
            ASSERT_LT(frame, 6000);
            GetPlayer().mapApperEnemyCount_ = stepsToMonster;
            StepIsland(1);
        }
    }
};

class ByAir : public testing::TestWithParam<std::pair<int, int>> {};

TEST_P(ByAir, ThePlayerLandsOnAnotherIslandAndLooksAtBoth) {
    const auto [tool, vehicle] = GetParam();
    Traveller game;
    Player& player = game.GetPlayer();
    game.Give(tool);
    game.Choose(COCKLE_KEY);
    game.TravelUntil([&] { return player.human_->mapMoveMode_ == Human::MAP_MOVE_MODE_SKY; });
    EXPECT_EQ(player.human_->vehicleType_, vehicle);
    // Under way to one island, a wish for another is refused with the name of the present goal.
    // Choosing the present goal again merely closes the windows.
    EXPECT_EQ(game.Refusal(MOSSBACK), Language::LT("<0>に向かっています", player.GetSearchIsland()->GetName()));
    game.Choose(COCKLE_KEY);
    EXPECT_TRUE(game.IsOnIsland()) << "It is under way there already.";

    game.TravelUntil([&] { return player.IsCharSearchMap(); });
    game.StepIsland(10);
    game.SavePicture(fmt::format("landing-{}", vehicle));
    game.TravelUntil([&] { return player.human_->state_ == Human::STATE_SEARCH_ISLAND; });
    EXPECT_EQ(player.human_->vehicleType_, Human::VEHICLE_TYPE_NONE);

    FixEvent& oneIslandAtATime = game.State().eventList_[EV_OTHER_ISLAND_TO_OTHER_ISLAND];
    // The event may have run before, so the count is compared with its value at this point. Two
    // islands are refused, which adds 2.
    const int heard = oneIslandAtATime.exeNum_;
    // Allows each kind of investment on the second island, so the refusal is tried on islands with
    // different rights.
    std::ranges::fill(game.State().islandList_[SAFFRON_DUNES].investOk_, YES);
    for (const int other : {MOSSBACK, SAFFRON_DUNES}) game.Refusal(other);
    EXPECT_EQ(oneIslandAtATime.exeNum_, heard + 2);
    EXPECT_EQ(player.searchIslandIndex_, COCKLE_KEY);
    // Home and the island just explored are the two places that may still be chosen. Doing so
    // switches the map on view.
    game.Choose(player.GetHomeIsland()->id_);
    EXPECT_EQ(player.currentMapIndex_, Player::MAP_HOME);
    game.Choose(COCKLE_KEY);
    EXPECT_EQ(player.currentMapIndex_, Player::MAP_SEARCH);
    EXPECT_TRUE(game.IsOnIsland());
}

INSTANTIATE_TEST_SUITE_P(Trips, ByAir,
                         testing::Values(std::pair<int, int>{Survival::TYPE_MOVE_SKY, Human::VEHICLE_TYPE_BALLOON},
                                         std::pair<int, int>{Survival::TYPE_VARNU_MAN, Human::VEHICLE_TYPE_VARNUMAN}));

TEST(Trips, ABattleLostAtSeaEndsAtHomeWhereTheBeatenMayNotSetOut) {
    Traveller game;
    Player& player = game.GetPlayer();
    // The battle has to run by itself, because the loop below only steps the island and presses no
    // keys.
    player.autoBattleMode_ = YES;
    game.Choose(SAFFRON_DUNES);
    // The 0 brings on the monster. The next call goes back to the default, so no second battle can
    // start on the way home.
    game.TravelUntil([&] { return player.frmBattle_ != nullptr; }, 0);
    game.TravelUntil([&] { return player.searchIslandIndex_ == player.GetHomeIsland()->id_; });
    game.StepIsland(90);
    // With its only team beaten, the party is home and idle again, and the picture for sailing
    // back has been released.
    EXPECT_EQ(player.destroyTeam_, 1);
    EXPECT_TRUE(player.IsCharHomeMap());
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);
    EXPECT_EQ(game.State().frmGame_->resSailingBack_, nullptr);

    FixEvent& allBeaten = game.State().eventList_[EV_AREA_SELECT_MAIN_ALL_DEAD];
    const int heard = allBeaten.exeNum_;
    game.Refusal(COCKLE_KEY);
    // The command is answered by the event for a beaten party, once, and the player's state stays
    // normal.
    EXPECT_EQ(allBeaten.exeNum_, heard + 1);
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);
}

TEST(Trips, NobodySailsWhileExploringAtHome) {
    Traveller game;
    const Course& course = game.State().courseList_[0];
    game.GetPlayer().GoSearchArea(course);
    // The refusal names the area being explored, which tells it apart from other dialogs and from
    // the empty string.
    EXPECT_NE(game.Refusal(COCKLE_KEY).find(course.name_), std::string::npos);
    game.GetPlayer().ResetSearch();  // as the report does, before the party has left the area
    EXPECT_NE(game.Refusal(COCKLE_KEY).find(course.name_), std::string::npos);
}

TEST(Trips, TheRailwayIsLaidAndGetsOneTrain) {
    Traveller game;
    // The railway is opened twice on purpose. The second time must not add another train, so the
    // list still holds one at the end.
    for (int opened = 0; opened < 2; opened++) {
        Discover(game.State(), MITTEN_ISLE);
        FormManager::GetInstance().Push(SubForm::CreateOpenRoad(SubForm::OPEN_ROAD_TYPE_TRAIN, 0, MITTEN_ISLE));
        game.Step(50);
        game.SavePicture("open-railway");
        game.PassWindows();
    }
    EXPECT_TRUE(game.GetPlayer().CheckEventFlag(Player::FLAG_RAIL_ROAD_OK));
    ASSERT_EQ(game.GetPlayer().tourVehicle_.Size(), 1);
    EXPECT_EQ(game.GetPlayer().tourVehicle_[0]->modelID_, STEAM_TRAIN);
}

}  // namespace
}  // namespace sorel::game

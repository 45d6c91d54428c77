/*
 * Plays whole expeditions to the first area, driven by clicks through the windows, and checks the
 * player's state, the food and the area's cleared mark on the way. Both tests push the area window
 * and then wait for one condition after another, so a later wait relies on the stage the earlier
 * one reached. The second test also saves in the middle and continues from the save.
 */
#include <gtest/gtest.h>

#include "game/battle/exploration/SearchCourse.h"
#include "game/exploration/Expedition.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Area.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

TEST(Exploration, ThePartyWalksOutClearsTheAreaAndComesHome) {
    RunningGame game(WithExplorers(15));
    Player& player = game.GetPlayer();
    const Area& beach = game.State().areaList_[DRIFTWOOD_BEACH];
    ASSERT_EQ(beach.searchEnd_, NO);
    const int food = player.GetResearchPoint(Player::FOOD);

    FormManager::GetInstance().Push(MakeAreaWindow(DRIFTWOOD_BEACH));
    ConfirmUntil(game, [&] { return player.state_ == Player::STATE_GOING; });
    EXPECT_EQ(player.GetResearchPoint(Player::FOOD), food - beach.GetDepartureCost());

    // The state is compared first, so the course is looked at only once the search has begun.
    ConfirmUntil(game, [&] { return player.state_ == Player::STATE_SEARCH && player.searchCourse_->IsActive(); });
    game.StepIsland(100);
    game.SavePicture("exploring");
    ConfirmUntil(game, [&] { return IsShowing(game, SubForm::TYPE_SEARCH_END); });
    game.Step(100);
    game.SavePicture("exploration-report");
    ConfirmUntil(game, [&] { return !player.searchCourse_ && game.IsOnIsland(); });
    EXPECT_EQ(beach.searchEnd_, YES);
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);
}

TEST(Exploration, ASavedRunGoesOnFromWhereItStood) {
    RunningGame game(WithExplorers(15));
    // Looked up afresh at each call, so that after Continue it gives the course the loaded player
    // holds.
    const auto run = [&] { return game.GetPlayer().searchCourse_; };
    FormManager::GetInstance().Push(MakeAreaWindow(DRIFTWOOD_BEACH));
    ConfirmUntil(game,
                 [&] { return run() && run()->IsActive() && run()->GetSearchRatio() >= 50 && game.IsOnIsland(); });
    const int ratio = run()->GetSearchRatio();

    game.State().SaveGame(true);
    game.Continue(0, true);
    ASSERT_TRUE(run());
    EXPECT_NEAR(run()->GetSearchRatio(), ratio, 1);  // it has made its first steps
    ConfirmUntil(game, [&] { return !run() && game.IsOnIsland(); });
    EXPECT_EQ(game.State().areaList_[DRIFTWOOD_BEACH].searchEnd_, YES);
}

}  // namespace
}  // namespace sorel::game

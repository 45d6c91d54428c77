#include <gtest/gtest.h>

#include "Allocations.h"
#include "game/BusyIsland.h"
#include "game/battle/Arena.h"
#include "game/screens/island/GameForm.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

constexpr int FRAMES = 40;  // a whole turn of what blinks and bobs

// In so many frames after as many others, which have shown all that is new.
long AllocationsOfFrames(RunningGame& game) {
    for (int frame = 0; frame < FRAMES; frame++) game.Step();
    const long before = Allocations();
    for (int frame = 0; frame < FRAMES; frame++) game.Step();
    return Allocations() - before;
}

TEST(FrameMemory, AFrameWithNothingNewAllocatesNothing) {
    RunningGame game(YearFive());
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    GameForm& island = *game.State().frmGame_;
    game.StepIsland(100);
    EXPECT_EQ(AllocationsOfFrames(game), 0) << "the island";

    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ITEM_LIST);
    island.Push(list);
    EXPECT_EQ(AllocationsOfFrames(game), 0) << "the item list";
    ASSERT_EQ(game.TopScreen(), list);
    game.Press(Keys::Soft2);

    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.StepUntil([&] { return battle->IsAlive() && battle->state_ == BattleForm::STATE_MAIN_INPUT; });
    EXPECT_EQ(AllocationsOfFrames(game), 0) << "a battle that waits for orders";
}

}  // namespace
}  // namespace sorel::game

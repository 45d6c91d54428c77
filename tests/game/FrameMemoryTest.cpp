#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

#include "Allocations.h"
#include "game/BusyIsland.h"
#include "game/battle/Arena.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

constexpr int FRAMES = 30, STRETCHES = 6;

// Of the best stretch of frames: the first shows all that is new, and now and then the banner or the clock changes.
long FewestAllocations(RunningGame& game) {
    long fewest = LONG_MAX;
    for (int stretch = 0; stretch < STRETCHES && fewest > 0; stretch++) {
        const long before = Allocations();
        for (int frame = 0; frame < FRAMES; frame++) game.Step();
        fewest = std::min(fewest, Allocations() - before);
    }
    return fewest;
}

// A new plan takes memory for its commands, so each gets one that lasts.
void KeepEverybodyBusy(AppData& apdat) {
    for (const Vector<Ref<Human>>& humans : apdat.humans_) {
        for (const Ref<Human>& human : humans) {
            human->DropPlans();
            human->AddCommandWait(2 * FRAMES * STRETCHES);
        }
    }
}

void ExpectNoneIn(RunningGame& game, int screenType) {
    const Ref<SubForm> screen = MakeRef<SubForm>(screenType);
    game.State().frmGame_->Push(screen);
    EXPECT_EQ(FewestAllocations(game), 0) << "screen " << screenType;
    ASSERT_EQ(game.TopScreen(), screen);
    game.Press(Keys::Soft2);
    game.StepUntil([&] { return game.IsOnIsland(); });
}

TEST(FrameMemory, AFrameWithNothingNewAllocatesNothing) {
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    RunningGame game(YearFive());
    KeepEverybodyBusy(game.State());
    EXPECT_EQ(FewestAllocations(game), 0) << "the island";

    ExpectNoneIn(game, SubForm::TYPE_MAIN_MENU);
    ExpectNoneIn(game, SubForm::TYPE_ITEM_LIST);

    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.StepUntil([&] { return battle->IsAlive() && battle->state_ == BattleForm::STATE_MAIN_INPUT; });
    EXPECT_EQ(FewestAllocations(game), 0) << "a battle that waits for orders";
}

}  // namespace
}  // namespace sorel::game

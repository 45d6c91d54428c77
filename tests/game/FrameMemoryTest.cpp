#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

#include "Allocations.h"
#include "game/BusyIsland.h"
#include "game/battle/Arena.h"
#include "game/exploration/Expedition.h"
#include "game/island/map/Map.h"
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

void ExpectNoneIn(RunningGame& game, const Ref<SubForm>& screen) {
    game.State().frmGame_->Push(screen);
    EXPECT_EQ(FewestAllocations(game), 0) << "screen " << screen->type_;
    ASSERT_EQ(game.TopScreen(), screen);
    game.Press(Keys::Soft2);
    game.PassWindows();
}

TEST(FrameMemory, AFrameWithNothingNewAllocatesNothing) {
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    RunningGame game(YearFive());
    KeepEverybodyBusy(game.State());
    EXPECT_EQ(FewestAllocations(game), 0) << "the island";

    for (const int type : {SubForm::TYPE_MAIN_MENU, SubForm::TYPE_ITEM_LIST, SubForm::TYPE_BUILD, SubForm::TYPE_DEVELOP,
                           SubForm::TYPE_MY_ISLAND_INFO, SubForm::TYPE_ITEM_SHOP}) {
        ExpectNoneIn(game, MakeRef<SubForm>(type));
    }
    ExpectNoneIn(game, MakeAreaWindow(DRIFTWOOD_BEACH));
    ExpectNoneIn(game, SubForm::CreateChipInfo(game.GetPlayer().GetHomeMap()->housePos_[0]));

    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.StepUntil([&] { return battle->IsAlive() && battle->state_ == BattleForm::STATE_MAIN_INPUT; });
    for (const char* menu : {"the battle's menu", "a fighter's orders", "its targets"}) {
        EXPECT_EQ(FewestAllocations(game), 0) << menu;
        game.Press(Keys::Select);
    }
}

}  // namespace
}  // namespace sorel::game

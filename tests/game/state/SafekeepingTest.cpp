// What the player finds at the next start when the running game was ended from outside.
#include "game/state/Safekeeping.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "app/IApplication.h"
#include "game/battle/Arena.h"
#include "game/battle/exploration/Expedition.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Enemy.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/building/Builder.h"
#include "game/subscreens/companions/Keeper.h"
#include "game/voyages/Resort.h"
#include "host/Loop.h"

namespace sorel::game {
namespace {

// Each moment of a test has its own amount, so the money in a save tells at which moment the game
// was kept.
constexpr int OLD_MONEY = 111, NEW_MONEY = 222, LATER_MONEY = 333, INVESTOR_MONEY = 9000;

// As by a signal, or a display that goes.
void EndFromOutside(RunningGame& game) {
    // The quit event only waits in SDL's queue until the step takes it out, so the game has ended
    // after the step and not before.
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
    game.Step();
    EXPECT_TRUE(game.HasEnded());
    EXPECT_EQ(host::Loop::GetInstance().Failures(), 0);
}

// Starts the program anew and looks at both the manual and the automatic save of the first slot.
// For each, the amount in the list of slots must agree with the amount in the game that is loaded
// from it. The extra look comes last, so it sees the game continued from the automatic save.
void ExpectSaved(int money, const std::function<void(RunningGame&)>& look = {}) {
    RunOneStart([&] {
        RunningGame game;
        for (const bool automatic : {false, true}) {
            EXPECT_EQ(game.State().sysSave_->strs[SlotMoney(0, automatic)], std::to_string(money));
            game.Continue(0, automatic);
            EXPECT_EQ(game.GetPlayer().GetMoney(), money);
        }
        if (look) look(game);
    });
}

void Open(const Ref<FormBase>& form) { FormManager::GetInstance().Push(form); }

// One way to cover the island. The function must leave something other than the island on top, or
// the test stops before it ends the game.
struct Situation {
    const char* name;
    std::function<void(RunningGame&)> enter;
    int money = NEW_MONEY;  // that is saved, while the running game has LATER_MONEY
};

// GoogleTest finds this by its name and prints the situation's name in a failure, where it would
// otherwise print the bytes of the struct.
void PrintTo(const Situation& situation, std::ostream* os) { *os << situation.name; }

struct EndedGame : testing::TestWithParam<Situation> {};

// The island lies open with the new money, and something covers it. The player gets rich only then.
TEST_P(EndedGame, IsSavedAsItIsOrAsItWasWhenTheIslandLastLayOpen) {
    RunOneStart([] {
        RunningGame game(PlayedIsland{.hour = 9, .money = OLD_MONEY});
        // Opens the menu, and the same key closes it below. The money changes while the menu
        // covers the island, so the island then lies open again with 222.
        game.Press(Keys::Soft2);
        game.GetPlayer().money_ = NEW_MONEY;
        game.Press(Keys::Soft2);
        game.StepUntil([&] { return game.IsOnIsland(); }, 20);
        game.Step(3);
        GetParam().enter(game);
        game.Step(10);
        ASSERT_FALSE(game.IsOnIsland());
        // Changed only after the island was covered. A save with 333 therefore holds the game as
        // it was at the end, and one with 222 the moment before the cover.
        game.GetPlayer().money_ = LATER_MONEY;
        EndFromOutside(game);
    });
    ExpectSaved(GetParam().money);
}

// The money is raised before the form opens, so the last open moment holds 9000 and not 222. By
// the time the game ends, part of it has been paid, and the save must still show the full 9000,
// from before the investment.
void SendInvestment(RunningGame& game) {
    game.GetPlayer().money_ = INVESTOR_MONEY;
    game.State().islandList_[SAFFRON_DUNES].investOk_[Island::INVEST_TYPE_POPULATION] = YES;
    Open(SubForm::CreateIslnadInfo(Discover(game.State(), SAFFRON_DUNES)));
    game.Step(3);
    for (int i = 0; i < 3; i++) game.Press(Keys::Select), game.Step(2);  // "Invest", the first row, "Yes"
    EXPECT_LT(game.GetPlayer().GetMoney(), INVESTOR_MONEY);
}

// Opens the list of monsters in the mode that uses an item, gives it a stocked item and selects.
// The game is thus ended in the middle of a use, and the save must go back to before it.
void UseItem(RunningGame& game) {
    Keeper keeper(game);
    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
    list->mode_ = SubForm::ENEMY_LIST_MODE_USE_ITEM;
    list->consItem_ = &keeper.Stock(Consumables::TYPE_PARAM_UP_ATK);
    keeper.Open(list);
    keeper.Press({Keys::Select});
}

void MeetGrowthSign(RunningGame& game) {
    LayOutBeach({MEET_GROWTH_SIGN}, 2000);
    SearchCourse& run = SetOut(game);
    game.GetPlayer().researchPoint_[Player::FOOD] = 30;
    run.AddCommandCheckGrow();
    // The question must be on the screen before the test goes on, since ending the game while it
    // is asked is the case to check.
    game.StepUntil([&] { return static_cast<bool>(run.dialog_); });
}

// The menu and the shop expect 333, the game as it is at the end. The others go back to the last
// open moment, which is 222, or 9000 for the investment. The names become part of the test names,
// so they must differ and may hold only letters and digits.
INSTANTIATE_TEST_SUITE_P(
    Safekeeping, EndedGame,
    testing::Values(Situation{"Menu", [](RunningGame& game) { game.Press(Keys::Soft2); }, LATER_MONEY},
                    Situation{"Shop", [](RunningGame&) { Open(MakeRef<SubForm>(SubForm::TYPE_ITEM_LIST)); },
                              LATER_MONEY},
                    Situation{"Talk", [](RunningGame&) { Open(SubForm::MakeTalkForm(0, 0, 0)); }},
                    Situation{"Wipe", [](RunningGame&) { Open(SubForm::CreateMoveCamera(100, 100)); }},
                    Situation{"Battle", [](RunningGame&) { Meet({.foreground = true}); }},
                    Situation{"Investment", SendInvestment, INVESTOR_MONEY}, Situation{"ItemUse", UseItem},
                    Situation{"GrowthSign", MeetGrowthSign}),
    [](const auto& test) { return test.param.name; });

// The monster is taken out of captureEnemy_ as soon as its form opens, so a save of the state at
// the end would have lost it. The next start must open a form for the same monster again, which
// shows that the save was of the moment before.
TEST(Safekeeping, ATamedMonsterIsStillToBeWelcomed) {
    RunOneStart([] {
        RunningGame game(PlayedIsland{.hour = 9, .money = OLD_MONEY});
        game.GetPlayer().captureEnemy_.Add(game.State().enemyList_[TEACRAB].GetInitEnemy(9));
        game.Step(2);
        ASSERT_FALSE(game.IsOnIsland());
        ASSERT_TRUE(game.GetPlayer().captureEnemy_.IsEmpty());
        EndFromOutside(game);
    });
    ExpectSaved(OLD_MONEY, [](RunningGame& game) {
        game.Step(2);
        game.StepUntil([&] { return !game.IsOnIsland(); }, 20);
        EXPECT_EQ(FormManager::GetInstance().GetForm(1).As<SubForm>()->targetEnemy_->id_, TEACRAB);
    });
}

TEST(Safekeeping, WhatWasBuiltJustBeforeATalkStands) {
    // Counts the cells whose model is a hut. The same count is used before the end and after the
    // next start, so the two can be compared.
    const auto countHuts = [](RunningGame& game) {
        return std::ranges::count(game.GetPlayer().GetHomeMap()->AllChips(), HUT,
                                  [](const Ref<MapChip>& chip) { return chip->GetModelID(); });
    };
    RunOneStart([&] {
        Builder game(PlayedIsland{.hour = 9, .money = OLD_MONEY, .wood = 50});
        game.Island().BuildMode(HUT);
        game.Step(3);
        game.SelectAt(*game.FindFree());
        game.Step();
        ASSERT_EQ(countHuts(game), 2);
        // A talk makes the save go back to the last open moment. That moment must not be older
        // than the building that came just before.
        Open(SubForm::MakeTalkForm(0, 0, 0));
        game.Step(3);
        EndFromOutside(game);
    });
    ExpectSaved(OLD_MONEY, [&](RunningGame& game) { EXPECT_EQ(countHuts(game), 2); });
}

// The talk keeps a moment with 111. The automatic save then writes 222 while the talk is still
// open, and the end must not put the kept 111 over it.
TEST(Safekeeping, AnOlderMomentNeverReplacesANewerSave) {
    RunOneStart([] {
        RunningGame game(PlayedIsland{.hour = 9, .money = OLD_MONEY});
        game.Step(3);
        Open(SubForm::MakeTalkForm(0, 0, 0));
        game.Step(3);
        game.GetPlayer().money_ = NEW_MONEY;
        game.State().frmGame_->AutoSave();
        EndFromOutside(game);
    });
    ExpectSaved(NEW_MONEY);
}

TEST(Safekeeping, AWindowThatLosesTheFocusSavesUnlessItJustDid) {
    RunOneStart([] {
        RunningGame game(PlayedIsland{.hour = 9, .money = OLD_MONEY});
        // Sets the money, lets that many seconds pass on the island, stops the application and
        // tells what the manual slot then lists. An unchanged amount means that the stop wrote
        // nothing.
        const auto moneySavedAfter = [&](int seconds, int money) {
            game.GetPlayer().money_ = money;
            game.StepIsland(seconds * FormManager::FRAME_RATE);
            IApplication::GetCurrentApp()->OnStop();
            return game.State().sysSave_->strs[SlotMoney(0, false)];
        };
        // Twenty seconds after the start are too few for a save, so 111 stays. With 11 more it is
        // 31, and 222 is written. Another 20 are again too few, so 333 is not written, which shows
        // that the time counts from the last save.
        EXPECT_EQ(moneySavedAfter(20, NEW_MONEY), std::to_string(OLD_MONEY));
        EXPECT_EQ(moneySavedAfter(11, NEW_MONEY), std::to_string(NEW_MONEY));
        EXPECT_EQ(moneySavedAfter(20, LATER_MONEY), std::to_string(NEW_MONEY));
    });
    ExpectSaved(NEW_MONEY);
}

// Nothing ends this game from outside, so the save must come from taking the medals. Afterwards 5
// + 10 = 15 are owned and the offer stands at 0, so the next start cannot give them a second time.
TEST(Safekeeping, MedalsOfThePlayTimeAreOwnedAsSoonAsTheyAreTaken) {
    constexpr int OWNED = 5, OFFERED = 10;
    RunOneStart([] {
        RunningGame game(PlayedIsland{.hour = 9, .money = OLD_MONEY, .medals = OWNED});
        game.State().sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD] = OFFERED;
        Open(MakeRef<SubForm>(SubForm::TYPE_PLAY_BONUS));
        game.Step(60);
        game.Press(Keys::Select);
        EXPECT_EQ(game.TopScreen()->type_, SubForm::TYPE_GOLD_GET_DIALOG);
    });
    ExpectSaved(OLD_MONEY, [](RunningGame& game) {
        EXPECT_EQ(game.GetPlayer().GetGoldPoint(), OWNED + OFFERED);
        EXPECT_EQ(game.State().sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD], 0);
    });
}

}  // namespace
}  // namespace sorel::game

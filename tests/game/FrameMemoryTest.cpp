#include <gtest/gtest.h>

#include <algorithm>
#include <climits>
#include <functional>

#include "Allocations.h"
#include "game/BusyIsland.h"
#include "game/battle/Arena.h"
#include "game/exploration/Expedition.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Talk.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/shops/ShopDoors.h"

namespace sorel::game {
namespace {

long AllocationsOf(RunningGame& game, int frames) {
    const long before = Allocations();
    game.Step(frames);
    return Allocations() - before;
}

// Of the best stretch of frames: the first shows all that is new, and now and then the banner or the clock changes.
long FewestAllocations(RunningGame& game) {
    constexpr int FRAMES = 30, STRETCHES = 6;
    long fewest = LONG_MAX;
    for (int i = 0; i < STRETCHES && fewest > 0; i++) fewest = std::min(fewest, AllocationsOf(game, FRAMES));
    return fewest;
}

struct Visit {
    const char* name;
    std::function<Ref<MyFormBase>()> open;
    std::vector<Keys> keys = {};  // after each of them it is looked at again
};

template <int TYPE>
Ref<MyFormBase> Open() {
    return MakeRef<SubForm>(TYPE);
}

Ref<MyFormBase> OpenHouse() {
    return SubForm::CreateChipInfo(AppData::GetInstance().player_->GetHomeMap()->housePos_[0]);
}

Ref<MyFormBase> OpenGear() {
    AppData& apdat = AppData::GetInstance();
    apdat.humans_[HUMAN_ENEMY][0]->enemyModel_->Equip(&apdat.equipList_[0]);
    const Ref<SubForm> pages = SubForm::CreateEnemyState({0}, 0, false);
    pages->scrollValue_ = SubForm::ENEMY_STATE_PAGE_EQUIP;
    return pages;
}

const Visit VISITS[] = {
    {"the menu", Open<SubForm::TYPE_MAIN_MENU>},
    {"the manual", Open<SubForm::TYPE_MANUAL>, {Keys::Left}},
    {"the news", [] { return SubForm::MakeNews(0, ""); }},
    {"a talk", [] { return SubForm::MakeTalkForm(0, Talk::TYPE_VORLETT, 0); }},
    {"the buildings", Open<SubForm::TYPE_BUILD>, {Keys::Soft1}},
    {"a house", OpenHouse},
    {"the research", Open<SubForm::TYPE_DEVELOP>, {Keys::Select, Keys::Select}},
    {"the items", Open<SubForm::TYPE_ITEM_LIST>},
    {"the shop", Open<SubForm::TYPE_ITEM_SHOP>, {Keys::Select}},
    {"the gold shop", CreateGoldShop},
    {"the capsules", Open<SubForm::TYPE_GACHA>},
    {"the party", [] { return SubForm::CreateBattleEdit(SubForm::BATTLE_EDIT_MODE_ALL); }},
    {"the companions", Open<SubForm::TYPE_ENEMY_LIST>, {Keys::Soft1, Keys::Soft1, Keys::Soft1, Keys::Soft1}},
    {"a companion's gear", OpenGear, {Keys::Down, Keys::Up, Keys::Select}},
    {"an area", [] { return MakeAreaWindow(DRIFTWOOD_BEACH); }, {Keys::Down}},
    {"the island's figures", Open<SubForm::TYPE_MY_ISLAND_INFO>},
    {"the accounts", Open<SubForm::TYPE_MONEY_TABLE>, {Keys::Right}},
    {"the monster book", Open<SubForm::TYPE_PICTURE_BOOK>, {Keys::Select}},
    {"the rebuild book", Open<SubForm::TYPE_REBUILD_PICTURE_BOOK>},
    {"the trophies", Open<SubForm::TYPE_TROPHY>},
};

TEST(FrameMemory, AFrameWithNothingNewAllocatesNothing) {
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    RunningGame game(YearFive());
    for (const Visit& visit : VISITS) {
        const Ref<MyFormBase> screen = visit.open();
        game.State().frmGame_->Push(screen);
        EXPECT_EQ(FewestAllocations(game), 0) << visit.name;
        EXPECT_EQ(game.Top(), screen) << visit.name;
        for (const Keys key : visit.keys) {
            game.Press(key);
            EXPECT_EQ(FewestAllocations(game), 0) << visit.name << " after key " << static_cast<int>(key);
        }
        AppData::RemoveAllSubForms();
        game.Step(2);
        if (!game.IsOnIsland()) game.Press(Keys::Soft2);  // the gold shop is no sub-form
        game.StepUntil([&] { return game.IsOnIsland(); });
    }

    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.StepUntil([&] { return battle->IsAlive() && battle->state_ == BattleForm::STATE_MAIN_INPUT; });
    for (const char* menu : {"the battle's menu", "a fighter's orders", "its targets"}) {
        EXPECT_EQ(FewestAllocations(game), 0) << menu;
        game.Press(Keys::Select);
    }
}

// While its people live, and nothing is drawn. The first steps find out how long each one's lists become; later ones
// only take memory when an event begins.
TEST(FrameMemory, AStepOfAFullTownAllocatesNothing) {
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    RunningGame game(YearFive());
    constexpr int SETTLING_STEPS = 1200, STEPS = 600, WITH_EVENTS = 10;
    int loud = 0;
    for (int i = 0; i < SETTLING_STEPS + STEPS; i++) {
        game.PassWindows();
        const long before = Allocations();
        game.State().frmGame_->_update(0);
        loud += i >= SETTLING_STEPS && Allocations() != before;
    }
    EXPECT_LE(loud, WITH_EVENTS);
}

// The others show a text or a picture that wasn't there before.
TEST(FrameMemory, MostFramesOfAFullTownAllocateNothing) {
    if (Allocations() == 0) GTEST_SKIP() << "A sanitizer looks after the memory.";
    RunningGame game(YearFive());
    constexpr int FRAMES = 300;
    game.Step(60);
    int quiet = 0;
    for (int i = 0; i < FRAMES; i++) quiet += AllocationsOf(game, 1) == 0;
    EXPECT_GT(quiet, FRAMES * 3 / 4);
}

}  // namespace
}  // namespace sorel::game

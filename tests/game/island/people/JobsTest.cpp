/*
 * Checks how inhabitants choose, begin and give up work on an island that holds just what a test
 * has put there. A test lays out cells around the house, then steps the game until a certain
 * command heads the script or a value changes; a wait that runs out of steps throws and so fails
 * the test. Cells are given relative to the player's house. Some tests call the choosing methods
 * directly, without letting time pass, to see the choice apart from the walking.
 */
#include <gtest/gtest.h>

#include <vector>

#include "game/ids/Balloons.h"
#include "game/island/people/Homestead.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Survival.h"

namespace sorel::game {
namespace {

using XY = Map::XY;

// Turns the absolute work cell into an offset from the house, the same frame that Cell and Put
// use, so it compares directly with the offsets a test has laid out.
XY WorkCell(const Human& human) { return {human.workX_ - human.homeX_, human.workY_ - human.homeY_}; }

// The ring is listed in the order of the search, which starts at (0, 1). The second pass shows
// that the search goes on from the last cell and wraps around, even though no field was worked in
// between.
TEST(Jobs, TheFieldsAroundTheHouseAreWorkedInOneRoundAfterAnother) {
    Homestead home;
    Human& hero = home.Hero();
    EXPECT_EQ(hero.SetWorkPos(), Human::WORK_NOTHING_NEAR);
    const std::vector<XY> ring = {{0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}};
    for (const auto [dx, dy] : ring) home.Put(Homestead::POTATOES, dx, dy);
    for (int round = 0; round < 2; round++) {
        for (const XY cell : ring) {
            EXPECT_EQ(hero.SetWorkPos(), Human::WORK_FOUND);
            EXPECT_EQ(WorkCell(hero), cell);
        }
    }

    // A ripe field is worth a second visit, unless somebody else is on it.
    hero.SetWorkPos();
    // These two calls take (0, 1) and (-1, 1), so the plain round would go on to (-1, 0). Setting
    // the icon to 0, where -1 means none, makes the field at (0, 1) ripe and draws the choice back
    // to it.
    hero.SetWorkPos();
    home.Cell(0, 1).building_->harvestIcon_ = 0;
    hero.SetWorkPos();
    EXPECT_EQ(WorkCell(hero), (XY{0, 1}));
    // Sharing the work coordinates is enough to occupy the field; the monster needn't stand there.
    // The round then resumes at (-1, 0), where the ripe field had interrupted it, and not at (-1,
    // 1).
    home.Monster().workX_ = hero.workX_;
    home.Monster().workY_ = hero.workY_;
    hero.SetWorkPos();
    EXPECT_EQ(WorkCell(hero), (XY{-1, 0}));
}

TEST(Jobs, AResidentHarvestsGoesHomeSleepsAndWorksAgain) {
    // Starting with no food makes the first point above zero proof that the harvest was credited.
    Homestead home({.food = 0});
    Human& hero = home.Hero();
    const Building& field = *home.Put(Homestead::POTATOES, 0, 1).building_;
    home.LiveUntil([&] { return field.harvestIcon_ != -1; });
    EXPECT_GE(field.GetWorkProgressRatio(), 80);
    home.LiveUntil([&] { return home.GetPlayer().GetResearchPoint(Player::FOOD) > 0; });
    // By the time the food is credited, the field must already be back to its start, without icon
    // or progress, or it could be picked twice.
    EXPECT_EQ(field.harvestIcon_, -1);
    EXPECT_EQ(field.workProgressNow_, 0);

    home.LiveUntilRuns(hero, Human::SCR_REST_HOUSE);
    EXPECT_EQ(hero.GetUnderChip(), &home.Cell(0, 0));
    // The hero has to come home tired, otherwise the nearly full stamina checked below wouldn't
    // prove that the sleep restored it.
    EXPECT_FALSE(hero.CheckMoveHPMax());
    home.LiveUntilRuns(hero, Human::SCR_WORK);
    EXPECT_GE(hero.moveHP_, hero.GetMoveHPMax() - 1);
}

TEST(Jobs, AtAFifthOfTheStaminaWorkEnds) {
    Homestead home;
    Human& hero = home.Hero();
    home.Put(Homestead::POTATOES, 0, 1);
    home.Put(Homestead::POTATOES, 1, 1);
    // The smallest stamina that is at least 21 percent, rounded up by the + 99. With a maximum of
    // 50 it is (1050 + 99) / 100 = 11, which is 22 percent; one less is 10, exactly a fifth, and
    // there work must end.
    const int lastWorking = (21 * hero.GetMoveHPMax() + 99) / 100;
    for (const int stamina : {lastWorking, lastWorking - 1}) {
        hero.DropPlans();
        hero.ChangeState(Human::STATE_WORK);
        hero.moveHP_ = stamina;
        hero.Control(0);
        // Control makes the plan in this one call, so the whole script is searched for the work
        // command rather than its head alone.
        EXPECT_EQ(hero.SearchScript(Human::SCR_WORK) != -1, stamina == lastWorking);
    }
}

TEST(Jobs, OneResidentTakesASiteEatsWhenTiredAndFinishesIt) {
    Homestead home({.residents = {1}});
    Human& hero = home.Hero();
    Human& other = *home.State().humans_[HUMAN_RESIDENT][1];
    const MapChip& site = home.Order(Homestead::LAB, 2, 0);
    home.LiveUntilRuns(hero, Human::SCR_BUILD);
    EXPECT_FALSE(other.CheckBuildChip());

    // A stamina of 1 forces a meal in the middle of the building. The site must stay unfinished
    // meanwhile, and the food is noted before the meal is paid so that the drop can be seen when
    // building goes on.
    hero.moveHP_ = 1;
    home.LiveUntilRuns(hero, Human::SCR_NO_HOUSE_REST);
    EXPECT_TRUE(site.building_->IsBuild());
    const int food = home.GetPlayer().GetResearchPoint(Player::FOOD);
    home.LiveUntilRuns(hero, Human::SCR_BUILD);
    EXPECT_LT(home.GetPlayer().GetResearchPoint(Player::FOOD), food);

    home.LiveUntil([&] { return !site.building_->IsBuild(); });
    EXPECT_TRUE(home.GetPlayer().IsReseachOk());
    EXPECT_EQ(hero.state_, Human::STATE_HOME);

    home.Order(Homestead::LAB, 3, 0);
    ASSERT_TRUE(hero.CheckBuildChip());
    // A site is for one builder at a time. Dropping the plans has to give it back, or it would
    // stay closed to the other resident.
    hero.DropPlans();
    EXPECT_TRUE(other.CheckBuildChip());
}

TEST(Jobs, AHarvestBesideAShopIsCarriedThereUnlessTheShopGoes) {
    Homestead home({.food = 0, .flags = {Player::FLAG_SHOP_HARVEST_OK}});
    Human& hero = home.Hero();
    home.Put(Homestead::POTATOES, 0, 1);
    // The reference keeps the building object at hand for the checks, apart from the cell it
    // stands on.
    const Ref<Building> shop = home.Put(Homestead::JUICE_STAND, 1, 2).building_;
    home.LiveUntil([&] { return !shop->shopHarvest_.IsEmpty(); });
    // Goods brought to the shop don't count as food as well. The shop also has no worker entered
    // any more, so the next carrier isn't kept out.
    EXPECT_EQ(home.GetPlayer().GetResearchPoint(Player::FOOD), 0);
    EXPECT_EQ(shop->buildWorker_, NO);

    home.LiveUntil([&] { return hero.shopHarvest_ != -1; });
    // The shop vanishes while the hero has a harvest meant for it. Within 10 steps the hero must
    // be on the way home with the harvest cleared, instead of walking on to a shop that is gone.
    home.Put(Homestead::GRASS, 1, 2);
    home.LiveUntil([&] { return hero.state_ == Human::STATE_HOME; }, 10);
    EXPECT_EQ(hero.shopHarvest_, -1);
}

TEST(Jobs, ABrokenToolIsRepairedBeforeAnyWork) {
    Homestead home;
    home.Put(Homestead::POTATOES, 0, 1);
    Survival& tool = home.FindTool(Survival::TYPE_BREAK_WOOD);
    // Using up exactly the life that is left breaks the tool. The first work command seen
    // afterwards must find it fully repaired.
    tool.UseSubLife(tool.life_);
    home.LiveUntilRuns(home.Hero(), Human::SCR_WORK);
    EXPECT_TRUE(tool.IsUsable());
    EXPECT_EQ(tool.GetLifeRatio(), 100);
}

TEST(Jobs, AStrayMonsterAsksForAPenAndHealsInIt) {
    Homestead home;
    Human& monster = home.Monster();
    Enemy& enemy = *monster.enemyModel_;
    ASSERT_FALSE(monster.GetHouseChip());
    enemy.battleHP_ = 0;
    home.LiveUntil([&] { return monster.fukidashiNo_ == BALLOON_BOKUJOU_NAI; });
    // A long stretch without a pen shows that the monster doesn't recover in the open.
    home.Live(1000);
    EXPECT_TRUE(enemy.IsDead());

    const MapChip& pen = home.Put(Homestead::PEN, 2, 0);
    home.LiveUntilRuns(monster, Human::SCR_ENEMY_REST_HEAL);
    EXPECT_EQ(monster.GetUnderChip(), &pen);
    home.LiveUntil([&] { return enemy.IsLifeMax(); });
    EXPECT_EQ(monster.fukidashiNo_, BALLOON_KAIHUKU);

    // Medicine given meanwhile ends the rest, and is not overwritten by it.
    enemy.battleHP_ = 1;
    home.LiveUntilRuns(monster, Human::SCR_ENEMY_REST_HEAL);
    // The hit points change from outside between two steps, and the single step that follows has
    // to notice it.
    enemy.battleHP_ = 2;
    home.Live();
    EXPECT_NE(monster.script_.HeadCode(), Human::SCR_ENEMY_REST_HEAL);
    EXPECT_EQ(enemy.battleHP_, 2);
}

// Else the first pen would stay taken, and nobody in it.
TEST(Jobs, AMonsterThatIsGivenAPenWhileItComplainsTakesNoOther) {
    Homestead home;
    Human& monster = home.Monster();
    home.LiveUntil([&] { return monster.fukidashiNo_ == BALLOON_BOKUJOU_NAI; });
    MapChip& given = home.Put(Homestead::PEN, -2, 0);
    const MapChip& nearer = home.Put(Homestead::PEN, 2, -1);
    // The pen is assigned while the balloon is still showing, so the complaint ends with a house
    // already found and mustn't go on to claim the nearer one.
    monster.MoveInto(given);
    home.LiveUntil([&] { return monster.GetUnderChip() == &given; });
    EXPECT_EQ(monster.GetHouseChip(), &given);
    EXPECT_TRUE(nearer.building_->IsEmptyHouse());
}

TEST(Jobs, AMonsterTrainsOnlyWhereAMasterLives) {
    Homestead home;
    Human& monster = home.Monster();
    home.HouseMonster(2, 0);
    home.Put(Homestead::POTATOES, 2, -1);
    const MapChip& hall = home.Put(Homestead::DOJO, 2, 1);
    // A call moves on to the next place of work, so with one field and the hall in reach six calls
    // would come to the hall if it counted without a master.
    for (int i = 0; i < 6; i++) {
        monster.SetWorkPos();
        EXPECT_NE(monster.GetWorkChip(), &hall);
    }
    // Gives up the place that the last call chose, so the monster plans afresh once the master is
    // there.
    monster.ClearWork();
    home.PlaceMaster(hall);
    home.LiveUntilRuns(monster, Human::SCR_DOJO);
    home.LiveUntil([&] { return monster.state_ == Human::ENEMY_STATE_HOME; });
    EXPECT_GT(monster.enemyModel_->Lv_, 1);
    // The place in the hall must be free again after the training.
    EXPECT_EQ(monster.workerSeb_, -1);
}

}  // namespace
}  // namespace sorel::game

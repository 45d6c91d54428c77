/*
 * Checks the rows whose state moves on during a game: stations, research, island goals, rebuilding
 * recipes, rocks on a course and trophies. Every test of the fixture has its own played island
 * with 9999 money, and most append or build a row whose text sets the thresholds. They then change
 * the game's state step by step and ask the row again, so that each condition is seen on both
 * sides. Events made by NewEvent do nothing themselves; they only show through their counters that
 * something started them.
 */
#include "game/RunningGame.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Events.h"
#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/data/Lines.h"
#include "game/state/data/Rebuild.h"
#include "game/state/data/Research.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Trophy.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

class PlayedRows : public testing::Test {
protected:
    // An event that does nothing, to see whether it is started.
    int NewEvent() {
        // The id is read before the event is added, so it equals the index that the event gets.
        // Without the one-time limit an event can run again, which the island test needs to count
        // two starts.
        const Ref<FixEvent> event = MakeRef<FixEvent>();
        event->id_ = state_.eventList_.Length();
        event->oneLimit_ = NO;
        state_.eventList_.Add(event);
        return event->id_;
    }

    RunningGame game_{PlayedIsland{.money = 9999}};
    AppData& state_ = game_.State();
};

TEST_F(PlayedRows, AStationIsWaterUntilTheRailwayOpens) {
    ChipModel station;
    station.type_ = ChipModel::TYPE_STATION;
    // The road flag alone must not open the station; only the railway flag further down turns its
    // port from none to a station.
    game_.GetPlayer().EventFlagOn(Player::FLAG_ROAD_OK);
    EXPECT_TRUE(station.CheckType(ChipModel::TYPE_PERFECT_BLUE));
    EXPECT_EQ(station.GetVehiclePort(), ChipModel::VEHICLE_PORT_NONE);
    game_.GetPlayer().EventFlagOn(Player::FLAG_RAIL_ROAD_OK);
    EXPECT_EQ(station.GetVehiclePort(), ChipModel::VEHICLE_PORT_STATION);
}

TEST_F(PlayedRows, ResearchGathersPointsByTheHourAndGivesItsRewards) {
    const int event = NewEvent();
    Research& project =
        Append(state_.researchList_, fmt::format("a 0 0 1 1 50 2 100 2 3 2 0 5 2 0 0 {} text 200 0 -1 text", event));
    project.find_ = YES;
    project.investPoint_ = 30;
    state_.consList_[0].num_ = 97;
    // At 30 points an hour three hours make 90, short of the 100 needed. The fourth makes 120,
    // which is also the ratio checked below, so the surplus is not cut off.
    for (int hour = 0; hour < 3; hour++) EXPECT_FALSE(project.OneHourProcess());
    project.OneHourProcess();
    // The end of the project shows itself as a screen, which is looked for after one step of the
    // game.
    game_.Step();
    EXPECT_TRUE(game_.TopScreen());
    EXPECT_EQ(project.GetProgressRatio(), 120);

    project.ResearchEnd();
    EXPECT_EQ(state_.consList_[0].GetNum(), 99);
    EXPECT_TRUE(state_.survivalList_[0].IsUsable());
    EXPECT_TRUE(state_.CheckEvent(event));
    EXPECT_EQ(project.GetCost(), 250);
    EXPECT_EQ(project.GetProgressRatio(), 0);
    EXPECT_EQ(project.GetOneHourRatio(1), 1);
    // The row has two levels, so ending the project a second time leaves nothing to start.
    project.ResearchEnd();
    EXPECT_EQ(project.CheckStart(), Research::CHECK_STATE_ALL_END);
}

TEST_F(PlayedRows, AnIslandStartsEachGoalOnce) {
    const int first = NewEvent();
    const int second = NewEvent();
    Island& island =
        Append(state_.islandList_,
               fmt::format("a 1 1 1 1 1 1 0 0 10 0 2 2 20 {0} 2 50 {1} 0 0 0 1 2 2 500 {0} 2 900 {1} 0 1 0 1 0", first,
                           second));
    // This satisfies both goals, 20 and 50, at once. Each call starts at most one event: the first
    // call leaves the second goal waiting, the next one starts it, and a third starts nothing.
    island.achieveNow_ = 5;
    island.StartAchieveEvent();
    EXPECT_FALSE(state_.CheckEvent(second));
    island.StartAchieveEvent();
    island.StartAchieveEvent();
    EXPECT_EQ(state_.eventList_[first].exeNum_, 1);
    EXPECT_EQ(state_.eventList_[second].exeNum_, 1);

    // There are only two steps, of 500 and 900, so the third investment adds nothing and the total
    // stays at 1400. The second step shares its event with the second goal, which brings that
    // counter to 2.
    for (int i = 0; i < 3; i++) island.AddLvInvest(0);
    EXPECT_EQ(state_.eventList_[second].exeNum_, 2);
    EXPECT_EQ(island.GetTotalInvestMoney(), 1400);
    EXPECT_EQ(island.GetTotalInvestRatio(), 100);

    int guests = 0, visits = 0;
    island.defGuestNum_ = island.defGuestMove_ = {1, 1};
    island.addGuestNum_ = 1000;
    // The numbers are drawn at random and a single one may be small, so the largest of fifty is
    // compared. Setting addGuestNum_ back to 0 before the second loop leaves addGuestMove_ as the
    // only large addition.
    for (int i = 0; i < 50; i++) guests = std::max(guests, island.GetVehicleGuestNum());
    island.addGuestNum_ = 0;
    island.addGuestMove_ = 1000;
    for (int i = 0; i < 50; i++) visits = std::max(visits, island.GetGuestMoveCount());
    EXPECT_GT(guests, 100);
    EXPECT_GT(visits, 100);
}

TEST_F(PlayedRows, ARecipeAsksForItsNeighboursAndItsWorker) {
    Map& map = *game_.GetPlayer().GetHomeMap();
    const Ref<MapChip> house = map.housePos_[0];
    const Ref<Human> hero = game_.GetPlayer().human_;
    hero->firstGetHouse_ = YES;
    const int beside = map.GetAryMapChip(house->GetAX() + 1, house->GetAY() + 1, true)->GetModelID();
    // The demands are three counted lists, the second for neighbours and the third for workers. "0
    // 2 b b 1 5" thus asks for nothing in the first, two neighbours of model b and worker kind 5.
    // The start of the row and the other arguments stay the same, so only the demands decide.
    const auto applies = [&](const std::string& demands) {
        return NewRow<Rebuild>("0 7 8 " + demands)->CheckRebuild(hero, map, house, false, 7);
    };
    EXPECT_TRUE(applies(fmt::format("0 2 {0} {0} 1 5", beside)));
    EXPECT_FALSE(applies(fmt::format("0 1 {} 0", house->GetModelID()))) << "it is no neighbour of its own";
    EXPECT_FALSE(applies("1 9999 0 0"));
    EXPECT_FALSE(applies("0 0 1 6"));
    EXPECT_FALSE(applies("0 0 2 2 0"));
}

TEST_F(PlayedRows, ARockNeedsAWholeToolOfTheAreasRank) {
    SearchCourse run;
    run.course_ = state_.courseList_.Share(0);
    // In an area of level 8 the hammer fails at its first level and passes at its second. Using up
    // its 5 points of life makes it fail again although its level stays.
    run.course_->GetArea()->lv_ = 8;
    Survival& hammer = Append(state_.survivalList_, "a 0 0 0 -1 2 0 text 2 0 5 0 0 0 5 0 0");
    const Ref<SearchEvent> rock = NewRow<SearchEvent>(fmt::format("0 1 0 0 1 2 1 {} 0 0", hammer.id_));
    hammer.Find();
    EXPECT_FALSE(rock->CheckTerm(run));
    hammer.LvUp();
    EXPECT_TRUE(rock->CheckTerm(run));
    hammer.UseSubLife(5);
    EXPECT_FALSE(rock->CheckTerm(run));
}

TEST_F(PlayedRows, ATrophyIsWonOnceAndNoneAtTheStart) {
    // The name shows the text rules: a semicolon becomes a comma, <br> a line break, and the other
    // tag is dropped. In the explanation <0> is replaced by the goal with a thousands separator.
    const Ref<Trophy> rich = NewRow<Trophy>("0 a;b<po=m><br>c 1 0 2 2 10000 Earn<0> -1 0 1");
    EXPECT_EQ(rich->name_, "a,b\nc");
    EXPECT_EQ(rich->GetExplainText(), "Earn10,000");
    EXPECT_FALSE(rich->CheckTerm());
    game_.GetPlayer().money_++;
    EXPECT_TRUE(rich->CheckTerm());
    rich->SetClearTime(3, 11);
    rich->SetClearTime(4, 1);
    // The time is kept as 3 * 100 + 11, and the later call with 4 and 1 must not overwrite it.
    EXPECT_EQ(rich->clearTime_, 311);
    EXPECT_FALSE(rich->CheckTerm());

    game_.GetPlayer().money_ = 50;
    // Resetting the events and lowering the money bring the played island close to a fresh start,
    // where no trophy of the table may be due.
    for (FixEvent& event : state_.eventList_) event.NewGame();
    for (Trophy& trophy : state_.trophyList_) EXPECT_FALSE(trophy.CheckTerm()) << trophy.name_;
}

}  // namespace
}  // namespace sorel::game

/*
 * Captures an exploration from its start to its rewards: the area windows, the run with its finds
 * and meals, the report, the windows for gains and the scenes of areas. A run is placed straight
 * into the player's state and its position, tools and finds are set by hand, so the wanted moments
 * come soon. Moving scenes are caught by waiting for a counter or phase of the run or window and
 * then stepping a fixed number of frames.
 */
#include <gtest/gtest.h>

#include "game/battle/BattleForm.h"
#include "game/battle/exploration/Expedition.h"
#include "game/ids/ResBody.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Course.h"
#include "game/state/data/Island.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/exploration/SearchReport.h"
#include "game/voyages/Resort.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

// Without the walk to the area.
SearchCourse& BeginRun(Walk& walk, int course) {
    // The reference returned belongs to the run held in searchCourse_. A second call replaces that
    // run, so an earlier reference must not be used after it.
    Player& player = walk.GetPlayer();
    player.searchCourse_ = MakeRef<SearchCourse>(walk.State().courseList_.Share(course));
    // The same number serves as area and course, so this only suits areas whose course has the
    // same index.
    player.searchAreaIndex_ = course;
    player.searchCourse_->StartSearch();
    player.state_ = Player::STATE_SEARCH;
    return *player.searchCourse_;
}

TEST(Walk, SettingOut) {
    WalkScreens(WithExplorers(5), [](Walk& walk) {
        Area& wood = walk.State().areaList_[WHISPER_WOOD];
        // Clears three flags in one go: the area is neither hidden nor new, and its second course
        // isn't hidden, which gives the course list a second entry.
        wood.hide_ = wood.new_ = walk.State().courseList_[wood.course_[1]].hide_ = NO;
        wood.searchEnd_ = YES;
        // Called after the flags change, so that the map information takes them in.
        walk.GetPlayer().UpdataMapInfo();
        SearchCourse& run = BeginRun(walk, WHISPER_WOOD);
        run.playerPosX_ = 300;
        walk.Show("area-being-explored", MakeAreaWindow(WHISPER_WOOD), 5);
        run.Suspend(true);
        // A fresh window is made after the run is suspended, since the one before was made for a
        // run still going on.
        walk.Open(MakeAreaWindow(WHISPER_WOOD), 5);
        walk.Look("area-suspended");
        walk.Press(Keys::Select);
        walk.Look("area-resume-question");
        // Right moves to the other answer, so the suspended run isn't resumed and the courses are
        // shown instead.
        for (const Keys key : {Keys::Right, Keys::Select}) walk.Press(key);
        walk.Look("area-courses");
        walk.Close();

        walk.Open(MakeAreaWindow(DRIFTWOOD_BEACH), 5);
        walk.Look("area");
        walk.Press(Keys::Down);
        walk.Look("area-second-page");
        walk.Press(Keys::Select);
        walk.Look("area-starts-over-question");
        walk.Press(Keys::Left);
        // How many windows lie between the answer and the departure isn't fixed here, so
        // confirming goes on until that event is on top.
        ConfirmUntil(walk, [&] { return IsShowing(walk, SubForm::TYPE_DEPARTURE_EVENT); });
        walk.Step(60);
        walk.Look("departure");
        walk.Close();
    });
}

TEST(Walk, Exploring) {
    WalkScreens(WithExplorers(5), [](Walk& walk) {
        for (const int tool : {Survival::TYPE_DIG, Survival::TYPE_CARRY, Survival::TYPE_EAT}) FindTool(tool);
        Course& beach = LayOutBeach({MEET_BURIED, MEET_ROCK, MEET_GROWTH_SIGN}, 180);
        // A single entry in the list, so what is dug up can only be money and the picture stays
        // the same.
        beach.getCasket_ = {{100, Course::GET_EVENT_TYPE_MONEY, 20}};
        SearchCourse& run = BeginRun(walk, DRIFTWOOD_BEACH);
        // Starts the explorer a little way along the beach, which leaves less to walk before the
        // first find.
        run.playerPosX_ = 30;
        // Waits for the digging pose and frame 20 of it together, as the frame count alone could
        // match in another pose.
        walk.StepUntil([&] { return run.GetPlayerSeb() == RESBODY_SEB_SHOVEL_RIGHT && run.playerFrame_ == 20; });
        walk.Glimpse("exploring-dig");
        walk.StepUntil([&] { return run.CheckEffectNum(SearchCourse::EFF_TYPE_FIND_CASKET) > 0; });
        walk.Step(36);
        walk.Glimpse("exploring-find");
        walk.Press(Keys::Soft2);
        walk.Step(5);
        walk.Glimpse("exploring-menu");
        // The same key that opened the menu closes it, so that the run goes on for the meal.
        walk.Press(Keys::Soft2);
        run.InsertCommandDinner();
        walk.Step(15);
        walk.Glimpse("exploring-hungry");
        // Set while the meal is under way, 15 frames in, so that the next picture holds both the
        // meal and the dash.
        beach.surpriseEnemy_ = run.dashEnemyWait_ = 1;
        walk.Step(30);
        walk.Glimpse("exploring-meal-and-dash");
        // Turned off only now, so that the next fight leaves the island screen, which is what the
        // wait below looks for.
        walk.GetPlayer().autoBattleMode_ = NO;
        walk.StepUntil([&] { return !walk.IsOnIsland(); });
        walk.Step(80);
        walk.Glimpse("exploring-battle");
    });
}

TEST(Walk, ExplorationReport) {
    WalkScreens(WithExplorers(5), [](Walk& walk) {
        Player& player = walk.GetPlayer();
        FindTool(Survival::TYPE_CARRY);
        BeginRun(walk, DRIFTWOOD_BEACH);
        player.GetHomeIsland()->achieveMax_ = 40;
        // The caskets go in before the report is created, and their number must match the loop of
        // three below.
        player.AddReserveCasket(Player::CASKET_TYPE_WOOD, {Course::GET_EVENT_TYPE_POINT, Player::WOOD, 120});
        player.AddReserveCasket(Player::CASKET_TYPE_RED, {Course::GET_EVENT_TYPE_EQUIP, 3});
        player.AddReserveCasket(Player::CASKET_TYPE_RED, {Course::GET_EVENT_TYPE_BUILD, JUICE_BAR});
        const Ref<SubForm> form = SubForm::CreateSearchEnd(player.searchCourse_);
        walk.Open(form, 12);
        walk.Glimpse("report-ribbon");
        // The waits read this object again and again while the form moves on, so its fields have
        // to refer to the form's own state and not copy it.
        const SearchReport report{*form};
        walk.StepUntil([&] { return report.step == SearchReport::STEP_FIRST_PERFECT && report.counter == 12; });
        walk.Glimpse("report-perfect");
        for (int casket = 0; casket < 3; casket++) {
            // Both parts are needed: the phase alone would also match the casket before, which has
            // been open already.
            walk.StepUntil([&] { return report.casket == casket && report.phase == SearchReport::CASKET_OPEN; });
            walk.Step(12);
            walk.Glimpse("report-casket-" + std::to_string(casket));
        }
        walk.StepUntil([&] { return report.step == SearchReport::STEP_END; });
        walk.Look("report-island");
        // Leaving the report leads on to the building from the third casket, the juice bar.
        walk.Press(Keys::Select);
        walk.Step(20);
        walk.Look("gain-building");
        walk.Close();
    });
}

TEST(Walk, Gains) {
    WalkScreens({}, [](Walk& walk) {
        // Values without a number count on from the one before: ROAD is 6, RAILWAY 7 and SKY 8. A
        // new name put between them would shift the rows.
        enum { RESIDENT = 1, GIFT = 3, MONEY = 5, ROAD, RAILWAY, SKY };  // rows of the messages
        const auto show = [&](const char* name, const Ref<SubForm>& window) { walk.Show(name, window, 20); };
        show("gain-resident", SubForm::CreateRescueEvent(RESIDENT, 3));
        show("gain-goods", SubForm::CreateGetEvent(GIFT, FixEvent::EVENT_TYPE_GET_ITEM, 1, 3));
        show("gain-money", SubForm::CreateMoneyGetEvent(MONEY, 1234567));
        show("gain-road", SubForm::CreateOpenRoadEvent(ROAD, SubForm::GAME_EVENT_MODE_OPEN_ROAD, ""));
        show("gain-railway", SubForm::CreateOpenRoadEvent(RAILWAY, SubForm::GAME_EVENT_MODE_OPEN_RAIL_ROAD, ""));
        show("gain-sky", SubForm::CreateOpenRoadEvent(SKY, SubForm::GAME_EVENT_MODE_OPEN_SKY_ROAD,
                                                      walk.State().islandList_[COCKLE_KEY].GetName()));
        // The window pays out as well as showing the sum: the starting 50 and 1234567 make
        // 1234617. The check also fails if another of these windows changes the money.
        EXPECT_EQ(walk.GetPlayer().GetMoney(), 50 + 1234567);
    });
}

TEST(Walk, AreaScenes) {
    WalkScreens({.hour = 22}, [](Walk& walk) {
        Area& jetty = walk.State().areaList_[OLD_JETTY];
        walk.Open(SubForm::CreateFindArea(&jetty), 90);
        walk.Glimpse("area-found-falling");
        // The fall takes its own time, so the plate is awaited by the scene's step before the 40
        // frames are counted.
        walk.StepUntil([&] { return walk.TopScreen()->processStep_ == 4; });
        walk.Step(40);
        walk.Glimpse("area-found-plate");
        walk.Close();
        walk.Open(SubForm::CreateBreakArea(&jetty), 83);
        // Five frames are stepped after each picture, so the three are taken with 83, 88 and 93
        // frames stepped since the window was opened.
        for (int picture = 0; picture < 3; picture++) {
            walk.Glimpse("area-opening-" + std::to_string(picture));
            walk.Step(5);
        }
        walk.Close();
    });
}

}  // namespace
}  // namespace sorel::game

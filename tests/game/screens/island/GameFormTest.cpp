/*
 * Plays prepared islands and checks what the island screen does in its frames: the clock with the
 * costs, saves and events that hang on it, the sky, the camera and cursor, and the chart. Tests
 * write straight into the save's numbers to set time, speed or quality, then either step whole
 * frames or call ProgressTime with game seconds. The screen, the save and the forms are reached
 * through singletons, so a RunningGame must exist before the helpers are used.
 */
#include "game/screens/island/GameForm.h"

#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "game/RunningGame.h"
#include "game/battle/Arena.h"
#include "game/ids/Events.h"
#include "game/ids/ResChip.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"
#include "game/state/data/Research.h"
#include "game/state/data/Trophy.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"

namespace sorel::game {
namespace {

int& SaveInt(int index) { return AppData::GetInstance().save_->ints[index]; }
GameForm& Screen() { return *AppData::GetInstance().frmGame_; }

int FirstModel(int type) {
    for (const ChipModel& model : AppData::GetInstance().chipModel_) {
        if (model.CheckOriginalType(type)) return model.id_;
    }
    return -1;
}

// SAVEI_SEC starts again at midnight, so the frames must stay within one day or the difference
// turns negative.
int SecondsIn(RunningGame& game, int frames) {
    const int before = SaveInt(SAVEI_SEC);
    game.Step(frames);
    return SaveInt(SAVEI_SEC) - before;
}

TEST(IslandScreen, TimeRunsOnlyWhileTheIslandOrTheChartIsPlayed) {
    RunningGame game(PlayedIsland{.hour = 9});
    // A frame is 13 game seconds, and speed 1 doubles it to 26. The chart runs at 13 even at speed
    // 1, and choosing on it stops the clock.
    EXPECT_EQ(SecondsIn(game, 3), 39);
    SaveInt(SAVEI_GAME_SPEED) = 1;
    EXPECT_EQ(SecondsIn(game, 3), 78);
    Screen().ChangeState(GameForm::STATE_MAP);
    EXPECT_EQ(SecondsIn(game, 3), 39);
    Screen().ChangeState(GameForm::STATE_MAP_SELECT);
    EXPECT_EQ(SecondsIn(game, 3), 0);

    Screen().ChangeState(GameForm::STATE_MAIN);
    Screen().SetFadeType(GameForm::FADE_IN);
    EXPECT_EQ(SecondsIn(game, 5), 0);
    EXPECT_EQ(SecondsIn(game, 1), 26) << "the frame that ends a fade steps too";
}

TEST(IslandScreen, ANewYearPaysTheRunningCostsAndOpensNewBooks) {
    RunningGame game(PlayedIsland{.month = 12, .hour = 23, .money = 1000});
    Player& player = game.GetPlayer();
    // Only one model keeps a price, so the sum is 7 for each house; this needs all houses to share
    // that model.
    for (ChipModel& model : game.State().chipModel_) model.maintenanceCost_ = 0;
    player.GetHomeMap()->housePos_[0]->GetModel().maintenanceCost_ = 7;
    player.AddResearchPoint(Player::RESEARCH_ADD_HARVEST, Player::FOOD, 3);
    player.guestNum_ = {9, 2};

    // 86390 + 13 passes 86400 by 3 seconds. One day makes a whole month, so December of year 1
    // becomes January of year 2.
    SaveInt(SAVEI_SEC) = 86390;
    Screen().ProgressTime(13);
    EXPECT_EQ((std::array{SaveInt(SAVEI_YEAR), SaveInt(SAVEI_MONTH), SaveInt(SAVEI_SEC)}), (std::array{2, 1, 3}));
    const int costs = 7 * player.GetHomeMap()->housePos_.Size();
    EXPECT_EQ(player.GetMoney(), 1000 - costs);
    // The costs must stand in every period's book after the change, so they are entered once the
    // new books are open.
    for (const auto& period : player.moneyTable_[Player::MONEY_TYPE_RUNNING]) {
        EXPECT_EQ(period[Player::BOOK_EXPENSE], costs);
    }
    EXPECT_EQ(player.foodPointTable_[Player::RESEARCH_ADD_HARVEST][Player::PERIOD_YEAR][Player::BOOK_INCOME], 0);
    EXPECT_EQ(player.guestNum_, (Array<int>{0, 0}));
    EXPECT_TRUE(Screen().autoSave_);

    player.guestNum_ = {9, 2};
    Screen().ProgressTime(86400);
    // A new month clears only the second count, that of the month; the first lasts for the year.
    // Month 1 plus 1 day, then 10 more, gives 12.
    EXPECT_EQ(player.guestNum_, (Array<int>{9, 0}));
    Screen().ProgressTime(10 * 86400);
    EXPECT_EQ(SaveInt(SAVEI_MONTH), 12);
}

TEST(IslandScreen, AResearchThatEndsAtMidnightLeavesNoMonthOpen) {
    RunningGame game;
    game.Play({.hour = 23, .buildings = {{FirstModel(ChipModel::TYPE_RESEARCH)}}});
    // So many points finish the research at midnight. Its form then comes up in the same
    // ProgressTime that must still close the month.
    game.State().researchList_[0].investPoint_ = 100000;
    game.GetPlayer().guestNum_ = {9, 2};
    SaveInt(SAVEI_SEC) = 86390;
    Screen().ProgressTime(13);
    EXPECT_FALSE(game.IsOnIsland());
    EXPECT_EQ(game.GetPlayer().guestNum_, (Array<int>{9, 0}));
}

TEST(IslandScreen, TheEndingComesInAprilOfTheSixthYear) {
    RunningGame game(PlayedIsland{.year = 6, .hour = 6, .minute = 50});
    // Tells whether 13 more seconds open a form. It compares counts, so it also works while an
    // earlier form is still open.
    const auto ends = [&] {
        const int forms = FormManager::GetInstance().GetFormsNum();
        Screen().ProgressTime(13);
        return FormManager::GetInstance().GetFormsNum() > forms;
    };
    EXPECT_FALSE(ends());
    // In year 5 seven o'clock brings nothing, and the clock moves on to 7:00:13. The ending still
    // comes in year 6, so it depends on being past seven, not on crossing it.
    SaveInt(SAVEI_SEC) = 7 * TIME_HOUR;
    SaveInt(SAVEI_YEAR) = 5;
    EXPECT_FALSE(ends());
    SaveInt(SAVEI_YEAR) = 6;
    EXPECT_TRUE(ends());
    EXPECT_EQ(game.TopScreen()->type_, SubForm::TYPE_CLEARPOINT);
    game.GetPlayer().EventFlagOn(Player::FLAG_ENDING);
    EXPECT_FALSE(ends());
}

TEST(IslandScreen, ATrophyIsAwardedAfterItsAnnouncement) {
    RunningGame game(PlayedIsland{.hour = 9});
    auto& waiting = game.GetPlayer().trophyEvent_;
    waiting.Add(MakeRef<Array<int>>(Array<int>{0, 0, 0}));
    game.StepIsland(42);
    // The middle number is the stage. After 42 frames it has reached the sparkle and the trophy is
    // still open; a hundred frames later the entry is gone and the trophy awarded.
    EXPECT_EQ(*waiting[0], (Array<int>{0, GameForm::TROPHY_SPARKLE, 0}));
    EXPECT_FALSE(game.State().trophyList_[0].IsClear());
    game.StepIsland(100);
    EXPECT_TRUE(waiting.IsEmpty());
    EXPECT_TRUE(game.State().trophyList_[0].IsClear());
}

TEST(IslandScreen, ClosingTheWindowSavesTheGame) {
    const std::string closedAt = AskOneStart([] {
        RunningGame game(PlayedIsland{.hour = 9});
        game.StepIsland(10);
        Screen().SetFadeType(GameForm::FADE_IN);
        EXPECT_FALSE(IApplication::GetCurrentApp()->OnSaveBeforeClose());
        // During a fade the close is refused, so the game must run on until the fade is over and
        // then be asked again.
        game.StepIsland(10);
        EXPECT_TRUE(IApplication::GetCurrentApp()->OnSaveBeforeClose());
        // No frame passes between the save and this reading, so the next start must load exactly
        // this second. It travels as text between the two starts.
        return std::to_string(SaveInt(SAVEI_SEC));
    });
    RunOneStart([&] {
        RunningGame game;
        EXPECT_TRUE(IApplication::GetCurrentApp()->OnSaveBeforeClose()) << "the title has nothing to lose";
        game.State().LoadGame(0, true);
        EXPECT_EQ(std::to_string(SaveInt(SAVEI_SEC)), closedAt);
    });
}

TEST(IslandScreen, TheSkyFollowsTheClock) {
    RunningGame game(PlayedIsland{.buildings = {{CHIP_MODEL_TORCH}, {CHIP_MODEL_LIGHTHOUSE}}});
    // The argument is minutes since midnight. At 6:00 only the second layer shows, with 38; at
    // 6:12 only the first, with 96; by 9:00 both are gone.
    EXPECT_EQ(GameForm::GetSkyAlphas(6 * 60), (std::array{0, 38}));
    EXPECT_EQ(GameForm::GetSkyAlphas(6 * 60 + 12), (std::array{96, 0}));
    EXPECT_EQ(GameForm::GetSkyAlphas(9 * 60), (std::array{0, 0}));
    EXPECT_EQ(GameForm::GetBackColor(4 * 60 + 30), (std::array{53, 89, 111}));

    Map& home = *game.GetPlayer().GetHomeMap();
    Ref<MapChip> lighthouse;
    for (const Ref<MapChip>& lamp : home.lightChip_) {
        if (lamp->GetModelID() == CHIP_MODEL_LIGHTHOUSE) lighthouse = lamp;
    }
    for (const int hour : {5, 9, 17, 22}) {
        SaveInt(SAVEI_SEC) = hour * TIME_HOUR;
        game.StepIsland(3);
        // Of these hours only 9 is full day, when the lighthouse shows its unlit frame 0.
        EXPECT_EQ(lighthouse->GetFrame() == 0, hour == 9);
        game.SavePicture("island-" + std::to_string(hour));
    }

    SaveInt(SAVEI_QUALITY) = 0;
    const int wave = home.seaFrame_;
    game.StepIsland(3);
    EXPECT_EQ(home.seaFrame_, wave);
    EXPECT_EQ(GameForm::GetBackColor(4 * 60 + 30), (std::array{56, 129, 122}));
}

TEST(IslandScreen, TheCameraStaysOverTheMapAndZoomsAboutItsCentre) {
    RunningGame game;
    PlayedIsland island{.hour = 9, .flags = {Player::FLAG_ROAD_OK, Player::FLAG_RAIL_ROAD_OK}};
    island.more = [](AppData& state) {
        for (Area& area : state.areaList_) area.forceBreak_ = YES;
    };
    // Two rows of six roads, x 8 to 13 at y 15 and y 10 to 15 at x 12, which cross at 12, 15.
    for (int i = 8; i < 14; i++) {
        island.buildings.push_back({FirstModel(ChipModel::TYPE_ROAD), i, 15});
        island.buildings.push_back({FirstModel(ChipModel::TYPE_ROAD), 12, i + 2});
    }
    game.Play(island);
    GameForm& screen = Screen();
    const Map& home = *game.GetPlayer().GetHomeMap();
    screen.SetCursor(-100000, 100000);
    EXPECT_EQ(screen.camX_, home.viewX_);
    EXPECT_EQ(screen.camY_ + screen.GetGameHeight(), home.viewY_ + home.viewH_);

    const std::array centre{home.viewX_ + home.viewW_ / 2, home.viewY_ + home.viewH_ / 2};
    screen.SetCursor(centre[0], centre[1]);
    // Both values lie beyond the range that SetScale allows; 1 ends as 60.
    for (const int scale : {1000, 1}) {
        screen.SetScale(scale);
        EXPECT_NEAR(game.GetPlayer().GetCursor()[0], centre[0], 1);
        EXPECT_NEAR(game.GetPlayer().GetCursor()[1], centre[1], 1);
        game.StepIsland(2);
        game.SavePicture("zoom-" + std::to_string(screen.GetScale()));
    }
    EXPECT_EQ(screen.GetScale(), 60);

    const auto [x, y] = home.AllChips()[home.AllChips().Length() - 1]->GetCenter();
    screen.SetCursor(x, y);
    game.StepIsland(2);
    game.SavePicture("map-edge");
}

TEST(IslandScreen, WhoPassesTheCursorIsNotMarked) {
    RunningGame game(PlayedIsland{});
    const Human& resident = *game.State().humans_[HUMAN_RESIDENT][0];
    const auto pointAtFeet = [&] { Screen().SetCursor(resident.drawX_, resident.drawY_ - 5); };
    pointAtFeet();
    game.Step();
    EXPECT_EQ(Screen().focus_, nullptr);
    host::Input::GetInstance().KeyDown(host::HostKey::UP);
    game.Step(2);
    // The held key has moved the cursor, so it is put back at the resident's feet while the key
    // still counts as the player's lead.
    pointAtFeet();
    game.Step();
    host::Input::GetInstance().KeyUp(host::HostKey::UP);
    EXPECT_EQ(Screen().focus_, game.State().humans_[HUMAN_RESIDENT][0]) << "The cursor was led there.";
}

TEST(IslandScreen, NeitherABattleNorASavedGameMovesTheViewToTheClickedPlot) {
    RunningGame game(WithParty({}, 10));
    const GameForm::XY before{Screen().camX_, Screen().camY_}, middle = Screen().GetCursor();
    // Leaves the cursor off the middle and sets the flag that asks the view to follow, as after a
    // click.
    const auto click = [&] {
        Screen().PutCursor(before[0] + 40, before[1] + 40);
        Screen().touchCursorRevision_ = true;
    };
    click();
    game.Step();
    EXPECT_EQ(Screen().GetCursor(), middle);
    const auto fight = [&] {
        Meet({.foreground = true});
        game.Step(20);
        ASSERT_FALSE(game.IsOnIsland());
        FormManager::GetInstance().ChangeCurrentForm(game.State().frmGame_);
        game.Step(20);
    };
    click();
    Screen().drugPos_ = before;
    fight();
    EXPECT_EQ((GameForm::XY{Screen().camX_, Screen().camY_}), before);
    EXPECT_FALSE(Screen().drugPos_) << "A drag ends with the view.";

    Screen().ChangeState(GameForm::STATE_MAP);
    fight();
    EXPECT_EQ(Screen().state_, GameForm::STATE_MAP);
}

TEST(IslandScreen, NoHintTakesThePlayerHomeFromTheChart) {
    RunningGame game(PlayedIsland{.flags = {Player::FLAG_WORLD_MAP_OK}});
    // A count of 0 makes the hint new again, so that ShowOnce will show it.
    game.State().eventList_[EV_NO_HARVEST].exeNum_ = 0;
    game.State().frmGame_->ChangeState(GameForm::STATE_MAP);
    game.Step(5);
    humans::ShowOnce(*game.GetPlayer().human_, EV_NO_HARVEST);
    game.Step(5);
    EXPECT_FALSE(game.IsOnIsland());
    game.PassWindows();
    EXPECT_EQ(game.State().frmGame_->mode_, GameForm::MODE_MAP);
}

TEST(IslandScreen, TheChartGrowsWithTheIslandsThatAreFound) {
    RunningGame game(PlayedIsland{.hour = 9, .flags = {Player::FLAG_WORLD_MAP_OK}});
    const WorldMap& world = *game.State().worldMap_;
    for (Island& island : game.State().islandList_) island.hide_ = island.homeIsland_ == YES ? NO : YES;
    Screen().ChangeState(GameForm::STATE_MAP);
    const int smallArea = world.viewW_ * world.viewH_;

    for (Island& island : game.State().islandList_) island.hide_ = island.hideSea_ = NO;
    // Entering the chart again lets its limits follow the islands that have just been uncovered.
    Screen().ChangeState(GameForm::STATE_MAP);
    EXPECT_GT(world.viewW_ * world.viewH_, smallArea);
    const auto [x, y] = WorldMap::GetCellCenter(world.homeIslandChip_->GetAX(), world.homeIslandChip_->GetAY());
    Screen().SetCursor(x, y);
    Screen().cursorHideWait_ = 40;
    game.StepIsland(3);
    game.SavePicture("chart");
}

}  // namespace
}  // namespace sorel::game

/*
 * Plays whole expeditions in a running game, from the area's window through the events on the way
 * to the report, and checks what they change: food, money, medals, caskets, areas and the saved
 * record. A typical test lays out a short course, calls SetOut, steps until the run reaches the
 * moment of interest and then looks at the run or the player. A suspended run stays in the
 * player's searchCourse_ and is taken up by the next SetOut, while a finished one is gone from
 * there. The last two tests work on the record's bytes without walking.
 */
#include <gtest/gtest.h>

#include <set>

#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "game/battle/BattleForm.h"
#include "game/battle/exploration/Expedition.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/ResBody.h"
#include "game/ids/Sounds.h"
#include "game/island/map/Map.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/SavedBlock.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/exploration/SearchReport.h"
#include "host/input/Input.h"

namespace sorel::game {
namespace {

constexpr int MEAL = 4;  // the walker and three small monsters

int GetFood(RunningGame& game) { return game.GetPlayer().GetResearchPoint(Player::FOOD); }

// Suits only a run that gets to its end: a suspended one stays in searchCourse_ and would never
// meet the condition.
void FinishRun(RunningGame& game) {
    ConfirmUntil(game, [&] { return !game.GetPlayer().searchCourse_ && game.IsOnIsland(); });
}

void OpenAreaWindow(RunningGame& game, int area) {
    FormManager::GetInstance().Push(MakeAreaWindow(area));
    game.Step(5);
}

void PressAll(RunningGame& game, std::initializer_list<Keys> keys) {
    for (const Keys key : keys) {
        game.Press(key);
        // The frames in between let a window opened by one key be ready for the next.
        game.Step(4);
    }
}

TEST(Exploration, ThePartyWalksOutClearsTheAreaAndComesHome) {
    RunningGame game(WithExplorers(15));
    Player& player = game.GetPlayer();
    const Area& beach = game.State().areaList_[DRIFTWOOD_BEACH];
    ASSERT_EQ(beach.searchEnd_, NO);
    const int food = GetFood(game);
    const int residents = game.State().humans_[HUMAN_RESIDENT].Size();

    SetOut(game);
    EXPECT_EQ(GetFood(game), food - beach.GetDepartureCost());
    FinishRun(game);
    EXPECT_EQ(beach.searchEnd_, YES);
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);
    EXPECT_EQ(game.State().humans_[HUMAN_RESIDENT].Size(), residents + 1);
    SetOut(game);
}

TEST(Exploration, ANightAtTheCampHealsTheHurtAndNotTheFallen) {
    RunningGame game(WithExplorers(5));
    FindTool(Survival::TYPE_SLEEP);
    LayOutBeach({MEET_CAMP}, 100);
    SetOut(game);
    // The list holds references to the monsters themselves, so the changes below reach the party
    // that is walking.
    const Vector<Ref<Enemy>> party = game.GetPlayer().GetForce();
    party[0]->battleHP_ = 0;
    party[1]->battleHP_ = 1;
    game.StepUntil([&] { return IsShowing(game, SubForm::TYPE_SEARCH_END); });
    EXPECT_TRUE(party[0]->IsDead());
    EXPECT_GT(party[1]->battleHP_, 1);
    EXPECT_EQ(party[1]->battleMP_, party[1]->GetParam(Enemy::PARAM_MP_MAX));
}

TEST(Exploration, SavedInMidDigHeGoesOnDiggingAndTheReportPays) {
    RunningGame game(WithExplorers(5));
    // Asks the player afresh each time, because Continue puts a run read from the save in place of
    // the one that was walking.
    const auto run = [&] { return game.GetPlayer().searchCourse_; };
    FindTool(Survival::TYPE_DIG);
    LayOutBeach({MEET_BURIED}, 100).getCasket_ = {{100, Course::GET_EVENT_TYPE_MONEY, 777}};
    SetOut(game);
    game.StepUntil([&] { return run()->GetPlayerSeb() == RESBODY_SEB_SHOVEL_RIGHT && run()->playerFrame_ == 20; });
    game.State().SaveGame(true);
    game.Continue(0, true);
    ASSERT_TRUE(run());
    EXPECT_EQ(run()->GetPlayerSeb(), RESBODY_SEB_SHOVEL_RIGHT);
    EXPECT_NEAR(run()->playerFrame_, 21, 1);

    // The gain carries the island over its first two fifths.
    Player& player = game.GetPlayer();
    Island& island = *player.GetHomeIsland();
    Vector<int> deeds;
    deeds.Add(SearchCourse::ACHIEVE_FIRST_CLEAR);
    deeds.Add(SearchCourse::ACHIEVE_CASKET);
    const int gain = island.GetAchievePoint(deeds);
    // Makes the gain worth at least two fifths of the maximum, whatever its size: a gain of 41
    // gives 20 * 5 = 100, and 41 is past 40. Each fifth passed brings one of the two medals
    // expected below.
    island.achieveMax_ = gain / 2 * 5;
    const int64_t money = player.GetMoney();
    const int medals = player.GetGoldPoint();
    game.StepUntil([&] { return IsShowing(game, SubForm::TYPE_SEARCH_END); });
    const Survival& shovel = *player.GetSurvival(Survival::TYPE_DIG);
    EXPECT_EQ(shovel.life_, shovel.GetLifeMax() - 1);
    game.Step(400);
    EXPECT_EQ(island.achieveNow_, gain);
    // The points have been counted up by now, but the prize is not paid until the report is
    // closed.
    EXPECT_EQ(player.GetMoney(), money);
    game.Press(Keys::Select);
    EXPECT_EQ(player.GetMoney(), money + 777);
    EXPECT_EQ(player.GetGoldPoint(), medals + 2);
}

TEST(Exploration, AHeldButtonHurriesTheReportAsTheSelectKeyDoes) {
    RunningGame game(WithExplorers(5));
    SetOut(game);
    // Puts up a report for a run that is still under way, which spares the walk to its end. The
    // touch stays down while the frames pass, and the limit of 120 tells the hurried pace from the
    // usual one.
    const Ref<SubForm> report = SubForm::CreateSearchEnd(game.GetPlayer().searchCourse_);
    FormManager::GetInstance().Push(report);
    game.Step(3);
    const GameView& view = GameView::GetInstance();
    host::Input::GetInstance().TouchDown(0, view.GetX() + 50, view.GetY() + 50);
    game.StepUntil([&] { return report->processStep_ == SearchReport::STEP_END; }, 120);  // else it takes twice as long
    host::Input::GetInstance().TouchUp(0);
    game.Step(20);
    EXPECT_EQ(game.Top(), report) << "Letting go closes nothing.";
}

TEST(Exploration, HeEatsAfter300StepsStopsWithoutFoodAndGoesOnLater) {
    RunningGame game(WithExplorers(5));
    Player& player = game.GetPlayer();
    LayOutBeach({MEET_RED_CASKET}, 700);
    FindTool(Survival::TYPE_EAT);
    player.GetSurvival(Survival::TYPE_EAT)->break_ = YES;
    SearchCourse& run = SetOut(game);
    // Set after the departure has been paid for, so there is enough for one meal and none for a
    // second.
    player.researchPoint_[Player::FOOD] = MEAL;
    ConfirmUntil(game, [&] { return !run.script_.IsEmpty(); });
    // He starts at -40 and moves 1.625 a step, so 301 steps bring him to 449.125. The step is a
    // sum of powers of two, which keeps the floats exact and allows a comparison without
    // tolerance.
    EXPECT_EQ(run.playerPosX_, -40 + 301 * 1.625F);
    EXPECT_EQ(GetFood(game), MEAL);
    ConfirmUntil(game, [&] { return run.script_.IsEmpty(); });
    EXPECT_EQ(GetFood(game), 0);
    EXPECT_EQ(run.playerHungry_, 90);

    ConfirmUntil(game, [&] { return !run.IsActive() && game.IsOnIsland(); });
    // The meal lets him go on for 91 steps more, to 597, where he gives up. The next start takes
    // up the same run 20 short of that place, at 577.
    const float stop = -40 + (301 + 91) * 1.625F;
    EXPECT_EQ(run.playerPosX_, stop);
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);

    player.researchPoint_[Player::FOOD] = 30;
    EXPECT_EQ(&SetOut(game), &run);
    EXPECT_EQ(run.playerPosX_, stop - 20);
    FinishRun(game);
    EXPECT_EQ(game.State().areaList_[DRIFTWOOD_BEACH].perfect_, NO);
}

// The detour is broken off when he is already past the rock, yet the event must not count as done.
// It therefore stays in the list, and the next start puts him 20 before the rock again.
TEST(Exploration, CalledBackOnTheWayRoundARockThePartyTurnsAtOnceAndMeetsItAgain) {
    RunningGame game(WithExplorers(5));
    LayOutBeach({MEET_ROCK}, 300);
    SearchCourse& run = SetOut(game);
    ConfirmUntil(game, [&] { return run.script_.HeadCode() == SearchCourse::SCR_DETOUR; });
    game.StepIsland(80);  // of 98, so that he is beyond it
    run.AddCommandSuspend();
    game.StepUntil([&] { return !run.IsActive(); }, 60);
    ASSERT_EQ(run.event_.Size(), 1);
    SetOut(game);
    EXPECT_EQ(run.playerPosX_, run.GetMainObject()[SearchEvent::OBJ_X] - 20);
    FinishRun(game);
}

TEST(Exploration, ASuspendedRunKeepsItsCasketsUntilAnotherCourseIsChosen) {
    RunningGame game(WithExplorers(5));
    Player& player = game.GetPlayer();
    LayOutBeach({MEET_RED_CASKET, MEET_PROVISIONS, MEET_PROVISIONS}, 300).getCasket_ = {
        {100, Course::GET_EVENT_TYPE_MONEY, 5}};
    const SearchCourse& run = SetOut(game);
    // Two of three events left means that the casket has been taken and the run still has some way
    // to go.
    game.StepUntil([&] { return run.event_.Size() == 2; });
    OpenAreaWindow(game, DRIFTWOOD_BEACH);
    PressAll(game, {Keys::Select, Keys::Left, Keys::Select});
    game.StepUntil([&] { return !run.IsActive(); }, 60);
    ASSERT_EQ(player.reserveCasket_.Size(), 1);

    // Whoever only looks at the ways to begin anew has not begun.
    game.State().areaList_[DRIFTWOOD_BEACH].course_ = {DRIFTWOOD_BEACH, BRAMBLE_FIELD};
    OpenAreaWindow(game, DRIFTWOOD_BEACH);
    PressAll(game, {Keys::Select, Keys::Right, Keys::Select, Keys::Select});
    ASSERT_TRUE(IsShowing(game, SubForm::TYPE_DIALOG)) << "the caskets would be lost";
    PressAll(game, {Keys::Select, Keys::Soft2});
    ASSERT_TRUE(game.IsOnIsland());
    EXPECT_EQ(player.searchCourse_.Get(), &run);
    EXPECT_EQ(player.reserveCasket_.Size(), 1);

    Area& wood = game.State().areaList_[WHISPER_WOOD];
    wood.hide_ = game.State().courseList_[wood.course_[1]].hide_ = NO;
    player.UpdataMapInfo();
    const int food = GetFood(game);
    OpenAreaWindow(game, WHISPER_WOOD);
    // The window is opened once, so after the refusal it must take the same keys again. Refusing,
    // which is the marked answer, keeps the caskets and costs no food; agreeing, after a step to
    // the left, loses the caskets and pays for the departure.
    for (const bool agrees : {false, true}) {
        PressAll(game, {Keys::Select, Keys::Down, Keys::Select});
        ConfirmUntil(game, [&] { return IsShowing(game, SubForm::TYPE_DIALOG); });
        game.Step(4);
        if (agrees) game.Press(Keys::Left);
        PressAll(game, {Keys::Select});
        EXPECT_EQ(player.reserveCasket_.IsEmpty(), agrees);
        EXPECT_EQ(GetFood(game), food - (agrees ? wood.GetDepartureCost() : 0));
    }
    // Asked through the player, because the run held above has been replaced by the new one.
    EXPECT_EQ(player.searchCourse_->course_->id_, wood.course_[1]);
}

TEST(Exploration, WhatWasWonAtSeaIsKeptForTheNextReport) {
    RunningGame game(WithExplorers(15));
    // This casket comes from no earlier run, so setting out anew must not throw it away.
    game.GetPlayer().AddReserveCasket(Player::CASKET_TYPE_BAG, {Course::GET_EVENT_TYPE_ITEM, 0});
    SetOut(game);
    EXPECT_EQ(game.GetPlayer().reserveCasket_.Size(), 1);
}

TEST(Exploration, AClickOnThePartysStripDoesNotMeanThePlotBehindIt) {
    RunningGame game(WithExplorers(15));
    SetOut(game);
    const GameForm& island = *game.State().frmGame_;
    // A copy, so that it keeps the place from before the taps. Two taps are made in case the first
    // one only moves the cursor and the second opens something.
    const GameForm::XY cursor = island.GetCursor();
    const int bottom = GameView::GetInstance().GetGameHeight();
    for (int i = 0; i < 2; i++) {
        game.Tap(60, bottom - 20);
        game.Step(12);
    }
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_EQ(island.GetCursor(), cursor);
}

TEST(Exploration, ADashingMonsterCatchesHimAndIsFought) {
    RunningGame game(WithExplorers(15));
    Player& player = game.GetPlayer();
    player.autoBattleMode_ = YES;
    LayOutBeach({MEET_PROVISIONS, MEET_PROVISIONS}, 400).surpriseEnemy_ = 1;
    SearchCourse& run = SetOut(game);
    // Cuts the wait for the monster to one, so the chase begins before the first provisions are
    // met. After the battle he must stand where he was caught, and the event count falling to 1
    // shows that he walks on.
    run.dashEnemyWait_ = 1;
    game.StepUntil([&] { return run.script_.HeadCode() == SearchCourse::SCR_DASH_BATTLE; }, 60);
    const float caught = run.playerPosX_;
    game.StepUntil([&] { return player.frmBattle_ != nullptr; }, 60);
    EXPECT_TRUE(run.dashEnemy_.IsEmpty());
    ConfirmUntil(game, [&] { return !player.frmBattle_; });
    EXPECT_NEAR(run.playerPosX_, caught, 2);
    game.StepUntil([&] { return run.event_.Size() == 1; });
}

TEST(Exploration, TheIslandsTuneGoesOnOverABattleInTheBackground) {
    RunningGame game(WithExplorers(15));
    Player& player = game.GetPlayer();
    player.autoBattleMode_ = YES;
    LayOutBeach({MEET_FOE}, 100);
    SetOut(game);
    game.StepUntil([&] { return player.frmBattle_ != nullptr; });
    std::set<int> tunes;
    // The condition is asked before each frame, so it also serves to note the tune throughout the
    // battle. Comparing whole sets rules out a second tune even for a single frame.
    ConfirmUntil(game, [&] {
        tunes.insert(game.State().oldBgmId_);
        return !player.frmBattle_;
    });
    EXPECT_EQ(tunes, std::set<int>{RESSND_BGM_MAIN});
}

TEST(Exploration, AfterAFlightTheSameFoeWaitsAgain) {
    RunningGame game(WithExplorers(5));
    Player& player = game.GetPlayer();
    player.autoBattleMode_ = NO;
    LayOutBeach({MEET_FOE, MEET_PROVISIONS}, 200);
    const SearchCourse& run = SetOut(game);
    const auto isAsked = [&] {
        return game.Top() == game.State().frmBattle_ && !game.State().frmBattle_->command_.IsEmpty();
    };
    ConfirmUntil(game, isAsked);
    // Drops what the battle still had to play and forces the flight, so the outcome does not hang
    // on chance.
    game.State().frmBattle_->script_.Clear();
    game.State().frmBattle_->ChangeState(BattleForm::STATE_ESCAPE);
    ConfirmUntil(game, [&] { return game.TopScreen() != nullptr; });  // the last words
    ConfirmUntil(game, [&] { return game.IsOnIsland() && game.State().frmGame_->fadeType_ == GameForm::FADE_NONE; });
    EXPECT_FALSE(run.IsActive());
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);

    EXPECT_EQ(&SetOut(game), &run);
    ConfirmUntil(game, isAsked);
    // Both events are still there: the foe he fled from was not struck off the list.
    EXPECT_EQ(run.event_.Size(), 2);
}

TEST(Exploration, MedalsMakeUpForMissingFood) {
    RunningGame game(WithExplorers(5));
    Player& player = game.GetPlayer();
    player.researchPoint_[Player::FOOD] = game.State().areaList_[DRIFTWOOD_BEACH].GetDepartureCost() - 3;
    const int medals = player.GetGoldPoint();
    OpenAreaWindow(game, DRIFTWOOD_BEACH);
    ConfirmUntil(game, [&] { return IsShowing(game, SubForm::TYPE_DIALOG); });
    game.Press(Keys::Left);  // from "No", which is marked
    ConfirmUntil(game, [&] { return player.state_ == Player::STATE_GOING; });
    // The food was 3 short and 3 is left after paying, so the two medals brought in 6, or 3 each.
    EXPECT_EQ(player.GetGoldPoint(), medals - 2);
    EXPECT_EQ(GetFood(game), 3);
}

// Whichever of a frame's two steps opens them.
TEST(Exploration, AtDoubleSpeedTheScriptWaitsForQuestionsAndBattles) {
    RunningGame game(WithExplorers(15));
    Player& player = game.GetPlayer();
    const Area& beach = game.State().areaList_[DRIFTWOOD_BEACH];
    FindTool(Survival::TYPE_GROW);
    LayOutBeach({MEET_GROWTH_SIGN}, 2000);
    SearchCourse& run = SetOut(game);
    game.State().save_->ints[SAVEI_GAME_SPEED] = 1;
    // Two waits that differ by one make the next command fall once on the first and once on the
    // second step of a frame, and neither may run it twice: the experience rises by 15 and the
    // food is paid once.
    for (const int wait : {3, 4}) {
        player.researchPoint_[Player::FOOD] = 30;
        const int exp = beach.exp_, cost = 4 * beach.lv_;
        run.AddCommandWait(wait);
        run.AddCommandCheckGrow();
        ConfirmUntil(game, [&] { return run.script_.IsEmpty(); });
        EXPECT_EQ(beach.exp_, exp + 15);
        EXPECT_EQ(GetFood(game), 30 - cost);
    }
    player.autoBattleMode_ = NO;
    for (const int wait : {3, 4}) {
        run.AddCommandWait(wait);
        run.AddCommandBattle(0, SearchCourse::NO_TIME_ZONE);
        game.StepUntil([&] { return !game.IsOnIsland(); });
        // The battle's command stays at the head of the script while the battle is on, which holds
        // back whatever follows it.
        EXPECT_EQ(run.script_.HeadCode(), SearchCourse::SCR_BATTLE);
        ConfirmUntil(game, [&] { return game.IsOnIsland() && run.script_.IsEmpty(); });
        EXPECT_TRUE(run.IsActive());
    }
}

TEST(Exploration, TheAutomaticSaveWaitsForTheReport) {
    RunningGame game(WithExplorers(5));
    LayOutBeach({MEET_RED_CASKET}, 60).getCasket_ = {{100, Course::GET_EVENT_TYPE_MONEY, 777}};
    const SearchCourse& run = SetOut(game);
    const int64_t money = game.GetPlayer().GetMoney();
    game.StepUntil([&] { return run.script_.HeadCode() == SearchCourse::SCR_EVENT_ALL_CLEAR; });
    game.StepUntil([&] {
        // Asked for again in every frame up to the report, so a save is due at the worst moment,
        // when the course is done but the prize not yet paid. The record loaded below must contain
        // the 777.
        if (game.IsOnIsland()) game.State().frmGame_->autoSave_ = true;
        return !game.IsOnIsland();
    });
    game.PassWindows();
    game.Step(3);
    game.Continue(0, true);
    EXPECT_EQ(game.GetPlayer().GetMoney(), money + 777);
}

TEST(Exploration, AnAreaOpensRingByRing) {
    RunningGame game(PlayedIsland{});
    Area& field = game.State().areaList_[BRAMBLE_FIELD];
    Map& map = *game.GetPlayer().GetHomeMap();
    FormManager::GetInstance().Push(SubForm::CreateFindArea(&field));
    game.StepUntil([&] { return game.IsOnIsland(); }, 300);
    ASSERT_EQ(field.hide_, NO);

    const Ref<MapChip> parent = map.GetAreaParent(&field, true);
    // Fetched before the area is broken open, because afterwards no cell belongs to an area and
    // they could not be found through it.
    const Map::Chips cells = map.GetAreChips(parent);
    int lastRing = 0;
    for (const Ref<MapChip>& cell : cells) {
        lastRing =
            std::max(lastRing, std::abs(cell->GetAX() - parent->GetAX()) + std::abs(cell->GetAY() - parent->GetAY()));
    }
    FormManager::GetInstance().Push(SubForm::CreateBreakArea(&field));
    game.StepUntil([&] { return parent->hide_ == YES; }, 100);
    // Each ring takes three frames, with 13 more in all for the end. If the farthest cell is 2
    // away, the area is still closed after 18 frames and open after 19.
    game.Step(3 * lastRing + 12);
    EXPECT_EQ(field.searchEnd_, NO);
    game.Step();
    EXPECT_EQ(field.searchEnd_, YES);
    for (const Ref<MapChip>& cell : cells) EXPECT_TRUE(cell->hide_ == NO && !cell->GetArea());
}

TEST(Exploration, TheOldLayoutHasFixedPointPlacesAndNoPresenceBytes) {
    RunningGame game(PlayedIsland{});
    game.State().save_->ints[SAVEI_RESTORE_OLD_LOAD] = 1;
    ByteArrayOutputStream out;
    const auto write = [&](std::initializer_list<int> values) {
        for (const int value : values) StreamUtil::WriteInt(out, value);
    };
    write({OLD_JETTY});
    StreamUtil::WriteByte(out, 0);
    write({1, MEET_ROCK, 1, SearchEvent::OBJ_END, SearchEvent::SHOW_OBJ_ROCK, 158, 0, 0, 0, 0, 0, 1, 0, 0});
    // The place is a whole number with four decimal places: 1216250 stands for 121.625.
    write({1216250, 0, 200, SearchCourse::STEP_RUN, 20, 41, -1});
    write({1, 2, SearchCourse::SCR_WAIT, 9, 0, RESBODY_SEB_WALK_RIGHT, 0, -1, 0, 0, 500, 0});
    for (const int flag : {1, 1}) StreamUtil::WriteByte(out, flag);
    write({0});
    for (const int flag : {1, 0}) StreamUtil::WriteByte(out, flag);
    const Bytes record = out.ToByteArray();
    SavedBlock in(record);
    const Ref<SearchCourse> run = SearchCourse::Load(in);
    // Nothing may be left over, since a field read in the wrong width would shift all those behind
    // it.
    EXPECT_EQ(in.Available(), 0);
    EXPECT_EQ(run->playerPosX_, 121.625F);
    EXPECT_EQ(run->GetMainObject()[SearchEvent::OBJ_X], 158);
    EXPECT_EQ(run->script_.HeadCode(), SearchCourse::SCR_WAIT);
    EXPECT_EQ(run->dashEnemyWait_, 500);
}

TEST(Exploration, ARecordThatNamesWhatIsNotThereFailsToLoad) {
    RunningGame game(PlayedIsland{});
    constexpr int NONE = 9999;
    // Starts a run, lets the caller spoil it, and sends it through Save and Load. A
    // FormatException counts as a refusal; anything else thrown would fail the test.
    const auto loads = [&](const std::function<void(SearchCourse&)>& damage) {
        SearchCourse run(game.State().courseList_.Share(DRIFTWOOD_BEACH));
        run.StartSearch();
        damage(run);
        ByteArrayOutputStream out;
        run.Save(out);
        const Bytes record = out.ToByteArray();
        SavedBlock in(record);
        try {
            return SearchCourse::Load(in) != nullptr;
        } catch (const FormatException&) {
            return false;
        }
    };
    // The same effect on a whole run must load, otherwise the refusals below would prove nothing.
    EXPECT_TRUE(loads([](SearchCourse& run) { run.AddEffectPopEventObj(2, 0); }));
    // The effect points at event 2, and taking one event away leaves that index without an event.
    EXPECT_FALSE(loads([](SearchCourse& run) { run.AddEffectPopEventObj(2, 0), run.event_.RemoveElementAt(0); }));
    EXPECT_FALSE(loads([](SearchCourse& run) { run.event_[1].objects[0][SearchEvent::OBJ_INDEX] = NONE; }));
    EXPECT_FALSE(loads([](SearchCourse& run) { run.event_[2].objects[0][SearchEvent::OBJ_INDEX] = NONE; }));
    EXPECT_FALSE(loads([](SearchCourse& run) { run.AddEffect(NONE, 0, 0); }));
    EXPECT_FALSE(loads([](SearchCourse& run) { run.AddEffectApperEnemy(NONE, 0, 0); }));
    EXPECT_FALSE(loads([](SearchCourse& run) { run.AddEffectOpenCasket(0, 0, Course::GET_EVENT_TYPE_ENEMY, NONE); }));
    EXPECT_FALSE(loads([](SearchCourse& run) { run.AddEffectOpenCasket(0, 0, Course::GET_EVENT_TYPE_POINT, 0); }));
}

}  // namespace
}  // namespace sorel::game

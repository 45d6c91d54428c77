/*
 * Runs scripted events of the game and checks their conditions, their moves, the windows they open
 * and the queue that carries them through saving and loading. Most event tests write their own
 * script into a spare row of the event list with Write, then either run it directly with a
 * DelayEvent as the cursor or queue it and step the game. The rows belong to the one AppData
 * instance, so a RunningGame has to exist before a script is written. The last tests turn to
 * popups and play medals, which must survive a clock that is set back.
 */
#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "codec/ByteArrayOutputStream.h"
#include "game/MyConfig.h"
#include "game/RunningGame.h"
#include "game/ids/Events.h"
#include "game/state/SavedBlock.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/Research.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/events/DelayEvent.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

using E = FixEvent;
constexpr int SPARE = 176, OTHER_SPARE = 190;  // rows that the story leaves empty

// Clears the run count and the once-only limit as well, so that an earlier use of the row can't
// keep the new script from running.
FixEvent& Write(const E::Script& moves, int id = SPARE) {
    FixEvent& event = AppData::GetInstance().eventList_[id];
    event.oneLimit_ = NO;
    event.exeNum_ = 0;
    event.moveScript_ = moves;
    return event;
}

// Runs one move; gives its window unopened.
Ref<SubForm> RunMove(const Array<int>& line) {
    Write({line});
    DelayEvent cursor(SPARE);
    return E::ExeEvent(cursor, true);
}

// Returns the message's index so that it can stand inside a script line. Each call overwrites
// message 0, so a table may hold only one kind; two kinds have to be run one after the other.
int MessageOfKind(int kind) {
    AppData::eventMsgs_[0] = fmt::format("0\n{}\nNews", kind);
    return 0;
}

// The 7, the 3 and the 5 stand as four-byte numbers with the high byte first, and 255, 255, 255,
// 157 is -99 in the same form. Saving the loaded cursor again must give the same bytes, which
// shows that loading loses none of the stored fields.
TEST(DelayEvent, KeepsItsPlaceInARecord) {
    DelayEvent cursor(7);
    cursor.exeLine_ = 3;
    cursor.delayFrame_ = 5;
    cursor.repParam_.reset();
    ByteArrayOutputStream os;
    cursor.Save(os);
    const Bytes record = os.ToByteArray();
    EXPECT_EQ(record,
              (Bytes{0, 0, 0, 7, 0, 0, 0, 3, 0, 0, 0, 0, 5, 255, 255, 255, 157, 0, 0, 0, 0, 255, 255, 255, 255}));

    SavedBlock in(record);
    DelayEvent read;
    read.Load(in);
    ByteArrayOutputStream again;
    read.Save(again);
    EXPECT_EQ(again.ToByteArray(), record);
}

// Conditions in one script must all hold: year 2 with month 8 fails although the year is right. An
// empty script is false, but an unknown condition such as 99 is true. OVER_UP is strict and OVER
// is not, so a money of exactly 1000 fails the first and passes the second.
TEST(Events, ConditionsAskTheGame) {
    RunningGame game(PlayedIsland{.year = 2, .month = 9, .hour = 17, .money = 1000, .wood = 12});
    game.State().areaList_[1].searchEnd_ = YES;
    const std::pair<E::Script, bool> cases[] = {
        {{}, false},
        {{{E::TERM_AREA_CLEAR, 1}}, true},
        {{{E::TERM_AREA_CLEAR, 2}}, false},
        {{{E::TERM_ARRIVE_ISLAND, 1}}, false},
        {{{E::TERM_FOCUS_CAMERA}}, true},
        {{{E::TERM_YEAR, 2}, {E::TERM_MONTH, 9}, {E::TERM_HOUR, 17}}, true},
        {{{E::TERM_YEAR, 2}, {E::TERM_MONTH, 8}}, false},
        {{{E::TERM_MONEY, 1000, E::COMPARA_OVER_UP}}, false},
        {{{E::TERM_MONEY, 1000, E::COMPARA_OVER}}, true},
        {{{E::TERM_POINT, Player::WOOD, 13, E::COMPARA_LESS}}, true},
        {{{E::TERM_RESIDENT_ENEMY, 1, E::COMPARA_EQUAL}}, true},
        {{{E::TERM_MOVE_EVENT, EV_FIRST_TALK}}, true},
        {{{E::TERM_MOVE_EVENT, EV_USE_ITEM}}, false},
        {{{E::TERM_HARD_MODE}}, false},
        {{{E::TERM_ENEMY_ALL_LV, 1, E::COMPARA_UNDER}}, true},
        {{{E::TERM_ENEMY_ALL_LV, 10, E::COMPARA_OVER}}, false},
        {{{99}}, true},
    };
    // The entry is taken by reference, so its distance from the start of the array is the number
    // of the failing case.
    for (const auto& entry : cases) EXPECT_EQ(E::Term(entry.first), entry.second) << "case " << &entry - cases;
}

TEST(Events, MovesChangeTheWorld) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    Player& player = game.GetPlayer();
    Island& island = apdat.islandList_[2];
    // The start values leave each move something to change. Item 1 starts at 97, so a gift of 5
    // adds only 2 and stops at 99.
    apdat.consList_[1].num_ = 97;
    apdat.courseList_[3].hide_ = island.hide_ = YES;
    apdat.researchList_[3].find_ = island.investOk_[1] = NO;
    // The value is read before and after the move and only the difference counts, so rows that
    // touch the same field, like the two for chip 40, don't disturb each other. The 501 for money
    // is 500 coins plus one new popup.
    struct Case {
        Array<int> line;
        std::function<int64_t()> value;
        int gain;
    };
    const Case cases[] = {
        {{E::EVENT_TYPE_COURSE_OPEN, 3}, [&] { return apdat.courseList_[3].hide_ == NO; }, 1},
        {{E::EVENT_TYPE_RESEARCH, 3}, [&] { return apdat.researchList_[3].IsFind(); }, 1},
        {{E::EVENT_TYPE_AREA_REMOVE, 5}, [&] { return apdat.areaList_[5].forceBreak_ == YES; }, 1},
        {{E::EVENT_TYPE_AREA_LV_UP, 1, 3}, [&] { return apdat.areaList_[1].lv_; }, 3},
        {{E::EVENT_TYPE_RELEASE_HIDE, 2}, [&] { return !island.IsHide(); }, 1},
        {{E::EVENT_TYPE_ISLAND_INVEST_OK, 2, 1}, [&] { return island.investOk_[1] == YES; }, 1},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_MOVE, 2}, [&] { return island.addGuestMove_; }, 1},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_SHIP_OK, 2}, [&] { return island.visitShipLv_; }, 1},
        {{E::EVENT_TYPE_SHOP_LV_UP_EQUIP}, [&] { return player.shoppingEquipLv_; }, 1},
        {{E::EVENT_TYPE_SHOP_LV_UP_ITEM}, [&] { return player.shoppingItemLv_; }, 1},
        {{E::EVENT_TYPE_SHOP_LV_UP_MAPCHIP}, [&] { return player.shoppingChipLv_; }, 1},
        {{E::EVENT_TYPE_GET_CHIP, 40, 0}, [&] { return apdat.chipModel_[40].num_; }, 1},
        {{E::EVENT_TYPE_GET_CHIP, 40, 3, -1}, [&] { return apdat.chipModel_[40].num_; }, 3},
        {{E::EVENT_TYPE_GET_ITEM, 1, 5}, [&] { return apdat.consList_[1].num_; }, 2},
        {{E::EVENT_TYPE_GET_EQUIP, 4}, [&] { return apdat.equipList_[4].num_; }, 1},
        {{E::EVENT_TYPE_GET_POINT, Player::WOOD, 6}, [&] { return player.GetResearchPoint(Player::WOOD); }, 6},
        {{E::EVENT_TYPE_GET_MONEY, 500}, [&] { return player.GetMoney() + apdat.popupBuff_.Size(); }, 501},
        {{E::EVENT_TYPE_EV_MSG, MessageOfKind(2)}, [] { return 0; }, 0},
    };
    for (const Case& c : cases) {
        const int64_t before = c.value();
        EXPECT_EQ(RunMove(c.line), nullptr) << c.line[0];
        EXPECT_EQ(c.value() - before, c.gain) << c.line[0];
    }
}

// Here the moves return a window that is never opened. Compared with the rows of the test above,
// the money and wood moves have one more number, and with it they leave the payment to the window.
TEST(Events, MovesGiveTheirWindows) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    using S = SubForm;
    struct Case {
        Array<int> line;
        int type, mode;
    };
    const Case cases[] = {
        {{E::EVENT_TYPE_TALK, 0}, S::TYPE_TALK, 0},
        {{E::EVENT_TYPE_NEWS, 0}, S::TYPE_NEWS, 0},
        {{E::EVENT_TYPE_AREA_OPEN, 4}, S::TYPE_FIND_AREA, 0},
        {{E::EVENT_TYPE_RELEASE_SEA_HIDE, 2}, S::TYPE_FIND_ISLAND, 0},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_GUEST, 1, 0}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_FIND_GUEST},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_ROAD_OK, 1}, S::TYPE_OPEN_ROAD, S::OPEN_ROAD_TYPE_CAR},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_CAR_LV_UP, 1, 0}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_VEHICLE_LVUP},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_RAILROAL_OK, 1}, S::TYPE_OPEN_ROAD, S::OPEN_ROAD_TYPE_TRAIN},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_TRAIN_LV_UP, 1, 0}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_VEHICLE_LVUP},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_SKY_OK, 1, 0}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_OPEN_SKY_ROAD},
        {{E::EVENT_TYPE_ISLAND_INVEST_ADD_SKY_LV_UP, 1, 0}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_VEHICLE_LVUP},
        {{E::EVENT_TYPE_RESCUE_EVENT, 0, 1}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_RESUCUE},
        {{E::EVENT_TYPE_GET_POINT, Player::WOOD, 3, 0}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_GET_EVENT},
        {{E::EVENT_TYPE_GET_MONEY, 500, 0}, S::TYPE_GAME_EVENT, S::GAME_EVENT_MODE_GET_MONEY},
    };
    for (const Case& c : cases) {
        const Ref<SubForm> window = RunMove(c.line);
        // This has to stop the test, since the next line reads through the pointer.
        ASSERT_NE(window, nullptr) << c.line[0];
        EXPECT_EQ(std::pair(window->type_, window->mode_), std::pair(c.type, c.mode)) << c.line[0];
    }
    // The guest is marked as found by the move itself, without its window having been shown.
    EXPECT_EQ(apdat.islandList_[1].GetGuest()[0]->find_, YES);
    EXPECT_EQ(game.GetPlayer().GetMoney(), 50) << "It is the window that pays.";
    EXPECT_EQ(game.GetPlayer().GetResearchPoint(Player::WOOD), 30);
    EXPECT_EQ(RunMove({E::EVENT_TYPE_EV_MSG, MessageOfKind(1)})->type_, S::TYPE_EVENT);
    EXPECT_EQ(RunMove({E::EVENT_TYPE_EV_MSG, MessageOfKind(4)})->mode_, S::GAME_EVENT_MODE_OPEN_RAIL_ROAD);
}

// Run at once, the event ends at its wait: ten frames later the island is still on top and the
// talk hasn't come. Run through a cursor, the wait only holds it back, and the talk comes in a
// later call.
TEST(Events, AWaitHoldsAQueuedEventAndEndsOneThatRunsAtOnce) {
    RunningGame game(PlayedIsland{});
    FixEvent& event = Write({{E::EVENT_TYPE_DELAY, 3}, {E::EVENT_TYPE_TALK, 0}});
    EXPECT_TRUE(event.ExeEvent());
    game.Step(10);
    EXPECT_TRUE(game.IsOnIsland());

    DelayEvent cursor(SPARE);
    for (int call = 0; call < 3; call++) EXPECT_EQ(E::ExeEvent(cursor, true), nullptr);
    // A call with false gives no window and doesn't use up the talk, because the next call with
    // true still returns it.
    EXPECT_EQ(E::ExeEvent(cursor, false), nullptr);
    EXPECT_NE(E::ExeEvent(cursor, true), nullptr);
    // The cursor is asked once more after its last window, and after that call it must count as
    // ended.
    EXPECT_EQ(E::ExeEvent(cursor, true), nullptr);
    EXPECT_TRUE(cursor.IsEnd());
}

// The first page of each talk that the island shows in so many frames.
std::vector<std::string> HearTalks(RunningGame& game, int frames, size_t mostTalks = 99) {
    std::vector<std::string> heard;
    // Stops right after the window of the last wanted talk is closed, which leaves the game
    // between two windows. A frame without a window counts as well, so the loop ends even if no
    // talk comes.
    for (; frames > 0 && heard.size() < mostTalks; frames--) {
        game.Step();
        const Ref<SubForm> window = game.TopScreen();
        if (!window) continue;
        if (window->type_ == SubForm::TYPE_TALK) heard.push_back(window->textAry_[0]);
        // Windows of other kinds are closed too, or they would block the talks behind them.
        window->Pop();
    }
    return heard;
}

std::string FirstPage(int talk) { return SubForm::MakeTalkForm(talk, DelayEvent::NO_SPEAKER, 0)->textAry_[0]; }

// The first start hears one talk of the first event, saves and ends. The second must go on with
// talk 1, pay the 5 coins once (50 + 5 = 55), and only then reach the other event's talk 2.
TEST(Events, QueuedEventsComeInTheirOrderAndGoOnAfterAQuitBetweenTwoWindows) {
    const auto write = [] {
        Write({{E::EVENT_TYPE_TALK, 0}, {E::EVENT_TYPE_TALK, 1}, {E::EVENT_TYPE_GET_MONEY, 5}});
        Write({{E::EVENT_TYPE_TALK, 2}}, OTHER_SPARE);
    };
    RunOneStart([&] {
        RunningGame game(PlayedIsland{});
        write();
        game.State().StartEvent(SPARE);
        game.State().StartEvent(OTHER_SPARE);
        EXPECT_EQ(HearTalks(game, 20, 1), std::vector{FirstPage(0)});
        game.State().SaveGame(false);
    });
    RunOneStart([&] {
        RunningGame game;
        // The scripts must be in their rows before the game continues, because the restored queue
        // goes on with the moves it finds there.
        write();
        game.Continue();
        EXPECT_EQ(HearTalks(game, 20), (std::vector{FirstPage(1), FirstPage(2)}));
        EXPECT_EQ(game.GetPlayer().GetMoney(), 55);
        EXPECT_TRUE(game.GetPlayer().delayEventStock_.IsEmpty());
    });
}

// The talk is found through the script of the event, whose talk line has the number of the talk in
// second place. Continuing a save mustn't repeat it, but a new game on the same program must show
// it again.
TEST(Events, TheFirstTalkComesOnceInAGame) {
    RunningGame game(PlayedIsland{.story = true});
    AppData& apdat = game.State();
    const std::string first =
        FirstPage((*AppData::SearchScript(apdat.eventList_[EV_FIRST_TALK].moveScript_, E::EVENT_TYPE_TALK))[1]);
    EXPECT_EQ(std::ranges::count(HearTalks(game, 200), first), 1);
    apdat.SaveGame(false);
    game.Continue();
    EXPECT_EQ(std::ranges::count(HearTalks(game, 100), first), 0);
    game.Play({.story = true});
    EXPECT_EQ(std::ranges::count(HearTalks(game, 100), first), 1);
}

// As long as the event hasn't run, a hidden area is simply not open yet and nothing is queued.
// With a run count of 1 and the area still hidden, loading puts one event in the queue, and asking
// again must not add a second.
TEST(Events, AnAreaThatAnEventLeftHiddenIsOpenedAgainButNotTwice) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    apdat.areaList_[4].hide_ = YES;
    FixEvent& event = Write({{E::EVENT_TYPE_AREA_OPEN, 4}});
    EXPECT_FALSE(apdat.OpenAreaEvent());
    event.exeNum_ = 1;
    apdat.SaveGame(false);
    apdat.LoadGame(0, false);
    EXPECT_EQ(game.GetPlayer().delayEventStock_.Size(), 1);
    EXPECT_FALSE(apdat.OpenAreaEvent());
}

// The second "one" is dropped because the same text is already waiting. The clock goes back an
// hour after 15 steps, yet 65 steps later one popup has gone: it must not wait for the clock to
// catch up.
TEST(Events, APopupWaitsOnlyOnceAndLeavesByItselfAlsoWhenTheClockIsSetBack) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    for (const char* text : {"one", "two", "one"}) apdat.AddPopup(text);
    EXPECT_EQ(apdat.popupBuff_.Size(), 2);
    game.StepIsland(15);
    host::Clock::Shift(-3600000);
    game.StepIsland(65);
    EXPECT_EQ(apdat.popupBuff_.Size(), 1);
}

// The first call comes before the clock is set back, so the count has an old time to compare with.
// After that 419 seconds give nothing and the 420th gives a medal.
TEST(Events, PlayEarnsAMedalEverySevenMinutesAlsoWhenTheClockIsSetBack) {
    RunningGame game;
    AppData& apdat = game.State();
    // A reference into the system record, so the record must not be reloaded while the test uses
    // it.
    int& medals = apdat.sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD];
    medals = MyConfig::PLAY_BONUS_MAX - 2;
    const auto play = [&](int seconds) {
        for (; seconds > 0; seconds--) {
            host::Clock::Sleep(1000);
            apdat.PlayBonusCount();
        }
    };
    apdat.PlayBonusCount();
    host::Clock::Shift(-3600000);
    play(7 * 60 - 1);
    EXPECT_EQ(medals, MyConfig::PLAY_BONUS_MAX - 2);
    // The first second completes one medal and the other 419 almost complete the next, so the
    // count rises by one only.
    play(1 + 7 * 60 - 1);
    EXPECT_EQ(medals, MyConfig::PLAY_BONUS_MAX - 1);
    play(1);
    EXPECT_EQ(medals, MyConfig::PLAY_BONUS_MAX);
    // At the maximum, seven more minutes add nothing.
    play(7 * 60);
    EXPECT_EQ(medals, MyConfig::PLAY_BONUS_MAX);
}

}  // namespace
}  // namespace sorel::game

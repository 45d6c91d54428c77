/*
 * Tests the battles from the first telop to the return to the island. Most use an Arena, which
 * steps only the battle; those about windows, keys or the way home use a RunningGame, or step the
 * Arena as one. To reach a rare moment quickly, tests write states, hit points or ailments
 * straight into the fighters and then run to a named state. Results are read from the battle, the
 * player and the telops heard.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "Swallowed.h"
#include "codec/ByteArrayOutputStream.h"
#include "game/KeepPressing.h"
#include "game/battle/Arena.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/ids/Events.h"
#include "game/state/SavedBlock.h"
#include "game/state/data/Area.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "host/input/Input.h"

namespace sorel::game {
namespace {

using Lines = std::vector<std::string>;
const Encounter THREE{.foes = {SOCKLING, WELLYHOP, SOCKLING}, .level = 9};

// The saved form serves as a picture of the battle's state, so two battles can be compared byte by
// byte.
Bytes Record(const BattleForm& battle) {
    ByteArrayOutputStream os;
    battle.Save(os);
    return os.ToByteArray();
}

// In the running game, with every window confirmed.
void PlayOut(RunningGame& game, const std::function<bool()>& over) {
    // Being over isn't enough, as windows may still follow: the island must be back on top.
    // KeepPressing is called only in steps where that isn't so yet.
    game.StepUntil([&] { return (over() && game.IsOnIsland()) || KeepPressing(game); }, 6000);
}

TEST(Battle, AnEncounterFightsItselfToTheEndWhileTheIslandLives) {
    RunningGame game(WithParty({}, 10));
    const Ref<BattleForm> battle = Meet({.level = 3});
    const int hour = game.State().save_->ints[SAVEI_SEC];
    // Read before the fight, to have the foe's worth independently of the total that the battle
    // adds up.
    const int worth = battle->Enemies()[0]->GetExp();
    PlayOut(game, [&] { return !game.GetPlayer().frmBattle_; });

    EXPECT_EQ(battle->endState_, BattleForm::END_STATE_WIN);
    EXPECT_EQ(battle->totalExp_, worth);
    EXPECT_TRUE(game.State().enemyList_[SOCKLING].IsDown());
    EXPECT_GT(game.State().save_->ints[SAVEI_SEC], hour);
}

TEST(Battle, TheSameSeedGivesTheSameBattle) {
    Arena arena(WithParty({WELLYHOP, SOCKLING}, 10));
    const auto fight = [&](int seed) {
        Encounter encounter = THREE;
        encounter.seed = seed;
        arena.Begin(encounter);
        arena.RunToDecision();
        return arena.heard.lines;
    };
    const Lines first = fight(7);
    ASSERT_GT(first.size(), 20U);
    // Foes 0 and 2 are the socklings, so theirs are the first and third lines; the letters count
    // within a kind.
    EXPECT_EQ(first[0], "<co=255,255,0></co>Sockling A turns up!");
    EXPECT_EQ(first[2], "<co=255,255,0></co>Sockling B turns up!");
    EXPECT_NE(fight(8), first);
    // Fought after two other battles in the same arena, so nothing they leave behind may have an
    // influence.
    EXPECT_EQ(fight(7), first);
}

TEST(Battle, EveryGroupOfTheWorldIsFoughtToADecision) {
    Arena arena(WithParty({WELLYHOP, SOCKLING}, 40));
    const Ref<Course> sea = MakeRef<Course>();
    for (Group& group : arena.State().groupList_) {
        SCOPED_TRACE(group.id_);
        // Without its talk a group needs no window confirmed, which nobody would do here.
        group.talkEvent_ = {};
        // Levels run from 20 to 39, below the party's 40: group 45 gets 20 + 5 = 25.
        sea->areaTmpLv_ = 20 + group.id_ % 20;
        arena.battle = BattleForm::Start(sea, group, -1, false);
        arena.RunToDecision();
    }
    // The transcript isn't cleared between the groups, so these are the lines of all the battles.
    for (const std::string& line : arena.heard.lines) {
        // Tells by the code point alone: hiragana, katakana and the common kanji lie from here
        // upwards, Latin letters below.
        const auto isJapanese = [](char32_t c) { return c >= U'ぁ'; };
        // The telops are heard before translation and may be Japanese, so LT comes first.
        ASSERT_FALSE(std::ranges::any_of(text::Decode(MyFormBase::LT(line)), isJapanese)) << line;
    }
}

TEST(Battle, SavedInTheMiddleItGoesOnAsTheUnbrokenOneDoes) {
    Arena arena(WithParty({WELLYHOP, SOCKLING}, 10));
    // Both runs start from the same seed and an empty transcript. That also forgets the lines
    // still showing, so they count again among the ten, in both runs alike.
    const auto nextTenLines = [&] {
        AppData::Randomize(99);
        arena.heard = {};
        arena.RunUntil([&] { return arena.heard.lines.size() >= 10; });
        return std::pair(arena.heard.lines, Record(*arena.battle));
    };
    // Awkward moments to save at: an effect is running, a damage number is showing, or a foe is in
    // the middle of its damage script.
    const std::function<bool()> moments[] = {
        [&] { return !arena.battle->skillEffect_.IsEmpty(); },
        [&] { return arena.battle->GetEffectNum(BattleForm::EFFECT_DAMAGE_NUM) > 0; },
        [&] { return arena.Foe().script_.HeadCode() == Fighter::SCR_DAMAGE && arena.Foe().GetParamRatio(0) < 100; },
    };
    for (const auto& moment : moments) {
        arena.Begin(THREE);
        arena.RunUntil(moment);
        // The save is made first and the same battle goes on; only then is the save loaded, for
        // the second run.
        arena.State().SaveGame(false);
        const auto unbroken = nextTenLines();

        arena.State().LoadGame(0, false);
        ASSERT_TRUE(arena.GetPlayer().frmBattle_);
        // If it were the same object, the battle would be compared with itself.
        ASSERT_NE(arena.GetPlayer().frmBattle_, arena.battle);
        // RunUntil steps arena.battle, which still is the old one.
        arena.battle = arena.GetPlayer().frmBattle_;
        const auto loaded = nextTenLines();
        EXPECT_EQ(loaded.first, unbroken.first);
        EXPECT_TRUE(loaded.second == unbroken.second);
    }
}

TEST(Battle, ADamagedRecordIsRefusedAndAMissingMemberDropsOnlyTheBattle) {
    Arena arena(WithParty({WELLYHOP}, 10));
    arena.Begin();
    const Bytes whole = Record(*arena.battle);
    const auto load = [](const Bytes& bytes) {
        SavedBlock in(bytes);
        const Ref<BattleForm> battle = MakeRef<BattleForm>();
        battle->Load(in);
        return battle;
    };
    // Offsets of ints in the record, four bytes apart; they must move along if the saved layout
    // changes.
    constexpr int GROUP = 17, PARTY_COUNT = 21, FIRST_SIDE = 25, FIRST_BOX_INDEX = 29;
    const auto withHugeIntAt = [&](int offset) {
        Bytes bytes = whole;
        // Set in the high byte, so that a 1 becomes 0x7F000001, more than two thousand million.
        bytes[offset] = 0x7F;
        return bytes;
    };
    EXPECT_TRUE(load(whole)->IsWhole());
    for (const int offset : {GROUP, PARTY_COUNT, FIRST_SIDE}) EXPECT_ANY_THROW(load(withHugeIntAt(offset))) << offset;
    // A record that is a single byte short must be refused as well.
    EXPECT_ANY_THROW(load(Bytes(whole.begin(), whole.end() - 1)));
    // A wrong place in the box can be read without an error, but the battle then isn't whole.
    EXPECT_FALSE(load(withHugeIntAt(FIRST_BOX_INDEX))->IsWhole());

    // This monster isn't the one in the player's box, so the saved battle names a member that
    // can't be found again. The game itself must still load.
    arena.Member(1).model_ = arena.State().enemyList_[WELLYHOP].GetInitEnemy(1);
    arena.State().SaveGame(false);
    arena.State().LoadGame(0, false);
    EXPECT_FALSE(arena.GetPlayer().frmBattle_);
}

TEST(Battle, ThrownFoodTamesTheLastWeakMonster) {
    Arena arena;
    Consumables& food = FirstTamingFood();
    food.num_ = 20;
    arena.GetPlayer().autoCapture_ = YES;
    arena.Begin({.foes = {WELLYHOP}, .level = 5});
    const Ref<Enemy> wild = arena.Foe().model_;
    // One hit point makes it weak enough for food to be thrown from the first turn on.
    arena.Foe().SetNowParam(Fighter::PARAM_HP, 1);
    arena.RunToDecision();

    EXPECT_EQ(arena.battle->state_, BattleForm::STATE_WIN);
    EXPECT_EQ(arena.heard.Count("Wellyhop A trots off"), 1);
    EXPECT_EQ(arena.heard.Count("Pettaro attacks"), 0) << "Each throw takes the party's turn.";
    // One throw succeeds, and each refusal shows one of these two lines: three used means 1 + 2.
    EXPECT_EQ(20 - food.num_, 1 + arena.heard.Count("気に入らなかった") + arena.heard.Count("いまいち"));
    // A tamed monster brings no experience, and it starts over at level 1 though it was met at 5.
    EXPECT_EQ(arena.battle->totalExp_, 0);
    EXPECT_EQ(wild->Lv_, 1);
    EXPECT_TRUE(wild->IsLifeMax());

    // It has left the enemy side, so the record holds it in full.
    arena.State().SaveGame(false);
    arena.State().LoadGame(0, false);
    // Only Finish hands the tamed monster to the player, here from the loaded battle.
    arena.GetPlayer().frmBattle_->Finish();
    ASSERT_EQ(arena.GetPlayer().captureEnemy_.Size(), 1);
    EXPECT_EQ(arena.GetPlayer().captureEnemy_[0]->id_, WELLYHOP);
}

TEST(Battle, FoodIsKeptUnlessOneWeakMonsterIsLeft) {
    Arena arena;
    arena.Begin({.foes = {WELLYHOP, SOCKLING}});
    FirstTamingFood().num_ = 1;
    arena.GetPlayer().autoCapture_ = YES;
    // With a maximum of 100 the hit points are also the percentage, so the limit is tested
    // exactly: 30 is weak, 31 isn't.
    arena.Foe(0).paramMax_[Fighter::PARAM_HP] = 100;
    const auto throwsAt = [&](int hp) {
        arena.Foe(0).SetNowParam(Fighter::PARAM_HP, hp);
        return arena.battle->CheckAutoCapture().has_value();
    };
    EXPECT_FALSE(throwsAt(30));
    // The same 30 was refused above, when the other foe was still standing.
    arena.Foe(1).dead_ = true;
    EXPECT_TRUE(throwsAt(30));
    EXPECT_FALSE(throwsAt(31));
    arena.GetPlayer().autoCapture_ = NO;
    EXPECT_FALSE(throwsAt(30));
}

TEST(Battle, TheFastestActsFirstAndEqualsEndWhereTheExchangesLeaveThem) {
    Arena arena(WithParty({WELLYHOP}, 10));
    arena.Begin({.foes = {SOCKLING, SOCKLING}});
    Fighter* const fighters[] = {&arena.Member(0), &arena.Member(1), &arena.Foe(0), &arena.Foe(1)};
    for (Fighter* fighter : fighters) fighter->paramNow_[Fighter::PARAM_SPD] = 5;
    fighters[3]->paramNow_[Fighter::PARAM_SPD] = 9;
    arena.RunUntil([&] { return arena.battle->state_ == BattleForm::STATE_ACTION; });
    // Exchanging the first and last of 0, 1, 2, 3 puts the fast one in front and leaves 0 at the
    // end.
    const int order[] = {3, 1, 2, 0};  // a stable sort would give 3, 0, 1, 2
    for (int i = 0; i < 4; i++) EXPECT_EQ(arena.battle->process_[i].Get(), fighters[order[i]]) << i;
}

TEST(Battle, AFirstStrikeGivesOneSideTheFirstTurnAlone) {
    Arena arena;
    int seen[3] = {};
    for (int seed = 0; seed < 60; seed++) {
        // Not a story group, since those have no first strike. The factor sets the 60 seeds far
        // apart.
        arena.battle = Meet({.level = 12, .story = false, .seed = seed * 7919});
        // Kept now, because the battle has cleared it by the time the first action begins.
        const int first = arena.battle->firstActionState_;
        seen[first]++;
        arena.RunUntil([&] { return arena.battle->state_ == BattleForm::STATE_ACTION; });
        const Force& order = arena.battle->process_;
        // There is one fighter on either side: both are in the order, or only the one who strikes
        // first.
        ASSERT_EQ(order.Size(), first == BattleForm::FIRST_ACTION_STATE_NONE ? 2 : 1);
        if (order.Size() == 1) {
            EXPECT_EQ(order[0]->IsEnemy(), first == BattleForm::FIRST_ACTION_STATE_ENEMY);
        }
        // The advantage is used up, so the next turn belongs to both sides again.
        EXPECT_EQ(arena.battle->firstActionState_, BattleForm::FIRST_ACTION_STATE_NONE);
    }
    EXPECT_GT(seen[BattleForm::FIRST_ACTION_STATE_PLAYER], 0);
    EXPECT_GT(seen[BattleForm::FIRST_ACTION_STATE_ENEMY], 0);
    EXPECT_GT(seen[BattleForm::FIRST_ACTION_STATE_NONE], 35);
}

TEST(Battle, PoisonBitesOnceInATurnAndAilmentsWearOff) {
    Arena arena;
    arena.Begin();
    Fighter& member = arena.Member();
    member.paramNow_[Fighter::PARAM_HP] = member.paramMax_[Fighter::PARAM_HP] = 300;
    // Poison for one more turn and sleep for two.
    member.bodyStateErrTime_ = {1, 2, 0, 0};
    // With the member asleep and the foe paralysed nobody attacks, so any loss of hit points comes
    // from the poison.
    arena.Foe().bodyStateErrTime_[Fighter::BODY_STATE_PARALYSIS] = 1;
    // Two waits, because the input state already holds at the start: the first gets into the turn,
    // the second to its end.
    arena.RunUntil([&] { return arena.battle->state_ == BattleForm::STATE_STATE_ERR_RETURN; });
    arena.RunUntil([&] { return arena.battle->state_ == BattleForm::STATE_MAIN_INPUT; });

    // A single bite takes 13 to 16 of the 300; a second one would go below this.
    EXPECT_GE(member.GetNowParam(Fighter::PARAM_HP), 300 - 16);
    EXPECT_LE(member.GetNowParam(Fighter::PARAM_HP), 300 - 13);
    EXPECT_EQ(member.bodyStateErrTime_, (Array<int>{0, 1, 0, 0})) << "Poison doesn't wake a sleeper.";
    EXPECT_EQ(member.auraValue_, 0);
    EXPECT_EQ(arena.Foe().CountAilments(), 0);
    EXPECT_EQ(arena.heard.lines.back(), "Pettaro shakes off the poison.");
    EXPECT_EQ(arena.heard.Count("attacks"), 0);

    const int hp = member.GetNowParam(Fighter::PARAM_HP);
    member.bodyStateErrTime_ = {2, 2, 0, 0};
    member.defence_ = YES;
    arena.Foe().bodyStateErrTime_[Fighter::BODY_STATE_PARALYSIS] = 2;
    // Stops as the recovery begins: by then the poison has bitten and the guard is down.
    arena.RunUntil([&] { return arena.battle->state_ == BattleForm::STATE_STATE_ERR_RETURN; });
    EXPECT_LE(member.GetNowParam(Fighter::PARAM_HP), hp - 13);
    EXPECT_EQ(member.defence_, NO);
}

// Before the first turn, with no menu.
Ref<BattleForm> MeetAndWait(RunningGame& game) {
    const Ref<BattleForm> battle = Meet({.foreground = true});
    // The opening lines may want a key before the menu comes, so either of the two ends the wait.
    game.StepUntil([&] { return battle->GetLiveCommand() || battle->CheckTelop(); });
    game.StepUntil([&] { return battle->state_ == BattleForm::STATE_MAIN_INPUT; });
    // With commands and script emptied, nothing left from the opening moves the battle on, and a
    // test can set the state itself.
    battle->command_.Clear();
    battle->script_.Clear();
    return battle;
}

TEST(Battle, OnAutoARecoveryIsToldForTwoSeconds) {
    RunningGame game(WithParty({}, 10));
    const Ref<BattleForm> battle = MeetAndWait(game);
    for (const bool automatic : {false, true}) {
        battle->Party()[0]->bodyStateErrTime_[Fighter::BODY_STATE_POISON] = 1;
        battle->autoBattle_ = automatic;
        battle->ChangeState(BattleForm::STATE_STATE_ERR_RETURN);
        // At 20 frames a second two seconds are 40 steps: after 35 the line must still stand,
        // after 50 only the automatic battle has moved on.
        game.Step(35);
        EXPECT_EQ(battle->state_, BattleForm::STATE_STATE_ERR_RETURN);
        game.Step(15);
        EXPECT_EQ(battle->state_ != BattleForm::STATE_STATE_ERR_RETURN, automatic);
    }
}

TEST(Battle, StopEndsAutoAlsoBetweenTwoTurns) {
    RunningGame game(WithParty({}, 10));
    const Ref<BattleForm> battle = Meet({.foreground = true});
    game.StepUntil([&] {
        // A blinking telop waits for a key.
        if (battle->telopBlinkFlag_) game.Press(Keys::Select);
        return battle->GetLiveCommand() != nullptr;
    });
    game.Step();  // the menu sets its soft keys
    // The recovery gives the battle something to tell between the turns, a moment with no menu in
    // which the second press has to work.
    battle->Party()[0]->bodyStateErrTime_[Fighter::BODY_STATE_POISON] = 1;
    game.Press(Keys::Soft1);
    ASSERT_TRUE(battle->autoBattle_);
    game.StepUntil([&] { return battle->state_ == BattleForm::STATE_STATE_ERR_RETURN; });
    game.Press(Keys::Soft1);
    EXPECT_FALSE(battle->autoBattle_);
}

TEST(Battle, TheWheelReadsOnAndThenMovesTheMenu) {
    RunningGame game(WithParty({}, 10));
    const Ref<BattleForm> battle = MeetAndWait(game);
    battle->Party()[0]->bodyStateErrTime_[Fighter::BODY_STATE_POISON] = 1;
    battle->ChangeState(BattleForm::STATE_STATE_ERR_RETURN);
    const auto turn = [&] {
        host::Input::GetInstance().Wheel(-1);
        game.Step(3);
    };
    // The comma turns the wheel and then yields false, so it is turned only until the menu is
    // there.
    game.StepUntil([&] { return battle->GetLiveCommand() || (turn(), false); });
    const int before = battle->GetLiveCommand()->focus_;
    game.Step(20);
    turn();
    EXPECT_NE(battle->GetLiveCommand()->focus_, before);
}

TEST(Battle, TelopsScrollUntilThreeAreLeft) {
    Arena arena;
    arena.Begin();
    BattleForm& battle = *arena.battle;
    for (const char* line : {"a", "b", "c", "d", "e"}) battle.AddTelop(line);
    for (int step = 1; step <= 20; step++) {
        battle.UpdataTelop();
        // One line goes every eight steps: five up to step 7, four from 8, three from 16, and then
        // it stays at three.
        EXPECT_EQ(battle.telop_.Size(), step < 8 ? 5 : step < 16 ? 4 : 3) << step;
    }
    EXPECT_EQ(battle.telop_[0].text, "c");
    EXPECT_EQ(battle.telop_[2].y, 32);
}

TEST(Battle, DefeatAndFlightOnTheWholeScreenEndAtHome) {
    RunningGame game(WithParty({}, 1));
    Player& player = game.GetPlayer();
    const auto timesRun = [&](int event) { return game.State().eventList_[event].exeNum_; };
    const auto meetGiants = [&] {
        // On the way, so that STATE_NORMAL at the end shows that the party really was brought
        // home.
        player.state_ = Player::STATE_GOING;
        const Ref<BattleForm> battle = Meet({.foes = {TEACRAB, TEACRAB}, .level = 60, .foreground = true});
        game.StepUntil([&] { return battle->state_ == BattleForm::STATE_FIRST_CHECK; });
        EXPECT_EQ(game.Top(), battle);
        return battle;
    };

    // Goes straight into the escape, so the test doesn't hang on whether a flight succeeds.
    meetGiants()->AddCommandChangeState(BattleForm::STATE_ESCAPE);
    PlayOut(game, [] { return true; });
    EXPECT_EQ(timesRun(EV_BATTLE_ESCAPE_TALK), 1);
    // A flight isn't counted as a lost party; the defeat below raises this to 1.
    EXPECT_EQ(player.destroyTeam_, 0);
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);

    const Ref<BattleForm> lost = meetGiants();
    lost->autoBattle_ = true;
    game.StepUntil([&] { return lost->state_ == BattleForm::STATE_LOSE; });
    // Auto is on, yet 40 steps must not carry the battle past the defeat.
    game.Step(40);
    EXPECT_EQ(lost->state_, BattleForm::STATE_LOSE) << "The news waits for the player.";
    game.Tap(120, 120);
    game.StepUntil([&] { return lost->state_ == BattleForm::STATE_BATTLE_END; }, 10);
    PlayOut(game, [] { return true; });
    EXPECT_EQ(timesRun(EV_MAP_BATTLE_DESTROY_TALK), 1);
    EXPECT_EQ(player.destroyTeam_, 1);
    EXPECT_TRUE(player.enemyBox_[0]->IsDead());
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);
}

TEST(Battle, ABossSpeaksFirstAndADefeatInAnAreaCostsItsCaskets) {
    RunningGame game(WithParty({}, 1));
    AppData& apdat = game.State();
    Group& boss = apdat.groupList_[0];
    boss.eventGroup_ = YES;
    boss.talkEvent_ = {{0, -1}, {0, 0}};
    const Ref<Course> course = apdat.courseList_.Share(0);
    // Far above the party's level 1, so that the defeat is certain enough to test.
    course->GetArea()->lv_ = 60;
    game.GetPlayer().AddReserveCasket(Player::CASKET_TYPE_BAG, {Course::GET_EVENT_TYPE_ITEM, 0});
    const Ref<BattleForm> battle = BattleForm::Start(course, boss, TIME_ZONE_NIGHT, true);
    for (int line = 0; line < boss.talkEvent_.Length(); line++) {
        // IsAlive keeps the window that was just popped from being taken for the next one.
        game.StepUntil([&] { return game.TopScreen() && game.TopScreen()->IsAlive(); });
        // The battle must not begin while the boss still has something to say.
        EXPECT_EQ(battle->state_, BattleForm::STATE_FIRST_CHECK);
        game.TopScreen()->Pop();
    }
    battle->autoBattle_ = true;
    game.StepUntil([&] { return battle->state_ == BattleForm::STATE_ACTION; }, 20);
    EXPECT_EQ(battle->Enemies()[0]->model_->GetKind().lastFindArea_, course->areaIndex_);

    PlayOut(game, [] { return true; });
    EXPECT_EQ(apdat.eventList_[EV_BATTLE_DESTROY_CASKET_THROW].exeNum_, 1);
    EXPECT_TRUE(game.GetPlayer().reserveCasket_.IsEmpty());
}

TEST(Battle, ABossExplodesDropsItsCasketAndHasTheLastWord) {
    Arena arena;
    AppData& apdat = arena.State();
    apdat.groupList_[0].changeBgm_ = YES;
    apdat.groupList_[0].endTalkEvent_ = {{0, -1}};
    apdat.enemyList_[SOCKLING].casket_ = {{100, Course::GET_EVENT_TYPE_MONEY, 90}};
    arena.Begin();
    // More than it has, and queued as a command, so the foe dies through its script as in a real
    // hit.
    arena.Foe().AddCommandDamage(9999, Fighter::DAMAGE_NORMAL);
    arena.battle->state_ = BattleForm::STATE_ACTION;
    arena.RunUntil([&] { return !arena.battle->skillEffect_.IsEmpty(); }, 50);
    // It counts as dead only after the explosion: first the effect without the death, then the
    // death without the effect.
    EXPECT_FALSE(arena.Foe().dead_);
    arena.RunUntil([&] { return arena.Foe().dead_; });
    EXPECT_TRUE(arena.battle->skillEffect_.IsEmpty());
    ASSERT_EQ(arena.GetPlayer().reserveCasket_.Size(), 1);
    EXPECT_EQ(arena.GetPlayer().reserveCasket_[0].contents[Course::INFO_VALUE], 90);

    // From here the whole game is stepped, because the last talk opens a window over the island.
    arena.StepUntil([&] { return !arena.IsOnIsland(); });
    // The script still stands at the talk, so the battle waits for that window to close.
    EXPECT_EQ(arena.battle->script_.HeadCode(), BattleForm::SCR_END_TALK);
    PlayOut(arena, [&] { return !arena.GetPlayer().frmBattle_; });
}

TEST(Battle, WildMonstersHaveTheLevelOfTheirAreaAndTheSlotsOfTheirRank) {
    Arena arena;
    arena.Begin({.level = 40});
    // Two thousand of one kind, so that the shares can be measured; _init is called again to fill
    // the enemy side from this.
    arena.battle->group_->data_ = {{SOCKLING, 2000, 2000}};
    arena.battle->_init();
    std::set<int> levels;
    std::map<int, int> slots;  // of those of rank 2
    // A double, so that the divisions below don't cut the shares down to 0.
    double count = 0;
    for (const Ref<Fighter>& foe : arena.battle->Enemies()) {
        levels.insert(foe->model_->Lv_);
        if (foe->model_->racialLv_ == 2) slots[foe->model_->equipMax_]++, count++;
    }
    // The area's level 40, give or take one.
    EXPECT_EQ(levels, (std::set{39, 40, 41}));
    for (const auto& [number, share] : {std::pair{1, 0.074}, {2, 0.754}, {3, 0.136}, {4, 0.037}}) {
        EXPECT_NEAR(slots[number] / count, share, 0.03) << number;
    }
}

TEST(Battle, ThePlayerJoinsABackgroundBattleWhereItStands) {
    Arena arena;
    arena.Begin({.level = 8});
    // The foe is hurt first, so a battle begun anew would be noticed.
    arena.RunUntil([&] { return arena.Foe().GetParamRatio(Fighter::PARAM_HP) < 100; });
    const Ref<Fighter> foe = arena.battle->Enemies()[0];
    BattleForm::TakeToForeground();
    arena.battle->autoBattle_ = true;
    arena.Step(2);
    EXPECT_EQ(arena.Top(), arena.battle);
    // The same object, hence with the damage it has taken.
    EXPECT_EQ(arena.battle->Enemies()[0], foe);
    // Joining also has to put the fighters in their places on the screen.
    EXPECT_EQ(arena.Member().y_, BattleForm::PLAYER_BASE_POS);
    PlayOut(arena, [] { return true; });
    EXPECT_EQ(arena.battle->endState_, BattleForm::END_STATE_WIN);
}

TEST(Battle, WhatIsPressedAsABackgroundBattleBeginsIsMeantForTheIsland) {
    const RunningGame game(WithParty({}, 10));
    Canvas& canvas = Canvas::GetInstance();
    canvas.KeyClick(Keys::Select);
    // Turns the click into the pulse of this frame, which the start of the battle must leave for
    // others to read.
    canvas.DecideKeyState();
    Meet({});
    EXPECT_TRUE(canvas.CheckKeyPulse(Keys::Select));
}

TEST(Battle, ABackgroundBattleThatFailsIsGivenUp) {
    Arena arena;
    arena.Begin();
    arena.GetPlayer().state_ = Player::STATE_GOING;
    // A damage command without its values, which fails when the script runs it.
    arena.Foe().AddCommand({Fighter::SCR_DAMAGE});
    // Announced before the steps, since the exception is caught inside the game and doesn't reach
    // the test.
    ExpectSwallowed("ProAutoBattle");
    arena.StepIsland(2);
    EXPECT_FALSE(arena.GetPlayer().frmBattle_);
    // The party is brought home and the game runs on; only the battle is lost.
    EXPECT_EQ(arena.GetPlayer().state_, Player::STATE_NORMAL);
    EXPECT_FALSE(arena.HasEnded());
}

}  // namespace
}  // namespace sorel::game

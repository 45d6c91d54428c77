/*
 * Plays the story of voyages through the real screens: rising islands, sailing, sea battles,
 * investments, the arena and the night music. The tests push a SubForm, answer it with keys or
 * taps, and step the game until the player's state or the screen on top changes. Costs and
 * arrivals are checked on both sides of the deciding key press, so the order of presses, steps and
 * checks is part of each test.
 */
#include <gtest/gtest.h>

#include "game/battle/BattleForm.h"
#include "game/ids/Events.h"
#include "game/ids/Sounds.h"
#include "game/island/map/WorldMap.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/SeaEncounter.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Enemy.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "game/voyages/Resort.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

// The three steps give the window time to open before a test sends it keys.
void Open(RunningGame& game, const Ref<SubForm>& screen) {
    FormManager::GetInstance().Push(screen);
    game.Step(3);
}

// TopScreen may be null while the island itself is on view, so that is tested first.
bool Shows(RunningGame& game, int type) { return game.TopScreen() && game.TopScreen()->type_ == type; }

TEST(Voyages, TheRaftReachesAnIslandThatRosePastAMonsterAndComesHome) {
    RunningGame game(PlayedIsland{.allAreasOpen = true, .flags = {Player::FLAG_WORLD_MAP_OK}});
    AppData& apdat = game.State();
    Player& player = game.GetPlayer();
    Island& island = apdat.islandList_[SAFFRON_DUNES];
    const Ref<WorldChip> chip = apdat.worldMap_->GetParentChip(island);
    ASSERT_TRUE(island.IsHideSea());
    Open(game, SubForm::CreateFindIsland(chip));
    game.StepUntil([&] { return game.IsOnIsland(); }, 300);
    EXPECT_FALSE(island.IsHideSea());
    for (const Ref<WorldChip>& cell : apdat.worldMap_->GetIslandGroup(SAFFRON_DUNES)) {
        // When the rise is over, each cell must lie exactly at its normal place on the chart and
        // no longer be clipped.
        EXPECT_EQ((WorldMap::XY{cell->drawX_, cell->drawY_}), WorldMap::GetIsometric(cell->GetAX(), cell->GetAY()));
        EXPECT_FALSE(cell->clip_);
    }

    // Raises the fighter to level 40 and brings its values into line, so that it wins the
    // automatic battle and the voyage goes on.
    player.enemyBox_[0]->Lv_ = 40;
    player.enemyBox_[0]->AdjustParam(40);
    player.autoBattleMode_ = YES;
    Open(game, SubForm::CreateIslnadInfo(chip));
    game.Press(Keys::Select);
    game.Press(Keys::Select);
    ASSERT_EQ(player.searchIslandIndex_, SAFFRON_DUNES);
    // Returns the result instead of asserting it, because an assertion in here would leave only
    // the lambda. The callers assert, which ends the test.
    const auto sailUntil = [&](const std::function<bool()>& done) {
        for (int frame = 0; frame < 5000 && !done(); frame++) game.StepIsland(1);
        return done();
    };
    ASSERT_TRUE(sailUntil([&] { return player.human_->CheckSailing() && player.sailingMoveLengthNow_ > 25; }));
    EXPECT_EQ(apdat.oldBgmId_, RESSND_BGM_UKIUKI);
    ASSERT_TRUE(sailUntil([&] {
        // The condition also sets the countdown: 0 until a battle begins, then 5000, so that
        // exactly one monster comes. It ends on arrival too, which is why the battle is checked
        // separately below.
        player.mapApperEnemyCount_ = player.frmBattle_ ? 5000 : 0;  // one, as soon as the waters are the island's
        return player.frmBattle_ || player.IsCharSearchMap();
    }));
    ASSERT_NE(player.frmBattle_, nullptr);
    EXPECT_TRUE(player.mapEnemy_.IsEmpty());
    for (int i = 0; i < 60; i++) game.Step();
    game.SavePicture("sea-battle");
    ASSERT_TRUE(sailUntil([&] { return player.IsCharSearchMap(); }));
    EXPECT_EQ(player.currentMapIndex_, Player::MAP_SEARCH);
    EXPECT_EQ(island.firstArrive_, YES);

    Open(game, SubForm::CreateReturnHome(true));
    game.Press(Keys::Select);  // "keep going"
    game.Step(2);
    EXPECT_TRUE(game.IsOnIsland() && player.IsCharSearchMap());
    // The first answer left the trip as it was. This one ends it, which also drops the search map
    // and makes the home island the current one again.
    Open(game, SubForm::CreateReturnHome(true));
    game.Press(Keys::Right);
    game.StepIsland(100);
    EXPECT_TRUE(player.IsCharHomeMap());
    EXPECT_EQ(player.GetSearchMap(), nullptr);
    EXPECT_EQ(player.searchIslandIndex_, player.GetHomeIsland()->id_);
    EXPECT_EQ(player.human_->moveState_, Map::C3TYPE_DEFAULT);
}

TEST(Voyages, ATableWithoutChancesBringsNoMonster) {
    RunningGame game(PlayedIsland{});
    Player& player = game.GetPlayer();
    Island& island = game.State().islandList_[COCKLE_KEY];
    // At the island's own port the player is in its waters, and the sky mode set below makes its
    // skyEnemy_ table the one in use.
    player.human_->SetPosition(*game.State().worldMap_->GetPortPoint(island), Human::DIR_DOWN);
    player.human_->mapMoveMode_ = Human::MAP_MOVE_MODE_SKY;
    player.human_->moveState_ = Map::C3TYPE_SKY;
    for (const int chance : {-1, 100}) {
        island.skyEnemy_ = {{0, chance}};
        player.mapApperEnemyCount_ = 0;
        game.State().frmGame_->ProSailing();
        // The comparison gives 0 for the chance of -1 and 1 for the chance of 100. A due encounter
        // without a usable entry must therefore pass quietly.
        EXPECT_EQ(player.mapEnemy_.Size(), chance > 0);
    }
    EXPECT_EQ((*player.mapEnemy_[0])[SeaEncounter::POSITION], 70);
    EXPECT_EQ((*player.mapEnemy_[0])[SeaEncounter::LEVEL], island.skyLv_);
}

TEST(Voyages, AGlideEasesOnFromWhereItHasGot) {
    RunningGame game(PlayedIsland{});
    const auto [x, y] = game.GetPlayer().GetCursor();
    FormManager::GetInstance().Push(SubForm::CreateMoveCamera(x + 200, y, 20));
    game.StepUntil([&] { return game.TopScreen() && game.TopScreen()->frame_ == 8; });
    // By frame 8 of 20 the glide has covered 190 of its 200, where an even pace would give 80. It
    // starts fast and then slows down, and it needs about 12 more frames to end.
    EXPECT_GE(game.GetPlayer().GetCursor()[0], x + 190);
    game.StepUntil([&] { return game.IsOnIsland(); }, 14);
}

TEST(Voyages, AnInvestmentIsPaidAtOnceAndOpensTheRoadWhenItHasArrived) {
    RunningGame game(PlayedIsland{.hour = 9, .money = 6500, .allAreasOpen = true});
    Player& player = game.GetPlayer();
    Island& island = game.State().islandList_[SAFFRON_DUNES];
    const Ref<WorldChip> chip = Discover(game.State(), SAFFRON_DUNES);
    island.investOk_[Island::INVEST_TYPE_POPULATION] = island.investOk_[Island::INVEST_TYPE_TRAFFIC] = YES;
    // The talk about the road has to count as not yet held, or it would not come up in this game.
    game.State().eventList_[EV_CAR_ROAD_OPEN_TALK].exeNum_ = 0;
    island.investEnventStep_[Island::INVEST_TYPE_POPULATION] = 1;  // its next step costs 9,000
    Open(game, SubForm::CreateIslnadInfo(chip));
    // The buttons are placed from the middle of the window, so the taps below are offsets from
    // that point.
    const int centerX = SubForm::SCREEN_WIDTH / 2, centerY = SubForm::SCREEN_HEIGHT / 2 + SubForm::WINDOW_OFFSET_Y;
    game.Tap(centerX - 55, centerY + 74);  // "Invest"
    game.Tap(centerX, centerY - 8);        // the first row
    ASSERT_TRUE(Shows(game, SubForm::TYPE_DIALOG));
    game.Press(Keys::Select);
    game.Step(2);
    // The first row costs 9,000 and the player has 6,500, so it is refused and nothing is taken.
    EXPECT_EQ(player.GetMoney(), 6500);
    for (const Keys key : {Keys::Down, Keys::Select, Keys::Select}) game.Press(key), game.Step(2);
    // The second row costs 6,000, paid before the helicopter has even left. Its effect is checked
    // only after the landing.
    EXPECT_EQ(player.GetMoney(), 500);
    game.PassWindows();
    EXPECT_EQ(player.heliGoIsland_, SAFFRON_DUNES);

    // A refusal is no question: its "OK" must not set the player out.
    Open(game, SubForm::CreateIslnadInfo(chip));
    for (const Keys key : {Keys::Select, Keys::Select, Keys::Soft2}) game.Press(key), game.Step(2);
    EXPECT_EQ(player.state_, Player::STATE_NORMAL);

    while (player.heliPosX_ / 4096 < player.heliGoalX_ / 4096 - 2) player.ProHeli();  // most of the flight
    game.StepUntil([&] { return Shows(game, SubForm::TYPE_INVEST_ISLAND); });
    // The window opens before the step is counted, and the count goes from 0 to 1 while it is
    // shown.
    EXPECT_EQ(island.investEnventStep_[Island::INVEST_TYPE_TRAFFIC], 0);
    game.StepIsland(10);
    EXPECT_EQ(island.investEnventStep_[Island::INVEST_TYPE_TRAFFIC], 1);
    EXPECT_EQ(player.heliState_, Player::HELI_STATE_RETURN_HOME);
    EXPECT_TRUE(player.CheckEventFlag(Player::FLAG_ROAD_OK));
    // Opening the road also starts one bus line without any further command.
    ASSERT_EQ(player.tourVehicle_.Size(), 1);
    EXPECT_EQ(player.tourVehicle_[0]->modelID_, BUS);
}

TEST(Voyages, TheArenaCostsItsMedalsAtTheYes) {
    RunningGame game(PlayedIsland{.medals = 3, .allAreasOpen = true});
    Open(game, SubForm::CreateIslnadInfo(Discover(game.State(), TEACUP_ARENA)));
    game.Press(Keys::Select);
    // The first press only brings up the question, so the 3 medals are untouched. PassWindows then
    // answers it, and 2 are taken.
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 3);
    game.PassWindows();
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 1);
    EXPECT_EQ(game.GetPlayer().searchIslandIndex_, TEACUP_ARENA);
}

TEST(Voyages, TheMusicFadesOverAtNightfall) {
    RunningGame game(PlayedIsland{.hour = 12});
    GameForm& screen = *game.State().frmGame_;
    const auto volume = [] { return SoundPlayer::GetInstance().GetVolume(SoundPlayer::TYPE_BGM); };
    // The full volume is read before the fade begins, as it is what the night music must return
    // to.
    const int full = volume();
    game.StepUntil([&] { return screen.bgmIntro_; });
    EXPECT_EQ(game.State().oldBgmId_, RESSND_BGM_MAIN);
    game.State().save_->ints[SAVEI_SEC] = 22 * TIME_HOUR;
    game.StepUntil([&] { return game.State().oldBgmId_ == RESSND_BGM_MAIN_NIGHT; }, 52);
    // The tunes change at the silent point of the fade, so the volume is 0 just when the new one
    // is noted. It then has 100 steps to rise.
    EXPECT_EQ(volume(), 0);
    game.Step(100);
    EXPECT_EQ(volume(), full);
    // With the sound off, the checks above would hold without any fade.
    EXPECT_GT(full, 0);
}

}  // namespace
}  // namespace sorel::game

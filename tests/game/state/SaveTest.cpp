/*
 * Checks what a saved game keeps, what loading refuses and what one game may hand to the next.
 * Most tests write a record with SavePlayedIsland, whose "more" function changes the made game
 * before it is saved, and some then alter the record itself. LoadGame reads it into the AppData of
 * the running game. The tables there outlive a single game, so some tests make several games in a
 * row and look for remains. Beside the records stands the system save, with the list of slots and
 * the blocks for the carry-over.
 */
#include <gtest/gtest.h>

#include "base/java/JThread.h"
#include "game/RunningGame.h"
#include "game/island/map/MapChip.h"
#include "game/island/people/Human.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Survival.h"
#include "game/state/data/Trophy.h"
#include "host/Files.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

TEST(Save, AGameThatWasNotWrittenIsNotListed) {
    RunningGame game(PlayedIsland{.money = 111});
    AppData& apdat = game.State();
    const std::string file = Storage::Open(Storage::MEDIA_RECORDSTORE, true)->Folder() + "/" +
                             RecordStore::GetFileName(RS_SYSTEM, RSSYS_SAVE1);
    host::Files::Delete(file);
    // Writing a file below the record's path makes that path a folder, so the record cannot be
    // written there and the save has to fail.
    host::Files::Write(file + "/in the way", {});
    game.GetPlayer().money_ = 222;

    EXPECT_THROW(apdat.SaveGame(false), Exception);
    EXPECT_EQ(apdat.saveLine_, 6);
    // The list must still show the 111 of the earlier save. Were it changed before the record is
    // written, it would offer a game that does not exist.
    EXPECT_EQ(apdat.sysSave_->strs[SYSSAVES_SAVE1_MONEY], "111");

    bool saved = false;
    // The automatic save has a record of its own, which the folder does not block. It runs on
    // another thread while the game goes on stepping, and the wait also keeps the local flag alive
    // until that thread has set it.
    JThread([&] { apdat.SaveGame(true), saved = true; }).Start();
    game.StepUntil([&] { return saved; });
    EXPECT_EQ(apdat.sysSave_->strs[SYSSAVES_AUTO1_MONEY], "222");
}

TEST(Save, ARecordThatIsCutOrMiscountedFailsToLoadAndLeavesNoGame) {
    RunningGame game;
    AppData& apdat = game.State();
    SavePlayedIsland({});
    // Read once while whole, so that each damage below is the only one in its record.
    const Property good = AppData::ReadGameRecord(0, false);
    const std::vector<std::function<void(Property&)>> damages = {
        [](Property& record) { record.bins[SAVEB_PLAYER]->Resize(200); },
        [](Property& record) { record.bins[SAVEB_HUMAN] = Bytes{0, 0, 0, 3, 0x7F, 0xFF, 0xFF, 0xFF}; },
        [](Property& record) {
            // The block is there, but it is too short to hold the people of the good record.
            record.bins[SAVEB_HUMAN] = Bytes{0, 0, 0, 0};
        },
        [](Property& record) { record.bins[SAVEB_EVENT] = std::nullopt; },
    };
    for (const auto& damage : damages) {
        Property record = good;
        damage(record);
        RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, record.ToByteArray());
        EXPECT_THROW(apdat.LoadGame(0, false), Exception);
        // A load that fails halfway must not leave a half-filled game that could be played or
        // saved.
        EXPECT_EQ(apdat.save_, nullptr);
    }
    EXPECT_THROW(apdat.LoadGame(1, false), Exception) << "An empty slot.";
}

TEST(Save, AGameThatCouldNotBePlayedIsRefusedAtOnce) {
    RunningGame game;
    const auto hero = [](AppData& made) -> Human& { return *made.player_->human_; };
    // These records are whole and can be read, but hold values that a running game could not work
    // with. Each damage is done to the made game before it is saved, so only a check of the values
    // can find it. Loading must throw at once, not the first step that meets the value.
    const std::vector<std::function<void(AppData&)>> damages = {
        [&](AppData& made) { hero(made).GetHouseChip()->building_->harvestIcon_ = -100; },
        [&](AppData& made) { hero(made).type_ = Human::TYPE_GUEST; },
        [&](AppData& made) { hero(made).dir_ = 128; },
        [&](AppData& made) { hero(made).shopHarvest_ = -257; },
        [](AppData& made) { made.humans_[HUMAN_ENEMY][0]->enemyModel_ = nullptr; },
        [](AppData& made) { made.player_->enemyBox_[0]->addParam_ = {}; },
        [](AppData& made) { made.player_->searchIslandIndex_ = 1000; },
        [](AppData& made) { made.player_->moneyTable_[0] = {}; },
        [](AppData& made) { made.save_->ints[SAVEI_MONTH] = 0; },
        [&](AppData& made) { hero(made).AddCommandRotate(7); },
        [&](AppData& made) { hero(made).AddCommandAnimation(10'000, 0, 1); },
        [&](AppData& made) { hero(made).script_.Add({Human::SCR_WAIT}); },
        [&](AppData& made) {
            // A command with a number that is no kind of command.
            hero(made).script_.Add({12'345, 0, 0});
        },
        [](AppData& made) {
            // The reward names item 10,000, far behind the last row of the table.
            made.player_->AddReserveCasket(0, {Course::GET_EVENT_TYPE_ITEM, 10'000});
        },
    };
    for (size_t i = 0; i < damages.size(); i++) {
        // Each round makes a new game, so the damages do not add up.
        SavePlayedIsland({.more = damages[i]});
        EXPECT_THROW(game.State().LoadGame(0, false), FormatException) << "damage " << i;
    }
}

TEST(Save, AnOlderRecordGetsNewRowsAndItsFirstMedals) {
    RunningGame game;
    AppData& apdat = game.State();
    SavePlayedIsland({.more = [](AppData& made) {
        // Both rows get 42, but the record is then cut to one row. So row 0 must come back with
        // 42, while row 1 counts as new and gets its own starting number.
        made.consList_[0].num_ = made.consList_[1].num_ = 42;
        made.player_->coinHistory_.clear();
        made.save_->ints[SAVEI_ADDED_INIT_COIN_LOG] = 1;
    }});
    Property record = AppData::ReadGameRecord(0, false);
    (*record.bins[SAVEB_CONSUMABLES])[3] = 1;  // the table had one row then
    record.bins[SAVEB_INSTALL] = Bytes();
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, record.ToByteArray());

    // The second round loads what the first one saved. A history that still has one entry shows
    // that the first medals are not given again at each load.
    for (int load = 0; load < 2; load++) {
        apdat.LoadGame(0, false);
        EXPECT_EQ(apdat.consList_[0].GetNum(), 42);
        EXPECT_LT(apdat.consList_[1].GetNum(), 42);
        ASSERT_EQ(apdat.player_->coinHistory_.size(), 1U);
        EXPECT_EQ(apdat.player_->coinHistory_[0].after, 5);
        apdat.SaveGame(false);
    }
}

TEST(Save, ANewGameKnowsNothingOfTheOneBefore) {
    RunningGame game;
    // Makes a new game and returns its record as bytes. The coin history is emptied first, so its
    // entries take no part in the comparison.
    const auto newRecord = [] {
        SavePlayedIsland({.story = true, .more = [](AppData& made) { made.player_->coinHistory_.clear(); }});
        return RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1);
    };
    const Bytes first = newRecord();
    // A game that differs in areas, monsters, flags and equipment comes between the two new ones.
    // Anything of it that stayed in the tables would make the second record differ from the first.
    SavePlayedIsland(
        {.allAreasOpen = true, .monsters = {5}, .flags = {Player::FLAG_ROAD_OK}, .more = [](AppData& made) {
             made.equipList_[0].strengthen_ = 3;
         }});
    EXPECT_EQ(newRecord(), first);
}

TEST(Save, TheCarryOverReachesOnlyTheGameThatAsksForIt) {
    RunningGame game;
    AppData& apdat = game.State();
    constexpr int TAMED = 7, SEEN = 8;
    SavePlayedIsland({.monsters = {TAMED}});
    // This monster was only met and not tamed, so that the carry-over has to keep the two apart.
    apdat.enemyList_[SEEN].otherFind_ = YES;
    apdat.survivalList_[0].SetLv(2);
    apdat.trophyList_[1].find_ = YES;
    apdat.equipList_[0].Add(4);
    apdat.equipList_[0].strengthen_ = 3;
    apdat.player_->AddMaster(1, "Sensei", TAMED, 30, 0, 10);
    (*apdat.player_->GetMaster(1))[Player::MASTER_HOME_X] = (*apdat.player_->GetMaster(1))[Player::MASTER_HOME_Y] = 9;
    const int leader = apdat.player_->GetForce()[0]->id_;
    const int owned = apdat.equipList_[0].GetNum();
    apdat.SaveNextGame();
    EXPECT_EQ(AppData::SbyteArrayToInt(apdat.SystemBlock(SYSSAVEB_MAIN_MEMBAR))[0], leader);

    // As if an update had added equipment since.
    for (const int block : {SYSSAVEB_EQUIP_ITEM, SYSSAVEB_EQUIP_LVUP}) {
        Bytes& rows = *apdat.sysSave_->bins[block];
        // The fourth byte is the low end of the row count. Four bytes of count and one for each of
        // two rows make 6, so row 0 is still carried over and the later rows have nothing saved.
        rows[3] = 2;
        rows.Resize(6);
    }

    // A game that does not ask for the carry-over. It also puts the tables back to their start, so
    // what the next game finds in them can only come from the saved blocks.
    apdat.NewGame(1, apdat.enemyList_[leader].GetInitEnemy(1), "Plain", false, false);
    EXPECT_EQ(apdat.enemyList_[TAMED].isCapture_, NO);
    EXPECT_EQ(apdat.equipList_[0].strengthen_, 0);
    // A new game may begin with some of this equipment. The carried pieces are added to that
    // number and do not replace it, so it has to be known.
    const int ownedAtStart = apdat.equipList_[0].GetNum();

    apdat.NewGame(1, apdat.enemyList_[leader].GetInitEnemy(1), "Heir", true, true);
    EXPECT_EQ(apdat.enemyList_[TAMED].isCapture_, YES);
    EXPECT_EQ(apdat.enemyList_[SEEN].isCapture_, NO);
    EXPECT_TRUE(apdat.enemyList_[SEEN].IsFind());
    EXPECT_EQ(apdat.survivalList_[0].GetLv(), 2);
    EXPECT_EQ(apdat.trophyList_[1].find_, YES);
    EXPECT_EQ(apdat.equipList_[0].GetNum(), ownedAtStart + owned);
    EXPECT_EQ(apdat.equipList_[0].strengthen_, 3);
    EXPECT_EQ(apdat.player_->GetMasterSize(), 1);
    // The master had his home at cell 9, 9 of the old island. On the new one he must have none,
    // which is stored as -1, -1.
    EXPECT_TRUE(apdat.player_->GetMaster(-1, -1)) << "It kept the cell of a hall on the old island.";
    EXPECT_TRUE(apdat.player_->CheckEventFlag(Player::FLAG_MASTER_OK));
    EXPECT_TRUE(apdat.player_->CheckEventFlag(Player::FLAG_HARD_MODE));
}

}  // namespace

}  // namespace sorel::game

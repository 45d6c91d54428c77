/*
 * Checks the player's books, flags, monsters and masters, and that a record survives being written
 * and read. The tests change the state directly through the player's methods, mostly without
 * letting time pass. Records are compared as bytes: what was loaded is saved again and must give
 * the same bytes as before, which covers the saved fields without naming them.
 */
#include <gtest/gtest.h>

#include "codec/ByteArrayOutputStream.h"
#include "game/island/people/Homestead.h"
#include "game/state/SavedBlock.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/events/DelayEvent.h"

namespace sorel::game {
namespace {

// Works for whatever has a Save method, here a player and a guest.
Bytes RecordOf(const auto& thing) {
    ByteArrayOutputStream os;
    thing.Save(os);
    return os.ToByteArray();
}

// Adds a monster to the box, which numbers it, and to the map, where it can take an empty pen.
// Slots 0 to 2 are the front line and 3 is a reserve; the default of -1 gives it no slot.
Ref<Enemy> Tame(Homestead& home, int kind, int slot = -1) {
    const Ref<Enemy> enemy = home.State().enemyList_[kind].GetInitEnemy(1);
    enemy->SetForceID(slot);
    home.GetPlayer().AddEnemyBox(enemy);
    home.GetPlayer().AddMapEnemy(enemy);
    return enemy;
}

TEST(Player, StoresSetWhatThePursesHoldAndTheBooksKeepTheWholeAmount) {
    Homestead home;
    Player& player = home.GetPlayer();
    // Read before the stores are built, so it is the bare limit. The larder adds 30 and the
    // granary 100: of the 500 gained the purse keeps what fits under cap + 130, while the book
    // notes 500.
    const int cap = player.GetResearchPointMax(Player::FOOD);
    home.Put(Homestead::LARDER, 1, 0);
    home.Put(Homestead::GRANARY, 2, 0);
    player.AddResearchPoint(Player::RESEARCH_ADD_HARVEST, Player::FOOD, 500);
    EXPECT_EQ(player.GetResearchPoint(Player::FOOD), cap + 130);
    EXPECT_EQ(player.foodPointTable_[Player::RESEARCH_ADD_HARVEST][Player::PERIOD_MONTH][Player::BOOK_INCOME], 500);
    // Replacing the granary by grass lowers the limit, and the food above it is lost at once.
    home.Put(Homestead::GRASS, 2, 0);
    EXPECT_EQ(player.GetResearchPoint(Player::FOOD), cap + 30);

    // Taking 9 from 5 gold stops at 0, and the history notes what really happened, 5 to 0. Its
    // newest entry is at the front.
    player.AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, -9);
    ASSERT_EQ(player.coinHistory_.size(), 2U);
    EXPECT_EQ(player.coinHistory_.front().before, 5);
    EXPECT_EQ(player.coinHistory_.front().after, 0);
    // Two entries plus the maximum less one makes one too many, so the oldest falls off and the
    // entry that began at 5 becomes the last.
    for (int i = 0; i < Player::COIN_HISTORY_MAX_NUM - 1; i++) player.AddCoinHistory(0, 0, 1, 2, true);
    EXPECT_EQ(std::ssize(player.coinHistory_), Player::COIN_HISTORY_MAX_NUM);
    EXPECT_EQ(player.coinHistory_.back().before, 5);
}

TEST(Player, TheHighScoreEndsWithTheEndingAndSomeFlagsOutliveTheGame) {
    Homestead home;
    Player& player = home.GetPlayer();
    player.AddMoney(Player::MONEY_TYPE_GUEST, 1000);
    player.EventFlagOn(Player::FLAG_ENDING);
    player.AddMoney(Player::MONEY_TYPE_GUEST, 1000);
    // The first 1000 on top of the 50 there at the start. The second 1000 comes after the ending
    // and no longer counts.
    EXPECT_EQ(home.State().sysSave_->lngs[SYSSAVEL_MONEY_HIGHSCORE], 1050);

    player.EventFlagOn(Player::FLAG_HIGH_SPEED);
    player.EventFlagOn(Player::FLAG_END);
    // A newly made player takes over the flags that outlive a game; the high speed is one of them,
    // the ending isn't.
    const Player next;
    EXPECT_TRUE(next.CheckEventFlag(Player::FLAG_HIGH_SPEED));
    EXPECT_FALSE(next.CheckEventFlag(Player::FLAG_ENDING));
    // This flag doesn't stay set even on the player that it was switched on for.
    EXPECT_FALSE(player.CheckEventFlag(Player::FLAG_END));
}

TEST(Player, AReleasedMonsterLeavesItsPenAndItsBoxIdToTheNext) {
    Homestead home;
    Player& player = home.GetPlayer();
    const Building& pen = *home.Put(Homestead::PEN, 2, 0).building_;
    // The starting monster has box id 0, so this one gets 1 and moves into the only pen. The next
    // gets 2 and finds no pen free.
    Tame(home, 1);
    EXPECT_EQ(Tame(home, 2)->boxID_, 2);
    EXPECT_EQ(pen.GetHouseHuman()->enemyModel_, player.enemyBox_[1]);
    Equip& stick = home.State().equipList_[0];
    stick.Add(1);
    const int owned = stick.GetNum();
    ASSERT_TRUE(player.enemyBox_[1]->Equip(&stick));
    player.GoodBayEnemy(1);
    // The count taken before equipping is reached again, so the released monster gives its stick
    // back.
    EXPECT_EQ(stick.GetNum(), owned);
    EXPECT_EQ(home.State().humans_[HUMAN_ENEMY].Size(), 2);
    const Ref<Enemy> next = Tame(home, 3);
    // The lowest free id is used again, 1 and not 3, and the pen has been vacated for the
    // newcomer.
    EXPECT_EQ(next->boxID_, 1);
    EXPECT_EQ(pen.GetHouseHuman()->enemyModel_, next);
}

TEST(Player, TheFriendBonusNeedsAFullFrontLineOfOneElement) {
    Homestead home;
    Player& player = home.GetPlayer();
    const int kind = player.enemyBox_[0]->id_;
    // The same kind as the first monster, hence the same element. With slots 0, 2 and 3 filled
    // there is still a gap at 1, and the reserve doesn't close it.
    const Ref<Enemy> reserve = Tame(home, kind, 3);
    const Ref<Enemy> third = Tame(home, kind, 2);
    EXPECT_FALSE(player.SetEnemyFriend());
    Tame(home, kind, 1);
    EXPECT_EQ(player.GetForce()[2], third);
    EXPECT_TRUE(player.SetEnemyFriend());
    EXPECT_EQ(third->friend_, YES);
    EXPECT_EQ(reserve->friend_, NO);
    third->attribute_++;
    EXPECT_FALSE(player.SetEnemyFriend());
    third->attribute_--;
    third->battleHP_ = 0;
    EXPECT_FALSE(player.SetEnemyFriend());
    // Losing the bonus must also clear the mark on the members that are still fit.
    EXPECT_EQ(player.enemyBox_[0]->friend_, NO);
}

TEST(Player, MastersTakeTheFreeIdsAndHaveNoTwins) {
    Homestead home;
    Player& player = home.GetPlayer();
    // The second master of level 11 equals the first and is refused, which leaves ids 0, 1 and 2.
    // Id 1 is then freed and goes to the next master.
    for (const int level : {10, 11, 11, 12}) player.AddMaster(-1, "", 0, level, 0, 5);
    EXPECT_EQ(player.GetMasterSize(), 3);
    player.RemoveMaster(1);
    player.AddMaster(-1, "", 0, 13, 0, 5);
    EXPECT_EQ((*player.GetMaster(1))[Player::MASTER_PARAM_LV], 13);
}

TEST(Player, ItsRecordKeepsEverythingAndIsRefusedWhenCut) {
    Homestead home({.monsters = {1}, .flags = {Player::FLAG_GACHA_OK}});
    Player& player = home.GetPlayer();
    player.AddMaster(-1, "", 0, 10, 0, 5);
    player.AddReserveCasket(Player::CASKET_TYPE_WOOD, {1, 2, 3});
    player.AddMoney(Player::MONEY_TYPE_RUNNING, -20);
    player.captureEnemy_.Add(home.State().enemyList_[2].GetInitEnemy(4));
    player.delayEventStock_.Add(MakeRef<DelayEvent>(3));
    player.trophyEvent_.Add(MakeRef<Array<int>>(Array<int>{1, 2, 3}));
    // The index has to be set first, since it tells which island's map is loaded.
    player.searchIslandIndex_ = 1;
    player.LoadSearchMap();
    player.heliGoalHeight_ = 7;
    player.autoCapture_ = YES;
    const Bytes record = RecordOf(player);

    Player loaded(false);
    SavedBlock in(record);
    loaded.Load(in);
    loaded.LoadFinal();
    // Nothing may be left over: a field that Save writes and Load skips would show here or in the
    // comparison below.
    EXPECT_EQ(in.Available(), 0);
    EXPECT_TRUE(RecordOf(loaded) == record);
    EXPECT_EQ(loaded.GetSearchMap()->id_, 1);
    EXPECT_EQ(loaded.coinHistory_.at(0).after, Player::START_GOLD_NUM);

    // A cut near the start, in the middle and just one byte before the end: each has to throw,
    // rather than yield a half-filled player.
    for (const size_t length : {size_t{9}, record.size() / 2, record.size() - 1}) {
        const Bytes part(record.begin(), record.begin() + length);
        SavedBlock cut(part);
        EXPECT_THROW(Player(false).Load(cut), Exception) << length;
    }
}

TEST(Player, AGuestsRecordKeepsItsQueueAndItsHistory) {
    Homestead home;
    Human guest(Human::TYPE_GUEST, 16);
    guest.SetMap(home.GetPlayer().GetHomeMap());
    guest.guestActHistory_.Add({3, 4});
    guest.visitQueueIndex_ = 2;
    guest.AddCommandVisitQueueWait();
    const Bytes record = RecordOf(guest);
    // The parts add up to 122 bytes. A field that is added to or dropped from the record changes
    // this sum, even when saving and loading still agree with each other.
    EXPECT_EQ(record.Length(),
              73 + 4 + 9 + 8 + 6 + 4 + 9 + 9);  // head, script, stamina and home, visits, history, queue

    Human loaded;
    SavedBlock in(record);
    loaded.Load(in);
    loaded.DeserializeFinal();
    EXPECT_TRUE(RecordOf(loaded) == record);
}

}  // namespace
}  // namespace sorel::game

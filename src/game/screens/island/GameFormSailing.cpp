// The monsters that a voyage meets, at sea or in the sky.
#include "game/battle/BattleForm.h"
#include "game/ids/Sounds.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/island/SeaEncounter.h"
#include "game/state/AppData.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/Island.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {

namespace {

using Foe = SeaEncounter;

constexpr int NONE_PLANNED = -1;
constexpr int STAGE_SEA = 12, STAGE_SKY = 13;

bool IsFlying(const Player& player) { return player.human_->moveState_ == Map::C3TYPE_SKY; }

// True when its time has come.
bool CountDownToEncounter(Player& player) {
    int& steps = player.mapApperEnemyCount_;
    // A count is drawn only when none is planned, so taking off or landing midway keeps the old
    // one. A drawn 200 makes 200 calls return false, this one included, and the 201st returns
    // true.
    if (steps == NONE_PLANNED) steps = AppData::GetRand(IsFlying(player) ? 100 : 200, 400);
    if (--steps >= 0) return false;
    steps = NONE_PLANNED;
    return true;
}

Ptr<Island> GetWatersOwner(const AppData& apdat) {
    const Human& hero = *apdat.player_->human_;
    const auto [xi, yi] = WorldMap::GetCellLocation(hero.x_, hero.y_);
    const Ref<WorldChip> chip = apdat.worldMap_->GetAryMapChip(xi, yi);
    return chip ? chip->GetIsland() : nullptr;
}

// The passes are bounded for a table in which no row has a chance.
std::optional<int> ChooseGroup(const Array<Array<int>>& table) {
    enum { GROUP, CHANCE };
    constexpr int MOST_PASSES = 1000;
    // Each pass starts at the top, which favours the earlier rows: if two rows each passed half
    // the time, the first would win two choices in three. An empty table also ends in nullopt.
    for (int pass = 0; pass < MOST_PASSES; pass++) {
        for (const Array<int>& row : table) {
            if (PassesChance(row[CHANCE])) return row[GROUP];
        }
    }
    return std::nullopt;
}

// A monster either lurks below the strip just ahead, or races in from one of its ends.
void PlaceMonster(Array<int>& foe, const Player& player) {
    const bool races = player.human_->moveState_ == Map::C3TYPE_SEA && AppData::GetRand(100) <= 50;
    foe[Foe::WAITING] = !races;
    // Counted down from the strip's top, whose scene is 31 high: 30 is at the waterline, and 110
    // is out of sight until DrawMonster lifts it.
    foe[Foe::HEIGHT] = races ? 30 : 110;
    foe[Foe::DIRECTION] = Human::DIR_LEFT;
    if (!races) {
        foe[Foe::POSITION] = Foe::ToStrip(player.sailingMoveLengthNow_) + (IsFlying(player) ? 70 : 60);
    } else if (AppData::GetRand(100) <= 50) {
        foe[Foe::POSITION] = Foe::ToStrip(player.sailingMoveLengthMax_) + 240;
    } else {
        foe[Foe::POSITION] = -200;
        foe[Foe::DIRECTION] = Human::DIR_RIGHT;
    }
}

// Without an owner of the waters or a group, mapEnemy_ stays empty, and ProSailing plans another
// countdown at its next call.
void SendMonster(AppData& apdat) {
    Player& player = *apdat.player_;
    const Ptr<Island> island = GetWatersOwner(apdat);
    if (!island) return;
    const std::optional<int> group = ChooseGroup(IsFlying(player) ? island->skyEnemy_ : island->seaEnemy_);
    if (!group) return;

    Array<int> foe(Foe::LENGTH);
    PlaceMonster(foe, player);
    foe[Foe::LEADER] = apdat.groupList_[*group].GetGroupLeader();
    foe[Foe::NOT_MET] = 1;
    foe[Foe::GROUP] = *group;
    // Taken now, so the battle keeps this level even if the vessel is in another island's waters
    // by then.
    foe[Foe::LEVEL] = IsFlying(player) ? island->skyLv_ : island->seaLv_;
    player.mapEnemy_.Add(MakeRef<Array<int>>(std::move(foe)));
}

// True when it has reached the vessel.
bool Approach(Array<int>& foe, const Player& player) {
    constexpr int RACING_SPEED = 6;
    const bool waits = foe[Foe::WAITING] != 0;
    if (!waits) foe[Foe::POSITION] += foe[Foe::DIRECTION] == Human::DIR_RIGHT ? RACING_SPEED : -RACING_SPEED;
    const int distance = std::abs(Foe::ToStrip(player.sailingMoveLengthNow_) + Foe::HOME_SHORE - foe[Foe::POSITION]);
    // DrawMonster animates by this counter, so a lurker starts to rise within 60 pixels of the
    // vessel, before it can hit at 20.
    if (!waits || distance <= 60) foe[Foe::COUNTER]++;
    // A racer moves 6 a call, besides what the vessel sails. The two would have to close by more
    // than 33 in one call to jump over the range from -16 to 16.
    if (distance <= (waits ? 20 : 16)) foe[Foe::NOT_MET] = 0;
    return foe[Foe::NOT_MET] == 0;
}

void StartBattle(AppData& apdat, const Array<int>& foe) {
    constexpr int ANY_TIME_OF_DAY = -1;
    Player& player = *apdat.player_;
    const Ref<Course> waters = MakeRef<Course>();
    waters->areaTmpLv_ = foe[Foe::LEVEL];
    waters->attribute_ = IsFlying(player) ? Enemy::ATTRIBUTE_WIND : Enemy::ATTRIBUTE_WATER;
    waters->battleBack_ = IsFlying(player) ? STAGE_SKY : STAGE_SEA;
    BattleForm::Start(waters, apdat.groupList_[foe[Foe::GROUP]], ANY_TIME_OF_DAY, player.autoBattleMode_ == NO);
}

}  // namespace

// Countdown, approach and battle follow one another here. The count runs only while mapEnemy_ is
// empty, and during a battle both the count and the monster stand still.
bool GameForm::ProSailing() {
    Player& player = *apdat_->player_;
    if (player.frmBattle_) return false;
    if (player.human_->mapMoveMode_ == Human::MAP_MOVE_MODE_NONE) {
        // Outside a voyage the monster and the count both go, so the next voyage begins with a
        // fresh draw.
        player.mapEnemy_.Clear();
        player.mapApperEnemyCount_ = NONE_PLANNED;
    } else if (const Ref<Array<int>> foe = player.mapEnemy_.FirstElement(); !foe) {
        if (CountDownToEncounter(player)) SendMonster(*apdat_);
    } else if (Approach(*foe, player)) {
        apdat_->PlaySe(RESSND_SE_SLASH);
        StartBattle(*apdat_, *foe);
        player.mapEnemy_.RemoveElement(foe);
    }
    return false;
}

}  // namespace sorel::game

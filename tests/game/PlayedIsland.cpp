/*
 * Makes a saved game from a description, so that tests can start in the middle of play. A new game
 * is begun, its story silenced if wanted, and then land, buildings, inhabitants, clock and money
 * are set directly in AppData before it is saved. The order matters: a new game comes first since
 * all else changes it, and areas open before anything is built on them.
 */
#include "game/PlayedIsland.h"

#include <algorithm>

#include "game/island/map/Map.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

// Takes the first kind that is marked as a first companion, at level 1, and throws if none is.
Ref<Enemy> MakeFirstFriend(const AppData& apdat) {
    const auto kind = std::ranges::find(apdat.enemyList_, YES, &Enemy::firstFriend_);
    if (kind == apdat.enemyList_.end()) throw InvalidOperationException("No monster can be the first companion.");
    const Ref<Enemy> monster = (*kind).GetInitEnemy(1);
    monster->name_ = "Pettaro";
    return monster;
}

void SetClockAndPurses(AppData& apdat, const PlayedIsland& island) {
    Array<int>& ints = apdat.save_->ints;
    ints[SAVEI_YEAR] = island.year;
    ints[SAVEI_MONTH] = island.month;
    // The time of day is a single number, made of hours and minutes.
    ints[SAVEI_SEC] = island.hour * TIME_HOUR + island.minute * TIME_MINUTE;
    apdat.player_->money_ = island.money;
    apdat.player_->researchPoint_ = {island.food, island.wood, island.medals};
}

// Looks for the open cell nearest to the first house that can take the model, counting steps along
// both axes: 3 across and 2 down make 5. Among equals the first one found stays. Throws when
// nothing fits.
Ref<MapChip> FindSite(const Map& map, ChipModel& model) {
    const MapChip& home = *map.housePos_[0];
    const auto distance = [&](const MapChip& chip) {
        return std::abs(chip.GetAX() - home.GetAX()) + std::abs(chip.GetAY() - home.GetAY());
    };
    Ref<MapChip> site;
    for (const Ref<MapChip>& chip : map.GetOpenChips()) {
        if (chip->CheckBuild(&model) && (!site || distance(*chip) < distance(*site))) site = chip;
    }
    if (!site) throw InvalidOperationException("The played island has no room for a " + model.name_ + ".");
    return site;
}

void Build(AppData& apdat, const PlayedIsland& island) {
    Player& player = *apdat.player_;
    Map& map = *player.GetHomeMap();
    for (Area& area : apdat.areaList_) {
        if (!island.allAreasOpen || area.islandIndex_ != player.GetHomeIsland()->id_) continue;
        area.hide_ = NO;
        area.searchEnd_ = YES;
        area.forceBreak_ = area.break_;
    }
    // The map has to know the opened areas before sites are sought among its open cells.
    player.UpdataMapInfo();
    for (const auto& [model, x, y] : island.buildings) {
        // A negative x asks for a site near the house, otherwise the cell is given.
        const Ref<MapChip> site = x < 0 ? FindSite(map, apdat.chipModel_[model]) : map.GetAryMapChip(x, y, true);
        site->Destruct(map, model, true);
        // After each building, so that the next search sees what is still free.
        player.UpdataMapInfo();
    }
}

void Populate(AppData& apdat, const PlayedIsland& island) {
    for (const int character : island.residents) apdat.player_->AddMapResident(character);
    for (const int kind : island.monsters) {
        const Ref<Enemy> monster = apdat.enemyList_[kind].GetInitEnemy(1);
        // The kind counts as captured as well, to match the monster that goes into the box and
        // onto the map.
        apdat.enemyList_[kind].isCapture_ = YES;
        apdat.player_->AddEnemyBox(monster);
        apdat.player_->AddMapEnemy(monster);
    }
}

// An event that opens an area stays unheard: the load would else make up for the opening.
void SilenceStory(AppData& apdat) {
    for (FixEvent& event : apdat.eventList_) {
        event.termScript_ = {};
        const bool opensArea = AppData::SearchScript(event.moveScript_, FixEvent::EVENT_TYPE_AREA_OPEN) != nullptr;
        // An event that happens only once is counted as having happened. The others lose just
        // their condition script.
        if (event.oneLimit_ == YES && !opensArea) event.exeNum_ = 1;
    }
    // Events that were already waiting would otherwise still be played.
    apdat.player_->delayEventStock_.Clear();
}

}  // namespace

void SavePlayedIsland(const PlayedIsland& island) {
    AppData& apdat = AppData::GetInstance();
    // Seeding comes before anything is created, so the same description starts from the same
    // random numbers.
    AppData::Randomize(island.seed);
    apdat.NewGame(island.slot, MakeFirstFriend(apdat), "Eversummer", false, false);
    if (!island.story) SilenceStory(apdat);
    for (const int flag : island.flags) apdat.player_->EventFlagOn(flag);
    Build(apdat, island);
    Populate(apdat, island);
    SetClockAndPurses(apdat, island);
    // The extra step runs on the finished island and before saving, so it can change whatever was
    // set above and still be kept.
    if (island.more) island.more(apdat);
    apdat.SaveGame(true);
    apdat.SaveGame(false);
}

}  // namespace sorel::game

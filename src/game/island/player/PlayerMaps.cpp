/*
 * Answers which map and island the player and the view are on, keeps a cursor for each map slot
 * and brings derived values up to date after a map has changed. Maps count as the same when their
 * island ids match, even if they are separate objects. The home map slot has to be filled before
 * most of this is used, as it is the fallback for the current map and the source of the store
 * capacities.
 */
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"

namespace sorel::game {
namespace {

int SumCapacity(const Map::Chips& stores, int smallType) {
    int sum = 0;
    // A store of the given small type holds 30 and another one 100, so two small and one large
    // make 160.
    for (const Ref<MapChip>& store : stores) sum += store->GetModel().CheckType(smallType) ? 30 : 100;
    return sum;
}

// An empty slot on either side gives false, even when both are empty.
bool IsSameIsland(const Ref<Map>& a, const Ref<Map>& b) { return a && b && a->id_ == b->id_; }

}  // namespace

const Ref<Map>& Player::GetCurrentMap() const { return map_[currentMapIndex_] ? map_[currentMapIndex_] : GetHomeMap(); }

int Player::MapIndexOf(const Ref<Map>& map) const { return AppData::IndexOf(map_, map); }

bool Player::IsCurrentMapIsHome(const Ref<Map>& map) const { return IsSameIsland(map, GetHomeMap()); }

bool Player::IsCharHomeMap() const { return IsSameIsland(human_->map_, GetHomeMap()); }

bool Player::IsCharSearchMap() const { return IsSameIsland(human_->map_, GetSearchMap()); }

Ptr<Island> Player::GetCurrentIsland() const { return &AppData::GetInstance().islandList_[GetCurrentMap()->id_]; }

Ptr<Island> Player::GetHomeIsland() const {
    const Table<Island>& islands = AppData::GetInstance().islandList_;
    // Searches only until a home island is found and then relies on the remembered id. Without one
    // the id stays -1, and the next call searches again.
    for (int id = 0; tmpHomeIslandID_ == -1 && id < islands.Length(); id++) {
        if (islands.Has(id) && islands[id].homeIsland_ == YES) tmpHomeIslandID_ = id;
    }
    return islands.Find(tmpHomeIslandID_);
}

Ptr<Island> Player::GetSearchIsland() const { return AppData::GetInstance().islandList_.Find(searchIslandIndex_); }

// Depends on a research house standing on the home map, not on FLAG_RESEARCH_OK.
bool Player::IsReseachOk() const { return !GetHomeMap()->reseachHousePos_.IsEmpty(); }

void Player::UpdataMapInfo() {
    for (const Ref<Map>& map : map_) {
        if (map) map->UpdataMapInfo(false);
    }
    // Only stores on the home map count. Both limits must be set before the purses are adjusted
    // below, where adding 0 is enough to apply them.
    addFoodPointMax_ = SumCapacity(GetHomeMap()->foodStockPos_, ChipModel::TYPE_FOOD);
    addWoodPointMax_ = SumCapacity(GetHomeMap()->woodStockPos_, ChipModel::TYPE_MATERIAL);
    // What no longer fits into the stores is lost.
    for (const int purse : {WOOD, FOOD}) AddResearchPoint(RESEARCH_ADD_OTHER, purse, 0);

    AppData& apdat = AppData::GetInstance();
    apdat.worldMap_->UpdataMapInfo();
    apdat.frmGame_->ResetOffscreen();
}

Ref<Map> Player::LoadSearchMap() {
    if (searchIslandIndex_ == -1) return nullptr;
    const Ref<Map> map = map_[MAP_SEARCH] = Map::CreateMap(searchIslandIndex_, false);
    // Copies the map's own cursor into the player's fields, because GetCursor reads those for the
    // search slot.
    SetCursor(MAP_SEARCH, map->curX_, map->curY_);
    return map;
}

std::array<int, 2> Player::GetCursor() const {
    if (currentMapIndex_ == MAP_SEARCH) return {searchMapCursorX_, searchMapCursorY_};
    // With an empty MAP_TMP slot the home cursor is returned, in line with GetCurrentMap;
    // SetCursor ignores the call in that case.
    if (currentMapIndex_ == MAP_TMP && map_[MAP_TMP]) return {map_[MAP_TMP]->curX_, map_[MAP_TMP]->curY_};
    const Property& save = *AppData::GetInstance().save_;
    return {save.ints[SAVEI_CURSOR_X], save.ints[SAVEI_CURSOR_Y]};
}

void Player::SetCursor(int slot, int x, int y) {
    if (slot == MAP_HOME) {
        Property& save = *AppData::GetInstance().save_;
        save.ints[SAVEI_CURSOR_X] = x;
        save.ints[SAVEI_CURSOR_Y] = y;
    } else if (slot == MAP_SEARCH) {
        searchMapCursorX_ = x;
        searchMapCursorY_ = y;
    } else if (slot == MAP_TMP && map_[MAP_TMP]) {
        map_[MAP_TMP]->curX_ = x;
        map_[MAP_TMP]->curY_ = y;
    }
}

}  // namespace sorel::game

/*
 * Builds a map from its text in map.dat, saves and restores its buildings, and sorts its cells
 * into lists by use. LoadMap picks the text by the island's map index, UnPack makes the cells, and
 * UpdataMapInfo refreshes what is derived from them. The lists are rebuilt from scratch out of
 * allChips_, so they are out of date after a change to buildings or areas until
 * UpdatMapChipAddress runs again.
 */
#include <fmt/format.h>

#include <algorithm>

#include "base/util/StringUtil.h"
#include "codec/StreamUtil.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/ResChip.h"
#include "game/island/map/Map.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Island.h"
#include "game/state/lib/StringArrayStream.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"

namespace sorel::game {

namespace {

constexpr const char* LINE_END = "\r\n";

std::string ReadText(const JarInflater& jar, const std::string& name) {
    const std::optional<Bytes> data = jar.GetData(name);
    if (!data) throw IOException(fmt::format("map.dat has no file {}.", name));
    return StringUtil::GetString(*data);
}

void PutCursorOn(Map& map, const MapChip& chip) {
    const auto [x, y] = chip.GetCenter();
    map.curX_ = x;
    map.curY_ = y;
}

// For a finished building on open land.
void AddToLists(Map& map, const Ref<MapChip>& chip, const ChipModel& model) {
    const auto is = [&](int type) { return model.CheckOriginalType(type); };
    constexpr int LAMPS[] = {CHIP_MODEL_LIGHTHOUSE, CHIP_MODEL_TORCH, CHIP_MODEL_MOTH_LAMP};
    if (std::ranges::find(LAMPS, model.id_) != std::end(LAMPS)) map.lightChip_.Add(chip);
    if (is(ChipModel::TYPE_HOME)) map.housePos_.Add(chip);
    if (is(ChipModel::TYPE_ENEMY_HOUSE)) map.enemyHousePos_.Add(chip);
    if (is(ChipModel::TYPE_MATERIAL) || is(ChipModel::TYPE_MATERIAL_2)) map.woodStockPos_.Add(chip);
    if (is(ChipModel::TYPE_FOOD) || is(ChipModel::TYPE_FOOD_2)) map.foodStockPos_.Add(chip);
    if (is(ChipModel::TYPE_RESEARCH)) map.reseachHousePos_.Add(chip);
    // A hotel stays out of tourPos_ even when it has a guest price. The other tests don't exclude
    // each other, so a building can stand in several lists.
    if (is(ChipModel::TYPE_HOTEL)) {
        map.hotelPos_.Add(chip);
    } else if (model.guestPrice_ > 0) {
        map.tourPos_.Add(chip);
    }
    if (model.IsMenuShopChip()) map.menuShop_.Add(chip);
}

}  // namespace

Ref<Map> Map::CreateMap(int index, bool createBuild) {
    const Ref<Map> map = MakeRef<Map>();
    map->LoadMap(index, createBuild);
    // Each wharf moves the cursor in turn, so the last one keeps it. Without a wharf the cursor
    // isn't touched.
    for (const Ref<MapChip>& wharf : map->ports_[ChipModel::VEHICLE_PORT_WHARF]) PutCursorOn(*map, *wharf);
    return map;
}

void Map::LoadMap(int index, bool createBuild) {
    // Set before UnPack, whose error message names the island by it.
    id_ = index;
    const int mapIndex = AppData::GetInstance().islandList_[index].mapIndex_;
    const JarInflater jar(RecordStore::ReadRecord(RS_RESOURCE, RSRES_MAP));
    const Array<std::string> names = StringUtil::Split(ReadText(jar, "list.inf"), LINE_END, true);
    if (mapIndex < 0 || mapIndex >= names.Length()) {
        throw FormatException(fmt::format("Island {} names map {}, which list.inf of map.dat lacks.", index, mapIndex));
    }
    UnPack(ReadText(jar, names[mapIndex]), createBuild);
    UpdataMapInfo(true);
}

void Map::UnPack(const std::string& dat, bool createBuild) {
    const Array<std::string> lines = StringUtil::Split(dat, LINE_END);
    StringArrayStream head(lines[0], ",");
    const int rows = head.GetInt();
    const int columns = head.GetInt();
    // The text needs one line for the size and one for each cell, so 20 by 30 takes at least 601
    // lines. The test comes before Dispose, so a bad text throws while the old cells are still in
    // place.
    if (rows < 1 || rows > MAX_SIDE || columns < 1 || columns > MAX_SIDE || lines.Length() <= rows * columns) {
        throw FormatException(
            fmt::format("The map of island {} has {} lines for {} by {} cells.", id_, lines.Length(), rows, columns));
    }

    Dispose();
    mapchips_ = Array<Array<Ref<MapChip>>>(rows, Array<Ref<MapChip>>(columns));
    allChips_.Resize(rows * columns);
    for (int i = 0; i < allChips_.Length(); i++) {
        // With 30 columns, i = 65 gives x = 5 and y = 2, read from lines[66] because lines[0]
        // holds the size.
        const int x = i % columns, y = i / columns;
        allChips_[i] = mapchips_[y][x] = MakeRef<MapChip>(x, y);
        allChips_[i]->UnPack(lines[1 + i], createBuild);
    }
    rows_ = rows;
    columns_ = columns;

    AdjustChip(true);
    UpdateMapChipView();
    UpdatMapChipAddress();
}

// No cell count is written. Load relies on the map text giving the same number of cells in the
// same order; otherwise it would read everything after the difference from the wrong place.
void Map::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, id_);
    for (const Ref<MapChip>& chip : allChips_) chip->Save(os);
}

Ref<Map> Map::Load(InputStream& is) {
    const Ref<Map> map = MakeRef<Map>();
    // The text supplies the ground and a first set of buildings, which the loop below replaces
    // with the saved ones. That is why the cells are adjusted and listed once more afterwards.
    map->LoadMap(StreamUtil::ReadInt(is), true);
    for (const Ref<MapChip>& chip : map->allChips_) chip->Load(is);
    map->AdjustChip(false);
    map->UpdateMapChipView();
    map->UpdatMapChipAddress();
    return map;
}

void Map::Dispose() {
    mapchips_ = {};
    allChips_ = {};
    rows_ = columns_ = 0;
    viewAreaX_ = viewAreaY_ = viewAreaW_ = viewAreaH_ = 0;
    touchedNodes_.clear();
    routeMap_ = {};
    InitDrawArea();
    // Runs when allChips_ is already empty, so it just clears the lists, and they keep no cell of
    // the old map alive.
    UpdatMapChipAddress();
}

void Map::UpdataMapInfo(bool sand) {
    UpdateMapChipView();
    AdjustChip(sand);
    UpdatMapChipAddress();
    InitDrawArea();
    ColParam(false);
    for (const Ref<MapChip>& chip : allChips_) chip->UpdateNeighborRouteCost(*this);
}

void Map::UpdatMapChipAddress() {
    livingChipsKnown_ = false;
    for (Chips& ports : ports_) ports.Clear();
    for (Chips* list : {&housePos_, &buildPos_, &tourPos_, &areaParent_, &enemyHousePos_, &woodStockPos_,
                        &foodStockPos_, &reseachHousePos_, &noLimitAreaParent_, &menuShop_, &hotelPos_, &lightChip_}) {
        list->Clear();
    }
    for (const Ref<MapChip>& chip : allChips_) {
        if (chip->areaParent_ == YES) {
            noLimitAreaParent_.Add(chip);
            // The parent of an area that is both hidden and unexplored stands only in
            // noLimitAreaParent_.
            if (!chip->IsAreaUnknown()) areaParent_.Add(chip);
        }
        // While under construction, a building is listed in buildPos_ but not by its use or as a
        // port, so it joins those lists only when they are rebuilt after it is finished.
        if (chip->building_ && chip->building_->IsBuild()) {
            buildPos_.Add(chip);
        } else if (!chip->IsAreaHidden()) {
            const ChipModel& model = chip->GetModel();
            const int port = model.GetVehiclePort();
            // A port counts as soon as its area isn't hidden, whereas the lists in AddToLists also
            // want the area explored.
            if (port != ChipModel::VEHICLE_PORT_NONE) ports_[port].Add(chip);
            if (!chip->IsAreaUnexplored()) AddToLists(*this, chip, model);
        }
    }
}

// Takes the first wharf, unlike CreateMap, and leaves the cursor at 0, 0 when there is none.
void Map::SetWharfCurPos() {
    curX_ = curY_ = 0;
    const Chips& wharves = ports_[ChipModel::VEHICLE_PORT_WHARF];
    if (!wharves.IsEmpty()) PutCursorOn(*this, *wharves[0]);
}

}  // namespace sorel::game

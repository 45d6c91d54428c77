/*
 * Reads the rows of what a cell can hold, keeps the player's stock of each, draws them and picks
 * what they yield. A harvest takes two draws: GetHarvestReserve picks an entry of harvest_, and
 * GetHarvest then picks a yield row of the good which that entry names. Highways, tracks and
 * stations depend on the player's event flags, but only where CheckType is asked; code that reads
 * type_ itself sees the real type.
 */
#include "game/state/data/ChipModel.h"

#include "game/ids/ResWindow.h"
#include "game/island/player/Player.h"
#include "game/state/data/Harvest.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {
namespace {

// What the map shows until the route that it belongs to has opened.
bool IsClosedRoute(const AppData& game, int type) {
    // Without a player there are no flags to ask, and the routes count as open.
    if (!game.player_) return false;
    // Tracks and stations share the railway's flag, so they open together.
    return !game.player_->CheckEventFlag(type == ChipModel::TYPE_PAVED_ROAD ? Player::FLAG_ROAD_OK
                                                                            : Player::FLAG_RAIL_ROAD_OK);
}

}  // namespace

Ref<ChipModel> ChipModel::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<ChipModel> row = MakeRef<ChipModel>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->menuTypeID_ = cells.GetByte();
    row->sortID_ = cells.GetInt();
    row->type_ = cells.GetByte();
    row->heightType_ = cells.GetByte();
    row->seb_ = cells.GetInt();
    row->walkCost_ = cells.GetInt();
    row->typeIcon_ = cells.GetByte();
    row->removeChip_ = cells.GetFlag();
    row->buildInfo_ = cells.GetInt();
    row->buildPlace_ = cells.GetInt();
    row->firstGet_ = cells.GetInt();
    row->noNumLimit_ = cells.GetInt();
    row->buildCost_ = cells.GetInt();
    row->buildTime_ = cells.GetInt();
    row->harvestTime_ = cells.GetInt();
    row->useSurvivalItem_ = cells.GetInt();
    row->harvest_ = cells.GetDoubleArray();
    row->param_ = cells.GetShortArray();
    row->inHide_ = cells.GetFlag();
    row->circleEffect_ = cells.GetFlag();
    row->guestBuilding_ = cells.GetFlag();
    row->guestPrice_ = cells.GetInt();
    row->maintenanceCost_ = cells.GetInt();
    row->shopRank_ = cells.GetInt();
    row->shopBuyPrice_ = cells.GetInt();
    row->shopSalePrice_ = cells.GetInt();
    row->explain_ = cells.GetString();
    row->houseHealPow_ = cells.GetInt();
    row->houseAddWorkPow_ = cells.GetInt();
    row->houseGrade_ = cells.GetInt();
    row->findEvMsg_ = cells.GetInt();
    // Both 0 and 1 in the table mean a build time of 1.
    if (row->buildTime_ == 0) row->buildTime_ = 1;
    return row;
}

void ChipModel::NewGame() {
    // Homes start without the mark of something new.
    new_ = ToFlag(type_ != TYPE_HOME);
    num_ = firstGet_;
    find_ = ToFlag(num_ > 0);
}

void ChipModel::Save(OutputStream& os) const {
    WriteFlag(os, new_);
    WriteFlag(os, find_);
    StreamUtil::WriteInt(os, num_);
}

void ChipModel::Load(InputStream& in) {
    new_ = ReadFlag(in);
    find_ = ReadFlag(in);
    num_ = StreamUtil::ReadInt(in);
}

// The stock has no upper or lower bound here. Using up the last one leaves find_ set: 1 with an
// amount of -1 gives 0, still found.
void ChipModel::Add(int amount) {
    num_ += amount;
    if (num_ > 0) find_ = YES;
}

bool ChipModel::CheckType(int type) const {
    const bool isRoute = type_ == TYPE_PAVED_ROAD || type_ == TYPE_RAIL_ROAD || type_ == TYPE_STATION;
    // A closed station answers yes to TYPE_PERFECT_BLUE and no to TYPE_STATION, so a caller that
    // needs the real type must use CheckOriginalType.
    return type == (isRoute && IsClosedRoute(*apdat_, type_) ? TYPE_PERFECT_BLUE : type_);
}

bool ChipModel::IsNoAnimeModel() const {
    switch (type_) {
        case TYPE_ROAD:
        case TYPE_WHARF:
        case TYPE_BEACH:
        case TYPE_SEA:
        case TYPE_RIVER:
        case TYPE_PERFECT_BLUE:
            return true;
        default:
            return IsHouseChip() || IsExHarvestChip() || IsMenuShopChip();
    }
}

// Goes through CheckType, so a station whose line is closed is no port yet.
int ChipModel::GetVehiclePort() const {
    if (CheckType(TYPE_WHARF)) return VEHICLE_PORT_WHARF;
    if (CheckType(TYPE_HELIPORT)) return VEHICLE_PORT_HELIPORT;
    if (CheckType(TYPE_BUSSTOP)) return VEHICLE_PORT_BUSSTOP;
    if (CheckType(TYPE_STATION)) return VEHICLE_PORT_STATION;
    return VEHICLE_PORT_NONE;
}

int ChipModel::GetHarvestReserve() const {
    constexpr int TRIES = 1000;
    // Each try picks an entry evenly and then tests its chance, so the place in the table gives no
    // advantage. The limit ends the loop even if no entry ever passes.
    for (int i = 0; i < TRIES && IsHarvest(); i++) {
        const int entry = AppData::GetRandInt(harvest_.Length());
        if (PassesChance(harvest_[entry][HARVEST_CHANCE])) return entry;
    }
    // Also the answer when harvest_ is empty, so ask IsHarvest before using it as an index.
    return 0;
}

// Unlike the draw of an entry, this tries the rows from the top, which favours the early ones: of
// two rows that each pass half the time, the first comes up in two cases of three.
int ChipModel::GetHarvest(int entry) const {
    constexpr int PASSES = 100;
    try {
        const Array<Array<int>>& yields = apdat_->harvestList_[harvest_[entry][HARVEST_ID]].script_;
        // A good with a single row gives row 0 without testing its chance.
        for (int pass = 0; pass < PASSES && yields.Length() > 1; pass++) {
            for (int row = 0; row < yields.Length(); row++) {
                if (PassesChance(yields[row][Harvest::YIELD_CHANCE])) return row;
            }
        }
    } catch (const std::exception& error) {
        Swallow(error, "the harvest of " + name_);
    }
    return 0;
}

Array<int> ChipModel::GetHarvestList() const {
    if (!IsHarvest()) return {};
    Array<int> amounts(Harvest::HARVEST_TYPE_END);
    for (const Array<int>& entry : harvest_) {
        // Entries are alternatives, so their amounts are not added up: the largest of each kind
        // counts.
        for (const auto [kind, most] : apdat_->harvestList_[entry[HARVEST_ID]].GetHarvestInfo()) {
            amounts[kind] = std::max(amounts[kind], most);
        }
    }
    for (int& amount : amounts) {
        // Half of the most stands for the usual yield: 7 becomes 3, while 1 stays 1 so that the
        // kind doesn't vanish from the list.
        if (amount > 1) amount /= 2;
    }
    return amounts;
}

// A river's picture is its banks: the water is the sea's.
void ChipModel::Draw(Graphics& g, int x, int y) const {
    if (type_ == TYPE_RIVER) apdat_->resChip_->DrawSeb(g, x, y, apdat_->chipModel_[SEA_INDEX].seb_);
    apdat_->resChip_->DrawSeb(g, x, y, seb_);
}

void ChipModel::Draw(Graphics& g, int x, int y, int frame) const {
    // The frame applies to the banks alone; the sea beneath is drawn without one.
    if (type_ == TYPE_RIVER) apdat_->resChip_->DrawSeb(g, x, y, apdat_->chipModel_[SEA_INDEX].seb_);
    apdat_->resChip_->DrawSeb(g, x, y, seb_, frame);
}

void ChipModel::DrawHarvestIcon(Graphics& g, int entry, int x, int y) const {
    // An entry out of range, or one whose good isn't found, draws nothing.
    if (!AppData::CheckLength(harvest_, entry)) return;
    if (const Ptr<Harvest> good = apdat_->harvestList_.Find(harvest_[entry][HARVEST_ID])) good->DrawIcon(g, x, y);
}

void ChipModel::DrawType(Graphics& g, int x, int y) const {
    const auto tag = [&](int frame) { apdat_->resWindowItem_->DrawSeb(g, x, y, RESWINDOW_BUILDING_KIND, frame); };
    switch (type_) {
        case TYPE_HOME:
            return tag(FRAME_KIND_HOUSE);
        case TYPE_HOTEL:
            return tag(FRAME_KIND_HOTEL);
        case TYPE_FARM:
        // Enemy houses carry the farm's tag although IsHouseChip counts them as houses.
        case TYPE_ENEMY_HOUSE:
            return tag(FRAME_KIND_FARM);
        case TYPE_SHOP:
            return tag(FRAME_KIND_SHOP);
        case TYPE_TOUR:
            return tag(FRAME_KIND_SIGHT);
        default:
            return;
    }
}

int ChipModel::GetDepthHeight(int height) {
    constexpr int HIGHEST = 46;
    constexpr int CELL_HEIGHT = 29;
    // Height as a percentage of the highest, scaled to three quarters of a cell, with fractions
    // dropped at each division: 46 gives 100, then 29, then 21.
    return AppData::GetRatio(height, HIGHEST) * CELL_HEIGHT / 100 * 3 / 4;
}

}  // namespace sorel::game

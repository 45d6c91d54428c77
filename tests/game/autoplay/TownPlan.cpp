/*
 * Reads the home island once, in the constructor, and sorts its cells into free ones, built ones,
 * homes and ports. Most queries use these lists, so a plan must be made anew after the island
 * changes. The Place methods give Best a score for each candidate cell, and the weights for homes
 * and ports nearby decide where a thing belongs. CanBuild and BestModel choose what to build and
 * need no plan.
 */
#include "game/autoplay/TownPlan.h"

#include "game/island/people/Human.h"

namespace sorel::game::play {
namespace {

constexpr int GUEST_QUARTER = 8;  // cells from a port
// Best accepts only scores above this value, so a cell scored NEVER can't be chosen, even when it
// is the only one.
constexpr int NEVER = INT_MIN;

int CountAround(const MapChip& cell, bool (*test)(const MapChip&)) {
    return CountIf(TownPlan::Around(cell), [&](const Ref<MapChip>& next) { return test(*next); });
}

bool IsServed(const ChipModel& port) {
    if (port.CheckOriginalType(ChipModel::TYPE_BUSSTOP)) return Has(Player::FLAG_ROAD_OK);
    if (port.CheckOriginalType(ChipModel::TYPE_STATION)) return Has(Player::FLAG_RAIL_ROAD_OK);
    return true;
}

bool IsPort(const ChipModel& model) {
    return model.type_ == ChipModel::TYPE_WHARF || model.type_ == ChipModel::TYPE_BUSSTOP ||
           model.type_ == ChipModel::TYPE_STATION;
}

}  // namespace

TownPlan::TownPlan() {
    for (const Ref<MapChip>& cell : Home().AllChips()) {
        const ChipModel& model = cell->GetModel();
        if (IsPort(model)) ports_.push_back(cell);
        if (IsPort(model) && IsServed(model)) servedPorts.push_back(cell);
        // Ports are gathered before this test, so one without a building or within an area still
        // counts. IsHome may read building_, so it has to come after.
        if (!cell->building_ || cell->GetArea()) continue;
        (IsFree(*cell) ? free_ : built).push_back(cell);
        if (IsHome(*cell)) homes.push_back(cell);
    }
}

// Counts steps along the axes: (2, 3) and (5, 1) are 3 + 2 = 5 apart. Diagonal neighbours are 2
// apart, so a distance of 1 means a shared edge.
int TownPlan::Distance(const MapChip& a, const MapChip& b) {
    return std::abs(a.GetAX() - b.GetAX()) + std::abs(a.GetAY() - b.GetAY());
}

// Gives fewer than eight where a neighbour has no building or lies within an area.
TownPlan::Cells TownPlan::Around(const MapChip& cell) {
    Cells cells;
    for (const Ref<MapChip>& next : Home().GetSquare(cell, 1)) {
        if (next != &cell && next->building_ && !next->GetArea()) cells.push_back(next);
    }
    return cells;
}

bool TownPlan::IsFree(const MapChip& cell) {
    return cell.GetModel().CheckBuildInfo(ChipModel::BUILD_INFO_BUILD_OK) &&
           !cell.GetModel().CheckType(ChipModel::TYPE_ROAD);
}

// The cell must have a building unless its model is a house, because only then is building_ left
// unread.
bool TownPlan::IsHome(const MapChip& cell) { return cell.GetModel().IsHouseChip() || !cell.building_->IsEmptyHouse(); }

// Goes by the destruct model, whereas WithType goes by the type that stands there now.
int TownPlan::Count(int model) const {
    return CountIf(built, [&](const Ref<MapChip>& cell) { return cell->building_->GetDestructModel().id_ == model; });
}

TownPlan::Cells TownPlan::WithType(int type) const {
    Cells cells;
    std::ranges::copy_if(built, std::back_inserter(cells),
                         [&](const Ref<MapChip>& cell) { return cell->GetModel().type_ == type; });
    return cells;
}

TownPlan::Cells TownPlan::GuestBuildingsOf(const MapChip& port) const {
    Cells cells;
    for (const Ref<MapChip>& cell : built) {
        if (!cell->building_->IsShopChip() || IsHome(*cell)) continue;
        // Each shop belongs to its nearest served port: distances 4 and 6 score -4 and -6, and the
        // first wins. On a tie the earlier port gets it, so no shop is counted twice.
        if (Best(servedPorts, [&](const MapChip& other) { return -Distance(other, *cell); }) == &port)
            cells.push_back(cell);
    }
    return cells;
}

Ref<MapChip> TownPlan::Best(const Cells& cells, const std::function<int(const MapChip&)>& score) const {
    Ref<MapChip> best;
    int highest = NEVER;
    for (const Ref<MapChip>& cell : cells) {
        if (const int points = score(*cell); points > highest) std::tie(best, highest) = std::pair(cell, points);
    }
    return best;
}

int TownPlan::NearnessToPorts(const MapChip& cell) const {
    int nearness = 0;
    // Ports 3 and 6 cells away give 5 and 2, so the result is 5; from 8 cells on it is 0. Ports
    // not yet served count too, which keeps their surroundings clear for later.
    for (const Ref<MapChip>& port : ports_) nearness = std::max(nearness, GUEST_QUARTER - Distance(cell, *port));
    return nearness;
}

Ref<MapChip> TownPlan::PlaceForHome() const {
    const Ref<MapChip> own = Me().human_->GetHouseChip();
    return Best(free_, [&](const MapChip& cell) {
        const int crops = CountAround(cell, [](const MapChip& next) { return next.GetModel().IsHarvest(); });
        // Room for crops counts up to five cells, so wide open ground gains nothing beyond that.
        // Fewer than two rules the cell out.
        const int room = std::min(CountAround(cell, IsFree) + crops, 5);
        if (room < 2) return NEVER;
        // Three free cells and one crop give 40 + 4 = 44. A home next door takes 8, a port 6 cells
        // away takes 20 and an own house 5 cells away takes 5, which leaves 11.
        return 10 * room + 4 * std::min(crops, 2) - 8 * CountAround(cell, IsHome) - 10 * NearnessToPorts(cell) -
               10 * cell.IsBeach() - (own ? Distance(cell, *own) : 0);
    });
}

Ref<MapChip> TownPlan::PlaceBeside(const MapChip& home) const {
    return Best(Around(home), [&](const MapChip& cell) {
        if (!IsFree(cell)) return NEVER;
        // The home itself is among the neighbours, so each candidate starts with 2. An edge cell
        // that also reaches a second home scores 4 - 1 = 3, a corner with one home 2 - 2 = 0, away
        // from ports and beach.
        return 2 * CountAround(cell, IsHome) - 3 * NearnessToPorts(cell) - 6 * cell.IsBeach() - Distance(cell, home);
    });
}

Ref<MapChip> TownPlan::PlaceTouching(const Cells& receivers) const {
    if (receivers.empty()) return nullptr;
    return Best(free_, [&](const MapChip& cell) {
        const auto touched = CountIf(receivers, [&](const Ref<MapChip>& other) { return Distance(cell, *other) == 1; });
        return touched == 0 ? NEVER : touched;
    });
}

Ref<MapChip> TownPlan::PlaceForGuests(const MapChip& port) const {
    constexpr int FURTHEST = 11;
    return Best(free_, [&](const MapChip& cell) {
        // Nearness weighs twice as much as a neighbouring home: 3 cells away beside one home
        // scores -7 and beats 4 cells away beside none, at -8.
        return Distance(cell, port) > FURTHEST ? NEVER : -2 * Distance(cell, port) - CountAround(cell, IsHome);
    });
}

Ref<MapChip> TownPlan::PlaceOutOfTheWay() const {
    return Best(free_, [&](const MapChip& cell) {
        // Free neighbours cost points so that open ground is kept for homes, and the beach, which
        // homes avoid, gains some. No free cell is ruled out here, so the result is null only when
        // none is left.
        return -10 * NearnessToPorts(cell) - 8 * CountAround(cell, IsHome) - 2 * CountAround(cell, IsFree) +
               5 * cell.IsBeach();
    });
}

bool CanBuild(const ChipModel& model) {
    // With noNumLimit_ at 1 a model is limited to its stock in num_; with other values the stock
    // doesn't matter.
    return model.find_ == YES && model.removeChip_ == NO && (model.noNumLimit_ != 1 || model.num_ > 0);
}

Ptr<const ChipModel> BestModel(int type, int mostWood) {
    Ptr<const ChipModel> best;
    for (const ChipModel& model : World().chipModel_) {
        if (model.type_ != type || !CanBuild(model) || model.buildCost_ > mostWood) continue;
        // On equal cost the earlier model stays. The result is null when nothing of the type is
        // within reach.
        if (!best || model.buildCost_ > best->buildCost_) best = &model;
    }
    return best;
}

}  // namespace sorel::game::play

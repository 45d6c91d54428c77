#include "game/island/people/HumanGuestChoice.h"

#include "game/island/people/Human.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/RowTools.h"

namespace sorel::game::humans {

namespace {

using Rings = std::map<int, Map::Chips>;  // the candidates by their distance

constexpr int SHORT_WALK = 7;  // cells, below which a guest doesn't ask whether it will get there
constexpr int PLAIN_WALK_COST = 2;
constexpr int FALLBACK_ROUNDS = 10;

std::optional<int> GetRouteCost(const Human& guest, const MapChip& goal) {
    constexpr int FREE_CELLS = 2;  // at the end of the route
    Map& map = *guest.map_;
    const auto [fromX, fromY] = Map::GetCellLocation(guest.x_, guest.y_);
    const int x = goal.GetAX(), y = goal.GetAY();
    RouteMap& nodes = map.GetRouteMap(Map::C3TYPE_GUEST, fromX, fromY, x, y, Human::DIR_DOWN, false);
    Ptr<RouteNode> node = nodes[y][x].IsReached() ? &nodes[y][x] : AppData::GetNearNeighborNode(map, nodes, x, y, -1);
    if (!node) return std::nullopt;

    int cost = PLAIN_WALK_COST;
    for (int cells = 1; node->HasFrom() && cells < map.AllChips().Length(); cells++) {
        node = &nodes[node->fromY_][node->fromX_];
        const int walkCost = map.GetAryMapChip(node->x_, node->y_, true)->GetModel().walkCost_;
        if (cells >= FREE_CELLS) cost += walkCost < 1 ? PLAIN_WALK_COST : walkCost;
    }
    return cost;
}

Ref<MapChip> FindCheapestWithinStamina(const Human& guest, const Map::Chips& ring) {
    Ref<MapChip> cheapest;
    int least = INT_MAX;
    for (const Ref<MapChip>& chip : ring) {
        const std::optional<int> cost = GetRouteCost(guest, *chip);
        if (!cost || *cost >= least || guest.moveHP_ <= Map::NORMAL_ONE_STEP_TIME * *cost) continue;
        cheapest = chip;
        least = *cost;
    }
    return cheapest;
}

Ref<MapChip> FindNearest(const Human& guest, const Rings& rings) {
    for (const auto& [distance, ring] : rings) {
        if (distance == 0) continue;
        const Ref<MapChip> chip = distance < SHORT_WALK ? DrawOneOf(ring) : FindCheapestWithinStamina(guest, ring);
        if (chip) return chip;
    }
    return nullptr;
}

// Nearer ones are likelier.
Ref<MapChip> PickByChance(const Rings& rings) {
    for (int round = 0; round < FALLBACK_ROUNDS; round++) {
        for (const auto& [distance, ring] : rings) {
            const int chance = 95 - 5 * distance - 20 * (distance / 5);
            if (AppData::GetRandInt(101) <= (chance < 1 ? 5 : chance)) return DrawOneOf(ring);
        }
    }
    return nullptr;
}

}  // namespace

int GetCellDistance(const Human& guest, const MapChip& chip) {
    const auto [x, y] = Map::GetCellLocation(guest.x_, guest.y_);
    return std::abs(chip.GetAX() - x) + std::abs(chip.GetAY() - y);
}

Ref<MapChip> GetVisitChip(const Human& guest, const Map::Chips& candidates, bool longCut) {
    if (candidates.IsEmpty()) return nullptr;
    try {
        Rings rings;
        for (const Ref<MapChip>& chip : candidates) rings[GetCellDistance(guest, *chip)].Add(chip);
        if (const Ref<MapChip> nearest = FindNearest(guest, rings); nearest || longCut) return nearest;
        if (const Ref<MapChip> picked = PickByChance(rings)) return picked;
    } catch (const std::exception& error) {
        Swallow(error, "GetVisitChip");
    }
    return DrawOneOf(candidates);
}

}  // namespace sorel::game::humans

/*
 * Chooses a guest's next goal by sorting the candidates into rings of equal distance around its
 * cell. GetVisitChip first lets FindNearest go outwards ring by ring, with a route search only for
 * the farther ones. If that finds nothing and longCut isn't set, PickByChance draws with odds that
 * fall with the distance, and a plain draw among all candidates is the last resort.
 */
#include "game/island/people/HumanGuestChoice.h"

#include <algorithm>
#include <climits>

#include "game/island/people/Human.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/RowTools.h"

namespace sorel::game::humans {

namespace {

constexpr int SHORT_WALK = 7;  // cells, below which a guest doesn't ask whether it will get there
// Also stands in for cells whose model gives no walking cost of at least 1.
constexpr int PLAIN_WALK_COST = 2;
constexpr int FALLBACK_ROUNDS = 10;

// From (3, 4) to a chip at (6, 2) it is 3 + 2 = 5.
int GetDistance(const Map::XY& cell, const MapChip& chip) {
    return std::abs(chip.GetAX() - cell[0]) + std::abs(chip.GetAY() - cell[1]);
}

// The candidates by their distance. The nearest ring mostly decides.
class Rings {
public:
    // The largest int, so that std::min in Next can start from it and the loops can tell when no
    // ring is left.
    static constexpr int NONE = INT_MAX;

    Rings(const Human& guest, const Map::Chips& candidates)
        : candidates_(candidates), cell_(Map::GetCellLocation(guest.x_, guest.y_)) {}

    // The nearest ring beyond the given distance. Starting from -1 includes the guest's own cell,
    // starting from 0 leaves it out.
    int Next(int distance) const {
        int next = NONE;
        for (const Ref<MapChip>& chip : candidates_) {
            const int other = GetDistance(cell_, *chip);
            if (other > distance) next = std::min(next, other);
        }
        return next;
    }

    template <class Visit>
    void ForEachAt(int distance, Visit visit) const {
        for (const Ref<MapChip>& chip : candidates_) {
            if (GetDistance(cell_, *chip) == distance) visit(chip);
        }
    }

    Ref<MapChip> DrawOneAt(int distance) const {
        int count = 0;
        ForEachAt(distance, [&](const Ref<MapChip>&) { count++; });
        // The draw counts down over the ring in the same order: with three chips and a draw of 1,
        // the second is taken. The ring must not be empty.
        int before = AppData::GetRandInt(count);
        Ref<MapChip> drawn;
        ForEachAt(distance, [&](const Ref<MapChip>& chip) {
            if (before-- == 0) drawn = chip;
        });
        return drawn;
    }

private:
    const Map::Chips& candidates_;
    const Map::XY cell_;
};

std::optional<int> GetRouteCost(const Human& guest, const MapChip& goal) {
    constexpr int FREE_CELLS = 2;  // at the end of the route
    Map& map = *guest.map_;
    const auto [fromX, fromY] = Map::GetCellLocation(guest.x_, guest.y_);
    if (!map.CheckRange(fromX, fromY)) return std::nullopt;
    const int x = goal.GetAX(), y = goal.GetAY();
    RouteMap& nodes = map.GetRouteMap(Map::C3TYPE_GUEST, fromX, fromY, x, y, Human::DIR_DOWN, false);
    // The goal itself may be closed to walkers; then the route to a neighbouring cell counts
    // instead.
    Ptr<RouteNode> node = nodes[y][x].IsReached() ? &nodes[y][x] : AppData::GetNearNeighborNode(map, nodes, x, y, -1);
    if (!node) return std::nullopt;

    int cost = PLAIN_WALK_COST;
    // Follows the route backwards from the goal. The limit on cells ends the loop even if the
    // links should form a circle.
    for (int cells = 1; node->HasFrom() && cells < map.AllChips().Length(); cells++) {
        node = &nodes[node->fromY_][node->fromX_];
        const int walkCost = map.GetAryMapChip(node->x_, node->y_, true)->GetModel().walkCost_;
        // The goal and the cell before it are free. Four steps back over cells of cost 2 come to 2
        // + 3 * 2 = 8.
        if (cells >= FREE_CELLS) cost += walkCost < 1 ? PLAIN_WALK_COST : walkCost;
    }
    return cost;
}

Ref<MapChip> FindCheapestWithinStamina(const Human& guest, const Rings& rings, int distance) {
    Ref<MapChip> cheapest;
    int least = INT_MAX;
    rings.ForEachAt(distance, [&](const Ref<MapChip>& chip) {
        const std::optional<int> cost = GetRouteCost(guest, *chip);
        // The stamina has to exceed the time of the whole route; just enough isn't enough. Of
        // equal costs the first stays.
        if (!cost || *cost >= least || guest.moveHP_ <= Map::NORMAL_ONE_STEP_TIME * *cost) return;
        cheapest = chip;
        least = *cost;
    });
    return cheapest;
}

Ref<MapChip> FindNearest(const Human& guest, const Rings& rings) {
    // Short rings are drawn from without a route search, so a near goal is chosen whatever the
    // stamina. From SHORT_WALK on, a ring without an affordable route hands over to the next one.
    for (int distance = rings.Next(0); distance != Rings::NONE; distance = rings.Next(distance)) {
        const Ref<MapChip> chip =
            distance < SHORT_WALK ? rings.DrawOneAt(distance) : FindCheapestWithinStamina(guest, rings, distance);
        if (chip) return chip;
    }
    return nullptr;
}

// Nearer ones are likelier.
Ref<MapChip> PickByChance(const Rings& rings) {
    for (int round = 0; round < FALLBACK_ROUNDS; round++) {
        for (int distance = rings.Next(-1); distance != Rings::NONE; distance = rings.Next(distance)) {
            // Distance 3 gives 80, distance 7 gives 95 - 35 - 20 = 40. From 11 on the sum falls
            // below 1 and 5 is used, so far goals keep a small chance.
            const int chance = 95 - 5 * distance - 20 * (distance / 5);
            if (AppData::GetRandInt(101) <= (chance < 1 ? 5 : chance)) return rings.DrawOneAt(distance);
        }
    }
    return nullptr;
}

}  // namespace

int GetCellDistance(const Human& guest, const MapChip& chip) {
    return GetDistance(Map::GetCellLocation(guest.x_, guest.y_), chip);
}

Ref<MapChip> GetVisitChip(const Human& guest, const Map::Chips& candidates, bool longCut) {
    if (candidates.IsEmpty()) return nullptr;
    try {
        const Rings rings(guest, candidates);
        if (const Ref<MapChip> nearest = FindNearest(guest, rings); nearest || longCut) return nearest;
        if (const Ref<MapChip> picked = PickByChance(rings)) return picked;
    } catch (const std::exception& error) {
        Swallow(error, "GetVisitChip");
    }
    // Reached when ten rounds of chance have picked nothing, or after an exception.
    return DrawOneOf(candidates);
}

}  // namespace sorel::game::humans

/*
 * Answers small questions about the map and the clock: from which neighbour a cell is cheapest to
 * reach, and which part of the day it is.
 */
#include "game/ids/Common.h"
#include "game/ids/RecordSlots.h"
#include "game/island/map/Map.h"
#include "game/state/AppData.h"

namespace sorel::game {

namespace {

// The reached neighbour from which the cell is cheapest to enter, by one layer of its links.
Ptr<RouteNode> CheapestNeighbor(const MapChip& chip, RouteMap& nodeMap, int layer) {
    Ptr<RouteNode> cheapest;
    int64_t lowest = INT_MAX;
    for (int d = 0; d < 4; d++) {
        const int link = chip.neighborRouteCost_.at(layer)[d];
        // A negative link means that there is no way through on that side.
        if (link < 0) continue;
        RouteNode& node = nodeMap[chip.GetAY() + AppData::DIRECT1[d][1]][chip.GetAX() + AppData::DIRECT1[d][0]];
        // Added in 64 bits, so a very large node cost can't overflow and pass for the cheapest.
        const int64_t cost = int64_t{node.cost_} + link;
        // On a tie the earlier direction wins: 7 + 1 is kept over a later 5 + 3.
        if (!node.IsReached() || cost >= lowest) continue;
        lowest = cost;
        cheapest = &node;
    }
    return cheapest;
}

}  // namespace

Ptr<RouteNode> AppData::GetNearNeighborNode(const Map& map, RouteMap& nodeMap, int x, int y, int routeType) {
    const Ref<MapChip>& chip = map.GetAryMapChip(x, y, true);
    if (!chip) return nullptr;
    if (routeType != -1) return CheapestNeighbor(*chip, nodeMap, routeType);
    // With -1 the second layer is asked only if the first finds nothing, even if it would be
    // cheaper.
    const Ptr<RouteNode> node = CheapestNeighbor(*chip, nodeMap, MapChip::NROUTE_DFS);
    return node ? node : CheapestNeighbor(*chip, nodeMap, MapChip::NROUTE_DIJKSTRA);
}

// Returns the cell itself, not the neighbour, and null if no reached neighbour leads into it.
Ref<MapChip> AppData::GetLowestMapChip(const Map& map, RouteMap& nodeMap, int xi, int yi) {
    return GetNearNeighborNode(map, nodeMap, xi, yi, -1) ? map.GetAryMapChip(xi, yi, true) : nullptr;
}

int AppData::GetTimeZone() const {
    const int hour = save_->ints[SAVEI_SEC] / TIME_HOUR;
    // Hours 5 to 7 are early morning, 8 to 15 day, 16 to 18 evening, and the rest night.
    if (hour < 5 || hour >= 19) return TIME_ZONE_NIGHT;
    return hour < 8 ? TIME_ZONE_EARLY_MORNING : hour < 16 ? TIME_ZONE_DAY_TIME : TIME_ZONE_EVENING;
}

}  // namespace sorel::game

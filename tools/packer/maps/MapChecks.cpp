/*
 * Refuses maps that could not be played or drawn; the first problem found ends the check through
 * Fail. Conditions on a tile are passed around as Test functions: All collects the tiles that meet
 * one, and Flood finds those that can be reached over them. An island is checked from its wharf,
 * by sea to the border and by land to its areas, and the chart from the port of the first island.
 * Tiles and regions are compared by address, so they must come from the same map and the same
 * World.
 */
#include "packer/maps/MapChecks.h"

#include <algorithm>
#include <functional>
#include <set>

namespace sorel::packer {

namespace {

using Tile = GridMap::Tile;
using Tiles = std::vector<const Tile*>;
using Test = std::function<bool(const Tile*)>;

// Also takes null, a place outside the map, which is of no type; IsSea and CheckLine rely on that.
// The type is captured by value, since the test outlives the call.
Test OfType(const std::string& type) {
    return [=](const Tile* tile) { return tile != nullptr && tile->ground->Is("type", type); };
}

// Unlike OfType this needs a tile, so it suits All and Flood but not the bare result of At.
Test Flagged(const std::string& column) {
    return [=](const Tile* tile) { return tile->ground->Is(column); };
}

bool IsSea(const Tile* tile) { return OfType("sea")(tile) || OfType("offshore")(tile); }

// Keeps the order of the map, so the front is the leftmost tile of the topmost row that has one.
// Several checks below build on this.
Tiles All(const GridMap& map, const Test& test) {
    Tiles tiles;
    for (const Tile& tile : map.Tiles()) {
        if (test(&tile)) tiles.push_back(&tile);
    }
    return tiles;
}

const Tile& MainCell(const GridMap& map, const Row& region) {
    const Tiles main = All(map, [&](const Tile* tile) { return tile->region == &region && tile->isMain; });
    if (main.empty()) map.Fail(region.name + " needs a main cell: a capital letter");
    // Reports the second capital, as the first one counts.
    if (main.size() > 1) map.Fail(*main[1], region.name + " has a main cell already");
    return *main.front();
}

// All that can be reached from a tile over those that pass the test.
std::set<const Tile*> Flood(const GridMap& map, const Tile& start, const Test& passes) {
    // The start belongs to the result even if it fails the test itself, as a wharf does in a flood
    // over sea.
    std::set<const Tile*> reached = {&start};
    for (Tiles open = {&start}; !open.empty();) {
        const Tile* tile = open.back();
        open.pop_back();
        for (const Tile* next : map.Beside(*tile)) {
            // insert tells whether the tile is new, so each is opened once at most and the loop
            // ends.
            if (passes(next) && reached.insert(next).second) open.push_back(next);
        }
    }
    return reached;
}

// Every wharf needs its way to the border, but the first one is returned and serves as the start
// for the checks on land.
const Tile& CheckWharf(const GridMap& map) {
    const Tiles wharves = All(map, OfType("wharf"));
    if (wharves.empty()) map.Fail("needs a wharf");
    // A cell with fewer than four neighbours lies on the border. It must be sea, so a wharf at the
    // border doesn't pass by itself.
    const auto isBorder = [&](const Tile* tile) { return IsSea(tile) && map.Beside(*tile).size() < 4; };
    for (const Tile* wharf : wharves) {
        if (std::ranges::none_of(Flood(map, *wharf, IsSea), isBorder))
            map.Fail(*wharf, "no sea leads from the map's border to this wharf");
    }
    return *wharves.front();
}

// A beach has pictures for water at one edge, at two that meet, or at one corner.
void CheckBeach(const GridMap& map, const Tile& beach) {
    const auto isWater = [&](int dx, int dy) {
        const Tile* tile = map.At(beach.x + dx, beach.y + dy);
        // Outside the map counts as water here, though IsSea says no for null.
        return tile == nullptr || IsSea(tile);
    };
    const bool north = isWater(0, -1), south = isWater(0, 1), west = isWater(-1, 0), east = isWater(1, 0);
    const int corners = isWater(-1, -1) + isWater(1, -1) + isWater(-1, 1) + isWater(1, 1);
    // North and west together pass, north and south don't. Corners count only if no edge has
    // water: one passes, two fail. A beach without any water passes too.
    if ((north && south) || (west && east) || (!north && !south && !west && !east && corners > 1))
        map.Fail(beach, "a beach with water on opposite sides, or at two corners, has no picture");
    if (beach.height != 0) map.Fail(beach, "a beach is drawn only at height 0");
}

// Buses and trains have no picture for a turn.
void CheckLine(const GridMap& map, const Tile* start, int dx, int dy, const std::string& type,
               const std::string& stop) {
    const Tile* tile = start;
    size_t length = 0;
    // Stops at the first tile of another type or outside the map, where At gives null; length is
    // then the number of cells walked.
    for (; OfType(type)(tile); length++) tile = map.At(tile->x + dx, tile->y + dy);
    // The walked cells must be all of their type on the map: three rails in a column and then a
    // station pass, but a fourth rail elsewhere makes it 3 against 4 and fails.
    if (length == 0 || !OfType(stop)(tile) || length != All(map, OfType(type)).size()) {
        map.Fail("needs one straight line of " + type + " from its " + (dx != 0 ? "last cell" : "first row") +
                 " to a " + stop);
    }
}

void CheckHome(const GridMap& map, const Tile& wharf) {
    const Tiles homes = All(map, OfType("home"));
    // The player's home is the first in map order, so another home drawn further up takes its
    // place.
    if (homes.empty() || homes.front()->region != nullptr)
        map.Fail("its first home, the player's, must lie in no area");
    if (!IsSea(map.At(wharf.x, wharf.y + 1))) map.Fail(wharf, "the raft sets off south of the wharf: that must be sea");
    const int right = map.Columns() - 1, bottom = map.Rows() - 1;
    // On a map of 20 by 15 cells these are (18, 13), (19, 0) and (19, 13).
    for (const Tile* tile : {map.At(right - 1, bottom - 1), map.At(right, 0), map.At(right, bottom - 1)}) {
        if (!IsSea(tile)) map.Fail(*tile, "ferries come or go here: it must be sea");
    }

    const Tiles rails = All(map, OfType("rail"));
    // The walk starts in the top row above the first rail, so a railway that begins lower down
    // fails. Without rails the start is null and the length 0, which fails as well.
    CheckLine(map, rails.empty() ? nullptr : map.At(rails.front()->x, 0), 0, 1, "rail", "station");
    // The road runs west from the bottom right corner.
    CheckLine(map, map.At(right, bottom), -1, 0, "paved-road", "bus-stop");
    for (const char* type : {"wharf", "pier", "rail", "station", "paved-road", "bus-stop"}) {
        for (const Tile* tile : All(map, OfType(type))) {
            if (!tile->ground->Is("allows", "nothing"))
                tile->ground->Fail("must allow nothing: guests can't come without it", "allows");
        }
    }
}

}  // namespace

void CheckIslandMap(const World& world, const Row& island, const GridMap& map) {
    // Comes first, because the flood over land starts from this wharf.
    const Tile& wharf = CheckWharf(map);
    for (const Tile& tile : map.Tiles()) {
        if (OfType("beach")(&tile)) CheckBeach(map, tile);
        if (tile.region != nullptr && tile.region->Number("island") != island.id)
            map.Fail(tile, tile.region->name + " lies on another island");
    }
    // Whatever isn't sea counts as land to walk on, and heights play no part.
    const std::set<const Tile*> land = Flood(map, wharf, [](const Tile* tile) { return !IsSea(tile); });
    for (const int id : world.Naming("areas", "island", island)) {
        const Row& area = world.At("areas", id);
        // Also fails for an area of this island that isn't drawn on the map at all.
        const Tile& main = MainCell(map, area);
        if (!land.contains(&main)) map.Fail(main, "nobody can walk from the wharf to " + area.name);
        // A cell of the area is an entrance if a neighbour outside the area can be reached on
        // foot. Reaching the main cell doesn't prove this: an area that covers all the land, wharf
        // included, has no entrance.
        const auto isEntrance = [&](const Tile* tile) {
            const auto isOutside = [&](const Tile* next) { return next->region != &area && land.contains(next); };
            return tile->region == &area && std::ranges::any_of(map.Beside(*tile), isOutside);
        };
        if (All(map, isEntrance).empty()) map.Fail(main, area.name + " needs land beside it, from which to enter");
    }
    if (island.Is("home")) CheckHome(map, wharf);
}

void CheckChart(const World& world, const GridMap& chart) {
    const Tiles ports = All(chart, Flagged("port"));
    for (const Tile* port : ports) {
        if (port->region == nullptr) chart.Fail(*port, "a port must belong to an island");
    }
    std::set<const Tile*> sea;  // that can be reached from home, which is the first
    for (const Row& island : world["islands"]) {
        MainCell(chart, island);
        // Takes the island's first port in map order; its other ports aren't tested for a way by
        // sea.
        const auto port = std::ranges::find(ports, &island, &Tile::region);
        if (port == ports.end()) chart.Fail(island.name + " needs a port");
        // Filled in the first pass only, since a flood holds at least its start.
        if (sea.empty()) sea = Flood(chart, **port, Flagged("sea"));
        // Looks at the neighbours, because the port itself need not be sea. This also refuses a
        // home port without sea beside it, whose flood holds nothing but the port.
        if (std::ranges::none_of(chart.Beside(**port), [&](const Tile* tile) { return sea.contains(tile); }))
            chart.Fail(**port, "no sea leads from home to this port");
    }

    const Tile& home = MainCell(chart, world.At("islands", 0));
    const Tiles road = All(chart, Flagged("road")), rail = All(chart, Flagged("rail"));
    // In map order, a first and last cell in the same row put all between them in that row too,
    // and the first is the westernmost. It may lie in home's own column.
    if (road.size() < 2 || road.front()->y != road.back()->y || road.front()->x < home.x)
        chart.Fail("needs a road of two cells or more, in one row, east of home");
    const auto isOffLine = [&](const Tile* tile) { return tile->x != rail.front()->x || tile->y > home.y; };
    // The size is tested first, as isOffLine reads the first rail. A rail may lie in home's own
    // row but not below it.
    if (rail.size() < 2 || std::ranges::any_of(rail, isOffLine))
        chart.Fail("needs a railway of two cells or more, in one column, north of home");
}

}  // namespace sorel::packer

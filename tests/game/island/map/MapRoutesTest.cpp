/*
 * Checks the route searches of the island map and the world map. Walk draws a small map, searches
 * from its top-left cell and follows the nodes back from the end, so that a route can be compared
 * as a string of letters. Further tests hold a flood of the largest map against a plain search of
 * their own, and look at rings, neighbours and ships.
 */
#include <queue>
#include <random>

#include "game/island/map/SketchedMap.h"
#include "game/island/map/WorldMap.h"
#include "game/state/data/WorldChipModel.h"

namespace sorel::game {
namespace {

using XY = Map::XY;

class Routes : public SketchedMap {
protected:
    // The steps from the top-left cell as letters (up, right, down, left), or "none".
    static std::string Walk(const Sketch& sketch, XY to, int type = Map::C3TYPE_DEFAULT, int priorityDir = -1,
                            bool force = false) {
        const Ref<Map> map = Make(sketch);
        XY end;
        const RouteMap& nodes = map->GetRouteMap(type, 0, 0, to[0], to[1], priorityDir, force, &end);
        // The search writes the cell where the route ends to end, or -1 when there is none. That
        // cell lies next to the goal, not on it.
        if (end[0] == -1) return "none";
        std::string steps;
        for (const RouteNode* node = &nodes[end[1]][end[0]]; node->HasFrom();
             node = &nodes[node->fromY_][node->fromX_]) {
            const int dx = node->x_ - node->fromX_, dy = node->y_ - node->fromY_;
            // The nodes lead back towards the start, so each letter goes in front.
            steps.insert(0, dx > 0 ? "r" : dx < 0 ? "l" : dy > 0 ? "d" : "u");
        }
        return steps;
    }
};

TEST_F(Routes, LeadNextToTheGoalAroundWhatIsDear) {
    EXPECT_EQ(Walk({".."}, {1, 0}), "");
    // Down and then five to the right ends at (5,1), right below the goal; the straight way is
    // shorter but crosses the closed area.
    EXPECT_EQ(Walk({".aaa..", "......"}, {5, 0}), "drrrrr");
    EXPECT_EQ(Walk({".^^^..", "......"}, {5, 0}), "drrrrr");
    EXPECT_EQ(Walk({".aaa.."}, {5, 0}), "rrrr") << "through a closed area when there is no other way";
    EXPECT_EQ(Walk({"...~"}, {3, 0}), "rr");
    // Both routes take four steps; the preferred direction, 1 for right and 2 for down, picks
    // which comes first.
    EXPECT_EQ(Walk({"....", "....", "...."}, {3, 2}, Map::C3TYPE_DEFAULT, 1), "rrrd");
    EXPECT_EQ(Walk({"....", "....", "...."}, {3, 2}, Map::C3TYPE_DEFAULT, 2), "ddrr");
    TheArea().forceBreak_ = YES;
    EXPECT_EQ(Walk({".aaa..", "......"}, {5, 0}), "rrrr");
}

TEST_F(Routes, EachTravellerKeepsToItsWay) {
    EXPECT_EQ(Walk({".~.."}, {3, 0}), "none");
    EXPECT_EQ(Walk({".~.."}, {3, 0}, Map::C3TYPE_DEFAULT, -1, true), "rr");
    EXPECT_EQ(Walk({"~.~~", "~~~."}, {3, 0}, Map::C3TYPE_SEA), "drru");
    game.GetPlayer().EventFlagOn(Player::FLAG_RAIL_ROAD_OK);
    EXPECT_EQ(Walk({".=.."}, {3, 0}), "none") << "nobody crosses the track";
    EXPECT_EQ(Walk({"=~~~", "===~"}, {3, 1}, Map::C3TYPE_RAIL), "drr");
    // A guest goes 58 steps over grass but not 78, so its reach ends somewhere in between.
    EXPECT_EQ(Walk({std::string(60, '.')}, {59, 0}, Map::C3TYPE_GUEST), std::string(58, 'r'));
    EXPECT_EQ(Walk({std::string(80, '.')}, {79, 0}, Map::C3TYPE_GUEST), "none");
}

// On the largest map far more than 256 nodes wait at once.
TEST_F(Routes, AFloodOfTheLargestMapFindsTheLeastCosts) {
    std::mt19937 random(5);
    Sketch sketch(Map::MAX_SIDE, std::string(Map::MAX_SIDE, '.'));
    for (std::string& row : sketch) {
        for (char& cell : row) cell = "....rr^~a"[random() % 9];
    }
    sketch[60][60] = '.';
    const Ref<Map> map = Make(sketch);

    std::map<const MapChip*, int> least;
    // The queue hands out its greatest pair first, so costs go in negated: -3 comes before -5.
    // When a cell comes out for the first time its cost is the least, and the failed emplace skips
    // later copies.
    std::priority_queue<std::pair<int, const MapChip*>> open;
    for (open.push({0, map->mapchips_[60][60].Get()}); !open.empty();) {
        const auto [negativeCost, chip] = open.top();
        open.pop();
        if (!least.emplace(chip, -negativeCost).second) continue;
        for (int d = 0; d < 4; d++) {
            const Ref<MapChip>& next = map->GetNeighbor(*chip, d);
            if (!next || next->IsWater()) continue;
            open.push({negativeCost - chip->neighborRouteCost_[MapChip::NROUTE_DIJKSTRA][d], next.Get()});
        }
    }

    map->GetRouteMap(Map::C3TYPE_FORCE, 3, 3, 100, 100);  // nothing of an earlier search may stay
    const RouteMap& nodes = map->GetRouteMap(Map::C3TYPE_DEFAULT, 60, 60);
    for (const Ref<MapChip>& chip : map->AllChips()) {
        const RouteNode& node = nodes[chip->GetAY()][chip->GetAX()];
        ASSERT_EQ(node.IsReached(), least.contains(chip.Get()));
        if (!node.IsReached()) continue;
        // The map's own search may cost up to 199 more than the plain one, but never less.
        const int turns = node.cost_ - least[chip.Get()];
        ASSERT_TRUE(0 <= turns && turns < 200) << turns;
    }
}

TEST_F(Routes, RingsAndNeighboursOfAnUnreachedGoal) {
    const Ref<Map> map = Make({"....", ".~..", "...."});
    // The sea cell counts too, 20 for two steps; (2,1) is three steps away and already outside the
    // limit.
    RouteMap& rings = map->GetRouteMapDFS(0, 0, 3);
    EXPECT_EQ(rings[1][1].cost_, 20);
    EXPECT_FALSE(rings[1][2].IsReached());

    RouteMap& nodes = map->GetRouteMap(Map::C3TYPE_DEFAULT, 0, 0);
    EXPECT_FALSE(nodes[1][1].IsReached());
    EXPECT_EQ(AppData::GetNearNeighborNode(*map, nodes, 1, 1, -1), &nodes[0][1]) << "up comes before left";
    EXPECT_FALSE(AppData::GetLowestMapChip(*map, nodes, 4, 0));
}

TEST_F(Routes, AShipGoesAroundLandUnlessItMust) {
    const int sea = WorldChipModel::SEA_INDEX;
    int land = 0;
    while (game.State().worldChipModelList_[land].sea_ == YES) land++;
    const auto costToGoal = [&](const std::string& cells) {
        std::string text = "0,2,4\n";
        for (const char cell : cells) text += fmt::format("{},0,-1,1\n", cell == '~' ? sea : land);
        WorldMap world;
        world.UnPack(text);
        return world.GetRouteMap(WorldMap::C3TYPE_SEA, 0, 0, 3, 0, true)[0][3].cost_;
    };
    // The way around the land takes five steps and costs 52. When land fills the column in both
    // rows, the ship goes straight through, three steps for 30.
    EXPECT_EQ(costToGoal("~.~~~~~~"), 52);
    EXPECT_EQ(costToGoal("~.~~~.~~"), 30);
}

}  // namespace
}  // namespace sorel::game

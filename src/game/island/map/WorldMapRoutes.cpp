/*
 * Searches the chart for cheapest ways, guided by an estimate when there is a goal. GetRouteMap
 * fills the map's one set of nodes, in which each reached cell names the cell it was entered from,
 * so a way is read backwards from the goal. GetNearNeighborNode finds where to begin when the goal
 * itself can't be entered. The start has to lie inside the grid.
 */
#include <cstdlib>

#include "game/island/map/WorldMap.h"
#include "game/state/AppData.h"
#include "game/state/data/WorldChipModel.h"

namespace sorel::game {

namespace {

constexpr int BARRED = INT_MAX;

}  // namespace

WorldMap::Nodes& WorldMap::GetRouteMap(int type, int x1, int y1, int x2, int y2, bool force) {
    Search(type, x1, y1, x2, y2);
    // Asks the goal's neighbours and not the goal, which may be barred itself, as a sea cell is
    // for a walker.
    if (force && x2 != -1 && !GetNearNeighborNode(routeMap_, x2, y2)) Search(C3TYPE_FORCE, x1, y1, x2, y2);
    return routeMap_;
}

void WorldMap::Search(int type, int x1, int y1, int x2, int y2) {
    if (routeMap_.empty()) routeMap_ = Nodes(GetHeightNum(), Array<Node>(GetWidthNum()));
    for (int y = 0; y < GetHeightNum(); y++) {
        int x = 0;
        for (Node& node : routeMap_[y]) node = {.x_ = x++, .y_ = y};
    }
    Node& start = routeMap_[y1][x1];
    start.cost_ = start.hcost_ = 0;
    routeQueue_.Start(start);

    while (!routeQueue_.IsEmpty()) {
        Node& from = routeQueue_.Take();
        from.queued_ = false;
        // Leaves the other cells as they are, so after a search with a goal a node may be
        // unreached only because nobody needed it.
        if (from.x_ == x2 && from.y_ == y2) return;
        for (const auto& step : AppData::DIRECT3) {
            const int x = from.x_ + step[0], y = from.y_ + step[1];
            const int cost = CheckRange(x, y) ? GetNodeCost(type, x, y, from) : BARRED;
            if (cost == BARRED) continue;
            // Ten for each step still to go along the axes: cost 30 at a cell 2 and 1 steps away
            // gives 60. Without a goal the search spreads evenly over all that can be reached.
            const int hcost = cost + (x2 == -1 ? 0 : ONE_STEP_COST * (std::abs(x - x2) + std::abs(y - y2)));
            Node& node = routeMap_[y][x];
            // An equal value passes, so the later of two equally good ways wins.
            if (hcost > node.hcost_) continue;
            node.fromX_ = from.x_;
            node.fromY_ = from.y_;
            node.cost_ = cost;
            node.hcost_ = hcost;
            if (!node.queued_) routeQueue_.Insert(node);  // one that waits keeps its place
            node.queued_ = true;
        }
    }
    // The start counts as unreached when it is sea and the route is for walkers.
    if (type == C3TYPE_DEFAULT && mapchips_[y1][x1]->GetModel()->sea_ == YES) start.cost_ = BARRED;
}

int WorldMap::GetNodeCost(int type, int x, int y, const Node& from) const {
    const WorldChip& chip = *mapchips_[y][x];
    const Ptr<WorldChipModel> model = chip.GetModel();
    if (!model) return BARRED;
    const int cost = from.cost_ + ONE_STEP_COST;
    // A turn costs 1 extra, which prefers the straighter of two equally long ways: from cost 20 it
    // is 30 straight on and 31 round a corner.
    const bool turns = from.HasFrom() && (x - from.x_ != from.x_ - from.fromX_ || y - from.y_ != from.y_ - from.fromY_);
    if (type == C3TYPE_SEA) return model->sea_ == YES ? cost + turns + chip.height_ : BARRED;
    // The remaining types, C3TYPE_FORCE among them, cross any cell that has a model.
    if (type != C3TYPE_DEFAULT) return cost;
    const bool cliff = std::abs(chip.height_ - mapchips_[from.y_][from.x_]->height_) > 1;
    return model->sea_ == YES || cliff ? BARRED : cost + turns;
}

Ptr<WorldMap::Node> WorldMap::GetNearNeighborNode(Nodes& nodes, int x, int y, Ptr<const Node> priority) {
    Ptr<Node> cheapest;
    for (const auto& step : AppData::DIRECT1) {
        const int nx = x + step[0], ny = y + step[1];
        if (ny < 0 || ny >= nodes.Length() || nx < 0 || nx >= nodes[0].Length()) continue;
        Node& node = nodes[ny][nx];
        // The preferred node wins even if it wasn't reached. It is compared by address, so it must
        // come from these same nodes.
        if (priority == &node) return &node;
        if (node.IsReached() && (!cheapest || node.cost_ < cheapest->cost_)) cheapest = &node;
    }
    return cheapest;
}

}  // namespace sorel::game

/*
 * Finds ways over the cells of an island. Each cell stores what a step to its four neighbours
 * costs, written ahead of time by UpdateNeighborRouteCost, and the searches read only these links.
 * GetRouteMap runs a RouteSearch towards a goal, while GetRouteMapDFS spreads evenly in rings.
 * Both leave their result in from links and costs, normally in the shared routeMap_, so a result
 * lasts only until the next search resets it.
 */
#include <algorithm>
#include <cstdlib>

#include "game/island/map/Map.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

constexpr int DIRECTIONS = 4;
// The searches skip a link below 0, so this can't be mistaken for a cost.
constexpr int16_t NO_LINK = -2;

// Added to a model's walk cost.
constexpr int COST_CLOSED_AREA = 1000;
// These surcharges count in steps, as they are multiplied by ONE_STEP_COST: a shore weighs as much
// as a detour of 100 free cells.
constexpr int COST_SHORE = 100;
constexpr int COST_CLIFF = 100;

constexpr int ESTIMATE_PER_CELL = 30;
constexpr int GUEST_PATIENCE = 70;  // queued nodes

RouteMap MakeNodes(int columns, int rows) {
    RouteMap nodes(rows, Array<RouteNode>(columns));
    for (int y = 0; y < rows; y++) {
        for (int x = 0; x < columns; x++) nodes[y][x] = RouteNode(x, y);
    }
    return nodes;
}

}  // namespace

// Tells the neighbours what the step onto this cell costs, so that it is worked out once and not four times.
void MapChip::UpdateNeighborRouteCost(const Map& map) {
    // The links that lead away from this cell are written by its neighbours' calls. After a change
    // of height they need a call too, because the cliff between both cells counts in either
    // direction.
    const ChipModel& model = GetModel();
    const int height = GetHeight();
    const Flag water = ToFlag(IsWater(model));
    int cost = model.walkCost_ + 1;
    if (IsAreaClosed()) cost += COST_CLOSED_AREA;
    if (IsBeach()) cost += COST_SHORE;

    for (int d = 0; d < DIRECTIONS; d++) {
        const Ref<MapChip>& next = map.GetNeighbor(*this, d);
        if (!next) {
            angleSea_[d] = NO;
            // No neighbour exists to write this entry, so the cell closes it itself.
            neighborRouteCost_[NROUTE_DFS][d] = neighborRouteCost_[NROUTE_DIJKSTRA][d] = NO_LINK;
            continue;
        }
        // The neighbour sees this cell from the opposite side: d = 1 gives 3, and d = 3 gives 1.
        const int back = (d + DIRECTIONS / 2) % DIRECTIONS;
        const int cliff = std::abs(next->GetHeight() - height) >= 2 ? COST_CLIFF : 0;
        next->angleSea_[back] = water;
        next->neighborRouteCost_[NROUTE_DFS][back] = Map::ONE_STEP_COST;
        next->neighborRouteCost_[NROUTE_DIJKSTRA][back] = static_cast<int16_t>((cost + cliff) * Map::ONE_STEP_COST);
    }
}

// One best-first search. The estimate may be too high, so a node that was taken can be reached and queued again.
class Map::RouteSearch {
public:
    RouteSearch(Map& map, int type, XY goal, int priorityDir)
        : map_(map), type_(type), goal_(goal), priorityDir_(priorityDir) {}

    // The goal or the neighbour of it that was reached; -1, -1 for none.
    XY Run(int startX, int startY) {
        // The order matters: the reset wipes the flags of the last search, and the goal must be
        // marked before the start is tested against it, as the start may already lie next to the
        // goal.
        map_.ResetRouteMap();
        MarkGoal();
        RouteNode& start = Touch(startX, startY);
        start.cost_ = start.hcost_ = 0;
        ConsiderAsGoal(start);
        map_.routeQueue_.Start(start);

        bool goalTaken = false;
        while (!map_.routeQueue_.IsEmpty()) {
            RouteNode& node = map_.routeQueue_.Take();
            node.flag_ = static_cast<int8_t>((node.flag_ & ~RouteNode::FLAG_QUEUE) | RouteNode::FLAG_FIX);
            goalTaken = goalTaken || (node.flag_ & RouteNode::FLAG_GOAL) != 0;
            // Because the estimate can mislead, the first goal node taken needn't be the cheapest.
            // The search goes on until a node comes up that costs no less than the best goal so
            // far. If that goal costs 60, a node of 50 is still expanded and one of 60 ends the
            // search.
            if (goalTaken && bestCost_ <= node.cost_) break;
            // A guest who gives up gets no route, even if a goal node was already offered.
            if (!Expand(node)) return {-1, -1};
        }
        if (best_ == nullptr) return {-1, -1};
        best_->flag_ |= RouteNode::FLAG_LAST_GOAL;
        return {best_->x_, best_->y_};
    }

private:
    bool HasGoal() const { return goal_[0] != -1; }

    RouteNode& Touch(int x, int y) {
        RouteNode& node = map_.routeMap_[y][x];
        // A node must be noted here before it is changed, or ResetRouteMap would miss it. A goal
        // node keeps INT_MAX until it is offered and may be noted twice, which only resets it
        // twice.
        if (node.hcost_ == INT_MAX) map_.touchedNodes_.push_back(&node);
        return node;
    }

    // It is enough to come next to the goal, which may be a cell that nobody can enter.
    void MarkGoal() {
        const Ref<MapChip>& goal = map_.GetAryMapChip(goal_[0], goal_[1], true);
        // Without a goal cell nothing is marked: the search spreads until the queue is empty and
        // reports -1, -1, but the route map is filled all the same.
        if (!goal) return;
        Touch(goal_[0], goal_[1]).flag_ |= RouteNode::FLAG_GOAL;
        for (int d = 0; d < DIRECTIONS; d++) {
            const Ref<MapChip>& next = map_.GetNeighbor(*goal, d);
            if (next) Touch(next->GetAX(), next->GetAY()).flag_ |= RouteNode::FLAG_GOAL;
        }
    }

    void ConsiderAsGoal(RouteNode& node) {
        // Has to run after each change of cost_. Among goal nodes of equal cost the first one
        // stays.
        if ((node.flag_ & RouteNode::FLAG_GOAL) == 0 || node.cost_ >= bestCost_) return;
        best_ = &node;
        bestCost_ = node.cost_;
    }

    bool IsOnFoot() const { return type_ == C3TYPE_DEFAULT || type_ == C3TYPE_GUEST; }

    // Tested on the cell that is left, not on the one entered. A rail route can therefore end
    // beside the track, on a cell of another kind, but can't go on from there.
    bool MayLeave(const ChipModel& model) const {
        if (IsOnFoot()) return !model.CheckType(ChipModel::TYPE_RAIL_ROAD);
        if (type_ == C3TYPE_RAIL) {
            return model.CheckType(ChipModel::TYPE_RAIL_ROAD) || model.CheckType(ChipModel::TYPE_STATION);
        }
        if (type_ == C3TYPE_ROAD) {
            return model.CheckType(ChipModel::TYPE_PAVED_ROAD) || model.CheckType(ChipModel::TYPE_BUSSTOP);
        }
        return true;
    }

    // On foot only land will do, for C3TYPE_SEA only water; the remaining types, C3TYPE_FORCE
    // among them, take both.
    bool MayEnter(bool water) const { return IsOnFoot() ? !water : type_ != C3TYPE_SEA || water; }

    bool IsTurn(const RouteNode& node, int direction) const {
        // The start has no step before it, so a preferred direction stands in: each other first
        // step counts as a turn.
        if (!node.HasFrom()) return priorityDir_ != -1 && direction != priorityDir_;
        const auto& step = AppData::DIRECT1[direction];
        return step[0] != node.x_ - node.fromX_ || step[1] != node.y_ - node.fromY_;
    }

    // False when a guest gives up.
    bool Expand(const RouteNode& node) {
        const MapChip& chip = *map_.mapchips_[node.y_][node.x_];
        if (!MayLeave(chip.GetModel())) return true;
        for (const int d : AppData::DIRECT3_DIR) {
            const int link = chip.neighborRouteCost_[MapChip::NROUTE_DIJKSTRA][d];
            if (link < 0 || !MayEnter(chip.angleSea_[d] == YES)) continue;
            // Counts entries into the queue, repeated ones included, so the guest stops after the
            // 71st.
            if (type_ == C3TYPE_GUEST && queued_ > GUEST_PATIENCE) return false;
            // Types that aren't on foot pay nothing for the step and 1 for a turn, so they get the
            // route with the fewest turns found. Turning back is a turn too, so a circle can't
            // come back at the same cost and go on forever.
            const int cost = node.cost_ + (IsOnFoot() ? link : 0) + (IsTurn(node, d) ? 1 : 0);
            Offer(node, node.x_ + AppData::DIRECT1[d][0], node.y_ + AppData::DIRECT1[d][1], cost);
        }
        return true;
    }

    void Offer(const RouteNode& from, int x, int y, int cost) {
        const int estimate = HasGoal() ? ESTIMATE_PER_CELL * (std::abs(x - goal_[0]) + std::abs(y - goal_[1])) : 0;
        RouteNode& node = Touch(x, y);
        // An equal offer is accepted, so the later of two equally dear routes sets the from link.
        // The estimate is fixed for each cell, hence cost_ can't rise here.
        if (cost + estimate > node.hcost_) return;
        node.fromX_ = from.x_;
        node.fromY_ = from.y_;
        node.cost_ = cost;
        node.hcost_ = cost + estimate;
        ConsiderAsGoal(node);
        if ((node.flag_ & RouteNode::FLAG_QUEUE) != 0) {
            // Relies on the lowered hcost_ set above to find the new place.
            map_.routeQueue_.MoveForward(node);
        } else {
            map_.routeQueue_.Insert(node);
            node.flag_ |= RouteNode::FLAG_QUEUE;
            queued_++;
        }
    }

    Map& map_;
    const int type_;
    const XY goal_;
    const int priorityDir_;
    RouteNode* best_ = nullptr;
    int bestCost_ = INT_MAX;
    int queued_ = 0;
};

void Map::ResetRouteMap() {
    if (routeMap_.empty()) routeMap_ = MakeNodes(columns_, rows_);
    // Resets only what the last search touched, which spares a pass over the whole island for a
    // short route.
    for (RouteNode* node : touchedNodes_) *node = RouteNode(node->x_, node->y_);
    touchedNodes_.clear();
}

RouteMap& Map::GetRouteMap(int type, int xi1, int yi1, int xi2, int yi2, int priorityDir, bool force, XY* goal) {
    XY reached = RouteSearch(*this, type, {xi2, yi2}, priorityDir).Run(xi1, yi1);
    if (force && xi2 != -1 && yi2 != -1 && reached[0] == -1) {
        // The second try passes each linked cell and starts from a fresh map, so nothing of the
        // failed one remains.
        reached = RouteSearch(*this, C3TYPE_FORCE, {xi2, yi2}, priorityDir).Run(xi1, yi1);
    }
    if (goal != nullptr) *goal = reached;
    return routeMap_;
}

RouteMap& Map::GetRouteMapDFS(int xi, int yi, int max, RouteMap* nodeMap) {
    std::vector<RouteNode*> foreignNodes;
    // The map's own nodes must go through ResetRouteMap, which keeps touchedNodes_ in step with
    // them.
    if (nodeMap == &routeMap_) nodeMap = nullptr;
    if (nodeMap != nullptr) {
        *nodeMap = MakeNodes(columns_, rows_);
    } else {
        ResetRouteMap();
    }
    RouteMap& nodes = nodeMap != nullptr ? *nodeMap : routeMap_;
    // The list is both the queue of the spread and, for the map's own nodes, the record for the
    // next reset.
    std::vector<RouteNode*>& reached = nodeMap != nullptr ? foreignNodes : touchedNodes_;
    const auto reach = [&](RouteNode& node, int cost) {
        node.cost_ = cost;
        node.flag_ = RouteNode::FLAG_FIX;
        reached.push_back(&node);
    };

    reach(nodes[yi][xi], 0);
    // max counts the start's ring: 5 reaches cells up to 4 steps away. Values below 2 still reach
    // the direct neighbours.
    const int lastRing = std::max(max, 2) - 1;
    for (size_t i = 0; i < reached.size() && reached[i]->cost_ / ONE_STEP_COST < lastRing; i++) {
        // Refers to the node in the map, not to the list's entry, so it stays valid while reach
        // lengthens the list.
        const RouteNode& from = *reached[i];
        const MapChip& chip = *mapchips_[from.y_][from.x_];
        for (int d = 0; d < DIRECTIONS; d++) {
            // These links cost one step wherever a neighbour exists, so water, cliffs and closed
            // areas don't hinder the spread.
            if (chip.neighborRouteCost_[MapChip::NROUTE_DFS][d] < 0) continue;
            RouteNode& node = nodes[from.y_ + AppData::DIRECT1[d][1]][from.x_ + AppData::DIRECT1[d][0]];
            if (node.IsReached()) continue;
            node.fromX_ = from.x_;
            node.fromY_ = from.y_;
            reach(node, from.cost_ + ONE_STEP_COST);
        }
    }
    return nodes;
}

int Map::GetPreferenceDirection(int x, int y) {
    enum { UP, RIGHT, DOWN, LEFT };
    const auto [column, row] = GetCellLocation(x, y);
    const auto [centreX, centreY] = GetCellCenter(column, row);
    const int across = TransormTopViewX(x, y) - TransormTopViewX(centreX, centreY);
    const int down = TransormTopViewY(x, y) - TransormTopViewY(centreX, centreY);
    // The larger offset from the cell's centre decides: 6 across and -4 down give RIGHT. A tie, as
    // at the centre itself, gives -1.
    if (std::abs(across) > std::abs(down)) return across > 0 ? RIGHT : LEFT;
    if (std::abs(across) < std::abs(down)) return down > 0 ? DOWN : UP;
    return -1;
}

}  // namespace sorel::game

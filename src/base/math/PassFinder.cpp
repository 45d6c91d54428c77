/*
 * Searches a grid from the cell with the lowest estimated total cost outwards. Search builds fresh
 * nodes, marks the goals and takes nodes from the front of the open list; Expand prices the
 * neighbours and Enqueue keeps that list sorted by Hcost. The From links then give the route
 * backwards from the goal. The queue and the links point into route_, so it must not grow while a
 * search runs.
 */
#include "base/math/PassFinder.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "base/math/Dir.h"

namespace sorel::varnu::graph {

void PassFinder::Init(Array<Array<int>> grid) { graph_ = std::move(grid); }

Array<Location> PassFinder::Search(const Location& start, const Location& goal, int priorityDir, int* routeCost) {
    return Search(start, std::span(&goal, 1), priorityDir, routeCost);
}

// A rectangle without area yields no cells and fails like an empty list of goals.
Array<Location> PassFinder::Search(const Location& start, const Rect& goals, int priorityDir, int* routeCost) {
    std::vector<Location> cells;
    for (int yi = goals.Y; yi < goals.Bottom(); yi++) {
        for (int xi = goals.X; xi < goals.Right(); xi++) cells.emplace_back(xi, yi);
    }
    return Search(start, cells, priorityDir, routeCost);
}

Array<Location> PassFinder::Search(const Location& start, std::span<const Location> goals, int priorityDir,
                                   int* routeCost) {
    // Set before the checks, so that it reads -1 after an exception too.
    if (routeCost != nullptr) *routeCost = -1;
    if (graph_.empty()) throw InvalidOperationException("グラフが設定されていません");
    if (goals.empty()) throw ArgumentException("A search needs a goal.");

    route_.clear();
    for (int yi = 0; yi < graph_.Length(); yi++) {
        for (int xi = 0; xi < graph_[0].Length(); xi++) route_.emplace_back(xi, yi);
    }
    // A goal outside the grid fails the whole search; one on a blocked cell is just not reached.
    for (const Location& goal : goals) NodeAt(goal.Xi, goal.Yi).Flag |= PassNode::FLAG_GOAL;
    PassNode& first = NodeAt(start.Xi, start.Yi);
    // The start's own grid value isn't counted or checked. No way back to it costs 0, so it keeps
    // an empty From, which ends the walk back.
    first.Cost = first.Hcost = 0;
    routeQueue_ = {&first};

    Ptr<PassNode> best;
    while (!routeQueue_.empty()) {
        PassNode& node = *routeQueue_.front();
        routeQueue_.erase(routeQueue_.begin());
        node.Flag = static_cast<int8_t>((node.Flag & ~PassNode::FLAG_QUEUE) | PassNode::FLAG_FIX);
        if (node.IsGoal() && (!best || node.Cost < best->Cost)) {
            best = &node;
        } else if (!best || node.Hcost < best->Hcost) {
            // Once a goal is found, only nodes that still promise a lower total are expanded; the
            // rest of the queue just drains.
            Expand(node, goals, priorityDir);
        }
    }
    if (!best) return {};

    if (routeCost != nullptr) *routeCost = best->Cost;
    std::vector<Location> cells;
    for (Ptr<PassNode> node = best; node; node = node->From) cells.emplace_back(node->Xi, node->Yi);
    return Array<Location>(cells.rbegin(), cells.rend());
}

PassNode& PassFinder::NodeAt(int xi, int yi) {
    // The first row gives the width for all, so the rows have to be equally long.
    const int width = graph_[0].Length();
    if (xi < 0 || xi >= width) ThrowIndexOutOfRange(xi, width);
    if (yi < 0 || yi >= graph_.Length()) ThrowIndexOutOfRange(yi, graph_.Length());
    return route_[static_cast<size_t>(yi) * static_cast<size_t>(width) + static_cast<size_t>(xi)];
}

void PassFinder::Expand(PassNode& node, std::span<const Location> goals, int priorityDir) {
    for (int dir = 0; dir < Dir::END; dir++) {
        const Location step = Dir::GetCellOffset(dir);
        const int xi = node.Xi + step.Xi, yi = node.Yi + step.Yi;
        if (xi < 0 || yi < 0 || xi >= graph_[0].Length() || yi >= graph_.Length() || graph_[yi][xi] < 0) continue;

        int steps = graph_[yi][xi];
        if (node.From) {
            if (step != Location(node.Xi - node.From->Xi, node.Yi - node.From->Yi)) steps++;
        } else if (priorityDir != -1 && dir != priorityDir) {
            // Opposite directions are both even or both odd: with UP (0) preferred, DOWN (2) adds
            // 2 and RIGHT (1) adds 1.
            steps += dir % 2 == priorityDir % 2 ? 2 : 1;
        }
        int distance = std::numeric_limits<int>::max();
        for (const Location& goal : goals) {
            // Counts one step per cell and no turns, which is a lower bound as long as entering a
            // cell costs at least 1.
            distance = std::min(distance, std::abs(goal.Xi - xi) + std::abs(goal.Yi - yi));
        }
        const int cost = node.Cost + ONE_STEP_COST * steps;
        const int hcost = cost + ONE_STEP_COST * distance;
        PassNode& next = NodeAt(xi, yi);
        // The distance is the same for either route to this cell, so this compares their costs. On
        // a tie the later route wins, and a cell already taken out can join the queue again.
        if (next.Hcost < hcost) continue;
        next.From = &node;
        next.Cost = cost;
        next.Hcost = hcost;
        next.Dist = static_cast<int16_t>(node.Dist + 1);
        Enqueue(next);
    }
}

// One that waits already moves in front of those with the same Hcost; a new one goes behind them.
void PassFinder::Enqueue(PassNode& node) {
    if (node.IsQueue()) {
        // Its Hcost has not risen, so the new place is at or before the old one. In 20, 30, 40,
        // 50, when the last drops to 30, it moves in behind the 20.
        const auto place = std::find_if(routeQueue_.begin(), routeQueue_.end(),
                                        [&](const Ptr<PassNode>& other) { return other->Hcost >= node.Hcost; });
        const auto old = std::find(place, routeQueue_.end(), &node);
        std::rotate(place, old, old + 1);
    } else {
        const auto place = std::find_if(routeQueue_.rbegin(), routeQueue_.rend(),
                                        [&](const Ptr<PassNode>& other) { return other->Hcost <= node.Hcost; });
        // The search from the back stops at the last node that isn't dearer, and base() is the
        // position after it, or the front if there is none.
        routeQueue_.insert(place.base(), &node);
        node.Flag |= PassNode::FLAG_QUEUE;
    }
}

}  // namespace sorel::varnu::graph

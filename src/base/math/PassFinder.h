#pragma once

#include <span>
#include <vector>

#include "base/math/PassNode.h"
#include "base/value/Location.h"
#include "base/value/Rect.h"
#include "core/Array.h"

namespace sorel::varnu::graph {

// The cheapest route over a grid of step costs. A turn costs one step more, and so does a first step aside from
// priorityDir (a Dir, or -1 for none); a first step against it costs two more.
class PassFinder {
public:
    static constexpr int ONE_STEP_COST = 10;

    // The cost of entering each cell, as grid[row][column]; a negative one blocks the cell.
    void Init(Array<Array<int>> grid);

    // The cells from the start to the nearest goal, both included; empty when no goal can be reached. routeCost gets
    // the cost in tenths, -1 without a route. Before Init it fails with an InvalidOperationException.
    Array<Location> Search(const Location& start, std::span<const Location> goals, int priorityDir = -1,
                           int* routeCost = nullptr);
    Array<Location> Search(const Location& start, const Location& goal, int priorityDir = -1, int* routeCost = nullptr);
    Array<Location> Search(const Location& start, const Rect& goals, int priorityDir = -1, int* routeCost = nullptr);

private:
    PassNode& NodeAt(int xi, int yi);
    void Expand(PassNode& node, std::span<const Location> goals, int priorityDir);
    void Enqueue(PassNode& node);

    Array<Array<int>> graph_;
    std::vector<PassNode> route_;            // one for each cell, row by row
    std::vector<Ptr<PassNode>> routeQueue_;  // the open list, by rising Hcost
};

}  // namespace sorel::varnu::graph

#pragma once

#include <cstdint>
#include <limits>

#include "core/Ref.h"

namespace sorel::varnu::graph {

// One cell of the grid that PassFinder searches.
struct PassNode {
    static constexpr int8_t FLAG_FIX = 1;    // taken from the open list at least once
    static constexpr int8_t FLAG_QUEUE = 2;  // waits in the open list
    static constexpr int8_t FLAG_GOAL = 4;
    static constexpr int8_t FLAG_GOAL_GROUP = 8;  // for callers: the search never sets it

    int Cost = std::numeric_limits<int>::max();   // from the start, in tenths of a step's cost
    int Hcost = std::numeric_limits<int>::max();  // Cost plus the estimate to the nearest goal
    int16_t Xi = 0;
    int16_t Yi = 0;
    int16_t Dist = 0;  // steps from the start
    Ptr<PassNode> From;
    int8_t Flag = 0;

    PassNode() = default;
    PassNode(int xi, int yi) : Xi(static_cast<int16_t>(xi)), Yi(static_cast<int16_t>(yi)) {}

    bool IsFix() const { return (Flag & FLAG_FIX) != 0; }
    bool IsQueue() const { return (Flag & FLAG_QUEUE) != 0; }
    bool IsGoal() const { return (Flag & FLAG_GOAL) != 0; }
    bool IsGoalGroup() const { return (Flag & FLAG_GOAL_GROUP) != 0; }
};

}  // namespace sorel::varnu::graph

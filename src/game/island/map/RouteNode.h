#pragma once

#include <climits>
#include <cstdint>

#include "core/Array.h"

namespace sorel::game {

// What the last route search over an island found out about one cell. A route is read backwards, by the from links.
struct RouteNode {
    enum : int8_t {
        FLAG_FIX = 1,        // reached
        FLAG_QUEUE = 2,      // waits in the queue
        FLAG_GOAL = 4,       // the goal or one of its four neighbours
        FLAG_LAST_GOAL = 8,  // the one of those that the search reported
        FLAG_NEIGHBOR = 16,
    };

    RouteNode() = default;
    RouteNode(int x, int y) : x_(static_cast<int8_t>(x)), y_(static_cast<int8_t>(y)) {}

    bool IsReached() const { return (flag_ & FLAG_FIX) != 0; }
    bool HasFrom() const { return fromX_ != -1; }

    int cost_ = INT_MAX;   // from the start
    int hcost_ = INT_MAX;  // with the estimate to the goal
    int8_t x_ = 0;
    int8_t y_ = 0;
    int8_t fromX_ = -1;
    int8_t fromY_ = -1;
    int8_t flag_ = 0;
};

using RouteMap = Array<Array<RouteNode>>;  // [y][x]

}  // namespace sorel::game

/*
 * Turns a start and a goal into the list of points a human moves through, on an island or on the
 * sea chart, and tidies such lists. The two MoveStart methods clamp both ends to cells, let the
 * map fill a grid of search nodes and choose the node where the route ends. SetWaypoints follows
 * that node's links back to the start and writes the caller's route in walking order. Smooth works
 * apart from the search: it edits a list in place by small passes that report whether they changed
 * it.
 */
#include <cstdlib>
#include <utility>

#include "base/math/VarnuMath.h"
#include "core/Swallow.h"
#include "game/island/map/Map.h"
#include "game/island/map/WorldMap.h"
#include "game/island/people/Human.h"
#include "game/state/AppData.h"

namespace sorel::game {
namespace {

using XY = Map::XY;

template <class Grid>
XY GetClampedCell(const Grid& grid, int x, int y) {
    // A point off the grid counts as its nearest border cell, so the result can index the node
    // grid without another check.
    const auto [xi, yi] = Grid::GetCellLocation(x, y);
    return {AppData::Clamp(xi, 0, grid.GetWidthNum() - 1), AppData::Clamp(yi, 0, grid.GetHeightNum() - 1)};
}

// Takes the centres of the route's cells, but the very goal for the last of them, and leaves out the start. When the
// search ended beside the goal, the last step goes straight to it.
template <class Grid, class Node>
void SetWaypoints(const Array<Array<Node>>& nodes, const Node* end, XY goalCell, Point start, Point goal, int offset,
                  int lower, Vector<Point>& route) {
    if (end) {
        // Shifts the goal along the step from the end node to the goal cell. With offset 3 and a
        // goal cell one further in x, X grows by 6 and Y by 3; when the search ended on the goal
        // cell nothing is added.
        const int dx = goalCell[0] - end->x_, dy = goalCell[1] - end->y_;
        goal.X += offset * (dx - dy) * 2;
        goal.Y += offset * (dx + dy);
    }
    route.Clear();
    // Holds index 0 for the goal. If the search did reach the goal cell, the goal overwrites that
    // cell's centre instead.
    if (!end || XY{end->x_, end->y_} != goalCell) route.Add({});
    // The nodes lead back to the start. The bound is for steps without a cost, whose links could close to a ring.
    const int cellCount = nodes.Length() * nodes[0].Length();
    for (const Node* node = end; node && route.Size() <= cellCount;) {
        const auto [x, y] = Grid::GetCellCenter(node->x_, node->y_);
        route.Add({x, y + lower});
        node = node->HasFrom() ? &nodes[node->fromY_][node->fromX_] : nullptr;
    }
    // Either no end was found or start and goal share a cell, so the route is the bare goal, or
    // empty when already there.
    if (route.Size() == 1) {
        route.Clear();
        if (goal != start) route.Add(goal);
        return;
    }
    route[0] = {goal.X, goal.Y + lower};
    // The list still runs backwards, so its last entry is the start cell. Cells A, B, C give C, B,
    // A, then goal, B, and after the swaps B, goal.
    route.RemoveElementAt(route.Size() - 1);
    for (int i = 0, j = route.Size() - 1; i < j; i++, j--) std::swap(route[i], route[j]);
}

Ptr<RouteNode> FindEndNode(Map& map, RouteMap& nodes, XY goalCell) {
    const auto reachedAt = [&](int x, int y) -> Ptr<RouteNode> {
        return nodes[y][x].IsReached() ? &nodes[y][x] : AppData::GetNearNeighborNode(map, nodes, x, y, -1);
    };
    if (const Ptr<RouteNode> node = reachedAt(goalCell[0], goalCell[1])) return node;
    const Ref<MapChip> lowest = AppData::GetLowestMapChip(map, nodes, goalCell[0], goalCell[1]);
    return lowest ? reachedAt(lowest->GetAX(), lowest->GetAY()) : nullptr;
}

bool IsSameCell(const Point& a, const Point& b) {
    return Map::GetCellLocation(a.X, a.Y) == Map::GetCellLocation(b.X, b.Y);
}

// The passes of Smooth. Each tells whether it changed something.

bool FitCorners(Vector<Point>& lines) {
    bool changed = false;
    // Only odd indexes are corners to refit; the even ones stay as anchors. Of five points, 1 and
    // 3 may change.
    for (int i = 1; i + 1 < lines.Size(); i += 2) {
        const Point a = lines[i - 1], b = lines[i], c = lines[i + 1];
        const auto sideOf = [&](const Point& p) {
            const PointF at(p), from(a), to(c);
            return VarnuMath::GetLineSide(at.X, at.Y, from.X, from.Y, to.X, to.Y);
        };
        const auto [one, other] = AppData::GetCrossPoint(a.X, a.Y, c.X, c.Y);
        const Point first(one[0], one[1]), second(other[0], other[1]);
        // Prefers the crossing on the same side of the line a-c as the old corner. If neither is,
        // the first wins only when it shares the old corner's cell.
        const bool takesFirst = sideOf(first) == sideOf(b) || (sideOf(second) != sideOf(b) && IsSameCell(b, first));
        lines[i] = takesFirst ? first : second;
        changed |= lines[i] != b;
    }
    return changed;
}

bool DropMidpoints(Vector<Point>& lines) {
    const int size = lines.Size();
    for (int i = 1; i + 1 < lines.Size();) {
        const Point p = lines[i - 1], q = lines[i], r = lines[i + 1];
        // Doubling q avoids a division. (0,0), (2,1), (4,2) loses its middle point, while a point
        // on the line but not halfway stays.
        if (p.X + r.X == 2 * q.X && p.Y + r.Y == 2 * q.Y) {
            lines.RemoveElementAt(i);
        } else {
            i++;
        }
    }
    return lines.Size() != size;
}

bool DropNearPoints(Vector<Point>& lines, int maxSquaredDistance) {
    const int size = lines.Size();
    for (int i = 1; i < lines.Size();) {
        const int dx = lines[i].X - lines[i - 1].X, dy = lines[i].Y - lines[i - 1].Y;
        // The earlier point of a close pair stays. A limit of 0 removes only repeats; 2 also
        // removes a step of (1,1), but not one of (2,0).
        if (dx * dx + dy * dy <= maxSquaredDistance) {
            lines.RemoveElementAt(i);
        } else {
            i++;
        }
    }
    return lines.Size() != size;
}

bool DropBacktracks(Vector<Point>& lines, Point previous) {
    const int size = lines.Size();
    for (int i = 0; i + 1 < lines.Size();) {
        const Point toPoint(lines[i].X - previous.X, lines[i].Y - previous.Y);
        const Point toNext(lines[i + 1].X - previous.X, lines[i + 1].Y - previous.Y);
        // A negative product means the next point lies back past the previous one. From (0,0), the
        // point (4,2) followed by (-6,-3) gives -30 and goes if it is still in the previous cell.
        if (toNext.Dot(toPoint) < 0 && IsSameCell(lines[i], previous)) {
            lines.RemoveElementAt(i);
        } else {
            previous = lines[i++];
        }
    }
    return lines.Size() != size;
}

bool SmoothOnce(Vector<Point>& lines, const Point& start) {
    bool changed = FitCorners(lines);
    // The passes are joined by |= and not ||, which would skip the later ones after the first
    // change.
    changed |= DropNearPoints(lines, 0);
    changed |= DropMidpoints(lines);
    changed |= DropNearPoints(lines, 2);
    changed |= DropBacktracks(lines, start);
    return changed;
}

}  // namespace

void Human::MoveStart(Map& map, bool isHuman, int moveType, int startX, int startY, int goalX, int goalY, int dir,
                      int /*rapid*/, int offset, Vector<Point>& route) {
    const XY from = GetClampedCell(map, startX, startY), to = GetClampedCell(map, goalX, goalY);
    RouteMap& nodes = map.GetRouteMap(moveType, from[0], from[1], to[0], to[1], dir, true);
    SetWaypoints<Map, RouteNode>(nodes, FindEndNode(map, nodes, to).Get(), to, {startX, startY}, {goalX, goalY}, offset,
                                 isHuman ? humanMoveOffset_ : 0, route);
}

void Human::MoveStartWorld(int startX, int startY, int goalX, int goalY, int /*rapid*/, int offset, int moveType,
                           Vector<Point>& route) {
    try {
        WorldMap& chart = *AppData::GetInstance().worldMap_;
        const XY from = GetClampedCell(chart, startX, startY), to = GetClampedCell(chart, goalX, goalY);
        WorldMap::Nodes& nodes = chart.GetRouteMap(moveType, from[0], from[1], to[0], to[1], true);
        WorldMap::Node& goal = nodes[to[1]][to[0]];
        const Ptr<WorldMap::Node> end = goal.IsReached() ? &goal : WorldMap::GetNearNeighborNode(nodes, to[0], to[1]);
        SetWaypoints<WorldMap, WorldMap::Node>(nodes, end.Get(), to, {startX, startY}, {goalX, goalY}, offset, 0,
                                               route);
    } catch (const std::exception& error) {
        Swallow(error, "MoveStartWorld");
        // SetWaypoints may have filled part of the route before the exception.
        route.Clear();
    }
}

void Human::Smooth(Vector<Point>& lines, int x, int y) {
    const Point start(x, y);
    // A removed point shifts the odd and even indexes, so another round refits other corners.
    // Three rounds are the limit, even if the last still changes something.
    if (SmoothOnce(lines, start)) {
        SmoothOnce(lines, start);
        SmoothOnce(lines, start);
    }
    if (!lines.IsEmpty() && lines[0] == start) lines.RemoveElementAt(0);
}

bool Human::IsAlongAxis(const Point& from, const Point& to) {
    // An axis runs two across for one down. 40 across and 22 down differ by 2 and pass; 40 and 10
    // differ by 10 and do not.
    return std::abs(std::abs((to.X - from.X) / 2) - std::abs(to.Y - from.Y)) < 5;
}

int Human::GetDirect(int x1, int y1, int x2, int y2) {
    const int dx = x2 - x1, dy = y2 - y1;
    // Measures the move along the grid's two slanting axes; the larger size wins and its sign
    // picks the end. If STEP_X were twice STEP_Y, (20,10) would give right 40 and down 0, so
    // DIR_RIGHT. A tie, as with two equal points, gives DIR_UP.
    const int right = dx + dy * Map::STEP_X / Map::STEP_Y;
    const int down = dy + dx * Map::STEP_Y / -Map::STEP_X;
    if (std::abs(right) > std::abs(down)) return right < 0 ? DIR_LEFT : DIR_RIGHT;
    return std::abs(right) < std::abs(down) && down >= 0 ? DIR_DOWN : DIR_UP;
}

}  // namespace sorel::game

#pragma once

#include <array>
#include <climits>
#include <optional>
#include <string>

#include "base/java/Vector.h"
#include "core/Array.h"
#include "core/Numbers.h"
#include "core/Ref.h"
#include "game/island/map/RouteQueue.h"
#include "game/island/map/WorldChip.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class Map;

// The sea chart on which all islands lie. It comes from its table for every game and is not saved.
class WorldMap {
public:
    static constexpr int CHIP_W = 20;
    static constexpr int CHIP_H = 9;
    static constexpr int SIZE_W = CHIP_W;
    static constexpr int SIZE_H = CHIP_H;
    static constexpr int STEP_X = 10;
    static constexpr int STEP_Y = 5;
    static constexpr int ONE_STEP_COST = 10;
    inline static const Array<int> heightList{0, 2, 4, 6, 8, 9};  // pixels by which each height lifts a cell

    enum { C3TYPE_DEFAULT = 1, C3TYPE_FORCE = 2, C3TYPE_SEA = 4, C3TYPE_SKY = 8, C3TYPE_ROAD = 16, C3TYPE_RAIL = 32 };

    using Chips = Vector<Ref<WorldChip>>;
    using XY = std::array<int, 2>;  // auto [x, y] = …

    // --- The grid, its geometry and queries (WorldMap.cpp). Null or empty when there is none. ---

    void UnPack(const std::string& text);
    void UpdataMapInfo();
    void UpdateMapChipView();

    int GetWidthNum() const { return mapchips_.empty() ? 0 : mapchips_[0].Length(); }
    int GetHeightNum() const { return mapchips_.Length(); }
    bool CheckRange(int x, int y) const { return 0 <= x && x < GetWidthNum() && 0 <= y && y < GetHeightNum(); }
    Ref<WorldChip> GetAryMapChip(int x, int y) const;

    static int GetIsometricX(int x, int y) { return (x - y) * STEP_X; }
    static int GetIsometricY(int x, int y) { return (x + y) * STEP_Y; }
    static XY GetIsometric(int x, int y) { return {GetIsometricX(x, y), GetIsometricY(x, y)}; }
    static XY GetCellCenter(int x, int y, int ofsx = 0, int ofsy = 0);
    static XY GetCellLocation(int px, int py);  // the cell under a pixel; it may lie outside the grid
    static XY GetCellLocation(float px, float py) { return GetCellLocation(ToInt(px), ToInt(py)); }

    Ref<WorldChip> GetParentChip(Ptr<const WorldChip> chip) const;
    Ref<WorldChip> GetParentChip(const Island& island) const;
    Ref<WorldChip> GetPortChip(int islandIndex) const;
    std::optional<XY> GetPortPoint(int islandIndex) const;
    std::optional<XY> GetPortPoint(const Island& island) const;
    std::optional<XY> GetPortPoint(const Map& map) const;
    const Chips& GetRoadChip(bool road) const { return road ? roadChips_ : railChips_; }  // highway or railway
    Chips GetIslandGroup(int islandId) const;

    // --- Routes (WorldMapRoutes.cpp). The nodes are the map's own, and good until its next search. ---

    struct Node {
        bool IsReached() const { return cost_ != INT_MAX; }
        bool HasFrom() const { return fromY_ != -1; }

        int cost_ = INT_MAX;   // from the start
        int hcost_ = INT_MAX;  // with the estimate to the goal
        int x_ = 0, y_ = 0;
        int fromX_ = -1, fromY_ = -1;
        bool queued_ = false;
    };
    using Nodes = Array<Array<Node>>;  // [y][x]

    // An x2 of -1 means no goal. With force a goal that is out of reach is searched again with C3TYPE_FORCE.
    Nodes& GetRouteMap(int type, int x1, int y1, int x2 = -1, int y2 = -1, bool force = false);
    // The cheapest reached neighbour of a cell, or `priority` when that is one of its neighbours.
    static Ptr<Node> GetNearNeighborNode(Nodes& nodes, int x, int y, Ptr<const Node> priority = nullptr);

    // --- Pictures (WorldMapDraw.cpp) ---

    // With offscreen it draws what is flat; without, it registers the rest in the depth list and, with parentArea,
    // marks the cursor's island.
    void Draw(varnu::ui::Graphics& g, int ofX, int ofY, Ptr<const WorldChip> cursor, bool offscreen,
              bool parentArea) const;
    void DrawAll(varnu::ui::Graphics& g, int ofX, int ofY) const;
    void DrawIslandGroup(varnu::ui::Graphics& g, const WorldChip& parent, int ofX, int ofY) const;

    Array<Array<Ref<WorldChip>>> mapchips_;  // [y][x]
    Chips parentChips_;
    Chips portChips_;
    Chips roadChips_, railChips_;
    Ref<WorldChip> homeIslandChip_;
    int viewX_ = 0, viewY_ = 0, viewW_ = 0, viewH_ = 0;  // where the camera may go
    int mapBBoxX_ = 0, mapBBoxY_ = 0, mapBBoxW_ = 0, mapBBoxH_ = 0;

private:
    void Search(int type, int x1, int y1, int x2, int y2);
    int GetNodeCost(int type, int x, int y, const Node& from) const;

    Nodes routeMap_;
    RouteQueue<Node> routeQueue_;
};

}  // namespace sorel::game

#pragma once

#include <array>
#include <climits>
#include <ranges>
#include <string>
#include <vector>

#include "base/java/Vector.h"
#include "core/Array.h"
#include "core/Numbers.h"
#include "core/Ref.h"
#include "game/island/map/MapChip.h"
#include "game/island/map/RouteNode.h"
#include "game/island/map/RouteQueue.h"

namespace sorel::game {

class Human;

// One island: a grid of cells, seen as a field of diamonds. Columns (x) run to the lower right of the screen, rows (y)
// to the lower left. After any change of its buildings or areas, Player::UpdataMapInfo makes its lists true again.
class Map {
public:
    static constexpr int CHIP_W = 60;
    static constexpr int CHIP_H = 29;
    static constexpr int SIZE_W = CHIP_W;
    static constexpr int SIZE_H = CHIP_H;
    static constexpr int STEP_X = 30;
    static constexpr int STEP_Y = 15;
    static constexpr int ONE_STEP_COST = 10;
    static constexpr int SEA_WAT = 60;               // steps of one wave, out and in
    static constexpr int NORMAL_ONE_STEP_TIME = 16;  // half the pixels from a cell's centre to the next
    static constexpr int MAX_SIDE = 127;             // route nodes hold cell indexes in a byte

    // Who looks for a route.
    enum {
        C3TYPE_DEFAULT = 1,  // on foot
        C3TYPE_FORCE = 2,    // through anything
        C3TYPE_SEA = 4,
        C3TYPE_SKY = 8,
        C3TYPE_ROAD = 16,
        C3TYPE_RAIL = 32,
        C3TYPE_GUEST = 64,  // on foot, and soon gives up
    };

    using Chips = Vector<Ref<MapChip>>;
    using XY = std::array<int, 2>;  // auto [x, y] = …

    // --- Loading, saving and refreshing (MapLoad.cpp) ---

    static Ref<Map> CreateMap(int index, bool createBuild);
    void LoadMap(int index, bool createBuild);
    void UnPack(const std::string& dat, bool createBuild);
    void Save(OutputStream& os) const;
    static Ref<Map> Load(InputStream& is);
    void Dispose();  // leaves an empty grid

    void UpdataMapInfo(bool sand);
    void Setup() { UpdateMapChipView(); }
    void UpdateMapChipView();
    void UpdatMapChipAddress();
    void SetWharfCurPos();

    // --- The grid and its geometry (Map.cpp) ---

    int GetWidthNum() const { return columns_; }
    int GetHeightNum() const { return rows_; }
    bool CheckRange(int xi, int yi) const { return 0 <= xi && xi < columns_ && 0 <= yi && yi < rows_; }
    // Null outside the grid and, unless forced, in a hidden area.
    const Ref<MapChip>& GetAryMapChip(int ax, int ay, bool force = false) const;
    const Array<Ref<MapChip>>& AllChips() const { return allChips_; }  // rows first
    // Right, down and so on (AppData::DIRECT1), also in a hidden area; null outside the grid.
    const Ref<MapChip>& GetNeighbor(const MapChip& chip, int direction) const;
    auto GetSquare(const MapChip& centre, int radius) const;  // rows first, with the centre

    static int GetIsometricX(int xi, int yi) { return (xi - yi) * STEP_X; }
    static int GetIsometricY(int xi, int yi) { return (xi + yi) * STEP_Y; }
    static XY GetIsometric(int xi, int yi) { return {GetIsometricX(xi, yi), GetIsometricY(xi, yi)}; }
    static XY GetCellLocation(int x, int y);  // the cell under a pixel; it may lie outside the grid
    static XY GetCellLocation(float x, float y) { return GetCellLocation(ToInt(x), ToInt(y)); }
    static XY GetCellCenter(int xi, int yi, int ofsx = 0, int ofsy = 0);
    // The other two corners of the rectangle that two pixels span on the ground.
    static std::array<XY, 2> GetCrossPoint(int x1, int y1, int x2, int y2);
    static int TransormTopViewX(int isoX, int isoY) { return isoX + isoY * 2; }
    static int TransormTopViewY(int isoX, int isoY) { return isoY - isoX / 2; }
    static int TransormIsometricViewX(int topX, int topY) { return topX / 2 - topY; }
    static int TransormIsometricViewY(int topX, int topY) { return (topY + topX / 2) / 2; }

    // --- Frames that join beaches, rivers and roads to their neighbours (MapTiling.cpp) ---

    void AdjustChip(bool sand);
    void AdjustSand();
    void AdjustRoadPattern(int type, int heightSub);
    void AdjustRiver();
    void AdjustRoad();

    // --- What buildings do to their neighbours (MapNeighbours.cpp) ---

    struct ParamChange {
        std::array<int, 4> change;  // by ChipModel::PARAM_
        Ref<MapChip> chip;
    };
    Vector<ParamChange> ColParam(bool effect);  // with effect it tells what changed, for every building that receives

    // --- Rebuilding (MapRebuild.cpp) ---

    void RebuildCheck(MapChip& target, bool circle = true);  // circle: also the buildings around it
    void RebuildCheckOne(MapChip& chip);
    void DownGradeCheck(MapChip& chip);
    bool CheckReBuild(MapChip& chip, int srcModelID, int dstModelID);
    void UpdataRebuildWait(MapChip& chip);

    // --- Routes (MapRoutes.cpp). The nodes are the map's own, and good until its next search. ---

    // An xi2 of -1 means no goal, a priorityDir of -1 no preferred first step. With force a goal that is out of reach
    // is searched again with C3TYPE_FORCE. `goal` receives the goal or the neighbour of it that was reached, or -1, -1.
    RouteMap& GetRouteMap(int type, int xi1, int yi1, int xi2, int yi2, int priorityDir = -1, bool force = false,
                          XY* goal = nullptr);
    RouteMap& GetRouteMap(int type, int xi1, int yi1, int xi2, int yi2, bool force) {
        return GetRouteMap(type, xi1, yi1, xi2, yi2, -1, force);
    }
    RouteMap& GetRouteMap(int type, int xi, int yi, int priorityDir = -1) {
        return GetRouteMap(type, xi, yi, -1, -1, priorityDir);
    }
    // A flood over all cells, max - 1 rings far.
    RouteMap& GetRouteMapDFS(int xi, int yi, int max = INT_MAX, RouteMap* nodeMap = nullptr);
    static int GetPreferenceDirection(int x, int y);  // in which a pixel lies off its cell's centre; -1 for none

    // --- Queries by pixel (MapQueries.cpp). Null or empty when there is none; ties go to the first. ---

    static Ref<MapChip> GetNearHouse(const Chips& houses, int x, int y);  // an empty one
    Ref<MapChip> GetNearHumanHouse(int x, int y) const { return GetNearHouse(housePos_, x, y); }
    Ref<MapChip> GetNearEnemyHouse(int x, int y) const { return GetNearHouse(enemyHousePos_, x, y); }
    Chips GetHouseChip(int modelType) const;  // also those under construction
    Ref<MapChip> GetParentChip(Ptr<const MapChip> chip) const;
    Chips GetAreChips(Ptr<const MapChip> chip) const;
    Ref<MapChip> GetAreaParent(Ptr<const Area> area, bool noLimit) const;
    Ref<MapChip> GetNearAreaChip(const Area& area, int x, int y) const;  // where to walk in; never null
    auto GetOpenChips() const;
    auto GetCircleSea() const;  // on the border of the grid
    Ref<MapChip> GetNearCircleSea(int x, int y) const;
    Ref<MapChip> GetNearPort(int type, int x, int y) const;

    // --- The step and the picture (MapStep.cpp, MapDraw.cpp, MapLights.cpp) ---

    void Updata();
    void InitDrawArea();
    void SetDrawArea(int x, int y, int w, int h);
    void RegistZSort(int ofX, int ofY, Ptr<const MapChip> cursor) const;
    void DrawOffScreen(varnu::ui::Graphics& g, int ofX, int ofY) const;  // the flat ground
    void DrawArea(varnu::ui::Graphics& g, const MapChip& par, int ofX, int ofY) const;
    void DrawLight(varnu::ui::Graphics& g, int ofX, int ofY) const;
    static void DrawLight(varnu::ui::Graphics& g, int x, int y, int w, int h, bool closs);

    int id_ = 0;                           // the island's row
    Array<Array<Ref<MapChip>>> mapchips_;  // [y][x]

    // The cells by what stands on them, as of the last refresh.
    Array<Chips> ports_{Chips(), Chips(), Chips(), Chips(), Chips()};  // by ChipModel::VEHICLE_PORT_
    Chips housePos_;
    Chips buildPos_;    // under construction, and then in no other list
    Chips tourPos_;     // shops and sights
    Chips areaParent_;  // of the areas that the player can see
    Chips enemyHousePos_;
    Chips woodStockPos_;
    Chips foodStockPos_;
    Chips reseachHousePos_;
    Chips noLimitAreaParent_;
    Chips menuShop_;
    Chips hotelPos_;
    Chips lightChip_;

    // What a guest weighs up. The lists only keep their memory from one choice to the next.
    struct VisitChoice {
        std::vector<XY> crowded;
        Chips stocked, others;
    };
    VisitChoice visitChoice_;
    Vector<Ref<Human>> formerGuests_;  // who comes next takes over their memory

    // In map pixels: where the camera may go (twice), and around the cells that can be seen.
    int viewX_ = 0, viewY_ = 0, viewW_ = 0, viewH_ = 0;
    int mapBBoxX_ = 0, mapBBoxY_ = 0, mapBBoxW_ = 0, mapBBoxH_ = 0;
    int bboxX_ = 0, bboxY_ = 0, bboxW_ = 0, bboxH_ = 0;
    int curX_ = 0, curY_ = 0;

    int seaFrame_ = 0;
    int seaAddFrame_ = 0;  // 1 or 0: the wave is in or out
    bool seaDrawUpdata_ = false;

    // The columns from X up to W and the rows from Y up to H are drawn.
    int viewAreaX_ = 0, viewAreaY_ = 0, viewAreaW_ = 0, viewAreaH_ = 0;

private:
    class RouteSearch;

    // A cell that changes by itself: it has an animation, or its building waits for a rebuild.
    struct LivingChip {
        MapChip* chip;
        int frames;
    };

    void ResetRouteMap();
    int CountAnimationFrames(int modelID);
    void FindLivingChips();

    int columns_ = 0;
    int rows_ = 0;
    Array<Ref<MapChip>> allChips_;
    std::array<int, 4> oldViewArea_{INT_MAX, INT_MAX, INT_MAX, INT_MAX};
    std::vector<int> animationFrames_;     // by model, as far as they were asked for
    std::vector<LivingChip> livingChips_;  // rows first
    bool livingChipsKnown_ = false;

    RouteMap routeMap_;
    RouteQueue<RouteNode> routeQueue_;
    std::vector<RouteNode*> touchedNodes_;  // by the last search: only these need a reset
};

// These make no lists: they are asked for while the island lives.

inline auto Map::GetSquare(const MapChip& centre, int radius) const {
    const int left = std::max(centre.GetAX() - radius, 0), right = std::min(centre.GetAX() + radius, columns_ - 1);
    const int top = std::max(centre.GetAY() - radius, 0), bottom = std::min(centre.GetAY() + radius, rows_ - 1);
    const int width = std::max(right - left + 1, 0), height = std::max(bottom - top + 1, 0);
    return std::views::iota(0, width * height) | std::views::transform([=, this](int i) -> const Ref<MapChip>& {
               return mapchips_[top + i / width][left + i % width];
           });
}

inline auto Map::GetOpenChips() const {
    return allChips_ |
           std::views::filter([](const Ref<MapChip>& chip) { return chip->building_ && !chip->IsAreaClosed(); });
}

// The columns at the sides, then the rows at the ends.
inline auto Map::GetCircleSea() const {
    const auto onBorder = [this](int i) -> const Ref<MapChip>& {
        if (i < 2 * rows_) return mapchips_[i % rows_][i < rows_ ? 0 : columns_ - 1];
        i -= 2 * rows_;
        return mapchips_[i < columns_ ? 0 : rows_ - 1][i % columns_];
    };
    return std::views::iota(0, 2 * (rows_ + columns_)) | std::views::transform(onBorder) |
           std::views::filter([](const Ref<MapChip>& chip) { return chip->IsWater() && !chip->IsAreaHidden(); });
}

}  // namespace sorel::game

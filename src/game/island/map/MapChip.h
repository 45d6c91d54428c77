#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "core/Ref.h"
#include "game/island/map/Building.h"
#include "game/state/lib/Flag.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::game {

class Area;
class ChipModel;
class Map;

// One cell of an island. Its building, when it has one, decides the model, height and frame that it shows.
class MapChip {
public:
    static constexpr int HEIGHT_MAX = 5;

    // The layers of neighborRouteCost_.
    enum { NROUTE_DFS, NROUTE_DIJKSTRA, NROUTE_END };

    MapChip(int xi, int yi);  // -1, -1 for a cell that stands on no map
    MapChip(const MapChip&) = delete;
    MapChip& operator=(const MapChip&) = delete;

    void UnPack(const std::string& dat, bool createBuild);
    void Save(OutputStream& os) const;
    void Load(InputStream& is);

    int GetAX() const { return address_ & 0xFF; }
    int GetAY() const { return address_ >> 8; }
    int GetDrawX() const;  // the top-left corner of the diamond's box, in map pixels
    int GetDrawY() const;
    // Its centre on the ground, and some pixels aside.
    std::array<int, 2> GetCenter(int dx = 0, int dy = 0) const { return {GetDrawX() + 30 + dx, GetDrawY() + 15 + dy}; }
    int GetDrawHeightY() const;  // lifted by its height

    int GetModelID() const;
    ChipModel& GetModel() const;
    int GetHeight() const;
    int GetFrame() const;
    void SetFrame(int frame);
    void InitSetFrame(int frame);  // the cell's own too, for when its ground comes back
    std::string GetName() const;
    bool IsBeach() const;  // on the water's edge
    bool IsWater() const { return IsWater(GetModel()); }
    static bool IsWater(const ChipModel& model);  // sea or offshore; so are highway and railway until they open

    Ptr<Area> GetArea() const;  // none once it is broken open
    bool CheckSearchEnd() const;
    bool IsAreaHidden() const;
    bool IsAreaUnexplored() const;
    bool IsAreaClosed() const { return IsAreaHidden() || IsAreaUnexplored(); }
    bool IsAreaUnknown() const { return IsAreaHidden() && IsAreaUnexplored(); }

    // --- Placing (MapChipPlacing.cpp). Each replaces building_; Player::UpdataMapInfo has to follow. ---

    void _initParam(bool createBuild, int modelID, Flag build);
    void Build(int modelID);                               // under construction
    void Destruct(Map& map, int modelID, bool buildRoad);  // complete at once
    bool CheckBuild(Ptr<const ChipModel> model) const;
    bool CheckReplace(Ptr<const ChipModel> model) const;
    bool IsSelectChip() const;

    void UpdateNeighborRouteCost(const Map& map);  // MapRoutes.cpp

    // With unLock NO it shows the cover of an unexplored area.
    void Draw(varnu::ui::Graphics& g, int ofX, int ofY, Flag unLock) const;  // MapDraw.cpp

    uint16_t address_;  // y in the high byte
    int modelId_ = 0;   // of the map text
    int frame_ = 0;
    int8_t height_ = 0;
    int areaID_ = -1;
    Flag areaParent_ = NO;  // it stands for its area
    Ref<Building> building_;
    // By direction (up, right, down, left): the cost of the step, negative where there is no neighbour.
    std::array<std::array<int16_t, 4>, NROUTE_END> neighborRouteCost_{{{-1, -1, -1, -1}, {-1, -1, -1, -1}}};
    std::array<Flag, 4> angleSea_{NO, NO, NO, NO};  // that neighbour is water
    Flag hide_ = NO;                                // a scene draws it, and the map leaves it out
};

}  // namespace sorel::game

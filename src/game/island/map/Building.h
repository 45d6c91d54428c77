#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "base/java/Vector.h"
#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Ref.h"
#include "game/state/lib/Flag.h"

namespace sorel::game {

class ChipModel;
class Human;
class MapChip;

// What stands on a land cell of the home island: a house or a shop, but also a tree, grass or a beach.
class Building {
public:
    static constexpr int SHOP_HARVEST_MAX = 5;
    static constexpr int GUEST_QUEUE_MAX = 5;

    using Params = std::array<int16_t, 4>;  // by ChipModel::PARAM_

    Building() = default;  // to be filled by Load
    // Takes its height and frame from the bare cell. With build YES it is under construction.
    Building(MapChip& chip, const ChipModel& model, Flag build);

    ChipModel& GetModel() const;
    ChipModel& GetDestructModel() const;  // what it was before any rebuild
    bool IsRebuild() const { return !buildHistory_.IsEmpty(); }

    bool IsBuild() const { return build_ == YES; }  // under construction
    int GetBuildTimeMax() const;
    int GetBuildFrame() const;  // of the building site

    bool CheckHarvest() const;
    int GetWorkProgressMax() const;
    int GetWorkProgressRatio() const;
    void AddWorkProgress(int add);  // crops and trees grow with it

    bool IsEmptyHouse() const { return humanHouseID_ == -1; }
    Ref<Human> GetHouseHuman() const;

    int GetParam(int type) const;      // the model's own and what the neighbours add
    int GetParamRank(int type) const;  // 0, ±10 … ±50
    int GetParamRatio(int type) const;

    bool IsShopChip() const;
    bool IsShopHarvestEmpty() const { return shopHarvest_.Size() < SHOP_HARVEST_MAX; }  // has room for more goods
    int GetGuestPrice() const;
    int GetOneMonthCost() const;

    void Save(OutputStream& os) const;
    void Load(InputStream& is);

    Ptr<MapChip> mapChip_;
    int modelID_ = -1;
    Flag build_ = NO;
    int buildTime_ = 0;
    Flag buildWorker_ = NO;  // an inhabitant has claimed it, to build or to deliver
    int humanHouseID_ = -1;
    int workProgressNow_ = 0;
    int8_t harvestIcon_ = -1;      // the model's harvest entry that is shown as ripe
    int8_t reserveHarvest_ = -1;   // the entry of the next harvest
    std::optional<Params> param_;  // gains from the neighbours; none for a model that gives instead
    Flag rebuild_ = NO;            // a recipe applies
    Flag rebuildOk_ = NO;          // and its wait is over
    int8_t rebuildWait_ = 0;
    int8_t height_ = 0;
    int frame_ = 0;
    Vector<int16_t> buildHistory_;  // the models it was rebuilt from, oldest first
    Vector<int16_t> shopHarvest_;   // harvest ids; guests take the first
    int8_t downGradeFrame_ = 0;     // pictures left of the mark that tells of a downgrade
};

}  // namespace sorel::game

/*
 * Changes what stands on a cell and decides what may be put there. Build and Destruct both go
 * through _initParam, which swaps building_ for a new one, under construction or complete.
 * CheckBuild weighs the wanted model against the one that the cell shows now.
 */
#include "game/island/map/Map.h"
#include "game/island/map/MapChip.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

void MapChip::_initParam(bool createBuild, int modelID, Flag build) {
    if (modelId_ < 0 || !createBuild) return;
    const auto& models = AppData::GetInstance().chipModel_;
    const bool removesBridge =
        models[modelID].removeChip_ == YES && building_ && building_->GetModel().CheckType(ChipModel::TYPE_BUID_BRIDGE);
    // Removing a bridge brings back the cell's own ground instead of the removal model.
    const ChipModel& model = models[removesBridge ? modelId_ : modelID];
    // While building_ is empty, the cell's getters give its own ground values to the Building
    // being constructed. A water model leaves it empty for good.
    building_ = nullptr;
    if (!IsWater(model)) building_ = MakeRef<Building>(*this, model, build);
}

void MapChip::Build(int modelID) {
    AppData::GetInstance().chipModel_[modelID].new_ = NO;
    _initParam(true, modelID, YES);
}

void MapChip::Destruct(Map& map, int modelID, bool buildRoad) {
    for (const Ref<MapChip>& chip : map.GetSquare(*this, 1)) {
        if (chip != this && chip->building_) chip->building_->rebuild_ = chip->building_->rebuildOk_ = NO;
    }
    // Tests the ground from the map text, not the model shown, so sand returns under whatever
    // stood on it unless a road is being built.
    const bool beachReturns =
        !buildRoad && AppData::GetInstance().chipModel_[modelId_].CheckType(ChipModel::TYPE_BEACH);
    _initParam(true, beachReturns ? modelId_ : modelID, NO);
}

bool MapChip::CheckBuild(Ptr<const ChipModel> model) const {
    // Even an explored area blocks building until it is broken open, as GetArea looks only at
    // forceBreak_.
    if (!model || GetArea()) return false;
    const ChipModel& ground = GetModel();
    if (model->removeChip_ == YES) return ground.CheckBuildInfo(ChipModel::BUILD_INFO_REMOVE);
    if (model->CheckType(ChipModel::TYPE_BUID_BRIDGE) && IsBeach()) {
        return model->CheckBuildPlace(ChipModel::BUILD_PLACE_BEACH);
    }
    if (ground.CheckType(ChipModel::TYPE_RIVER)) return model->CheckBuildPlace(ChipModel::BUILD_PLACE_RIVER);
    if (ground.CheckType(ChipModel::TYPE_SEA)) return model->CheckBuildPlace(ChipModel::BUILD_PLACE_SEA);
    return ground.CheckBuildInfo(ChipModel::BUILD_INFO_BUILD_OK) &&
           model->CheckBuildPlace(ChipModel::BUILD_PLACE_BUILD);
}

bool MapChip::CheckReplace(Ptr<const ChipModel> model) const {
    return CheckBuild(model) && !model->CheckType(ChipModel::TYPE_BEACH);
}

bool MapChip::IsSelectChip() const {
    const ChipModel& model = GetModel();
    return model.CheckBuildPlace(ChipModel::BUILD_PLACE_BUILD) || model.CheckBuildInfo(ChipModel::BUILD_INFO_BUILD_OK);
}

}  // namespace sorel::game

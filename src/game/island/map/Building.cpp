/*
 * Carries a building through construction, growth, housing, trade and rebuilding. It holds the
 * state that changes, while times, prices and base values come from the shared model found by
 * modelID_. Progress counters become percentages, which pick the pictures. The neighbours' gains
 * are added to the model's own parameters, and rank, ratio and guest price build on that sum. Save
 * and Load must keep the same field order; Load then checks the result against the game's tables.
 */
#include "game/island/map/Building.h"

#include <algorithm>
#include <cstdlib>

#include "codec/StreamUtil.h"
#include "game/island/map/MapChip.h"
#include "game/island/people/Human.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/RowTools.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {

namespace {

using Thresholds = std::array<int, 5>;

// The values from which a parameter has its first to fifth rank.
const Array<Thresholds> tmpParamRankList{
    {1, 15, 25, 75, 250},
    {10, 30, 50, 80, 150},
    {1, 5, 25, 125, 500},
    {1, 15, 25, 75, 250},
};

// The order decides: a bridge that also counts as a road gets 2, not 1.
int StartHeight(const MapChip& chip, const ChipModel& model) {
    if (model.CheckType(ChipModel::TYPE_BUID_BRIDGE)) return 2;
    if (model.CheckType(ChipModel::TYPE_ROAD)) return 1;
    if (chip.IsBeach() && !model.CheckType(ChipModel::TYPE_BEACH)) return 1;
    return chip.GetHeight();
}

int GrowthFrame(int ratio) { return ratio < 40 ? 0 : ratio < 60 ? 1 : ratio < 80 ? 2 : 3; }

}  // namespace

Building::Building(MapChip& chip, const ChipModel& model, Flag build)
    : mapChip_(&chip),
      modelID_(model.id_),
      build_(build),
      height_(static_cast<int8_t>(StartHeight(chip, model))),
      frame_(model.id_ == chip.GetModelID() ? chip.GetFrame() : 0) {  // only bare ground goes on with its own
    // Zeros are not the same as no value: Save writes the four numbers only if param_ is set.
    if (model.circleEffect_ == YES) param_ = Params{};
}

ChipModel& Building::GetModel() const { return AppData::GetInstance().chipModel_[modelID_]; }

ChipModel& Building::GetDestructModel() const {
    return IsRebuild() ? AppData::GetInstance().chipModel_[buildHistory_[0]] : GetModel();
}

// At least 1, because GetBuildFrame divides by it.
int Building::GetBuildTimeMax() const { return std::max(GetModel().buildTime_, 1); }

int Building::GetBuildFrame() const {
    // Rounds down: of a maximum of 8, a time of 3 gives 37 and frame 0, 4 gives 50 and frame 1, 6
    // gives 75 and frame 2.
    const int ratio = buildTime_ * 100 / GetBuildTimeMax();
    return ratio > 74 ? 2 : ratio > 39 ? 1 : 0;
}

bool Building::CheckHarvest() const { return GetModel().IsHarvest(); }
int Building::GetWorkProgressMax() const { return std::max(GetModel().harvestTime_, 1); }
int Building::GetWorkProgressRatio() const { return workProgressNow_ * 100 / GetWorkProgressMax(); }

void Building::AddWorkProgress(int add) {
    workProgressNow_ += add;
    // Progress has no cap here; a ratio above 100 stays at the last frame, 3.
    if (GetModel().IsExHarvestChip()) frame_ = GrowthFrame(GetWorkProgressRatio());
}

// Home cell and id must both match, and the result is null if nobody does. Load doesn't set
// mapChip_, so the cell must be attached before an occupied house is asked.
Ref<Human> Building::GetHouseHuman() const {
    if (IsEmptyHouse()) return nullptr;
    for (const auto& humans : AppData::GetInstance().humans_) {
        for (const Ref<Human>& human : humans) {
            const bool livesHere = human->homeX_ == mapChip_->GetAX() && human->homeY_ == mapChip_->GetAY();
            if (livesHere && human->id_ == humanHouseID_) return human;
        }
    }
    return nullptr;
}

int Building::GetParam(int type) const {
    if (type < 0) return 0;
    const auto& own = GetModel().param_;
    const int value = type < own.Length() ? own[type] : 0;
    if (!param_) return value;
    // The model's 12 and a gain of 5 make 17; gains can be negative too.
    return type < ChipModel::PARAM_END ? (*param_)[type] + value : 0;
}

// Counts the thresholds reached by the absolute value, then restores the sign. For type 0, 80
// reaches 1, 15, 25 and 75 and gives 40, while -80 gives -40. The type must be a row of
// tmpParamRankList.
int Building::GetParamRank(int type) const {
    const int value = GetParam(type);
    const auto ranks = std::ranges::count_if(tmpParamRankList[type], [&](int from) { return from <= std::abs(value); });
    return static_cast<int>(value < 0 ? -10 * ranks : 10 * ranks);
}

int Building::GetParamRatio(int type) const {
    const int value = GetParam(type);
    if (value < 1) return 0;
    const Thresholds& ranks = tmpParamRankList[type];
    for (size_t i = 1; i < ranks.size(); i++) {
        // The percentage is of the next threshold, counted from zero, so it drops when a rank is
        // reached: for type 0, 24 gives 96 but 25 gives 33.
        if (ranks[i - 1] <= value && value < ranks[i]) return value * 100 / ranks[i];
    }
    return 100;
}

bool Building::IsShopChip() const { return GetModel().guestPrice_ > 0; }

int Building::GetGuestPrice() const {
    if (!IsShopChip()) return 0;
    // A negative parameter counts as 0 and can't eat up the other. With 35 and -8 the appeal is
    // 35, which adds 1 to the price.
    const int appeal =
        std::max(GetParam(ChipModel::PARAM_CIVILIZATION), 0) + std::max(GetParam(ChipModel::PARAM_SEE), 0);
    return GetModel().guestPrice_ + appeal / 20;
}

int Building::GetOneMonthCost() const { return GetModel().maintenanceCost_; }

void Building::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, modelID_);
    WriteFlag(os, build_);
    StreamUtil::WriteInt(os, buildTime_);
    WriteFlag(os, buildWorker_);
    StreamUtil::WriteInt(os, humanHouseID_);
    StreamUtil::WriteInt(os, workProgressNow_);
    StreamUtil::WriteByte(os, harvestIcon_);
    StreamUtil::WriteByte(os, reserveHarvest_);
    WriteFlag(os, param_ ? YES : NO);
    if (param_) {
        for (const int16_t value : *param_) StreamUtil::WriteShort(os, value);
    }
    WriteFlag(os, rebuild_);
    WriteFlag(os, rebuildOk_);
    StreamUtil::WriteByte(os, rebuildWait_);
    StreamUtil::WriteByte(os, height_);
    StreamUtil::WriteInt(os, frame_);
    WriteFlag(os, IsRebuild() ? YES : NO);
    if (IsRebuild()) StreamUtil::WriteInt(os, buildHistory_.Size());
    for (const int16_t model : buildHistory_) StreamUtil::WriteShort(os, model);
    StreamUtil::WriteByte(os, shopHarvest_.Size());
    for (const int16_t harvest : shopHarvest_) StreamUtil::WriteShort(os, harvest);
}

void Building::Load(InputStream& is) {
    modelID_ = StreamUtil::ReadInt(is);
    build_ = ReadFlag(is);
    buildTime_ = StreamUtil::ReadInt(is);
    buildWorker_ = ReadFlag(is);
    humanHouseID_ = StreamUtil::ReadInt(is);
    workProgressNow_ = StreamUtil::ReadInt(is);
    harvestIcon_ = StreamUtil::ReadByte(is);
    reserveHarvest_ = StreamUtil::ReadByte(is);
    param_.reset();
    if (ReadFlag(is) == YES) {
        for (int16_t& value : param_.emplace()) value = StreamUtil::ReadShort(is);
    }
    rebuild_ = ReadFlag(is);
    rebuildOk_ = ReadFlag(is);
    rebuildWait_ = StreamUtil::ReadByte(is);
    height_ = StreamUtil::ReadByte(is);
    frame_ = StreamUtil::ReadInt(is);
    buildHistory_.Clear();
    // The count is in the stream only after a YES; reading it regardless would shift all later
    // fields.
    for (int left = ReadFlag(is) == YES ? Lib::ReadCount(is) : 0; left > 0; left--) {
        buildHistory_.Add(StreamUtil::ReadShort(is));
    }
    shopHarvest_.Clear();
    for (int left = StreamUtil::ReadByte(is); left > 0; left--) shopHarvest_.Add(StreamUtil::ReadShort(is));

    // A damaged record must fail here, as a load error, and not later in the middle of the game.
    const AppData& apdat = AppData::GetInstance();
    bool known = apdat.chipModel_.Has(modelID_) && 0 <= height_ && height_ <= MapChip::HEIGHT_MAX;
    // GetModel looks up modelID_, so this must come after the check that the model exists. A model
    // with three harvest entries allows -1 to 2, one with none still allows 0.
    known = known && -1 <= harvestIcon_ && harvestIcon_ < std::max(GetModel().harvest_.Length(), 1);
    for (const int16_t model : buildHistory_) known = known && apdat.chipModel_.Has(model);
    for (const int16_t harvest : shopHarvest_) known = known && apdat.harvestList_.Has(harvest);
    // The fields are already overwritten by now, so a building that failed to load must be
    // dropped.
    if (!known) throw FormatException("A saved building has a model, a height or goods that the game doesn't know.");
}

}  // namespace sorel::game

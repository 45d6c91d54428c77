/*
 * Answers what one cell is, how it looks and which area it belongs to, and reads and writes it.
 * The model, height and frame getters ask the building when there is one and otherwise give the
 * cell's own ground values, so replacing building_ changes all three together. UnPack sets the
 * ground from the map text; a save holds only the building, so Load expects a cell that UnPack has
 * already filled.
 */
#include "game/island/map/MapChip.h"

#include "codec/StreamUtil.h"
#include "game/island/map/Map.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

// Both coordinates are masked to a byte, so -1, -1 becomes 0xFFFF and reads back as 255, 255.
MapChip::MapChip(int xi, int yi) : address_(static_cast<uint16_t>((yi & 0xFF) << 8 | (xi & 0xFF))) {}

void MapChip::UnPack(const std::string& dat, bool createBuild) {
    StringArrayStream line(dat, ",");
    modelId_ = line.GetInt();
    height_ = line.GetByte();
    areaID_ = line.GetInt();
    areaParent_ = line.GetFlag();
    // modelId_ has to be read by now, since _initParam does nothing while it is negative.
    _initParam(createBuild, modelId_, NO);
}

void MapChip::Save(OutputStream& os) const {
    StreamUtil::WriteByte(os, static_cast<int>(building_ ? YES : NO));
    if (building_) building_->Save(os);
}

void MapChip::Load(InputStream& is) {
    // Cleared first, so a cell saved without a building loses the one that the map text gave it.
    building_ = nullptr;
    if (static_cast<Flag>(StreamUtil::ReadByte(is)) != YES) return;
    building_ = MakeRef<Building>();
    building_->Load(is);
    building_->mapChip_ = this;
}

int MapChip::GetDrawX() const { return Map::GetIsometricX(GetAX(), GetAY()); }
int MapChip::GetDrawY() const { return Map::GetIsometricY(GetAX(), GetAY()); }
int MapChip::GetDrawHeightY() const { return GetDrawY() - (IsWater() ? 0 : ChipModel::heightList[GetHeight()]); }

int MapChip::GetModelID() const { return building_ ? building_->modelID_ : modelId_; }
ChipModel& MapChip::GetModel() const { return AppData::GetInstance().chipModel_[GetModelID()]; }
int MapChip::GetHeight() const { return building_ ? building_->height_ : height_; }
int MapChip::GetFrame() const { return building_ ? building_->frame_ : frame_; }
void MapChip::SetFrame(int frame) { (building_ ? building_->frame_ : frame_) = frame; }

void MapChip::InitSetFrame(int frame) {
    SetFrame(frame);
    frame_ = frame;
}

std::string MapChip::GetName() const {
    const ChipModel& model = GetModel();
    if (IsBeach()) return "波打ち際";
    if (model.CheckType(ChipModel::TYPE_SEA)) return "海";
    if (model.CheckType(ChipModel::TYPE_PERFECT_BLUE)) return "沖合い";
    return model.name_;
}

bool MapChip::IsBeach() const { return GetFrame() != 0 && GetModel().CheckOriginalType(ChipModel::TYPE_BEACH); }

bool MapChip::IsWater(const ChipModel& model) {
    return model.CheckType(ChipModel::TYPE_SEA) || model.CheckType(ChipModel::TYPE_PERFECT_BLUE);
}

Ptr<Area> MapChip::GetArea() const {
    if (areaID_ == -1) return nullptr;
    Area& area = AppData::GetInstance().areaList_[areaID_];
    // An area forced open counts as none, so IsAreaUnexplored is false for it whatever searchEnd_
    // holds. IsAreaHidden reads the list itself and doesn't look at forceBreak_.
    return area.forceBreak_ == YES ? nullptr : &area;
}

bool MapChip::CheckSearchEnd() const { return !IsAreaUnexplored(); }

bool MapChip::IsAreaHidden() const {
    if (areaID_ == -1) return false;
    return AppData::GetInstance().areaList_[areaID_].IsHide();
}

bool MapChip::IsAreaUnexplored() const {
    if (areaID_ == -1) return false;
    const Ptr<Area> area = GetArea();
    return area && area->searchEnd_ != YES;
}

}  // namespace sorel::game

/*
 * Unpacks one cell of the sea chart from a table line and looks up its model and island by index
 * in the game state. The cell owns neither, and an index of -1 gives null.
 */
#include "game/island/map/WorldChip.h"

#include "game/island/map/WorldMap.h"
#include "game/state/AppData.h"
#include "game/state/data/Island.h"
#include "game/state/data/WorldChipModel.h"
#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {

// The draw position is worked out from address_, so address_ has to stay declared before drawX_
// and drawY_. The cell at x 3, y 1 gets the address 0x0103 and is drawn at 20, 20.
WorldChip::WorldChip(int x, int y)
    : address_(static_cast<uint16_t>((y & 0xFF) << 8 | (x & 0xFF))),
      drawX_(WorldMap::GetIsometricX(GetAX(), GetAY())),
      drawY_(WorldMap::GetIsometricY(GetAX(), GetAY())) {}

void WorldChip::UnPack(const std::string& line) {
    StringArrayStream fields(line, ",");
    modelId_ = fields.GetInt();
    height_ = fields.GetByte();
    islandID_ = fields.GetInt();
    areaParent_ = fields.GetFlag();
}

Ptr<WorldChipModel> WorldChip::GetModel() const {
    return modelId_ == -1 ? nullptr : &AppData::GetInstance().worldChipModelList_[modelId_];
}

Ptr<Island> WorldChip::GetIsland() const {
    return islandID_ == -1 ? nullptr : &AppData::GetInstance().islandList_[islandID_];
}

bool WorldChip::IsSelect(bool seaCheck) const {
    const Ptr<Island> island = GetIsland();
    if (!island || island->IsHide() || island->IsHideSea()) return false;
    return !seaCheck || GetModel()->sea_ != YES;
}

bool WorldChip::IsHidden() const {
    const Ptr<Island> island = GetIsland();
    return island && island->IsHide();
}

}  // namespace sorel::game

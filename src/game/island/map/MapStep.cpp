#include <algorithm>

#include "game/ids/Common.h"
#include "game/ids/ResChip.h"
#include "game/island/map/Map.h"
#include "game/state/AppData.h"
#include "game/state/data/ChipModel.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

// In place of a number of frames.
constexpr int STILL = -1;
constexpr int NOT_ASKED = -2;

}  // namespace

int Map::CountAnimationFrames(int modelID) {
    const auto place = static_cast<size_t>(modelID);
    const AppData& apdat = AppData::GetInstance();
    const ChipModel& model = apdat.chipModel_[modelID];
    if (place >= animationFrames_.size()) animationFrames_.resize(place + 1, NOT_ASKED);
    return animationFrames_[place] = model.IsNoAnimeModel() ? STILL : apdat.resChip_->seb[model.seb_]->GetMaxFrame();
}

void Map::Updata() {
    AppData& apdat = AppData::GetInstance();
    if (apdat.CheckQuality()) {
        seaFrame_ = (seaFrame_ + 1) % SEA_WAT;
        seaAddFrame_ = seaFrame_ < SEA_WAT / 2 ? 1 : 0;
        seaDrawUpdata_ = true;
    }
    const bool daylight = apdat.GetTimeZone() == TIME_ZONE_DAY_TIME;
    const auto framesOf = [this](int modelID) {
        const auto place = static_cast<size_t>(modelID);
        const bool known = place < animationFrames_.size() && animationFrames_[place] != NOT_ASKED;
        return known ? animationFrames_[place] : CountAnimationFrames(modelID);
    };
    for (const Ref<MapChip>& cell : allChips_) {
        MapChip& chip = *cell;
        Building* const building = chip.building_.Get();
        if (building != nullptr && building->rebuildWait_ > 0) UpdataRebuildWait(chip);

        const int modelID = building != nullptr ? building->modelID_ : chip.modelId_;
        const int frames = framesOf(modelID);
        if (frames == STILL) continue;
        int& frame = building != nullptr ? building->frame_ : chip.frame_;
        if (frames > 1 && chip.GetModel().CheckType(ChipModel::TYPE_PIRATE_SHIP)) frame = seaAddFrame_ % frames;
        frame = Mod(frame + 1, frames);
        if (modelID == CHIP_MODEL_LIGHTHOUSE) frame = daylight ? 0 : std::max(frame, 1);
    }
}

}  // namespace sorel::game

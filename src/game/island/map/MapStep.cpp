/*
 * Moves the island on by one step: the sea, the animated cells and the waits for a rebuild. To
 * avoid visiting each cell every time, FindLivingChips collects those that need it, and Updata
 * walks that list. The list is built anew only when livingChipsKnown_ has been cleared, so code
 * that changes a model or starts a wait must clear it.
 */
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
    if (place >= animationFrames_.size()) animationFrames_.resize(place + 1, NOT_ASKED);
    // Taken after the resize, which could move the entries.
    int& frames = animationFrames_[place];
    if (frames == NOT_ASKED) {
        const AppData& apdat = AppData::GetInstance();
        const ChipModel& model = apdat.chipModel_[modelID];
        frames = model.IsNoAnimeModel() ? STILL : apdat.resChip_->seb[model.seb_]->GetMaxFrame();
    }
    return frames;
}

void Map::FindLivingChips() {
    livingChips_.clear();
    for (const Ref<MapChip>& chip : allChips_) {
        const int modelID = chip->GetModelID();
        const int frames = CountAnimationFrames(modelID);
        // The lighthouse is kept even with a single frame, as its frame changes with the time of
        // day.
        const bool moves = frames != STILL && (frames != 1 || modelID == CHIP_MODEL_LIGHTHOUSE);
        // A still building that waits for a rebuild is listed too, with STILL as its frames, so
        // that only its countdown runs.
        if (moves || (chip->building_ && chip->building_->rebuildWait_ > 0)) {
            livingChips_.push_back({chip.Get(), frames});
        } else if (frames == 1) {
            chip->SetFrame(0);  // older games saved it with the frame of its ground
        }
    }
    livingChipsKnown_ = true;
}

void Map::Updata() {
    AppData& apdat = AppData::GetInstance();
    if (apdat.CheckQuality()) {
        seaFrame_ = (seaFrame_ + 1) % SEA_WAT;
        // 1 in the first half of the cycle and 0 in the second.
        seaAddFrame_ = seaFrame_ < SEA_WAT / 2 ? 1 : 0;
        seaDrawUpdata_ = true;
    }
    const bool daylight = apdat.GetTimeZone() == TIME_ZONE_DAY_TIME;
    if (!livingChipsKnown_) FindLivingChips();
    for (const auto& [chip, frames] : livingChips_) {
        Building* const building = chip->building_.Get();
        if (building != nullptr && building->rebuildWait_ > 0) UpdataRebuildWait(*chip);
        if (frames == STILL) continue;
        const int modelID = building != nullptr ? building->modelID_ : chip->modelId_;
        int& frame = building != nullptr ? building->frame_ : chip->frame_;
        // The ship follows the sea instead of its own last frame: with 4 frames the next line
        // makes it 1 or 2.
        if (apdat.chipModel_[modelID].CheckOriginalType(ChipModel::TYPE_PIRATE_SHIP)) frame = Mod(seaAddFrame_, frames);
        frame = Mod(frame + 1, frames);
        // Frame 0 is kept for the day. With 4 frames the other times run 1, 2, 3 and then 1 again.
        if (modelID == CHIP_MODEL_LIGHTHOUSE) frame = daylight ? 0 : std::max(frame, 1);
    }
}

}  // namespace sorel::game

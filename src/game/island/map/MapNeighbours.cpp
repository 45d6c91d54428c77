#include <algorithm>
#include <cstdlib>

#include "game/island/map/Map.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

constexpr int REACH = 3;
constexpr std::array<int, REACH + 1> SHARES{0, 100, 50, 25};  // percent, by the distance in steps

// A gain never falls below 0 on its way, so the order in which the sources give matters: rows first.
void Give(const Map& map, const MapChip& source, const ChipModel& model) {
    const int params = std::min<int>(model.param_.Length(), ChipModel::PARAM_END);
    for (int dy = -REACH; dy <= REACH; dy++) {
        const int side = REACH - std::abs(dy);
        for (int dx = -side; dx <= side; dx++) {
            const Ref<MapChip>& chip = map.GetAryMapChip(source.GetAX() + dx, source.GetAY() + dy, true);
            if (!chip || !chip->building_ || !chip->building_->param_) continue;
            Building& receiver = *chip->building_;
            if (receiver.GetModel().circleEffect_ == NO) continue;
            const int share = SHARES[std::abs(dx) + std::abs(dy)];
            for (int k = 0; k < params; k++) {
                int16_t& gain = (*receiver.param_)[k];
                gain = std::max<int16_t>(static_cast<int16_t>(gain + share * model.param_[k] / 100), 0);
            }
        }
    }
}

bool HasAnythingToGive(const ChipModel& model) {
    return model.circleEffect_ != YES && std::ranges::any_of(model.param_, [](int value) { return value != 0; });
}

}  // namespace

Vector<Map::ParamChange> Map::ColParam(bool effect) {
    Vector<ParamChange> changes;
    for (const Ref<MapChip>& chip : allChips_) {
        if (!chip->building_ || !chip->building_->param_) continue;
        Building::Params& gains = *chip->building_->param_;
        if (effect && chip->GetModel().circleEffect_ != NO) {
            changes.Add({{-gains[0], -gains[1], -gains[2], -gains[3]}, chip});
        }
        gains = {};
    }
    for (const Ref<MapChip>& chip : allChips_) {
        if (!chip->building_ || chip->building_->IsBuild()) continue;
        const ChipModel& model = chip->GetModel();
        if (HasAnythingToGive(model)) Give(*this, *chip, model);
    }
    for (auto& [change, chip] : changes) {
        for (int k = 0; k < ChipModel::PARAM_END; k++) change[k] += (*chip->building_->param_)[k];
    }
    return changes;
}

}  // namespace sorel::game

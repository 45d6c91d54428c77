/*
 * Recomputes what buildings gain from the buildings around them. ColParam clears the stored gains,
 * notes which buildings may receive, then lets the finished ones whose models have something to
 * give pass their values on through Give. On request it also returns how much the gains of each
 * receiver changed.
 */
#include <algorithm>
#include <cstdlib>
#include <vector>

#include "game/island/map/Map.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game {

namespace {

constexpr int REACH = 3;
// The 0 in front keeps a source from raising its own gains.
constexpr std::array<int, REACH + 1> SHARES{0, 100, 50, 25};  // percent, by the distance in steps

// The gains of the buildings that receive, in the order of the cells; null for the others.
using Receivers = std::vector<Building::Params*>;

// A gain never falls below 0 on its way, so the order in which the sources give matters: rows first.
void Give(const Map& map, const MapChip& source, const ChipModel& model, const Receivers& receivers) {
    const int params = std::min<int>(model.param_.Length(), ChipModel::PARAM_END);
    for (int dy = -REACH; dy <= REACH; dy++) {
        // The steps that dy leaves over bound dx, which makes the reach a diamond: dy = 2 leaves
        // side = 1, so three cells of that row.
        const int side = REACH - std::abs(dy);
        for (int dx = -side; dx <= side; dx++) {
            const int x = source.GetAX() + dx, y = source.GetAY() + dy;
            if (!map.CheckRange(x, y)) continue;
            Building::Params* const gains = receivers[static_cast<size_t>(y * map.GetWidthNum() + x)];
            const int share = SHARES[std::abs(dx) + std::abs(dy)];
            for (int k = 0; k < params && gains != nullptr; k++) {
                int16_t& gain = (*gains)[k];
                // The division drops the fraction: 25 percent of 7 adds 1.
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
    Receivers receivers(allChips_.size());
    for (int i = 0; i < allChips_.Length(); i++) {
        const Ref<MapChip>& chip = allChips_[i];
        if (!chip->building_ || !chip->building_->param_) continue;
        Building::Params& gains = *chip->building_->param_;
        if (chip->GetModel().circleEffect_ != NO) {
            // Give looks receivers up by y * width + x, so allChips_ must be in that order.
            receivers[static_cast<size_t>(i)] = &gains;
            // The old gains go in negated before they are cleared; the last loop adds the new
            // ones, so 12 before and 15 after leave 3.
            if (effect) changes.Add({{-gains[0], -gains[1], -gains[2], -gains[3]}, chip});
        }
        gains = {};
    }
    for (const Ref<MapChip>& chip : allChips_) {
        // A building under construction gives nothing yet, but it can already receive.
        if (!chip->building_ || chip->building_->IsBuild()) continue;
        const ChipModel& model = chip->GetModel();
        if (HasAnythingToGive(model)) Give(*this, *chip, model, receivers);
    }
    for (auto& [change, chip] : changes) {
        for (int k = 0; k < ChipModel::PARAM_END; k++) change[k] += (*chip->building_->param_)[k];
    }
    return changes;
}

}  // namespace sorel::game

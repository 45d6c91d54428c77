#pragma once

#include "game/autoplay/Errands.h"
#include "game/autoplay/Sight.h"

// The keys that change the home island. A wish for no cell is none.
namespace sorel::game::play {

MaybeWish WishToBuild(Ptr<const ChipModel> model, const Ref<MapChip>& cell);  // what stands there is pulled down first
Wish WishToRebuild(const Ref<MapChip>& cell, int model);

}  // namespace sorel::game::play

/*
 * Loads the picture set for sea or sky and draws its clouds with a vertical sway taken from
 * GameForm's wave table.
 */
#include "game/screens/island/VoyageBackdrop.h"

#include "game/ids/RecordSlots.h"
#include "game/screens/island/GameForm.h"

namespace sorel::game {

static_assert(VoyageBackdrop::CLOUDS == GameForm::cloudPosRatio_.size());

Ref<ResourceManager> VoyageBackdrop::Load(bool sky) {
    const Ref<ResourceManager> backdrop =
        sky ? MakeRef<ResourceManager>("img13.inf", "seb00.inf") : MakeRef<ResourceManager>("img12.inf", "seb01.inf");
    backdrop->Load(RS_RESOURCE, RSRES_SEARCH_BACK);
    return backdrop;
}

int VoyageBackdrop::Wave(int time) { return GameForm::waveTable_[time % GameForm::waveTable_.size()]; }

void VoyageBackdrop::DrawCloud(Graphics& g, ResourceManager& backdrop, int index, int x, int y, int time) {
    // Even clouds move on in the table every 8 ticks, odd ones every 4. Halving turns the table's
    // -2 to 2 into -1 to 1 pixel.
    backdrop.DrawSeb(g, x, y + Wave(time / (index % 2 == 0 ? 8 : 4)) / 2, 0, 0, LAYER_CLOUD);
}

}  // namespace sorel::game

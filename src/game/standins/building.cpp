#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/standins/NotYet.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

NOT_YET bool SubForm::UpdateDialogExchangeMoney() { return false; }

NOT_YET bool GameForm::Key() {
    if (IsTopForm()) SetStateSoftLabel(state_);
    return true;
}

NOT_YET Ref<MapChip> GameForm::GetCursorChip() { return nullptr; }
NOT_YET Ref<WorldChip> GameForm::GetCursorWorldChip() {
    const auto [x, y] = WorldMap::GetCellLocation(mapCursorX_, mapCursorY_);
    return apdat_->worldMap_->GetAryMapChip(x, y);
}
NOT_YET void GameForm::DrawDragEdges(Graphics&) {}
NOT_YET int GameForm::GetBuildRoadPrice() { return 0; }
NOT_YET int GameForm::DestructRoadPrice() { return 0; }

NOT_YET void GameForm::DrawOverlays(Graphics& g, int ofX, int ofY, Ptr<MapChip>) {
    if (apdat_->player_->currentMapIndex_ == Player::MAP_HOME) apdat_->DrawMainAreaEffect(g, ofX, ofY);
}

}  // namespace sorel::game

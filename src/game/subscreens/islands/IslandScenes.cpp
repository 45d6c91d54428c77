/*
 * Serves scenes that play without a window of their own, by redrawing the screens below them and
 * easing the sea chart's cursor towards a cell.
 */
#include "game/subscreens/islands/IslandScenes.h"

#include "base/math/Graph.h"
#include "game/island/map/WorldChip.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

void KeepIslandDrawn(SubForm& scene) {
    // Set before the forms are drawn, so that this very pass includes the top bar.
    scene.apdat_->frmGame_->refreshTopBar_ = true;
    scene.formMan_->DrawAllForms();
}

void GlideChartTo(const WorldChip& chip, int length, int frame) {
    GameForm& chart = *AppData::GetInstance().frmGame_;
    chart.SetCursor(Graph::Easing(chart.mapCursorX_, chip.drawX_, length, frame, SCENE_EDGING),
                    Graph::Easing(chart.mapCursorY_, chip.drawY_, length, frame, SCENE_EDGING), false);
}

}  // namespace sorel::game

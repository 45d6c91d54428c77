#pragma once

#include "core/Argb.h"

namespace sorel::varnu::ui {
class Graphics;
}

// What the screens about islands and voyages share.
namespace sorel::game {

class Island;
class SubForm;
class WorldChip;

inline constexpr int SCENE_EDGING = 80;  // a fast start and a gentle end

// For a scene without a window: the island screen below is drawn in every frame, with its top bar.
void KeepIslandDrawn(SubForm& scene);

// One frame of the sea chart's cursor on its way to a cell. It eases on from where it has got to.
void GlideChartTo(const WorldChip& chip, int length, int frame);

}  // namespace sorel::game

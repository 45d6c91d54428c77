#pragma once

#include "game/subscreens/SubForm.h"

namespace sorel::game {

// The text of an event window, uncovered from the top as frame_ counts.
void DrawEventMessage(SubForm& form, Graphics& g);

}  // namespace sorel::game

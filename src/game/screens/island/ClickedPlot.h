#pragma once

#include "game/screens/island/GameForm.h"

namespace sorel::game {

// A plot that was clicked to build on it. The map stayed where it was, so the cursor lies off the view's centre; until
// it is put back there, it keeps its place in the view while the map moves.
inline bool HoldsClickedPlot(const GameForm& form) { return form.touchCursorRevision_ && form.IsBuildState(); }
void ScrollWithCursor(GameForm& form, GameForm::XY step);

}  // namespace sorel::game

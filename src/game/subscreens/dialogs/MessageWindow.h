#pragma once

#include "game/subscreens/SubForm.h"

namespace sorel::game {

// The window of everything that is asked: a text in a box, with room for a row of buttons below it. The origin is the
// corner of the game's square afterwards.
void DrawMessageWindow(SubForm& form, Graphics& g, const std::string& text);

}  // namespace sorel::game

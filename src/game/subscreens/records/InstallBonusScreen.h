#pragma once

#include "game/state/data/Install.h"
#include "game/subscreens/SubForm.h"

// What the step and the drawing of the install-bonus screen share.
namespace sorel::game::install_bonus {

enum Choice { STORE_PAGE, RECEIVE };  // select_

inline Vector<Ptr<Install>>& Games(SubForm& form) { return form.ary1_.As<Ptr<Install>>(); }
inline Install& Shown(SubForm& form) { return *Games(form)[form.focus_]; }
inline bool IsDue(const Install& game) { return !game.IsGet() && game.isInstall_ == YES; }

}  // namespace sorel::game::install_bonus

/*
 * Draws no button for deleting the account and, to match, claims no touch as the button's.
 */
#include "game/standins/NotYet.h"
#include "game/state/AppData.h"

namespace sorel::game {

NOT_YET void AppData::AccountDeleteButton(Graphics&, int, int, int) {}
NOT_YET bool AppData::AccountDeleteEvent(varnu::surface::TouchEvent&) { return false; }

}  // namespace sorel::game

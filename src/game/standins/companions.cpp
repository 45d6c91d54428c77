/*
 * Gives two drawing helpers of SubForm empty bodies: they paint nothing and leave the Enemy they
 * are handed unchanged.
 */
#include "game/standins/NotYet.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

NOT_YET void SubForm::DrawBattleMembar(Graphics&, int, int, int, bool) {}
NOT_YET void SubForm::DrawEquipSlot(Graphics&, Enemy&, int, int, int) {}

}  // namespace sorel::game

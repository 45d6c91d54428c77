/*
 * Gives BattleForm::TakeToForeground an empty body, so a call changes nothing.
 */
#include "game/battle/BattleForm.h"
#include "game/standins/NotYet.h"

namespace sorel::game {

NOT_YET void BattleForm::TakeToForeground() {}

}  // namespace sorel::game

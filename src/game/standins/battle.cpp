#include "game/battle/BattleForm.h"
#include "game/standins/NotYet.h"

namespace sorel::game {

NOT_YET bool BattleForm::_updata() { return false; }
NOT_YET void BattleForm::Save(OutputStream&) const {}
NOT_YET void BattleForm::Load(InputStream&) {}

}  // namespace sorel::game

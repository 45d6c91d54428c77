#include "game/standins/NotYet.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

NOT_YET bool SubForm::UpdateDialogExchangeMoney() { return false; }

}  // namespace sorel::game

// Without menus every battle is automatic, and its victory screen closes itself.
#include "game/battle/BattleForm.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/standins/NotYet.h"

namespace sorel::game {

// Sets the type and nothing else. Updata uses form_ for every type, so it has to be set before the
// first update.
NOT_YET BattleCommand::BattleCommand(int type) : type_(type) {}
NOT_YET void BattleCommand::Init() {}
NOT_YET bool BattleCommand::Updata() {
    // Only the main command gives orders: automatic battle, then the change to STATE_ENEMY_THINK.
    // Any other type goes straight to the pop below.
    if (type_ == TYPE_MAIN_COMMAND) {
        form_->SetAutoBattle();
        form_->AddCommandChangeState(BattleForm::STATE_ENEMY_THINK);
    }
    return form_->PopBattleCommand();
}
NOT_YET void BattleCommand::Draw(Graphics&, int, int) {}
NOT_YET void BattleCommand::Finish() {}
NOT_YET bool BattleCommand::SetTouchValue(int, int) { return false; }
NOT_YET std::string BattleCommand::ToString() const { return {}; }

}  // namespace sorel::game

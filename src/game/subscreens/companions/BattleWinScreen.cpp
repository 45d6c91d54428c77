// The victory of a battle in the background, shown above the island.
#include "game/battle/menus/BattleCommand.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {
namespace {

const SubScreen VICTORY({SubForm::TYPE_BATTLE_WIN}, &SubForm::InitBattleWin, &SubForm::ProBattleWin,
                        &SubForm::DrawBattleWin);

}  // namespace

void SubForm::InitBattleWin() { command_->Init(); }

bool SubForm::ProBattleWin() {
    formMan_->DrawAllForms();
    apdat_->frmGame_->refreshTopBar_ = true;
    return command_->Updata() ? true : Pop();
}

void SubForm::DrawBattleWin(Graphics& g) { command_->Draw(g, 0, 0); }

}  // namespace sorel::game

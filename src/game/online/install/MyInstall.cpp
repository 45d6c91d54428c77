/*
 * Pays the bonus in this game: ExecuteApplyBonus pushes the report, then Provisioning credits the
 * player and leaves booking and saving to the base class.
 */
#include "game/online/install/MyInstall.h"

#include "game/island/player/Player.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

MyInstall& MyInstall::GetInstance() {
    static MyInstall& install = *new MyInstall;  // workers may outlive the program's end
    return install;
}

Array<Array<int>> MyInstall::GetBonusItemRateTable() const {
    // This layout has one row with the single value 20.
    if (LAYOUT_ID == LAYOUT_VARNU_POINT_TASTE) return Array<Array<int>>(1, Array<int>(1, 20));
    return {{0, 500}, {100, 300}};
}

// Doesn't apply the base class's cap, so a bonus of 300 pays 300 even though BONUS_MAX is 100.
bool MyInstall::ExecuteApplyBonus(const Ref<BonusItem>& item) {
    FormManager::GetInstance().Push(
        SubForm::CreateGoldGetDialog(item->GetBonusValue(), SubForm::GOLD_GET_MODE_INSTALL_BONUS, false));
    Provisioning(item);
    return true;
}

void MyInstall::Provisioning(const Ref<BonusItem>& item) {
    AppData::GetInstance().player_->AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, item->GetBonusValue(),
                                                     SubForm::VARNU_CLUB);
    // Comes after the credit, so that the save includes it.
    InstallManager::Provisioning(item);
}

}  // namespace sorel::game

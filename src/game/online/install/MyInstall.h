#pragma once

#include "game/online/install/InstallManager.h"

namespace sorel::game {

// The game's install bonus: medals, as many as the companion application says, with a report.
class MyInstall : public InstallManager {
public:
    static MyInstall& GetInstance();

    Array<Array<int>> GetBonusItemRateTable() const override;
    bool ExecuteApplyBonus(const Ref<BonusItem>& item) override;
    void Provisioning(const Ref<BonusItem>& item) override;

private:
    MyInstall() { BONUS_NAME = "ﾒﾀﾞﾙ"; }
};

}  // namespace sorel::game

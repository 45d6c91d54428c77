/*
 * Captures the offer report that follows a balance increase, then the install-bonus window in
 * three states. The states come from writing the second game's record while the window stays open,
 * so the order of the writes and looks matters.
 */
#include <gtest/gtest.h>

#include "game/online/Advertising.h"
#include "game/online/offerwall/MyOfferWall.h"
#include "game/state/data/Install.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

TEST(Walk, Bonuses) {
    WalkScreens({}, [](Walk& walk) {
        MyOfferWall::GetInstance().AddBalance(25);
        walk.Step(60);
        walk.Look("offer-report");
        // The report has to be gone before the bonus window opens and takes the keys.
        walk.PassWindows();

        ListOtherGames(walk.State());
        walk.State().sysSave_->ints[SYSSAVEI_INSTALL_BONUS_TALK] = 0;
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_INSTALL_BONUS));
        walk.Look("install-bonus");
        Install& second = walk.State().installList_[1];
        second.isInstall_ = YES;
        walk.Press(Keys::Right);
        walk.Press(Keys::Up);
        walk.Step(40);
        walk.Look("install-bonus-store");
        second.getTime_.Set(AppData::GetTimeSec());
        walk.Look("install-bonus-tomorrow");
        walk.Close();
    });
}

}  // namespace
}  // namespace sorel::game

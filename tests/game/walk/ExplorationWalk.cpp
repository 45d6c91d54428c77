#include <gtest/gtest.h>

#include "game/exploration/Expedition.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

TEST(Walk, SettingOut) {
    WalkScreens(WithExplorers(5), [](Walk& walk) {
        walk.Open(MakeAreaWindow(DRIFTWOOD_BEACH));
        walk.Look("area");
        walk.Press(Keys::Down);
        walk.Look("area-second-page");
        ConfirmUntil(walk, [&] { return IsShowing(walk, SubForm::TYPE_DEPARTURE_EVENT); });
        walk.Step(60);
        walk.Look("departure");
        walk.Close();
    });
}

}  // namespace
}  // namespace sorel::game

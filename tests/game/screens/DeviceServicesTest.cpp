/*
 * Checks what the game asks of the device around it, with the platform's calls replaced or its
 * storage read back. One test times the advert at the boot, and the other takes a picture with the
 * pad's camera and looks for the file.
 */
#include <gtest/gtest.h>

#include "game/RunningGame.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/SurfaceManager.h"
#include "host/Files.h"
#include "host/java/JavaTable.h"
#include "host/services/SharedStorage.h"
#include "host/threads/Clock.h"

namespace sorel::game {
namespace {

TEST(DeviceServices, TheBootPassesItsAdvertAtOnce) {
    std::optional<int64_t> askedAt;
    // Set before the game is made, since the call comes during its start.
    host::JavaTable::Set("varnu.android.plugin.ad.Interstitial#startInterstitialAd", [&](const auto&) {
        askedAt = host::Clock::Millis();
        return nullptr;
    });
    RunningGame game;
    ASSERT_TRUE(askedAt) << "This start had no advert: the test needs a clock that gives one.";
    EXPECT_LT(host::Clock::Millis() - *askedAt, 10000);
}

TEST(DeviceServices, ThePadsCameraSavesTheViewAndTheIslandGoesOn) {
    RunningGame game{PlayedIsland{}};
    TouchComponent camera;
    camera.id = GamePad::ID_CAPTCHA;
    TouchEvent click(TouchEvent::TYPE_CLICK, &camera);
    SurfaceManager::gpad_->OnTouchEvent(click);
    FormManagerBase& forms = *FormManagerBase::GetInstance();
    EXPECT_TRUE(forms.IsPause());
    // The click has paused the island, and the pause must end by itself within these 40 steps.
    for (int frame = 0; frame < 40; frame++) game.Step();
    EXPECT_FALSE(forms.IsPause());

    const std::vector<std::string> files = host::Files::List(host::SharedStorage::PathOf(""));
    ASSERT_EQ(files.size(), 1U);
    EXPECT_TRUE(files[0].ends_with("_rq036.png")) << files[0];
    const Bytes png = host::Files::Read(host::SharedStorage::PathOf(files[0])).value();
    // The picture has the width of the game's own view, whatever the window's scale.
    EXPECT_EQ(Image::Load(png)->Width(), SurfaceManager::view_->GetGameWidth());
}

}  // namespace
}  // namespace sorel::game

/*
 * Checks an interstitial advert from loading to closing. Offer plays the Java side by setting the
 * state that the advert reports, while LoadAndShow runs the blocking calls on a worker and notes
 * its progress in done. The tests change the state between frames and look at done, the screen and
 * the recorded calls.
 */
#include "platform/ads/InterstitialAd.h"

#include "Pixels.h"
#include "base/java/JThread.h"
#include "platform/DeviceTest.h"

namespace sorel {
namespace {

using varnu::ad::InterstitialAd;

// Times in these tests are counted in frames, at 20 to the second.
constexpr int SECOND = 20;  // frames

struct Advert : DeviceTest {
    InterstitialAd advert;
    std::string done;

    void Offer(int state) {
        Answer("varnu.android.plugin.ad.Interstitial#startInterstitialAd", MakeRef<host::JavaObject>("Advert"));
        Answer("Advert#getState", state);
        Answer("Advert#show");
    }
    void LoadAndShow() {
        advert.SetAdUnitId("unit");
        JThread([this] {
            done = advert.Load() ? "loaded" : "none";
            advert.Show();
            done += " shown";
        }).Start();
    }
    static uint32_t Middle() {
        Canvas& canvas = Canvas::GetInstance();
        return Picture::OfScreen().At(canvas.GetWidth() / 2, canvas.GetHeight() / 2 - 12);
    }
};

TEST_F(Advert, WithoutOneNothingIsWaitedFor) {
    EXPECT_THROW(advert.Load(), ArgumentException);
    LoadAndShow();
    app.Run(2);
    EXPECT_EQ(done, "none shown");
}

TEST_F(Advert, LoadsCountsDownAndWaitsForThePlayer) {
    const uint32_t plain = Middle();
    Offer(InterstitialAd::State::Load);
    LoadAndShow();
    app.Run(SECOND);
    EXPECT_NE(Middle(), plain) << "The loading box is missing.";
    Offer(InterstitialAd::State::Show);
    // The countdown takes three seconds, 60 frames. After 58 the loading box is gone, but show
    // hasn't been called.
    app.Run(3 * SECOND - 2);
    EXPECT_EQ(Middle(), plain);
    EXPECT_TRUE(calls["Advert#show"].empty());
    app.Run(SECOND);
    EXPECT_EQ(calls["Advert#show"].size(), 1U);
    // Show doesn't return when the advert appears; it waits for the Close state.
    EXPECT_EQ(done, "loaded");
    Offer(InterstitialAd::State::Close);
    app.Run(3);
    EXPECT_EQ(done, "loaded shown");
    EXPECT_EQ(advert.GetState(), InterstitialAd::State::None);
}

TEST_F(Advert, LoadingIsGivenUpAfterTwentySeconds) {
    Offer(InterstitialAd::State::Load);
    LoadAndShow();
    // After 380 frames Load is still waiting, and by 420 it has given up. It returns true even so,
    // hence "loaded".
    app.Run(19 * SECOND);
    EXPECT_EQ(done, "");
    app.Run(2 * SECOND);
    EXPECT_EQ(done, "loaded");
}

}  // namespace
}  // namespace sorel

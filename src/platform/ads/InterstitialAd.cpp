/*
 * Takes a full-screen advert from loading to closing by polling its state on a worker, while the
 * paint draws a box that tells the player about it. The order is SetAdUnitId, Load, Show; Show
 * ends with Dispose, so the next advert needs a new Load. Worker and paint share only the atomics
 * below, which belong to the file and not to one object.
 */
#include "platform/ads/InterstitialAd.h"

#include <algorithm>
#include <atomic>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/java/JSystem.h"
#include "base/java/JThread.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "host/draw/Screen.h"
#include "text/font/Font.h"
#include "text/language/Language.h"

namespace sorel::varnu::ad {
namespace {

using native::AdMobPlugin;

constexpr int POLL_MILLIS = 10;
constexpr int LOAD_MILLIS = 20000;
constexpr int DOT_MILLIS = 200;
constexpr int BOX_COLOR = Argb(0x80000000);

// Written by the worker, read by the paint.
std::atomic<bool> showLoading_ = false;
std::atomic<bool> showCountDown_ = false;
std::atomic<int64_t> showCountBegin_ = 0;
std::atomic<bool> isEnabledCountDown_ = false;

// Turns screen pixels into the units of a Graphics scaled by that percentage: 1080 pixels at a
// scale of 200 are 540 units.
float ToUnits(int pixels, float scale) { return static_cast<float>(pixels) * 100 / scale; }

// The lower edge of the first surface in pixels, or of the screen while there is no surface.
int BottomOfView() {
    const Ptr<SurfaceManagerBase> surfaces = Canvas::GetInstance().GetSurfaceManager();
    if (!surfaces || surfaces->GetSurfaceList().IsEmpty()) return host::Screen::GetInstance().Height();
    const SurfaceBase& view = *surfaces->GetSurfaceList().ElementAt(0);
    return view.GetY() + view.GetHeight();
}

// It hangs over the right edge, so that its outline is open there.
void DrawCountDownBox(Graphics& g, float scale) {
    constexpr int HEIGHT = 17;
    // The 4000 is the countdown's 3000 plus a second, because the division cuts: after 1500 ms,
    // 2500 / 1000 shows 2, and after 2900 ms it still shows 1. A late paint could go below zero,
    // hence the max.
    const int64_t seconds = (showCountBegin_ - JSystem::CurrentTimeMillis() + 4000) / 1000;
    const std::string text = Language::LT("広告まで <0>秒", std::max<long long>(seconds, 0));
    const int width = g.StringWidth(text) + 20;
    const float x = ToUnits(host::Screen::GetInstance().Width(), scale) - width + 10;
    const float y = ToUnits(BottomOfView(), scale) - HEIGHT - 5;
    g.FillRect(x, y, width, HEIGHT, BOX_COLOR);
    g.DrawRect2(x, y, width, HEIGHT, Graphics::WHITE);
    g.DrawString(text, x + 5, y + 4, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

void DrawLoadingBox(Graphics& g, float scale) {
    const host::Screen& screen = host::Screen::GetInstance();
    const std::string text = Language::LT("広告読み込み中");
    // Measured with all three dots, so that box and text stay in place while the dots change.
    const int width = g.StringWidth(text + "...");
    const int height = g.GetFont().GetHeight();
    const float x = ToUnits(screen.Width(), scale) * 0.5F - width / 2;
    const float y = ToUnits(screen.Height(), scale) * 0.5F - height / 2;
    // Runs through 0 to 3 dots every 800 ms: at 1500 ms, 1500 / 200 is 7, and 7 % 4 gives 3.
    const auto dots = static_cast<size_t>(JSystem::CurrentTimeMillis() / DOT_MILLIS) % 4;
    g.FillRect(x - 12, y - 2, width + 24, height + 4, BOX_COLOR);
    g.DrawRect2(x - 13, y - 3, width + 26, height + 6, Graphics::WHITE);
    g.DrawString(text + std::string(dots, '.'), x, y, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

}  // namespace

// This undoes an earlier SetEnabledCountDown(false), even one made on another object, so the
// switch has to be set after construction.
InterstitialAd::InterstitialAd() { isEnabledCountDown_ = true; }

void InterstitialAd::SetEnabledCountDown(bool enabled) { isEnabledCountDown_ = enabled; }
void InterstitialAd::SetAdUnitId(const std::string& adUnitId) { adUnitId_ = Canvas::GetAdUnitId(adUnitId); }
void InterstitialAd::DisableShowLoading() { showLoading_ = false; }

bool InterstitialAd::Load() {
    if (!adUnitId_) throw ArgumentException("広告IDが未設定");
    showLoading_ = true;
    // Hides the box on every way out, also when loading throws.
    const Guard hide(DisableShowLoading);
    object_ = AdMobPlugin::LoadInterstitialAd(*adUnitId_);
    WaitWhileLoading();
    // True means that there is an advert object, not that it is ready: after the time limit its
    // state can still be Load. IsLoaded tells the difference, and Show waits once more.
    return object_ != nullptr;
}

void InterstitialAd::WaitWhileLoading() {
    const int64_t begin = JSystem::CurrentTimeMillis();
    // Without an object the state is None, so the wait ends at once.
    while (GetState() == State::Load && JSystem::CurrentTimeMillis() - begin <= LOAD_MILLIS)
        JThread::Sleep(POLL_MILLIS);
}

int InterstitialAd::GetState() { return object_ ? AdMobPlugin::GetInterstitialAdState(object_) : State::None; }

bool InterstitialAd::IsLoaded() { return GetState() == State::Loaded || GetState() == State::Show; }

void InterstitialAd::Show() {
    // Stands before the first return, so that the advert is let go and both boxes vanish however
    // Show ends.
    const Guard dispose([this] { Dispose(); });
    if (!object_) return;
    showLoading_ = GetState() == State::Load;
    WaitWhileLoading();
    showLoading_ = false;
    if (isEnabledCountDown_) {
        // The start time is set before the flag; otherwise a paint in between would count from an
        // old time.
        showCountBegin_ = JSystem::CurrentTimeMillis();
        showCountDown_ = true;
        JThread::Sleep(COUNTDOWN_MILISECOND);
        showCountDown_ = false;
    }
    // The call returns after Java's show has run, so the loop looks at the state only then, and
    // ends once it is no longer Show.
    AdMobPlugin::ShowInterstitialAd(object_);
    while (GetState() == State::Show) JThread::Sleep(POLL_MILLIS);
}

void InterstitialAd::Dispose() {
    showLoading_ = false;
    showCountDown_ = false;
    object_ = nullptr;
}

void InterstitialAd::DrawLoading(Graphics& g) {
    // Read once, so that the font and the box match even if the worker changes the flags during
    // the paint. The countdown goes before the loading box.
    const bool countsDown = isEnabledCountDown_ && showCountDown_;
    if (!countsDown && !showLoading_) return;
    const float scale = IApplication::GetCurrentApp()->GetScaleRatio(false);
    g.Scale(scale);
    // Pushed before the boxes are drawn, since they measure their text with the current font.
    g.PushFont(countsDown ? 9 : 10);
    const Guard pop([&] { g.PopFont(); });
    try {
        countsDown ? DrawCountDownBox(g, scale) : DrawLoadingBox(g, scale);
    } catch (const std::exception& e) {
        Swallow(e, "The advert's box");
    }
}

}  // namespace sorel::varnu::ad

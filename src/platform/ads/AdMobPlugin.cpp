/*
 * Passes advert calls on to two Java classes, on the UI thread. Init binds these classes, so on a
 * device it must run before a banner is made or removed or a full-screen advert is loaded. Calls
 * on an existing advert go through TellAdvert and AskAdvert, which need only the object.
 */
#include "platform/ads/AdMobPlugin.h"

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/draw/Screen.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {
namespace {

using host::JavaTable;

host::JavaClass bannerClass, interstitialClass;

void TellAdvert(const AdMobPlugin::Advert& advert, const char* method) {
    // The capture by reference relies on OnUiThread returning only after the lambda has run.
    if (VarnuPlugin::IsDevice()) OnUiThread([&] { JavaTable::Call(advert, method); });
}

// The fallback also picks the type that Java is asked for: false makes it a bool, -1 an int.
template <class T>
T AskAdvert(const AdMobPlugin::Advert& advert, const char* method, T withoutJava) {
    return VarnuPlugin::IsDevice() ? OnUiThread([&] { return JavaTable::Call<T>(advert, method); }) : withoutJava;
}

}  // namespace

void AdMobPlugin::Init() {
    if (!VarnuPlugin::IsDevice()) return;
    bannerClass = JavaTable::Bind("varnu.android.plugin.ad.AdMobView");
    interstitialClass = JavaTable::Bind("varnu.android.plugin.ad.Interstitial");
}

AdMobPlugin::Advert AdMobPlugin::CreateAdMobView(int adSize, const std::string& adUnitId, int location) {
    Log::Info("AdMobPlugin CreateAdMobView(" + adUnitId + ")");
    if (!VarnuPlugin::IsDevice()) return nullptr;
    return OnUiThread([&] {
        // Set in the same UI task as the creation, so that the height belongs to the banner made
        // next.
        VarnuPlugin::SetParam(SCREEN_HEIGHT, std::to_string(host::Screen::GetInstance().Height()));
        return JavaTable::CallStatic<Advert>(bannerClass, "createAdMobView", adSize, adUnitId, Config::FULLSCREEN,
                                             location);
    });
}

void AdMobPlugin::RemoveAdMobView() {
    if (VarnuPlugin::IsDevice()) OnUiThread([] { JavaTable::CallStatic(bannerClass, "removeAdMobView"); });
}

void AdMobPlugin::Start(const Advert& view) { TellAdvert(view, "start"); }
bool AdMobPlugin::IsStart(const Advert& view) { return AskAdvert(view, "isStart", false); }
bool AdMobPlugin::IsLoad(const Advert& view) { return AskAdvert(view, "isLoad", false); }

AdMobPlugin::Advert AdMobPlugin::LoadInterstitialAd(const std::string& adUnitId) {
    if (!VarnuPlugin::IsDevice()) return nullptr;
    // The return type is spelled out because an Advert and nullptr would not deduce to one type.
    // The exception is caught inside the task, so a failed load reaches the caller as null.
    return OnUiThread([&]() -> Advert {
        try {
            return JavaTable::CallStatic<Advert>(interstitialClass, "startInterstitialAd", adUnitId);
        } catch (const std::exception& e) {
            Log::Info("The full-screen advert can't be loaded.", e);
            return nullptr;
        }
    });
}

int AdMobPlugin::GetInterstitialAdState(const Advert& advert) { return AskAdvert(advert, "getState", -1); }
void AdMobPlugin::ShowInterstitialAd(const Advert& advert) { TellAdvert(advert, "show"); }

}  // namespace sorel::varnu::native

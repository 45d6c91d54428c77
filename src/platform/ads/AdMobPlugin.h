#pragma once

#include <string>

#include "core/Ref.h"

namespace sorel::host {
class JavaObject;
}

namespace sorel::varnu::native {

// The way to the device's adverts: the banner and the full-screen one. Any thread may call, and waits for the UI
// thread. Without a Java side nothing happens, and the answers are null, false and -1.
class AdMobPlugin {
public:
    using Advert = Ref<host::JavaObject>;

    // The parameter that tells for which height of the screen the banner was placed.
    static constexpr const char* SCREEN_HEIGHT = "ADMOB_SCREEN_HEIGHT";

    static void Init();

    static Advert CreateAdMobView(int adSize, const std::string& adUnitId, int location);
    static void RemoveAdMobView();
    static void Start(const Advert& view);
    static bool IsStart(const Advert& view);
    static bool IsLoad(const Advert& view);  // an advert is on the screen

    static Advert LoadInterstitialAd(const std::string& adUnitId);  // null when it fails
    static int GetInterstitialAdState(const Advert& advert);
    static void ShowInterstitialAd(const Advert& advert);
};

}  // namespace sorel::varnu::native

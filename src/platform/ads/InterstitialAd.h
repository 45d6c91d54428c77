#pragma once

#include <optional>
#include <string>

#include "platform/ads/AdMobPlugin.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::ad {

// A full-screen advert between two screens, one at a time. Load and Show block: they are for a worker.
class InterstitialAd {
public:
    struct State {
        enum : int { None = -1, Load, Loaded, Show, Close, Error = 10 };
    };
    static constexpr int COUNTDOWN_MILISECOND = 3000;

    InterstitialAd();  // switches the countdown on, for all

    void SetEnabledCountDown(bool enabled);
    void SetAdUnitId(const std::string& adUnitId);  // one id, or "@ja id @en id"
    bool Load();                                    // waits 20 seconds at most; false when there is no advert
    int GetState();
    bool IsLoaded();
    void Show();  // until the player has closed it
    void Dispose();

    static void DisableShowLoading();
    static void DrawLoading(ui::Graphics& g);  // the box that says that an advert is loading or about to come

private:
    void WaitWhileLoading();

    std::optional<std::string> adUnitId_;
    native::AdMobPlugin::Advert object_;
};

}  // namespace sorel::varnu::ad

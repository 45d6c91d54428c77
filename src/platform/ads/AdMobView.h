#pragma once

#include <utility>

#include "platform/ads/AdMobPlugin.h"

namespace sorel::varnu::ad {

struct AdSize {
    enum : int { BANNER, FULL_BANNER, LEADERBOARD, MEDIUM_RECTANGLE, SMART_BANNER, WIDE_SKYSCRAPER, SAFEAREA_BANNER };
};

// The one advert banner. The canvas makes and removes it; for the UI thread.
class AdMobView {
public:
    explicit AdMobView(native::AdMobPlugin::Advert admob) { admob_ = std::move(admob); }

    void Start() { native::AdMobPlugin::Start(admob_); }
    bool IsStart() const { return native::AdMobPlugin::IsStart(admob_); }
    bool IsLoad() const { return native::AdMobPlugin::IsLoad(admob_); }
    void Dispose();

    static int GetAdHeight();               // pixels of the screen
    static void SetAdmobPosition(int pos);  // the banner is made again, at that place

private:
    inline static native::AdMobPlugin::Advert admob_;
    inline static int adHeight_ = -1;  // the device's own pixels
};

}  // namespace sorel::varnu::ad

namespace sorel {
using varnu::ad::AdMobView;
}

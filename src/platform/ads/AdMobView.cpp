/*
 * Releases the banner, works out its height and stores its position; the banner and the height are
 * static, thus shared by all instances.
 */
#include "platform/ads/AdMobView.h"

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "base/runtime/DisplayMetrics.h"
#include "core/Numbers.h"
#include "host/java/JavaTable.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ad {

void AdMobView::Dispose() {
    native::AdMobPlugin::RemoveAdMobView();
    admob_ = nullptr;
}

int AdMobView::GetAdHeight() {
    constexpr float BANNER_POINTS = 50;
    // A smart banner is asked anew each time. Other sizes are worked out once, while the height is
    // still -1: a density of 2 gives 100 pixels, which a resolution ratio of 50 turns into 50.
    if (Config::AD_SIZE == AdSize::SMART_BANNER) {
        adHeight_ = admob_ ? host::JavaTable::Call<int>(admob_, "getAdHeight") : 0;
    } else if (adHeight_ == -1) {
        adHeight_ = ToInt(BANNER_POINTS * DisplayMetrics::Density());
    }
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    const float percent = app ? app->GetResolutionScaleRatio() : 100;
    return ToInt(percent * static_cast<float>(adHeight_) / 100 + 0.01F);
}

void AdMobView::SetAdmobPosition(int pos) {
    const std::string text = std::to_string(pos);
    // Stored first, so that the new banner can find it.
    VarnuPlugin::PutPreference("ADMOB_POSITION", Bytes(text.begin(), text.end()));
    Canvas::GetInstance().RemoveAdMobView();
}

}  // namespace sorel::varnu::ad

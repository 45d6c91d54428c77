/*
 * Keeps the banner in line with the settings. UpdateAdMobView compares what is wanted with what is
 * there and hands the change to the UI thread; updateAdMobViewRun_ stops further calls until that
 * change is done. A banner placed for another screen height is removed first, so that the same
 * comparison then asks for a new one.
 */
#include <sstream>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "base/runtime/EngineUtil.h"
#include "core/Guard.h"
#include "host/draw/Screen.h"
#include "platform/ads/AdMobView.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

// A banner stays where it was placed when the screen gets another height.
bool IsMisplaced() {
    static const bool engineMovesNothing = EngineUtil::CheckEngineVersion("2018.1.0");
    if (Config::APPLI_TYPE != Config::APPLITYPE_ANDROID || !engineMovesNothing) return false;
    static int fittingHeight = -1;  // the device isn't asked again in every frame
    const int height = host::Screen::GetInstance().Height();
    if (height == fittingHeight) return false;
    const std::string placedFor = VarnuPlugin::GetParam(native::AdMobPlugin::SCREEN_HEIGHT);
    const bool fits = placedFor.empty() || placedFor == std::to_string(height);
    // Only a height that fits is remembered. After a misfit, -1 makes the next call ask again,
    // until the banner has been placed for the new height.
    fittingHeight = fits ? height : -1;
    return !fits;
}

}  // namespace

// Ids without '@' hold for every language. From "@ja A1 @en B2", a language other than Japanese
// gives B2; without a fitting entry the result is empty.
std::string Canvas::GetAdUnitId(const std::string& ids) {
    if (ids.find('@') == std::string::npos) return ids;
    const std::string tag = Language::Japanese() ? "ja" : "en";
    std::istringstream entries(ids.substr(ids.find('@')));
    for (std::string entry; std::getline(entries, entry, '@');) {
        std::string language, id;
        std::istringstream(entry) >> language >> id;
        if (language == tag && !id.empty()) return id;
    }
    return {};
}

bool Canvas::UpdateAdMobView() {
    if (updateAdMobViewRun_ || !IApplication::GetReadyAd() || Config::HOST_EDITOR) return false;
    if (Config::ADMOB_ENABLE && admobView_ && IsMisplaced()) {
        IApplication::RunOnUiThread([this] { RemoveAdMobView(); }, true);
    }
    const bool wanted = Config::ADMOB_ENABLE;
    if (wanted == (admobView_ != nullptr)) return false;
    const auto change = [this, wanted] {
        const Guard done([this] { updateAdMobViewRun_ = false; });
        if (!wanted) return RemoveAdMobView();
        const native::AdMobPlugin::Advert view =
            native::AdMobPlugin::CreateAdMobView(Config::AD_SIZE, GetAdUnitId(Config::AD_UNIT_ID), Config::AD_LOCATION);
        // When no view was made, admobView_ stays null and a later call tries again.
        if (view) admobView_ = MakeRef<ad::AdMobView>(view);
    };
    // Set before the change is handed over, since the change clears it and might otherwise do so
    // too early.
    updateAdMobViewRun_ = true;
    IApplication::RunOnUiThread(change, false);
    return true;
}

void Canvas::RemoveAdMobView() {
    if (admobView_) admobView_->Dispose();
    admobView_ = nullptr;
}

}  // namespace sorel::varnu::ui

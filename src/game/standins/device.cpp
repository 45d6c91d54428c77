/*
 * Acts as a device with no ad to show: Load returns false and GetState stays STATE_NONE whatever
 * was called before, so waiting for another state would never end. Capturing the view does
 * nothing.
 */
#include "game/screens/shell/GamePad.h"
#include "game/standins/NotYet.h"
#include "platform/ads/InterstitialAd.h"

namespace sorel {

NOT_YET void varnu::ad::InterstitialAd::SetEnabledCountDown(bool) {}
NOT_YET void varnu::ad::InterstitialAd::SetAdUnitId(const std::string&) {}
NOT_YET bool varnu::ad::InterstitialAd::Load() { return false; }
NOT_YET int varnu::ad::InterstitialAd::GetState() { return STATE_NONE; }
NOT_YET void varnu::ad::InterstitialAd::Show() {}
NOT_YET void varnu::ad::InterstitialAd::Dispose() {}

NOT_YET void game::GamePad::CaptureView() {}

}  // namespace sorel

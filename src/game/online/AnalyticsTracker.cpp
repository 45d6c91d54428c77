/*
 * Passes page views on to the framework's tracker, under the property id from the host's settings
 * unless the caller gives another; the parts "shop" and "buy" go out as the one path "shop/buy".
 */
#include "game/online/AnalyticsTracker.h"

#include "host/Settings.h"
#include "platform/analytics/AnalyticsTracker.h"

namespace sorel::game {

std::string AnalyticsTracker::PROPERTY_ID() { return host::Settings::Get("analytics-property"); }

void AnalyticsTracker::TrackPageView(bool packageName, const std::vector<std::string>& p) {
    TrackPageViewId(packageName, PROPERTY_ID(), p);
}

void AnalyticsTracker::TrackPageViewId(bool packageName, const std::string& id, const std::vector<std::string>& p) {
    varnu::analytics::AnalyticsTracker::TrackPageView(packageName, id, {fmt::format("{}", fmt::join(p, "/"))});
}

}  // namespace sorel::game

#include "platform/analytics/AnalyticsTracker.h"

namespace sorel::varnu::analytics {

void AnalyticsTracker::DispatchPageView() {}

}  // namespace sorel::varnu::analytics

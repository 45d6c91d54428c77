#pragma once

#include <string>
#include <vector>

namespace sorel::game {

// Page views of the game, for the framework's tracker of the same name. The parts of p make one path.
class AnalyticsTracker {
public:
    static std::string PROPERTY_ID();
    static void TrackPageView(bool packageName, const std::vector<std::string>& p);
    static void TrackPageViewId(bool packageName, const std::string& id, const std::vector<std::string>& p);
    static void DispatchPageView() {}
};

}  // namespace sorel::game

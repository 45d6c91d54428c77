#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace sorel::varnu::analytics {

// The queue of measurement hits: addresses that a worker fetches once each, in order. It outlives the run. Nothing is
// recorded any more, so it only sends what an earlier edition has left. Any thread may call.
class AnalyticsTracker {
public:
    static constexpr const char* ANALYTICS_KEY = "_AnalyticsTracker";

    enum class HitType { PageView, ScreenView, Event, Transaction, Item, Social, Exception, Timing };
    static constexpr std::array HIT_TYPES = {"pageview", "screenview", "event",     "transaction",
                                             "item",     "social",     "exception", "timing"};

    struct AnalyticsData {
        AnalyticsData() = default;
        explicit AnalyticsData(std::string url);

        std::string Url;
        int Retry = 0;     // failed sends
        int64_t Date = 0;  // when it was made
    };

    static void Setup();
    static void TrackPageView(bool /*packageName*/, const std::string& /*id*/, const std::vector<std::string>& /*p*/) {}
    static void DispatchPageView();  // starts the sender, if there is work and none runs
    static void Save();

    static std::string Encode(const std::string& url);  // percent-encoded
    static std::string MakeClientId();
    static std::string GetApplicationName();  // the last word of the package name
};

}  // namespace sorel::varnu::analytics

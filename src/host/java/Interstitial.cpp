#include "host/java/JavaClassTable.h"

namespace sorel::host {

// Without an advert the start goes on at once.
void AddInterstitial() {
    JavaClassTable("varnu.android.plugin.ad.Interstitial").Add("startInterstitialAd", [](const std::string&) {
        return JavaValue();
    });
}

}  // namespace sorel::host

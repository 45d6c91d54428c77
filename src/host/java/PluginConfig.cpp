/*
 * Answers the plugin's Config class: finish saves the preferences of the shared instance, the
 * others do nothing.
 */
#include "host/Preferences.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {

void AddPluginConfig() {
    JavaClassTable("varnu.android.plugin.Config")
        .Add("init", [](int, bool) {})
        .Add("finish", [] { Preferences::GetInstance().Save(); })
        .Add("CLOCK_RECEIVER_ENABLE", [](bool) {});
}

}  // namespace sorel::host

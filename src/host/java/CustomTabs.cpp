/*
 * Leads the calls that build and launch a browser tab to the desktop's browser: builder, then tab,
 * then launchUrl with the address.
 */
#include "host/Device.h"
#include "host/java/Intent.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {

// A browser tab over the application is a page of the desktop's browser here.
void AddCustomTabs() {
    static constexpr const char* BUILDER = "androidx.browser.customtabs.CustomTabsIntent$Builder";
    static constexpr const char* TAB = "androidx.browser.customtabs.CustomTabsIntent";
    using Self = const Ref<JavaObject>&;
    JavaClassTable(BUILDER)
        .Add("new", [] { return MakeRef<JavaObject>(BUILDER); })
        .Add("setShowTitle", [](Self, bool) {})
        .Add("build", [](Self) { return MakeRef<JavaObject>(TAB); });
    // The intent is a new one each time, so flags or a package set on it don't reach launchUrl.
    // The address must be a JavaText, as Uri.parse makes it; the context before it is ignored.
    JavaClassTable(TAB)
        .Add("intent", [](Self) { return MakeRef<Intent>(); })
        .Add("launchUrl", [](Self, Self, const Ref<JavaText>& uri) { device::OpenUrl(uri->text); });
    JavaClassTable("org.chromium.customtabsclient.shared.CustomTabsHelper").Add("getPackageNameToUse", [](Self) {
        return std::string("browser");
    });
}

}  // namespace sorel::host

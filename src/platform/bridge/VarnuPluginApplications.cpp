/*
 * Handles permissions, the starting intent, other applications, sharing and the advertising id.
 * Simple requests go through Ask and Tell to the utility class, with a fixed answer where there is
 * no Java side. Sharing builds its Android intent here, call by call, and so has to check IsDevice
 * itself. The intent getters share AskIntent, which first makes sure that there is an intent.
 */
#include "app/Bundle.h"
#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {
namespace {

using host::JavaTable;
using Text = std::optional<std::string>;

// The check and the question run in one block on the UI thread. HasIntent is false without a Java
// side, so no separate device check is needed.
Text AskIntent(const char* method) {
    return OnUiThread([&] { return VarnuPlugin::HasIntent() ? JavaTable::CallStatic<Text>(UTILITY, method) : Text(); });
}

// As a Bundle reads it.
std::string WriteExtras(const std::vector<std::array<std::string, 2>>& extras) {
    // The pairs a, x and b, y"z become a = "x"  , b = "y\"z" with a space at the end. The quote in
    // the value gets a backslash because a bare one would end the value early.
    std::string text;
    for (const auto& [key, value] : extras) {
        if (!text.empty()) text += " , ";
        text += key + " = \"";
        for (const char c : value) text += c == '"' ? std::string("\\\"") : std::string(1, c);
        text += "\" ";
    }
    return text;
}

// Other applications can't open the file by its path, so they get a content address from
// FileProvider. The authority must equal the one declared in the application's manifest, here the
// package name plus .fileprovider, and the path must lie in a folder which that provider is set up
// to share.
void AttachImage(const JavaRef& intent, const JavaRef& activity, const std::string& path) {
    const auto context = JavaTable::Call<JavaRef>(activity, "getApplicationContext");
    const std::string authority = JavaTable::Call<std::string>(context, "getPackageName") + ".fileprovider";
    const auto uri = JavaTable::CallStatic<JavaRef>({"android.support.v4.content.FileProvider"}, "getUriForFile",
                                                    context, authority, JavaTable::New({"java.io.File"}, path));
    // Without this flag the receiving application may not read the address.
    JavaTable::Call(intent, "addFlags", JavaTable::GetStatic<int>(INTENT, "FLAG_GRANT_READ_URI_PERMISSION"));
    JavaTable::Call(intent, "putExtra", std::string("android.intent.extra.STREAM"), uri);
}

}  // namespace

// This goes to the current application object instead of the utility class, so it also runs
// without a Java side.
void VarnuPlugin::RequestPermission(const std::string& permissionName, bool changeReboot) {
    OnUiThread([&] { IApplication::GetCurrentApp()->RequestPermission(permissionName, {}, changeReboot, nullptr); });
}

void VarnuPlugin::RequestPermission2(const std::string& permissionName) {
    if (!permissionName.empty()) Tell("requestPermission", permissionName);
}

// An empty name means that no permission is needed and counts as granted, as does everything
// without a Java side.
bool VarnuPlugin::HasPermission(const std::string& permissionName) {
    return permissionName.empty() || Ask("hasPermission", true, permissionName);
}

bool VarnuPlugin::CheckPermissionConfirmAfter(const std::string& permissionName) {
    return !permissionName.empty() && Ask("checkPermissionConfirmAfter", false, permissionName);
}

void VarnuPlugin::ShowDetailsSettings() { Tell("showDetailsSettings"); }
void VarnuPlugin::LaunchSetting() { Tell("launchSetting"); }

bool VarnuPlugin::HasIntent() { return Ask("hasIntent", false); }
Text VarnuPlugin::GetIntentAction() { return AskIntent("getIntentAction"); }
Text VarnuPlugin::GetIntentPackage() { return AskIntent("getIntentPackage"); }
Text VarnuPlugin::GetIntentScheme() { return AskIntent("getIntentScheme"); }

// Null means that there is no intent. An intent whose extras come back as null still gives a
// Bundle, made from the empty text.
Ref<ui::Bundle> VarnuPlugin::GetIntentExtras() {
    return HasIntent() ? MakeRef<ui::Bundle>(AskIntent("getIntentExtras").value_or("")) : nullptr;
}

void VarnuPlugin::setEmptyIntent() { Tell("setEmptyIntent"); }

void VarnuPlugin::SetResult(int resultCode, const std::vector<std::array<std::string, 2>>& extras) {
    Tell("setResult", resultCode, WriteExtras(extras));
}

bool VarnuPlugin::LaunchApplication(const std::string& pkg, const std::string& args, bool notInstalledMarket) {
    // Ask alone would also answer false here, but the code would then go on to open the store
    // page.
    if (!IsDevice()) return false;
    const bool launched = Ask("launchApplication", false, pkg, args);
    if (!launched && notInstalledMarket) ui::Canvas::OpenBrowser("market://details?id=" + pkg);
    return launched;
}

Text VarnuPlugin::GetLaunchArguments() { return Ask("getLaunchArguments", Text("")); }

bool VarnuPlugin::IsInstalledApplication(const std::string& packageName) {
    return Ask("isInstalledApplication", false, packageName);
}

Text VarnuPlugin::InstalledApplicationList() { return Ask("installedApplicationList", Text()); }

void VarnuPlugin::ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath) {
    // The calls below use JavaTable directly, without the device check that Tell makes.
    if (!IsDevice()) return;
    OnUiThread([&] {
        const JavaRef intent = JavaTable::New(INTENT);
        const JavaRef activity = CurrentActivity();
        JavaTable::Call(intent, "setAction", std::string("android.intent.action.SEND"));
        JavaTable::Call(intent, "setType", std::string(imagePath.empty() ? "text/plain" : "image/png"));
        // Text and address are joined by a tab. With both empty, no text extra is added.
        const std::string message = url.empty() ? text : text + "\t" + url;
        if (!message.empty()) JavaTable::Call(intent, "putExtra", std::string("android.intent.extra.TEXT"), message);
        // The image has to be attached before createChooser, which wraps the intent and takes over
        // its permission flags.
        if (!imagePath.empty()) AttachImage(intent, activity, imagePath);
        const auto chooser = JavaTable::CallStatic<JavaRef>(INTENT, "createChooser", intent, std::string());
        JavaTable::Call(chooser, "putExtra", std::string("android.intent.extra.EXTRA_INITIAL_INTENTS"), intent);
        JavaTable::Call(activity, "startActivity", chooser);
    });
}

void VarnuPlugin::StartAdvertisingId() { Tell("startAdvertisingId"); }
// Without a Java side the answer 0 counts as fetched, so a caller that polls for the id stops at
// once and GetAdvertisingId gives an empty text.
int VarnuPlugin::CheckAdvertisingId() { return Ask("checkAdvertisingId", 0); }
std::string VarnuPlugin::GetAdvertisingId() { return Ask("getAdvertisingId", Text()).value_or(""); }

}  // namespace sorel::varnu::native

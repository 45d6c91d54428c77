/*
 * Plays the part of Android's activity, context, package manager and user manager for Java calls
 * made by name. The objects given out carry nothing but their class name, which leads the next
 * call to the right table, so a new one for each call does as well as a kept one. Starting an
 * activity is the only call here with an effect: it puts shared text on the clipboard.
 */
#include "base/runtime/Log.h"
#include "host/Device.h"
#include "host/Settings.h"
#include "host/java/Intent.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

using Self = const Ref<JavaObject>&;

constexpr const char* ACTIVITY = "android.app.Activity";
constexpr const char* CONTEXT = "android.content.Context";
constexpr const char* PACKAGES = "android.content.pm.PackageManager";
constexpr const char* USERS = "android.os.UserManager";
constexpr const char* LIST = "java.util.List";

// There is no share sheet, and what is shared must reach a friend somehow.
void StartActivity(const Intent& intent) {
    // Only a chooser from createChooser has a target. An intent sent directly ends in this
    // exception, as on a device where nothing can take it.
    if (!intent.target) throw JavaException("No application answers " + intent.action + ".");
    const auto text = intent.target->extras.find("android.intent.extra.TEXT");
    // A chooser without a text, for instance with only a picture, is accepted and does nothing.
    if (text == intent.target->extras.end()) return;
    device::SetClipboard(text->second.As<std::string>());
    Log::DebugLog("Copied to the clipboard: " + text->second.As<std::string>());
}

}  // namespace

// The running application on a device with one user and no other applications.
void AddActivity() {
    JavaClassTable("host.Player").Add("currentActivity", [] { return MakeRef<JavaObject>(ACTIVITY); });
    JavaClassTable(ACTIVITY)
        .Add("getApplicationContext", [](Self) { return MakeRef<JavaObject>(CONTEXT); })
        .Add("getPackageManager", [](Self) { return MakeRef<JavaObject>(PACKAGES); })
        .Add("startActivity", [](Self, const Ref<Intent>& intent) { StartActivity(*intent); });
    // Static fields such as USER_SERVICE are functions without arguments, while methods take the
    // object first. A service other than "user" gives null.
    JavaClassTable(CONTEXT)
        .Add("USER_SERVICE", [] { return std::string("user"); })
        .Add("getPackageName", [](Self) { return Settings::Get("package-name"); })
        .Add("getSystemService",
             [](Self, const std::string& name) { return name == "user" ? MakeRef<JavaObject>(USERS) : nullptr; });
    // Whatever the intent asks for, the answer is a list whose size is 0, so a caller that checks
    // the size finds no application.
    JavaClassTable(PACKAGES).Add("queryIntentActivities",
                                 [](Self, const Ref<Intent>&, int) { return MakeRef<JavaObject>(LIST); });
    JavaClassTable(LIST).Add("size", [](Self) { return 0; });
    JavaClassTable("android.os.Process").Add("myUserHandle", [] {
        return MakeRef<JavaObject>("android.os.UserHandle");
    });
    // The second object is the user handle, which isn't looked at. Java declares the result as a
    // long, hence the 64 bits.
    JavaClassTable(USERS).Add("getSerialNumberForUser", [](Self, Self) { return int64_t{0}; });
}

}  // namespace sorel::host

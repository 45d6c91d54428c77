/*
 * Carries the calls of a WebBox over to Java on the UI thread. One back end builds a browser tab
 * intent in Create, launches it in LoadUrl and lets it go in Dispose, so LoadUrl needs a
 * successful Create before it. The other passes each call on to static methods of one Java class.
 * In the editor there is no Java side: both report failure on Create.
 */
#include "platform/web/WebBoxPlugin.h"

#include "base/runtime/Config.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::native {
namespace {

using host::JavaTable;
using varnu::native::JavaRef;
using varnu::native::OnUiThread;

const host::JavaClass WEB_BOX{"plugin.WebBox"};

// Read and written only inside OnUiThread, which is what makes a lock unnecessary.
JavaRef activity_, customTabsIntent_;

// A device has the older library, the newer one or neither.
JavaRef MakeBuilder() {
    for (const char* library : {"android.support", "androidx.browser"}) {
        try {
            // A class that isn't there throws, and the loop goes on to the next library.
            // "android.support" is tried first, and its builder is used even if both are there.
            return JavaTable::New({std::string(library) + ".customtabs.CustomTabsIntent$Builder"});
        } catch (const host::JavaException&) {
        }
    }
    return nullptr;
}

template <class... Args>
void TellWebBox(const char* method, const Args&... args) {
    // The lambda may hold references to the arguments because OnUiThread waits for it to finish.
    if (!Config::HOST_EDITOR) OnUiThread([&] { JavaTable::CallStatic(WEB_BOX, method, args...); });
}

}  // namespace

bool WebBoxPlugin::Create() {
    if (Config::HOST_EDITOR) return false;
    return OnUiThread([] {
        activity_ = varnu::native::CurrentActivity();
        const JavaRef builder = MakeBuilder();
        if (!builder) return false;
        JavaTable::Call(builder, "setShowTitle", false);
        customTabsIntent_ = JavaTable::Call<JavaRef>(builder, "build");
        const auto browser = JavaTable::CallStatic<std::string>(
            {"org.chromium.customtabsclient.shared.CustomTabsHelper"}, "getPackageNameToUse", activity_);
        // Ties the intent to one browser, so that Android doesn't pick another application for the
        // address.
        JavaTable::Call(JavaTable::Get<JavaRef>(customTabsIntent_, "intent"), "setPackage", browser);
        return true;
    });
}

void WebBoxPlugin::LoadUrl(const std::string& url) {
    if (Config::HOST_EDITOR) return;
    OnUiThread([&] {
        // Reached when Create found no library, or after Dispose.
        if (!customTabsIntent_) throw InvalidOperationException("This device can't show a page in a browser tab.");
        const auto uri = JavaTable::CallStatic<JavaRef>({"android.net.Uri"}, "parse", url);
        JavaTable::Call(customTabsIntent_, "launchUrl", activity_, uri);
    });
}

void WebBoxPlugin::Dispose() {
    // Drops the references so that the Java activity isn't held on to after the page is closed.
    OnUiThread([] { activity_ = customTabsIntent_ = nullptr; });
}

bool WebBoxPluginOld::Create() {
    TellWebBox("create");
    // Tells only whether there is a Java side at all; the device isn't asked.
    return !Config::HOST_EDITOR;
}

void WebBoxPluginOld::SetViewRect(int x, int y, int width, int height) {
    TellWebBox("setViewRect", x, y, width, height);
}

void WebBoxPluginOld::LoadUrl(const std::string& url) { TellWebBox("loadUrl", url); }
void WebBoxPluginOld::Dispose() { TellWebBox("dispose"); }
void WebBoxPluginOld::SetVisible(bool visible) { TellWebBox("setVisible", visible); }

bool WebBoxPluginOld::Visible() {
    return !Config::HOST_EDITOR && OnUiThread([] { return JavaTable::CallStatic<bool>(WEB_BOX, "visible"); });
}

}  // namespace sorel::native

#include "base/runtime/Log.h"
#include "host/Device.h"
#include "host/java/JavaClassTable.h"

namespace sorel::host {

// The game's own classes.
void AddGamePlugin() {
    static bool visible = false;
    JavaClassTable("plugin.Config").Add("init", [](int, bool, const std::string&) {}).Add("finish", [] {});
    // There is no mail program to count on, and the text must reach a friend somehow.
    JavaClassTable("plugin.Utility").Add("launchMailer", [](const std::string& subject, const std::string& text) {
        device::SetClipboard(text);
        Log::DebugLog("Copied to the clipboard: " + subject + "\n" + text);
    });
    JavaClassTable("plugin.WebBox")
        .Add("create", [] {})
        .Add("dispose", [] {})
        .Add("setViewRect", [](int, int, int, int) {})
        .Add("loadUrl", [](const std::string& url) { device::OpenUrl(url); })
        .Add("setVisible", [](bool value) { visible = value; })
        .Add("visible", [] { return visible; });
}

}  // namespace sorel::host

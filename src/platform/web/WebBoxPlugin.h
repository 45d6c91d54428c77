#pragma once

#include <string>

// The two Java back ends of a WebBox. Any thread may call, and waits for the UI thread.
namespace sorel::native {

// A browser tab over the application. It has no place, and can't be hidden.
class WebBoxPlugin {
public:
    static bool Create();  // false when the device has no such tabs
    static void SetViewRect(int, int, int, int) {}
    static void LoadUrl(const std::string& url);
    static void Dispose();
    static bool Visible() { return true; }
    static void SetVisible(bool) {}
    static void SetJavaScriptEnabled(bool) {}
    static void OpenAuthWebView(const std::string&) {}
};

// The game's own embedded view.
class WebBoxPluginOld {
public:
    static bool Create();
    static void SetViewRect(int x, int y, int width, int height);  // pixels
    static void LoadUrl(const std::string& url);
    static void Dispose();
    static bool Visible();
    static void SetVisible(bool visible);
    static void SetJavaScriptEnabled(bool) {}
    static void OpenAuthWebView(const std::string&) {}
};

}  // namespace sorel::native

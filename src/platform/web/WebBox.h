#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/value/Rect.h"
#include "core/Ref.h"

namespace sorel::host {
class WebView;
}
namespace sorel::varnu::surface {
class SurfaceBase;
}

namespace sorel::varnu::ui {

class Graphics;

enum class WebBoxFlags { None = 0, Old = 1, External = 2 };

constexpr WebBoxFlags operator|(WebBoxFlags a, WebBoxFlags b) {
    return static_cast<WebBoxFlags>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr bool HasFlag(WebBoxFlags source, WebBoxFlags flag) { return (source | flag) == source; }

// A web page over a rectangle of the screen: in a browser tab, with Old in the game's own Java view, with External in
// the host's web view, the only one that reports its loading. For the UI thread only; make it with MakeRef.
class WebBox : public std::enable_shared_from_this<WebBox> {
public:
    enum class LoadingStates { None, Loading, Success, Failure };
    using OnWebViewClosed = std::function<void()>;
    using Report = std::function<void(const std::string& text)>;

    explicit WebBox(OnWebViewClosed callback, WebBoxFlags flags = WebBoxFlags::None);
    static Ref<WebBox> Create(OnWebViewClosed callback, WebBoxFlags flags);  // null when the device has no such view
    ~WebBox();
    WebBox(const WebBox&) = delete;
    WebBox& operator=(const WebBox&) = delete;

    static bool IsOld(WebBoxFlags flags) { return HasFlag(flags, WebBoxFlags::Old); }
    static bool IsExternalView(WebBoxFlags flags) { return HasFlag(flags, WebBoxFlags::External); }
    bool IsExternalView() const { return IsExternalView(flag_); }

    // In the units of the surface, without one in pixels; moved by the origin of g.
    void SetViewRect(Ptr<surface::SurfaceBase> surface, int x, int y, int width, int height);
    void SetViewRect(Graphics& g, Ptr<surface::SurfaceBase> surface, int x, int y, int width, int height);
    void UpdateExternalMargin();

    void LoadUrl(const std::string& url);  // always by https
    void SetVisible(bool visible);
    bool Visible();
    void Back();  // one page back, else it closes
    void Dispose();
    bool IsDispose() const { return disposed_; }
    void SetJavaScriptEnabled(bool) {}
    static void OpenAuthWebView(const std::string&, WebBoxFlags) {}

    // The back end's reports.
    void OnLoaded(const std::string& s);
    void OnError(const std::string& s);
    void OnJS(const std::string& s);  // "jump@address" opens the browser

    static const std::vector<Ptr<WebBox>>& WebList();  // the External ones that show a page

    Rect DisplayRect;  // pixels
    Ptr<surface::SurfaceBase> DisplaySurface;
    std::string Url;
    bool Visibility = false;
    bool Fullscreen;                // such an External box gets the back key
    bool InvisibleLoading = false;  // either keeps the page hidden until it is loaded
    bool ShowProgress = false;
    LoadingStates LoadingState = LoadingStates::None;
    Report OnLoadSuccess, OnLoadFailure, OnMessage;

private:
    static void OnWebViewClose(const std::string& message);
    void LoadExternal();

    WebBoxFlags flag_;
    OnWebViewClosed callback_;
    Ref<host::WebView> externalView_;
    bool created_ = true;  // its back end is there
    bool disposed_ = false;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::WebBox;
using varnu::ui::WebBoxFlags;
}  // namespace sorel

/*
 * Drives a web page through one of three back ends, picked by the flags when the box is made; if
 * both flags are set, External wins, as it is tested first. The External view reports its loading
 * to OnLoaded, OnError and OnJS. The other two are static Java plugins, and their close message is
 * matched to a box through a list. The lists don't own their boxes, so Dispose takes a box off
 * them, and the destructor calls it at the latest.
 */
#include "platform/web/WebBox.h"

#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/java/StringEx.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "host/draw/Screen.h"
#include "host/java/JavaMessages.h"
#include "host/services/WebView.h"
#include "platform/web/WebBoxPlugin.h"

namespace sorel::varnu::ui {
namespace {

using sorel::native::WebBoxPlugin;
using sorel::native::WebBoxPluginOld;

// Never destroyed: a form that holds a box may outlive them.
std::vector<Ptr<WebBox>>& webList = *new std::vector<Ptr<WebBox>>;
// The boxes with a Java back end in order of creation, the newest last. OnWebViewClose relies on
// that order.
std::vector<Ptr<WebBox>>& pluginBoxes = *new std::vector<Ptr<WebBox>>;

}  // namespace

WebBox::WebBox(OnWebViewClosed callback, WebBoxFlags flags)
    : Fullscreen(!IsOld(flags) && !IsExternalView(flags)), flag_(flags) {
    SurfaceBase& first = *Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList().ElementAt(0);
    DisplayRect = {first.GetX(), first.GetY(), first.GetWidth(), first.GetHeight()};
    // An External box returns early: it keeps no callback and never enters pluginBoxes, so a Java
    // close message can't reach it.
    if (IsExternalView()) {
        if (host::WebView::create) externalView_ = host::WebView::create();
        SetViewRect(&first, 0, 0, first.GetGameWidth(), first.GetGameHeight());
        return;
    }
    created_ = IsOld(flags) ? WebBoxPluginOld::Create() : WebBoxPlugin::Create();
    callback_ = std::move(callback);
    host::JavaMessages::Listen("WebBox", "OnWebViewClose", &WebBox::OnWebViewClose);
    pluginBoxes.push_back(this);
}

Ref<WebBox> WebBox::Create(OnWebViewClosed callback, WebBoxFlags flags) {
    const auto box = MakeRef<WebBox>(std::move(callback), flags);
    // Without a back end the box is dropped here, and its destructor takes it off pluginBoxes
    // again.
    return box->created_ ? box : nullptr;
}

WebBox::~WebBox() {
    // An exception that left a destructor would end the program, and closing calls into the back
    // end.
    try {
        Dispose();
    } catch (const std::exception& e) {
        Swallow(e, "Closing a web page");
    }
}

const std::vector<Ptr<WebBox>>& WebBox::WebList() { return webList; }

void WebBox::SetViewRect(Graphics& g, Ptr<SurfaceBase> surface, int x, int y, int width, int height) {
    SetViewRect(surface, x + g.GetOriginX(), y + g.GetOriginY(), width, height);
}

void WebBox::SetViewRect(Ptr<SurfaceBase> surface, int x, int y, int width, int height) {
    DisplaySurface = surface;
    DisplayRect = {x, y, width, height};
    if (surface) {
        // The ratio is a percentage: at 150, 20 units are 30 pixels, so on a surface at 10 an x of
        // 20 lands at 40. The small addition keeps a product that comes out just under a whole
        // number from losing a pixel.
        const auto pixels = [&](int units) { return ToInt(surface->GetScaleRatio() * units / 100 + 0.01F); };
        DisplayRect = {surface->GetX() + pixels(x), surface->GetY() + pixels(y), pixels(width), pixels(height)};
    }
    if (IsExternalView()) {
        UpdateExternalMargin();
    } else if (IsOld(flag_)) {
        WebBoxPluginOld::SetViewRect(DisplayRect.X, DisplayRect.Y, DisplayRect.Width, DisplayRect.Height);
    }
}

void WebBox::UpdateExternalMargin() {
    if (!externalView_) return;
    const host::Screen& screen = host::Screen::GetInstance();
    // The view wants distances from the screen's edges, not a size: on a screen 1080 wide, a
    // rectangle from 40 to 1000 has a right margin of 80.
    externalView_->SetMargins(DisplayRect.X, DisplayRect.Y, screen.Width() - DisplayRect.Right(),
                              screen.Height() - DisplayRect.Bottom());
}

void WebBox::LoadUrl(const std::string& url) {
    Url = StringUtil::Replace(url, "http://", "https://");
    if (IsExternalView()) return LoadExternal();
    IsOld(flag_) ? WebBoxPluginOld::LoadUrl(Url) : WebBoxPlugin::LoadUrl(Url);
    // The Java back ends report no loading, so the state is set at once and OnLoadSuccess isn't
    // called.
    LoadingState = LoadingStates::Success;
}

void WebBox::LoadExternal() {
    // Must be set before anything can report: OnError and OnLoaded ignore a report in any other
    // state.
    LoadingState = LoadingStates::Loading;
    if (!externalView_) return OnError(Url);
    // The view may report after the box has gone. The weak reference drops such a report and
    // doesn't keep the box alive; it needs a box owned by a Ref.
    const auto report = [box = weak_from_this()](void (WebBox::*receive)(const std::string&)) {
        return [box, receive](const std::string& text) {
            if (const auto alive = box.lock()) ((*alive).*receive)(text);
        };
    };
    externalView_->Init(report(&WebBox::OnJS), report(&WebBox::OnError), report(&WebBox::OnLoaded));
    externalView_->LoadUrl(Url);
    UpdateExternalMargin();
    SetVisible(!InvisibleLoading && !ShowProgress);
    // A report during the calls above may have led a listener to dispose of the box. Listing it
    // now would leave a pointer that Dispose no longer removes.
    if (!disposed_) webList.push_back(this);
}

void WebBox::OnLoaded(const std::string& s) {
    if (LoadingState != LoadingStates::Loading) return;
    LoadingState = LoadingStates::Success;
    if (OnLoadSuccess) OnLoadSuccess(s);
    SetVisible(true);
}

void WebBox::OnError(const std::string& s) {
    if (LoadingState != LoadingStates::Loading) return;
    LoadingState = LoadingStates::Failure;
    if (OnLoadFailure) OnLoadFailure(s);
}

void WebBox::OnJS(const std::string& s) {
    // Only the first '@' splits: "JUMP@a@b" opens "a@b" in the browser, while "jump" without one
    // goes to OnMessage.
    const size_t at = s.find('@');
    if (at != std::string::npos && StringEx::ToLowerCase(s.substr(0, at)) == "jump") {
        Canvas::OpenBrowser(s.substr(at + 1));
    } else if (OnMessage) {
        OnMessage(s);
    }
}

void WebBox::SetVisible(bool visible) {
    if (IsExternalView()) {
        if (externalView_) externalView_->SetVisibility(visible);
    } else if (IsOld(flag_)) {
        WebBoxPluginOld::SetVisible(visible);
    }
    // For a browser tab this is the only effect, as it can't be hidden. Visible() asks the back
    // end instead.
    Visibility = visible;
}

bool WebBox::Visible() {
    if (IsExternalView()) return externalView_ && externalView_->GetVisibility();
    return IsOld(flag_) ? WebBoxPluginOld::Visible() : WebBoxPlugin::Visible();
}

void WebBox::Back() {
    // The Java back ends have no externalView_, so for them going back means closing.
    if (externalView_ && externalView_->CanGoBack()) return externalView_->GoBack();
    Dispose();
}

void WebBox::Dispose() {
    // Set first, so that a second call, even one made from within this one, does nothing.
    if (std::exchange(disposed_, true)) return;
    std::erase(webList, Ptr<WebBox>(this));
    std::erase(pluginBoxes, Ptr<WebBox>(this));
    if (IsExternalView()) {
        if (externalView_) SetVisible(false);
        externalView_ = nullptr;
    } else {
        IsOld(flag_) ? WebBoxPluginOld::Dispose() : WebBoxPlugin::Dispose();
    }
}

// The Java side doesn't say whose page has closed: it shows only the newest.
void WebBox::OnWebViewClose(const std::string& /*message*/) {
    if (pluginBoxes.empty()) return;
    // The callback may release the last owner, and this reference keeps the box alive until
    // Dispose is done. If the callback disposes of the box itself, the second call does nothing.
    const Ref<WebBox> box = pluginBoxes.back()->shared_from_this();
    if (box->callback_) box->callback_();
    box->Dispose();
}

}  // namespace sorel::varnu::ui

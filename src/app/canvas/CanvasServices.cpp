#include <string_view>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/AppEvent.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/Device.h"
#include "host/Settings.h"
#include "host/input/Input.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

constexpr std::string_view STORE_LINK = "market://details?id=";
constexpr std::string_view PACKAGE_CHARACTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789._<>";
constexpr std::string_view REFERRER = "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Drq";

// Pages know the language in which the system speaks.
std::string AddLanguage(std::string url) {
    const std::string query = (url.find('?') == std::string::npos ? "?_lh=" : "&_lh=") + Language::GetLanguageCode();
    return url.insert(std::min(url.rfind('#'), url.size()), query);
}

// A link into the store's own application, as a page of the store.
std::string ToWebPage(const std::string& url) {
    const size_t link = url.find(STORE_LINK);
    if (link == std::string::npos) return url;
    const size_t package = link + STORE_LINK.size();
    const size_t end = std::min(url.find_first_not_of(PACKAGE_CHARACTERS, package), url.size());
    if (end == package) return url;
    return host::Settings::Get("store-server") + "/store/apps/details?id=" + url.substr(package, end - package) +
           std::string(REFERRER) + std::to_string(Config::PID);
}

// The keywords of an account's pages hold its key.
std::string Loggable(const std::string& url) { return url.substr(0, url.find("?keyword")); }

}  // namespace

bool Canvas::OpenBrowser(const std::string& url) {
    const auto open = [&] {
        form::FormManagerBase::ProcessEvent(AppEventType::Browser, {url});
        lastOpenBrowserFrame_ = IApplication::TotalFrames();
        const std::string page = ToWebPage(AddLanguage(url));
        Log::Info("[OpenURL] " + Loggable(page));
        host::device::OpenUrl(page);
    };
    try {
        IApplication::RunOnUiThread(open, true);
        return true;
    } catch (const std::exception& e) {
        Log::Info("ブラウザの起動に失敗しました。" + Loggable(url), e);
        return false;
    }
}

bool Canvas::JumpReview() {
    return OpenBrowser(host::Settings::Get("application-server") + "?gid=" + std::to_string(Config::PID) +
                       (Language::Japanese() ? "&lh=ja" : "&lh=en") + "&action=write-review");
}

int Canvas::GetTouchCount() { return static_cast<int>(host::Input::GetInstance().Frame().Touches().size()); }

void Canvas::Vibrator(long long ms) { Vibrator(std::vector<long long>{0, ms}); }
void Canvas::Vibrator(const std::vector<long long>& pattern) { VarnuPlugin::Vibrator(pattern); }

std::string Canvas::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
    return VarnuPlugin::ImeOnBlock(text, displayMode, inputMode);
}

}  // namespace sorel::varnu::ui

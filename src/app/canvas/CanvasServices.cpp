/*
 * Opens links outside the application and hands vibration and text input to the platform plugin.
 * OpenBrowser first turns a store link into one for the iPhone's store where that applies, then on
 * the UI thread reports the Browser event, notes the frame and calls Open. Open adds the language,
 * changes a remaining store link into a web page, logs it and passes it to the device.
 */
#include <string_view>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/AppEvent.h"
#include "app/form/Dialog.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "host/Device.h"
#include "host/Settings.h"
#include "host/input/Input.h"
#include "online/client/VarnuBase.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

constexpr std::string_view STORE_LINK = "market://details?id=";
// The first character that isn't listed ends the package name, so "&" separates it from further
// parameters.
constexpr std::string_view PACKAGE_CHARACTERS = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789._<>";
// ToWebPage puts Config::PID right behind the last letters.
constexpr std::string_view REFERRER = "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Drq";

// Pages know the language in which the system speaks.
std::string AddLanguage(std::string url) {
    // The query goes in front of a fragment: with the code ja, "page?a=1#top" becomes
    // "page?a=1&_lh=ja#top". Without "#", rfind gives npos, which min turns into the end of the
    // text.
    const std::string query = (url.find('?') == std::string::npos ? "?_lh=" : "&_lh=") + Language::GetLanguageCode();
    return url.insert(std::min(url.rfind('#'), url.size()), query);
}

// Empty when it is no link into the store's own application.
std::string PackageOf(const std::string& url) {
    const size_t link = url.find(STORE_LINK);
    if (link == std::string::npos) return "";
    const std::string rest = url.substr(link + STORE_LINK.size());
    return rest.substr(0, rest.find_first_not_of(PACKAGE_CHARACTERS));
}

// A store link, as a page of the store.
std::string ToWebPage(const std::string& url) {
    const std::string package = PackageOf(url);
    if (package.empty()) return url;
    return host::Settings::Get("store-server") + "/store/apps/details?id=" + package + std::string(REFERRER) +
           std::to_string(Config::PID);
}

// The first edition in the player's language, else the first of all.
std::optional<GameAppli> FindIphoneEdition(const std::string& package) {
    std::optional<GameAppli> first;
    for (const GameAppli& appli : VarnuBase::GetInstance().GetAppList(false, false)) {
        const bool meant =
            StringEx::EqualsIgnoreCase(appli.AndPkg, package) || StringEx::EqualsIgnoreCase(appli.IOSPkg, package);
        if (!meant || appli.IOSId.empty()) continue;
        // Only Japanese and not Japanese are told apart, so an edition in any other language suits
        // every player who doesn't use Japanese.
        if ((appli.Language == "ja") == Language::Japanese()) return appli;
        if (!first) first = appli;
    }
    return first;
}

// The iPhone's store knows an application by a number. A link whose package has none stays as it is; a developer is
// told instead, and gets null.
std::optional<std::string> ToIphoneStore(const std::string& url) {
    const std::string package = PackageOf(url);
    // Off the iPhone, without a VarnuBase or for a link that isn't a store link, the address
    // passes through unchanged.
    if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE || !VarnuBase::Exists() || package.empty()) return url;
    if (const std::optional<GameAppli> edition = FindIphoneEdition(package)) {
        return host::Settings::Get("iphone-store-server") + (edition->Language == "ja" ? "/jp/app/id" : "/app/id") +
               edition->IOSId + "?mt=8";
    }
    if (!Config::DEBUG) return url;
    Dialog error(Dialog::DIALOG_ERROR, "OpenBrowser");
    error.SetText(Language::LT(
        "ﾊﾟｯｹｰｼﾞ「<0>」からAppleIdへの変換に失敗しました。\n共有DBに登録されているか確認してください。", package));
    error.Show();
    return std::nullopt;
}

// The keywords of an account's pages hold its key.
std::string Loggable(const std::string& url) { return url.substr(0, url.find("?keyword")); }

void Open(const std::string& url) {
    // AddLanguage works on the original link. In a store link its "&_lh=" ends the package name
    // and is lost again in ToWebPage, while other pages keep it.
    const std::string page = ToWebPage(AddLanguage(url));
    Log::Info("[OpenURL] " + Loggable(page));
    host::device::OpenUrl(page);
}

}  // namespace

// False means that nothing was opened because the package has no number in a debug build, or that
// an exception arrived here; exceptions go no further.
bool Canvas::OpenBrowser(const std::string& url) {
    try {
        const std::optional<std::string> link = ToIphoneStore(url);
        if (!link) return false;
        // The lambda refers to the local link, so it must have run before this method returns.
        const auto open = [&] {
            // Listeners get the link before the browser opens and without the added language.
            form::FormManagerBase::ProcessEvent(AppEventType::Browser, {*link});
            lastOpenBrowserFrame_ = IApplication::TotalFrames();
            Open(*link);
        };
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

// Fingers in every phase count, also those that were lifted in this frame.
int Canvas::GetTouchCount() { return static_cast<int>(host::Input::GetInstance().Frame().Touches().size()); }

// A single length becomes a pattern with a leading zero: 200 gives {0, 200}.
void Canvas::Vibrator(long long ms) { Vibrator(std::vector<long long>{0, ms}); }
void Canvas::Vibrator(const std::vector<long long>& pattern) { VarnuPlugin::Vibrator(pattern); }

std::string Canvas::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
    return VarnuPlugin::ImeOnBlock(text, displayMode, inputMode);
}

}  // namespace sorel::varnu::ui

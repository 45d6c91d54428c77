/*
 * Builds the addresses of the game server and the public pages, and opens or calls them. SetHost
 * must run before GetCgiUrl or ConnectPHP, since both need the stored address; a later call
 * replaces it. The pages for notes and questions come from the configured site and don't depend on
 * the host.
 */
#include <fmt/format.h>

#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "base/runtime/Config.h"
#include "codec/SecureString.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"
#include "host/Device.h"
#include "online/http/Http.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

std::optional<SecureString> serverAddress;

const char* PlatformFolder() {
    switch (Config::APPLI_TYPE) {
        case Config::APPLITYPE_ANDROID:
            return "android";
        case Config::APPLITYPE_DOCOMO:
            return "docomo";
        case Config::APPLITYPE_SOFTBANK:
            return "softbank";
        default:
            return "";
    }
}

}  // namespace

void Lib::SetHost(const std::string& host) {
    const std::string address = "http://" + host;
    // Ends the address with one slash whether or not the host brought its own, as GetCgiUrl
    // appends the platform folder directly.
    serverAddress.emplace(address.ends_with('/') ? address : address + "/");
}

std::string Lib::GetCgiUrl(const std::string& cgi) {
    // Fails here, before a request could go out to an address without a host.
    if (!serverAddress) throw InvalidOperationException("The game server's host hasn't been set yet.");
    return fmt::format("{}{}/gm{}/cgi/{}/newHost", serverAddress->ToString(), PlatformFolder(), Config::PID, cgi);
}

Bytes Lib::ConnectPHP(const std::string& cgi) { return Http::Connect(GetCgiUrl(cgi), std::nullopt, false); }

std::string Lib::GetNotesUrl() {
    return fmt::format("{}/android/{}policy/app_rq{}_kiyaku.html", Config::VARNU_SITE,
                       Language::Japanese() ? "" : "en/", Config::PID);
}

std::string Lib::GetFaqUrl() { return Config::VARNU_SITE + "/android/faq/faq_rq36.html#billing"; }

void Lib::OpenNotesPage(Ptr<FormBase> form) {
    // The browser is tried first, with or without a form; the form is needed just to show the
    // failure.
    if (!Canvas::OpenBrowser(GetNotesUrl()) && form)
        form->Push(SubForm::MakeDialog(Language::LT("通信に失敗しました")));
}

std::string Lib::GetApplicationName() { return std::string(host::device::PRODUCT_NAME); }

void Lib::ShowDialog(const std::string& text) {
    varnu::ui::Dialog dialog(varnu::ui::Dialog::DIALOG_INFO, "ｴﾗｰ");
    dialog.SetText(text);
    dialog.Show();
}

}  // namespace sorel::game

/*
 * Logs the player in through a web page and keeps the resulting id. OpenLoginPage, called off the
 * UI thread, has the product number encrypted by the server, opens the page with it and the
 * account key, and sleeps until IsOpendLoginPage is cleared. That happens when the encryption
 * fails or when the reply to UpdateUserObjectId arrives. Key and id are stored in PlayerPrefs, so
 * both outlast the program.
 */
#include "online/account/VarnuAccount.h"

#include <optional>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/java/JThread.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "codec/Uuid.h"
#include "core/Guard.h"
#include "online/http/Http.h"
#include "storage/PlayerPrefs.h"
#include "text/language/Language.h"

namespace sorel::varnu::system {
namespace {

constexpr size_t KEY_LENGTH = 12;
constexpr int POLL_MILLIS = 100;

// Both belong to the UI thread.
std::optional<std::string> userObjectId_;
// Carries a failure from the server's reply to the thread that sleeps in OpenLoginPage.
std::exception_ptr error_;

void StartLoginPage() {
    const std::string key = VarnuAccount::Key();
    VarnuAccount::Encrypt(std::to_string(Config::PID), VarnuAccount::ENC_KEY_0, [key](const std::string& product) {
        if (product.empty()) {
            // Stored before the flag is cleared, so that the sleeping thread finds it when it goes
            // on.
            error_ = std::make_exception_ptr(Exception(VarnuAccount::ServerError(VarnuAccount::ENC_PID_ERR_01)));
            VarnuAccount::IsOpendLoginPage = false;
            return;
        }
        VarnuAccount::OpenPage(Config::NUMB_SERVER + "html/login.html?keyword1=" + URLEncoder::Encode(product) +
                               "&keyword2=" + key);
    });
}

}  // namespace

std::string VarnuAccount::MakeKey() {
    // Of "3f2b8c1e-9a47-..." the first 8 + 4 digits remain, "3f2b8c1e9a47".
    std::string digits = Uuid::Random();
    std::erase(digits, '-');
    return digits.substr(0, KEY_LENGTH);
}

std::string VarnuAccount::Key() {
    // Made on first use and the same from then on. Testing and storing on the UI thread keeps two
    // callers from each making a key.
    return UiThread::Run(
        [] {
            if (PlayerPrefs::GetString(PREF_KEY).empty()) {
                PlayerPrefs::SetString(PREF_KEY, MakeKey());
                PlayerPrefs::Save();  // the system may end the program while the browser is in front
            }
            return PlayerPrefs::GetString(PREF_KEY);
        },
        true);
}

std::string VarnuAccount::UserObjectId() {
    return UiThread::Run(
        [] {
            // Read from storage once. An empty id is remembered as well, until UpdateUserObjectId
            // replaces it.
            if (!userObjectId_) userObjectId_ = PlayerPrefs::GetString(PREF_USROBJID);
            return *userObjectId_;
        },
        true);
}

bool VarnuAccount::OpenLoginPage() {
    // The loop below would hold up the UI thread for the whole login.
    if (UiThread::IsCurrent()) throw Exception("UIスレッドからは開けません");
    UiThread::Run(
        [] {
            error_ = nullptr;
            StartLoginPage();
            IsOpendLoginPage = true;
        },
        true);
    while (IsOpendLoginPage) JThread::Sleep(POLL_MILLIS);
    // Fetched over there because the variable belongs to the UI thread, and thrown here so that
    // the caller gets it.
    if (const std::exception_ptr error = UiThread::Run([] { return error_; }, true)) std::rethrow_exception(error);
    return IsLogined();
}

void VarnuAccount::UpdateUserObjectId() {
    AskUserObjectId(Key(), [](const std::string& id) {
        // Clears the flag on every way out, even without an id, since OpenLoginPage would
        // otherwise sleep on. It acts last, after the new id is stored.
        const Guard end([] { IsOpendLoginPage = false; });
        if (id.empty()) return;
        userObjectId_ = id;
        PlayerPrefs::SetString(PREF_USROBJID, id);
        PlayerPrefs::Save();
    });
}

void VarnuAccount::Encrypt(const std::string& value, const char* kind, OnReply onReply) {
    IApplication::DoProcOnSrv(Config::NUMB_SERVER + "getEncKeyOpenSSL.php", {value, kind}, std::move(onReply));
}

void VarnuAccount::AskUserObjectId(const std::string& key, OnReply onReply) {
    IApplication::DoProcOnSrv(Config::NUMB_SERVER + "getUsrObjId.php", {key}, std::move(onReply));
}

// The address holds the account key, so it goes by https like every request.
void VarnuAccount::OpenPage(const std::string& url) { Canvas::OpenBrowser(Http::GetHttpsUrl(url)); }

std::string VarnuAccount::ServerError(const std::string& code) {
    return Language::LT("サーバーエラーが発生しました。") + "\n(" + code + ")";
}

}  // namespace sorel::varnu::system

/*
 * Links this device to a user of the account server and opens that user's pages. A stored key
 * stands for the device: the server is asked for the user's id with it, and the id is stored as
 * well. Product, friend and user ids are encrypted by requests that answer in callbacks, so the
 * functions that build an address are nested, and a failure anywhere ends the chain with a dialog.
 * CheckOpenPage fetches the id first and then chooses between the user's page and the login page.
 */
#include "game/online/account/LoginForm.h"

#include "base/java/JSystem.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "game/online/RoundButton.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Varnulib.h"
#include "host/Preferences.h"
#include "online/account/VarnuAccount.h"
#include "online/client/VarnuBase.h"

namespace sorel::game {
namespace {

constexpr int RESET_MILLIS = 5000;

host::Preferences& Stored() { return host::Preferences::GetInstance(); }

void EncryptProduct(const char* errorCode, LoginForm::Then then) {
    LoginForm::Encrypt(std::to_string(Config::PID), VarnuAccount::ENC_KEY_0, errorCode, std::move(then));
}

void EncryptFriendId(const char* errorCode, LoginForm::Then then) {
    LoginForm::Encrypt(VarnuBase::GetInstance().GetFriendId(), VarnuAccount::ENC_KEY_4, errorCode, std::move(then));
}

// The address of a page that belongs to the linked user.
void MakeUserPage(const std::string& script, const LoginForm::Then& then) {
    // The user's id is encrypted first and the product second. The address reaches the caller only
    // when both have worked, and it already has a query, so more parameters can follow with "&".
    const auto withUser = [script, then](const std::string& user) {
        EncryptProduct(LoginForm::ENC_PID_ERR_02, [script, then, user](const std::string& product) {
            then(fmt::format("{}{}?keyword={}&keyword1={}&keyword2={}", Config::VARNU_ACOUNT_SERVER, script, user,
                             product, LoginForm::GetKey()));
        });
    };
    LoginForm::Encrypt(LoginForm::GetUsrObjId(), VarnuAccount::ENC_KEY_3, LoginForm::ENC_USRID_ERR_01, withUser);
}

}  // namespace

int LoginForm::GetTouchValue(int type, int index) {
    // The selection is this form's own and other values are the base class's. Getter and setter
    // must split them the same way.
    return Kind(type) == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(Kind(type), index);
}

void LoginForm::SetTouchValue(int type, int value) {
    if (Kind(type) == GameView::VALUE_SELECT) {
        select_ = value;
    } else {
        MyFormBase::SetTouchValue(Kind(type), value);
    }
}

std::string LoginForm::GetUsrObjId() {
    // Reads on the UI thread and waits for the result, so a worker can call it too.
    return UiThread::Run([] { return Stored().GetString(VarnuAccount::PREF_USROBJID); }, true);
}

// With an empty key every device would ask for the same user.
std::string LoginForm::GetKey() {
    if (Stored().GetString(VarnuAccount::PREF_KEY).empty()) SetKey();
    return Stored().GetString(VarnuAccount::PREF_KEY);
}

// A new key asks the server for a different user, so it is made only when none is stored, and
// saved at once.
void LoginForm::SetKey() {
    Stored().SetString(VarnuAccount::PREF_KEY, VarnuAccount::MakeKey());
    Stored().Save();
}

void LoginForm::ResetUsrObjId() {
    // The key stays, so the server can still be asked about the same device.
    Stored().SetString(VarnuAccount::PREF_USROBJID, "");
    Log::Info("アカウント連携をリセットしました");
}

void LoginForm::DrawButton(Graphics& g, int x, int y) {
    RoundButton::Draw(g, IsLogined() ? Varnulib::Linked() : Varnulib::Unlinked(), x, y, BUTTON_VALUE);
}

bool LoginForm::OnButtonTouch(TouchEvent& event) {
    if (!RoundButton::IsMeant(event, BUTTON_VALUE)) return true;
    const int64_t now = JSystem::CurrentTimeMillis();
    if (event.type == TouchEvent::TYPE_DOWN) touchBegin_ = now;
    if (event.type == TouchEvent::TYPE_UP) CheckOpenPage();
    // A hold counts when it is longer than the limit: 5001 ms after the finger went down it resets
    // the link, at 5000 it doesn't yet. Clearing the start time below keeps the reset from
    // repeating during the same hold.
    if (event.type != TouchEvent::TYPE_ON || touchBegin_ <= 0 || now - touchBegin_ <= RESET_MILLIS) return false;
    touchBegin_ = 0;
    ResetUsrObjId();
    OpenLoginPage();
    return true;
}

void LoginForm::CheckOpenPage() {
    GetUsrObjIdFromSrv(GetKey(), [] { IsLogined() ? OpenMyPage() : OpenLoginPage(); });
}

void LoginForm::GetUsrObjIdFromSrv(const std::string& key, std::function<void()> then) {
    VarnuAccount::AskUserObjectId(key, [then = std::move(then)](const std::string& id) {
        // An empty reply leaves the stored id as it is.
        if (!id.empty()) Stored().SetString(VarnuAccount::PREF_USROBJID, id);
        // Cleared before the continuation runs, because that may open a page and set the flag
        // again.
        flgLogin = false;
        Log::Info(fmt::format("★({} bytes)", id.size()));
        if (then) then();
    });
}

void LoginForm::OpenLoginPage() {
    EncryptProduct(ENC_PID_ERR_01, [](const std::string& product) {
        EncryptFriendId(ENC_FRIID_ERR_01, [product](const std::string& friendId) {
            // Set only when both encryptions have worked and the page is about to open, so a
            // failed request doesn't leave it on.
            flgLogin = true;
            VarnuAccount::OpenPage(fmt::format("{}html/login.html?keyword1={}&keyword2={}&keyword3={}",
                                               Config::NUMB_SERVER, product, GetKey(), friendId));
        });
    });
}

void LoginForm::OpenMyPage() {
    MakeUserPage("mypage.php", [](const std::string& page) {
        EncryptFriendId(ENC_FRIID_ERR_02, [page](const std::string& friendId) {
            flgLogin = true;
            VarnuAccount::OpenPage(page + "&keyword3=" + friendId);
        });
    });
}

// Needs no friend id and leaves flgLogin alone, unlike the two pages above.
void LoginForm::OpenFriendSearch() { MakeUserPage("friend_find.php", VarnuAccount::OpenPage); }

// An empty reply is a failure: the dialog shows the code, and the continuation never runs. The
// code is held as a pointer until the reply comes, so it must be a constant that lives that long.
// A good reply is encoded here, and callers put it into an address without encoding it again.
void LoginForm::Encrypt(const std::string& value, const char* kind, const char* errorCode, Then then) {
    VarnuAccount::Encrypt(value, kind, [errorCode, then = std::move(then)](const std::string& reply) {
        if (!reply.empty()) return then(URLEncoder::Encode(reply));
        msg_ = VarnuAccount::ServerError(errorCode);
        FormManager::GetInstance().Push(SubForm::MakeDialog(msg_));
    });
}

}  // namespace sorel::game

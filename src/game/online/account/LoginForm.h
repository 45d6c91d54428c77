#pragma once

#include <functional>
#include <string>

#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// The game's side of the account link: its button, and the account server's pages in the browser. The form itself shows
// nothing. Its key and user lie in the host's preferences, apart from VarnuAccount's while one application runs inside
// another.
class LoginForm : public MyFormBase {
public:
    static constexpr int FORMID_LOGIN = 911;
    static constexpr int BUTTON_VALUE = 1;

    // Shown behind the message of a server error.
    static constexpr const char *ENC_PID_ERR_01 = "E101", *ENC_PID_ERR_02 = "E102", *ENC_USRID_ERR_01 = "E111",
                                *ENC_FRIID_ERR_01 = "E121", *ENC_FRIID_ERR_02 = "E122";

    explicit LoginForm(int type = -1) : MyFormBase(FORMID_LOGIN), type_(type) {}

    bool Update() override { return true; }
    void Draw(varnu::ui::Graphics&) override {}
    std::string ToString() override { return "LoginForm"; }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    // From any thread.
    static std::string GetUsrObjId();  // empty: not linked
    static bool IsLogined() { return !GetUsrObjId().empty(); }

    // All the rest is for the UI thread.
    static std::string GetKey();  // made when there is none
    static void SetKey();         // a new one
    static void ResetUsrObjId();

    // A tap opens the account's page or the login; held for five seconds, the button undoes the link. The form that
    // draws it hands its touches to OnButtonTouch, whose false uses one up.
    static void DrawButton(varnu::ui::Graphics& g, int x, int y);
    static bool OnButtonTouch(varnu::surface::TouchEvent& event);

    // They return at once, and go on as the server answers.
    static void CheckOpenPage();
    static void OpenLoginPage();
    static void OpenMyPage();
    static void OpenFriendSearch();
    static void GetUsrObjIdFromSrv(const std::string& key, std::function<void()> then = {});
    static bool isOpenLoginPage() { return flgLogin; }

    // One step of a page: has the server encrypt a value (VarnuAccount::ENC_KEY_…) and goes on with the result, ready
    // for a query. After a failure the player is shown the error code instead.
    using Then = std::function<void(const std::string& encrypted)>;
    static void Encrypt(const std::string& value, const char* kind, const char* errorCode, Then then);

    int type_;
    int select_ = 0;
    inline static std::string msg_;  // the last error shown

private:
    inline static int64_t touchBegin_ = 0;
    inline static bool flgLogin = false;  // a page was opened, and the user not asked for since
};

}  // namespace sorel::game

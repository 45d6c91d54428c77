#pragma once

#include <atomic>
#include <functional>
#include <string>

namespace sorel::varnu::system {

// The link of this device to a user on the makers' account server. The device has a key of its own; the player signs in
// with it in the browser, and afterwards the server tells which user object it belongs to.
class VarnuAccount {
public:
    static constexpr const char* PREF_KEY = "KEY";
    static constexpr const char* PREF_USROBJID = "USR_OBJ_ID";

    // What the server is asked to encrypt: the product id for the account's pages, for the ranking page and for a
    // score; the user object id; the friend id.
    static constexpr const char *ENC_KEY_0 = "0", *ENC_KEY_1 = "1", *ENC_KEY_2 = "2", *ENC_KEY_3 = "3",
                                *ENC_KEY_4 = "4";
    static constexpr const char* ENC_PID_ERR_01 = "E101";

    static std::string Key();           // made at its first use
    static std::string UserObjectId();  // empty: not linked
    static bool IsLogined() { return !UserObjectId().empty(); }

    // On a worker, which waits until the player is back from the browser. Gives IsLogined.
    static bool OpenLoginPage();
    inline static std::atomic<bool> IsOpendLoginPage = false;
    static void UpdateUserObjectId();  // asks the server and returns at once
    static void Resume() { UpdateUserObjectId(); }

    // The steps of the pages, for the UI thread. A reply is empty when its request has failed.
    using OnReply = std::function<void(const std::string& reply)>;
    static void Encrypt(const std::string& value, const char* kind, OnReply onReply);
    static void AskUserObjectId(const std::string& key, OnReply onReply);
    static void OpenPage(const std::string& url);
    static std::string ServerError(const std::string& code);  // the translated message
    static std::string MakeKey();
};

}  // namespace sorel::varnu::system

namespace sorel {
using varnu::system::VarnuAccount;
}

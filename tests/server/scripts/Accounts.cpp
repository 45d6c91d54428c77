/*
 * Answers the login and the client's small scripts out of the Accounts that the server keeps. Each
 * handler that needs them fetches them anew through State, so what a test changes shows in the
 * next reply. Reports that nobody reads back get a bare OK.
 */
#include "server/scripts/Accounts.h"

#include <fmt/format.h>

#include "server/TestServer.h"

namespace sorel::server {
namespace {

constexpr int ERROR_PARAM_NG = 6;
constexpr int ERROR_GIFT_NOT_FOUND = 210;
// Three big-endian numbers of 4 bytes: seconds, gained, spent.
constexpr size_t COIN_ROW_SIZE = 12;

Reply Accept(const Request&, TestServer&) { return Reply::Ok(); }

Reply Login(const Request& request, TestServer& server) {
    Accounts& accounts = server.State<Accounts>();
    // A user id that was sent comes back as it is. Without one the next is given out: at first
    // 100001, with the friend id 200001.
    const int userId = request.Has("userid") ? std::stoi(request["userid"]) : accounts.nextUserId++;
    return Reply::Ok(
        fmt::format("{}\n{}\n{}\n{}\n0", accounts.version, accounts.time, userId, userId + Accounts::FRIEND_ID_OFFSET));
}

Reply Time(const Request&, TestServer& server) { return Reply::Ok(std::to_string(server.State<Accounts>().time)); }
Reply Version(const Request&, TestServer& server) {
    return Reply::Ok(std::to_string(server.State<Accounts>().version));
}

Reply Gift(const Request& request, TestServer&) {
    return request["pw"] == "TEST01" ? Reply::Ok("medal\n5") : Reply::Error(ERROR_GIFT_NOT_FOUND, "No such gift.");
}

Reply AppList(const Request& request, TestServer& server) {
    const Accounts& accounts = server.State<Accounts>();
    // The client's date must be a number, as std::stoi throws on an empty text. An equal date
    // counts as up to date, so 0 against the initial 0 gets an empty payload.
    if (accounts.appListDate <= std::stoi(request["date"])) return Reply::Ok("");
    return Reply::Ok(BigEndian(accounts.appListDate) + WithLength(accounts.appList));
}

Reply CoinLog(const Request& request, TestServer& server) {
    const std::string rows = request.body.value_or("");
    // Checked before a row is stored, so 13 bytes are refused whole. An empty body passes and adds
    // nothing.
    if (!request.Has("userid") || rows.size() % COIN_ROW_SIZE != 0) return Reply::Error(ERROR_PARAM_NG, "No rows.");
    for (size_t row = 0; row < rows.size(); row += COIN_ROW_SIZE) {
        server.State<Accounts>().coinLog.push_back(
            {ReadBigEndian(rows, row), ReadBigEndian(rows, row + 4), ReadBigEndian(rows, row + 8)});
    }
    return Reply::Ok();
}

const Script SCRIPTS[] = {
    {GAME_SCRIPTS + "login.php", Script::SCRAMBLED, Login},
    {GAME_SCRIPTS + "time.php", Script::SCRAMBLED, Time},
    {GAME_SCRIPTS + "version.php", Script::SCRAMBLED, Version},
    {GAME_SCRIPTS + "gift.php", Script::SCRAMBLED, Gift},
    {GAME_SCRIPTS + "counter.php", Script::SCRAMBLED, Accept},
    {GAME_SCRIPTS + "user_counter.php", Script::SCRAMBLED, Accept},
    {GAME_SCRIPTS + "notification.php", Script::SCRAMBLED, Accept},
    {GAME_SCRIPTS + "user_operation.php", Script::SCRAMBLED, Accept},
    {COMMON_SCRIPTS + "appli.php", Script::SCRAMBLED, AppList},
    {COMMON_SCRIPTS + "coin.php", Script::SCRAMBLED, CoinLog},
};

}  // namespace
}  // namespace sorel::server

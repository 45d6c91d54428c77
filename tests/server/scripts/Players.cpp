// The friend scripts.
#include "server/scripts/Players.h"

#include <fmt/format.h>

#include <algorithm>

#include "server/TestServer.h"

namespace sorel::server {
namespace {

// Sent as the second line of an error reply, after "NG".
enum { FRIEND_FULL = 200, ALREADY_APPLY = 202, ALREADY_FRIEND = 203, NOT_FOUND = 204, FAILED_TO_APPROVE = 205 };

// Every byte of the name is written as a percent code, so the comma in "Pia, R&D" can't be taken
// for the one that List puts between records. Marlo gives "300001|%4D%61%72%6C%6F|3|125|0".
std::string Record(const std::string& id, const Players::Player& player) {
    std::string name;
    // Unsigned, as a byte above 127 could otherwise be negative and be written with a minus sign.
    for (const unsigned char c : player.name) name += fmt::format("%{:02X}", c);
    return fmt::format("{}|{}|{}|{}|0", id, name, static_cast<int>(player.relation), player.minutes);
}

Reply Register(const Request& request, TestServer& server) {
    Players& players = server.State<Players>();
    // Only what was sent is replaced; the other value stays.
    if (request.Has("name")) players.ownName = request["name"];
    if (request.Has("m")) players.ownMinutes = request["m"];
    return Reply::Ok();
}

Reply List(const Request&, TestServer& server) {
    std::vector<std::string> records;
    for (const auto& [id, player] : server.State<Players>().byId) {
        // Those who apply or were asked are listed too, and the relation in the record tells them
        // apart.
        if (player.relation != Players::STRANGER) records.push_back(Record(id, player));
    }
    return Reply::Ok(fmt::format("{}", fmt::join(records, ",")));
}

Reply Search(const Request& request, TestServer& server) {
    const auto& players = server.State<Players>().byId;
    const auto found = players.find(request["friendid"]);
    // An unknown id is no error but an empty payload.
    return Reply::Ok(found == players.end() ? "" : Record(found->first, found->second));
}

// Gives the first stranger in the order of the ids as texts, so the same state brings the same
// reply: at first 1234567.
Reply Random(const Request&, TestServer& server) {
    for (const auto& [id, player] : server.State<Players>().byId) {
        if (player.relation == Players::STRANGER) return Reply::Ok(Record(id, player));
    }
    return Reply::Ok("");
}

// Makes the handler for one wanted relation, so that asking, approving and refusing share their
// checks. The relation is captured by value because the handler outlives this call.
Script::Run Relate(Players::Relation wanted) {
    return [wanted](const Request& request, TestServer& server) {
        auto& players = server.State<Players>().byId;
        if (!players.contains(request["friendid"])) return Reply::Error(NOT_FOUND, "Nobody has that ID.");
        Players::Relation& relation = players[request["friendid"]].relation;
        // Refusing skips the checks below, so it also ends a friendship or takes back a request.
        if (wanted != Players::STRANGER) {
            const auto isFriend = [](const auto& entry) { return entry.second.relation == Players::FRIEND; };
            if (relation == Players::FRIEND) return Reply::Error(ALREADY_FRIEND, "<0> is your friend already.");
            if (relation == wanted) return Reply::Error(ALREADY_APPLY, "You have asked <0> before.");
            // Approving works only for a player who applies. Asking one who applies passes and
            // sets ASKED.
            if (wanted == Players::FRIEND && relation != Players::APPLIES) {
                return Reply::Error(FAILED_TO_APPROVE, "<0> hasn't asked.");
            }
            // The limit holds for asking as well as approving. With the two friends of the start,
            // a "max" of 2 refuses and 3 lets one more in.
            if (std::ranges::count_if(players, isFriend) >= std::stoi(request["max"])) {
                return Reply::Error(FRIEND_FULL, "No room for|<0>.&You can have <friend_max> friends");
            }
        }
        // A reference into the map, so this changes the kept player.
        relation = wanted;
        return Reply::Ok();
    };
}

const Script SCRIPTS[] = {
    {GAME_SCRIPTS + "friend/regist_friend.php", Script::SCRAMBLED, Register},
    {GAME_SCRIPTS + "friend/friend_get.php", Script::SCRAMBLED, List},
    {GAME_SCRIPTS + "friend/friend_search.php", Script::SCRAMBLED, Search},
    {GAME_SCRIPTS + "friend/friend_random.php", Script::SCRAMBLED, Random},
    {GAME_SCRIPTS + "friend/friend_apply.php", Script::SCRAMBLED, Relate(Players::ASKED)},
    {GAME_SCRIPTS + "friend/friend_approve.php", Script::SCRAMBLED, Relate(Players::FRIEND)},
    {GAME_SCRIPTS + "friend/friend_refuse.php", Script::SCRAMBLED, Relate(Players::STRANGER)},
};

}  // namespace
}  // namespace sorel::server

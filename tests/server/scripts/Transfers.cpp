/*
 * Answers for the servers that take a player's saves to another device: a support desk that keeps
 * files, a store of moves by data code, and small account scripts. Each script is a function from
 * a request to a reply, tied to its path in the table at the end. What must last between requests
 * lies in the server's state. A move is started, then read and checked, and ends completed or
 * cancelled.
 */
#include "server/scripts/Transfers.h"

#include "server/TestServer.h"

namespace sorel::server {
namespace {

constexpr int NO_SUCH_FILE = -200;
constexpr int ERROR_PARAM_NG = 6;

// Desk calls this when there is a body, so the body can be dereferenced here.
Reply Upload(const Request& request, Support& support) {
    if (!request.marked) return Reply::Error(ERROR_PARAM_NG, "The part is cut off.");
    if (request["file"] == "info") {
        support.info = *request.body;
        // The info part begins an upload, so the file starts empty and the following parts are
        // appended in the order they come.
        support.files[Support::FILE].clear();
    } else {
        support.files[Support::FILE] += *request.body;
    }
    return Reply::Ok();
}

Reply Desk(const Request& request, TestServer& server) {
    Support& support = server.State<Support>();
    if (request.body) return Upload(request, support);
    if (request.Has("delete")) {
        support.files.erase(request["delete"]);
        return Reply::Ok();
    }
    const auto file = support.files.find(request["load"]);
    if (file == support.files.end()) return Reply::Error(NO_SUCH_FILE, "No such file.");
    if (request.Has("size")) return Reply::Raw(std::to_string(file->second.size()));
    // Of a file of 6 bytes, pos 4 and len 10 give the last 2.
    return Reply::Raw(file->second.substr(std::stoul(request["pos"]), std::stoul(request["len"])));
}

Reply Migrate(const Request& request, TestServer& server) {
    auto& moves = server.State<Migrations>().moves;
    const std::string mode = request["mode"];
    if (mode == "start") {
        // No script here erases a move, so the codes run MOVE1, MOVE2 and on without repeating.
        const std::string code = "MOVE" + std::to_string(moves.size() + 1);
        moves[code] = {request.body.value_or("")};
        return Reply::Ok(code);
    }
    // This comes before the lookup because operator[] would create a move for an unknown code.
    if (!moves.contains(request["pw"])) return Reply::Error(ERROR_PARAM_NG, "No such data code.");
    Migrations::Move& move = moves[request["pw"]];
    if (mode == "check") return Reply::Ok(move.state == Migrations::COMPLETED ? request["back_userid"] : "0");
    if (mode == "read") {
        return move.state == Migrations::STARTED ? Reply::Ok(move.data) : Reply::Error(ERROR_PARAM_NG, "It is over.");
    }
    // A move leaves STARTED once: a cancel after a complete changes nothing, and the reply is
    // still 1.
    if (move.state == Migrations::STARTED && mode == "complete") move.state = Migrations::COMPLETED;
    if (move.state == Migrations::STARTED && mode == "cancel") move.state = Migrations::NONE;
    return Reply::Ok(std::to_string(move.state));
}

Reply KeepCode(const Request& request, TestServer& server) {
    // The lookup creates an empty entry for a user without a code, which is answered with -99.
    std::string& code = server.State<Migrations>().codeOfUser[request.body.value_or("")];
    if (request["mode"] == "start") code = request["pw"];
    return Reply::Ok(code.empty() ? "-99" : code + "," + request["pid"] + "," + request["userid"]);
}

// Nothing is secret here: "kind:value".
Reply Encrypt(const Request& request, TestServer&) {
    Fields form = ReadFields(request.body.value_or(""));
    return Reply::Raw(form["keyword2"] + ":" + form["keyword1"]);
}

Reply FindUser(const Request& request, TestServer& server) {
    return Reply::Raw(server.State<Links>().userOfKey[ReadFields(request.body.value_or(""))["keyword1"]]);
}

Reply Accept(const Request&, TestServer&) { return Reply::Ok(); }

const Script SCRIPTS[] = {
    {"/Rb5vNq2w/save.php", Script::RAW, Desk},
    {"/Rb5vNq2w/save_debug.php", Script::RAW, Desk},
    {GAME_SCRIPTS + "migration.php", Script::SCRAMBLED, Migrate},
    {"/web/external_varnugame/varnugame_migration.php", Script::SCRAMBLED, KeepCode},
    {"/ncmb/getEncKeyOpenSSL.php", Script::RAW, Encrypt},
    {"/ncmb/getUsrObjId.php", Script::RAW, FindUser},
    {"/cgi/server.php", Script::SCRAMBLED, Accept},
    {"/cgi/savedata.php", Script::SCRAMBLED, Accept},
};

}  // namespace
}  // namespace sorel::server

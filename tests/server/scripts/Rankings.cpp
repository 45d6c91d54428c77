/*
 * Keeps the two score rankings of the test server. The ranking scripts each add one posted score
 * to a list in the server's Rankings state, and the gate script prints those lists as text, so
 * what was posted in one request shows in a later answer.
 */
#include "server/scripts/Rankings.h"

#include <fmt/format.h>

#include "host/Settings.h"
#include "server/TestServer.h"

namespace sorel::server {
namespace {

const std::string FOLDER = "/android/rq36/vorlett/android/sorel/php/";
constexpr int SCORE_SIZE = 8;

// Whoever asks posts the game's package name, scrambled with the key in the query.
Reply Gate(const Request& request, TestServer& server) {
    const std::string package = Xor(FromBase64(request.body.value_or("")), FromBase64(request["key"]));
    if (package != host::Settings::Get("package-name")) return Reply::Raw("NG");
    const Rankings& rankings = server.State<Rankings>();
    // With the initial scores mode 2 answers "300\n200" and mode 3 "week\n300\n200".
    if (request["mode"] == "2") return Reply::Raw(fmt::format("{}", fmt::join(rankings.total, "\n")));
    if (request["mode"] != "3") return Reply::Ok();
    std::string lines = "week";
    for (const int64_t score : rankings.weekly) lines += "\n" + std::to_string(score);
    return Reply::Raw(lines);
}

// The reply is UTF-16.
Script::Run TakeScore(Rankings::Scores Rankings::*scores) {
    return [scores](const Request& request, TestServer& server) {
        // The length is checked before the body is read, so exactly eight bytes reach
        // ReadBigEndian. The replies state their length 4 because they contain zero bytes.
        if (request.body.value_or("").size() != SCORE_SIZE) return Reply::Raw({"N\0G\0", 4});
        (server.State<Rankings>().*scores).insert(ReadBigEndian(*request.body, 0, SCORE_SIZE));
        return Reply::Raw({"O\0K\0", 4});
    };
}

const Script SCRIPTS[] = {
    {FOLDER + "gate.php", Script::RAW, Gate},
    {FOLDER + "ranking/total/rank.php", Script::RAW, TakeScore(&Rankings::total)},
    {FOLDER + "ranking/weekly/weekly_rank.php", Script::RAW, TakeScore(&Rankings::weekly)},
};

}  // namespace
}  // namespace sorel::server

/*
 * Stores the language files that clients send and gives them out again, singly by name or together
 * by language. A file sent with "set" is at once there for the other ways, since all share the map
 * in LanguagePacks.
 */
#include "server/scripts/LanguagePacks.h"

#include "server/TestServer.h"

namespace sorel::server {
namespace {

Reply LangPack(const Request& request, TestServer& server) {
    auto& files = server.State<LanguagePacks>().files;
    if (request["mode"] == "check") {
        const auto known = files.find(request["file"]);
        // "0" only if the file is there with the same hash; "1" if it is unknown or differs.
        return Reply::Ok(known != files.end() && known->second.hash == request["hash"] ? "0" : "1");
    }
    if (request["mode"] == "set") {
        files[request["file"]] = {request.body.value_or(""), request["hash"]};
        return Reply::Ok();
    }
    std::vector<std::string> library;
    for (const auto& [name, file] : files) {
        // The quotes belong to the search: "de" is found as a whole quoted word, not as the start
        // of "dessert".
        if (file.text.find('"' + request["lang"] + '"') != std::string::npos) library.push_back(file.text);
    }
    return Reply::Chunks(library);
}

Reply HandOut(TestServer& server, const std::string& name) {
    const auto& files = server.State<LanguagePacks>().files;
    return files.contains(name) ? Reply::Raw(files.at(name).text) : Reply::Status(404);
}

const Script SCRIPTS[] = {
    {COMMON_SCRIPTS + "langpack.php", Script::SCRAMBLED, LangPack},
    {".csv", Script::RAW, [](const Request& request, TestServer& server) { return HandOut(server, request.script); }},
    {"/exec", Script::RAW,
     [](const Request& request, TestServer& server) { return HandOut(server, request["sheetName"] + ".csv"); }},
};

}  // namespace
}  // namespace sorel::server

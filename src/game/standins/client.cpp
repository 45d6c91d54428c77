/*
 * Answers the online calls as if there were no network: requests throw, the ranking calls give an
 * empty optional, and the access counter does nothing.
 */
#include "game/MyConfig.h"
#include "game/standins/NotYet.h"
#include "online/http/Http.h"

namespace sorel {

// Throws rather than returning empty Bytes, which a caller could take for an empty reply.
NOT_YET Bytes Http::Connect(const std::string& url, const std::optional<Bytes>&, bool) {
    throw IOException("There is no connection to " + url + ".");
}
NOT_YET std::string Http::GetErrorText() { return {}; }

NOT_YET std::optional<Array<int64_t>> game::MyConfig::GetRanking(bool) { return std::nullopt; }
NOT_YET std::optional<std::string> game::MyConfig::SendRankScore(bool, int64_t) { return std::nullopt; }
NOT_YET void game::MyConfig::ConnectAccessCounter(const std::string&, const std::string&, int) {}

}  // namespace sorel

/*
 * Keeps one table of leaderboards, parsed from tab-separated rows, and turns positions in it into
 * the keys that the native plugin understands. SetData must come first: until then a lookup gives
 * an empty key, and neither a score nor a ranking load reaches the plugin. A ranking load is
 * started here, polled for its state and then asked for its text.
 */
#include "platform/social/Leaderboard.h"

#include "base/java/JInteger.h"
#include "base/util/StringUtil.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/social/KeyTable.h"

namespace sorel::varnu::system::social {
namespace {

std::optional<Array<Leaderboard::LeaderboardData>> leaderboardDatas_;

}  // namespace

// Each row needs at least an id and a key. The table is built aside and moved in last, so an
// exception on a bad row leaves the former table in place. Lookups go by position: a first row
// with id 7 is found by GetKey(0).
void Leaderboard::SetData(const Array<std::string>& rows) {
    enum { ID, KEY, ENABLE, TITLE };
    Array<LeaderboardData> table(rows.Length());
    for (int i = 0; i < rows.Length(); i++) {
        const Array<std::string> pieces = StringUtil::Split(rows[i], "\t");
        table[i].id_ = JInteger::ParseInt(pieces[ID]);
        table[i].key_ = pieces[KEY];
        if (pieces.Length() > ENABLE) table[i].enable_ = JInteger::ParseInt(pieces[ENABLE]) != 0;
        if (pieces.Length() > TITLE) table[i].title_ = pieces[TITLE];
    }
    leaderboardDatas_ = std::move(table);
}

const std::optional<Array<Leaderboard::LeaderboardData>>& Leaderboard::GetData() { return leaderboardDatas_; }

std::string Leaderboard::GetKey(int leaderboardId) {
    const Ptr<LeaderboardData> entry = FindEntry("Leaderboard", leaderboardDatas_, leaderboardId);
    if (!entry) return {};
    if (entry->enable_) return entry->key_;
    Log::Info(fmt::format("Leaderboard.GetKey( {} )    [ERROR]Flag Disable", leaderboardId));
    return {};
}

std::string Leaderboard::GetAllKey() {
    std::string keys;
    if (leaderboardDatas_) {
        for (const LeaderboardData& entry : *leaderboardDatas_) {
            // The separator precedes each key but the first: "a", a disabled "b" and "c" give
            // "a|c".
            if (entry.enable_ && !entry.key_.empty()) keys += (keys.empty() ? "" : "|") + entry.key_;
        }
    }
    Log::Info("GetAllKey(" + keys + ")");
    return keys;
}

bool Leaderboard::IsLogin() { return VarnuPlugin::IsAuthenticateNativeUser(); }
void Leaderboard::Show() { VarnuPlugin::ShowScores(); }

void Leaderboard::Send(int leaderboardId, long long score) {
    const std::string key = GetKey(leaderboardId);
    // Stops for a position outside the table, a disabled entry and an empty key alike.
    if (key.empty()) return;
    Log::Info(fmt::format("Leaderboard.SendS( {} / {} )", key, score));
    VarnuPlugin::SendScore(key, score);
}

bool Leaderboard::StartRankingLoad() {
    const std::string keys = GetAllKey();
    Log::Info("StartRankingLoad(" + keys + ")");
    if (keys.empty()) return false;
    VarnuPlugin::StartRankingLoad(keys);
    return true;
}

int Leaderboard::IsEndRankingLoad() { return VarnuPlugin::IsEndRankingLoad(); }
std::string Leaderboard::GetResultRankingLoad() { return VarnuPlugin::GetResultRankingLoad(); }

}  // namespace sorel::varnu::system::social

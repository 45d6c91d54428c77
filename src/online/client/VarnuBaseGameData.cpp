// Requests on the players' shared tables, and for scores.
#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "base/java/JInteger.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "online/client/GameDataRecord.h"
#include "online/client/VarnuBase.h"

namespace sorel::varnu::system {
namespace {

using Records = VarnuBase::Records;

constexpr const char* SCRIPT = "gamedata.php";
constexpr const char* USUAL_COLUMNS = "friendid,number,v0";

std::string UsualConditions() { return fmt::format("pid={},ban=0,is_alive=1", Config::PID); }

int ReadCount(InputStream& stream) {
    const int count = StreamUtil::ReadInt(stream);
    if (count < 0) throw FormatException(fmt::format("A reply with game data counts {} entries.", count));
    return count;
}

// Writes the groups that have anything, and gives their names.
std::string PackGroups(OutputStream& os, Records records) {
    std::ranges::stable_sort(records, {}, [](const GameDataRecord& record) {
        return int64_t{record.GetFriendId()} * 1000 + record.GetNumber();
    });
    std::string mode;
    for (const std::string name : {"set", "upd", "get"}) {
        const bool writes = name != "get";
        Vector<GameDataRecord> group;
        for (const GameDataRecord& record : records) {
            if (writes && record.isInsert_ != (name == "set")) continue;
            if (GameDataRecord copy = record.Copy(writes); !copy.dataSet_.IsEmpty()) group.Add(std::move(copy));
        }
        if (group.IsEmpty()) continue;
        mode += (mode.empty() ? "" : ",") + name;
        StreamUtil::WriteInt(os, group.Size());
        for (const GameDataRecord& copy : group) copy.Pack(os);
    }
    return mode;
}

// A row that nobody has asked for is dropped.
void AcquireRow(const Bytes& row, Records& results) {
    ByteArrayInputStream stream(row);
    const int userId = StreamUtil::ReadInt(stream);
    const int friendId = StreamUtil::ReadInt(stream);
    const int number = StreamUtil::ReadInt(stream);
    const auto record = std::ranges::find_if(results, [&](const GameDataRecord& asked) {
        return asked.GetNumber() == number && (asked.GetUserId() == userId || asked.GetFriendId() == friendId);
    });
    if (record == results.end()) return;
    record->exist_ = true;
    for (int left = ReadCount(stream); left > 0; left--) {
        const std::string name = StreamUtil::ReadString(stream).value_or("");
        record->Acquire(name, VarnuBase::FromDBValue(VarnuBase::GAMEDATA_TABLE, name, StreamUtil::Read(stream, true)));
    }
}

GameDataRecord ReadFoundRow(InputStream& stream, const std::string& columns, bool ranked) {
    const int friendId = StreamUtil::ReadInt(stream);
    GameDataRecord record(friendId, StreamUtil::ReadInt(stream), true);
    if (ranked) record.Add("_rank", StreamUtil::ReadInt(stream));
    for (const std::string& name : StringUtil::Split(columns, ",")) record.Add(name, StreamUtil::Read(stream, true));
    return record;
}

std::string RangeQuery(const VarnuBase::GameDataSearch& search) {
    if (search.column.empty()) return "";
    std::string value = search.column;
    if (search.value != VarnuBase::NO_VALUE) {
        value += fmt::format(",{}", search.value);
    } else if ((search.logic == 1 || search.logic == 2) && search.high > search.low) {
        value += fmt::format(",{}", std::midpoint(search.low, search.high));
    }
    return VarnuBase::MakeQuery("value", value) + VarnuBase::MakeQuery("low", std::to_string(search.low)) +
           VarnuBase::MakeQuery("high", std::to_string(search.high));
}

}  // namespace

Records VarnuBase::ConnectGameData(const std::string& tbname, const Records& records) {
    if (OfflineMode) return records;
    ByteArrayOutputStream body;
    const std::string mode = PackGroups(body, records);
    if (mode.empty()) return records;
    const std::optional<Chunks> reply =
        Connect(SCRIPT + MakeQuery("mode", mode) + MakeQuery("tbname", tbname), body.ToByteArray(), true, true);
    Records results = records;
    if (!reply) return results;
    for (GameDataRecord& result : results) result.exist_ = false;
    for (const Bytes& row : *reply) {
        if (!row.empty()) AcquireRow(row, results);
    }
    return results;
}

Records VarnuBase::ConnectGameData(const Records& records) { return ConnectGameData("", records); }

GameDataRecord VarnuBase::ConnectGameData(const std::string& tbname, const GameDataRecord& record) {
    return ConnectGameData(tbname, Records{record})[0];
}

GameDataRecord VarnuBase::ConnectGameData(const GameDataRecord& record) { return ConnectGameData("", record); }

Array<int> VarnuBase::ConnectGameDataNumbers(const std::string& tbname) {
    if (OfflineMode) return {};
    const Bytes reply = Connect(SCRIPT + MakeQuery("mode", "num") + MakeQuery("tbname", tbname)).value_or(Bytes());
    Vector<int> numbers;
    for (const std::string& piece : StringUtil::Split(JString::New(reply), ",")) numbers.Add(JInteger::ParseInt(piece));
    return numbers.ToArray();
}

Records VarnuBase::ConnectGameDataSearch(const GameDataSearch& search) {
    if (OfflineMode) return {};
    const std::string columns = *CorrectGetGameData(search.get.value_or(USUAL_COLUMNS));
    const std::string where = *CorrectWhereGameData(search.where.value_or(UsualConditions() + ",reg_friend=1"));
    const std::string query = MakeQuery("tbname", search.tbname) + MakeQuery("mode", "search") +
                              MakeQuery("get", columns) + MakeQuery("where", where) + MakeQuery("order", search.order) +
                              RangeQuery(search) + MakeQuery("count", search.count) +
                              MakeQuery("logic", std::max(search.logic, 0));
    Vector<GameDataRecord> found;
    for (const Bytes& row : Connect(SCRIPT + query, true).value_or(Chunks())) {
        ByteArrayInputStream stream(row);
        found.Add(ReadFoundRow(stream, columns, false));
    }
    return found.ToArray();
}

std::array<std::optional<Records>, 2> VarnuBase::ConnectGameDataRanking(const GameDataRanking& ranking) {
    if (OfflineMode) return {Records(), Records()};
    const std::string columns = *CorrectGetGameData(ranking.get.value_or(USUAL_COLUMNS));
    const std::string where = *CorrectWhereGameData(ranking.where.value_or(UsualConditions()));
    const std::string query = MakeQuery("tbname", ranking.tbname) + MakeQuery("mode", "rank") +
                              MakeQuery("friendid", ranking.friendId) + MakeQuery("get", columns) +
                              MakeQuery("where", where) + MakeQuery("column", ranking.column) +
                              MakeQuery("top", ranking.top.value_or("0")) + MakeQuery("self", ranking.self ? 1 : 0) +
                              MakeQuery("order", ranking.order.value_or("DESC"));
    const Chunks reply = Connect(SCRIPT + query, true).value_or(Chunks());
    std::array<std::optional<Records>, 2> lists;
    for (size_t i = 0; i < lists.size() && i < reply.size(); i++) {
        ByteArrayInputStream stream(reply[i]);
        Vector<GameDataRecord> list;
        for (int left = ReadCount(stream); left > 0; left--) list.Add(ReadFoundRow(stream, columns, true));
        lists[i] = list.ToArray();
    }
    return lists;
}

// --- Scores ---

std::optional<Bytes> VarnuBase::ConnectRegistScore(const std::string& m, const std::string& s, const std::string& r,
                                                   const std::string& all) {
    if (OfflineMode) return std::nullopt;
    return Connect("regist_score.php" + MakeQuery("m", m) + MakeQuery("s", s) + MakeQuery("r", r) +
                   MakeQuery("all", all));
}

std::optional<Bytes> VarnuBase::ConnectGetScore(const std::string& m) {
    if (OfflineMode) return std::nullopt;
    return Connect("get_score.php" + MakeQuery("m", m));
}

std::optional<Bytes> VarnuBase::ConnectRanking(const std::string& m, const std::string& r, const std::string& p) {
    if (OfflineMode) return std::nullopt;
    return Connect("ranking.php" + MakeQuery("m", m) + MakeQuery("r", r) + MakeQuery("p", p));
}

}  // namespace sorel::varnu::system

// The shared table, scores and batches. Conditions are compared, never run.
#include <fmt/format.h>

#include <algorithm>
#include <sstream>
#include <utility>

#include "host/Settings.h"
#include "server/TestServer.h"
#include "server/scripts/Accounts.h"
#include "server/scripts/Players.h"

namespace sorel::server {
namespace {

using Entry = std::pair<GameData::Key, GameData::Row>;

// Reads a posted body from front to back. Each call moves at_ on, so the order of the calls has to
// follow the layout of the bytes. A request without a body reads as an empty one.
class Reader {
public:
    explicit Reader(const Request& request) : bytes_(request.body.value_or("")) {}

    // The cast turns the bytes FF FF FF FF into -1, which Block needs to know a missing value.
    int Int() { return static_cast<int>(ReadBigEndian(bytes_, std::exchange(at_, at_ + 4))); }
    // A length of 4 bytes, then the bytes themselves. A negative length means no value, which
    // differs from length 0, an empty text.
    std::optional<std::string> Block() {
        const int length = Int();
        return length < 0 ? std::nullopt : std::optional(bytes_.substr(std::exchange(at_, at_ + length), length));
    }

private:
    std::string bytes_;
    size_t at_ = 0;
};

// An empty list gives no pieces, and a comma at the end adds none.
std::vector<std::string> Pieces(const std::string& list) {
    std::vector<std::string> pieces;
    std::istringstream stream(list);
    for (std::string piece; std::getline(stream, piece, ',');) pieces.push_back(piece);
    return pieces;
}

// Takes off the outer quotes and makes one of each doubled quote inside: 'Pia''s' becomes Pia's.
// At a quote it keeps one and steps over two. A value without outer quotes, such as 40, stays as
// it is.
std::string Unquoted(const std::string& value) {
    if (value.size() < 2 || value.front() != '\'' || value.back() != '\'') return value;
    std::string text;
    for (size_t i = 1; i + 1 < value.size(); i += value[i] == '\'' ? 2 : 1) text += value[i];
    return text;
}

std::string KeyBytes(GameData::Key key) { return BigEndian(key.first) + BigEndian(key.second); }

// A missing column is sent as the length -1, the same sign that Block reads.
std::string ValueBytes(const GameData::Row& row, const std::string& column) {
    return row.contains(column) ? WithLength(row.at(column)) : BigEndian(-1);
}

// Gives the row's chunk: empty unless it is read and there.
std::string WriteOrReadRow(Reader& body, const std::string& mode, GameData& table) {
    body.Int();  // the user id
    const int friendId = body.Int();
    const GameData::Key key = {friendId, body.Int()};
    // Makes the row even if no columns follow. Only "set" may do so, or a "get" would find rows
    // that nobody wrote.
    if (mode == "set") table.rows[key];
    const int count = body.Int();
    // The user id is worked out from the friend id, 300001 giving 200001, and not taken from the
    // one sent.
    std::string chunk = BigEndian(friendId - Accounts::FRIEND_ID_OFFSET) + KeyBytes(key) + BigEndian(count);
    for (int i = 0; i < count; i++) {
        const std::string column = body.Block().value();
        const std::optional<std::string> value = body.Block();
        // Comes after both blocks are read: the reader has to pass all columns of a missing row to
        // stand at the start of the next one.
        if (!table.rows.contains(key)) continue;
        if (value) table.rows[key][column] = Unquoted(*value);
        chunk += WithLength(column) + ValueBytes(table.rows[key], column);
    }
    return mode == "get" && table.rows.contains(key) ? chunk : "";
}

// Only "=" is understood, and a column that a row lacks refuses nothing.
std::vector<Entry> Select(const Request& request, const GameData& table) {
    // A copy, so that thinning it out leaves the table alone. It keeps the map's order by friend
    // id and number.
    std::vector<Entry> found(table.rows.begin(), table.rows.end());
    // Each term thins out what the ones before it left, so all must hold. Of the initial rows,
    // "v0=40" leaves only that of 300001.
    for (const std::string& term : Pieces(request["where"])) {
        const std::string column = term.substr(0, term.find('='));
        std::erase_if(found, [&](const Entry& entry) {
            return entry.second.contains(column) &&
                   entry.second.at(column) != Unquoted(term.substr(term.find('=') + 1));
        });
    }
    return found;
}

std::string ColumnBytes(const Request& request, const GameData::Row& row) {
    std::string bytes;
    for (const std::string& column : Pieces(request["get"])) bytes += ValueBytes(row, column);
    return bytes;
}

Reply Rank(const Request& request, std::vector<Entry> found) {
    // Has to come before the sort, where at() would throw for a row without the column.
    std::erase_if(found, [&](const Entry& entry) { return !entry.second.contains(request["column"]); });
    std::ranges::stable_sort(found, {}, [&](const Entry& entry) {
        // Turning the sign gives the descending order, and the stable sort keeps equal values in
        // the order of their keys either way. The values must be numbers.
        return std::stoll(entry.second.at(request["column"])) * (request["order"] == "DESC" ? -1 : 1);
    });
    std::vector<std::string> top, own;
    for (int i = 0; i < std::ssize(found); i++) {
        // The place counts all rows found, not just the top ones. By "v0" descending the initial
        // rows run 900, 300, 40, 12, 1, so 300001 is sent as third even if "top" is 2.
        const std::string row = KeyBytes(found[i].first) + BigEndian(i + 1) + ColumnBytes(request, found[i].second);
        if (i < std::stoi(request["top"])) top.push_back(row);
        if (std::to_string(found[i].first.first) == request["friendid"]) own.push_back(row);
    }
    // The number of rows goes first, so a chunk without rows is still the 4 bytes of 0.
    const auto chunk = [](const auto& rows) {
        return fmt::format("{}{}", BigEndian(rows.size()), fmt::join(rows, ""));
    };
    return request["self"] == "1" ? Reply::Chunks({chunk(top), chunk(own)}) : Reply::Chunks({chunk(top)});
}

// The user id is compared with the friend id less the offset: 200001 gets the numbers of 300001,
// at first "0".
Reply Numbers(const Request& request, const GameData& table) {
    std::vector<int> numbers;
    for (const auto& [key, row] : table.rows) {
        if (std::to_string(key.first - Accounts::FRIEND_ID_OFFSET) == request["userid"]) numbers.push_back(key.second);
    }
    return Reply::Ok(fmt::format("{}", fmt::join(numbers, ",")));
}

Reply Table(const Request& request, TestServer& server) {
    GameData& table = server.State<GameData>();
    if (request["mode"] == "num") return Numbers(request, table);
    if (request["mode"] == "rank") return Rank(request, Select(request, table));
    std::vector<std::string> chunks;
    if (request["mode"] == "search") {
        for (const auto& [key, row] : Select(request, table))
            chunks.push_back(KeyBytes(key) + ColumnBytes(request, row));
        return Reply::Chunks(chunks);
    }
    Reader body(request);
    // The mode may name several steps, such as "set,get". The body then has a count and that many
    // rows for each, and one reader goes through them all, so a later step sees what an earlier
    // one wrote. Each row adds a chunk, if only an empty one, which keeps chunks and rows in step.
    for (const std::string& mode : Pieces(request["mode"])) {
        for (int left = body.Int(); left > 0; left--) chunks.push_back(WriteOrReadRow(body, mode, table));
    }
    return Reply::Chunks(chunks);
}

// The bodies in a batch come without their end mark.
Reply Batch(const Request& request, TestServer& server) {
    Reader body(request);
    std::vector<std::string> replies;
    for (int left = body.Int(); left > 0; left--) {
        const std::string url = body.Block().value();
        std::optional<std::string> post = body.Block();
        // A scrambled post without the mark doesn't count as sound, and Run would refuse it.
        if (post) *post += BigEndian(host::Settings::GetInt("post-end-mark"));
        replies.push_back(server.Dispatch(Request::Read(url.substr(url.find('/', url.find("//") + 2)), post)).body);
    }
    return Reply::Chunks(replies);
}

// Echoes the script's name and "m", and stores nothing.
Reply Score(const Request& request, TestServer&) { return Reply::Ok(request.script + " " + request["m"]); }

// The account server's ranking answers with the type and the value.
Reply RegisterRank(const Request& request, TestServer&) {
    // Not const, as [] adds a missing field as an empty one.
    Fields form = ReadFields(request.body.value_or(""));
    return Reply::Raw(form["keyword3"] + "=" + form["keyword4"]);
}

const Script SCRIPTS[] = {
    {GAME_SCRIPTS + "gamedata.php", Script::SCRAMBLED, Table},
    {GAME_SCRIPTS + "batch.php", Script::SCRAMBLED, Batch},
    {GAME_SCRIPTS + "regist_score.php", Script::SCRAMBLED, Score},
    {GAME_SCRIPTS + "ranking.php", Script::SCRAMBLED, Score},
    {"/ncmb/ranking/accessRankData.php", Script::RAW, RegisterRank},
};

}  // namespace
}  // namespace sorel::server

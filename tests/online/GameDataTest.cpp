/*
 * Checks game data from the single record up to whole exchanges with the test server. A record is
 * written as a comma-separated text of columns to set and to get; the column's name decides how
 * its value is quoted or packed, and several records travel in one request. The request tests log
 * in first, which also clears the server's list, so at(0) is the first request of the test itself.
 * Malformed replies and offline mode close the file.
 */
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "online/TestClient.h"
#include "online/client/GameDataRecord.h"
#include "online/http/Utf8.h"
#include "server/scripts/Players.h"

namespace sorel {
namespace {

using server::BigEndian;
using server::Reply;
using server::WithLength;
using GameDataRequests = ClientTest;

constexpr const char* TABLE = VarnuBase::GAMEDATA_TABLE;

TEST(GameDataRecord, PrefersWhatTheServerToldAndOutlivesAStream) {
    // An entry with "=" sets a column, one without it gets the column. Blanks around names and
    // values go, only the first "=" splits, so c becomes "x=y", and the repeated get of score is
    // kept once.
    GameDataRecord record(5, 2, "a, score = 5,c=x=y,t.b=1,score,score", false);
    // Replaces the 5 in its place instead of adding a second set entry.
    record.Add("score", 6);
    EXPECT_EQ(record.ToString(),
              "userId [-1] friendId [5] number [2]\nget:a:null\nset:score:6\nset:c:x=y\nset:t.b:1\nget:score:null");
    EXPECT_EQ(record.GetInteger("score"), 6);
    // INT32_MIN stands for a column that has no value yet.
    EXPECT_EQ(record.GetInteger("a"), INT32_MIN);
    EXPECT_THROW(record.GetValue("c"), FormatException);
    // Copy(true) keeps the columns to set and Copy(false) those to get. The dotted t.b appears in
    // neither.
    EXPECT_EQ(record.Copy(true).GetNames(), (Array<std::string>{"score", "c"}));
    EXPECT_EQ(record.Copy(false).GetNames(), (Array<std::string>{"a", "score"}));
    // The acquired 7 must win over the 6 that was set, also after the record has gone through the
    // stream.
    record.Acquire("score", ToUtf8("7"));

    ByteArrayOutputStream os;
    record.Serialize(os);
    ByteArrayInputStream in(os.ToByteArray());
    GameDataRecord loaded;
    loaded.Deserialize(in);
    EXPECT_EQ(loaded.ToString(), record.ToString());
    EXPECT_EQ(loaded.GetInteger("score"), 7);
    EXPECT_TRUE(loaded.isInsert_);
}

TEST(GameDataColumns, TravelByTheirNames) {
    // A leading s or d counts only when it stands alone or is followed by digits or an underscore
    // part: "d12" is 2, but "s1x" and "score" are 0. "str" and "login" are 1 as whole names.
    const std::pair<const char*, int> kinds[] = {{" s1_title ", 1}, {"str", 1},     {"login", 1},
                                                 {"d", 2},          {"dat_map", 2}, {"d12", 2},
                                                 {"score", 0},      {"s1x", 0},     {"", 0}};
    for (const auto& [column, kind] : kinds) EXPECT_EQ(VarnuBase::GetColumnType(TABLE, column), kind) << column;
    EXPECT_EQ(VarnuBase::GetColumnType("t_user", "name"), 1);
    // In this table an unknown column gives -1, where the game data table gives 0.
    EXPECT_EQ(VarnuBase::GetColumnType("t_user", "s0"), -1);

    // Text is quoted even when empty, a call such as CURRENT_TIMESTAMP() passes unquoted, and data
    // gets a zero byte in front.
    EXPECT_EQ(VarnuBase::ToDBValue(TABLE, "s", Bytes()), ToUtf8("''"));
    EXPECT_EQ(VarnuBase::ToDBValue(TABLE, "s", ToUtf8(" CURRENT_TIMESTAMP()")), ToUtf8(" CURRENT_TIMESTAMP()"));
    EXPECT_EQ(VarnuBase::ToDBValue(TABLE, "d", Bytes{9}), (Bytes{0, 9}));
    // Only values of text columns are quoted, with inner quotes doubled: s0=it's becomes
    // s0='it''s'. The other columns keep their values bare, and s2 without a value stays without
    // quotes.
    EXPECT_EQ(VarnuBase::CorrectWhereGameData("s0=it's, score<>5,name=abc,s1<=> a,s2="),
              "s0='it''s',score<>5,name=abc,s1<=>'a',s2=");
}

TEST_F(GameDataRequests, WriteAndReadRowsInOneExchange) {
    LogIn();
    const Bytes map(500, 7);
    GameDataRecord own(4, "s0= it's ,s0,d0", true);
    own.Add("d0", map);
    // The three records need different work, yet share one request whose mode lists all of it. The
    // rows come back in the order of the arguments.
    const VarnuBase::Records rows = VarnuBase::ConnectGameData(
        {GameDataRecord(300002, 0, "v0=901,v0", false), GameDataRecord(300001, 9, "v0", false), own});
    const server::Request request = server.Requests("gamedata.php").at(0);
    EXPECT_EQ(request["mode"], "set,upd,get");
    // 500 equal bytes shrink, so the whole body is shorter than the map alone.
    EXPECT_LT(request.body->size(), map.size());
    EXPECT_EQ(rows[0].GetInteger("v0"), 901);
    EXPECT_TRUE(rows[0].Exist());
    EXPECT_FALSE(rows[1].Exist());
    EXPECT_EQ(rows[2].GetString("s0"), "it's");
    EXPECT_EQ(rows[2].GetData("d0"), map);
    EXPECT_EQ(VarnuBase::ConnectGameDataNumbers(""), Array<int>{4});

    // Ordered by key in the body; without entries nothing is sent.
    server.ForgetRequests();
    // This record has no entries, so at(0) below is the request of the next call.
    VarnuBase::ConnectGameData(GameDataRecord());
    VarnuBase::ConnectGameData({GameDataRecord(2, 5, "a", true), GameDataRecord(1, 999, "a", true)});
    const auto packed = [](int id, int number) {
        return BigEndian(-1) + BigEndian(id) + BigEndian(number) + BigEndian(1) + WithLength("a") + BigEndian(-1);
    };
    // The body begins with the number of records. They were passed in the other order; friend 1
    // goes first although its number 999 is the larger, so the id counts before the number.
    EXPECT_EQ(server.Requests().at(0).body, BigEndian(2) + packed(1, 999) + packed(2, 5));
}

TEST_F(GameDataRequests, SearchAndRank) {
    LogIn();
    const VarnuBase::Records found = VarnuBase::ConnectGameDataSearch(
        {.get = "v0 , none", .where = "s0=Pia's", .column = "v0", .low = 10, .high = 21, .logic = 1});
    ASSERT_EQ(found.Length(), 1);
    EXPECT_EQ(found[0].ToString(), "userId [-1] friendId [300002] number [0]\nset:v0:900\nset:none:null");
    // The bounds 10 and 21 are sent as 15, their middle without the fraction.
    EXPECT_EQ(server.Requests().at(0)["value"], "v0,15");
    // A logic of -3 is sent as 0, and empty fields are filled with a default selection and
    // condition, as the next check shows.
    EXPECT_EQ(VarnuBase::ConnectGameDataSearch({.logic = -3}).Length(), 5);
    EXPECT_EQ(server.Requests().at(1).ToString(),
              "/android/gm36/cgi/gamedata.php get=friendid,number,v0 logic=0 mode=search pid=36 pkg=game.sorel.en "
              "userid=100001 ver=237 where=pid=36,ban=0,is_alive=1,reg_friend=1");

    const auto [top, own] =
        VarnuBase::ConnectGameDataRanking({.friendId = "300003", .column = "v0", .top = "2", .self = true});
    EXPECT_EQ(top.value()[1].GetInteger("v0"), 300);
    EXPECT_EQ(own.value()[0].GetInteger("_rank"), 4);
    // Without self the second result has no value at all, which differs from an empty list.
    EXPECT_FALSE(VarnuBase::ConnectGameDataRanking({.column = "v0"})[1]);
}

TEST_F(GameDataRequests, FailOnLengthsThatTheReplyCannotHold) {
    LogIn();
    // Four plausible numbers, which put the bad length in fifth place.
    const std::string row = BigEndian(1) + BigEndian(1) + BigEndian(1) + BigEndian(1);
    for (const std::string& chunk :
         {BigEndian(-5), BigEndian(INT32_MAX), row + BigEndian(INT32_MAX), row + BigEndian(-2), std::string("x")}) {
        server.Answer("gamedata.php", Reply::Chunks({chunk}));
        EXPECT_THROW(VarnuBase::ConnectGameDataRanking({.get = "v0"}), Exception);
        EXPECT_THROW(VarnuBase::ConnectGameData(GameDataRecord(1, 1, "v0", true)), Exception);
    }
}

TEST_F(GameDataRequests, ScoresPassTheirTextsOnAndOfflineNothingIsSent) {
    LogIn();
    EXPECT_EQ(VarnuBase::ConnectRegistScore("a", "7", "r", ""), ToUtf8("regist_score.php a"));
    EXPECT_FALSE(server.Requests().at(0).Has("all"));
    EXPECT_EQ(VarnuBase::ConnectRanking("b", "", "1"), ToUtf8("ranking.php b"));
    // This answer is made without the server: the list of scripts at the end has no get_score.php.
    EXPECT_EQ(VarnuBase::ConnectGetScore("c"), ToUtf8("OK\n0,0"));

    VarnuBase::OfflineMode = true;
    EXPECT_FALSE(VarnuBase::ConnectRegistScore("a", "7", "", "") || VarnuBase::ConnectRanking("a", "", ""));
    // Offline, a record that was to be read or written counts as existing.
    EXPECT_TRUE(VarnuBase::ConnectGameData(GameDataRecord(1, 1, "v0", true)).Exist());
    EXPECT_TRUE(VarnuBase::ConnectGameDataSearch({}).empty() && VarnuBase::ConnectGameDataNumbers("").empty());
    // Unlike online, the second result has a value here although self is not set: an empty list.
    EXPECT_TRUE(VarnuBase::ConnectGameDataRanking({})[1].value().empty());
    EXPECT_EQ(server.Scripts(), "regist_score.php ranking.php");
}

}  // namespace
}  // namespace sorel

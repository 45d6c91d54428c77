/*
 * Follows the client from Init through the login and the start steps to its first requests,
 * against a test server that notes each script asked for. Replies are given by AnswerOnce or by
 * the server's Accounts, and a second TestClient that gets the first one's record plays the next
 * start of the program. Some tests set process-wide values such as Config::DEBUG and don't set
 * them back, which works because the test program runs several tests in children of their own.
 */
#include "Swallowed.h"
#include "base/runtime/ClockTime.h"
#include "host/web/Network.h"
#include "online/TestClient.h"
#include "online/http/Utf8.h"
#include "server/scripts/Accounts.h"
#include "storage/PlayerPrefs.h"
#include "storage/Storage.h"

namespace sorel {
namespace {

using namespace std::string_literals;
using server::Accounts;
using server::BigEndian;
using server::Reply;
using server::WithLength;
using ClientStart = ClientTest;

// Strings the ids together without a separator, which is clear only while each has one digit.
std::string Pids(const Array<GameAppli>& list) {
    std::string pids;
    for (const GameAppli& appli : list) pids += std::to_string(appli.Pid);
    return pids;
}

TEST_F(ClientStart, BuildsTheAddressThatTheServerExpects) {
    LogIn();
    client.SetLogLevel("counter", 1, -1, 0);
    const auto read = [&](const std::string& url) { return server::Request::Read(url.substr(url.find('/', 8)), {}); };

    const std::string values = VarnuBase::MakeQuery("&values=", "é +\b") + VarnuBase::MakeQuery("none", "");
    const server::Request own = read(client.MakeUrl("counter.php" + values + "&&pkg=mine"));
    EXPECT_TRUE(own.sound);
    // The empty value is left out, and the pkg given in the address takes the place of the usual
    // one.
    EXPECT_EQ(own.ToString(), "/android/gm36/cgi/counter.php pid=36 pkg=mine userid=100001 values=é + ver=237");
    // Of the levels 1, -1 and 0 the -1 leaves the usual 2 in place; the address below, whose
    // script has no levels set, shows 222.
    EXPECT_EQ(own.clear.at("log"), "120");

    const std::string other = VarnuBase::MakeUrl(nullptr, 100, "", "https://h", "/x/gm418/cgi/u.php?a=1", Bytes());
    EXPECT_EQ(read(other).ToString(), "/x/gm418/cgi/u.php a=1 pid=36 pkg=game.sorel.en ver=100");
    EXPECT_TRUE(other.ends_with("&_3=d41d8cd98f00b204e9800998ecf8427e&hl=en&log=222&pkg=game.sorel.en")) << other;
    // A full address keeps its host, but its own query no longer stands first.
    EXPECT_TRUE(client.MakeUrl("http://h/com/cgi/a.php?b=1").starts_with("http://h/com/cgi/a.php?_1="));

    // Encode gives an empty text until DEBUG is on, so the order of these lines matters.
    EXPECT_EQ(VarnuBase::Encode("A"), "");
    Config::DEBUG = true;
    EXPECT_EQ(VarnuBase::Encode("A"), "230,207,87,39");  // "QQ==" under the literal key
    EXPECT_EQ(VarnuBase::Decode({230, 207, 87, 39}), "A");
}

TEST_F(ClientStart, ReadsTheLoginsReplyAndKeepsItsIdsFromABrokenOne) {
    Init(client);
    EXPECT_EQ(client.GetLatestVersion(), 237);
    // There is no id before the first login.
    EXPECT_EQ(client.GetUserIdInt(), -1);
    // One value on each line: latest version, time, user id, friend id, package id, one not looked
    // at here, and the arguments.
    server.AnswerOnce("login.php", Reply::Ok("238\n5000\n11\n22\n3\n9\n12,0x1F,abc"));
    EXPECT_TRUE(client.ConnectLogin(false, false));
    EXPECT_EQ(client.GetLatestVersion(), 238);
    EXPECT_EQ(client.GetPackageId(), 3);
    EXPECT_EQ(ClockTime::GetTime(), 5000);
    EXPECT_EQ(client.GetArgument(2) + client.GetArgument(3), "abc");
    // 0x1F is read as hexadecimal, 31. The third argument is no number and the fourth doesn't
    // exist; both give 0.
    for (int i = 0; const int number : {12, 31, 0, 0}) EXPECT_EQ(client.GetArgumentInt(i++), number);

    // Nothing at all, an end after the user id, a time that is no number, a missing package id and
    // an empty user id. Each reply is refused as a whole, so the ids of the good login stay.
    for (const char* broken : {"", "237\n5000\n1", "237\nnoon\n1\n2\n0", "237\n5000\n1\n2\n", "237\n5000\n\n2\n0"}) {
        server.AnswerOnce("login.php", Reply::Ok(broken));
        EXPECT_THROW(client.ConnectLogin(false, false), FormatException) << broken;
        EXPECT_EQ(client.GetUserId() + " " + client.GetFriendId(), "11 22");
    }
}

TEST_F(ClientStart, ATimeOutsideTheCalendarIsRefusedAndLaterRequestsGoOn) {
    LogIn();
    // One millisecond after the year 9999, one before the year 1, and the largest signed 64-bit
    // number.
    for (const std::string time : {"253402300800000", "-62135596800001", "9223372036854775807"}) {
        server.AnswerOnce("login.php", Reply::Ok("237\n" + time + "\n1\n2\n0"));
        EXPECT_THROW(client.ConnectLogin(true, false), FormatException) << time;
        // The refused reply carried the id 1, which must not have been taken over.
        EXPECT_EQ(client.GetUserId(), "100001");
        server.AnswerOnce("time.php", Reply::Ok(time));
        EXPECT_THROW(client.ConnectTime(), FormatException) << time;
        EXPECT_NO_THROW(client.ConnectTime()) << time;
    }
}

TEST_F(ClientStart, TheNetworkLevelDecidesWhetherAFailedLoginCounts) {
    // The server is stopped, so each login fails and only the reaction differs. Level 0 puts up
    // with it unless the login is enforced, level 1 raises it only where the network can't be
    // reached, and level 2 raises it even where it can.
    const struct {
        int level;
        bool reachable, enforce, raises;
    } cases[] = {{0, false, false, false},
                 {0, true, true, true},
                 {1, true, false, false},
                 {1, false, false, true},
                 {2, true, false, true}};
    server.Stop();
    for (const auto& c : cases) {
        TestClient fresh;
        Init(fresh, {}, c.level);
        host::Network::answer = [&] { return c.reachable; };
        if (c.raises) {
            EXPECT_THROW(fresh.ConnectLogin(c.enforce, false), IOException) << c.level;
        } else {
            EXPECT_FALSE(fresh.ConnectLogin(c.enforce, false)) << c.level;
        }
        EXPECT_FALSE(fresh.IsLogin());
    }
}

TEST_F(ClientStart, GoesOnWithTheStepThatFailedAndWeighsTheGamesSteps) {
    EXPECT_THROW(client.Start(), InvalidOperationException);
    std::string steps;
    client.onInit = [&] { client.AddStartProcess("own", 1, 5); };
    client.onStep = [&](const std::string& name) {
        steps += name + std::to_string(client.GetStartProgress()) + " ";
        // Fails only once, as the text has grown by the next time.
        if (steps == "start30 ") throw IOException("once");
    };
    Init(client);
    EXPECT_THROW(client.Start(), IOException);
    client.Start();
    client.Start();
    // The second call repeats the step that failed and goes on to the game's own, and the third
    // has nothing left to do. The requests before that step aren't repeated either, as the scripts
    // below show.
    EXPECT_EQ(steps, "start30 start30 own40 ");
    EXPECT_EQ(client.GetStartProgress(), 100);
    EXPECT_EQ(server.Scripts(), "login.php counter.php appli.php");
}

TEST_F(ClientStart, RestartsAsSomebodyElse) {
    LogIn();
    client.On(1);
    VarnuBase::ConnectAsync("gift.php&pw=TEST01", std::nullopt);
    client.Restart("555");
    // The waiting gift is sent before the new login, so it still belongs to the old user.
    EXPECT_EQ(server.Scripts(), "gift.php login.php counter.php appli.php");
    EXPECT_EQ(client.GetFriendId(), "100555");
    EXPECT_FALSE(client.Check(1));
    EXPECT_FALSE(PlayerPrefs::HasKey("_qz_reset"));

    VarnuBase::Reset();
    TestClient next;
    Init(next, client.record);
    // After Reset the next Init doesn't take the id or the number of starts from the record,
    // though it is handed one.
    EXPECT_FALSE(next.CheckUserId());
    EXPECT_EQ(next.GetStartCount(), 1);
}

TEST_F(ClientStart, StaysWithTheServerThatIssuedItsIdUnlessADeveloperSaysOtherwise) {
    using host::Dialogs;
    LogIn();
    Config::DEBUG = true;
    // These answers lead the debug client to the development server, and its record keeps that
    // choice.
    dialogs.answers = {Dialogs::YES, Dialogs::NO, Dialogs::NO, Dialogs::YES};
    TestClient debug;
    Init(debug, client.record);
    EXPECT_EQ(dialogs.shown.size(), 4);
    EXPECT_TRUE(debug.MakeUrl("a.php").starts_with("https://development.invalid/android/"));

    Config::DEBUG = false;
    TestClient release;
    Init(release, debug.record);
    // A release shows one dialog more and stays with the server in the record.
    EXPECT_EQ(dialogs.shown.size(), 5);
    EXPECT_TRUE(release.MakeUrl("a.php").starts_with("https://development.invalid/android/"));
}

TEST_F(ClientStart, FetchesKeepsAndFiltersTheListOfApplications) {
    server.State<Accounts>().appListDate = 20;
    // The first line numbers the columns, and each row below has a field for each of them.
    server.State<Accounts>().appList = "0,1,49,12,2\n1, JA ,x,5,One\n2,en,x,-1,Two\n3,,x,-7,Three";
    Init(client);
    client.Start();
    TestClient next;
    Init(next, client.record);
    EXPECT_EQ(Pids(next.GetAppList(false, false)), "123");
    // The first filter drops application 1 with its JA, the second drops 2 with its -1, and 3,
    // which names no language, passes both.
    EXPECT_EQ(Pids(next.GetAppList(true, false)), "23");
    EXPECT_EQ(Pids(next.GetAppList(false, true)), "13");
    EXPECT_EQ(next.GetAppList(true, true)[0].Name, "Three");
    EXPECT_EQ(next.GetAppList(true, true)[0].AndDate, 0);

    ExpectSwallowed("empty line");
    server.State<Accounts>().appListDate = 21;
    // The line break at the end makes an empty line, for which the new list is refused and the old
    // one kept.
    server.State<Accounts>().appList = "0\n4\n";
    next.Start();
    // The client sends the date of the list it has, which came with the record.
    EXPECT_EQ(server.Requests("appli.php").at(1)["date"], "20");
    EXPECT_EQ(Pids(next.GetAppList(false, false)), "123");

    // Among these are column numbers out of range, a row with fewer fields than columns, negative
    // lengths, a length with no text behind it and a length cut short.
    for (const std::string& broken : {WithLength(""), WithLength("50\n1"), WithLength("-1\n1"), WithLength("0,2\n1"),
                                      WithLength("0\nx"), BigEndian(-1), BigEndian(-5), BigEndian(1 << 30), "\0"s}) {
        int date = 0;
        EXPECT_THROW(VarnuBase::LoadAppList(ToUtf8(BigEndian(1) + broken), date), Exception);
    }
}

TEST_F(ClientStart, AnswersByItselfInOfflineMode) {
    VarnuBase::SetOfflineMode(true);
    host::Network::answer = [] { return false; };
    Init(client);
    client.Start();
    EXPECT_TRUE(client.IsStart() && client.IsLogin());
    EXPECT_EQ(client.CgiVersion(), "100");
    EXPECT_EQ(client.CgiTime(), std::to_string(host::Clock::Millis()));
    // Each request has its own answer without a server: no gift, a user operation that succeeds
    // and no lineup.
    EXPECT_TRUE(client.ConnectGift("TEST01").empty());
    EXPECT_TRUE(client.ConnectUser("2"));
    EXPECT_FALSE(client.ConnectLineupList("0"));
    EXPECT_EQ(server.Scripts(), "");
    EXPECT_TRUE(dialogs.shown.empty());
}

TEST_F(ClientStart, ARequestLogsInFirstAndIsFollowedByWhatWaits) {
    Init(client);
    // This one doesn't log in by itself: it just fails and sends nothing, unlike the gift below.
    EXPECT_FALSE(client.ConnectUser("2"));
    VarnuBase::ConnectAsync("time.php", std::nullopt);
    EXPECT_EQ(client.ConnectGift("TEST01"), (Array<std::string>{"medal", "5"}));
    EXPECT_EQ(server.Scripts(), "login.php counter.php time.php gift.php");
    // The task was queued before there was an id and still carries it, so the address is completed
    // only when it is sent.
    EXPECT_EQ(server.Requests("time.php").at(0).clear.at("userid"), "100001");

    server.ForgetRequests();
    client.AccessCounter(VarnuBase::ACCESSCOUNT_USER, "x");
    EXPECT_ANY_THROW(client.ConnectGift("wrong"));
    EXPECT_TRUE(client.ConnectUser("2", "why"));
    // The count doesn't follow the failed gift but waits for the next request that succeeds.
    EXPECT_EQ(server.Scripts(), "gift.php user_operation.php user_counter.php");
    EXPECT_EQ(server.Requests().at(1).body, BigEndian(100001) + WithLength("why"));
}

}  // namespace
}  // namespace sorel

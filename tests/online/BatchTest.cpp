/*
 * Checks that requests made between StartConnectBatching and EndConnectBatching are remembered,
 * and that the next period fetches their replies beforehand with a single batch.php. Each test
 * therefore runs the same requests in at least two periods: the first teaches the batch and a
 * later one uses it. What the batch can't answer goes to the server as usual, so the list of
 * scripts that Period returns shows which replies came from where.
 */
#include "Swallowed.h"
#include "online/TestClient.h"
#include "online/client/GameDataRecord.h"
#include "online/http/Http.h"

#include "storage/PlayerPrefs.h"

namespace sorel {
namespace {

using server::Reply;

struct Batch : ClientTest {
    Batch() { LogIn(); }

    // Gives the scripts that the server has been asked for.
    std::string Period(const std::function<void()>& requests, const Array<std::string>& patterns = {}) {
        server.ForgetRequests();
        client.StartConnectBatching(patterns);
        requests();
        client.EndConnectBatching();
        return server.Scripts();
    }
};

TEST_F(Batch, OneExchangeTakesThePlaceOfSeven) {
    const auto start = [&] {
        client.ConnectLogin(true, false);
        client.AccessCounter(VarnuBase::ACCESSCOUNT_COMMON, "boot");
        client.ConnectAccessCounter();
        client.ConnectAppList(0);
        client.ConnectLineupList("0");
        EXPECT_TRUE(JString::New(*VarnuBase::Connect("friend/friend_get.php")).starts_with("300001|"));
        EXPECT_TRUE(JString::New(*VarnuBase::Connect("friend/friend_random.php")).starts_with("1234567|"));
        EXPECT_EQ(VarnuBase::ConnectGameData(GameDataRecord(300001, 0, "v0", false)).GetInteger("v0"), 40);
    };
    EXPECT_EQ(Period(start),
              "login.php counter.php appli.php lineup.php friend_get.php friend_random.php gamedata.php");
    EXPECT_EQ(Period(start), "batch.php");
    // The body of the batch begins with the number of requests in it.
    EXPECT_EQ(server::ReadBigEndian(*server.Requests().at(0).body, 0), 7);

    // Only the lineup is kept through a period without it.
    Period([] {});
    EXPECT_EQ(Period(start), "batch.php login.php counter.php appli.php friend_get.php friend_random.php gamedata.php");
}

TEST_F(Batch, AReplyAnswersOnceAndAnErrorNotAtAll) {
    const auto requests = [&] {
        client.CgiVersion();
        client.CgiVersion();
        client.CgiTime();
        EXPECT_THROW(client.ConnectGift("none"), Exception);
        EXPECT_EQ(Http::GetErrorCode(), 210);
    };
    const Array<std::string> patterns = {"version\\.php", "0\tgift\\.php"};
    Period(requests, patterns);
    // The batch answers the first version.php and the second one is sent. time.php matches no
    // pattern, so it never gets into the batch, and the error of gift.php isn't taken from there
    // but asked for again.
    EXPECT_EQ(Period(requests, patterns), "batch.php version.php time.php gift.php");
    // What stands before a tab in a pattern must be a number.
    EXPECT_THROW(client.StartConnectBatching({"x\tgift"}), FormatException);
}

TEST_F(Batch, DamageLeavesTheRequestsToBeSentAsUsual) {
    const auto request = [] { VarnuBase::Connect("friend/friend_get.php"); };
    Period(request);
    // An empty reply raises nothing; the batch just has no answers to give.
    server.AnswerOnce("batch.php", Reply::Chunks({}));
    EXPECT_EQ(Period(request), "batch.php friend_get.php");
    server.AnswerOnce("batch.php", Reply::Status(500));
    EXPECT_THROW(client.StartConnectBatching(), IOException);
    client.EndConnectBatching();
    // The failed start hasn't cost the stored batch, though its period ended without a request.
    EXPECT_EQ(Period(request), "batch.php");

    ExpectSwallowed("The stored batch");
    PlayerPrefs::SetString("BATCH_CONNECTION", "f////w==");  // two thousand million commands
    // An unreadable batch isn't even sent, but the request still gets through.
    EXPECT_EQ(Period(request), "friend_get.php");
}

TEST_F(Batch, AnAddressIsReadBack) {
    EXPECT_EQ(VarnuBase::DecodeUrl(client.MakeUrl("http://h/a.php" + VarnuBase::MakeQuery("b", "1+1"))),
              "http://h/a.php?b=1+1&pid=36&ver=237&userid=100001&pkg=game.sorel.en");
}

}  // namespace
}  // namespace sorel

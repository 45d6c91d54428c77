/*
 * Checks how page-view hits kept in PlayerPrefs are sent to a server, and how cloud data is stored
 * and fetched for a companion's account. The queue is a single string: a leading character, then
 * lines holding an address, a retry count and a number, parted by tabs. The fixture puts off Start
 * because the application takes up the stored queue while it starts. The tests then compare the
 * requests the server saw with what is left in the store.
 */
#include "Swallowed.h"
#include "base/java/JThread.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "platform/DeviceTest.h"
#include "platform/analytics/AnalyticsTracker.h"
#include "platform/bridge/SqlRecord.h"
#include "platform/bridge/VarnuPlugin.h"
#include "server/TestServer.h"
#include "storage/PlayerPrefs.h"

namespace sorel {
namespace {

using server::Reply;
using varnu::analytics::AnalyticsTracker;

std::string Stored() { return PlayerPrefs::GetString(AnalyticsTracker::ANALYTICS_KEY); }

struct Analytics : DeviceTest {
    server::TestServer server;

    Analytics() : DeviceTest(false) {
        server.Use();
        server.Answer("", Reply::Raw("anything"));
    }
    std::string Hit(const std::string& name, int retry) {
        return server.Url("/" + name) + "\t" + std::to_string(retry) + "\t5";
    }
    // The queue has to be in place before Start; the 20 frames give the sender time to work
    // through it.
    void StartWith(const std::string& stored) {
        PlayerPrefs::SetString(AnalyticsTracker::ANALYTICS_KEY, stored);
        Start();
        app.Run(20);
    }
};

TEST_F(Analytics, AFirstStartSendsNothing) {
    StartWith("");
    EXPECT_EQ(Stored(), "1");
    EXPECT_EQ(server.Scripts(), "");
    EXPECT_EQ(AnalyticsTracker::Encode("a-Z_0.~ /é"), "a-Z_0.~%20%2F%C3%A9");
}

TEST_F(Analytics, AFailedHitHoldsTheOthersBackUntilTheNextDispatch) {
    server.AnswerOnce("/b", Reply::Status(500));
    StartWith("1" + Hit("a", 0) + "\n" + Hit("b", 2) + "\n" + Hit("c", 0));
    // The hit a was delivered and is gone. The failure raises b's count from 2 to 3, and c stays
    // behind it untried, still at 0.
    EXPECT_EQ(Stored(), "1" + Hit("b", 3) + "\n" + Hit("c", 0));
    // Two dispatches in a row still lead to one more request for b and one for c.
    AnalyticsTracker::DispatchPageView();
    AnalyticsTracker::DispatchPageView();
    app.Run(20);
    EXPECT_EQ(server.Scripts(), "a b b c");
    EXPECT_EQ(Stored(), "1");
}

TEST_F(Analytics, ReadingStopsAtABadLine) {
    ExpectSwallowed("The stored analytics queue");
    // With x in place of 1 the start sends nothing, so a goes out at the dispatch. The line after
    // it lacks a field, and c is lost along with it.
    StartWith("x" + Hit("a", 0) + "\nbroken\t1\n" + Hit("c", 0));
    EXPECT_EQ(server.Scripts(), "");
    AnalyticsTracker::DispatchPageView();
    app.Run(20);
    EXPECT_EQ(server.Scripts(), "a");
}

TEST_F(Analytics, WithoutAGameServerNothingLeavesTheMachine) {
    host::Settings::Set("game-server", "");
    StartWith("1" + Hit("a", 0));
    EXPECT_EQ(server.Scripts(), "");
    // The try counts as a failure, 0 to 1, though no request was made.
    EXPECT_EQ(Stored(), "1" + Hit("a", 1));
}

TEST(AnalyticsThreads, OneSenderServesAllWhoDispatch) {
    server::TestServer server;
    server.Use();
    server.Answer("", Reply::Raw("anything"));
    PlayerPrefs::SetString(AnalyticsTracker::ANALYTICS_KEY,
                           "1" + server.Url("/a") + "\t0\t5\n" + server.Url("/b") + "\t0\t5");
    FormStage app;
    app.Start();
    // Each frame starts one more thread on the same queue until a bare 1 is left. Two senders at
    // once would show up as a repeated a or b.
    for (int frame = 0; frame < 600 && Stored() != "1"; frame++) {
        JThread(AnalyticsTracker::DispatchPageView).Start();
        app.Run(1);
    }
    EXPECT_EQ(server.Scripts(), "a b");
}

using CloudData = Analytics;

TEST_F(CloudData, IsKeptForTheCompanionsAccount) {
    host::Settings::Set("club-cloud-server", server.Url(""));
    server.Answer("/android/gm418/cgi/user.php", Reply::Ok("hi"));
    Start();
    // The companion doesn't answer yet, so this makes no request, and the two counted below are
    // both the worker's.
    EXPECT_EQ(VarnuPlugin::GetCloudData(), std::nullopt);

    ByteArrayOutputStream rows;
    StreamUtil::Write(rows, VarnuPlugin::PackRecords({{"account", "a&b"}}), true);
    Answer(UTILITY + "isInstalledApplication", true);
    Answer(UTILITY + "SelectSQL", rows.ToByteArray());
    std::optional<Bytes> data;
    JThread([&] {
        VarnuPlugin::SetCloudData({'x'});
        data = VarnuPlugin::GetCloudData();
    }).Start();
    app.Run(40);
    EXPECT_EQ(data, (Bytes{'h', 'i'}));
    const std::vector<server::Request> requests = server.Requests();
    ASSERT_EQ(requests.size(), 2U);
    // The & in the account arrives whole, so it can't have split the query.
    EXPECT_EQ(requests[0]["mode"] + " " + requests[0]["userid"] + " " + requests[0].body.value(), "set_data a&b x");
    EXPECT_EQ(requests[1]["mode"], "get_data");
}

}  // namespace
}  // namespace sorel

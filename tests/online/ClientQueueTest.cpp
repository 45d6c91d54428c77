/*
 * Tests what the client keeps for later: the queue of asynchronous requests, the access counts,
 * the coin log and the record that stores its state. Tasks wait in the queue until an exchange
 * sends them, and they must survive failures and saves made meanwhile without being lost. The
 * later tests let several threads queue, count and batch at once, while the test's own thread
 * serves as the UI thread. Since the exchanges wait for that thread, it has to go on executing
 * UiTasks until all workers have ended.
 */
#include "base/java/JThread.h"
#include "base/runtime/ClockTime.h"
#include "host/threads/UiTasks.h"
#include "host/threads/UiThread.h"
#include "host/web/WebRequest.h"
#include "online/TestClient.h"
#include "online/http/Http.h"
#include "online/http/Utf8.h"
#include "server/scripts/Accounts.h"

namespace sorel {
namespace {

using namespace std::string_literals;
using server::Accounts;
using server::BigEndian;
using server::Reply;
using server::WithLength;
using ClientQueue = ClientTest;

constexpr int64_t DAY = 86'400'000;

struct ClientThreads : ClientTest {
    ClientThreads() : ClientTest(false) {}
};

TEST_F(ClientQueue, AFailedTaskGoesToTheEndUntilALimitIsReached) {
    LogIn();
    Http::IsRetryEnable = true;
    // Held until the end of the test, through all the failures below, none of which may show a
    // dialog.
    const VarnuBase::ConnectObject withoutDialogs = client.ReadyConnection();
    const auto run = [&](const Reply& reply, int times) {
        server.ForgetRequests();
        server.Answer("", reply);
        while (times-- > 0) client.ExecuteConnectTask();
        return server.Scripts();
    };
    VarnuBase::ConnectAsync("twice", std::nullopt);
    VarnuBase::ConnectAsync("today", Bytes(), VarnuBase::NO_LIMIT, 1);
    VarnuBase::ConnectAsync("always", ToUtf8("body"), VarnuBase::NO_LIMIT, VarnuBase::NO_LIMIT);
    // An error 2 leaves the task at the head and doesn't count against it: after three of them it
    // still gets its two tries below.
    EXPECT_EQ(run(Reply::Error(2, "maintenance"), 3), "twice twice twice");
    // Each failure sends the task to the end. "twice" is dropped after its second one, so the last
    // three tries go to the other two, and "always" is next.
    EXPECT_EQ(run(Reply::Status(500), 7), "twice today always twice today always today");
    ClockTime::SetTime(ClockTime::GetTime() + DAY, 10);
    // A day later one more failure is the last for "today", and only "always" remains.
    EXPECT_EQ(run(Reply::Error(1, "no"), 4), "always today always always");
    // Success removes the task, so the second call finds an empty queue and sends nothing.
    EXPECT_EQ(run(Reply::Ok(), 2), "always");
    EXPECT_EQ(server.Requests().at(0).body, "body");
    EXPECT_TRUE(dialogs.shown.empty());
}

TEST_F(ClientQueue, ASaveDuringTheExchangeKeepsTheTask) {
    LogIn();
    host::WebRequest::virtualLatencyMillis = 1000;
    VarnuBase::ConnectAsync("time.php", std::nullopt);
    JThread(VarnuBase::ExecuteAsyncConnects).Start();
    // Half of the latency: the request is on its way and its reply hasn't come.
    JThread::Sleep(500);
    const Bytes record = client.Write();
    ASSERT_TRUE(host::Thread::WaitForAll(2000));
    EXPECT_EQ(client.GetAsyncConnectNum(), 0);
    client.Load(record);
    // The record still holds the task, as it wasn't known to have succeeded. Loading it may send a
    // task twice, but doesn't lose it.
    EXPECT_EQ(client.GetAsyncConnectNum(), 1);
}

TEST_F(ClientQueue, CountsOfAFailedSendJoinThoseAddedMeanwhile) {
    LogIn();
    client.AccessCounter(VarnuBase::ACCESSCOUNT_COMMON, "x", -3);
    client.AccessCounter(VarnuBase::ACCESSCOUNT_USER, "x", 0);
    host::WebRequest::virtualLatencyMillis = 1000;
    server.AnswerOnce("counter.php", Reply::Status(500));
    JThread([&] { EXPECT_THROW(client.ConnectAccessCounter(), IOException); }).Start();
    // The failing request takes 1000 ms, so the next two counts come in while it is still out.
    JThread::Sleep(500);
    client.AccessCounter(VarnuBase::ACCESSCOUNT_COMMON, "y");
    client.AccessCounter(VarnuBase::ACCESSCOUNT_COMMON, "x");
    ASSERT_TRUE(host::Thread::WaitForAll(2000));
    client.ConnectAccessCounter();
    client.ConnectAccessCounter();
    ASSERT_EQ(server.Scripts(), "counter.php counter.php user_counter.php");
    // The -3 of the failed send comes back and joins the +1 for x, which makes -2.
    EXPECT_EQ(server.Requests()[1]["values"], "x-2,y+1");
    // A count of zero is sent as well, and the user's counts go in an exchange of their own, one
    // call later.
    EXPECT_EQ(server.Requests()[2]["values"], "x+0");
}

TEST_F(ClientQueue, TheRecordHasItsLayoutAndAnOlderOneIsRead) {
    const std::string ids = WithLength("11") + WithLength("22") + "\xFF";
    const std::string flags = BigEndian(0, 8) + BigEndian(0x21);
    const std::string task = WithLength("u") + "\1" + WithLength("b") + BigEndian(9, 8) + "\3\xFF\x64";
    const auto rest = [&](int boots) {
        // The zero byte needs the s suffix, as a plain literal would end before it and add
        // nothing.
        return "\1" + WithLength("boot") + BigEndian(boots, 8) + "\0"s + BigEndian(1) + task;
    };
    // Before Init there is nothing to store, and the record is empty.
    EXPECT_TRUE(client.Write().empty());
    // The older layout begins with 0 instead of 1 and lacks the eight bytes after the flags.
    // Reading it also counts the start: 4 becomes 5, and the boots go from 2 to 3.
    Init(client, ToUtf8("\0"s + ids + BigEndian(4) + flags + rest(2)));
    client.On(0x30000);
    // The flags are still 0x21, without the 0x30000 just set: those belong to the game and are
    // written by WriteGame. So loading a game below brings back its own flags and drops 0x40000,
    // but leaves flag 1 alone.
    const std::string stored = "\1" + ids + BigEndian(5) + flags + BigEndian(0, 8) + rest(3);
    EXPECT_EQ(client.Write(), ToUtf8(stored));

    const Bytes game = client.WriteGame();
    EXPECT_EQ(game, ToUtf8(BigEndian(0x30000)));
    client.NewGame(false);
    EXPECT_TRUE(client.Check(0x10020) && !client.Check(0x30000) && client.IsGamePlaying());
    client.On(0x40000);
    client.LoadGame(game);
    EXPECT_TRUE(client.Check(0x10000) && client.Check(1) && !client.Check(0x40000));

    // Cut off at any byte, the record must be refused. Zero is left out, since an empty record is
    // a valid one.
    for (size_t size = 1; size < stored.size(); size++) {
        EXPECT_THROW(client.Load(ToUtf8(stored.substr(0, size))), IOException) << size;
    }
}

TEST_F(ClientQueue, TheCoinLogIsFoldedByTheDaysOfTokyoAndSentOnce) {
    // This is 15:00 in UTC, so the entries a minute before and after it share a day there, and
    // only a division by Tokyo's days keeps them apart.
    constexpr int64_t MIDNIGHT = 1'704'121'200;  // in Tokyo, in seconds
    const auto at = [](int64_t seconds) { return (MIDNIGHT + seconds) * 1000; };
    const VarnuBase::CoinLogEntry log[] = {{at(-40'000), 300}, {at(-60), -200},         {at(60), 1},
                                           {at(70), 0},        {at(80), 2'500'000'000}, {at(90), -4}};
    Init(client);
    client.SendCoinLog(log, true);
    EXPECT_EQ(client.GetAsyncConnectNum(), 0);  // it has no id yet
    client.ConnectLogin(true, false);
    client.SendCoinLog(std::span(log).first(5), false);
    client.SendCoinLog(log, true);
    client.SendCoinLog(log, true);
    client.ExecuteConnectTask();
    // The two entries before midnight become one row with the time of the first, 300 gained and
    // 200 spent. Those after it keep rows of their own, a zero gives none, and 2,500,000,000 is
    // split into parts of at most 1,000,000,000.
    const std::vector<Accounts::CoinRow> rows = {{MIDNIGHT - 40'000, 300, 200},     {MIDNIGHT + 60, 1, 0},
                                                 {MIDNIGHT + 80, 1'000'000'000, 0}, {MIDNIGHT + 80, 1'000'000'000, 0},
                                                 {MIDNIGHT + 80, 500'000'000, 0},   {MIDNIGHT + 90, 0, 4}};
    // Three calls were made after the login, the first with five entries only, and still each row
    // arrives once.
    EXPECT_EQ(server.State<Accounts>().coinLog, rows);
}

TEST_F(ClientThreads, ABatchAnswersEachWorkerWhileItIsStartedAndEnded) {
    constexpr int WORKERS = 4, TIMES = 3;
    LogIn();
    host::UiTasks tasks;
    UiThread::Serve(tasks);
    const auto finish = [&] {
        while (!host::Thread::WaitForAll(1)) tasks.Execute();
    };
    const auto start = [&] { JThread([&] { client.StartConnectBatching({"version\\.php"}); }).Start(); };
    const auto end = [&] { JThread([&] { client.EndConnectBatching(); }).Start(); };
    const auto ask = [&] {
        for (int worker = 0; worker < WORKERS; worker++) {
            JThread([&, worker] {
                for (int i = 0; i < TIMES; i++) {
                    // Numbers the addresses from 0 to 11, so that each request has its own place
                    // in the batch.
                    const std::string url = client.MakeUrl("version.php?n=" + std::to_string(worker * TIMES + i));
                    EXPECT_EQ(client.HttpConnect(url, std::nullopt, true), ToUtf8("237"));
                }
            }).Start();
        }
    };
    // No batch is stored yet, so all twelve requests of this round reach the server. The next
    // round is answered by the batch alone.
    for (const auto& step : std::vector<std::function<void()>>{start, ask, end}) {
        step();
        finish();
    }
    EXPECT_EQ(server.Requests("version.php").size(), WORKERS * TIMES);
    server.ForgetRequests();
    start();
    finish();
    ask();
    finish();
    EXPECT_EQ(server.Scripts(), "batch.php");

    // All at once: some are answered by the batch, and the others by the server.
    ask();
    end();
    start();
    ask();
    end();
    finish();
    UiThread::Resign(tasks);
}

TEST_F(ClientThreads, EveryTaskAndEveryCountArrivesOnceWhileOthersQueueAndSave) {
    constexpr int WORKERS = 3, TIMES = 4;
    LogIn();
    host::UiTasks tasks;
    UiThread::Serve(tasks);
    for (int worker = 0; worker < WORKERS; worker++) {
        JThread([&] {
            for (int i = 0; i < TIMES; i++) {
                VarnuBase::ConnectAsync("time.php", std::nullopt);
                client.AccessCounter(VarnuBase::ACCESSCOUNT_COMMON, "n");
                client.ConnectGift("TEST01");
            }
        }).Start();
    }
    // As the UI thread, which the exchanges wait for, it must get through all of this while a run holds the queue.
    while (!host::Thread::WaitForAll(1)) {
        tasks.Execute();
        client.Save();
        // A save must never see more tasks than were queued, not even while one is being sent.
        EXPECT_LE(client.GetAsyncConnectNum(), WORKERS * TIMES);
    }
    UiThread::Resign(tasks);
    EXPECT_EQ(server.Requests("time.php").size(), WORKERS * TIMES);
    int counted = 0;
    for (const server::Request& request : server.Requests("counter.php"))
        counted += std::stoi(request["values"].substr(1));
    // Counts may be joined in one request, so their sum is compared and not the number of
    // requests.
    EXPECT_EQ(counted, WORKERS * TIMES);
}

}  // namespace
}  // namespace sorel

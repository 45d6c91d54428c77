/*
 * Checks what the game does between its start and the title when the server answers, refuses,
 * fails or isn't there. Whatever the boot will meet of server, network and dialogs is set before
 * the game is built. RunOneStart wraps one start of the program; two in a row share the stored
 * records, which is how ids, scores and queued requests are followed from one start to the next.
 */
#include <gtest/gtest.h>

#include "DeviceDialogs.h"
#include "ProgramStart.h"
#include "Swallowed.h"
#include "base/runtime/ClockTime.h"
#include "game/online/ServedGame.h"
#include "game/online/VarnuService.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "host/Settings.h"
#include "host/web/Network.h"
#include "host/web/WebRequest.h"
#include "online/http/Http.h"
#include "server/scripts/Accounts.h"
#include "server/scripts/Rankings.h"

namespace sorel::game {
namespace {

using server::Accounts;
using server::Reply;
using server::TestServer;

// Takes the game's own way of gaining medals, so that a later SaveGame has something to report:
// the 7 of the last test come back as gained 7.
void EarnMedals(RunningGame& game, int medals) {
    game.GetPlayer().AddResearchPoint(Player::RESEARCH_ADD_OTHER, Player::GOLD, medals, SubForm::START_UP);
}

TEST(ServerBoot, WithoutAGameServerNothingIsSentAndNobodyIsAsked) {
    TestServer server;
    server.Use();
    // After Use() and before the game is built: the start must find the empty address, while
    // server stays up to record anything that is sent all the same.
    host::Settings::Set("game-server", "");
    DeviceDialogs dialogs;
    RunningGame game(PlayedIsland{});
    EarnMedals(game, 3);
    game.State().SaveGame(true);
    // Stays without a value if the callback never comes, which tells that case from a callback
    // with empty text.
    std::optional<std::string> reply;
    IApplication::DoProcOnSrv(server.Url("/any"), {"k"}, [&](const std::string& text) { reply = text; });
    game.StepIsland(20);
    EXPECT_EQ(reply, "");
    EXPECT_TRUE(VarnuService::GetInstance().IsStart());
    EXPECT_EQ(VarnuService::GetInstance().GetAsyncConnectNum(), 0);
    EXPECT_EQ(server.Scripts(), "");
    EXPECT_TRUE(dialogs.shown.empty());
}

TEST(ServerBoot, GetsAnIdAtTheFirstStartAndSendsItAtTheSecond) {
    RunOneStart([] {
        TestServer server;
        ServedGame game(server);
        const server::Request login = server.Requests().at(0);
        EXPECT_EQ(login.ToString(), "/android/gm36/cgi/login.php c=US pid=36 pkg=game.sorel.en r=0 ver=237");
        EXPECT_EQ(server.Requests().at(1)["values"], "first_boot+1,boot+1");
        EXPECT_EQ(server.Requests("counter.php").size(), 1);
        EXPECT_EQ(server.Requests("appli.php").at(0)["userid"], "100001");
        EXPECT_EQ(server.Requests("gate.php").at(0)["param"], "en_first_boot_237");
        EXPECT_NEAR(ClockTime::GetTime(), server.State<Accounts>().time, 60'000);
        game.State().SetHighScore(250);
        game.State().SaveSystem();
    });
    RunOneStart([] {
        TestServer server;
        // This server would give out 7 next, so the 100001 in the login below can only be the id
        // kept by the first start.
        server.State<Accounts>().nextUserId = 7;
        ServedGame game(server);
        EXPECT_EQ(server.Requests("login.php").at(0)["userid"], "100001");
        EXPECT_EQ(VarnuService::GetInstance().GetFriendId(), "200001");
        EXPECT_EQ(server.Requests("counter.php").at(0)["values"], "boot+1");
        EXPECT_EQ(server.Requests("gate.php").at(0)["param"], "en_boot_237");
        const server::Rankings::Scores scores = {300, 250, 200};
        EXPECT_EQ(server.State<server::Rankings>().total, scores);
        EXPECT_EQ(server.State<server::Rankings>().weekly, scores);
    });
}

TEST(ServerBoot, ShowsTheTextOfARefusedLoginAndEnds) {
    ExpectSwallowed("http error");
    TestServer server;
    server.Answer("login.php", Reply::Error(2, "The island rests.|Back at noon."));
    DeviceDialogs dialogs;
    // Stops at boot because a refused login leads to no title, and the constructor would wait for
    // one.
    ServedGame game(server, RunningGame::AT_BOOT);
    game.StepUntil([&] { return game.TopScreen() != nullptr; });
    game.Step(10);
    game.SavePicture("server-refuses");
    EXPECT_EQ(Http::GetErrorCode(), 2);
    EXPECT_NE(game.TopScreen()->text_.find("Back at noon."), std::string::npos);
    EXPECT_TRUE(dialogs.shown.empty());
    game.Press(Keys::Select);
    game.StepUntil([&] { return game.HasEnded(); });
}

TEST(ServerBoot, AsksWhetherToTryAgainWithoutANetworkAndWithoutAServer) {
    TestServer server;
    DeviceDialogs dialogs;
    dialogs.answers = {host::Dialogs::YES, host::Dialogs::YES};
    // The failures follow the dialogs shown: none yet means no network, one means a network but
    // status 503, two means a login that works. The two YES answers lead from each stage to the
    // next, and the third line of the reply, 8, becomes the user id.
    host::Network::answer = [&] { return !dialogs.shown.empty(); };
    server.Answer("login.php", [&](const server::Request&, TestServer&) {
        return dialogs.shown.size() < 2 ? Reply::Status(503) : Reply::Ok("237\n5\n8\n9\n0");
    });
    ServedGame game(server);
    ASSERT_EQ(dialogs.shown.size(), 2);
    EXPECT_TRUE(dialogs.shown[0].starts_with("Connection: Network was not detected."));
    EXPECT_TRUE(dialogs.shown[1].starts_with("Connection: Failure to network connection."));
    EXPECT_EQ(VarnuService::GetInstance().GetUserId(), "8");
}

TEST(ServerBoot, EndsWhenThePlayerGivesUpOnTheNetwork) {
    TestServer server;
    DeviceDialogs dialogs;
    // The network never comes back and no answer is queued, so one dialog is shown and the game
    // ends.
    host::Network::answer = [] { return false; };
    ServedGame game(server, RunningGame::AT_BOOT);
    game.StepUntil([&] { return game.HasEnded(); });
    EXPECT_EQ(dialogs.shown.size(), 1);
}

TEST(ServerBoot, ACoinLogWaitsInTheRecordUntilTheServerIsBack) {
    // Held outside both starts so that the second server listens where the first one did.
    const server::Port port;
    RunOneStart([&] {
        TestServer server(port);
        DeviceDialogs dialogs;
        ServedGame game(server);
        game.Play({});
        // Lets the queue run empty first, so that the 1 counted after the server has stopped is
        // the coin log alone.
        game.StepUntil([] { return VarnuService::GetInstance().GetAsyncConnectNum() == 0; });
        server.Stop();
        EarnMedals(game, 7);
        game.State().SaveGame(true);
        game.StepIsland(20);
        EXPECT_EQ(VarnuService::GetInstance().GetAsyncConnectNum(), 1);
        EXPECT_TRUE(dialogs.shown.empty());
    });
    RunOneStart([&] {
        TestServer server(port);
        ServedGame game(server);
        game.Continue(0, true);
        game.State().SaveGame(true);
        game.StepIsland(20);
        const std::vector<Accounts::CoinRow>& rows = server.State<Accounts>().coinLog;
        // One row with 7: the log queued in the first start was sent now, and this start's own
        // save added no second row.
        ASSERT_EQ(rows.size(), 1);
        EXPECT_EQ(rows[0].gained, 7);
        EXPECT_EQ(VarnuService::GetInstance().GetAsyncConnectNum(), 0);
    });
}

}  // namespace
}  // namespace sorel::game

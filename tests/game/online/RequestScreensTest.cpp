/*
 * Checks the screens that wait for a server: the ranking, the general request form and the
 * connecting form, along with the script calls beneath them. Most tests start a game with a test
 * server, set the answer of a script, push a form and step until it closes. A virtual latency
 * keeps requests open long enough to see the waiting state. Calls that wait for an answer go
 * through OnWorker.
 */
#include <gtest/gtest.h>

#include "base/java/JThread.h"
#include "game/MyConfig.h"
#include "game/online/ConnectForm.h"
#include "game/online/HttpForm.h"
#include "game/online/ServedGame.h"
#include "game/online/VarnuText.h"
#include "game/subscreens/SubForm.h"
#include "host/web/WebRequest.h"
#include "online/client/VarnuBase.h"
#include "server/scripts/Rankings.h"

namespace sorel::game {
namespace {

using server::Reply;
using server::TestServer;

// The extra steps let whatever follows the form, such as a message, come up.
void StepUntilClosed(RunningGame& game, const Ref<FormBase>& form) {
    game.StepUntil([&] { return game.Top() != form; });
    game.Step(3);
}

TEST(NetRanking, ListsTheServersScoresAndMarksOurs) {
    TestServer server;
    // Eleven scores, all multiples of 98,765. Our own is set to nine times that, 888,885, so it
    // equals one of them.
    for (int i = 1; i <= 11; i++) server.State<server::Rankings>().total.insert(i * 98'765);
    ServedGame game(server);
    game.Play({});
    game.State().SetHighScore(9 * 98'765);
    // A full second of delay, so that the picture and the key press below still fall into the
    // wait.
    host::WebRequest::virtualLatencyMillis = 1000;
    const Ref<SubForm> screen = SubForm::CreateNetRanking(true);
    game.Top()->Push(screen);
    game.Step(12);
    game.SavePicture("ranking-waits");
    game.Press(Keys::Soft2);
    // Soft2 doesn't break the wait off: the request's thread is still there.
    ASSERT_TRUE(screen->th_);
    game.Step(15);
    game.SavePicture("ranking");
    ASSERT_EQ(screen->ranks_->Length(), 13);
    // Up from the first row wraps to the last, index 12 of 13 entries, and the list has to scroll
    // to 3 to show it.
    game.Press(Keys::Up);
    EXPECT_EQ(screen->select_, 12);
    EXPECT_EQ(screen->scrollValue_, 3);
    game.Press(Keys::Soft2);
    EXPECT_TRUE(game.IsOnIsland());
}

TEST(NetRanking, TellsNoDataFromAFailure) {
    // An empty or refusing answer counts as no data, and so does a lone "x" in the ranking that is
    // not the total. Several lines that don't make up a valid total ranking are a failure, like a
    // status of 500.
    const struct {
        bool total;
        Reply reply;
        const char* message;
    } cases[] = {
        {false, Reply::Raw("x"), "データがありません"},     {true, Reply::Raw(""), "データがありません"},
        {true, Reply::Raw("NG"), "データがありません"},     {true, Reply::Raw("x\n5\n3"), "通信に失敗しました"},
        {true, Reply::Raw("5\n3\n"), "通信に失敗しました"}, {false, Reply::Status(500), "通信に失敗しました"}};
    TestServer server;
    ServedGame game(server);
    game.Play({});
    for (const auto& c : cases) {
        server.AnswerOnce("gate.php", c.reply);
        const Ref<SubForm> screen = SubForm::CreateNetRanking(c.total);
        game.Top()->Push(screen);
        StepUntilClosed(game, screen);
        // Both sides are translated, so the comparison holds whichever language the window's text
        // is kept in.
        EXPECT_EQ(Language::LT(game.TopScreen()->text_), Language::LT(c.message)) << c.reply.body;
        game.PassWindows();
    }
    // The answers above were good for one request each, so the server's own script replies again.
    game.OnWorker([] { EXPECT_EQ(MyConfig::GetRanking(false), (Array<int64_t>{300, 200})); });
}

TEST(GameScripts, CountAViewWithoutHoldingTheUiThreadAndTakeOneGateRequestAtATime) {
    TestServer server;
    ServedGame game(server);
    server.ForgetRequests();
    host::WebRequest::virtualLatencyMillis = 500;
    // This count must not reach the server at all: the shop's request is the only one in the list
    // below.
    MyConfig::ConnectAccessCounter("unseen", MyConfig::COUNT_STATE_ANALYTICS);
    MyConfig::ConnectShopAccessCounter("a&mode=2 b");
    game.Step(2);
    // The shop's count is still waiting for its delayed answer, so a second gate request is turned
    // down instead of queued.
    game.OnWorker([] { EXPECT_FALSE(MyConfig::GetRanking(true)); });
    game.Step(20);
    ASSERT_EQ(server.Scripts(), "gate.php");
    // The & of the name has to arrive as part of the parameter. Unescaped, it would end param
    // after "en_a" and bring in a second mode.
    EXPECT_EQ(server.Requests()[0]["param"], "en_a&mode=2 b");
    EXPECT_EQ(server.Requests()[0]["mode"], "5");

    // The length is given because the text contains zero characters, at the first of which a plain
    // literal would end.
    server.AnswerOnce("total/rank.php", Reply::Raw({"N\0G\0", 4}));
    game.OnWorker([] {
        // A score of 0 is not sent, which is why only two requests are counted below. The first 5
        // meets the refusal set above, the second gets the usual OK.
        EXPECT_FALSE(MyConfig::SendTotalScore(0));
        EXPECT_FALSE(MyConfig::SendTotalScore(5));
        EXPECT_EQ(MyConfig::SendTotalScore(5), "OK");
    });
    EXPECT_EQ(server.Requests("rank.php").size(), 2);
}

TEST(HttpForm, HandsOverItsResultOrShowsTheServersText) {
    TestServer server;
    ServedGame game(server);
    game.Play({});
    host::WebRequest::virtualLatencyMillis = 1000;
    std::optional<HttpForm::ResultData> result;
    const auto run = [&](const std::string& code, bool processError) {
        result.reset();
        // The first function does the request and fills the data, the second receives it once that
        // is over.
        const auto form = MakeRef<HttpForm>(
            [=](HttpForm&, HttpForm::ResultData& data) {
                data.Add("gift", VarnuBase::GetInstance().ConnectGift(code));
            },
            [&](HttpForm&, HttpForm::ResultData& data) { result = data; });
        // Decides who deals with a failure. When true, the form shows the server's text itself and
        // the second function isn't called, so result stays empty. When false, the second function
        // gets the data with Succeed unset and the text in Error.
        form->ProcessError = processError;
        game.Top()->Push(form);
        game.Step(10);
        game.SavePicture("http-form");
        StepUntilClosed(game, form);
    };
    run("TEST01", true);
    EXPECT_TRUE(result.value().Succeed);
    EXPECT_EQ(result->Get<Array<std::string>>("gift"), (Array<std::string>{"medal", "5"}));

    run("wrong", false);
    EXPECT_FALSE(result.value().Succeed);
    EXPECT_EQ(result->Error, "No such gift.");
    EXPECT_TRUE(game.IsOnIsland());

    run("wrong", true);
    EXPECT_FALSE(result);
    EXPECT_EQ(game.TopScreen()->text_, "No such gift.");
}

TEST(ConnectForm, IsDrawnByAWaitingFormAndClosesWhenTold) {
    // A form of another kind that merely borrows the drawing, without a ConnectForm being open.
    struct Waiting : MyFormBase {
        Waiting() : MyFormBase(FORMID_DEBUG) {}
        void Draw(Graphics& g) override { ConnectForm::DrawConnect(g); }
    };
    RunningGame game(PlayedIsland{});
    game.Top()->Push(MakeRef<Waiting>());
    game.Step(10);
    game.SavePicture("connect-form");
    game.Top()->Pop();
    game.Step(2);

    game.Top()->Push(MakeRef<ConnectForm>());
    game.Step(3);
    EXPECT_EQ(game.Top()->GetId(), ConnectForm::FORMID_CONNECT);
    // The form has no key to close it here; it looks at this static flag and goes away within two
    // steps.
    ConnectForm::close_ = true;
    game.Step(2);
    EXPECT_TRUE(game.IsOnIsland());
    EXPECT_EQ(VarnuText::LT("しばらくお待ちください"), "Please wait...");
    // A text without a translation comes back as it is, line break included, with <0> replaced by
    // the first argument.
    EXPECT_EQ(VarnuText::LT("a\n<0>", 5), "a\n5");
}

}  // namespace
}  // namespace sorel::game

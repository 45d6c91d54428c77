/*
 * Taps the ranking button and checks which scores are sent and which page opens, then goes through
 * the messages of the match form. The fixture keeps one game, one server and one button form for
 * all taps of a test. Its Tap clears the pages and requests first, so a result belongs to that tap
 * alone.
 */
#include <gtest/gtest.h>

#include "base/java/URLDecoder.h"
#include "game/online/Advertising.h"
#include "game/online/ServedGame.h"
#include "game/online/account/RankingForm.h"
#include "game/online/friends/MatchForm.h"
#include "game/subscreens/SubForm.h"
#include "host/Preferences.h"

namespace sorel::game {
namespace {

using server::Reply;

struct ButtonPage : MyFormBase {
    ButtonPage() : MyFormBase(FORMID_DEBUG) {}
    // The button's corner is at 120, 120, and Tap aims two pixels inside it.
    void Draw(Graphics& g) override { RankingForm::DrawButton(g, 120, 120, 3, value, proc); }
    bool OnTouchEvent(TouchEvent& event) override { return RankingForm::OnButtonTouch(event); }

    std::string value;
    int proc = 0;
};

struct RankingPages : testing::Test {
    RankingPages() {
        game.Play({});
        pages = WatchBrowser(game);
        game.Top()->Push(button);
        game.Step(12);
    }

    // Gives the page that opens, from its script on.
    std::string Tap(int proc, const std::string& value, const char* user) {
        host::Preferences::GetInstance().SetString("USR_OBJ_ID", user);
        button->proc = proc;
        button->value = value;
        pages->clear();
        server.ForgetRequests();
        // Draw has to hand the new value and type to the button before it is tapped.
        game.Step(2);
        game.Tap(122, 122);
        game.Step(15);
        // Cuts off the server's address up to "/web/" and decodes the rest, which leaves for
        // example "ranking.php?keyword1=1:36&keyword2=&keyword3=3". An empty text means that no
        // page opened.
        return pages->empty() ? "" : URLDecoder::Decode(pages->at(0).substr(server.Url("/web/").size()));
    }

    server::TestServer server;
    ServedGame game{server};
    Ref<ButtonPage> button = MakeRef<ButtonPage>();
    Ref<std::vector<std::string>> pages;
};

TEST_F(RankingPages, TheButtonRegistersAndOpensWhatItsTypeSays) {
    // Sending and opening are separate: type 20 sends without a page, 10 opens a page without
    // sending, and 21 and 22 do both. Without a user, type 20 sends nothing, and neither does type
    // 21 with a value of 0. The value "12,345" is sent as 12345 but keeps its comma behind the #
    // of the page.
    const struct {
        int proc;
        const char *value, *user, *page;
        bool registers;
    } cases[] = {
        {10, "7", "", "ranking.php?keyword1=1:36&keyword2=&keyword3=3", false},
        {20, "7", "", "", false},
        {20, "12,345", "abc", "", true},
        {21, "0", "abc", "", false},
        {21, "12,345", "abc", "retSetRanking.php?keyword=4:3=12345#12,345", true},
        {22, "12,345", "abc", "ranking.php?keyword1=1:36&keyword2=3:abc&keyword3=3", true},
        {23, "7", "abc", "", false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Tap(c.proc, c.value, c.user), c.page) << c.proc;
        const auto posts = server.Requests("accessRankData.php");
        // Ends the test on a wrong count, since posts[0] is read below.
        ASSERT_EQ(posts.size(), c.registers ? 1U : 0U) << c.proc;
        if (!c.registers) continue;
        EXPECT_EQ(
            server::ReadFields(*posts[0].body),
            (server::Fields{{"keyword1", "2:36"}, {"keyword2", "3:abc"}, {"keyword3", "3"}, {"keyword4", "12345"}}));
    }
}

TEST_F(RankingPages, AFailedStepShowsItsCodeAndNoEarlierResult) {
    // A score that goes through leaves a result behind, which the failures below must not show
    // again.
    Tap(RankingForm::PROC_TYPE_SET, "5", "abc");
    // Each step has its own code: E201 when the key can't be fetched, E221 when the score can't be
    // sent.
    for (const auto& [script, code] : {std::pair{"getEncKeyOpenSSL.php", "(E201)"}, {"accessRankData.php", "(E221)"}}) {
        server.AnswerOnce(script, Reply::Status(500));
        EXPECT_EQ(Tap(RankingForm::PROC_TYPE_SET_VIEW, "7", "abc"), "");
        EXPECT_TRUE(RankingForm::msg_.ends_with(code)) << RankingForm::msg_;
        // The message would otherwise lie over the button and take the next tap.
        game.TopScreen()->Pop();
        game.Step(12);
    }
}

TEST(MatchForm, EveryJobEndsWithAMessageAndOnlyTheRankingCloses) {
    RunningGame game(PlayedIsland{});
    const auto form = MakeRef<MatchForm>();
    // Waits for a message with some text, confirms it and makes sure that the form is on top
    // again.
    const auto confirmMessage = [&] {
        game.StepUntil([&] { return game.TopScreen() != nullptr; }, 20);
        game.Step(20);
        EXPECT_FALSE(game.TopScreen()->text_.empty());
        game.Press(Keys::Select);
        game.Step(3);
        EXPECT_EQ(game.Top(), form);
    };
    game.Top()->Push(form);
    // The first message comes without a key, from the job that starts as the form opens.
    confirmMessage();
    game.Press(Keys::Select);
    game.Step(3);
    EXPECT_EQ(game.Top(), form);
    // Up wraps from the first row to the one with index USER_MAX.
    game.Press(Keys::Up);
    EXPECT_EQ(form->select_, MatchForm::USER_MAX);
    form->command_ = MatchForm::COMMAND_RANKING;
    game.Press(Keys::Select);
    confirmMessage();
    game.Press(Keys::Soft2);
    EXPECT_TRUE(game.IsOnIsland());
}

}  // namespace
}  // namespace sorel::game

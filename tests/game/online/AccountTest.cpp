/*
 * Plays the deletion of an account and its linking through the browser, against a test server that
 * runs inside the test. The answers and links that a test needs are set on the server first; then
 * the game is tapped and stepped until a form, a request or a page address appears. Work that
 * waits for the network runs on another thread while the game goes on stepping.
 */
#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "Swallowed.h"
#include "app/form/AppEvent.h"
#include "base/java/JThread.h"
#include "base/java/URLEncoder.h"
#include "game/online/ServedGame.h"
#include "game/online/VarnuService.h"
#include "game/online/account/LoginForm.h"
#include "game/online/migration/VarnuAccountConnect.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"
#include "host/input/Input.h"
#include "online/account/VarnuAccount.h"
#include "platform/forms/AccountDeleteForm.h"
#include "platform/forms/DialogForm.h"
#include "server/scripts/Transfers.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

using server::Links;
using server::Reply;
using server::TestServer;

// A player who deletes the account, with the finger.
struct Deleting {
    // Goes from the title to the deletion form. The button is found from the right edge, so it
    // doesn't depend on the width of the view, and the cast needs the form to be on top after the
    // tap.
    explicit Deleting(RunningGame& running) : game(running) {
        game.Press(Keys::Select);
        game.Step(5);
        game.SavePicture("title-buttons");
        game.Tap(GameView::GetInstance().GetGameWidth() - 74, 15);
        form = game.Top().Cast<AccountDeleteForm>();
    }
    // Takes coordinates within the form, whose corner lies 106 left of and 100 above the centre of
    // the view.
    void Tap(int x, int y) {
        GameView& view = GameView::GetInstance();
        game.Tap(view.GetGameWidth() / 2 - 106 + x, view.GetGameHeight() / 2 - 100 + y);
    }
    void Yes() { Tap(50, 185); }
    // Numbers the locks in two rows of two: corner 2 is at (16, 180) and corner 3 at (197, 180).
    void Lock(int corner) { Tap(16 + 181 * (corner % 2), 100 + 80 * (corner / 2)); }
    void Delete() { Tap(106, 135); }
    // The order of the pages: agree, open the four locks, press the button, then confirm.
    void GoAllTheWay() {
        Yes();
        for (int corner = 0; corner < 4; corner++) Lock(corner);
        Delete();
        Yes();
    }

    RunningGame& game;
    Ref<AccountDeleteForm> form;
};

TEST(AccountDeletion, ADeletedAccountStaysDeleted) {
    // The two starts share their storage but not the running program, so the second one sees what
    // really was deleted.
    RunOneStart([] {
        TestServer server;
        ServedGame game(server);
        SavePlayedIsland({});
        EXPECT_EQ(AccountDeleteForm::MakePassword(), "f17a9f4f6f673214");
        Deleting player(game);
        player.GoAllTheWay();
        game.StepUntil([&] { return player.form->GetPage() == AccountDeleteForm::PAGE_4_EXIT; });
        const server::Request request = server.Requests("user_operation.php").at(0);
        EXPECT_EQ(request["mode"], "2");
        EXPECT_EQ(request.body, server::BigEndian(100001));
        // Saving after the deletion mustn't write anything back; the records would otherwise
        // return with the next start.
        VarnuService::GetInstance().SaveAll();
        EXPECT_EQ(RecordStore(RS_SYSTEM).GetNumRecords(), 0);
        game.Step(2);
        game.Tap(5, 5);
        EXPECT_EQ(player.form->result_, AccountDeleteForm::RESLUT_DELETE);
        EXPECT_TRUE(game.HasEnded());
    });
    RunOneStart([] {
        TestServer server;
        ServedGame game(server);
        // Logging in without a user id shows that the new start no longer knows the old account.
        EXPECT_FALSE(server.Requests("login.php").at(0).Has("userid"));
        EXPECT_EQ(game.State().sysSave_->ints[SYSSAVEI_SAVE1_DATE], EMPTY_SLOT);
    });
}

TEST(AccountDeletion, NeedsAllFourLocksOpenAndCantBeDoneByKeys) {
    RunningGame game;
    Deleting player(game);
    player.Yes();
    // A tap turns a lock over, so the second tap on corner 2 closes it again and the button has no
    // effect until it is opened once more.
    for (const int corner : {0, 1, 2, 3, 2}) player.Lock(corner);
    player.Delete();
    EXPECT_EQ(player.form->GetPage(), AccountDeleteForm::PAGE_1_FOURCORNERS);
    player.Lock(2);
    player.Delete();
    EXPECT_EQ(player.form->GetPage(), AccountDeleteForm::PAGE_2_FINALANSWER);
    // Keys can't give the final answer. They lead back to the page of the locks, which are closed
    // again, for the button doesn't get past it.
    game.Press(Keys::Left);
    game.Press(Keys::Select);
    player.Delete();
    EXPECT_EQ(player.form->GetPage(), AccountDeleteForm::PAGE_1_FOURCORNERS) << "locked again";
    game.Press(Keys::Soft2);
    game.Press(Keys::Select);
    EXPECT_EQ(game.Top()->GetId(), FORMID_TITLE);
}

TEST(AccountDeletion, AServerErrorKeepsTheSaves) {
    TestServer server;
    ServedGame game(server);
    SavePlayedIsland({});
    // Announced before the taps, because the failure is caught inside the game and would not reach
    // the test as an exception.
    ExpectSwallowed("The account isn't deleted");
    server.Answer("user_operation.php", Reply::Error(98, "no"));
    Deleting(game).GoAllTheWay();
    // The first dialog is answered with a retry, which sends the second request; the other key
    // then gives up and returns to the title.
    for (const Keys answer : {Keys::Select, Keys::Soft2}) {
        game.StepUntil([&] { return game.Top().As<DialogForm>() != nullptr; });
        game.Step(2);
        game.Press(answer);
        game.Step(3);
    }
    EXPECT_EQ(server.Requests("user_operation.php").size(), 2);
    EXPECT_EQ(game.Top()->GetId(), FORMID_TITLE);
    // Continuing needs the saved island, so this would fail if the error had cost the saves.
    game.Continue();
}

// Shows the link button, and notes the pages that the browser is asked for.
struct LinkPage : MyFormBase {
    LinkPage() : MyFormBase(FORMID_DEBUG) {}
    void Draw(Graphics& g) override { LoginForm::DrawButton(g, 100, 100); }
    bool OnTouchEvent(TouchEvent& event) override { return LoginForm::OnButtonTouch(event); }
    bool ProcessEvent(const AppEvent& event) override {
        if (event.Type == AppEventType::Browser) page = event.Args.at(0);
        return false;
    }
    // The address asked for last, empty when none is waiting.
    std::string page;
};

struct AccountLink : testing::Test {
    AccountLink() {
        FormManager::GetInstance().Push(form);
        game.Step(3);
    }
    // Empties the address as it hands it out, so the next call waits for a new page instead of
    // returning the old one.
    std::string AwaitPage() {
        game.StepUntil([&] { return !form->page.empty(); });
        return std::exchange(form->page, "");
    }
    // With the test server the text is merely escaped for an address, which lets a test spell out
    // the query it expects.
    static std::string Encrypted(const std::string& text) { return URLEncoder::Encode(text); }

    // The server stands before the game because members are built in this order and the game is
    // given the server.
    TestServer server;
    ServedGame game{server};
    Ref<LinkPage> form = MakeRef<LinkPage>();
};

TEST_F(AccountLink, TheButtonOpensTheLoginThenTheOwnPageAndUnlinksWhenHeld) {
    game.Tap(100, 100);
    const std::string login = AwaitPage();
    const std::string key = LoginForm::GetKey();
    EXPECT_TRUE(key.size() == 12 && key.find_first_not_of("0123456789abcdef") == std::string::npos) << key;
    const std::string query =
        "keyword1=" + Encrypted("0:36") + "&keyword2=" + key + "&keyword3=" + Encrypted("4:200001");
    EXPECT_EQ(login, server.Url("/ncmb/html/login.html?") + query);

    // Plays the part of the login page: the server now knows a user for this key, and the next tap
    // finds the link and opens the player's own page.
    server.State<Links>().userOfKey[key] = "abc";
    game.Tap(100, 100);
    EXPECT_EQ(AwaitPage(), server.Url("/web/mypage.php?keyword=") + Encrypted("3:abc") + "&" + query);
    game.OnWorker([] {
        const VarnuAccountConnect& account = VarnuAccountConnect::GetInstance();
        EXPECT_EQ(account.GetVarnuAccountMigData(), std::nullopt);
        EXPECT_TRUE(account.SendVarnuAccountMigData("MOVE1"));
        EXPECT_EQ(account.GetVarnuAccountMigData(), (Array<std::string>{"MOVE1", "36", "100001"}));
    });

    const GameView& view = GameView::GetInstance();
    // Puts a finger down and leaves it there. The touch is in window coordinates, so the game's
    // point (1, 1) is the corner of the view plus one scaled pixel. After 95 steps the link still
    // stands; holding on a little longer removes it and opens the login.
    host::Input::GetInstance().TouchDown(0, view.GetX() + view.GetScaleRatio(), view.GetY() + view.GetScaleRatio());
    game.Step(95);
    EXPECT_TRUE(LoginForm::IsLogined());
    EXPECT_EQ(AwaitPage(), login);
    EXPECT_FALSE(LoginForm::IsLogined());
}

TEST_F(AccountLink, AFailedStepShowsItsCodeAndOpensNoPage) {
    server.Answer("getEncKeyOpenSSL.php", Reply::Status(500));
    // The first request is answered once with a text and the following ones fail, which gives
    // E121. When the login is opened again below, its very first request fails, hence the other
    // code.
    server.AnswerOnce("getEncKeyOpenSSL.php", Reply::Raw("first"));
    LoginForm::OpenLoginPage();
    game.StepUntil([&] { return game.TopScreen() != nullptr; });
    EXPECT_EQ(LoginForm::msg_, "A server error occurred.\n(E121)");
    try {
        game.OnWorker(VarnuAccount::OpenLoginPage);
        FAIL();
    } catch (const Exception& error) {
        EXPECT_TRUE(error.Message().ends_with("\n(E101)"));
    }
    EXPECT_EQ(form->page, "");
    EXPECT_THROW(VarnuAccount::OpenLoginPage(), Exception) << "not on the UI thread";
}

TEST_F(AccountLink, TheWebLoginEndsWhenThePlayerIsBackFromTheBrowser) {
    // Shared with the thread, which holds its own reference. It stays without a value as long as
    // the login is waiting.
    const auto linked = MakeRef<std::optional<bool>>();
    JThread([linked] { *linked = VarnuAccount::OpenLoginPage(); }).Start();
    const std::string page = AwaitPage();
    EXPECT_TRUE(page.ends_with("&keyword2=" + VarnuAccount::Key())) << page;
    server.State<Links>().userOfKey[VarnuAccount::Key()] = "abc";
    // The link exists on the server already, but the login mustn't end before the player comes
    // back.
    game.Step(20);
    EXPECT_EQ(*linked, std::nullopt);
    host::Application& application = *IApplication::GetCurrentApp();
    // A pause followed by a resume is how leaving for the browser and returning looks to the
    // program.
    for (const bool paused : {true, false}) application.HostPause(paused);
    game.StepUntil([&] { return linked->has_value(); });
    EXPECT_EQ(*linked, true);
    EXPECT_EQ(VarnuAccount::UserObjectId(), "abc");
}

}  // namespace
}  // namespace sorel::game

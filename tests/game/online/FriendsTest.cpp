/*
 * Tests the friends screens and the play time counted behind them, against the test server's
 * players. MyFriend holds the data, GetCurrentForm picks the form that suits its state, and the
 * forms talk to the server from threads. Tests either press their way through the forms, with
 * Await between the steps, or skip them and call Refresh and UpdatePlayTime on the data. Expected
 * results are looked up on both sides: in the game's data and in the server's players.
 */
#include <gtest/gtest.h>

#include "game/RealTime.h"
#include "game/online/ServedGame.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"
#include "host/dialogs/TextEntry.h"
#include "host/java/JavaTable.h"
#include "server/scripts/Players.h"

namespace sorel::game {
namespace {

using server::Players;
using server::Reply;

struct Friends : testing::Test {
    Friends() { game.Play({}); }

    Ref<FriendForm> Form() { return game.Top().As<FriendForm>(); }
    void Await(int type) {
        // A form whose thread is still running isn't ready for keys, so the type alone isn't
        // enough. Form() is asked anew at each turn, since the top form changes and may be none of
        // the friends forms.
        game.StepUntil([&] { return Form() && Form()->type_ == type && Form()->IsAlive() && !Form()->th_; }, 300);
        game.Step(2);
    }
    void Press(std::initializer_list<Keys> keys) {
        for (const Keys key : keys) game.Press(key);
    }
    void Type(const std::string& text) {
        // The answer has to be ready before Select opens the text entry.
        host::TextEntry::Answer(text);
        game.Press(Keys::Select);
        game.Step(5);
    }
    void OpenList() {
        // With a name and this flag in place, GetCurrentForm goes straight to the list, past the
        // nickname and the explanation. The "\b" at the end belongs to a stored name.
        data.SetFriendName("Me\b");
        Minutes(FriendData::FRISAVEI_FLAG) = FriendData::FRISAVE_FLAG_ABOUT_FRIEND;
        game.Top()->Push(data.GetCurrentForm());
        Await(FriendForm::TYPE_FRIEND_LIST);
    }
    void Refresh() {
        // The tests read the data right after this, so the worker has to be done by the time it
        // returns.
        game.OnWorker([&] { data.RefreshFriendList(); });
    }
    // Gives any slot of the saved numbers, the flags included. It is a reference, so tests also
    // write through it.
    SecureInt& Minutes(int slot) { return data.friSave_.ints[slot]; }
    Players::Player& Other(const char* id) { return server.State<Players>().byId.at(id); }

    // The order of these members matters: the game is built from the server.
    server::TestServer server;
    ServedGame game{server};
    FriendData& data = MyFriend::GetInstance();
};

TEST_F(Friends, ANicknameLeadsToTheListAndCanBeChanged) {
    // Nobody is registered yet, so the application throws. The requests made so far are then
    // dropped to keep the list of scripts below exact.
    EXPECT_THROW(game.OnWorker([&] { data.CgiApplyFriend("300001"); }), Exception);
    server.ForgetRequests();
    Minutes(FriendData::FRISAVEI_MINUTE_MY) = 61;
    game.Top()->Push(data.GetCurrentForm());
    Await(FriendForm::TYPE_INPUT_NAME);
    // Confirming without a name brings up a message and leads back to the same form.
    Press({Keys::Down, Keys::Select});
    ASSERT_TRUE(game.TopScreen());
    game.Step(20);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_INPUT_NAME);
    game.Press(Keys::Up);
    Type("Isa");
    Press({Keys::Down, Keys::Select});
    Await(FriendForm::TYPE_ABOUT_FRIEND);
    game.Tap(120, 120);
    Await(FriendForm::TYPE_FRIEND_LIST);
    // Two confirms, two registrations, then one fetch of the list. The minutes set above went
    // along with the name.
    EXPECT_EQ(server.Scripts(), "regist_friend.php regist_friend.php friend_get.php");
    EXPECT_EQ(server.State<Players>().ownMinutes, "61");
    EXPECT_EQ(Form()->GetRow(1)->name_.Get(), "Pia, R&D\b");
    // An empty row gives null but doesn't end the list, as row 4 shows.
    EXPECT_FALSE(Form()->GetRow(2));
    EXPECT_EQ(Form()->GetRow(4)->name_.Get(), "Tamsin\b");

    server.ForgetRequests();
    // The first name is the one already in use, and it costs no request. Only "Bel" reaches the
    // server.
    for (const char* name : {"Isa", "Bel"}) {
        game.Press(Keys::Soft1);
        Await(FriendForm::TYPE_RENAME);
        Type(name);
        Press({Keys::Down, Keys::Select});
        Await(FriendForm::TYPE_FRIEND_LIST);
    }
    EXPECT_EQ(server.Scripts(), "regist_friend.php");
    EXPECT_EQ(server.State<Players>().ownName, "Bel");
    EXPECT_EQ(data.GetFriendName(), "Bel\b");
}

TEST_F(Friends, ApplicationsAreAnsweredInTurnAndAFriendIsRemoved) {
    OpenList();
    Press({Keys::Up, Keys::Up, Keys::Select});
    Await(FriendForm::TYPE_APPROVE);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_APPROVE2);
    game.Step(FriendForm::PLAY_BONUS_END_FRAME);
    game.Press(Keys::Select);
    // The next applicant's form follows by itself, without a return to the list.
    game.Step(3);
    Await(FriendForm::TYPE_APPROVE);
    EXPECT_EQ(Form()->friend_->name_.Get(), "Odo\b");
    Press({Keys::Right, Keys::Select});
    Await(FriendForm::TYPE_REFUSE);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_FRIEND_LIST);
    EXPECT_EQ(Other("300003").relation, Players::FRIEND);
    EXPECT_EQ(Other("300004").relation, Players::STRANGER);

    Press({Keys::Down, Keys::Down, Keys::Select});
    // Refusing an applicant took one Select. For a friend the same form leads to a second
    // question, and until that is answered the server still has the friend.
    Await(FriendForm::TYPE_REFUSE);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_REFUSE2);
    EXPECT_EQ(Other("300001").relation, Players::FRIEND);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_FRIEND_LIST);
    EXPECT_EQ(Other("300001").relation, Players::STRANGER);
    // Two at first, one approved, one removed.
    EXPECT_EQ(data.friendList_.Size(), 2);
}

TEST_F(Friends, ASearchFindsAPlayerOrSaysThatItDoesNot) {
    std::string mail;
    host::JavaTable::Set("plugin.Utility#launchMailer", [&](const host::JavaArguments& arguments) {
        mail = arguments[1].As<std::string>();
        return host::JavaValue();
    });
    OpenList();
    Press({Keys::Down, Keys::Down, Keys::Select});
    Await(FriendForm::TYPE_SEARCH);
    game.Step(10);
    // The form is 240 high and centred, so the first term is its upper edge. At a game height of
    // 320 that is 40, and the tap lands at 135.
    game.Tap(120, (Form()->view_->GetGameHeight() - 240) / 2 + 95);
    game.Step(2);
    EXPECT_EQ(mail,
              "Try Sorel for Android and search for the ID \"200001\" to find me.\n\nYou can download the app here:\n"
              "http://www.sorel.example/friend/?gm=36&dl=store");

    Type("999");
    Press({Keys::Down, Keys::Select});
    Await(FriendForm::TYPE_ERROR_MSG);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_SEARCH);
    // Set directly, with commas as a player might write them. The search has to drop them to find
    // 1234567.
    Form()->text_ = "1,234,567";
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_APPLY);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_APPLY_CONFIRM);
    EXPECT_EQ(Other("1234567").relation, Players::ASKED);
    game.Press(Keys::Soft2);
    Await(FriendForm::TYPE_SEARCH);
}

TEST_F(Friends, AFailureShowsTheServersWordsAndClosesOnlyTheList) {
    OpenList();
    // The player already has two friends, so this limit makes the application fail.
    data.FRIEND_MAX = 2;
    game.Top()->Push(data.GetCurrentForm(MakeRef<Friend>("1234567", "A&B", 0, 0, 0)));
    Await(FriendForm::TYPE_APPLY);
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_ERROR_MSG);
    EXPECT_NE(Form()->textLay_->GetText().find("A&B"), std::string::npos);
    EXPECT_EQ(Form()->text_, "You can have 2 friends");
    game.Press(Keys::Select);
    Await(FriendForm::TYPE_APPLY);
    Press({Keys::Soft2, Keys::Soft2});

    // The second record has a word where the minutes belong. The whole list is then given up, the
    // good first record included.
    server.AnswerOnce("friend_get.php", Reply::Ok("7|A|3|1|0,8|B|3|many|0"));
    game.Top()->Push(data.GetCurrentForm());
    game.StepUntil([&] { return game.TopScreen() != nullptr; });
    EXPECT_TRUE(data.friendList_.IsEmpty());
    game.PassWindows();
    EXPECT_TRUE(game.IsOnIsland());
}

TEST_F(Friends, PlayTimeIsCountedOnceAndOutlivesTheRecord) {
    data.SetFriendName("Me\b");
    const struct {
        const char* list;
        int total, newFriends;
        bool updated;
    } steps[] = {{"7|A%20B|3|300|0", 300, 1, true},
                 {"7|A|3|280|0", 300, 1, false},
                 {"7|A|3|320|0,8", 340, 1, true},
                 {"", 340, 1, false},
                 {"7|A|3|330|0,9|C|2|5|0", 350, 1, false}};
    for (const auto& step : steps) {
        server.AnswerOnce("friend_get.php", Reply::Ok(step.list));
        Refresh();
        EXPECT_EQ(Minutes(FriendData::FRISAVEI_MINUTE_TOTAL), step.total) << step.list;
        EXPECT_EQ(data.newFriendList_.Size(), step.newFriends) << step.list;
        EXPECT_EQ(data.IsFriendDataUpdated(), step.updated) << step.list;
        // An empty list leaves the friend in the history, with -1 as the state.
        EXPECT_EQ(data.friendHistory_[0].state_, *step.list ? 3 : -1);
    }
    const Bytes block = data.Write();
    data.friendHistory_.Clear();
    data.newFriendList_.Clear();
    data.Load(block);
    // The total of 350 returns as the previous minutes.
    EXPECT_EQ(Minutes(FriendData::FRISAVEI_MINUTE_PREVIOUS), 350);
    EXPECT_EQ(data.friendHistory_[0].minute_, 330);
    // The name is from the first list, with "%20" read as a blank; the later "A" hasn't replaced
    // it.
    EXPECT_EQ(data.newFriendList_[0]->name_.Get(), "A B\b");
}

TEST_F(Friends, BonusesAreOfferedInTurnAndPaidOnce) {
    data.SetFriendName("Me\b");
    Refresh();
    const int medals = game.State().GetTicketNum();
    // UpdatePlayTime brings up the offer. The bonus is played to its end frame before a key is
    // pressed, and Right moves to the refusal.
    const auto answer = [&](int offer, bool take) {
        data.UpdatePlayTime();
        Await(offer);
        game.Step(FriendForm::PLAY_BONUS_END_FRAME);
        if (!take) game.Press(Keys::Right);
        game.PassWindows();
    };
    answer(FriendForm::TYPE_NEW_FRIEND_BONUS1, false);
    answer(FriendForm::TYPE_PLAY_BONUS1, true);
    EXPECT_EQ(game.State().GetTicketNum(), medals + 20);
    // A refused bonus isn't lost: after loading it is offered again, and it pays 7 for each of the
    // two friends.
    data.LoadGame({});
    answer(FriendForm::TYPE_NEW_FRIEND_BONUS1, true);
    EXPECT_EQ(game.State().GetTicketNum(), medals + 20 + 2 * 7);

    // 39 minutes are too few for an offer. With another friend's 56 they make 95, which pay 2, and
    // the count goes back to 0 with no rest carried over.
    Other("300001").minutes += 39;
    Refresh();
    data.UpdatePlayTime();
    EXPECT_TRUE(game.IsOnIsland());
    Other("300002").minutes += 56;
    Refresh();
    answer(FriendForm::TYPE_PLAY_BONUS1, true);
    EXPECT_EQ(game.State().GetTicketNum(), medals + 20 + 2 * 7 + 2);
    EXPECT_EQ(Minutes(FriendData::FRISAVEI_MINUTE_DIFF), 0);
}

TEST_F(Friends, OwnPlayTimeCountsASecondACallAtMost) {
    // There are 61 calls, five seconds apart. The first has nothing to measure from, and the other
    // 60 count one second each, so the minute is full only after the last, though 300 seconds have
    // passed.
    for (int call = 0; call <= 60; call++) {
        EXPECT_EQ(Minutes(FriendData::FRISAVEI_MINUTE_MY), 0);
        data.UpdatePlayTime();
        JThread::Sleep(5000);
    }
    EXPECT_EQ(Minutes(FriendData::FRISAVEI_MINUTE_MY), 1);
}

struct FriendsThreads : Friends {
    // Set for the suite, and so before the fixture builds its game.
    static void SetUpTestSuite() { playInRealTime = true; }
    static void TearDownTestSuite() { playInRealTime = false; }
};

TEST_F(FriendsThreads, TheListIsDrawnWhileAWindowAboveItRefreshesIt) {
    OpenList();
    const Ref<FriendForm> list = Form();
    list->Push(MakeRef<FriendForm>(FriendForm::TYPE_REFUSE2, list->GetRow(0)));
    Await(FriendForm::TYPE_REFUSE2);
    game.Press(Keys::Select);
    // Draws at each turn of the wait, while the thread of the window above replaces the friends
    // that the list is drawing.
    game.StepUntil([&] {
        FormManager::GetInstance().DrawAllForms();
        return game.Top() == list;
    });
    EXPECT_EQ(data.friendList_.Size(), 1);
}

}  // namespace
}  // namespace sorel::game

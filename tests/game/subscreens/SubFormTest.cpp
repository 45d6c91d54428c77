/*
 * Drives the game's windows from outside: most tests start a RunningGame, push a SubForm with
 * Open, send keys, taps or typed text, and then read the form's fields or ask whether the island
 * is on top again. A test keeps its Ref to the form, so an answer such as result_ can be read
 * after the window has closed. The form manager, the view and the input are singletons, and some
 * fields of SubForm and KInput are static, so what one step leaves there is seen by the next. The
 * tests of Rows, FollowRow and Wrap need no game, as they call these directly.
 */
#include "game/subscreens/SubForm.h"

#include <gtest/gtest.h>

#include "app/canvas/KInput.h"
#include "codec/ByteArrayOutputStream.h"
#include "core/Guard.h"
#include "game/RunningGame.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEvent.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/News.h"
#include "game/state/data/Talk.h"
#include "host/input/Input.h"

namespace sorel::game {
namespace {

// Pushing alone isn't enough before input is sent: the frames let the form start up. A test passes
// more of them where it needs text typed out or a form run to its end.
Ref<SubForm> Open(RunningGame& game, const Ref<SubForm>& screen, int frames = 2) {
    FormManager::GetInstance().Push(screen);
    game.Step(frames);
    return screen;
}

// In the square that dialogs are laid out in.
void TapInSquare(RunningGame& game, int x, int y) {
    // The square is centred, so half of what the view has beyond DESIGN_SIZE is added on each
    // axis. In a view 40 wider than the square, x 120 becomes 140.
    GameView& view = GameView::GetInstance();
    game.Tap(x + (view.GetGameWidth() - GameView::DESIGN_SIZE) / 2,
             y + (view.GetGameHeight() - GameView::DESIGN_SIZE) / 2);
}

TEST(Rows, GivesItsListOnlyAsTheTypeThatItWasMadeWith) {
    Rows rows;
    EXPECT_EQ(rows.Size(), 0);
    // Before New there is no list at all, which is a different failure from asking for the wrong
    // type below.
    EXPECT_THROW(rows.As<int>(), NullReferenceException);
    rows.New<int>().Add(7);
    EXPECT_EQ(rows.As<int>()[0], 7);
    EXPECT_THROW(rows.As<bool>(), InvalidCastException);
}

TEST(SubForm, AListScrollsOnlyAsFarAsItsSelectionNeeds) {
    struct Case {
        int num, showMax, row, first, expected;
    };
    // With 4 of 10 rows shown, row 7 pulls the first row from 0 to 4, so that 7 is the last one
    // visible; row 5 is in view and moves nothing; row 2 becomes the first. A list shorter than
    // its window starts at 0. In the last case row 4 is visible from 3 on, but 5 rows with 4 shown
    // allow no first row beyond 1.
    for (const Case c : {Case{10, 4, 7, 0, 4}, {10, 4, 5, 4, 4}, {10, 4, 2, 4, 2}, {3, 6, 2, 2, 0}, {5, 4, 4, 3, 1}}) {
        EXPECT_EQ(SubForm::FollowRow(c.num, c.showMax, c.row, c.first), c.expected) << c.num << " " << c.row;
    }
}

TEST(SubForm, ArrowsGoRoundAListAndTheWheelStopsAtItsEnds) {
    EXPECT_EQ(SubForm::Wrap(5, 5), 0);
    EXPECT_EQ(SubForm::Wrap(-1, 5), 4);
    // A wheel value other than 0 makes Wrap stop at the ends instead of going round. The field is
    // static, so the guard sets it back for the tests that follow.
    KInput::wheel = -0.1F;
    const Guard restore([] { KInput::wheel = 0; });
    EXPECT_EQ(SubForm::Wrap(5, 5), 4);
    EXPECT_EQ(SubForm::Wrap(-1, 5), 0);
}

TEST(SubForm, ADialogAnswersWithItsButtonByKeyOrTapAndWithNothingAfterBack) {
    RunningGame game(PlayedIsland{});
    // RESULT_NO is the answer marked at the start, so a single Right leads to yes.
    const auto ask = [&] {
        return Open(game, SubForm::MakeDialog("?", SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO));
    };

    Ref<SubForm> dialog = ask();
    game.Press(Keys::Right);
    game.Press(Keys::Select);
    EXPECT_EQ(dialog->result_, SubForm::RESULT_YES);

    dialog = ask();
    game.Press(Keys::Soft2);
    EXPECT_EQ(dialog->result_, SubForm::RESULT_NONE);
    EXPECT_TRUE(game.IsOnIsland());

    dialog = ask();
    // This point lies on no button, so the dialog must stay open; the next one lies on yes.
    TapInSquare(game, 120, 110);
    EXPECT_EQ(game.Top(), dialog);
    TapInSquare(game, 78, 160);
    EXPECT_EQ(dialog->result_, SubForm::RESULT_YES);
}

TEST(SubForm, ATalkShowsAPageWholeBeforeItTurnsIt) {
    RunningGame game(PlayedIsland{});
    const std::string page = "A page that takes some time<br>to be typed, and more than that, <0>.";
    // The text is cut at tabs: the blank part between two of them and the empty one after the last
    // give no page, so two remain. <0> becomes the argument "friend" and <island> the island's
    // name.
    const Ref<SubForm> talk =
        Open(game, SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, page + "\t \t<island>\t", "friend"));
    EXPECT_EQ(
        talk->textAry_,
        (Array<std::string>{"A page that takes some time<br>to be typed, and more than that, friend.", "Eversummer"}));
    // The page is still being typed, so the first key only completes it and textIdx_ stays at 0.
    // The tap after it turns the page.
    game.Press(Keys::Select);
    EXPECT_EQ(talk->textIdx_, 0);
    EXPECT_TRUE(talk->textLay_->IsEnd());
    game.Tap(10, 100);
    EXPECT_EQ(talk->textIdx_, 1);
    // Gives the second page time to be typed, since a key would otherwise complete it and not
    // close the talk.
    game.Step(20);
    host::Input::GetInstance().KeyDown(host::HostKey::ESCAPE);
    game.Step(2);
    EXPECT_TRUE(game.IsOnIsland()) << "Back reads on.";
}

TEST(SubForm, AnEventWindowIgnoresTheKeyWhileItOpens) {
    RunningGame game(PlayedIsland{});
    const Ref<SubForm> window = Open(game, SubForm::MakeEvent(RESEVENT_SET_GOOD_NEWS, "Hooray", ""));
    // The press at this count must be swallowed; the same press a little later closes the window.
    game.StepUntil([&] { return window->draw_ == 16; });
    game.Press(Keys::Select);
    EXPECT_EQ(game.Top(), window);
    game.Press(Keys::Select);
    EXPECT_TRUE(game.IsOnIsland());
}

TEST(SubForm, TheNewspaperTurnsItsPagesAndClosesAfterTheLast) {
    RunningGame game(PlayedIsland{});
    // Taken by reference, so the saved news itself gets the 13 lines before the window is made
    // from it.
    std::string& text = game.State().newsList_[0].text_;
    text = "line";
    for (int line = 1; line < 13; line++) text += "<br>line";
    const Ref<SubForm> news = Open(game, SubForm::MakeNews(0, ""));
    EXPECT_EQ(news->pagesNum_, 3);
    // Left from the first page goes round to the last, index 2 of three, and there Select closes
    // the window.
    game.Press(Keys::Left);
    EXPECT_EQ(news->page_, 2);
    game.Press(Keys::Select);
    EXPECT_TRUE(game.IsOnIsland());
}

TEST(SubForm, AWaitLastsItsUpdatesAndATypeWithoutAScreenOne) {
    RunningGame game(PlayedIsland{});
    // Eight frames are more than the longest wait here, so each form has closed by itself and
    // update_ tells after how many updates. A wait of 0 still takes one.
    for (const auto& [form, updates] :
         {std::pair{SubForm::MakeWait(0), 1}, {SubForm::MakeWait(5), 5}, {MakeRef<SubForm>(SubForm::TYPE_ENDING), 1}}) {
        Open(game, form, 8);
        EXPECT_TRUE(game.IsOnIsland());
        EXPECT_EQ(form->update_, updates);
    }
}

TEST(SubForm, AScreenStaysVisibleUnderItsMenuButNotUnderADialog) {
    RunningGame game(PlayedIsland{});
    // The blinking mark serves as witness: if its frame differs after a draw of all forms, the
    // talk was drawn. IsEnd is asked as well because the mark stands still until the text is
    // complete.
    const auto isDrawn = [&](const SubForm& talk) {
        Seb& mark = *game.State().resCom_->seb[RESCOM_SEB_PUSH_BLINK];  // moves on with each draw of a typed talk
        const int before = mark.GetCurFrame();
        FormManager::GetInstance().DrawAllForms();
        game.Step();
        return talk.textLay_->IsEnd() && mark.GetCurFrame() != before;
    };
    const Ref<SubForm> talk = Open(game, SubForm::MakeTalkForm(Talk::TYPE_OPERATOR, "Hi", ""), 10);
    EXPECT_TRUE(isDrawn(*talk));
    Open(game, MakeRef<SubForm>(SubForm::TYPE_SAVE_MENU));
    EXPECT_TRUE(isDrawn(*talk));
    Open(game, SubForm::MakeDialog("?"));
    EXPECT_FALSE(isDrawn(*talk));
}

// Select opens the field, the host delivers the text, and the second Select accepts it.
void Type(RunningGame& game, const std::string& name) {
    game.Press(Keys::Select);
    host::Input::GetInstance().Type(name);
    game.Step(8);  // the field takes no answer at once
    game.Press(Keys::Select);
    game.Step(2);
}

TEST(MainMenu, StaysOnItsEntryWhenOneComesAboveIt) {
    RunningGame game(PlayedIsland{});
    const Ref<SubForm> menu = MakeRef<SubForm>(SubForm::TYPE_MAIN_MENU);
    Open(game, menu);
    // mainMenuSelect_ is a static row number, so it outlives the closed menu; looking it up in
    // menus_ tells which entry it means now.
    const auto chosen = [&] { return menu->menus_[SubForm::mainMenuSelect_]; };
    // The bound keeps a menu without this entry from looping for good; the assertion then reports
    // it.
    for (int rows = 0; rows < 5 && chosen() != SubForm::MAIN_MENU_ITEM; rows++) game.Press(Keys::Down);
    ASSERT_EQ(chosen(), SubForm::MAIN_MENU_ITEM);
    game.Press(Keys::Soft2);
    // The flag brings in an entry above the chosen one, so the same row number would now mean
    // another entry.
    game.GetPlayer().EventFlagOn(Player::FLAG_RESEARCH_OK);
    Open(game, menu);
    EXPECT_EQ(chosen(), SubForm::MAIN_MENU_ITEM);
}

TEST(NewGameScreen, BeginsTheGameWithTwoTypedNamesAndTheChosenCompanion) {
    RunningGame game;
    // Leads through the title to the screen for a new game, with frames in between for each screen
    // to get ready.
    for (int press = 0; press < 3; press++) {
        game.Step(10);
        game.Press(Keys::Select);
    }
    const Ref<SubForm> screen = game.TopScreen();
    ASSERT_EQ(screen->type_, SubForm::TYPE_NEWGAME);
    // Read before the screen closes. Right and then Down must lead to this companion.
    const int third = screen->ary1_.As<Ref<Enemy>>()[2]->id_;
    Type(game, "Marla");  // the mark goes on by itself
    game.Press(Keys::Right);
    game.Press(Keys::Down);
    Type(game, "Rex");
    game.Press(Keys::Select);
    game.Step(5);

    const std::string TYPED = "\b";  // keeps a name from being translated
    EXPECT_EQ(game.GetPlayer().islandName_, "Marla" + TYPED);
    EXPECT_EQ(game.GetPlayer().enemyBox_[0]->name_, "Rex" + TYPED);
    EXPECT_EQ(game.GetPlayer().enemyBox_[0]->id_, third);
}

TEST(NewGameScreen, OffersACarriedPartyOnlyWhenItsRecordIsSound) {
    struct Case {
        Array<int> record, carried;
    };
    RunningGame game;
    // A record is a count followed by that many ids. {2, 7, 5} is sound and fills the three places
    // with 7, 5 and 5. The others are refused: a count of 0, the id 9999, and a count of 3 with a
    // single id behind it.
    for (const Case& c : {Case{{2, 7, 5}, {7, 5, 5}}, {{0}, {}}, {{1, 9999}, {}}, {{3, 7}, {}}}) {
        ByteArrayOutputStream os;
        for (const int value : c.record) StreamUtil::WriteInt(os, value);
        game.State().sysSave_->bins[SYSSAVEB_MAIN_MEMBAR] = os.ToByteArray();
        const Ref<SubForm> screen = MakeRef<SubForm>(SubForm::TYPE_NEWGAME);
        // The test asks for the carried party, and the screen itself withdraws takeData_ when the
        // record can't be used.
        screen->takeData_ = true;
        Open(game, screen);
        EXPECT_EQ(screen->takeData_, !c.carried.empty());
        for (int i = 0; i < c.carried.Length(); i++) EXPECT_EQ(screen->ary1_.As<Ref<Enemy>>()[i]->id_, c.carried[i]);
        game.Press(Keys::Soft2);
    }
}

}  // namespace
}  // namespace sorel::game

/*
 * Checks what the game records and how it shows or writes it: the ending and its high score,
 * bonuses, the picture book, the agreement, and the byte and query forms of some data. Tests about
 * lasting values load the system data or the slot again before they compare, so a change that was
 * made only in memory fails. The screen tests push a sub-screen and work it by keys, while the
 * format tests compare exact bytes or text.
 */
#include <gtest/gtest.h>

#include "base/java/URLDecoder.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "game/screens/shell/PrintForm.h"
#include "game/state/ErrorPage.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Trophy.h"
#include "game/subscreens/shops/CoinLogRecord.h"
#include "game/subscreens/shops/Shopper.h"
#include "host/input/Input.h"
#include "text/font/GraphicsText.h"

namespace sorel::game {
namespace {

TEST(Ending, ComesAfterFiveYearsAndANewGameTakesOver) {
    // The clock starts shortly before the ending, so that only a little play is needed until the
    // game leaves the island by itself.
    RunningGame game(PlayedIsland{.year = 6, .month = 4, .hour = 6, .minute = 50, .money = 50'009});
    AppData& apdat = game.State();
    apdat.trophyList_[0].SetClearTime(2, 5);
    game.GetPlayer().destroyTeam_ = 3;
    Survival& tool = WearingTool();
    tool.Find();
    tool.LvUp();
    game.StepUntil([&] { return !game.IsOnIsland(); });
    // Ten money make one point and the rest is dropped, so 50'009 gives 5000; each of the 3
    // destroyed teams takes off 1000.
    int64_t expected = 5000 - 3000;
    // Summed only after the island was left, so that trophies cleared on the way count as well as
    // the one set above.
    for (const Trophy& trophy : apdat.trophyList_) expected += trophy.IsClear() ? trophy.clearPoint_ : 0;
    game.PassWindows();
    game.Step(50);
    game.PassWindows();
    EXPECT_TRUE(game.GetPlayer().CheckEventFlag(Player::FLAG_ENDING));

    // Reads the system data back, so the score and the name must really have been stored.
    apdat.LoadSystem();
    EXPECT_EQ(apdat.GetHighScore(), expected);
    EXPECT_EQ(apdat.sysSave_->strs[SYSSAVES_HIGHSCORE_NAME], game.GetPlayer().islandName_);
    apdat.NewGame(1, apdat.enemyList_[0].GetInitEnemy(1), "Second", true, false);
    // Level 1 is what LvUp reached above: the tool keeps it in the new game, while the flag of the
    // ending is gone.
    EXPECT_EQ(tool.lv_, 1);
    EXPECT_FALSE(game.GetPlayer().CheckEventFlag(Player::FLAG_ENDING));
}

TEST(Ending, AScoreIsNeverNegativeAndOnlyABetterOneIsKept) {
    RunningGame game(PlayedIsland{.money = 20'000});
    game.GetPlayer().destroyTeam_ = 300;
    const std::string holder = game.State().sysSave_->strs[SYSSAVES_HIGHSCORE_NAME];
    const Ref<SubForm> ending = MakeRef<SubForm>(SubForm::TYPE_CLEARPOINT);
    Shopper(game).Enter(ending);
    game.PassWindows();
    // The sum would be 2000 - 300'000, far below zero, and is held at 0.
    EXPECT_EQ(ending->totalPoint_, 0);
    EXPECT_EQ(game.State().sysSave_->strs[SYSSAVES_HIGHSCORE_NAME], holder);

    for (const auto& [total, rank] :
         {std::pair{0, 1}, {99'999, 1}, {100'000, 2}, {199'999, 3}, {249'999, 4}, {900'000, 5}}) {
        EXPECT_EQ(SubForm::GetClearPointRank(total), rank) << total;
    }
}

TEST(PlayBonus, WaitsUntilItIsTakenAndIsPaidOnce) {
    RunningGame game(PlayedIsland{.medals = 5});
    // Looks the value up through sysSave_ at every call instead of keeping a reference across the
    // screens.
    const auto waiting = [&]() -> int& { return game.State().sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD]; };
    game.Step(5);  // past the island's own offer
    waiting() = 7;
    // The first round moves to the refusal and the 7 medals keep waiting; the second accepts, and
    // the waiting amount falls to 0.
    for (const bool takes : {false, true}) {
        Shopper(game).Enter(MakeRef<SubForm>(SubForm::TYPE_PLAY_BONUS));
        game.Step(40);
        if (!takes) game.Press(Keys::Right);
        game.PassWindows();
        EXPECT_EQ(waiting(), takes ? 0 : 7);
    }
    // With false as its last argument the dialog only tells of the 50 medals; the total below
    // shows that they aren't paid.
    Shopper(game).Enter(SubForm::CreateGoldGetDialog(50, SubForm::GOLD_GET_MODE_INSTALL_BONUS, false));
    game.PassWindows();
    game.State().LoadGame(0, false);
    // 5 medals at the start and 7 from the bonus, read back from the slot.
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 12);
    EXPECT_EQ(game.GetPlayer().coinHistory_.front().source, SubForm::START_UP);
}

TEST(PictureBook, TurnsOnlyToKnownKindsAndComesBackToTheirPlace) {
    RunningGame game(PlayedIsland{});
    for (Enemy& kind : game.State().enemyList_) {
        kind.NewGame();
        kind.isCapture_ = ToFlag(kind.id_ == 1 || kind.id_ == 23);
    }
    const Ref<SubForm> book = MakeRef<SubForm>(SubForm::TYPE_PICTURE_BOOK);
    Shopper shopper(game);
    shopper.Enter(book);
    shopper.Press({Keys::Select, Keys::Down, Keys::Select, Keys::Left});
    for (int notch = 0; notch < 2; notch++) {
        host::Input::GetInstance().Wheel(-1);  // past the last known kind
        game.Step(3);
    }
    shopper.Press({Keys::Soft2});
    // Kind 23 is at place 23 - 12 = 11 of page 1, the last of 2 columns by 6 rows. The two turns
    // of the wheel found no later known kind, so the book comes back to this one.
    EXPECT_EQ(std::tuple(book->page_, book->selectX_, book->selectY_), std::tuple(1, 1, 5));
    // Right in the last column turns the page and goes on in column 0.
    game.Press(Keys::Right);
    EXPECT_EQ(std::tuple(book->page_, book->selectX_), std::tuple(2, 0));
}

TEST(Records, ListsWithoutRowsCloseAtOnce) {
    RunningGame game(PlayedIsland{});
    for (Trophy& trophy : game.State().trophyList_) trophy.find_ = NO;
    for (const int type : {SubForm::TYPE_TROPHY, SubForm::TYPE_LINEUP, SubForm::TYPE_SHOW_RESERVE_CASKET}) {
        // Pushed directly, because Enter waits for the screen to be on top, and one that closes at
        // once never would be.
        FormManager::GetInstance().Push(MakeRef<SubForm>(type));
        game.Step(2);
        EXPECT_TRUE(game.IsOnIsland()) << type;
    }
}

TEST(UserAgreement, IsKeptAndNeedsNoGame) {
    RunningGame game;
    ASSERT_EQ(game.State().sysSave_->ints[SYSSAVEI_USER_AGREEMENT], 1);
    Shopper(game).Enter(MakeRef<SubForm>(SubForm::TYPE_USER_AGREEMENT));
    game.Press(Keys::Select);
    // Loads the system data again, so the 0 below proves that the answer was stored and not just
    // set.
    game.State().LoadSystem();
    EXPECT_EQ(game.State().sysSave_->ints[SYSSAVEI_USER_AGREEMENT], 0);
}

TEST(CoinLogRecord, KeepsItsSerialForm) {
    CoinLogRecord record;
    record.Before = 5;
    record.After = 25;
    record.Time = 1'700'000'000'000;
    record.Params = Array<SecureInt>{7, -1};
    ByteArrayOutputStream out;
    record.Serialize(out);
    Bytes bytes = out.ToByteArray();
    // Big-endian: an integer that is still 0, then 5, 25 (0x19), the time in 8 bytes, the count 2,
    // and the parameters 7 and -1. Together that is 32 bytes.
    EXPECT_EQ(fmt::format("{:02X}", fmt::join(bytes, "")),
              "0000000000000005000000190000018BCFE568000000000200000007FFFFFFFF");

    // 20 bytes end right behind the time (3 * 4 + 8), as in a record without parameters; it must
    // still be readable.
    for (const int length : {32, 20}) {
        bytes.Resize(length);
        ByteArrayInputStream in(bytes);
        CoinLogRecord read;
        read.Deserialize(in);
        EXPECT_EQ(read.Time.Get(), record.Time.Get());
        EXPECT_EQ(read.Params ? (*read.Params)[1].Get() : 0, length == 32 ? -1 : 0);
    }
}

TEST(ErrorPage, AFileNameCannotChangeTheQuery) {
    const std::string url = ErrorPage::GetPostUrl("up.php?a=1", "x&index=9", "0", "1 2");
    // Four separators belong to the query. The fifth "&" in the decoded text below comes from the
    // file name and has to be escaped here.
    EXPECT_EQ(std::ranges::count(url, '&'), 4);
    EXPECT_EQ(URLDecoder::Decode(url), "up.php?a=1&file=x&index=9&index=0&date=(1 2)&newHost=1");
}

// Stands outside the test because the watcher captures nothing; a multiset keeps the repeats that
// are counted.
std::multiset<std::string> labels;

TEST(PrintForm, NamesItsCountersForFortyDraws) {
    RunningGame game(PlayedIsland{});
    FormManager::GetInstance().SetPrintForm(MakeRef<PrintForm>());
    varnu::ui::labelWatcher = [](const std::string& label) { labels.insert(label); };
    game.Step(60);
    // Taken off again, so that labels drawn later aren't collected.
    varnu::ui::labelWatcher = nullptr;
    EXPECT_EQ(labels.count("drw"), 40U);
}

}  // namespace
}  // namespace sorel::game

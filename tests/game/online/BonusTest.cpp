/*
 * Tests three sources of free medals: the offer wall, the companion application and the list of
 * other games. Offers plays the service behind the wall, and JavaTable answers for the companion
 * and for what is installed. Where a test has several RunOneStart blocks that follow each other, a
 * later start continues from what the earlier one saved, so their order matters. Medals are
 * compared with the number on the island that PlayedIsland provides.
 */
#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "Swallowed.h"
#include "base/runtime/ClockTime.h"
#include "codec/CRC64.h"
#include "codec/IntentUtil.h"
#include "game/online/Advertising.h"
#include "game/online/ServedGame.h"
#include "game/online/install/InstallForm.h"
#include "game/online/install/MyInstall.h"
#include "game/online/offerwall/MyOfferWall.h"
#include "game/online/offerwall/OfferWallForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Install.h"
#include "game/state/lib/IntentUtil.h"
#include "game/subscreens/SubForm.h"
#include "host/java/JavaList.h"
#include "host/java/JavaTable.h"
#include "online/VarnuClub.h"
#include "online/http/Utf8.h"

namespace sorel::game {
namespace {

using host::JavaTable;
using server::BigEndian;
using server::WithLength;
using Packing = varnu::util::IntentUtil;

const std::string UTILITY = "varnu.android.plugin.Utility#";
const int MEDALS = PlayedIsland().medals;
constexpr int64_t HOUR = 3'600'000;

int Medals(RunningGame& game) { return game.GetPlayer().GetGoldPoint(); }

// --- The offer wall ---

void PassSaveScreen(RunningGame& game) {
    game.Step(3);
    const Ref<SubForm> screen = game.TopScreen();
    // A failed ASSERT leaves only this helper; the test that called it goes on.
    ASSERT_EQ(screen->type_, SubForm::TYPE_SAVE);
    // The limit keeps a save screen that won't close from holding up the test forever.
    for (int presses = 0; presses < 50 && screen->CheckUsable(); presses++) game.Press(Keys::Select);
}

TEST(OfferWall, FiveMedalsArriveWhenThePlayerConfirmsAndAreSaved) {
    RunOneStart([] {
        const Ref<Offers> offers = Offers::Install();
        RunningGame game(PlayedIsland{});
        OfferWallForm::ShowOfferwall();
        // The second call adds no form: the count below stays at two.
        OfferWallForm::ShowOfferwall();
        EXPECT_EQ(FormManager::GetInstance().GetFormsNum(), 2);
        PassSaveScreen(game);
        offers->Answer();
        game.Step(10);
        game.SavePicture("offer-wall");
        EXPECT_TRUE(offers->showing);
        // The player has earned 5 while the wall was open. After Close the game asks for the
        // balance, and the spend that follows is queued during Answer and answered by it too. The
        // service is then at 0, while the medals wait for the player.
        offers->balance = 5;
        offers->Close();
        offers->Answer();
        game.Step(10);
        game.Press(Keys::Select);  // only skips the animation
        EXPECT_TRUE(game.Top().As<OfferWallForm>());
        EXPECT_EQ(Medals(game), MEDALS);
        EXPECT_EQ(offers->balance, 0);
    });
    // The 5 were credited but not confirmed when the first start ended, so they come from the
    // save. The 2 that arrive now don't join them: the tap pays 5, and 2 stay on the balance.
    RunOneStart([] {
        const Ref<Offers> offers = Offers::Install();
        RunningGame game;
        game.Continue();
        game.Step(60);
        offers->balance = 2;
        offers->Answer();
        game.Tap(100, 100);
        EXPECT_EQ(Medals(game), MEDALS + 5);
        EXPECT_EQ(MyOfferWall::GetInstance().GetBalance(), 2);
        game.StepIsland(5);
    });
    // Nothing is pressed in this start, and the total is already 5 + 2 = 7 above the island's.
    RunOneStart([] {
        Offers::Install();
        RunningGame game;
        game.Continue();
        game.Step(5);
        EXPECT_TRUE(game.IsOnIsland());
        EXPECT_EQ(Medals(game), MEDALS + 7);
        EXPECT_EQ(game.GetPlayer().EnumerateCoinLog().front().source, SubForm::OFFER_WALL);
    });
}

TEST(OfferWall, ABalanceIsCreditedOnceWhateverBecomesOfItsSpend) {
    // Sets what the service holds, asks for it the given number of times, lets the service answer,
    // and returns the total that the game has credited.
    const auto ask = [](Offers& offers, int balance, int times) {
        offers.balance = balance;
        for (; times > 0; times--) MyOfferWall::GetInstance().CallBalance();
        offers.Answer();
        return MyOfferWall::GetInstance().GetBalance();
    };
    RunOneStart([&] {
        const Ref<Offers> offers = Offers::Install();
        RunningGame game;
        // A spend goes behind the balance questions that are already waiting, so a second reply
        // can still say 5. It must count once.
        EXPECT_EQ(ask(*offers, 5, 2), 5);
        // The refused spend leaves these 5 with the service although the game has credited them,
        // for a total of 10. When the service then reports 6, only 6 - 5 = 1 is new, which makes
        // 11.
        offers->spendFails = true;
        EXPECT_EQ(ask(*offers, 5, 1), 10);
        EXPECT_EQ(ask(*offers, 6, 1), 11);
    });
    // The game still knows after a new start that the 6 are credited, so the total stays at 11.
    // This time the spend goes through and the service is at 0. The next 6 are therefore new: 11 +
    // 6 = 17.
    RunOneStart([&] {
        const Ref<Offers> offers = Offers::Install();
        RunningGame game;
        EXPECT_EQ(ask(*offers, 6, 1), 11);
        EXPECT_EQ(offers->balance, 0);
        EXPECT_EQ(ask(*offers, 6, 1), 17);
    });
}

TEST(OfferWall, TellsOfAFailureWithoutTheServiceAndWithoutOffers) {
    for (const bool service : {false, true}) {
        RunOneStart([&] {
            // Without Install the game doesn't know this object, and Answer finds an empty queue.
            // With it, the placement request succeeds but no content follows. Both end in the same
            // message.
            const Ref<Offers> offers = service ? Offers::Install() : MakeRef<Offers>();
            offers->hasContent = false;
            RunningGame game(PlayedIsland{});
            OfferWallForm::ShowOfferwall();
            PassSaveScreen(game);
            offers->Answer();
            game.Step(3);
            EXPECT_EQ(game.TopScreen()->text_, "The connection failed.");
            game.PassWindows();
        });
    }
}

TEST(OfferWall, IsInTheMenuOnlyWhereTheDeviceHasTheService) {
    for (const bool service : {false, true}) {
        RunOneStart([&] {
            if (service) Offers::Install();
            // The server is there in both runs, so that only the offer service can make the
            // difference.
            server::TestServer server;
            ServedGame game(server);
            game.Play({});
            game.StepIsland(5);
            game.Press(Keys::Soft2);
            game.Step(5);
            game.SavePicture(service ? "menu-with-offers" : "menu-with-server");
            EXPECT_EQ(game.TopScreen()->menus_.IndexOf(SubForm::MENU_BONUS) != -1, service);
        });
    }
}

// --- The companion application ---

std::string MakeBonus(int medals, int64_t time) {
    // The time takes eight bytes. The 12, 1, 8 and 1 at the end come back in the record that the
    // game sends at its next launch.
    return Packing::PackSendData(ToUtf8(BigEndian(36) + BigEndian(medals) + BigEndian(time, 8) + BigEndian(0) +
                                        BigEndian(12) + BigEndian(1) + BigEndian(8) + BigEndian(1)));
}

// Gives the record that the game has sent.
std::string RunBonusFlow(RunningGame& game, const std::string& response, const std::string& bonus) {
    std::string sent;
    JavaTable::Set(UTILITY + "launchBonusFlowAsync", [&](const host::JavaArguments& arguments) {
        // The game packs its record before it hands it over. Unpacked here, it can be compared
        // byte by byte with what a test puts together.
        const Bytes record = Packing::UnpackReceivedData(arguments.at(0).As<std::string>());
        sent.assign(record.begin(), record.end());
        return MakeRef<host::JavaObject>("varnu.android.plugin.BonusFlow");
    });
    // The result is a list of three texts: the response first and the bonus last.
    JavaTable::Set("varnu.android.plugin.BonusFlow#getResult", [=](auto&) {
        return host::WriteJavaList({response, "", bonus});
    });
    FormManager::GetInstance().Push(MakeRef<InstallForm>());
    game.PassWindows();
    return sent;
}

TEST(InstallBonus, PaysWhatTheCompanionGrantsAndRemembersIt) {
    // This is 20,451.5 days after the epoch. With the time zone set to UTC, the day turns exactly
    // twelve hours later.
    constexpr int64_t NOON = 1'767'009'600'000;
    setenv("TZ", "UTC", 1);
    // The part of the record that is the same in both launches. After it comes the time of the
    // last bonus, 0 in the first launch and NOON in the second.
    const std::string head = WithLength(" ") + BigEndian(36) + WithLength("game.sorel.en") + BigEndian(0, 1) +
                             BigEndian(2) + BigEndian(2) + BigEndian(0) + BigEndian(500) + BigEndian(2) +
                             BigEndian(100) + BigEndian(300) + WithLength("ﾒﾀﾞﾙ") + "\1";
    const std::string layout = BigEndian(0) + BigEndian(0, 1);
    RunOneStart([&] {
        RunningGame game(PlayedIsland{});
        EXPECT_EQ(RunBonusFlow(game, "0", MakeBonus(250, NOON)),
                  head + BigEndian(0, 8) + layout + BigEndian(-1) + BigEndian(100) + BigEndian(0, 2) + BigEndian(0));
        EXPECT_EQ(Medals(game), MEDALS + 250);
    });
    RunOneStart([&] {
        RunningGame game;
        game.Continue();
        EXPECT_EQ(Medals(game), MEDALS + 250);
        // A two-byte 1 stands where the first launch had 0, and the remembered bonus follows it
        // with its own time. The medals themselves aren't sent back.
        EXPECT_EQ(RunBonusFlow(game, "1", ""), head + BigEndian(NOON, 8) + layout + BigEndian(0) + BigEndian(100) +
                                                   BigEndian(1, 2) + BigEndian(12) + BigEndian(NOON, 8) + BigEndian(1) +
                                                   BigEndian(8) + BigEndian(1));
        // A new bonus depends on the calendar day and not on 24 hours: one second before midnight
        // it is refused, at midnight allowed.
        ClockTime::SetTime(NOON + 12 * HOUR - 1000, 10);
        EXPECT_FALSE(MyInstall::GetInstance().EnableTodayBonus());
        ClockTime::SetTime(NOON + 12 * HOUR, 10);
        EXPECT_TRUE(MyInstall::GetInstance().EnableTodayBonus());
    });
}

TEST(InstallBonus, OtherAnswersPayOnlyWithABonus) {
    // The bonus "AAAA" can't be read. The game must catch that and carry on with the other
    // answers.
    ExpectSwallowed("Failed to read install bonus data.");
    RunningGame game(PlayedIsland{});
    const auto pages = WatchBrowser(game);
    for (const auto& [response, bonus] : {std::pair{"0", ""}, {"0", "AAAA"}, {"2", ""}, {"what", ""}, {"-2", ""}}) {
        RunBonusFlow(game, response, bonus);
    }
    EXPECT_EQ(Medals(game), MEDALS);
    // Only one of the five answers opens the club's page.
    EXPECT_EQ(*pages, std::vector{varnu::system::VarnuClub::SITE_URL()});
    JavaTable::Set(UTILITY + "closeVarnuClub", [](auto&) { return true; });
    // A response beyond those above still pays, because a readable bonus comes with it.
    RunBonusFlow(game, "3", MakeBonus(3, 1));
    EXPECT_EQ(Medals(game), MEDALS + 3);
}

TEST(InstallBonus, TheGamesOwnPackingHasItsChecksumLowestByteFirst) {
    const Bytes data = ToUtf8("medals");
    const Bytes checked = IntentUtil::AddCrcTo(data);
    EXPECT_EQ(checked[0], static_cast<uint8_t>(CRC64::GetValue(data)));
    EXPECT_EQ(IntentUtil::UnpackReceivedData(IntentUtil::PackSendData(data)), data);
    // Packing is the other IntentUtil, of varnu::util. The two aren't interchangeable, so text
    // packed by one must be refused here.
    EXPECT_THROW(IntentUtil::UnpackReceivedData(Packing::PackSendData(data)), FormatException);
    // Four characters can't hold a checksum of eight bytes.
    EXPECT_THROW(IntentUtil::UnpackReceivedData("AAAA"), FormatException);
}

// --- The list of other games ---

TEST(InstallBonus, TheListPaysForOneInstalledGameADay) {
    RunningGame game(PlayedIsland{});
    // No other games are listed yet, so the screen has only its message to show.
    FormManager::GetInstance().Push(MakeRef<SubForm>(SubForm::TYPE_INSTALL_BONUS));
    game.Step(5);
    EXPECT_EQ(game.TopScreen()->text_, "ご紹介できるゲームはありません");
    game.PassWindows();

    ListOtherGames(game.State());
    JavaTable::Set(UTILITY + "isInstalledApplication", [](const host::JavaArguments& arguments) {
        return arguments.at(0).As<std::string>() != "game.harbour";
    });
    const auto screen = MakeRef<SubForm>(SubForm::TYPE_INSTALL_BONUS);
    const auto decide = [&] {
        // Presses once, and then on through the windows this opens, until the screen is on top
        // again or has closed.
        for (game.Press(Keys::Select); game.Top() != screen && screen->CheckUsable();) game.Press(Keys::Select);
        game.Step(3);
    };
    FormManager::GetInstance().Push(screen);
    game.Step(3);
    decide();  // the introduction
    // Four rows were put in, one of them without a package name.
    ASSERT_EQ(screen->ary1_.As<Ptr<Install>>().Size(), 3);
    // From the first row, Left goes round to the last, and Right below comes back. The first row
    // pays 20, so it is Leek League: the screen doesn't keep the order of the ids.
    game.Press(Keys::Left);
    decide();
    EXPECT_EQ(Medals(game), MEDALS) << "The last one isn't installed.";
    game.Press(Keys::Right);
    decide();
    EXPECT_EQ(Medals(game), MEDALS + 20);
    EXPECT_FALSE(SubForm::IsPassOneDay());
    decide();
    EXPECT_TRUE(game.IsOnIsland());
    // Row 0 has been chosen and is no longer new, though it paid nothing. Row 3 was left alone.
    EXPECT_EQ(game.State().installList_[0].new_, NO);
    EXPECT_EQ(game.State().installList_[3].new_, YES);
    ClockTime::SetTime(ClockTime::GetTime() + 24 * HOUR, 10);
    EXPECT_TRUE(SubForm::IsPassOneDay());
}

}  // namespace
}  // namespace sorel::game

#include <gtest/gtest.h>

#include "ProgramStart.h"
#include "Swallowed.h"
#include "base/java/JThread.h"
#include "game/RealTime.h"
#include "game/online/Advertising.h"
#include "game/online/ServedGame.h"
#include "game/online/VarnuService.h"
#include "game/online/lineup/LineupForm.h"
#include "game/online/lineup/MyLineup.h"
#include "game/online/migration/MyMigration.h"
#include "game/online/news/NewsForm.h"
#include "game/online/notification/MyNotify.h"
#include "game/online/offerwall/OfferWallForm.h"
#include "game/screens/start/TitleForm.h"
#include "game/subscreens/SubForm.h"
#include "host/Preferences.h"
#include "host/java/JavaTable.h"
#include "host/services/PushService.h"
#include "online/account/VarnuAccount.h"
#include "online/http/Utf8.h"
#include "server/scripts/Accounts.h"
#include "server/scripts/Adverts.h"
#include "server/scripts/Transfers.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

using host::JavaTable;
using server::Adverts;
using server::BigEndian;
using server::TestServer;
using server::WithLength;

const std::string UTILITY = "varnu.android.plugin.Utility#";

// Copies the bytes one to one without decoding, so pictures and binary lists keep their zeros.
std::string AsText(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

TEST(ServiceHub, ANewerVersionSendsThePlayerToTheStore) {
    TestServer server;
    // One above the 237 that the game reports as its own version.
    server.State<server::Accounts>().version = 238;
    ServedGame game(server, RunningGame::AT_BOOT);
    game.StepUntil([&] { return game.TopScreen() != nullptr; });
    // Has to be set before Select is pressed, since that press opens the store page.
    const auto pages = WatchBrowser(game);
    game.Step(10);
    game.SavePicture("update");
    EXPECT_EQ(game.TopScreen()->text_, "The app will now be updated.");
    game.Press(Keys::Select);
    game.StepUntil([&] { return game.HasEnded(); });
    EXPECT_EQ(*pages, std::vector<std::string>{"market://details?id=game.sorel.en&referrer=utm_source%3Dappli"
                                               "%26utm_medium%3Dhouse_ad%26utm_content%3Dgame.sorel.en_lite"
                                               "%26utm_campaign%3Dbanner"});
    EXPECT_EQ(game.State().frmTitle_->update_, 0);
}

TEST(ServiceHub, TheAgreementComesOnceThereIsAServerAndOnlyOnce) {
    // Without a server the flag stays 1, which means the terms are still to be asked about; 0
    // stands for agreed, as ServedGame writes it.
    RunOneStart([] { EXPECT_EQ(RunningGame().State().sysSave_->ints[SYSSAVEI_USER_AGREEMENT], 1); });
    RunOneStart([] {
        TestServer server;
        ServeNews(server);
        ServedGame game(server, RunningGame::AT_BOOT);
        game.StepUntil([&] { return game.TopScreen() != nullptr; });
        game.Step(30);
        game.SavePicture("agreement");
        EXPECT_EQ(game.TopScreen()->type_, SubForm::TYPE_USER_AGREEMENT);
        EXPECT_EQ(server.Scripts(),
                  "login.php counter.php getCommonNews.php getImgData.php getImgData.php getImgData.php login.php "
                  "appli.php");
        game.Press(Keys::Select);
        game.StepToTitle();
    });
    RunOneStart([] {
        TestServer server;
        // Nobody presses a key here: were the terms asked about again, the title would not come.
        ServedGame(server, RunningGame::AT_BOOT).StepToTitle();
    });
}

TEST(ServiceHub, ReadsARecordWithoutTheLaterBlocksAndWritesThemAll) {
    // A two-byte count of 2, then 2 bytes. The braces give the two characters 0 and 7, where a
    // string literal would end at the zero.
    const std::string lineup = BigEndian(2, 2) + std::string{0, 7};
    RunOneStart([&] {
        RunningGame game;
        const std::string client = "\1" + WithLength("55") + WithLength("66") + "\1" + BigEndian(4) + BigEndian(0, 8) +
                                   BigEndian(0) + BigEndian(0, 8) + BigEndian(0, 2) + BigEndian(0);
        Property record = *game.State().sysSave_;
        // The record ends after the lineup, so the migration has no part in it and its code is
        // empty in the first start below.
        record.bins[SYSSAVEB_VARNU_SERVICE] = ToUtf8(client + WithLength("reserved") + WithLength(lineup));
        RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SYSSAVE, record.ToByteArray());
    });
    // The record holds a start count of 4: the first start makes it 5 and saves, the second reads
    // that and makes it 6. The migration code is empty at 5 and, having been set and saved there,
    // CODE at 6. The lineup's bytes come through both starts unchanged.
    for (const int start : {5, 6}) {
        RunOneStart([&] {
            RunningGame game;
            EXPECT_EQ(VarnuService::GetInstance().GetUserId(), "55");
            EXPECT_EQ(VarnuService::GetInstance().GetStartCount(), start);
            EXPECT_EQ(AsText(MyLineup::GetInstance().Write()), lineup);
            Migration& migration = MyMigration::GetInstance();
            EXPECT_EQ(migration.GetCode(), start == 5 ? "" : "CODE");
            migration.migSave_.strs[Migration::MIGSAVES_MIGRATION_CODE] = "CODE";
            game.State().SaveSystem();
        });
    }
}

// --- The lineup ---

const std::string HARBOUR =
    "1\t港の日々@game.harbour@@0@0,5\tA ferry, a lighthouse and far too many gulls.@game.harbour@@0@0,5";
// Tabs split the columns, and @ splits the fields of a column. The suffix _en leads to the picture
// gm2_en.png. A web link is opened as it stands, whereas a package such as game.harbour becomes a
// store address.
const std::string LEEK = "2\tねぎ@https://leek.example/@@1@0,5\tGrow leeks.@https://leek.example/@_en@1@0,5";

// To the title; gives the link of the game that was recommended on the way.
std::string Boot(TestServer& server, const std::string& packagedList) {
    ServeApplications(server);
    PackageLineup({{"list.bin", MakeLineupList(packagedList)},
                   {"update.txt", ToUtf8("1")},
                   {"gm1.png", MakePicture(60, 60, 0xFF3080C0)}});
    // With AT_TITLE the constructor would wait for the title while the recommendation still stands
    // in front of it.
    ServedGame game(server, RunningGame::AT_BOOT);
    game.StepUntil([&] { return game.State().sysSave_ != nullptr; });
    game.State().sysSave_->ints[SYSSAVEI_USER_AGREEMENT] = 0;
    // The title ends the wait too, for the starts that recommend nothing.
    game.StepUntil([&] { return game.Top().As<LineupForm>() || game.Top() == game.State().frmTitle_; });
    if (!game.Top().As<LineupForm>()) return "";
    const auto pages = WatchBrowser(game);
    game.Press(Keys::Select);  // too early
    game.Step(40);
    game.SavePicture("lineup");
    game.Press(Keys::Down);
    game.Press(Keys::Select);
    game.SavePicture("lineup-chosen");
    game.Press(Keys::Up);
    game.Press(Keys::Select);
    game.StepToTitle();
    // Select was pressed three times, but just one of the presses may open a page.
    EXPECT_EQ(pages->size(), 1);
    return pages->at(0);
}

TEST(Lineup, RecommendsFromTheSecondStartOnAndANewGameFirst) {
    // Harbour weighs 20000 for game 36 against the 5 of Leek, and Leek is still recommended first.
    const std::string heavyHarbour = HARBOUR + "&36,20000";
    RunOneStart([] {
        TestServer server;
        EXPECT_EQ(Boot(server, HARBOUR), "");
        EXPECT_TRUE(server.Requests("lineup.php").empty());
    });
    RunOneStart([&] {
        TestServer server;
        server.State<Adverts>() = {.lineup = AsText(MakeLineupList(heavyHarbour + "\n" + LEEK)),
                                   .lineupMark = "2",
                                   .pictures = {{"gm2_en.png", AsText(MakePicture(60, 60, 0xFF40A050))}}};
        EXPECT_EQ(Boot(server, HARBOUR), "https://leek.example/");
        EXPECT_EQ(server.Requests("lineup.php").at(0)["time"], "1");
        EXPECT_TRUE(LineupManager::CACHE.ExistPreferences("gm2_en.png"));
    });
    RunOneStart([] {
        TestServer server;
        // The packaged list has only Leek and the test puts no list on this server, so Harbour
        // comes from the list kept by the second start. The 2 sent as time is the mark kept with
        // it.
        EXPECT_EQ(Boot(server, LEEK),
                  "market://details?id=game.harbour&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad"
                  "%26utm_content%3Den_title%26utm_campaign%3Dbanner");
        EXPECT_EQ(server.Requests("lineup.php").at(0)["time"], "2");
        // A count of 3, then one byte for each index: the 1 at index 2 is Leek, recommended in the
        // second start, and the 1 at index 1 is Harbour, recommended now.
        EXPECT_EQ(AsText(MyLineup::GetInstance().Write()), (BigEndian(3, 2) + std::string{0, 1, 1}));
    });
    RunOneStart([] {
        TestServer server;
        // This list asks for the picture gm2_new.png. The package has only gm1.png, and an entry
        // without its picture is not recommended.
        server.State<Adverts>() = {.lineup = AsText(MakeLineupList("2\tLeeks@game.leek@_new@1@0,5")),
                                   .lineupMark = "3"};
        EXPECT_EQ(Boot(server, HARBOUR), "") << "Its picture is nowhere.";
    });
}

TEST(Lineup, ListsOnlyWhatThePlayerCanGet) {
    TestServer server;
    ServeApplications(server);
    // 36 is the game's own number. Together with -4 and 40000 it is made known as an app, so that
    // being unknown isn't what keeps these three out of the lists below.
    server.State<server::Accounts>().appList +=
        "\n36,,Ours,game.ours,0,1\n-4,,Odd,game.odd,0,1\n40000,,Far,game.far,0,1";
    ServedGame game(server);
    const auto list = [](const std::string& text) {
        LineupManager lineup;
        lineup.LoadLineupList(MakeLineupList(text));
        std::string entries;
        for (const Ref<LineupData>& entry : lineup.GetLineups()) {
            entries += fmt::format("{}:{}:{} ", entry->GetExplain(), entry->GetFileName(), entry->GetRatio());
        }
        return entries;
    };
    // In the first case the -1 for game 36 leaves the ratio at 5. In the second the English column
    // has -3 and is passed over, and the Japanese one gets 20: the ratio behind 36 counts, the one
    // behind 7 doesn't. In the last, the numbers -4 and 40000 and the suffix that climbs out of
    // the folder drop out, which leaves 2 alone.
    const std::pair<std::string, std::string> cases[] = {
        {"1\tja@a@@0@0,5\ten@a@_2@0@0,5&36,-1\n2\tja@a@@0@0,5", "en:gm1_2.png:5 "},
        {"1\tja@a@@0@0,5&7,9&36,20\ten@a@@0@0,-3", "ja:gm1.png:20 "},
        {"1\t@a@@0@0,5\n2\tja@@@0@0,5\n3\tja@a@@0@0,5\n4\tja@a@@0@0,5\n36\tja@a@@0@0,5", ""},
        {"-4\tja@a@@0@0,5\n40000\tja@a@@0@0,5\n1\tja@a@/../../x@0@0,5\n2\tja@a@@0@0,1", "ja:gm2.png:1 "},
    };
    for (const auto& [text, entries] : cases) EXPECT_EQ(list(text), entries) << text;
    ExpectSwallowed("The lineup's list");
    // A second entry that is cut off discards the list as a whole, including the first entry,
    // which is complete.
    EXPECT_EQ(list("1\tja@a@@0@0,5\n2\tja@a@@"), "");
}

// --- Notifications ---

struct Push : host::PushService {
    // Reports the service as available and delivers the token within the same call, so whoever
    // wants the token has to be connected before asking for the check.
    void CheckAndFixDependencies(const std::function<void(int)>& done) override {
        done(AVAILABLE);
        onTokenReceived("token 1");
    }
};

TEST(Notifications, TheTokenReachesBothServersAndTheOfferService) {
    const Ref<Offers> offers = Offers::Install();
    offers->pushKey = "key";
    host::PushService::instance = MakeRef<Push>();
    JavaTable::Set(UTILITY + "getAdvertisingId", [](auto&) { return std::string("ad-7"); });
    TestServer server;
    ServedGame game(server);
    // Waits for the stored id before the requests are read with at(0), which would throw if none
    // had come.
    game.StepUntil([] { return host::Preferences::GetInstance().GetString("@GCM_ID") == "token 1"; });
    EXPECT_EQ(offers->token, "token 1");
    EXPECT_EQ(server.Requests(server::GAME_SCRIPTS + "notification.php").at(0)["gcmid"], "token 1");
    const server::Request post = server.Requests("notification/cgi/notification.php").at(0);
    EXPECT_FALSE(post.marked);
    const server::Fields fields = {{"fcm", "token 1"},       {"adid", "ad-7"}, {"country", "US"},
                                   {"pkg", "game.sorel.en"}, {"pid", "36"},    {"lang", "en"}};
    EXPECT_EQ(server::ReadFields(post.body.value()), fields);

    // The id -1 goes through as it is, and the options, which name no level, get @level 1 put
    // before them.
    game.OnWorker([] { MyNotify::GetInstance().SendPushString(-1, "9", "Hello", "@x 1"); });
    const server::Request message = server.Requests().back();
    EXPECT_EQ(message.body, "@id -1@text Hello @level 1 @x 1");
    EXPECT_FALSE(message.Has("key"));
}

TEST(Notifications, OptionsGetTheirMarkersAndReceivedValuesAreKept) {
    RunningGame game;
    std::string options;
    JavaTable::Set(UTILITY + "sendNotification", [&](const host::JavaArguments& arguments) {
        options += arguments.at(2).As<std::string>() + "|";
        return host::JavaValue();
    });
    NotifyManager manager;
    manager.SendString(5, "a", "x@level 2");
    manager.SendString(3, 5, "a", "@level 2");
    manager.SendText(7, 5, "a", "x");
    // A level further inside the options doesn't count: x@level 2 still gets both markers in
    // front. Options that start with their own level get only the id, here 3. SendText puts its id
    // 7 behind the usual markers, so that string has two ids.
    EXPECT_EQ(options, "@id 0 @level 0 x@level 2|@id 3 @level 2|@id 0 @level 0 @id 7 @multiline on x|");

    JavaTable::Set(UTILITY + "getNotificationData", [](auto&) { return Array<std::string>{"a", "", "b", "c"}; });
    manager.UpdateValues();
    // b goes once although 2 is named twice, -1 and 9 have no effect, and the empty value isn't
    // counted. A second manager then finds a and c, so the change was stored and not just made in
    // the first one.
    manager.RemoveValues({2, 2, -1, 9});
    const NotifyManager next;
    EXPECT_EQ(next.GetValuesNum(), 2);
    EXPECT_EQ(next.GetValue(1), "c");
    EXPECT_EQ(next.GetValue(2), std::nullopt);
    game.Step();
    EXPECT_EQ(NotifyManager().GetValuesNum(), 0) << "The game discards them.";
}

// --- On the real clock ---

TEST(ServiceThreads, NewsLineupTokenAndOfferWallComeBesideTheFrames) {
    RunOneStart([] {  // a first start would recommend nothing
        RunningGame game;
        game.State().sysSave_->ints[SYSSAVEI_USER_AGREEMENT] = 0;
        SavePlayedIsland({});
    });
    playInRealTime = true;
    const Ref<Offers> offers = Offers::Install();
    host::PushService::instance = MakeRef<Push>();
    JavaTable::Set(UTILITY + "getAdvertisingId", [](auto&) { return std::string("ad-7"); });
    TestServer server;
    ServeNews(server);
    ServeApplications(server);
    Adverts& adverts = server.State<Adverts>();
    adverts.lineup = AsText(MakeLineupList(LEEK));
    adverts.lineupMark = "2";
    adverts.pictures["gm2_en.png"] = AsText(MakePicture(60, 60, 0xFF40A050));
    PackageLineup({{"list.bin", MakeLineupList(HARBOUR)}, {"update.txt", ToUtf8("1")}});

    ServedGame game(server, RunningGame::AT_BOOT);
    game.StepUntil([&] { return game.Top().As<LineupForm>() != nullptr; });
    // The packaged list has only Harbour, so finding Leek here shows that the server's list had
    // arrived before the form opened.
    EXPECT_EQ(MyLineup::GetInstance().GetShowableLineups().at(0)->GetURL(), "https://leek.example/");
    game.Step(5);
    game.Top()->Pop();
    game.StepToTitle();
    EXPECT_TRUE(NewsForm::GetInstance().isNewsActive());
    game.StepUntil([] { return host::Preferences::GetInstance().GetString("@GCM_ID") == "token 1"; });

    game.Continue();
    OfferWallForm::ShowOfferwall();
    const auto confirmUntil = [&](const std::function<bool()>& done) {
        // The 200 presses bound the wait: an offer wall or a reward that never comes fails the
        // test instead of hanging it. After the last press done() is asked once more.
        for (int presses = 0; presses < 200 && !done(); presses++) {
            offers->Answer();
            game.Press(Keys::Select);
        }
        return done();
    };
    ASSERT_TRUE(confirmUntil([&] { return offers->showing; }));
    offers->balance = 5;
    offers->Close();
    EXPECT_TRUE(confirmUntil([&] { return game.GetPlayer().GetGoldPoint() == PlayedIsland().medals + 5; }));
    // The points have left the balance, so they are not there to be credited a second time.
    EXPECT_EQ(offers->balance, 0);
}

TEST(ServiceThreads, TheWebLoginWaitsOnItsWorkerForThePlayer) {
    playInRealTime = true;
    TestServer server;
    ServedGame game(server);
    const auto pages = WatchBrowser(game);
    // -1 means that the login is still open. The worker holds its own reference, so its write
    // stays valid even if the test has already left.
    const auto linked = MakeRef<std::atomic<int>>(-1);
    JThread([linked] { *linked = VarnuAccount::OpenLoginPage() ? 1 : 0; }).Start();
    game.StepUntil([&] { return !pages->empty(); });
    // The account is linked before the pause and resume, which play the player's trip to the
    // browser and back; the waiting worker then finds it and ends with 1.
    server.State<server::Links>().userOfKey[VarnuAccount::Key()] = "abc";
    host::Application& application = *IApplication::GetCurrentApp();
    for (const bool paused : {true, false}) application.HostPause(paused);
    game.StepUntil([&] { return *linked != -1; });
    EXPECT_EQ(*linked, 1);
}

}  // namespace
}  // namespace sorel::game

/*
 * Sends saves to the support server and fetches them back by a code, with the form driven by key
 * presses. Desk bundles the server, the device's dialogs and the game; the usual order is
 * SaveIsland, Send, then Receive, which waits for the closing message. Most checks compare raw
 * records with the file on the server, because a wrong or interrupted transfer has to leave both
 * as they were, and the server's copy may go only after the save is written here. Damaged files,
 * failing pieces and an unwritable disk are set up on purpose to show this.
 */
#include <gtest/gtest.h>

#include <random>

#include "DeviceDialogs.h"
#include "ProgramStart.h"
#include "Swallowed.h"
#include "game/RealTime.h"
#include "game/online/ServedGame.h"
#include "game/online/migration/MigrationForm.h"
#include "game/online/support/SpForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/TitleForm.h"
#include "game/subscreens/SubForm.h"
#include "host/Files.h"
#include "host/dialogs/TextEntry.h"
#include "host/web/WebRequest.h"
#include "online/client/VarnuBase.h"
#include "platform/forms/AccountDeleteForm.h"
#include "server/scripts/Transfers.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

using server::Reply;
using server::Support;

// The same numbers serve Choose() as command ids and Container() as the kind byte of the file.
constexpr int AUTO_1 = SaveContainer::KIND_AUTO, SAVE_1 = 0, SAVE_2 = 1, ALL = SaveContainer::KIND_ALL;
const std::string ARRIVED = "Done: Your save has arrived.";

// A record that was emptied or not yet written gives an empty string, which is how the tests see
// that a slot is free.
std::string Stored(int record) {
    const Bytes bytes = RecordStore::ReadRecord(RS_SYSTEM, record);
    return {bytes.begin(), bytes.end()};
}

// Builds the expected file by hand: a fixed head, one byte for the kind, then each block behind
// its length. A kind such as -9 is cut to that one byte.
std::string Container(int kind, const std::vector<std::string>& blocks) {
    std::string file = std::string("save0\2") + static_cast<char>(kind);
    for (const std::string& block : blocks) file += server::WithLength(block);
    return file;
}

// The game with its support form.
struct Desk {
    explicit Desk(RunningGame::Stop stop = RunningGame::AT_TITLE) : game(server, stop) {}

    void SaveIsland(int slot, int64_t money) {
        SavePlayedIsland({.slot = slot, .year = 3, .money = money});
        game.State().DropGame();
        game.Step(20);  // a save sends the queued requests, which changes the system record again
    }
    void Open() {
        FormManager::GetInstance().Push(IApplication::CreateSupportForm());
        game.Step(3);
    }
    Ref<SpForm> Form() { return game.Top().As<SpForm>(); }
    // The id has to be one that the form lists, since the loop ends only when that command is
    // selected.
    void Choose(int id) {
        while (Form()->commands_.at(Form()->select_).id != id) game.Press(Keys::Up);
        game.Press(Keys::Select);
    }
    void AwaitQuestion() {
        game.StepUntil([&] { return game.TopScreen() != nullptr; });
        game.Step(10);
    }
    void Answer(bool yes) {
        AwaitQuestion();
        game.SavePicture("support-question");
        game.TopScreen()->Pop(yes ? SubForm::RESULT_YES : SubForm::RESULT_NO);
        game.Step(2);
    }
    // Takes the last message and empties the list, so that the next call waits for a new dialog
    // and not for one already seen.
    std::string AwaitMessage() {
        game.StepUntil([&] { return !dialogs.shown.empty(); });
        game.Step(3);
        return std::exchange(dialogs.shown, {}).back();
    }
    void Send(int id) {
        Open();
        Choose(id);
        Answer(true);
        EXPECT_TRUE(AwaitMessage().starts_with("Done: It has been sent."));
    }
    void AskFor(const std::string& code, bool mayReplace = true) {
        if (!Form()) Open();
        // Laid ready before the command is chosen, because the command asks for the code.
        host::TextEntry::Answer(code);
        Choose(SpForm::COMMAND_RECEIVE);
        if (game.State().resCom_) Answer(mayReplace);  // else the device asks
    }
    std::string Receive() {
        AskFor("TEST01");
        return AwaitMessage();
    }
    std::string& File() { return server.State<Support>().files[Support::FILE]; }
    Property& System() { return *game.State().sysSave_; }

    // The order of these three matters: game is built from server, so it comes after it and is
    // destroyed before it.
    server::TestServer server;
    DeviceDialogs dialogs;
    ServedGame game;
};

TEST(SupportForm, ASlotIsSentDeletedFetchedByItsCodeAndPlayed) {
    Desk desk;
    // Small enough for the save to travel in several pieces, whose requests are looked at below.
    SpForm::partSize = 4000;
    desk.SaveIsland(0, 4321);
    desk.game.State().AddErrorLog("lost a boat");
    const std::string name = desk.System().strs[SYSSAVES_SAVE1_NAME];
    desk.Send(AUTO_1);
    EXPECT_EQ(desk.game.Top(), desk.game.State().frmTitle_);
    EXPECT_EQ(desk.File(), Container(AUTO_1, {Stored(RSSYS_AUTO1)}));
    EXPECT_EQ(
        desk.server.State<Support>().info,
        fmt::format("dev={}\nver=237\nerr=lost a boat\npkg=game.sorel.en\nver237,1\nerr=lost a boat\nuserId=100001\n"
                    "islandName1={}\nislandName2=\n\n",
                    desk.game.State().platform_, name));
    const std::vector<server::Request> parts = desk.server.Requests("save.php");
    // Joins three fields to check them at once; the third request has to carry the same date as
    // the first.
    EXPECT_EQ(parts.at(2)["file"] + parts.at(2)["index"] + parts.at(2)["date"], "save1" + parts.at(0)["date"]);
    EXPECT_EQ(desk.System().strs[SYSSAVES_ERROR], "");

    desk.server.ForgetRequests();
    desk.AskFor("TEST01", false);
    EXPECT_EQ(desk.Form()->state_, SpForm::STATE_MAIN);
    EXPECT_EQ(desk.server.Scripts(), "") << "nothing is fetched that may not replace a save";

    // Both records and the system save are wiped, so the name and the money found afterwards can
    // only have come out of the file.
    for (const int record : {RSSYS_SAVE1, RSSYS_AUTO1}) RecordStore::WriteRecord(RS_SYSTEM, record, {});
    desk.game.State().InitSystemSaveData();
    EXPECT_EQ(desk.Receive(), ARRIVED);
    EXPECT_TRUE(desk.server.State<Support>().files.empty());
    // Reads the system record back from storage, so that the checks below see what was written and
    // not what was left in memory.
    desk.game.State().LoadSystem();
    EXPECT_EQ(desk.System().ints[SYSSAVEI_SAVE1_DATE], 3040700);
    EXPECT_EQ(desk.System().strs[SYSSAVES_SAVE1_MONEY] + desk.System().strs[SYSSAVES_SAVE1_NAME], "4321" + name);
    desk.game.Continue();
    EXPECT_EQ(desk.game.GetPlayer().GetMoney(), 4321);
    desk.game.StepIsland(20);
}

TEST(SupportForm, AllDataReplacesEverySlotAndTheSettings) {
    Desk desk;
    desk.System().ints[SYSSAVEI_BGM_LEVEL] = 1;
    desk.SaveIsland(1, 777);
    desk.Send(ALL);
    // Everything is changed after sending. Receiving has to turn the level from 5 back to 1 and
    // the money in slot 1 from 6 back to 777. Slot 0 was empty when the file was made, so it has
    // to be empty again although it has a save by now.
    desk.System().ints[SYSSAVEI_BGM_LEVEL] = 5;
    desk.SaveIsland(0, 5);
    desk.SaveIsland(1, 6);
    EXPECT_EQ(desk.Receive(), ARRIVED);
    EXPECT_EQ(desk.System().ints[SYSSAVEI_BGM_LEVEL], 1);
    EXPECT_EQ(desk.System().ints[SYSSAVEI_SAVE1_DATE], EMPTY_SLOT);
    EXPECT_EQ(desk.System().strs[SYSSAVES_AUTO2_MONEY], "777");
    desk.game.Continue(1);
    EXPECT_EQ(desk.game.GetPlayer().GetMoney(), 777);
}

TEST(SupportForm, AWrongDownloadChangesNothingAndStaysOnTheServer) {
    Desk desk;
    ExpectSwallowed("The received save doesn't load");
    desk.SaveIsland(1, 9);
    desk.SaveIsland(0, 4321);
    const std::string other = Stored(RSSYS_SAVE2), own = Stored(RSSYS_SAVE1), system = Stored(RSSYS_SYSSAVE);
    // A record that is well formed as a whole, but whose player block is cut to 100 bytes.
    Property halfPlayer = AppData::ReadGameRecord(1, false);
    halfPlayer.bins[SAVEB_PLAYER]->Resize(100);
    const Bytes half = halfPlayer.ToByteArray();
    // In order: a web page, a record of the wrong sort, the cut player, an empty block, a file
    // that ends after 500 bytes, an unknown kind, and containers for everything with too few
    // blocks, with junk in the last slot, or without a system record. Each must leave the slot,
    // the system record and the server's file as they were.
    for (const std::string& file :
         {std::string("<html>Not found</html>"), system, std::string(half.begin(), half.end()), Container(SAVE_1, {""}),
          Container(SAVE_1, {other}).substr(0, 500), Container(-9, {other}), Container(ALL, {system, other}),
          Container(ALL, {system, other, "", "", "junk"}), Container(ALL, {"", other, "", "", ""})}) {
        desk.File() = file;
        EXPECT_EQ(desk.Receive(), "Failed: Something went wrong.") << file.substr(0, 12);
        EXPECT_TRUE(Stored(RSSYS_SAVE1) == own && Stored(RSSYS_SYSSAVE) == system && desk.File() == file);
        EXPECT_EQ(desk.Form()->state_, SpForm::STATE_MAIN);
    }
    desk.File() = "";
    EXPECT_EQ(desk.Receive(), "Failed: There is no such file.");
    // A bare record without a container around it is taken too. It was saved in slot 1 and lands
    // in saved game 1, which then shows its money, 9.
    desk.File() = other;
    EXPECT_EQ(desk.Receive(), ARRIVED);
    EXPECT_EQ(desk.System().strs[SYSSAVES_SAVE1_MONEY], "9");
}

// SOREL_FUZZ_ROUNDS makes it run for longer.
TEST(SupportForm, ADamagedSaveIsRefusedOrTakenButNeverFatal) {
    Desk desk;
    AllowSwallowed("");
    desk.SaveIsland(0, 4321);
    const Bytes good = RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1);
    const char* const rounds = std::getenv("SOREL_FUZZ_ROUNDS");
    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    std::mt19937 chance(1);
    int refused = 0;
    for (int round = rounds ? std::atoi(rounds) : 40; round > 0; round--) {
        Bytes file = good;
        // Overwrites one to twelve bytes, each with a random value or with 0x7F; the same place
        // may be hit more than once.
        for (int hits = 1 + chance() % 12; hits > 0; hits--)
            file[chance() % file.size()] = chance() % 2 ? chance() : 0x7F;
        try {
            // Only Exception counts as a refusal. Anything else that is thrown leaves the loop and
            // fails the test.
            ReceivedSave::FromSupport(file);
        } catch (const Exception&) {
            refused++;
        }
        // Trying a file must not leave its game loaded, whether the file was taken or refused.
        ASSERT_FALSE(desk.game.State().save_);
    }
    EXPECT_GT(refused, 0);
}

TEST(SupportForm, ARetryGoesOnWithThePieceThatFailed) {
    Desk desk;
    ExpectSwallowed("The support transfer");
    desk.SaveIsland(1, 9);
    desk.File() = Stored(RSSYS_SAVE2);
    // Makes exactly two pieces of the file, the second one 10 bytes long.
    SpForm::partSize = static_cast<int>(desk.File().size()) - 10;
    // With a second for each request the transfer is still running ten frames later, when the
    // label is checked.
    host::WebRequest::virtualLatencyMillis = 1000;
    desk.AskFor("NO&SUCH");
    desk.game.Step(10);
    EXPECT_EQ(Canvas::GetInstance().GetSoftLabelR(), "") << "there is no way back while it runs";
    desk.Answer(false);
    // The & has to arrive as a part of the code and not as the start of another field.
    EXPECT_EQ(desk.server.Requests().back()["load"], "NO&SUCH.bin");
    EXPECT_EQ(desk.Form()->state_, SpForm::STATE_MAIN);

    desk.server.ForgetRequests();
    desk.server.Answer("save.php", [file = desk.File()](const server::Request& request, server::TestServer&) {
        // The size and the first piece are right; the second piece comes as 5 bytes in place of
        // 10, and that is what fails.
        if (request.Has("size")) return Reply::Raw(std::to_string(file.size()));
        return Reply::Raw(request["pos"] == "0" ? file.substr(0, file.size() - 10) : "short");
    });
    desk.AskFor("TEST01");
    desk.AwaitQuestion();
    EXPECT_EQ(Stored(RSSYS_SAVE1), "");
    desk.server.AnswerAsUsual();
    desk.Answer(true);
    EXPECT_EQ(desk.AwaitMessage(), ARRIVED);
    EXPECT_EQ(desk.server.Requests("save.php").size(), 5) << "size, two pieces, the second again, delete";
    EXPECT_EQ(Stored(RSSYS_SAVE1), Stored(RSSYS_SAVE2));
}

TEST(SupportForm, ASaveIsNeverLostBetweenTheServerAndTheDisk) {
    Desk desk;
    AllowSwallowed("");
    desk.SaveIsland(1, 9);
    const std::string file = desk.File() = Stored(RSSYS_SAVE2);
    const std::string record = Storage::GetFolder(Storage::MEDIA_RECORDSTORE) + "/0001";
    // A folder in place of the file for saved game 1 lets the download work but makes the writing
    // fail.
    host::Files::Delete(record);
    host::Files::CreateFolder(record);
    desk.AskFor("TEST01");
    desk.AwaitQuestion();
    EXPECT_TRUE(desk.File() == file) << "it can't be written here";

    host::Files::Delete(record);
    // The retry has its data already and only writes, so the next request is the deletion, and
    // that is what meets the status 500.
    desk.server.AnswerOnce("save.php", Reply::Status(500));
    desk.Answer(true);
    EXPECT_EQ(desk.AwaitMessage(), ARRIVED) << "although the server's copy can't be deleted";
    EXPECT_TRUE(Stored(RSSYS_SAVE1) == file);
}

TEST(SupportForm, InPlaceOfADamagedSlotEverythingElseIsSent) {
    Desk desk;
    desk.SaveIsland(0, 9);
    desk.Open();
    desk.Choose(SAVE_2);
    desk.game.Step(5);
    ASSERT_TRUE(desk.Form()) << "an empty slot can't be chosen";
    desk.game.Press(Keys::Soft2);

    // Fifty bytes of 1 are no readable save, while the auto save of the same island is still
    // whole.
    Storage::Write(Storage::MEDIA_RECORDSTORE, true, RecordStore::GetFileName(RS_SYSTEM, RSSYS_SAVE1), Bytes(50, 1));
    const std::string system = Stored(RSSYS_SYSSAVE);
    desk.Send(SAVE_1);
    // Asked for saved game 1 alone, the form sends the kind for everything: the system record, a
    // length of -1 in place of the damaged save, the empty save 2, the first auto save and the
    // empty second one. The head of the second container is cut off so that its blocks join on to
    // the first.
    EXPECT_EQ(desk.File(), Container(ALL, {system}) + server::BigEndian(-1) +
                               Container(ALL, {"", Stored(RSSYS_AUTO1), ""}).substr(SaveContainer::HEADER_SIZE));
    const std::string& info = desk.server.State<Support>().info;
    EXPECT_NE(info.find("\nver237,e\n"), std::string::npos) << info;
    EXPECT_NE(info.find("islandName2=\n\nfailed-read[IllegalFileException"), std::string::npos) << info;
}

// The boot form fails in its first frame, at a system record that can't be written.
TEST(SupportForm, WorksAfterAStartThatFailedBeforeAnythingWasLoaded) {
    const std::string folder = AskOneStart([] {
        Desk desk;
        desk.SaveIsland(1, 9);
        return Storage::GetFolder(Storage::MEDIA_RECORDSTORE);
    });
    RunOneStart([&] {
        host::Files::Delete(folder + "/0000");
        host::Files::CreateFolder(folder + "/0000");
        AllowSwallowed("");
        // This start doesn't reach the title, so the constructor must not wait for it.
        Desk desk(RunningGame::AT_BOOT);
        desk.dialogs.answers = {host::Dialogs::OK, host::Dialogs::YES};
        desk.game.StepUntil([&] { return desk.Form() && desk.Form()->draw_ > 3; });
        // Without resCom_ the questions come as device dialogs. Their answers are queued in
        // dialogs.answers, and AskFor() gives none itself.
        ASSERT_FALSE(desk.game.State().resCom_);
        desk.game.SavePicture("support-plain");
        EXPECT_TRUE(desk.Form()->text_->starts_with("IOException")) << *desk.Form()->text_;
        host::TextEntry::Answer(std::nullopt);
        desk.Choose(SpForm::COMMAND_SHOW_ERROR);
        EXPECT_EQ(host::TextEntry::Text(), desk.Form()->text_);
        desk.server.AnswerOnce("save.php", Reply::Status(500));

        desk.dialogs.shown.clear();
        // Answers only the question whether to send. The offer to try again finds no answer left,
        // and the form goes back to its main state.
        desk.dialogs.answers = {host::Dialogs::YES};
        desk.Choose(ALL);
        desk.game.StepUntil(
            [&] { return desk.dialogs.shown.size() == 2 && desk.Form()->state_ == SpForm::STATE_MAIN; });
        EXPECT_EQ(desk.dialogs.shown.back(), "Message: An error occurred.\nTry again?");

        // With the folder gone the system record can be written again, which the transfer below
        // needs.
        host::Files::Delete(folder + "/0000");
        desk.dialogs.shown.clear();
        desk.dialogs.answers = {host::Dialogs::YES};
        desk.File() = Stored(RSSYS_SAVE2);
        desk.AskFor("TEST01");
        desk.game.StepUntil([&] { return desk.dialogs.shown.size() == 2; });
        EXPECT_TRUE(desk.dialogs.shown[0].starts_with("Message: Replace saved game 1?"));
        EXPECT_EQ(desk.AwaitMessage(), ARRIVED);
        // The game ends once the save is in, and the next start below comes up as usual and finds
        // the money 9 in saved game 1.
        EXPECT_TRUE(desk.game.HasEnded());
    });
    RunOneStart([] {
        Desk desk;
        EXPECT_EQ(desk.System().strs[SYSSAVES_SAVE1_MONEY], "9");
    });
}

TEST(TransferThreads, BackupSupportMigrationAndDeletionRunBesideTheFrames) {
    playInRealTime = true;
    Desk desk;
    ServedGame& game = desk.game;
    const auto open = [&](const auto& form) {
        FormManager::GetInstance().Push(form);
        game.Step(3);
        return form;
    };
    SpForm::partSize = 4000;
    desk.SaveIsland(0, 4321);
    const std::string saved = Stored(RSSYS_SAVE1);

    // Registered before the upload is asked for. The backup may run beside the sending below, so
    // each of the two is waited for on its own.
    VarnuBase::GetInstance().SetBackupMethod([] { return RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1); }, 0);
    VarnuBase::BackupUploadReserve();
    desk.Send(SAVE_1);
    game.StepUntil([] { return VarnuBase::GetLastBackupTime() > 0; });

    // Emptied so that the comparison after it proves that the transfer brought the save back; the
    // migration below is tested the same way.
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, {});
    EXPECT_EQ(desk.Receive(), ARRIVED);
    EXPECT_TRUE(Stored(RSSYS_SAVE1) == saved);

    open(MigrationForm::CreateMigration())->ThreadStart(MigrationForm::THMODE_MIG_START, "");
    game.StepUntil(MigrationForm::IsMigrationStart);
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SAVE1, {});
    open(MigrationForm::CreateMigration())->ThreadStart(MigrationForm::THMODE_MIG_READ, "MOVE1");
    // Reading a migration ends in a restart of the game, so the title has to be reached again
    // before the record is compared.
    game.StepUntil(MigrationForm::GetMigrationReboot);
    game.StepToTitle();
    EXPECT_TRUE(Stored(RSSYS_SAVE1) == saved);

    const auto deletion = open(MakeRef<AccountDeleteForm>(AccountDeleteForm::TYPE_GAME_ACCOUNT, "2", "",
                                                          LibraryFormBase::ID_DLGCMD, LibraryFormBase::ID_SWITCH));
    // Says yes on each page before the one that deletes. That page is left without a key once the
    // work is done, and no system record remains.
    for (int page = 0; page < AccountDeleteForm::PAGE_3_DELETE; page++) {
        deletion->SetTouchValue(LibraryFormBase::VALUE_SELECT, AccountDeleteForm::SELECT_YES);
        game.Press(Keys::Select);
    }
    game.StepUntil([&] { return deletion->GetPage() == AccountDeleteForm::PAGE_4_EXIT; });
    EXPECT_EQ(RecordStore(RS_SYSTEM).GetNumRecords(), 0);
}

TEST(SupportForm, IsNotOfferedWithoutAServer) {
    const RunningGame game(RunningGame::AT_BOOT);
    // Both hooks are unset without a server, so Desk::Open(), which calls the first, needs one.
    EXPECT_FALSE(IApplication::CreateSupportForm || Main::CreateReportForm);
}

}  // namespace
}  // namespace sorel::game

/*
 * Moves an island and its user from one data folder to another, and checks a migration that is
 * called off and downloads that fail. Device joins a server, a game and a form with the
 * migration's button, and its Send and Receive walk through the dialogs from there. Each Device
 * has a server of its own, so the data that one uploads is carried into the next by hand. The
 * separate starts keep the folders apart, and the last one returns to the first folder to see the
 * old device closed.
 */
#include <gtest/gtest.h>

#include "DeviceDialogs.h"
#include "ProgramStart.h"
#include "Swallowed.h"
#include "game/online/ServedGame.h"
#include "game/online/VarnuService.h"
#include "game/online/migration/MigrationForm.h"
#include "game/online/migration/MyMigration.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "host/Files.h"
#include "host/dialogs/TextEntry.h"
#include "server/scripts/Accounts.h"
#include "server/scripts/Transfers.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

using server::Migrations;

// A form that offers the migration.
struct Host : MyFormBase {
    Host() : MyFormBase(FORMID_DEBUG) {}
    bool Update() override {
        // The negated result of the migration's Update: true while the migration keeps this form
        // from going on. Send waits for that.
        held = !MyMigration::GetInstance().Update(*this);
        return true;
    }
    void Draw(Graphics& g) override {
        if (MyMigration::GetInstance().Draw(g)) Migration::DrawButton(g, 100, 100);
    }
    bool OnTouchEvent(TouchEvent& event) override { return Migration::OnTouchEvent(event); }
    bool held = false;
};

struct Device {
    // The comma expression sets the next user's number before the game is built from the server,
    // so the game's user gets it. This relies on the server being declared ahead of the game,
    // because members are initialised in the order of their declaration.
    explicit Device(int userId = 100001) : game((server.State<server::Accounts>().nextUserId = userId, server)) {
        FormManager::GetInstance().Push(host);
        game.Step(3);
    }
    void SaveIsland(int slot, int64_t money) {
        SavePlayedIsland({.slot = slot, .money = money});
        // The island was only needed for its record, so the running state lets go of it again.
        game.State().DropGame();
    }
    void AwaitDialog() {
        game.StepUntil([&] { return game.TopScreen() != nullptr; });
        game.Step(10);
    }
    // The first Select takes the preselected choice, to send, and the second confirms the dialog
    // that follows. The method returns once the migration holds the host form.
    void Send() {
        game.Tap(100, 100);
        game.Press(Keys::Select);
        AwaitDialog();
        game.Press(Keys::Select);
        game.StepUntil([&] { return host->held; });
    }
    // Up leads to the choice to receive, and the code must be set before Select opens the entry.
    // Nothing is awaited here, because callers expect different ends: a reboot or an error dialog.
    void Receive(const std::string& code) {
        game.Tap(100, 100);
        game.Press(Keys::Up);
        host::TextEntry::Answer(code);
        game.Press(Keys::Select);
    }
    // On a fresh server this also creates the entry, so a receiver's test can fill in data that
    // was never uploaded there.
    Migrations::Move& Move() { return server.State<Migrations>().moves["MOVE1"]; }

    server::TestServer server;
    DeviceDialogs dialogs;
    ServedGame game;
    Ref<Host> host = MakeRef<Host>();
};

TEST(Migration, TheIslandAndTheUserGoOnInAnotherDataFolder) {
    const std::string sent = AskOneStart([] {
        Device old;
        old.SaveIsland(0, 4321);
        old.Send();
        EXPECT_EQ(MyMigration::GetInstance().GetCode(), "MOVE1");
        return old.Move().data;
    });
    const auto receive = [&] {
        // A number other than the sender's 100001, so the login checked below can't match by
        // chance.
        Device other(7);
        // The receiver's own island lies in slot 1, the sent one in slot 0. The first has to
        // survive, which SAVE2_MONEY shows with "55", and the second has to arrive with 4321.
        other.SaveIsland(1, 55);
        other.Move().data = sent;
        other.Receive("MOVE1");
        other.game.StepUntil(MigrationForm::GetMigrationReboot);
        other.game.StepToTitle();
        EXPECT_EQ(other.Move().state, Migrations::COMPLETED);
        EXPECT_EQ(other.server.Requests("login.php").back()["userid"], "100001");
        EXPECT_FALSE(Migration::IsMigrationStarted());
        const Property& system = *other.game.State().sysSave_;
        EXPECT_EQ(system.ints[SYSSAVEI_AUTO1_DATE], EMPTY_SLOT) << "that record didn't come along";
        EXPECT_EQ(system.strs[SYSSAVES_SAVE2_MONEY], "55");
        other.game.Continue();
        EXPECT_EQ(other.game.GetPlayer().GetMoney(), 4321);
        other.game.StepIsland(20);
    };
    RunOneStart(receive, host::Files::Root() + "/other");
    // Back in the first folder, where the migration is still under way: the form is held from the
    // start, before the server has been asked.
    RunOneStart([] {
        Device old;
        old.Move().state = Migrations::COMPLETED;
        EXPECT_TRUE(old.host->held);
        // The old device doesn't ask at once. No request may go out during these 190 steps, and
        // the completed state is found soon after them.
        old.game.Step(190);
        EXPECT_TRUE(old.server.Requests("migration.php").empty());
        old.game.StepUntil([] { return MyMigration::GetInstance().GetState() == Migration::STATE_COMPLETED; }, 40);
    });
}

TEST(Migration, CanBeCalledOff) {
    Device old;
    ExpectSwallowed("A migration");
    old.Send();
    old.server.AnswerOnce("migration.php", server::Reply::Status(500));
    // The first request came from Send. The second is the look at the state that gets the 500 set
    // above.
    old.game.StepUntil([&] { return old.server.Requests("migration.php").size() == 2; });
    old.game.Step(5);
    EXPECT_EQ(old.game.Top(), old.host) << "a failed look at the state is silent";
    old.game.Press(Keys::Soft2);
    old.AwaitDialog();
    // The dialog opens on the answer that keeps the migration, so Left has to come before Select.
    old.game.Press(Keys::Left);
    old.game.Press(Keys::Select);
    old.game.StepUntil([&] { return !Migration::IsMigrationStarted() && old.game.Top() == old.host; });
    EXPECT_EQ(old.Move().state, Migrations::NONE);
}

TEST(Migration, AWrongDownloadNeitherClosesTheOldDeviceNorChangesThisOne) {
    Device device;
    ExpectSwallowed("A migration");
    device.SaveIsland(0, 4321);
    const Bytes own = RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1);
    const Bytes record = RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SYSSAVE);
    const std::string system = server::WithLength({record.begin(), record.end()});
    const std::string wrong = "Something went wrong.\n102";
    // The first three cases are refused for their data: the system record without an island, the
    // same with a junk record behind it, and text that is no transfer at all. In the last the code
    // itself is unknown, so the data, which is stored under MOVE1, plays no part.
    for (const auto& [code, data, message] : {std::tuple<std::string, std::string, std::string>{"MOVE1", system, wrong},
                                              {"MOVE1", system + server::WithLength("junk"), wrong},
                                              {"MOVE1", "ZIPjunk", wrong},
                                              {"MOVE2", "", "No such data code."}}) {
        device.Move().data = data;
        device.Receive(code);
        device.AwaitDialog();
        EXPECT_EQ(device.game.TopScreen()->text_, message);
        device.game.Press(Keys::Select);
        device.game.Step(3);
        device.game.Press(Keys::Soft2);
        device.game.Step(3);
        // An assertion that ends the test, because the next round taps the host's button and needs
        // it on top.
        ASSERT_EQ(device.game.Top(), device.host);
        // The move stays open, so the old device may still go on with it or another attempt may be
        // made.
        EXPECT_EQ(device.Move().state, Migrations::STARTED);
        EXPECT_EQ(RecordStore::ReadRecord(RS_SYSTEM, RSSYS_SAVE1), own);
    }
}

}  // namespace
}  // namespace sorel::game

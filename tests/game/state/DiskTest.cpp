// A disk that is full or read-only: the player is told why and plays on, and the old save stays.
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "DeviceDialogs.h"
#include "ProgramStart.h"
#include "Swallowed.h"
#include "game/RunningGame.h"
#include "game/online/LanguageTitle.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "host/Files.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

namespace fs = std::filesystem;

// OLD_MONEY is in the save made before the trouble, NEW_MONEY in the game that meets it, so the
// sum read back tells which save survived.
constexpr int OLD_MONEY = 111, NEW_MONEY = 222;

// A write stops in the middle of any record.
void SetFull(bool full) {
    // By default this signal kills a process that passes its file size limit. Ignored, it lets the
    // write fail with an error that can be reported.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit moves, so it can be raised again as far as the hard one. At 100 bytes a
    // longer record is cut off.
    limit.rlim_cur = full ? 100 : limit.rlim_max;
    ASSERT_EQ(setrlimit(RLIMIT_FSIZE, &limit), 0);
}

// Nothing is refused to root, so he writes as somebody else meanwhile.
void SetReadOnly(bool readOnly) {
    constexpr uid_t NOBODY = 65534;
    // Back to the real user first, since NOBODY couldn't change the permissions of files that
    // aren't his. The real user id stays root, which is what allows the return.
    ASSERT_EQ(seteuid(getuid()), 0);
    const auto mode = static_cast<fs::perms>(readOnly ? 0555 : 0755);
    fs::permissions(host::Files::Root(), mode);
    for (const fs::path& entry : fs::recursive_directory_iterator(host::Files::Root())) fs::permissions(entry, mode);
    ASSERT_EQ(seteuid(readOnly && getuid() == 0 ? NOBODY : getuid()), 0);
}

struct Trouble {
    const char* name;
    void (*set)(bool);
    const char* reason;
};

struct Disk : testing::TestWithParam<Trouble> {
    // The expected message is announced before the trouble starts. In the tests below each ASSERT
    // waits until after Recover, so an early exit there doesn't leave the disk in trouble.
    void Fail() {
        ExpectSwallowed(GetParam().reason);
        GetParam().set(true);
    }
    void Recover() { GetParam().set(false); }
    bool NamesReason(const std::string& text) { return text.find(GetParam().reason) != std::string::npos; }

    // A separate start has nothing in memory, so both the slot's label and the loaded game come
    // from the disk.
    static void ExpectSavedMoney(int money) {
        RunOneStart([&] {
            RunningGame game;
            for (const bool automatic : {false, true}) {
                EXPECT_EQ(game.State().sysSave_->strs[SlotMoney(0, automatic)], std::to_string(money));
                game.State().LoadGame(0, automatic);
                EXPECT_EQ(game.GetPlayer().GetMoney(), money);
            }
        });
    }
};

std::string SaveByHand(RunningGame& game) {
    game.Press(Keys::Soft1);
    // DONE is also reached when the save fails; the text then holds the reason. It is copied
    // before PassWindows closes the window.
    game.StepUntil([&] { return game.TopScreen() && game.TopScreen()->saveState_ == SubForm::SAVE_STATE_DONE; }, 20);
    const std::string text = game.TopScreen()->text_;
    game.PassWindows();
    return text;
}

TEST_P(Disk, ASaveByHandSaysWhyItFailedAndCanBeTriedAgain) {
    RunOneStart([&] {
        RunningGame game(PlayedIsland{.hour = 9, .money = OLD_MONEY});
        const Bytes old = AppData::ReadGameRecord(0, true).ToByteArray();
        game.GetPlayer().money_ = NEW_MONEY;
        Fail();
        const std::string text = SaveByHand(game);
        game.StepIsland(20);
        Recover();
        EXPECT_TRUE(NamesReason(text)) << text;
        EXPECT_EQ(AppData::ReadGameRecord(0, true).ToByteArray(), old);
        EXPECT_EQ(SaveByHand(game), "ゲームセーブ完了");
    });
    ExpectSavedMoney(NEW_MONEY);
}

TEST_P(Disk, AnAutomaticSaveTellsOnceWhyItFailsAndIsTriedAgainEachHour) {
    RunOneStart([&] {
        RunningGame game(PlayedIsland{.hour = 7, .minute = 55, .money = OLD_MONEY});
        const int& second = game.State().save_->ints[SAVEI_SEC];
        const auto playUntil = [&](int hour) {
            while (second < hour * TIME_HOUR) game.StepIsland(1);
            game.StepIsland(3);
        };
        DeviceDialogs dialogs;
        game.GetPlayer().money_ = NEW_MONEY;
        Fail();
        // From 7:55 to 9:00 the hour strikes twice, at 8 and at 9, yet only one dialog may be
        // shown.
        playUntil(9);
        Recover();
        ASSERT_EQ(dialogs.shown.size(), 1U);
        EXPECT_TRUE(NamesReason(dialogs.shown[0])) << dialogs.shown[0];
        // The slot's label must keep the old sum, or it would promise a save that was never
        // written.
        EXPECT_EQ(game.State().sysSave_->strs[SlotMoney(0, true)], std::to_string(OLD_MONEY));
        playUntil(10);
    });
    ExpectSavedMoney(NEW_MONEY);
}

TEST_P(Disk, AGameCanBeOpenedAndItsWindowTellsWhyItClosesUnsaved) {
    RunOneStart([] { RunningGame game(PlayedIsland{.hour = 9, .money = OLD_MONEY}); });
    RunOneStart([&] {
        RunningGame game;
        DeviceDialogs dialogs;
        // The trouble begins before the save is opened, so loading must not depend on writing.
        Fail();
        game.Continue();
        game.Step(10);
        EXPECT_EQ(game.GetPlayer().GetMoney(), OLD_MONEY);
        FormManager::GetInstance().ShowTerminationDialog();
        game.Step(2);
        Recover();
        ASSERT_EQ(dialogs.shown.size(), 1U);
        EXPECT_TRUE(NamesReason(dialogs.shown[0])) << dialogs.shown[0];
    });
}

TEST_P(Disk, TheEndingKeepsItsCarryOverForLater) {
    RunOneStart([&] {
        RunningGame game(PlayedIsland{.hour = 9, .money = 1'000'000});
        DeviceDialogs dialogs;
        FormManager::GetInstance().Push(MakeRef<SubForm>(SubForm::TYPE_CLEARPOINT));
        Fail();
        game.Step(2);
        game.PassWindows();
        EXPECT_EQ(dialogs.shown.size(), 1U);
        Recover();
        // With the disk back, the frames that follow must store the carry-over, which the next
        // start then finds.
        game.StepIsland(300);
    });
    RunOneStart([] {
        RunningGame game;
        EXPECT_GT(game.State().GetHighScore(), 0);
        EXPECT_FALSE(game.State().SystemBlock(SYSSAVEB_MAIN_MEMBAR).empty());
        EXPECT_TRUE(RecordStore::ExistBackup(RS_SYSTEM, RSSYS_SYSSAVE));
    });
}

TEST_P(Disk, TheTitlesLanguagesCanBeLookedAt) {
    RunOneStart([&] {
        RunningGame game;
        DeviceDialogs dialogs;
        // The menu is up before the trouble begins, so only looking at the languages and going
        // back is tested, and that must open no dialog.
        WaitForTitleMenu(game);
        Fail();
        TapLanguageButton(game);
        EXPECT_EQ(game.Top()->GetId(), FormBase::FORMID_LANGUAGESELECT);
        game.Press(Keys::Soft2);
        game.Step(4);
        Recover();
        EXPECT_EQ(game.Top(), game.State().frmTitle_);
        EXPECT_TRUE(dialogs.shown.empty());
    });
}

TEST_P(Disk, AStartEndsWithTheReason) {
    RunOneStart([] { RunningGame game(PlayedIsland{.money = OLD_MONEY}); });
    RunOneStart([&] {
        setenv("ALSOFT_DRIVERS", "null", 1);  // a sound server's client needs files of its own
        RunningGame game(RunningGame::AT_BOOT);
        DeviceDialogs dialogs;
        Fail();
        // The reason can come as a window in the game or as a device dialog before the game ends.
        // A window's text is added to the dialogs, so one check serves both.
        game.StepUntil([&] { return game.TopScreen() || game.HasEnded(); });
        Recover();
        if (const Ref<SubForm> message = game.TopScreen()) {
            dialogs.shown.push_back(message->text_);
            game.Step(20);
            game.SavePicture(std::string("disk-") + GetParam().name);
            game.Press(Keys::Select);
            game.StepUntil([&] { return game.HasEnded(); }, 20);
        }
        ASSERT_EQ(dialogs.shown.size(), 1U);
        EXPECT_TRUE(NamesReason(dialogs.shown[0])) << dialogs.shown[0];
    });
    ExpectSavedMoney(OLD_MONEY);
}

// The reasons are the system's texts for EFBIG and EACCES, which the game must pass on to the
// player.
INSTANTIATE_TEST_SUITE_P(Trouble, Disk,
                         testing::Values(Trouble{"Full", SetFull, "File too large"},
                                         Trouble{"ReadOnly", SetReadOnly, "Permission denied"}),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace sorel::game

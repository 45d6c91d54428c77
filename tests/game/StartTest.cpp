/*
 * Follows the game from boot to title to island, and checks what survives a restart: saves, the
 * list of slots, the high score and the last error. A test that needs several starts runs them one
 * after another in AskOneStart or RunOneStart, and hands a string from one to the next where they
 * have to be compared. Between two starts it may damage the stored files. Failures that the game
 * is meant to absorb are announced with ExpectSwallowed before they can happen.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "ProgramStart.h"
#include "Swallowed.h"
#include "codec/ByteArrayOutputStream.h"
#include "game/RunningGame.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/BootForm.h"
#include "game/screens/start/TitleForm.h"
#include "game/subscreens/SubForm.h"
#include "host/FailureReport.h"
#include "host/Files.h"
#include "host/dialogs/Dialogs.h"
#include "host/java/JavaTable.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

// Reads the system record as it is held in memory, while Record below reads what is stored.
int SystemInt(int place) { return AppData::GetInstance().sysSave_->ints[place]; }
std::string SystemText(int place) { return AppData::GetInstance().sysSave_->strs[place]; }
Bytes Record(int id) { return RecordStore::ReadRecord(RS_SYSTEM, id); }

std::string FileOfRecord(int id) {
    return Storage::Open(Storage::MEDIA_RECORDSTORE, true)->Folder() + "/" + RecordStore::GetFileName(RS_SYSTEM, id);
}

// What each inhabitant is doing, with all the counters of its script.
std::string Inhabitants(const AppData& apdat) {
    ByteArrayOutputStream os;
    for (const Vector<Ref<Human>>& list : apdat.humans_) {
        for (const Ref<Human>& human : list) human->Save(os);
    }
    return {os.View().begin(), os.View().end()};
}

// Ten frames go by before each key, so that the screen opened by the previous one can settle. The
// island's form is looked for as the down form and not as the top one, since a new game may
// already show a window above it.
void LeaveTitle(RunningGame& game, std::initializer_list<Keys> keys) {
    for (const Keys key : keys) {
        game.Step(10);
        game.Press(key);
    }
    game.StepUntil([&] { return FormManager::GetInstance().GetDownForm() == game.State().frmGame_; }, 10);
}

TEST(Start, LeadsFromTheTitleToAnIslandThatSavesItselfAndIsContinued) {
    const std::string atEight = AskOneStart([] {
        RunningGame game;
        AppData& apdat = game.State();
        EXPECT_EQ(SystemInt(SYSSAVEI_BOOT_COUNT), 1);
        LeaveTitle(game, {Keys::Select, Keys::Select, Keys::Select, Keys::Up, Keys::Select});
        EXPECT_EQ(game.GetPlayer().GetMoney(), 50);
        EXPECT_EQ(game.GetPlayer().researchPoint_, (Array<int>{30, 30, 5}));
        EXPECT_EQ(apdat.humans_[HUMAN_RESIDENT].Size(), 1);
        EXPECT_EQ(apdat.humans_[HUMAN_ENEMY].Size(), 1);
        // The time is packed in decimal as year, month, hour and minute, with two digits for each
        // after the year: year 1, month 04, 07:00 gives 1040700.
        EXPECT_EQ(apdat.GetSaveTime(), 1040700);
        // Starting a new game saves nothing yet; the first save has to come by itself in the loop
        // below.
        EXPECT_TRUE(Record(RSSYS_SAVE1).empty());
        game.Step(60);
        game.SavePicture("start-talk");

        // Confirms the opening talks and plays on until the slot has a date. The bound of 300
        // keeps a save that never comes from hanging the test; the expectations after the loop
        // then fail.
        for (int step = 0; step < 300 && SystemInt(SYSSAVEI_SAVE1_DATE) == EMPTY_SLOT; step++) {
            game.PassWindows();
            game.Step();
        }
        game.SavePicture("start-island");
        EXPECT_FALSE(Record(RSSYS_SAVE1).empty());
        // That one save fills both records of the slot with the same bytes.
        EXPECT_EQ(Record(RSSYS_AUTO1), Record(RSSYS_SAVE1));
        EXPECT_EQ(SystemInt(SYSSAVEI_SAVE1_DATE), 1040800);
        EXPECT_EQ(SystemInt(SYSSAVEI_SAVE2_DATE), EMPTY_SLOT);
        // Taken at the moment of the save, so that the next start can compare the loaded
        // inhabitants with it, script counters included.
        return Inhabitants(apdat);
    });

    RunOneStart([&] {
        RunningGame game;
        AppData& apdat = game.State();
        EXPECT_EQ(SystemInt(SYSSAVEI_BOOT_COUNT), 2);
        EXPECT_EQ(SystemText(SYSSAVES_SAVE1_NAME), "Eversummer");
        // Loading and saving again without a frame in between must give back the same bytes; a
        // field that only one of the two directions handles would show here.
        const Bytes saved = Record(RSSYS_SAVE1);
        apdat.LoadGame(0, false);
        EXPECT_EQ(Inhabitants(apdat), atEight);
        apdat.SaveGame(false);
        EXPECT_EQ(Record(RSSYS_SAVE1), saved);
        // The game was loaded directly while the title was on top, so it is dropped before the
        // title's own menus load one.
        apdat.DropGame();

        LeaveTitle(game, {Keys::Select, Keys::Select, Keys::Up, Keys::Select});  // the automatic save
        EXPECT_EQ(apdat.GetSaveTime(), 1040800);
        game.StepIsland(100);
        // Five frames make a minute of the game, so 100 frames lead from 08:00 to 08:20.
        EXPECT_EQ(apdat.GetSaveTime(), 1040820);
    });
}

TEST(Start, ShowsItsProgressWhileItLoads) {
    // The usual constructor returns only at the title, when the states looked for here have
    // already passed.
    RunningGame game(RunningGame::AT_BOOT);
    BootForm& boot = *game.State().frmBoot_;
    game.StepUntil([&] { return boot.state_ == BootForm::STATE_LOAD && boot.loadCnt_ > 0; });
    game.SavePicture("boot-load");
    game.StepUntil([&] { return boot.state_ == BootForm::STATE_REGIST; });
    game.SavePicture("boot-regist");
    EXPECT_EQ(boot.loadCnt_, boot.loadMax_);
}

TEST(Start, EndsWithAMessageWhenTheTablesAreDamaged) {
    namespace fs = std::filesystem;
    // The damage is done to a copy below the test's own root, so the package that other tests read
    // stays whole.
    const fs::path package = host::Files::Root() + "/package";
    fs::copy(host::Files::PackageFolder(), package, fs::copy_options::recursive);
    // Each file whose name starts with skill.dat is cut to 10 bytes, whatever follows in the name.
    for (const fs::path& file : fs::recursive_directory_iterator(package)) {
        if (file.filename().string().starts_with("skill.dat")) fs::resize_file(file, 10);
    }
    // Must come before the game is made, because the boot reads the tables from this folder.
    host::Files::SetPackageFolder(package);
    ExpectSwallowed("The game can't start");

    RunningGame game(RunningGame::AT_BOOT);
    game.StepUntil([&] { return game.TopScreen() != nullptr; });
    game.Step(30);
    game.SavePicture("boot-error");
    // Confirming the message ends the game; there is no way on to the title.
    game.Press(Keys::Select);
    game.StepUntil([&] { return game.HasEnded(); }, 20);
}

TEST(PlayedIsland, IsWhatWasAskedForAndLivesOn) {
    constexpr int HUT = 43, PEN = 46, TILLY = 1, TEACRAB = 1;
    RunningGame game(PlayedIsland{.year = 2,
                                  .month = 9,
                                  .hour = 12,
                                  .wood = 44,
                                  .allAreasOpen = true,
                                  .buildings = {{HUT}, {PEN}},
                                  .residents = {TILLY},
                                  .monsters = {TEACRAB},
                                  .flags = {Player::FLAG_WORLD_MAP_OK}});
    AppData& apdat = game.State();
    EXPECT_EQ(apdat.GetSaveTime(), 2091200);
    EXPECT_EQ(game.GetPlayer().GetResearchPoint(Player::WOOD), 44);
    EXPECT_TRUE(game.GetPlayer().CheckEventFlag(Player::FLAG_WORLD_MAP_OK));
    // Index 0 holds the player's own character or the first companion, so the one asked for is at
    // index 1. It has a house because the buildings stood before it looked for one.
    for (const int list : {HUMAN_RESIDENT, HUMAN_ENEMY}) {
        ASSERT_EQ(apdat.humans_[list].Size(), 2);
        EXPECT_NE(apdat.humans_[list][1]->GetHouseChip(), nullptr);
    }
    game.StepIsland(300);
    game.SavePicture("played-island");
    // 300 frames at five to the minute are one hour, from 12:00 to 13:00.
    EXPECT_EQ(apdat.GetSaveTime(), 2091300);
}

TEST(Start, ASecondBootDropsTheGameBeforeItReplacesTheTables) {
    RunningGame game(PlayedIsland{.money = 700});
    AppData& apdat = game.State();
    FormManager::GetInstance().ChangeCurrentForm(apdat.frmBoot_);
    game.StepUntil([&] { return game.Top() == apdat.frmTitle_; });
    // By the time the title shows, nothing of the old game may be left that could still point into
    // the replaced tables.
    EXPECT_EQ(apdat.save_, nullptr);
    EXPECT_EQ(apdat.player_, nullptr);
    // The island is still in its slot, so it can be loaded against the new tables.
    game.Continue();
    game.StepIsland(20);
    EXPECT_EQ(game.GetPlayer().GetMoney(), 700);
}

// It is gone after a deletion that was cut short.
TEST(Start, ADamagedEmptyOrMissingSystemRecordDoesNotHideTheSaves) {
    // The order matters: from EMPTY on there are no contents left, which the comparison below
    // relies on.
    enum Damage { CHANGED, NEGATIVE_LENGTH, EMPTY, GONE };
    for (const Damage damage : {CHANGED, NEGATIVE_LENGTH, EMPTY, GONE}) {
        const bool empty = damage >= EMPTY;
        const std::string file = AskOneStart([&] {
            RunningGame game;
            SavePlayedIsland({.slot = 1, .year = 3, .hour = 15, .minute = 25, .money = 1234});
            const Bytes oneText = {0, 0, 0, 1, 0, 0, 0, 3, 0, 0, 0, 1, 0xFF, 0xFF, 0xFF, 0xF0};
            // This damage goes through the record store, unlike the others, which change the file
            // itself after the program has ended.
            if (damage == NEGATIVE_LENGTH) RecordStore::WriteRecord(RS_SYSTEM, RSSYS_SYSSAVE, oneText);
            return FileOfRecord(RSSYS_SYSSAVE);
        });
        Bytes damaged = *host::Files::Read(file);
        // Flips a single bit and leaves the length of the file as it was.
        if (damage == CHANGED) damaged[40] ^= 1;
        host::Files::Write(file, empty ? Bytes() : damaged);
        if (damage == GONE) host::Files::Delete(file);

        RunOneStart([&] {
            // Only a record with contents is set aside with a report; none is expected for an
            // empty or a missing one.
            if (!empty) ExpectSwallowed("The system record is set aside");
            RunningGame game;
            EXPECT_EQ(SystemInt(SYSSAVEI_SAVE1_DATE), EMPTY_SLOT);
            for (const bool automatic : {false, true}) {
                // The slot's entry can only come from the save itself now. Year 3, month 4, 15:25
                // reads 3041520, as the minutes are kept in steps of ten.
                EXPECT_EQ(SystemInt(SlotDate(1, automatic)), 3041520);
                EXPECT_EQ(SystemText(SlotName(1, automatic)), "Eversummer");
                EXPECT_EQ(SystemText(SlotMoney(1, automatic)), "1234");
            }
            // Looking into the saves to restore the list must not leave one of them loaded.
            EXPECT_EQ(game.State().save_, nullptr);
        });
        if (!empty) {
            // The copy set aside holds the damaged bytes unchanged.
            EXPECT_EQ(host::Files::Read(file + ".damaged"), damaged);
        }
    }
}

TEST(Start, ScoresAndCarryOverOutliveADamagedOrEmptySystemRecord) {
    const std::string file = AskOneStart([] {
        RunningGame game(PlayedIsland{.money = 1234});
        // The order of these calls makes the two sources distinguishable. SaveNextGame runs while
        // the high score is 4321; 9999 and the music level 1 are set afterwards and reach the
        // system record only. Reading 4321 later therefore proves that the value came from the
        // copy.
        game.State().SetHighScore(4321);
        game.State().SaveNextGame();
        game.State().SetHighScore(9999);
        game.State().sysSave_->ints[SYSSAVEI_BGM_LEVEL] = 1;
        game.State().SaveSystem();
        return FileOfRecord(RSSYS_SYSSAVE);
    });
    Bytes damaged = *host::Files::Read(file);
    damaged[40] ^= 1;
    // Each round damages the file anew, since the start of the round before may have written a
    // good record again.
    for (const Bytes& stored : {damaged, Bytes()}) {
        host::Files::Write(file, stored);
        RunOneStart([&] {
            if (!stored.empty()) ExpectSwallowed("The system record is set aside");
            RunningGame game;
            EXPECT_EQ(game.State().GetHighScore(), 4321);
            EXPECT_FALSE(game.State().SystemBlock(SYSSAVEB_MAIN_MEMBAR).empty());
            EXPECT_EQ(SystemInt(SYSSAVEI_BGM_LEVEL), 3) << "nothing else comes from the copy";
            EXPECT_EQ(SystemText(SYSSAVES_SAVE1_MONEY), "1234");
            // The first key at the title brings up a window about what was restored, and the
            // second closes it.
            game.Press(Keys::Select);
            game.StepUntil([&] { return game.TopScreen() != nullptr; }, 20);
            game.Step(10);
            game.SavePicture("title-restored");
            game.Press(Keys::Select);
            game.StepUntil([&] { return !game.TopScreen(); }, 20);
        });
    }
    // One start later the window doesn't come back, and the score is still the restored one.
    RunOneStart([] {
        RunningGame game;
        game.Press(Keys::Select);
        game.Step(10);
        EXPECT_FALSE(game.TopScreen());
        EXPECT_EQ(game.State().GetHighScore(), 4321);
    });
}

// The messages of the device's dialogs, which are all answered with OK.
std::vector<std::string>& WatchDialogs() {
    // Static, because the handler stays in the table after this function returns. The caller holds
    // a reference and so sees messages that arrive later.
    static std::vector<std::string> messages;
    host::JavaTable::Set("varnu.android.plugin.Utility#showDialog", [](const host::JavaArguments& arguments) {
        messages.push_back(arguments[2].As<std::string>());
        return host::JavaValue(int{host::Dialogs::OK});
    });
    return messages;
}

TEST(Start, AnErrorInAFrameIsShownAndStandsInTheRecordAfterARestart) {
    // A form that throws in its first update; its ToString is what the error text lists for it.
    struct Failing : FormBase {
        Failing() : FormBase(FORMID_DEBUG) {}
        bool Update() override { throw InvalidOperationException("the coconut fell"); }
        std::string ToString() override { return "Failing"; }
    };
    RunOneStart([] {
        ExpectSwallowed("the coconut fell");
        RunningGame game(PlayedIsland{});
        const std::vector<std::string>& dialogs = WatchDialogs();
        // Nearly fills the error text, which holds 1024 characters. The message and the first
        // form's name alone add 26 to these 1000, so the oldest characters must give way.
        game.State().sysSave_->strs[SYSSAVES_ERROR] = std::string(1000, '.');
        AppData::Push(MakeRef<Failing>());
        game.StepUntil([&] { return game.HasEnded(); }, 10);
        // The error is shown once, although the loop might have gone on to further frames.
        ASSERT_EQ(dialogs.size(), 1U);
        EXPECT_TRUE(dialogs[0].starts_with("An error occurred.")) << dialogs[0];
        EXPECT_NE(dialogs[0].find("Details: " + host::Files::Root() + "/last-error.txt"), std::string::npos)
            << dialogs[0];
        EXPECT_EQ(host::FailureReport::ExitCode(), 1);
    });
    RunOneStart([] {
        RunningGame game;
        const std::string errors = SystemText(SYSSAVES_ERROR);
        EXPECT_EQ(errors.size(), 1024U);
        // The message is followed by the names of the open forms, from the island's at the bottom
        // to the failing one at the end.
        EXPECT_NE(errors.find("the coconut fell:GamemForm"), std::string::npos) << errors;
        EXPECT_TRUE(errors.ends_with("\nFailing\n")) << errors;
    });
}

}  // namespace

}  // namespace sorel::game

/*
 * Goes from the title into the language list and checks what a choice, a cancel and an export
 * leave behind. The tests open the list by a tap, apart from one that gets there by keys, and step
 * the game between inputs so that forms can open and close. A change of language passes through
 * the boot form and back to the title, with the saved game still in the record store. That the
 * choice outlasts the program is checked by a second RunOneStart, so the order of the two starts
 * matters.
 */
#include "game/online/LanguageForm.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "ProgramStart.h"
#include "base/java/JString.h"
#include "base/runtime/Config.h"
#include "game/online/LanguageTitle.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/data/Enemy.h"
#include "host/Files.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

TEST(LanguageButton, ChangesTheLanguageAndASavedGameGoesOnInIt) {
    RunOneStart([] {
        RunningGame game(PlayedIsland{.year = 3, .money = 4321});
        const std::string english = game.State().enemyList_[1].name_;
        // Both records are compared byte for byte after the change, which must leave the saved
        // games as they were.
        const Bytes manual = RecordStore::ReadRecord(0, 1), automatic = RecordStore::ReadRecord(0, 3);
        FormManager::GetInstance().ChangeCurrentForm(game.State().frmTitle_);
        WaitForTitleMenu(game);
        game.SavePicture("language-button");
        TapLanguageButton(game);
        ASSERT_EQ(game.Top()->GetId(), FormBase::FORMID_LANGUAGESELECT);
        game.SavePicture("language-list");
        // The list opens on the language in use, English, and Japanese is the row below it.
        game.Press(Keys::Down);
        game.Press(Keys::Select);
        game.StepUntil([&] { return game.Top() == game.State().frmBoot_; }, 10);
        WaitForTitleMenu(game);
        game.SavePicture("language-changed");
        EXPECT_TRUE(Language::Japanese());
        // Enemy names come from translated data, so a different name shows that the state was
        // loaded again in the new language.
        EXPECT_NE(game.State().enemyList_[1].name_, english);
        EXPECT_EQ(RecordStore::ReadRecord(0, 1), manual);
        EXPECT_EQ(RecordStore::ReadRecord(0, 3), automatic);

        game.Continue();
        game.StepIsland(40);
        game.SavePicture("language-island");
        EXPECT_EQ(game.GetPlayer().GetMoney(), 4321);
    });
    RunOneStart([] {
        const RunningGame game;
        EXPECT_TRUE(Language::Japanese());
    });
}

TEST(LanguageButton, TheLanguageInUseAndACancelChangeNothing) {
    RunningGame game;
    // Select confirms the row that is already in use and Soft2 leaves the list. Both have to end
    // on the same title, without a boot.
    for (const Keys key : {Keys::Select, Keys::Soft2}) {
        TapLanguageButton(game);
        ASSERT_EQ(game.Top()->GetId(), FormBase::FORMID_LANGUAGESELECT);
        game.Press(key);
        game.Step(4);
        EXPECT_EQ(game.Top(), game.State().frmTitle_);
        EXPECT_TRUE(game.State().frmTitle_->scene_->IsAtRest());
        EXPECT_TRUE(Language::English());
    }
}

TEST(LanguageButton, IsReachedByKeysToo) {
    RunningGame game;
    WaitForTitleMenu(game);
    game.Press(Keys::Left);
    game.Step(2);
    game.SavePicture("language-by-keys");
    game.Press(Keys::Select);
    game.Step(3);
    EXPECT_EQ(game.Top()->GetId(), FormBase::FORMID_LANGUAGESELECT);
}

// Every formula of the template has to give the text back that it stands for.
TEST(LanguageButton, AnExportedTemplateIsAPackThatSaysWhatTheGameSays) {
    const std::filesystem::path work = host::Files::Root() + "/a/b";
    // The folder has to exist first, because current_path throws for a missing one.
    std::filesystem::create_directories(work);
    std::filesystem::current_path(work);
    RunningGame game;
    const JarInflater tables(Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat").value());
    std::map<std::string, std::string> english;
    const auto read = [&](const std::string& file) { return JString::New(tables.GetData(file).value()); };
    for (const std::string& entry : tables.GetFiles()) {
        // These texts are read before the pack is set. The same function reads them again
        // afterwards, so the two sides can differ only by the pack in use.
        if (entry.starts_with("english.lproj/")) english[entry] = read(entry);
    }
    Config::DEBUG = true;
    TapLanguageButton(game);
    game.Press(Keys::Soft1);
    const Bytes pack = host::Files::Read("Localize/Sorel.csv").value();
    EXPECT_NE(JString::New(pack).find("\"\r\n\"#"), std::string::npos);
    ASSERT_TRUE(Language::SetLanguagePack("mine", pack, false));
    // Without this floor of eleven entries, an empty map would let the loop below pass with
    // nothing compared.
    ASSERT_GT(english.size(), 10U);
    for (const auto& [file, text] : english) EXPECT_EQ(read(file), text) << file;
}

}  // namespace
}  // namespace sorel::game

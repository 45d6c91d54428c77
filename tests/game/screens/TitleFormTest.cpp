/*
 * Leads the title through keys and taps, from the intro over the menu to the save slots, and
 * checks which form or window each path reaches. The fixture starts a new game for each test.
 * Where saves are needed, SavePlayedIsland writes them before the slots are opened. In a slot the
 * manual save is marked first, and Up leads to the automatic one.
 */
#include "game/screens/start/TitleForm.h"

#include <gtest/gtest.h>

#include "Swallowed.h"
#include "game/RunningGame.h"
#include "game/ids/Sounds.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleScene.h"
#include "game/subscreens/SubForm.h"
#include "host/Files.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

struct Title : testing::Test {
    // The first Select ends the intro, the second takes the marked menu entry.
    void OpenSlots() {
        game.Press(Keys::Select);
        game.Press(Keys::Select);
    }
    void Choose(std::initializer_list<Keys> keys) {
        for (const Keys key : keys) {
            game.Press(key);
            game.Step(10);  // windows open
        }
    }
    // The values are handed to Pop as the window's answer, so their order must follow the menu's
    // entries.
    enum SaveMenu { CONTINUE, RESTART, DELETE };
    void ChooseForManualSave(SaveMenu entry) {
        Choose({Keys::Select});
        ASSERT_EQ(game.TopScreen()->type_, SubForm::TYPE_SAVE_MENU);
        game.TopScreen()->Pop(entry);
        game.Step(3);
    }
    int DateOf(bool automatic) { return game.State().sysSave_->ints[SlotDate(0, automatic)]; }

    RunningGame game;
    // Bound to a form of the game above. Members are built in the order they are declared, so game
    // must stay first.
    TitleForm& title = *game.State().frmTitle_;
};

TEST_F(Title, TheIntroTakesNoKeysAndLeadsToTheMenuWithItsMusic) {
    game.Press(Keys::Down);
    game.Step(20);
    game.SavePicture("intro-sky");
    EXPECT_EQ(game.State().oldBgmId_, RESSND_BGM_TITLE_MAE);
    game.Step(35);
    game.SavePicture("intro-pan");
    // After 55 steps the scene is still moving; after 95 it rests, and the early Down must not
    // have moved the mark.
    EXPECT_FALSE(title.scene_->IsAtRest());
    game.Step(40);
    ASSERT_TRUE(title.scene_->IsAtRest());
    EXPECT_EQ(title.selMenu_, TitleForm::MENU_START);
    ASSERT_EQ(title.scene_->objects_.size(), 3U);
    for (const TitleScene::Figure& figure : title.scene_->objects_) EXPECT_EQ(figure.x, figure.endX);
    game.StepUntil([&] { return game.State().oldBgmId_ == RESSND_BGM_TITLE_USHIRO; });
}

TEST_F(Title, CanBePlayedByTaps) {
    SavePlayedIsland({.slot = 1, .year = 2, .money = 123456});
    // The layout is 240 high and centred: a height of 320 gives top = 40, so the tap at top + 55
    // lands at 95.
    const int height = GameView::GetInstance().GetGameHeight(), top = (height - 240) / 2;
    game.Step(3);
    game.Tap(120, 120);
    ASSERT_TRUE(title.scene_->IsAtRest());
    game.Tap(46, height - 68);
    ASSERT_EQ(title.state_, TitleForm::STATE_SAVESLOT);
    game.Tap(205, top + 55);
    EXPECT_EQ(title.selectSave_, 1);
    game.SavePicture("full-slot");
    game.Tap(120, top + 105);
    game.StepUntil([&] { return game.IsOnIsland(); }, 20);
    EXPECT_EQ(game.GetPlayer().GetMoney(), 123456);
}

TEST_F(Title, AManualSaveIsBegunAgainOrContinued) {
    SavePlayedIsland({.money = 777});
    OpenSlots();
    ChooseForManualSave(RESTART);
    EXPECT_EQ(game.TopScreen()->type_, SubForm::TYPE_NEWGAME);
    Choose({Keys::Soft2});
    ChooseForManualSave(CONTINUE);
    ASSERT_TRUE(game.IsOnIsland());
    EXPECT_EQ(game.GetPlayer().GetMoney(), 777);
}

TEST_F(Title, DeletesOnlyTheManualSave) {
    SavePlayedIsland({});
    OpenSlots();
    ChooseForManualSave(DELETE);
    game.State().LoadSystem();
    EXPECT_EQ(DateOf(false), EMPTY_SLOT);
    EXPECT_NE(DateOf(true), EMPTY_SLOT);
}

TEST_F(Title, ANewGameAsksBeforeItReplacesTheSlotsOtherSave) {
    SavePlayedIsland({});
    OpenSlots();
    for (const auto& [lost, row] : {std::pair{true, Keys::Up}, {false, Keys::Down}}) {
        // Emptying one date makes that save look absent, so choosing its row offers a new game
        // that would replace the other save. The date goes back at the end of the round, as the
        // next one needs both.
        const int date = std::exchange(game.State().sysSave_->ints[SlotDate(0, lost)], EMPTY_SLOT);
        Choose({row, Keys::Select});
        ASSERT_EQ(game.TopScreen()->type_, SubForm::TYPE_DIALOG);
        game.SavePicture(lost ? "replace-manual" : "replace-automatic");
        Choose({Keys::Select});  // "No" is marked
        EXPECT_EQ(game.Top(), &title);
        Choose({Keys::Select, Keys::Left, Keys::Select});
        EXPECT_EQ(game.TopScreen()->type_, SubForm::TYPE_NEWGAME);
        Choose({Keys::Soft2});
        game.State().sysSave_->ints[SlotDate(0, lost)] = date;
    }
}

TEST_F(Title, ASaveThatCantBeDeletedStaysInSight) {
    SavePlayedIsland({});
    OpenSlots();
    const std::string file = Storage::Open(Storage::MEDIA_RECORDSTORE, true)->Folder() + "/" +
                             RecordStore::GetFileName(RS_SYSTEM, RSSYS_SYSSAVE);
    host::Files::Delete(file);
    // A folder with a file in it takes the name of the system save's record, which keeps the
    // deletion from being stored.
    host::Files::Write(file + "/in the way", {});
    ExpectSwallowed("can't be deleted");
    ChooseForManualSave(DELETE);
    EXPECT_NE(DateOf(false), EMPTY_SLOT);
    host::Files::Delete(file);
}

TEST_F(Title, ADamagedSaveIsToldAndTheTitleGoesOn) {
    SavePlayedIsland({});
    // Three bytes are too short for a save, so loading fails; save_ must stay null and the title
    // usable.
    RecordStore::WriteRecord(RS_SYSTEM, RSSYS_AUTO1, Bytes{1, 2, 3});
    OpenSlots();
    ExpectSwallowed("ロードに失敗しました");
    Choose({Keys::Up, Keys::Select});
    EXPECT_TRUE(game.TopScreen());
    EXPECT_FALSE(game.State().save_);
    game.SavePicture("load-failed");
    Choose({Keys::Select, Keys::Soft2});
    EXPECT_EQ(title.state_, TitleForm::STATE_MENU);
}

TEST_F(Title, TheExitQuestionBeginsOnNo) {
    Choose({Keys::Select, Keys::Soft2});
    game.SavePicture("exit");
    Choose({Keys::Select});
    EXPECT_FALSE(game.HasEnded());
    Choose({Keys::Soft2, Keys::Left});
    // Press, unlike Choose, adds no ten steps, since this answer ends the game.
    game.Press(Keys::Select);
    game.StepUntil([&] { return game.HasEnded(); }, 40);
}

}  // namespace
}  // namespace sorel::game

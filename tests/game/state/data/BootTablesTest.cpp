/*
 * Checks that booting fills the tables and packages, that it can be done again, and that a broken
 * table leaves the old ones in place. The first two tests look at the state that BootForm leaves
 * in AppData. The last one builds a damaged archive from the stored one and hands it to NewTables
 * directly. Whether something was replaced is told by comparing objects, not their contents.
 */
#include "base/util/StringUtil.h"
#include "game/RunningGame.h"
#include "game/ids/Sounds.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/BootForm.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Course.h"
#include "game/state/data/Island.h"
#include "game/state/data/Lines.h"
#include "game/state/data/NewTables.h"
#include "packer/ArchiveWriter.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

TEST(BootTables, TheBarEndsFullAndEverythingIsInPlace) {
    RunningGame game;
    AppData& state = game.State();
    EXPECT_EQ(state.frmBoot_->loadCnt_, 35);
    EXPECT_EQ(state.frmBoot_->loadMax_, 35);
    EXPECT_FALSE(state.SystemBlock(SYSSAVEB_IMG_ATLAS).empty());
    EXPECT_EQ(state.chipModel_[ChipModel::SEA_INDEX].type_, ChipModel::TYPE_SEA);
    for (Island& island : state.islandList_) {
        for (const int area : island.area_) {
            for (const int course : state.areaList_[area].course_) {
                // Compares addresses, so the way back from a course must lead to this very row of
                // the table and not to an equal one.
                EXPECT_EQ(state.courseList_[course].GetArea()->GetIsLand(), &island);
            }
        }
    }
    EXPECT_EQ(state.resSound_->sound[RESSND_BGM_MAIN]->GetLoop(), SoundPlayer::LOOP_INFINITY);
    EXPECT_EQ(state.resSound_->sound[RESSND_SE_KIRAN]->GetSoundType(), SoundPlayer::TYPE_SE);
}

TEST(BootTables, ASecondBootReplacesPackagesAndTablesWhileTheScreenIsDrawn) {
    RunningGame game;
    AppData& state = game.State();
    // Holding on to the old objects keeps them alive past the second boot. They can then still be
    // asked, and no new object can get the same address.
    const Ref<ResourceManager> oldPackage = state.resCom_;
    const Ref<ChipModel> oldRow = state.chipModel_.Share(0);
    FormManager::GetInstance().ChangeCurrentForm(state.frmBoot_);
    // Waits for the boot form first, since a title that was still on top would end the second wait
    // at once.
    game.StepUntil([&] { return game.Top() == state.frmBoot_; });
    game.StepUntil([&] { return game.Top() == state.frmTitle_; });
    EXPECT_NE(state.resCom_, oldPackage);
    EXPECT_FALSE(oldPackage->IsLoaded());
    EXPECT_NE(state.chipModel_.Share(0), oldRow);
}

TEST(BootTables, ADamagedTableIsNamedAndReplacesNothing) {
    RunningGame game;
    JarInflater whole(RecordStore::ReadRecord(RS_RESOURCE, RSRES_XLS));
    packer::FileMap files;
    const Array<std::string> names = StringUtil::LoadStringArray(whole, "scr.inf", true).value();
    for (const std::string& file : names) files[file] = whole.GetData(file).value();
    // The list of names is needed to find the tables, so it goes into the new archive beside them.
    files["scr.inf"] = whole.GetData("scr.inf").value();
    const std::string motions = game.State().motionList_.Name();
    const std::string text = Line("0 40 60\n1 41\n");
    files[motions] = Bytes(text.begin(), text.end());
    JarInflater damaged(packer::WriteArchive(files));

    const ChipModel& before = game.State().chipModel_[0];
    NewTables tables(game.State());
    EXPECT_EQ(FailureOf([&] { tables.ReadTables(damaged, [] {}); }), motions + ", line 2: cell 3 is missing");
    // The same address as before shows that the failed reading has not put new rows into the game.
    EXPECT_EQ(&game.State().chipModel_[0], &before);
}

}  // namespace
}  // namespace sorel::game

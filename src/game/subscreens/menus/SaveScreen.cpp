// Saves the game behind a message, and tells how that went.
#include "game/ids/SoftKeys.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

// Saves the game in small steps, so that a message can be seen meanwhile. ProSave goes from start
// to saving to done, and Save runs in the middle state. A standard exception becomes the text of
// the message, so a failed save also ends in the done state. Keys close the screen just from
// there.
std::string Save(AppData& apdat, bool carryOver) {
    try {
        apdat.SaveGame(true);
        apdat.SaveGame(false);
        if (carryOver) apdat.SaveNextGame();
        return "ゲームセーブ完了";
    } catch (const std::exception& error) {
        Swallow(error, "The save screen");
        return Language::LT("セーブに失敗しました【<0>】", apdat.saveLine_) + error.what();
    }
}

const SubScreen SAVE({SubForm::TYPE_SAVE}, &SubForm::InitSave, &SubForm::ProSave, &SubForm::DrawDialog);

}  // namespace

void SubForm::InitSave() { InitDialog("ゲームセーブ中", ""); }

bool SubForm::ProSave() {
    if (saveState_ == SAVE_STATE_START) {
        saveState_ = SAVE_STATE_SAVING;  // the message is drawn once before the wait
    } else if (saveState_ == SAVE_STATE_SAVING) {
        text_ = Save(*apdat_, mode_ == SAVE_MODE_TAKE_DATA);
        saveState_ = SAVE_STATE_DONE;
    } else if (IsDecide() || IsBack()) {
        return Pop();
    }
    SetSoftLabel(SOFT_NONE, saveState_ == SAVE_STATE_DONE ? SOFT_MODORU : SOFT_NONE);
    return true;
}

}  // namespace sorel::game

/*
 * Hooks the game's own work into the passes of the base form manager. PreUpdate reads keys,
 * watches the save and compares the top form with the one of the last frame; Updated plays the
 * collected sounds and adjusts the surfaces before the base class finishes. The start times set in
 * PreUpdate and PreDraw are read back in Updated and Drawn, so the passes must come in pairs.
 */
#include "game/screens/shell/FormManager.h"

#include "app/form/Dialog.h"
#include "base/java/JSystem.h"
#include "game/ids/Common.h"
#include "game/screens/shell/KeyRest.h"
#include "game/screens/shell/SurfaceManager.h"
#include "game/state/AppData.h"
#include "game/state/Safekeeping.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

FormManager& FormManager::GetInstance() {
    // Leaving the island saves the game first, and the question says so.
    struct Saving : FormManager {
        bool DoTerminationDialog(bool saved) override {
            const Ref<FormBase> bottom = GetDownForm();
            // The special question needs both a completed save and the island as the bottom form.
            // Every other case falls back to the base class's question.
            if (!saved || !bottom || bottom->GetId() != FORMID_GAME) return FormManagerBase::DoTerminationDialog(saved);
            varnu::ui::Dialog question(varnu::ui::Dialog::DIALOG_YESNO, "確認");
            question.SetText("セーブしました<br>ゲームを終了します");
            return question.ShowSelection() == varnu::ui::Dialog::BUTTON_YES;
        }
    };
    static FormManager* const instance = new Saving;
    return *instance;
}

FormManager::FormManager() { SetTargetFps(FRAME_RATE); }

void FormManager::PreUpdate() {
    constexpr int SPEAKER_PAUSE = 5;
    FormManagerBase::PreUpdate();
    KeyRest::GetInstance().ReadKeys();
    Safekeeping::GetInstance().Watch();
    const Ref<FormBase> top = GetTopForm();
    if (const Ref<SubForm> screen = top.As<SubForm>()) {
        // lastTopFormType_ keeps its old value while a form of another kind is on top, so the
        // form's id must be compared too.
        const bool talkGoesOn = screen->type_ == SubForm::TYPE_TALK && lastTopFormId_ == FORMID_SUB &&
                                lastTopFormType_ == SubForm::TYPE_TALK;
        if (talkGoesOn && screen->humanCharaIndex_ != lastTopFormChara_) screen->wait_ = SPEAKER_PAUSE;
        lastTopFormType_ = screen->type_;
        lastTopFormChara_ = screen->humanCharaIndex_;
    }
    lastTopFormId_ = top ? top->GetId() : -1;
    // Taken last, so the work of PreUpdate itself isn't part of updateMSec_.
    beginUpdateTime_ = JSystem::CurrentTimeMillis();
}

void FormManager::Updated() {
    updateMSec_ = JSystem::CurrentTimeMillis() - beginUpdateTime_;
    AppData::GetInstance().PlaySeFinal();
    // The offscreen pictures are drawn next, for the form that is now at the bottom.
    if (SurfaceManager::instance_) SurfaceManager::instance_->DoAdjustSurfaceLayout();
    FormManagerBase::Updated();
}

void FormManager::PreDraw() {
    FormManagerBase::PreDraw();
    beginDrawTime_ = JSystem::CurrentTimeMillis();
}

void FormManager::Drawn() {
    FormManagerBase::Drawn();
    drawMSec_ = JSystem::CurrentTimeMillis() - beginDrawTime_;
}

}  // namespace sorel::game

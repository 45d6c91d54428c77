/*
 * Gives the forms their common steps and carries out changes of the settings. Init fetches the
 * single objects that the other methods use through pointers, so it has to run before the touch
 * values are read or set. Those map a kind onto a field of save_ or sysSave_, and redraw or set
 * the volume where the change must show at once. Questions pass through one Push that keeps the
 * dialog in dialog_, and Pop can leave a number in result_.
 */
#include "game/screens/shell/MyFormBase.h"

#include <climits>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "game/ids/Sounds.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/TouchEffectManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

// Throws only with Config::PRINT. Otherwise it returns, and an unknown kind reads as 0 or changes
// nothing.
void RefuseKind(const std::string& caller, int kind) {
    if (Config::PRINT) throw ArgumentException(caller + "() : not found value type (" + std::to_string(kind) + ")");
}

// False when it is at that level already.
bool ChangeSoundLevel(int& setting, int type, int level) {
    // The setting is a reference into the saved data, so the comparison has to come before it is
    // written.
    if (setting == level) return false;
    setting = level;
    MyFormBase::SetSoundLevel(type, level);
    return true;
}

void RedrawIsland() {
    // Settings can be changed while there is no island form; then only the forms on the stack are
    // drawn.
    if (const Ref<GameForm>& island = AppData::GetInstance().frmGame_) island->ResetOffscreen();
    FormManager::GetInstance().DrawAllForms();
}

// The advert banner would lie across a screen that turns.
void SetOrientation(IApplication& app, Property& system, int orientation) {
    constexpr int AUTOMATIC = -1;
    // Returns before anything is stored, so the saved orientation stays as it was too.
    if (Config::ADMOB_ENABLE) return;
    system.ints[SYSSAVEI_SCREEN_ORIENTATION] = system.ints[SYSSAVEI_OLD_SCREEN_ORIENTATION] = orientation;
    // Any value but -1 passes on what the application reports as its orientation, not the number
    // that was chosen.
    app.SetOrientation(orientation == AUTOMATIC ? AUTOMATIC : app.GetOrientation());
    RedrawIsland();
}

}  // namespace

bool MyFormBase::Init() {
    app_ = IApplication::GetCurrentApp();
    apdat_ = &AppData::GetInstance();
    canvas_ = &Canvas::GetInstance();
    formMan_ = &FormManager::GetInstance();
    view_ = &GameView::GetInstance();
    pad_ = &GamePad::GetInstance();
    // A form that is initialised again must not show the result of its last run.
    result_ = -1;
    if (!CheckUsable()) return true;  // a battle in the background leaves the island what was just pressed
    canvas_->DecideKeyState();
    TouchEffectManager::GetInstance().RemoveSurface(*view_);
    return true;
}

bool MyFormBase::Update() {
    // Wraps to 0 before the int could overflow, so remainders taken from the counter are never
    // negative.
    update_ = (update_ + 1) % INT_MAX;
    if (VarnuPlugin::IsDeviceSoundStopOnResume() && formMan_->GetCurrentForm()->GetId() != FORMID_BOOT) {
        apdat_->ResumeBgm();
    }
    return true;
}

void MyFormBase::Draw(Graphics&) { draw_ = (draw_ + 1) % INT_MAX; }

bool MyFormBase::Finish() {
    // Fetches the view itself and so doesn't depend on view_, which Init sets.
    TouchEffectManager::GetInstance().RemoveSurface(GameView::GetInstance());
    return true;
}

// --- The settings ---

int MyFormBase::GetTouchValue(int type, int) {
    switch (Kind(type)) {
        case GameView::VALUE_KEY:
            return 0;
        case GameView::VALUE_QUALITY:
            return apdat_->save_->ints[SAVEI_QUALITY];
        case GameView::VALUE_GAMESPEED:
            return apdat_->save_->ints[SAVEI_GAME_SPEED];
        case GameView::VALUE_BGM_VOLUME:
            return apdat_->sysSave_->ints[SYSSAVEI_BGM_LEVEL];
        case GameView::VALUE_SE_VOLUME:
            return apdat_->sysSave_->ints[SYSSAVEI_SE_LEVEL];
        case GameView::VALUE_CURRENCY:
            return apdat_->sysSave_->ints[SYSSAVEI_CURRENCY];
        case GameView::VALUE_ORIENTATION:
            return apdat_->sysSave_->ints[SYSSAVEI_SCREEN_ORIENTATION];
        default:
            RefuseKind("getTouchValue", Kind(type));
            return 0;
    }
}

void MyFormBase::SetTouchValue(int type, int value) {
    switch (Kind(type)) {
        case GameView::VALUE_KEY:
            canvas_->KeyClick(GameView::KeyBit(value));
            break;
        case GameView::VALUE_QUALITY:
            apdat_->save_->ints[SAVEI_QUALITY] = value;
            RedrawIsland();
            break;
        case GameView::VALUE_GAMESPEED:
            apdat_->save_->ints[SAVEI_GAME_SPEED] = value;
            break;
        case GameView::VALUE_BGM_VOLUME:
            ChangeSoundLevel(apdat_->sysSave_->ints[SYSSAVEI_BGM_LEVEL], SoundPlayer::TYPE_BGM, value);
            break;
        case GameView::VALUE_SE_VOLUME:
            // The sample sounds after the new volume is in force, so the player hears the chosen
            // level; choosing the same level again plays nothing.
            if (ChangeSoundLevel(apdat_->sysSave_->ints[SYSSAVEI_SE_LEVEL], SoundPlayer::TYPE_SE, value)) {
                apdat_->PlaySe(RESSND_SE_01);
            }
            break;
        case GameView::VALUE_CURRENCY:
            apdat_->sysSave_->ints[SYSSAVEI_CURRENCY] = value;
            // Amounts of money read this setting while they are turned into text, so what is on
            // the screen has to be drawn again.
            formMan_->DrawAllForms();
            break;
        case GameView::VALUE_ORIENTATION:
            SetOrientation(*app_, *apdat_->sysSave_, value);
            break;
        default:
            RefuseKind("setTouchValue", Kind(type));
    }
}

void MyFormBase::SetSoundLevel(int type, int level) {
    SoundPlayer& player = SoundPlayer::GetInstance();
    player.SetVolume(type, level * VOLUME_PER_LEVEL);
    player.SetMute(type, level == 0);
    // Comes last, when both the volume and the mute are set.
    player.ReflectVolumeAndMute();
}

// --- The stack ---

void MyFormBase::SetSoftLabel(int left, int right) {
    // Both numbers index softLabels_ without a check, so they must be SOFT_ values.
    GamePad::GetInstance().UpdateSoftLabelBonasVisible(AppData::softLabels_[right]);
    SetSoftLabel(AppData::softLabels_[left], AppData::softLabels_[right]);
}

bool MyFormBase::IsTopForm() const { return FormManager::GetInstance().GetTopForm().Get() == this; }

bool MyFormBase::Active() const { return IsTopForm() && IApplication::GetCurrentApp()->Focus(); }

// A plain message is not kept, so a question that dialog_ still holds is left alone.
bool MyFormBase::Push(const std::string& text) { return Push(SubForm::MakeDialog(text)); }

bool MyFormBase::Push(const std::string& text, const std::string& cmds) { return Push(text, cmds, 0); }

bool MyFormBase::Push(const std::string& text, const std::string& cmds, int defaultSelect) {
    // Replaces the question held so far, so its result has to be read before the next one is
    // pushed.
    dialog_ = SubForm::MakeDialog(text, cmds, defaultSelect);
    return Push(dialog_);
}

bool MyFormBase::Pop(int result) {
    // Stored before the form is popped, so that it is there for whatever runs during the pop.
    result_ = result;
    return Pop();
}

}  // namespace sorel::game

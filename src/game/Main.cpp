/*
 * Answers the host's calls over the life of the game. OnCreate sets up the plugin, the report
 * forms and the first form; then each OnUpdate runs the forms, the jingle and the frame rate in
 * turn, and OnDraw draws the forms. A failure in an update goes to OnFrameError, one in drawing is
 * only swallowed. The jingle and its countdown are shared by SetJingle and UpdateJingle.
 */
#include "game/Main.h"

#include "app/canvas/Canvas.h"
#include "core/Argb.h"
#include "core/Swallow.h"
#include "game/AppPlugin.h"
#include "game/MyConfig.h"
#include "game/online/VarnuService.h"
#include "game/online/support/SpForm.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/BootForm.h"
#include "game/state/AppData.h"
#include "game/state/Safekeeping.h"
#include "host/Loop.h"
#include "host/Settings.h"
#include "host/dialogs/Dialogs.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

Ref<SoundBase> jingle_;
// Frames still to wait once the jingle has ended.
int jingleWait_ = 0;

void UpdateJingle() {
    if (!jingle_) return;
    const int state = jingle_->GetState();
    const bool ended = state == SoundBase::PAUSED || state == SoundBase::NO_DATA;
    // The countdown runs only in frames that find the jingle ended. With a wait of 20, twenty such
    // frames pass and the next one clears it, which brings the music back.
    if (ended && jingleWait_-- <= 0) Main::SetJingle(nullptr, Main::JINGLE_WAIT);
}

// Later lines win: the debug keys override the unlimited rate, and the slow key overrides the fast
// one.
void SetFrameRate(FormManager& forms) {
    Canvas& canvas = Canvas::GetInstance();
    if (Config::FPS_UNLIMITED) forms.SetTargetFps(120);
    if (Config::DEBUG_FAST && canvas.CheckKeyState(Keys::Num4)) forms.SetTargetFps(400);
    if (Config::DEBUG_SLOW && canvas.CheckKeyState(Keys::Asterisk)) forms.SetTargetFps(2);
    host::Loop& loop = host::Loop::GetInstance();
    loop.vsyncCount = 0;
    loop.targetFrameRate = forms.GetTargetFps();
}

// Without a server there is nobody to send a report to.
void OfferSupport() {
    if (host::Settings::Get("game-server").empty()) return;
    IApplication::CreateSupportForm = [] { return MakeRef<SpForm>(); };
    // Where this stays empty, OnFrameError offers no report.
    Main::CreateReportForm = [](const std::exception_ptr& error) { return MakeRef<SpForm>(error); };
}

}  // namespace

void Main::OnConfig() { MyConfig::Assign(); }

void Main::OnCreate() {
    AppPlugin::Init(Language::Get(), Config::PRINT, host::Settings::Get("plugin-key"));
    SetViewport(240, 280);
    OfferSupport();
    const AppData& apdat = AppData::GetInstance();
    Canvas::GetInstance().SetBackground(Rgb(0x000000));
    FormManager::GetInstance().ChangeCurrentForm(apdat.frmBoot_);
    Language::LoadTranslateTable();
    VarnuService::AddComponents();
}

void Main::OnUpdate() {
    FormManager& forms = FormManager::GetInstance();
    // Set back before each frame, so another rate lasts only as long as it is asked for again.
    forms.SetTargetFps(FormManager::FRAME_RATE);
    try {
        forms.Execute();
        UpdateJingle();
        // Comes after Execute, so that it passes on a rate set during this frame.
        SetFrameRate(forms);
    } catch (const std::exception& error) {
        OnFrameError(error);
    }
}

void Main::OnDraw() {
    try {
        FormManager::GetInstance().OnDraw();
    } catch (const std::exception& error) {
        Swallow(error, "Main::OnDraw");
    }
}

void Main::OnStop() { Safekeeping::GetInstance().SaveUnfocused(); }

// Only the island screen saves by itself. In the middle of a menu, a talk or a battle the player is asked.
bool Main::OnSaveBeforeClose() {
    // Here the game is saved at once, without a question, and the answer is true.
    if (host::Dialogs::IsClosed()) return Safekeeping::GetInstance().Save(), true;
    const Ref<FormBase> bottom = FormManager::GetInstance().GetDownForm();
    const bool playing = bottom && (bottom->GetId() == FORMID_GAME || bottom->GetId() == FORMID_BATTLE);
    return !playing || AppData::GetInstance().frmGame_->SaveBeforeClosing();
}

void Main::OnDestroy() {
    // The jingle is a global and would otherwise be held until the process ends.
    jingle_ = nullptr;
    VarnuService::QuitComponents();
    AppPlugin::Finish();
}

Ptr<FormManagerBase> Main::GetFormManager() { return &FormManager::GetInstance(); }

void Main::SetJingle(const Ref<SoundBase>& jingle, int wait) {
    jingle_ = jingle;
    jingleWait_ = wait;
    // A jingle silences the music; null takes the level from the system save, which therefore has
    // to exist by then.
    const int level = jingle ? 0 : AppData::GetInstance().sysSave_->ints[SYSSAVEI_BGM_LEVEL];
    SoundPlayer::GetInstance().SetVolume(SoundPlayer::TYPE_BGM, level * VOLUME_PER_LEVEL);
}

const Ref<SoundBase>& Main::GetJingle() { return jingle_; }

}  // namespace sorel::game

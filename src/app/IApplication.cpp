/*
 * Turns the host's calls for creation, start, focus, pause, closing and quitting into the game's
 * hooks, form events and plugin calls, in a fixed order. Exceptions during creation and start end
 * in BootError, which either stores a text for the error screen or shows a dialog that terminates.
 * A stored text makes later focus and pause calls return at once, and termination_ lets the
 * shutdown work run a single time. Terminate clears up the forms and workers, while TerminateCheck
 * also stops the host's loop.
 */
#include "app/IApplication.h"

#include <cmath>

#include "app/CommonControl.h"
#include "app/Handler.h"
#include "app/SplashScreen.h"
#include "app/UnsavedReason.h"
#include "app/canvas/Canvas.h"
#include "app/canvas/HeldButtons.h"
#include "app/form/AppEvent.h"
#include "app/form/Dialog.h"
#include "app/form/FormManagerBase.h"
#include "app/gui/FallbackGui.h"
#include "app/joystick/XboxManager.h"
#include "app/modules/ApplicationManager.h"
#include "app/modules/GameClasses.h"
#include "app/replay/ActionReplay.h"
#include "base/java/JRandom.h"
#include "base/java/JSystem.h"
#include "base/java/JThread.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Config.h"
#include "base/runtime/DisplayMetrics.h"
#include "base/runtime/Log.h"
#include "base/runtime/SignInException.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "graphics/Varnulib.h"
#include "graphics/image/Image.h"
#include "host/Device.h"
#include "host/FailureReport.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/dialogs/Dialogs.h"
#include "host/input/Input.h"
#include "host/threads/UiTasks.h"
#include "online/account/VarnuAccount.h"
#include "online/client/VarnuBase.h"
#include "online/managers/NotifyManager.h"
#include "platform/analytics/AnalyticsTracker.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/forms/GameoverForm.h"
#include "storage/JarInflater.h"
#include "storage/ResourceManager.h"
#include "storage/SoundPlayer.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

using form::FormManagerBase;

constexpr int IMAGE_EXPIRATION = 40;  // painted frames without being drawn
constexpr int BROWSER_FRAMES = 3;     // that a page opened in the last one needs to start

void LoadOwnPackage() {
    try {
        const auto package = MakeRef<ResourceManager>();
        package->Load(JarInflater::FRAMEWORK, "varnulib");
        for (const Ref<Image>& image : package->img) {
            // One that was decoded at once has no source left, and would be gone for good.
            const bool comesBack = image && !(image->src_.empty() && image->file_.empty());
            if (comesBack) image->SetExpiration(true, IMAGE_EXPIRATION);
        }
        // Assigned last, so a failed load leaves the resource as it was and start-up goes on
        // without the pictures.
        Varnulib::resource = package;
    } catch (const std::exception& e) {
        SwallowAsError(e, "The framework's own pictures are missing");
    }
}

bool ShowsSplash() {
    return Config::APPLI_TYPE == Config::APPLITYPE_STEAM && (Config::SPLASH == -1 || Config::SPLASH == 1);
}

// Every form from the top down; one that fails doesn't keep the others from it.
void TellForms(FormManagerBase& manager, FormManagerBase::CallMethodType call) {
    for (int i = manager.GetFormsNum() - 1; i >= 0; i--) {
        // A call may close several forms. If the one at index 4 of five leaves only two, indices 3
        // and 2 are skipped and the walk goes on at 1.
        if (i >= manager.GetFormsNum()) continue;
        try {
            manager.DoMethod(*manager.GetForm(i), call);
        } catch (const std::exception& e) {
            Swallow(e);
        }
    }
}

}  // namespace

// The plain CommonControl gives events a receiver from the start, until the game sets its own with
// SetCommonControl.
IApplication::IApplication()
    : handler_(MakeOwn<Handler>()),
      commonControl_(MakeOwn<CommonControl>()),
      gui_(MakeOwn<FallbackGui>()),
      heldButtons_(MakeOwn<HeldButtons>()),
      tasks_(MakeOwn<host::UiTasks>()) {}

IApplication::~IApplication() {
    UiThread::Resign(*tasks_);
    // Another application may have called Init since; its registration must survive this
    // destructor.
    if (instance_ == this) instance_ = nullptr;
    // This member is static and wouldn't go away with the object.
    splash_ = nullptr;
}

Ptr<FormManagerBase> IApplication::GetFormManager() { return FormManagerBase::GetInstance(); }

void IApplication::HostCreate() {
    UiThread::Serve(*tasks_);
    try {
        host::Input::GetInstance().SetMultiTouch(true);
        XboxManager::Create();
        ActionReplay::Create();
        // The steps below read HOST_EDITOR, PRINT, FULLSCREEN and other settings, so Config has to
        // come before them.
        Config::Create([this] { OnConfig(); }, ApplicationManager::IsRootApplication());
        dataPath_ = host::Files::DataPath();
        Log::Info("[DataPath] " + dataPath_);
        // Set before OnAwake, so that the game's code there already runs with it.
        if (Config::HOST_EDITOR && ActionReplay::IsOn()) JRandom::fix_ = true;
        OnAwake();
        game_classes::CreateServices();
        VarnuPlugin::Init(Language::Get(), Config::PRINT);
        VarnuPlugin::CancelNotifications(true, false);
        VarnuPlugin::SetNotificationBackground(false);
        analytics::AnalyticsTracker::Setup();
        if (!Config::FULLSCREEN) VarnuPlugin::Fullscreen(false);
        DisplayMetrics::Update();
        Canvas::GetInstance();
        defaultOrientation_ = GetOrientation();
        ActionReplay::Init();
        if (Config::MULTIPLE_PACKAGE) game_classes::RenewStaticFields();
        OnCreate();
        game_classes::LoadPackages();
        LoadOwnPackage();
        Language::SetTranslateEnable(Config::TRANSLATE && Config::LANG_EN_ENABLE);
        if (ShowsSplash()) splash_ = SplashScreen::Start();
        if (!ApplicationManager::IsRootApplication()) {
            Config::ADMOB_ENABLE = HasFlag(ApplicationManager::BootFlag(), BootFlags::AdMob);
        }
    } catch (const std::exception& e) {
        // The first exception skips all remaining steps, so later code can't assume that OnCreate
        // or the loading of packages has happened.
        BootError(e);
    }
}

void IApplication::HostStart() {
    if (termination_) return;  // its creation has failed, and the player knows
    try {
        Language::Init();
        if (!Config::FULLSCREEN) VarnuPlugin::Fullscreen(false);
        if (!std::isnan(resolutionScaleMax_)) SetResolutionScaleRatio(resolutionScaleMax_);
        OnStart();
        StartAdvertisingId();
        // The start counts as gaining the focus, so OnRestart follows OnStart here, too.
        HostFocus(true);
        visible_ = true;
    } catch (const std::exception& e) {
        BootError(e);
    }
}

void IApplication::HostFocus(bool gained) {
    if (bootError_) return;
    isFocus_ = gained;
    if (gained) {
        // After a loss of focus visible_ is still false here, so Focus() gives false within
        // OnRestart and true only after it.
        OnRestart();
        visible_ = true;
    } else {
        // Cleared first: Deactivate and OnStop already run with the application counted as not
        // visible.
        visible_ = false;
        Deactivate();
        OnStop();
        SoundPlayer::GetInstance().Suspend();
    }
}

void IApplication::HostPause(bool paused) {
    if (bootError_) return;
    const Ptr<NotifyManager> notifications = NotifyManager::instance;
    const Ptr<FormManagerBase> forms = GetFormManager();
    if (paused) {
        if (notifications) notifications->DoNotify();
        VarnuPlugin::SetNotificationBackground(true);
        FormManagerBase::ProcessEvent(AppEventType::Hidden);
        // The forms hear of the pause before the game's OnSuspend; on the way back they are
        // likewise resumed before OnResume.
        if (forms) TellForms(*forms, FormManagerBase::CallMethodType::Suspend);
        Deactivate();
        OnSuspend();
    } else {
        if (notifications) notifications->DoCancel();
        VarnuPlugin::SetNotificationBackground(false);
        FormManagerBase::ProcessEvent(AppEventType::Resume);
        analytics::AnalyticsTracker::DispatchPageView();
        if (forms) TellForms(*forms, FormManagerBase::CallMethodType::Resume);
        if (VarnuAccount::IsOpendLoginPage) VarnuAccount::Resume();
        OnResume();
        StartAsyncConnectThread();
        ClockTime::UpdateServerTime();
    }
}

// False has two sources: the game's hook said so, which leaves unsavedReason empty, or it threw,
// which puts the exception's text there.
bool IApplication::SaveBeforeClose(bool mayAsk) {
    unsavedReason.clear();
    try {
        return OnSaveBeforeClose();
    } catch (const std::exception& e) {
        unsavedReason = e.what();
        // With mayAsk the player can still be asked about the close; without it the written report
        // is what tells of the loss.
        if (!mayAsk) host::FailureReport::Write(e, "The game wasn't saved");
        SwallowAsError(e, "Saving before the game closes");
        return false;
    }
}

bool IApplication::HostClose(bool mayAsk) {
    const Ptr<FormManagerBase> forms = GetFormManager();
    // The order matters: saving is tried only while the application is neither terminated nor
    // stopped by a boot error and has a form manager.
    if (termination_ || bootError_ || !forms || SaveBeforeClose(mayAsk)) return true;
    // After a failed save the dialog's answer decides, but a close that may not ask goes ahead:
    // mayAsk false gives true here.
    return !mayAsk || forms->DoTerminationDialog(false);
}

// Forms save at the exit: nothing that fails before may keep them from it.
void IApplication::HostQuit() {
    // Guards run in reverse order of declaration, even when a line below throws: the Exit event
    // first, then XboxManager and OnDestroy, then the plugin, and the replay last. Moving a
    // declaration changes that order.
    const Guard replay([] { ActionReplay::Finish(); });
    const Guard finish([] { VarnuPlugin::Finish(); });
    const Guard destroy([this] {
        XboxManager::Finish();
        OnDestroy();
    });
    const Guard exit([] { FormManagerBase::ProcessEvent(AppEventType::Exit); });
    if (NotifyManager::instance) NotifyManager::instance->DoNotify();
    VarnuPlugin::SetNotificationBackground(true);
}

void IApplication::Terminate() {
    // From another thread this only queues the call and returns, so the caller goes on before
    // anything has ended.
    if (!CheckUiThread()) return RunOnUiThread([this] { Terminate(); }, false);
    // exchange gives the former value: the first call gets false and does the work, any later or
    // nested one gets true and leaves.
    if (termination_.exchange(true)) return;
    JThread::Abort();
    const Ptr<FormManagerBase> forms = FormManagerBase::GetInstance();
    if (forms && forms->GetFormsNum() > 0) forms->RemoveAllForms();
    // Comes after the forms are removed, whereas HostQuit sends the same event without removing
    // them.
    FormManagerBase::ProcessEvent(AppEventType::Exit);
    VarnuBase::GetInstance().Finish();
    ClockTime::Destroy();
}

bool IApplication::TerminateCheck(bool force) {
    if (!TerminateCheckEnable) return false;
    const Ptr<FormManagerBase> forms = GetFormManager();
    // A missing form manager counts as having no forms.
    const bool empty = !forms || forms->GetFormsNum() == 0;
    // A count of 1 or more means that the end is already under way and waits for the browser, so
    // it isn't started again.
    if ((!force && !empty) || delayQuitFrames_ >= 1) return false;
    Terminate();
    // A page opened in this very frame needs time to start. If it was opened in frame 500 and the
    // count is still 500, the quit is put off by setting 3 frames; at 501 the loop quits at once.
    // Both cases return true.
    if (totalFrames_ == Canvas::lastOpenBrowserFrame_) {
        delayQuitFrames_ = BROWSER_FRAMES;
    } else {
        host::Loop::GetInstance().Quit();
    }
    return true;
}

void IApplication::Gameover() {
    const bool isConsole = Config::Platform() == Config::NSwitch || Config::IsPS4() || Config::IsXboxConsole();
    const Ptr<FormManagerBase> forms = GetFormManager();
    // Without a form manager there is nothing to push the form on, so even a console terminates.
    if (!forms || !isConsole) return Terminate();
    forms->Push(MakeRef<GameoverForm>());
}

void IApplication::BootError(const std::exception& error) {
    // Without GUI_DIALOG the failure goes to the dialog of Error, which terminates; otherwise only
    // the text is kept and the application stays alive to show it.
    if (!Config::GUI_DIALOG) return Error(error);
    host::FailureReport::Write(error);
    // A sign-in failure shows its own message; other exceptions go through Describe.
    bootError_ = dynamic_cast<const SignInException*>(&error) ? error.what() : Describe(error);
}

void IApplication::Error(const std::exception& error) {
    host::Dialogs::SetJapanese(Language::Japanese());  // for the report's line
    const std::string reason = Describe(error), details = host::FailureReport::Write(error);
    Dialog dialog(Dialog::DIALOG_ERROR, "ｴﾗｰ");
    // Keeps the details from appearing twice: they are added after a blank line only if the reason
    // doesn't already end with them.
    dialog.SetText(reason.ends_with(details) ? reason : reason + "\n\n" + details);
    // The button's number is ignored, since every answer terminates.
    dialog.Show([this](int) { Terminate(); });
}

void IApplication::Deactivate() {
    if (const Ptr<FormManagerBase> forms = GetFormManager()) forms->Deactivate();
}

std::string IApplication::GetSourceURL() const { return Config::URL_PACKAGE; }

std::optional<std::string> IApplication::GetProperty(const std::string& key) {
    // Both keys give the device model; other keys are looked up in JSystem.
    if (key == "Platform" || key == "microedition.platform") return std::string(host::device::MODEL);
    return JSystem::GetProperty(key);
}

// The plugin's array holds the charging state at index 0 and the level in percent at index 1.
int IApplication::GetBattery() { return VarnuPlugin::GetBatteryInfo()[1]; }

bool IApplication::IsBatteryCharging() {
    constexpr int CHARGING = 2;
    return VarnuPlugin::GetBatteryInfo()[0] == CHARGING;
}

std::string IApplication::GetPackageName() { return VarnuPlugin::GetPackageName(); }

// CommonControl::Current asks the application on each call, so events go to the new control from
// here on.
void IApplication::SetCommonControl(Own<CommonControl> control) { commonControl_ = std::move(control); }

Ptr<ResourceManager> IApplication::GetResource() { return Varnulib::resource; }

}  // namespace sorel::varnu::ui

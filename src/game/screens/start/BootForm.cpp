/*
 * Prepares the loading screen and then watches its worker. Init brings in the system record, the
 * server's addresses and the screen's own pictures before it starts Run, because from
 * StartFormWorker on both threads use them. The worker reports through the atomic state_, and
 * Update answers it on the UI side by showing the error or by handing over to the title. Finish
 * gives the pictures back.
 */
#include "game/screens/start/BootForm.h"

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/form/FormWorker.h"
#include "game/MyConfig.h"
#include "game/ids/SoftKeys.h"
#include "game/online/VarnuService.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/state/lib/Package.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Graphics.h"
#include "host/Settings.h"

namespace sorel::game {
namespace {

constexpr int PAUSE_FOR_LOADER = 50;  // milliseconds of each update
constexpr int KEY_REPEAT_FRAMES = 10;
constexpr int KEY_DOUBLE_FRAMES = 4;

// Without a server the game is whole, and never speaks of a network.
void SetUpServer(const AppData& apdat) {
    const std::string host = host::Settings::Get("game-server");
    std::string developmentHost = host::Settings::Get("game-server-development");
    // With just "game-server" set, a debug run still gets a host for both uses.
    if (developmentHost.empty()) developmentHost = host;
    if (host.empty()) {
        VarnuService::SetOfflineMode(true);
        Config::INTERNET = false;
    }
    VarnuService::GetInstance().Init(APPLI_VERSION, developmentHost, host, apdat.SystemBlock(SYSSAVEB_VARNU_SERVICE),
                                     VarnuService::NETLEVEL_HIGH);
    Lib::SetHost(Config::DEBUG ? developmentHost : host);
    MyConfig::SetHost(host);
}

}  // namespace

BootForm::BootForm() : MyFormBase(FORMID_BOOT) {}

bool BootForm::Init() {
    MyFormBase::Init();
    apdat_->DropGame();  // the loader replaces the tables that it points into
    Lib::Setup(*apdat_);
    apdat_->OpenSystem();
    SetUpServer(*apdat_);
    canvas_->SetKeyRepeatInterval(KEY_REPEAT_FRAMES);
    canvas_->SetKeyDoubleInterval(KEY_DOUBLE_FRAMES);
    Graphics::SetOutlineWidth(0.5F);
    resLoad_ = LoadPackage("load.dat");

    SetSoftLabel(SOFT_NONE, SOFT_NONE);
    // The form is entered again after a change of language, so what the last run left must go
    // before the new worker starts to count.
    waveFrame_ = bowWait_ = loadCnt_ = loadMax_ = 0;
    error_.clear();
    dialog_ = nullptr;
    ChangeState(STATE_BOOT);
    StartFormWorker(Self().Cast<BootForm>(), &BootForm::Run);
    return true;
}

void BootForm::ChangeState(int state) {
    // state_ is stored last, so a thread that sees the new state also sees what was written before
    // it, such as the error_ from Fail.
    frame_ = 0;
    state_ = state;
}

bool BootForm::Update() {
    MyFormBase::Update();
    if (canvas_->CheckKeyPulse(Keys::Num1)) Config::SHOW_DEBUG = !Config::SHOW_DEBUG;
    if (bowWait_ > 0 && canvas_->CheckKeyPulse(Keys::Select)) bowWait_ = 0;
    frame_ = (frame_ + 1) % (4 * WAIT);
    // Starts again at 0 instead of overflowing.
    waveFrame_ = (waveFrame_ + 1) % INT_MAX;

    // Read once, since the loader may change it between the two tests.
    const int state = state_;
    if (state == STATE_ERROR) ShowError();
    if (state == STATE_FINISH) formMan_->ChangeCurrentForm(apdat_->frmTitle_);
    app_->Wait([] { return false; }, 1, PAUSE_FOR_LOADER);
    return true;
}

// The program ends when the message is closed.
void BootForm::ShowError() {
    // The game's own dialog needs the common pictures. When loading failed before they were there,
    // the message goes through Lib instead. With the dialog already made, a later update comes
    // past both tests and ends the program.
    if (!dialog_ && apdat_->resCom_ && apdat_->resCom_->IsLoaded()) {
        dialog_ = SubForm::MakeDialog(error_);
        Push(dialog_);
        return;
    }
    if (!dialog_) Lib::ShowDialog(error_);
    formMan_->RemoveAllForms();
}

bool BootForm::Finish() {
    MyFormBase::Finish();
    if (resLoad_) resLoad_->Dispose();
    resLoad_ = nullptr;
    return true;
}

std::string BootForm::ToString() { return "BootForm:" + std::to_string(state_); }

}  // namespace sorel::game

/*
 * Runs one of four small flows, chosen by type_, a step per update while no worker is running.
 * ThreadStart sets threadState_ to THSTATE_RUN, which holds the steps back and brings up the
 * loading screen. The worker reports its end through the same atomic, and a later update closes
 * the flow in EndThread.
 */
#include "game/online/install/InstallForm.h"

#include "app/form/FormWorker.h"
#include "game/ids/SoftKeys.h"
#include "game/online/VarnuService.h"
#include "game/online/VarnuText.h"
#include "game/online/install/MyInstall.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/ListFrame.h"
#include "game/subscreens/SubForm.h"
#include "online/VarnuClub.h"
#include "platform/web/WebBox.h"

namespace sorel::game {
namespace {

enum { STEP_PREPARE, STEP_SHOW, STEP_CLOSE };

}  // namespace

Ref<InstallForm> InstallForm::MakeInstallBootWait(const std::string& arg) {
    const auto form = MakeRef<InstallForm>(TYPE_BOOT_WAIT);
    form->arg_ = arg;
    return form;
}

Ref<InstallForm> InstallForm::CreateWeb(const std::string& url) {
    const auto form = MakeRef<InstallForm>(TYPE_WEB_VIEW);
    form->url_ = url;
    return form;
}

bool InstallForm::Init() {
    MyFormBase::Init();
    processStep_ = STEP_PREPARE;
    // The flag is shared by all forms, so a true left by an earlier wait would close this one at
    // its first step.
    if (type_ == TYPE_BOOT_WAIT) close_ = false;
    return true;
}

bool InstallForm::Update() {
    MyFormBase::Update();
    // Read once, so all branches judge the same value even if the worker finishes during this
    // update.
    const ThreadState state = threadState_;
    if (state == THSTATE_NONE) {
        IgnoreDiagonals(*canvas_);
        Step();
    } else if (state == THSTATE_RUN) {
        SubForm::Count(threadFrame_);
    } else {
        EndThread(state == THSTATE_SUCCESS);
    }
    SetSoftlabel();
    if (CheckUsable() && AppData::IsPushSoftLabel(SOFT_MODORU)) Pop();
    return true;
}

void InstallForm::Step() {
    const int step = processStep_;
    // Advances before acting and then stays at the last step: 0, 1, 2, 2.
    processStep_ = std::min<int>(step + 1, STEP_CLOSE);
    switch (type_) {
        case TYPE_INSTALL_BONUS:
            // The save and the worker's start fall in two successive steps, so the save is called
            // before the companion application is asked.
            if (step == STEP_PREPARE) VarnuService::GetInstance().SaveAll();
            if (step == STEP_SHOW) ThreadStart(THTYPE_INSTALL_BONUS);
            break;
        case TYPE_NO_INSTALL:
            if (step == STEP_SHOW) ShowGuide();
            if (step == STEP_CLOSE) Pop();
            break;
        case TYPE_BOOT_WAIT:
            if (close_) {
                Pop();
            } else if (step == STEP_PREPARE) {
                // This worker has no task of its own and reports success at once; the save follows
                // in EndThread.
                ThreadStart(THTYPE_INSTALL_RECIEVE);
            }
            break;
        case TYPE_WEB_VIEW:
            if (step == STEP_SHOW) ShowPage();
            if (step != STEP_CLOSE) break;
            std::exchange(web_, nullptr)->Dispose();
            Pop();
    }
}

void InstallForm::ShowGuide() {
    if (Canvas::OpenBrowser(varnu::system::VarnuClub::SITE_URL())) return;
    Push(SubForm::MakeDialog(VarnuText::LT("通信に失敗しました")));
}

void InstallForm::ShowPage() {
    const int viewWidth = view_->GetGameWidth(), viewHeight = view_->GetGameHeight();
    // A centred window: a view of 480 by 800 gives 456 by 640, with margins of 12 and 80.
    const int width = viewWidth * 95 / 100, height = viewHeight * 80 / 100;
    web_ = MakeRef<WebBox>([] {});
    web_->LoadUrl(url_);
    web_->SetViewRect(&*view_, (viewWidth - width) / 2, (viewHeight - height) / 2, width, height);
}

void InstallForm::SetSoftlabel() {
    const bool mayLeave = threadState_ == THSTATE_NONE && (type_ == TYPE_INSTALL_BONUS || type_ == TYPE_WEB_VIEW);
    SetSoftLabel(SOFT_NONE, mayLeave ? SOFT_MODORU : SOFT_NONE);
}

void InstallForm::ThreadStart(ThreadType type) {
    threadType_ = type;
    threadFrame_ = 0;
    // Must come before the worker starts, or a quick worker's result would be overwritten and the
    // form would stay in THSTATE_RUN.
    threadState_ = THSTATE_RUN;
    StartFormWorker(Self().Cast<InstallForm>(), &InstallForm::Run);
}

// No bonus is an ordinary answer: the player has cancelled, or has had it today.
void InstallForm::Run() {
    try {
        if (threadType_ == THTYPE_INSTALL_BONUS) MyInstall::GetInstance().LaunchBonusFlow();
        threadState_ = THSTATE_SUCCESS;
    } catch (const std::exception& error) {
        Log::Info("No install bonus", error);
        threadState_ = THSTATE_FAILURE;
    }
}

void InstallForm::EndThread(bool success) {
    threadState_ = THSTATE_NONE;
    if (success && threadType_ == THTYPE_INSTALL_RECIEVE) {
        VarnuService::GetInstance().SaveAll();
    } else if (success && MyInstall::GetInstance().EnableTodayBonus()) {
        Push(MakeInstallBootWait(arg_));
    }
    // The form closes after success and failure alike; a failure does nothing more.
    Pop();
}

void InstallForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    if (threadState_ == THSTATE_NONE || !Active()) return;
    try {
        DrawLoading(g);
    } catch (const std::exception& error) {
        Swallow(error, ToString());
    }
}

void InstallForm::DrawLoading(Graphics& g) {
    // The forms are redrawn only at count 1, while draws at counts 0 and 1 each pause for 50 ms.
    if (threadFrame_ == 1) formMan_->DrawAllForms();
    if (threadFrame_ <= 1) JThread::Sleep(50);  // the worker gets its start
    formMan_->DrawLoading(g, 128, Graphics::BLACK, "Loading");
}

}  // namespace sorel::game

/*
 * Keeps the progress of the review request in PlayerPrefs and pushes ReviewForm when the wait is
 * over. The state goes from NONE over START and SHOW to FINISH, and the form itself saves the last
 * step when the player answers.
 */
#include "platform/forms/ReviewManager.h"

#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "platform/forms/ReviewForm.h"
#include "storage/PlayerPrefs.h"

namespace sorel::varnu::ui {
namespace {

int state_ = ReviewManager::STATE_NONE;
int frame_ = 0;
int wait_ = ReviewManager::DEFAULT_WAIT;
// Keeps Update from pushing the form again while the saved state is still STATE_SHOW. It is not
// saved, so an unanswered request appears again in the next run.
bool shown_ = false;  // in this run
bool initialized_ = false;

int State() {
    if (!initialized_) ReviewManager::Initialize();
    return state_;
}

}  // namespace

void ReviewManager::Initialize() {
    state_ = PlayerPrefs::GetInt(PREF_STATE);
    frame_ = PlayerPrefs::GetInt(PREF_FRAME);
    initialized_ = true;
}

void ReviewManager::Save() {
    PlayerPrefs::SetInt(PREF_STATE, state_);
    PlayerPrefs::SetInt(PREF_FRAME, frame_);
    PlayerPrefs::Save();
}

void ReviewManager::ChangeState(int state, int frame) {
    state_ = state;
    frame_ = frame;
    Save();
}

void ReviewManager::Start(int wait) {
    // A request that has begun or finished is left as it is until Reset.
    if (State() != STATE_NONE) return;
    wait_ = wait;
    ChangeState(STATE_START, 0);
    if (wait != -1) return;
    Show();
    ChangeState(STATE_FINISH, 0);
}

bool ReviewManager::Update() {
    // With a wait of 3, the third update shows the form. After a restart wait_ is 0 again, so the
    // first update does.
    if (State() == STATE_START && ++frame_ >= wait_) ChangeState(STATE_SHOW, 0);
    if (state_ != STATE_SHOW || shown_) return false;
    Show();
    return true;
}

void ReviewManager::Reset() {
    shown_ = false;
    ChangeState(STATE_NONE, 0);
}

bool ReviewManager::IsFinish() { return State() == STATE_FINISH; }

void ReviewManager::Show() {
    SurfaceBase& view = *Canvas::GetInstance().GetSurfaceManager()->GetSurfaceList().ElementAt(0);
    const auto form = MakeRef<ReviewForm>(view.GetGameWidth(), view.GetGameHeight(), ReviewForm::ID_DLGCMD);
    // Set before the push, because Init chooses the soft label by it.
    if (wait_ >= 0) form->fadeFrame_ = 0;
    shown_ = true;
    FormManagerBase::GetInstance()->Push(form);
}

}  // namespace sorel::varnu::ui

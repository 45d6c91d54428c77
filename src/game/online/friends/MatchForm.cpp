/*
 * Runs the form for visiting other inns or viewing their ranking. ThreadStart hands a job to a
 * worker, which leaves its outcome in threadState_ and any message in error_; Update on a later
 * frame takes that outcome, reports it and reacts. While a job runs, keys are ignored and the back
 * label is hidden. The selection is shared by keys and touch through select_ and command_, and
 * Decide turns it into the next job or form.
 */
#include "game/online/friends/MatchForm.h"

#include "app/form/FormWorker.h"
#include "game/ids/ResCom.h"
#include "game/ids/SoftKeys.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "graphics/backend/Offscreen.h"
#include "online/http/Http.h"

namespace sorel::game {

bool MatchForm::Init() {
    MyFormBase::Init();
    if (type_ == TYPE_RANKING) ThreadStart(THTYPE_RANKING);
    if (type_ == TYPE_MATCHING) {
        // The picture is taken before the job starts. As that drew the forms into an image, all of
        // them are then asked to draw again for the real screen.
        TakeUploadPicture();
        formMan_->DrawAllForms();
        ThreadStart(THTYPE_MATCHING);
    }
    ShowSoftLabels();
    return true;
}

bool MatchForm::Finish() {
    MyFormBase::Finish();
    // Emptied before the image is disposed, so a second Finish finds nothing left to dispose.
    if (uploadImage_) std::exchange(uploadImage_, nullptr)->Dispose();
    return true;
}

// Draws the whole game into a temporary image and scales its central 200 by 200 down to
// PICTURE_SIZE. On a screen of 240 by 320 the cut starts at 20, 60. Runs in Init while
// untilActiveHide_ is still set, so this form's own window is missing from the picture.
void MatchForm::TakeUploadPicture() {
    constexpr int CUT = 200;
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    const Ref<Image> screen = Image::CreateImage(width, height, Image::Format::ARGB32);
    const Guard dispose([&] { screen->Dispose(); });
    Offscreen::Render(screen, [&](Graphics& g, Offscreen&) {
        formMan_->DrawAllForms();
        formMan_->Draw(g);
        return true;
    });
    uploadImage_ = Image::CreateImage(PICTURE_SIZE, PICTURE_SIZE);
    Offscreen::Render(uploadImage_, [&](Graphics& g, Offscreen&) {
        g.LinearFilter(true);
        g.DrawScaledImage(screen, 0, 0, PICTURE_SIZE, PICTURE_SIZE, (width - CUT) / 2, (height - CUT) / 2, CUT, CUT);
        return true;
    });
}

void MatchForm::ThreadStart(int job) {
    threadType_ = job;
    // State and message are set before the worker starts; done afterwards, they could overwrite
    // its result.
    threadState_ = THSTATE_RUN;
    error_.clear();
    StartFormWorker(Self().Cast<MatchForm>(), &MatchForm::Run);
}

// Before the program's first request there is no error text.
void MatchForm::Run() {
    error_ = Http::PopErrorText();
    if (error_.empty()) error_ = "工事中";
    // Must stay last: once the state leaves THSTATE_RUN, UpdateSteps may read error_ on its own
    // thread.
    threadState_ = THSTATE_FAILURE;
}

void MatchForm::ShowSoftLabels() { SetSoftLabel(SOFT_NONE, threadState_ == THSTATE_NONE ? SOFT_MODORU : SOFT_NONE); }

bool MatchForm::Update() {
    MyFormBase::Update();
    const bool complete = UpdateSteps();
    // After the steps, because they may have begun or ended a job, which decides whether the back
    // label shows.
    ShowSoftLabels();
    return complete;
}

bool MatchForm::UpdateSteps() {
    untilActiveHide_ = false;
    if (IsBusy()) return true;
    // Takes the outcome and clears it in one go, so each job is reported once. No running job can
    // be lost here, as jobs start only from Init and Decide, not from the worker.
    const int outcome = threadState_.exchange(THSTATE_NONE);
    if (outcome == THSTATE_FAILURE) {
        Log::Info(error_);
        Push(error_);
        // A ranking closes after its failure, while the list of inns stays open so that the player
        // can ask again.
        if (type_ == TYPE_RANKING) return Pop();
    }
    if (outcome == THSTATE_SUCCESS && threadType_ == THTYPE_DOWNLOAD) {
        apdat_->frmGame_->Init();
        return Pop();
    }

    SubForm::Count(loopCounter_);
    apdat_->resCom_->seb[RESCOM_SEB_FINGER_L]->Frame();
    apdat_->resCom_->seb[RESCOM_SEB_FINGER_R]->Frame();
    if (type_ == TYPE_MATCHING) {
        // Rows 0 to 2 are the inns and row 3 the two commands, so Up from the first inn leads to
        // the commands.
        constexpr int ROWS = USER_MAX + 1;
        if (canvas_->CheckKeyRepeat(Keys::Up)) {
            select_ = SubForm::Wrap(select_ - 1, ROWS);
        } else if (canvas_->CheckKeyRepeat(Keys::Down)) {
            select_ = SubForm::Wrap(select_ + 1, ROWS);
        }
        if (canvas_->CheckKeyPulse(Keys::Select)) return Decide();
    }
    return AppData::IsPushSoftLabel(SOFT_MODORU) ? Pop() : true;
}

// On the command row command_ chooses between the ranking and a fresh list. On a row without an
// inn nothing happens, which lets the cursor stand on vacant places.
bool MatchForm::Decide() {
    if (select_ == USER_MAX) {
        if (command_ == COMMAND_RANKING) return Push(MakeRef<MatchForm>(TYPE_RANKING));
        ThreadStart(THTYPE_MATCHING);
    } else if (select_ < userList_.Length()) {
        dlUser_ = userList_[select_];
        ThreadStart(THTYPE_DOWNLOAD);
    }
    return true;
}

// Kind separates the sort of value from the row packed with it by Tv. The command and the row are
// answered here; other kinds go to the base class.
int MatchForm::GetTouchValue(int type, int index) {
    if (Kind(type) == GameView::VALUE_SELMENU) return command_;
    return Kind(type) == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(Kind(type), index);
}

void MatchForm::SetTouchValue(int type, int value) {
    if (Kind(type) == GameView::VALUE_SELMENU) {
        command_ = value;
    } else if (Kind(type) == GameView::VALUE_SELECT) {
        select_ = value;
    } else {
        MyFormBase::SetTouchValue(Kind(type), value);
    }
}

}  // namespace sorel::game

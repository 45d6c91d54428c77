/*
 * Runs the frames of the form stack. Execute repeats ExecutePass until a pass reports the frame
 * complete; a pass runs the due Init and Finish hooks, lets touches and keys in, updates the top
 * form and closes the frame. A form's formProcMode_ steers this: MODE_INIT becomes MODE_PREUPDATE,
 * then MODE_UPDATE and MODE_DRAW, while MODE_FINISH takes the form off the stack. Init and Finish
 * may run on a loading thread, and updates are skipped until it is done. The save recorder, once
 * locked by a pass, stays locked until Execute ends.
 */
#include <fmt/format.h>

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/AppEvent.h"
#include "app/form/Dialog.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "app/form/UpdateGate.h"
#include "app/touch/SurfaceBase.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "base/runtime/Profiler.h"
#include "core/Guard.h"
#include "core/Numbers.h"
#include "host/threads/Clock.h"
#include "online/client/VarnuBase.h"
#include "online/managers/NotifyManager.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/panel/FepPanel.h"
#include "storage/SaveRecorderBase.h"
#include "storage/SoundPlayer.h"

namespace sorel::varnu::form {
namespace {

constexpr int LOADING_FPS = 120;
constexpr int HIDDEN_MILLIS = 100;
constexpr int SLOW_FRAMES = 20;
// In milliseconds. After a longer gap GetUpdateCount doesn't try to make up for the lost time.
constexpr int64_t LONGEST_CATCH_UP = 999;
constexpr long long VIBRATION_MILLIS = 50;

}  // namespace

// Shared by the manager and the loading thread, so it outlives whichever lets go of it first.
struct FormManagerBase::Loading {
    JThread thread;
    std::atomic<bool> runs = true;
    // Stored before runs turns false and read only after that, which is why it has no lock of its
    // own.
    std::exception_ptr failure;
};

int FormManagerBase::GetTargetFps() const {
    if (IsFormChanging()) return LOADING_FPS;
    const Ref<FormBase> top = GetTopForm();
    // A frameRate_ of -1 means that the form has no rate of its own.
    return top && top->frameRate_ != -1 ? top->frameRate_ : tagFps_;
}

bool FormManagerBase::Execute() {
    // Lets the service update run once in this frame, however many passes it takes.
    serviceUpdate_ = false;
    const auto end = [&](bool save) {
        if (recorderLocked_ && SaveRecorderBase::GetInstance()) SaveRecorderBase::GetInstance()->Unlock(save);
        recorderLocked_ = false;
        gate_->EndFrame();
    };
    try {
        while (!ExecutePass()) {
        }
    } catch (...) {
        // A frame that threw unlocks the recorder without saving.
        end(false);
        VarnuBase::GetInstance().SetReserveSaveEnable(true);
        throw;
    }
    end(true);
    endUpdateTime_ = host::Clock::SteadyMillis();
    const Ref<FormBase> top = GetTopForm();
    const bool slow = Config::DEBUG_SLOW && ui::Canvas::GetInstance().CheckKeyState(ui::Canvas::KEY_ASTERISK);
    // Names the form whose next update may catch up on lost time. Null, as while the slow key is
    // held, makes GetUpdateCount start afresh.
    endUpdateForm_ = top && top->IsAlive() && !slow ? top : nullptr;
    return true;
}

// False when it has to run again in the same frame.
bool FormManagerBase::ExecutePass() {
    ui::IApplication& app = *ui::IApplication::GetCurrentApp();
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    // An open drawn dialog keeps the passes going even with no form left.
    if (formStack_.IsEmpty() && !(Config::GUI_DIALOG && ui::Dialog::Current())) return true;
    if (app.IsTermination()) {
        ClearStack();
        return true;
    }
    if (!app.Visibe()) {
        endUpdateForm_ = nullptr;
        ui::SoundPlayer::GetInstance().Suspend();
        // Keeps the loop from spinning while nothing is visible; BeginPass resumes the sound
        // later.
        ui::IApplication::Sleep(HIDDEN_MILLIS);
        return true;
    }
    BeginPass();
    if (resume_ && !formStack_.IsEmpty()) ResumeTopForm();
    ExecuteInitAndFinish();
    if (app.IsTermination()) {
        ClearStack();
        return true;
    }
    if (showTerminationDialog_) {
        showTerminationDialog_ = false;
        // A blocking dialog answers here. A drawn one has only been opened by now, so the pass
        // ends below and the answer comes through its callback.
        if (DoTerminationDialog(app.SaveBeforeClose())) EndProgram();
        if (termination_ || Config::GUI_DIALOG) return true;
    }
    // InitAndFinish finishes forms before it starts others, so a form that an Init above set to
    // finish has missed its round and is taken here.
    ExecuteInitAndFinish();

    // In slow mode 19 of 20 passes skip the update; the counter moves only while slow_ is set.
    if (slow_ && ++slowCount_ % SLOW_FRAMES != 0) {
        canvas.DecideKeyState();
        return SkipUpdate();
    }
    if (pause_ || IsLoading()) {
        PreUpdate();
        return SkipUpdate();
    }
    // When the service update changes the top form, a new pass runs so that the new one gets its
    // Init before any update. The flag is already set, so the update isn't repeated.
    if (!std::exchange(serviceUpdate_, true)) {
        const Ref<FormBase> top = GetTopForm();
        if (VarnuBase::Exists()) VarnuBase::GetInstance().Update();
        if (GetTopForm() != top) return false;
    }
    // Only the top form goes on counting its updates; those below start over.
    for (int i = 0; i < formStack_.Size() - 1; i++) formStack_[i]->continuousUpdate_ = 0;
    const Ref<panel::FepPanel> panel = panel::FepPanel::Current();
    if (panel && panel->Update()) ExecuteInitAndFinish();
    if (panel && Config::GUI_INPUTPANEL) {
        PreUpdate();  // the drawn text input has the keys
    } else {
        // A wait that runs out in this pass lets the form update in the same frame.
        if (IsWait()) ProcWait();
        if (!IsWait() && !UpdateTopForm()) return false;
    }

    // Single step: the pause comes back once a frame has got this far. A pass that ended earlier
    // leaves the request standing.
    if (frameAdvance_) SetPause(true);
    frameAdvance_ = false;
    EndFrame();
    return true;
}

void FormManagerBase::BeginPass() {
    ui::SoundPlayer::GetInstance().Resume();
    const Ptr<surface::SurfaceManagerBase> surfaces = ui::Canvas::GetInstance().GetSurfaceManager();
    // The layout is adjusted on the first pass only; the flag is set even if there are no surfaces
    // yet.
    if (!std::exchange(surfaceInitialized_, true) && surfaces) surfaces->DoAdjustSurfaceLayout();
    if (NotifyManager::instance) NotifyManager::instance->UpdateValues();
    gate_->BeginFrame();
    // Grows by at least 1 with each pass, so two passes within millisecond 5000 get 5000 and 5001.
    updateStartTime_ = std::max(host::Clock::SteadyMillis(), updateStartTime_ + 1);
    // Later passes of the frame find the lock held, and Execute releases it once for all of them.
    if (!recorderLocked_ && SaveRecorderBase::GetInstance()) {
        SaveRecorderBase::GetInstance()->Lock();
        recorderLocked_ = true;
    }
}

void FormManagerBase::ResumeTopForm() {
    currentForm_ = GetTopForm();
    const Guard end([&] { currentForm_ = nullptr; });
    // resume_ stays set when the hook answers false, so the next pass tries again.
    if (currentForm_->IsAlive() && DoMethod(*currentForm_, CallMethodType::Resume)) {
        resume_ = false;
    } else {
        WarnOnce(*currentForm_, "Resume");
    }
}

// A frame without an update. The touches come through.
bool FormManagerBase::SkipUpdate() {
    DispatchTouches();
    if (CheckInitOrFinish()) ExecuteInitAndFinish();
    EndFrame();
    return true;
}

// False when the frame isn't complete: the form was updated, and the next pass finds out whether it is done.
bool FormManagerBase::UpdateTopForm() {
    // A form whose Update answers false stays in MODE_UPDATE and is updated again by the next
    // pass, without new touches or keys. After a true it is in MODE_DRAW, and the next pass leaves
    // the loop at the mode check below.
    while (!formStack_.IsEmpty()) {
        const Ref<FormBase> form = GetTopForm();
        if (form->formProcMode_ == MODE_PREUPDATE) {
            DispatchTouches();
            if (CheckInitOrFinish()) {
                ExecuteInitAndFinish();
                if (IsWait()) return true;
            }
            // A touch or a hook may have put another form on top, which then starts with its own
            // mode.
            if (GetTopForm() != form) continue;
            PreUpdate();
            // The back key may have made it leave.
            if (form->formProcMode_ == MODE_PREUPDATE) form->formProcMode_ = MODE_UPDATE;
        }
        if (form->formProcMode_ != MODE_UPDATE) return true;
        if (!CallUpdate(*form, GetUpdateCount(*form))) {
            form->continuousUpdate_++;
            return false;
        }
        // Takes the leaving form off the stack before the loop looks at the top again. If a
        // loading thread does it, the form is still there in MODE_FINISH and the loop ends.
        ExecuteInitAndFinish();
        if (IsWait()) return true;
    }
    return true;
}

// True when the form is leaving: the one below it then gets its update in the same frame.
bool FormManagerBase::CallUpdate(FormBase& form, int count) {
    bool leaves = false;
    currentForm_ = form.Self();
    const Guard end([&] {
        frameSkipped_ = false;
        currentForm_ = nullptr;
    });
    // Stops early once an update has put another form on top.
    for (int i = 0; i < count && GetTopForm() == &form; i++) {
        frameSkipped_ = i > 0;
        // An open text-input panel holds the forms.
        const bool complete = panel::FepPanel::Current() || DoMethod(form, CallMethodType::Update);
        // The mode is checked so that a MODE_FINISH set during the update isn't overwritten.
        if (complete && form.formProcMode_ == MODE_UPDATE) form.formProcMode_ = MODE_DRAW;
        leaves = leaves || form.formProcMode_ == MODE_FINISH;
        // Opens the form for the next round; after the last one it stays in MODE_DRAW.
        if (i + 1 < count && form.formProcMode_ == MODE_DRAW) form.formProcMode_ = MODE_UPDATE;
    }
    return leaves;
}

int FormManagerBase::GetUpdateCount(const FormBase& form) {
    // The limits keep 1000 / rate at 1 or more, so the divisions below never divide by zero.
    const int frameRate = std::clamp(GetTargetFps(), 1, 1000);
    const int updateRate = form.updateFrameRate_ == -1 ? frameRate : std::clamp(form.updateFrameRate_, 1, 1000);
    const bool again = endUpdateForm_.Lock() == &form;
    if (!again) frameRateBuf_ = 0;
    int count = 1;
    // With 30 frames and 50 updates a second, a frame brings 33 ms and an update takes 20: the
    // first frame gives one update and carries 13, the second has 46, gives two and carries 6.
    if (updateRate > frameRate) {
        // The whole update periods that the frame brings; the rest is carried over.
        frameRateBuf_ += 1000 / frameRate;
        count = std::max(1, frameRateBuf_ / (1000 / updateRate));
        frameRateBuf_ %= 1000 / updateRate;
    }
    const int64_t elapsed = host::Clock::SteadyMillis() - endUpdateTime_;
    if (again && form.frameSkip_ && elapsed <= LONGEST_CATCH_UP) {
        // Catches up on two frames at most. At a rate of 30 for both, a gap of 200 ms is cut to
        // 66, which is 2 periods of 33 and gives two updates. The 0.1 helps a nearly full period
        // to count.
        const int64_t capped = std::min<int64_t>(elapsed, 2000 / frameRate);
        const float periods = static_cast<float>(capped) / static_cast<float>(1000 / updateRate);
        count = std::max(count, ToInt(periods + 0.1F));
    }
    return count;
}

void FormManagerBase::DispatchTouches() {
    const Ptr<surface::SurfaceManagerBase> surfaces = ui::Canvas::GetInstance().GetSurfaceManager();
    if (surfaces) surfaces->DoEvents();
}

void FormManagerBase::DoTouchEvents() {
    // The same point at which UpdateTopForm takes touches: a form in another mode doesn't get them
    // from here.
    if (formStack_.IsEmpty() || GetTopForm()->formProcMode_ == MODE_PREUPDATE) DispatchTouches();
    if (CheckInitOrFinish()) ExecuteInitAndFinish();
}

void FormManagerBase::PreUpdate() { ui::Canvas::GetInstance().DecideKeyState(); }

void FormManagerBase::EndFrame() {
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    // Clearing softlabel_ holds the soft labels back for one frame only.
    if (softlabel_) canvas.UpdateSoftLabel();
    softlabel_ = true;
    const int64_t now = host::Clock::SteadyMillis();
    if (now - profilerTime_ >= 1000) {
        Profiler::SecondUpdate();
        profilerTime_ = now;
    }
    if (now - fpsTime_ >= 1000) {
        // Never 0, even when a single frame took the whole second.
        fps_ = std::max(1, frameCount_);
        frameCount_ = 0;
        fpsTime_ = now;
    } else {
        frameCount_++;
    }
    if (vibrate_) canvas.Vibrator(VIBRATION_MILLIS);
    vibrate_ = false;
    Updated();
    if (ui::IApplication::GetCurrentApp()->IsTermination()) ClearStack();
}

// The argument has no effect: EndFrame gives one pulse of VIBRATION_MILLIS and drops the request.
void FormManagerBase::StartVibrator(int) { vibrate_ = true; }
void FormManagerBase::StopVibrator() { vibrate_ = false; }

void FormManagerBase::ProcWait() {
    // With wait_ at 3, two calls only count down and the third goes on to OnWaitFinished. At 0 or
    // less nothing is waiting.
    if (wait_ <= 0 || --wait_ > 0) return;
    OnWaitFinished();
    ExecuteInitAndFinish();
}

bool FormManagerBase::CheckInitOrFinish() const {
    for (const Ref<FormBase>& form : formStack_) {
        if (form->formProcMode_ == MODE_INIT || form->formProcMode_ == MODE_FINISH) return true;
    }
    return false;
}

void FormManagerBase::ExecuteInitAndFinish() {
    if (IsLoading()) return;
    if (loading_) {
        // Collects the result of a loading thread that has ended. loading_ is cleared before the
        // throw, so a failure is reported once, on the calling thread.
        const std::exception_ptr failure = std::exchange(loading_, nullptr)->failure;
        if (failure) std::rethrow_exception(failure);
    }
    // The request is used up here even if no form is due.
    const bool async = std::exchange(asyncChange_, false);
    if (!CheckInitOrFinish()) return;
    if (!async) return InitAndFinish();
    asyncBeginTime_.reset();
    loading_ = std::make_shared<Loading>();
    loading_->thread = JThread([this, loading = loading_] {
        // Declared ahead of the try block, so it fires after the failure is stored and whichever
        // way the thread's work ends.
        const Guard end([&] { loading->runs = false; });
        try {
            InitAndFinish();
        } catch (const std::exception&) {
            loading->failure = std::current_exception();
        }
    });
    loading_->thread.Start();
}

// The hooks run on the calling thread, which may be a loading thread. The stack belongs to the UI thread.
void FormManagerBase::InitAndFinish() {
    // Asked anew each time, as a hook may add or remove forms.
    const auto count = [&] { return ui::IApplication::RunOnUiThread([&] { return formStack_.Size(); }, true); };
    // Downwards, because removing a form shifts only those above it, which have had their turn.
    for (int i = count() - 1; i >= 0; i--) CallInOrOut(i, MODE_FINISH);
    // Upwards, so a form that an Init pushes on top gets its own Init in this run.
    for (int i = 0; i < count(); i++) CallInOrOut(i, MODE_INIT);
}

void FormManagerBase::CallInOrOut(int index, int mode) {
    const Ref<FormBase> form = ui::IApplication::RunOnUiThread(
        [&]() -> Ref<FormBase> {
            // The stack may have changed since the count, so index and mode are checked in one
            // step on the UI thread.
            if (index >= formStack_.Size() || formStack_.ElementAt(index)->formProcMode_ != mode) return nullptr;
            return currentForm_ = formStack_.ElementAt(index);
        },
        true);
    if (!form) return;
    bool complete;
    // A form whose Init throws stays on the stack in MODE_INIT, unlike one whose Finish throws.
    try {
        complete = DoMethod(*form, mode == MODE_INIT ? CallMethodType::Init : CallMethodType::Finish);
    } catch (const std::exception&) {
        ui::IApplication::RunOnUiThread(
            [&] {
                currentForm_ = nullptr;
                // Who fails to finish leaves all the same: it would fail again in every frame.
                if (mode == MODE_FINISH) formStack_.RemoveElement(form);
            },
            true);
        throw;
    }
    ui::IApplication::RunOnUiThread(
        [&] {
            currentForm_ = nullptr;
            if (!complete) WarnOnce(*form, mode == MODE_INIT ? "Init" : "Finish");
            // A mode that the hook itself changed is kept, such as MODE_FINISH set during Init.
            if (complete && form->formProcMode_ == mode) {
                if (mode == MODE_INIT) {
                    form->formProcMode_ = MODE_PREUPDATE;
                } else {
                    formStack_.RemoveElement(form);
                }
            }
            // What was touched or pressed was meant for another screen.
            ui::Canvas& canvas = ui::Canvas::GetInstance();
            if (const Ptr<surface::SurfaceManagerBase> surfaces = canvas.GetSurfaceManager()) {
                for (const Ref<surface::SurfaceBase>& surface : surfaces->GetSurfaceList()) {
                    if (surface->IsGameSurface()) surface->ClearTouchComponent();
                }
            }
            canvas.ClearKeyBuffer();
        },
        true);
}

// A hook that answers false is called again, which may be a mistake: developers are told the first time.
void FormManagerBase::WarnOnce(FormBase& form, const char* hook) {
    // One flag serves the hooks of different forms, so while it is set another form's false shows
    // nothing.
    if (!warning_)
        VarnuPlugin::ShowToast(fmt::format("{} の {}() で false が返されました。", form.ToString(), hook), 0);
    warning_ = true;
}

void FormManagerBase::ClearStack() {
    StopAsyncThread();
    formStack_.RemoveAllElements();
    currentForm_ = nullptr;  // a loading thread that is ended can't say that it is done with it
}

bool FormManagerBase::IsLoading() const { return loading_ && loading_->runs; }

void FormManagerBase::StopAsyncThread() {
    // The thread holds its own reference to Loading, so it can still end in order, but a failure
    // it stores from now on isn't rethrown.
    if (loading_) loading_->thread.Interrupt();
    loading_ = nullptr;
}

}  // namespace sorel::varnu::form

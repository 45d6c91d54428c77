#include "app/form/FormManagerBase.h"

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/FormBase.h"
#include "app/form/UpdateGate.h"
#include "app/replay/ActionReplay.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/runtime/Config.h"
#include "base/runtime/Profiler.h"
#include "online/client/VarnuBase.h"

namespace sorel::varnu::form {
namespace {

void GiveSoftLabels(const FormBase& form) {
    ui::Canvas::GetInstance().SetSoftLabel(form.GetLeftSoftLabel(), form.GetRightSoftLabel(), form.GetSoftLabel3(),
                                           form.GetSoftLabel4());
}

}  // namespace

FormManagerBase::FormManagerBase()
    : gate_(MakeOwn<UpdateGate>([] { return ui::IApplication::GetCurrentApp()->IsWaiting(); })) {
    instance_ = this;
}

FormManagerBase::~FormManagerBase() {
    if (instance_ == this) instance_ = nullptr;
}

bool FormManagerBase::Push(Ptr<FormBase> position, const Ref<FormBase>& form, bool before) {
    if (termination_) return true;
    ui::IApplication::RunOnUiThread([&] { Insert(position, form, before); }, true);
    return true;
}

void FormManagerBase::Insert(Ptr<FormBase> position, const Ref<FormBase>& form, bool before) {
    if (!formStack_.RemoveElement(form)) form->formProcMode_ = MODE_INIT;
    const int index = position && position->IsAlive() ? GetFormIndex(position) : -1;
    if (before) {
        formStack_.InsertElementAt(form, std::max(index, 0));
    } else if (index < 0) {
        formStack_.AddElement(form);
    } else {
        formStack_.InsertElementAt(form, index + 1);
    }
    drawall_ = true;
    if (formStack_.Size() == 1 || formStack_.FirstElement()->formProcMode_ == MODE_FINISH) {
        ui::Canvas::GetInstance().SetSoftLabel("", "", {}, {});
    }
    GiveSoftLabels(*GetTopForm());
    form->formManager_ = this;
}

bool FormManagerBase::Pop(Ptr<FormBase> form) {
    ui::IApplication::RunOnUiThread([&] { Remove(form); }, true);
    return true;
}

void FormManagerBase::Remove(Ptr<FormBase> form) {
    if (formStack_.IsEmpty()) return;
    if (!form) form = GetTopForm();
    form->formProcMode_ = MODE_FINISH;
    drawall_ = true;
    if (formStack_.Size() == 1) return;
    for (int i = formStack_.Size() - 1; i >= 0; i--) {
        FormBase& next = *formStack_.ElementAt(i);
        if (next.formProcMode_ == MODE_FINISH) continue;
        GiveSoftLabels(next);
        // It takes touches again before it goes on.
        if (next.formProcMode_ == MODE_DRAW) next.formProcMode_ = MODE_PREUPDATE;
        return;
    }
}

bool FormManagerBase::ChangeCurrentForm(const Ref<FormBase>& form, bool async) {
    if (termination_) return true;
    ui::IApplication::RunOnUiThread([&] { Change(form, async); }, true);
    return true;
}

void FormManagerBase::Change(const Ref<FormBase>& form, bool async) {
    ActionReplay::Start(*form);
    asyncChange_ = async;
    // One that was leaving begins anew: it would take the program with it.
    const bool stays = formStack_.RemoveElement(form) && form->formProcMode_ != MODE_FINISH;
    const Ref<FormBase> previous = GetCurrentForm();
    for (const Ref<FormBase>& other : formStack_) other->formProcMode_ = MODE_FINISH;
    if (stays && previous != form) {
        formStack_.AddElement(form);
        form->RefreshSoftLabel();
        GiveSoftLabels(*form);
    } else {
        Insert(nullptr, form, false);
    }
    SetServerGameState(form);
}

// Whether a form counts as in game is decided when it becomes current for the first time.
void FormManagerBase::SetServerGameState(const Ref<FormBase>& form) {
    VarnuBase& client = VarnuBase::GetInstance();
    std::erase_if(formIsGame_, [](const auto& entry) { return !entry.first; });
    for (const auto& [known, inGame] : formIsGame_) {
        if (!(known == form)) continue;
        if (VarnuBase::Exists()) client.SetGameState(inGame);
        return;
    }
    formIsGame_.emplace_back(form, client.IsGamePlaying());
}

bool FormManagerBase::RemoveAllForms() {
    ui::IApplication::RunOnUiThread(
        [&] {
            for (const Ref<FormBase>& form : formStack_) {
                if (form->GetId() != FormBase::FORMID_DIALOG) form->formProcMode_ = MODE_FINISH;
            }
        },
        true);
    return true;
}

void FormManagerBase::RemoveAllDialogs() {
    int main = formStack_.Size() - 1;
    while (main > 0 && !formStack_.ElementAt(main)->CheckMainWindow()) main--;
    for (int i = formStack_.Size() - 1; i > main; i--) formStack_.ElementAt(i)->Pop();
}

void FormManagerBase::MoveToTop(const Ref<FormBase>& form) {
    formStack_.RemoveElement(form);
    formStack_.AddElement(form);
    GiveSoftLabels(*form);
    drawall_ = true;
    softlabel_ = false;
}

void FormManagerBase::MoveToDown(const Ref<FormBase>& form) {
    formStack_.RemoveElement(form);
    formStack_.InsertElementAt(form, 0);
    GiveSoftLabels(*GetTopForm());
    drawall_ = true;
    softlabel_ = false;
}

void FormManagerBase::SetPrintForm(const Ref<FormBase>& form) {
    if (printForm_) DoMethod(*printForm_, CallMethodType::Finish);
    printForm_ = form;
    if (printForm_) DoMethod(*printForm_, CallMethodType::Init);
}

Ref<FormBase> FormManagerBase::GetTopForm() const { return formStack_.LastElement(); }

Ref<FormBase> FormManagerBase::GetDownForm() const { return formStack_.FirstElement(); }

int FormManagerBase::GetFormIndex(Ptr<FormBase> form) const {
    for (int i = 0; i < formStack_.Size(); i++) {
        if (formStack_.ElementAt(i) == form.Get()) return i;
    }
    return -1;
}

Ref<FormBase> FormManagerBase::GetCurrentForm() const { return currentForm_ ? currentForm_ : GetTopForm(); }

bool FormManagerBase::CheckUsable(const FormBase& form) const { return form.formProcMode_ != MODE_FINISH; }

bool FormManagerBase::DoMethod(FormBase& form, CallMethodType call, Ptr<ui::Graphics> g) {
    switch (call) {
        case CallMethodType::Init:
            return form.Init();
        case CallMethodType::Resume:
            return form.Resume();
        case CallMethodType::Finish:
            return form.Finish();
        case CallMethodType::Suspend:
            form.Suspend();
            return true;
        default:
            break;
    }
    Profiler::ReadySample();
    const char* const hook = call == CallMethodType::Update ? ".Update" : ".Draw";
    const auto sample = Profiler::BeginSample(Profiler::Enabled() ? form.GetTypeName() + hook : "");
    if (call == CallMethodType::Update) return form.Update();
    form.Draw(*g);
    return true;
}

void FormManagerBase::SetPause(bool on) {
    pause_ = on;
    if (on) endUpdateForm_ = nullptr;
}

void FormManagerBase::FrameAdvance() {
    if (!pause_) return;
    pause_ = false;
    frameAdvance_ = true;
}

void FormManagerBase::SetSlow(bool on) {
    if (on && !Config::DEBUG) return;
    slow_ = on;
    slowCount_ = 0;
}

void FormManagerBase::Resume() {
    resume_ = true;
    ui::Canvas& canvas = ui::Canvas::GetInstance();
    if (canvas.GetSurfaceManager()) canvas.GetSurfaceManager()->ClearTouchComponent();
    canvas.ClearKeyBuffer();
}

void FormManagerBase::Deactivate() { endUpdateForm_ = nullptr; }

void FormManagerBase::SetWait(int frames) {
    wait_ = frames;
    waitForm_ = GetCurrentForm();
}

Ref<FormBase> FormManagerBase::GetWaitForm() const { return IsWait() ? waitForm_.Lock() : nullptr; }

void FormManagerBase::BeginSynchronize() { gate_->BeginSynchronize(); }
void FormManagerBase::EndSynchronize() { gate_->EndSynchronize(); }
void FormManagerBase::LockUpdate() { gate_->Lock(); }
int64_t FormManagerBase::UnlockUpdate() { return gate_->Unlock(); }

bool FormManagerBase::WaitLateUpdate() { return ui::IApplication::CheckUiThread() || gate_->WaitFrame(); }

}  // namespace sorel::varnu::form

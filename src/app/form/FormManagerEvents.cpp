/*
 * Hands the back key and application events down the form stack, from the top form to the first
 * one that accepts them, and brings the program to its end. A back key that nobody accepts only
 * raises a flag, which the next ExecutePass turns into the exit question. A yes leads to
 * EndProgram, which announces the exit and then empties the stack.
 */
#include <algorithm>

#include "app/IApplication.h"
#include "app/UnsavedReason.h"
#include "app/form/AppEvent.h"
#include "app/form/Dialog.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "platform/web/WebBox.h"
#include "text/language/Language.h"

namespace sorel::varnu::form {

void FormManagerBase::ProcessBackKey(bool terminate) {
    const auto& pages = WebBox::WebList();
    // The last fullscreen box in the list gets the key, and the forms then don't hear of it.
    const auto page = std::find_if(pages.rbegin(), pages.rend(), [](Ptr<WebBox> box) { return box->Fullscreen; });
    if (page != pages.rend()) return (*page)->Back();
    for (int i = formStack_.Size() - 1; i >= 0; i--) {
        // A form that declined may still have removed others, so the size is read anew.
        if (i >= formStack_.Size()) continue;
        const Ref<FormBase> form = formStack_.ElementAt(i);
        if (form->IsAlive() && form->ProcessBackKey()) return;
    }
    if (terminate) ShowTerminationDialog();
}

void FormManagerBase::ShowTerminationDialog() {
    showTerminationDialog_ = true;
    endUpdateForm_ = nullptr;
}

bool FormManagerBase::DoTerminationDialog(bool saved) {
    ui::Dialog dialog(ui::Dialog::DIALOG_YESNO, "確認");
    std::string text =
        Language::TranslateText(saved ? "ゲームを終了します" : "ゲームを終了します<br>(セーブはされません)");
    if (!saved && !ui::unsavedReason.empty()) text += "<br><br>" + ui::unsavedReason;
    dialog.SetText(text);
    // A drawn dialog returns false at once and ends the program from its callback, so false
    // doesn't mean no.
    if (!Config::GUI_DIALOG) return dialog.ShowSelection() == ui::Dialog::BUTTON_YES;
    dialog.Show([this](int answer) {
        if (answer == ui::Dialog::BUTTON_YES) EndProgram();
    });
    return false;
}

void FormManagerBase::EndProgram() {
    // Goes out before the forms are removed, as only forms on the stack receive it.
    ProcessEvent(ui::AppEventType::Exit);
    termination_ = true;
    RemoveAllForms();
}

void FormManagerBase::ProcessEvent(ui::AppEventType type, std::vector<std::string> args) {
    const Ptr<ui::IApplication> app = ui::IApplication::GetCurrentApp();
    const Ptr<FormManagerBase> manager = app ? app->GetFormManager() : nullptr;
    if (manager) manager->ProcessEvent(ui::AppEvent(type, std::move(args)));
}

void FormManagerBase::ProcessEvent(const ui::AppEvent& event) {
    if (event.Type == ui::AppEventType::Exit) {
        // A second Exit is dropped.
        if (notifiedExitEvent_) return;
        notifiedExitEvent_ = true;
    }
    OnProcessEvent(event);
    for (int i = formStack_.Size() - 1; i >= 0; i--) {
        if (i >= formStack_.Size()) continue;
        const Ref<FormBase> form = formStack_.ElementAt(i);
        if (form->IsAlive() && form->ProcessEvent(event)) return;
    }
}

}  // namespace sorel::varnu::form

/*
 * Sets the flag that asks for a stop, and holds a worker thread until the player has answered an
 * error dialog.
 */
#include "app/joystick/XboxManager.h"

#include <fmt/format.h>

#include "app/form/Dialog.h"
#include "app/form/FormManagerBase.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "host/threads/UiThread.h"
#include "platform/forms/DialogForm.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {

void XboxManager::Finish() {
    if (!Config::HOST_EDITOR) stopExecution_ = true;
}

void XboxManager::ShowErrorDialog(const std::string& title, int code) {
    constexpr int POLL_MILLIS = 50;
    constexpr int PAUSE_MILLIS = 1000;
    const auto start = [&] {
        const bool japanese = Language::Japanese();
        // The cast prints a negative code as its bit pattern: -1 gives ffffffff.
        DialogForm::Start(Dialog::DIALOG_ERROR, fmt::format("{} {:x}", title, static_cast<unsigned>(code)),
                          japanese ? "起動に失敗しました" : "Startup failed.", japanese ? "再試行" : "Retry");
        return FormManagerBase::GetInstance()->GetTopForm();
    };
    // The form is created on the UI thread, and this thread waits for it. Called on the UI thread,
    // the loop below would block the thread that has to finish the dialog.
    const Ref<FormBase> dialog = UiThread::Run(start, true);
    while (dialog->GetProcessMode() != FormManagerBase::MODE_FINISH) JThread::Sleep(POLL_MILLIS);
    JThread::Sleep(PAUSE_MILLIS);
}

}  // namespace sorel::varnu::ui

/*
 * Deals with an error that ended a frame: it writes a report, tells the player, removes all forms
 * and terminates unless a form is there afterwards. A NotPermitException only shows its reason;
 * other errors are also recorded in the system save during a game, and may lead to the report
 * form. OnFrameError has to be called from inside the catch block, because it takes the exception
 * from std::current_exception.
 */
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/form/FormBase.h"
#include "base/runtime/Config.h"
#include "base/runtime/NotPermitException.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "game/Main.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "host/FailureReport.h"
#include "host/dialogs/Dialogs.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

using varnu::ui::Dialog;

constexpr int ERROR_LENGTH = 1024;
constexpr int ERROR_LENGTH_WITH_STACK = 8192;

void Tell(const char* title, const std::string& message) {
    Dialog dialog(Dialog::DIALOG_INFO, title);
    dialog.SetText(message);
    dialog.Show();
}

// Old text drops off at the front, so the newest error is kept. The limit counts characters, not
// bytes.
void AppendError(Property& system, const std::string& text, int keep) {
    std::string& errors = system.strs[SYSSAVES_ERROR];
    errors = text::Last(errors + text, keep);
}

void Record(AppData& apdat, const std::exception& error) {
    const FormManager& forms = FormManager::GetInstance();
    try {
        std::string stack;
        for (int i = 0; i < forms.GetFormsNum(); i++) stack += forms.GetForm(i)->ToString() + "\n";
        AppendError(*apdat.sysSave_, Describe(error) + ":" + stack, ERROR_LENGTH);
        apdat.SaveSystem();
    } catch (const std::exception& failure) {
        Swallow(failure, "The error can't be recorded");
    }
}

// CreateReportForm must be set; calling an empty function would throw.
void OpenReportForm(const std::exception_ptr& error) {
    FormManager& forms = FormManager::GetInstance();
    forms.RemoveAllForms();
    forms.Push(Main::CreateReportForm(error));
}

void OfferReport(const std::exception& error) {
    const auto* ours = dynamic_cast<const Exception*>(&error);
    Dialog question(Dialog::DIALOG_YESNO, "ｴﾗｰ");
    question.SetText(
        "エラーが発生しました\n問題解決の為にエラー情報を送信して頂けませんか？\n（※個人情報は送信されません）");
    // The callback holds its own stack text and exception pointer, so it doesn't depend on the
    // error reference, which is good only while the exception is being handled.
    question.Show([stack = ours ? ours->StackTrace() : "", failure = std::current_exception()](int answer) {
        if (answer != Dialog::BUTTON_YES) return;
        const AppData& apdat = AppData::GetInstance();
        // The higher limit leaves room for a stack trace next to what was recorded before.
        if (apdat.sysSave_) AppendError(*apdat.sysSave_, stack + "\n", ERROR_LENGTH_WITH_STACK);
        OpenReportForm(failure);
    });
}

}  // namespace

// The game doesn't go on after an error, since it would save a state that nobody has foreseen.
void Main::OnFrameError(const std::exception& error) {
    Swallow(error, "A frame failed");
    host::Dialogs::SetJapanese(Language::Japanese());  // for the report's line
    const std::string record = host::FailureReport::Write(error), report = "\n\n" + record;
    AppData& apdat = AppData::GetInstance();
    FormManager& forms = FormManager::GetInstance();
    if (const auto* refusal = dynamic_cast<const NotPermitException*>(&error)) {
        const std::string& reason = refusal->DisplayMessage();
        // The reason may already end with the report's line, which is then not shown twice.
        Tell("確認", Language::LT("起動できません。") + "<br>" + reason + (reason.ends_with(record) ? "" : report));
        forms.RemoveAllForms();
    } else {
        const bool inGame = apdat.save_ != nullptr;
        // Has to come before RemoveAllForms, since the record lists the open forms.
        if (inGame) Record(apdat, error);
        const std::string details = Config::DEBUG ? "\n" + Describe(error) : "";
        Tell("ｴﾗｰ", Language::LT("エラーが発生しました。") + (inGame ? "" : "\n100") + details + report);
        const bool wantsReport = Canvas::GetInstance().GetKeypadState() & static_cast<int>(Keys::Pound);
        forms.RemoveAllForms();
        // Holding the pound key opens the report form directly, in a game or not. Without it the
        // question is asked only outside a game.
        if (CreateReportForm && wantsReport) {
            OpenReportForm(std::current_exception());
        } else if (CreateReportForm && !inGame) {
            OfferReport(error);
        }
    }
    // A report form that was pushed keeps the application running; with no form left it ends.
    if (forms.GetFormsNum() == 0) Terminate();
}

}  // namespace sorel::game

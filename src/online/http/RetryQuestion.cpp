/*
 * Tells the player of a network trouble in Japanese or English and turns the answer into a yes or
 * no for another attempt.
 */
#include "online/http/RetryQuestion.h"

#include "app/form/Dialog.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "text/language/Language.h"

namespace sorel::varnu::io {
namespace {

constexpr int PAUSE_MILLIS = 500;  // so that the player sees that it was tried

std::string Message(Trouble trouble) {
    const bool failed = trouble == Trouble::REQUEST_FAILED;
    if (Language::Japanese()) {
        return std::string(failed ? "ネットワーク接続に失敗しました。" : "ネットワークが検出されませんでした。") +
               "\n電波が無いか、通信が許可されていない可能性があります。";
    }
    return std::string(failed ? "Failure to network connection." : "Network was not detected.") +
           " \nOr radio waves do not, there is a possibility that the communication is not permitted.";
}

}  // namespace

bool AskToReconnect(Trouble trouble, bool askedBefore) {
    using ui::Dialog;
    using Texts = std::vector<std::string>;
    // Holds back the calling thread when the question is repeated; the first one appears at once.
    if (askedBefore) JThread::Sleep(PAUSE_MILLIS);
    const bool japanese = Language::Japanese();
    Dialog dialog(Config::GUI_DIALOG ? Dialog::DIALOG_ERROR : Dialog::DIALOG_YESNO,
                  japanese ? "接続確認" : "Connection");
    dialog.SetText(Message(trouble));
    // This branch sets no buttons and gives false, so with GUI_DIALOG the caller never hears a
    // wish to retry.
    if (Config::GUI_DIALOG) {
        dialog.Show();
        return false;
    }
    dialog.SetButtons(japanese ? Texts{"再接続", "中止"} : Texts{"Retry", "Cancel"});
    // Any result but BUTTON_YES, whatever closed the dialog, counts as a refusal.
    return dialog.ShowSelection() == Dialog::BUTTON_YES;
}

}  // namespace sorel::varnu::io

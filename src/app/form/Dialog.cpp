/*
 * Shows a message through the platform, which blocks, or through the dialog form, and passes the
 * answer on. Start chooses: for the form it parks a copy of the dialog in the single slot of
 * Shown, and Finish later takes it out, runs its delegate and opens its page. Otherwise ShowNative
 * gets the answer at once.
 */
#include "app/form/Dialog.h"

#include "app/canvas/Canvas.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Ref.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/forms/DialogForm.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

Own<Dialog>& Shown() {
    static Own<Dialog> dialog;
    return dialog;
}

void OpenUrl(const std::optional<std::string>& url, int answer) {
    if (url && (answer == Dialog::BUTTON_YES || answer == Dialog::BUTTON_OK)) Canvas::OpenBrowser(*url);
}

// Keeps no texts (nullopt) apart from an empty list, which gives an empty string; Yes and No
// become "Yes,No".
std::optional<std::string> Join(const std::optional<std::vector<std::string>>& texts) {
    if (!texts) return std::nullopt;
    std::string joined;
    for (size_t i = 0; i < texts->size(); i++) joined += (i == 0 ? "" : ",") + (*texts)[i];
    return joined;
}

}  // namespace

Dialog::Dialog(int type, const std::string& title) : type_(type), title_(Language::TranslateText(title)) {}

void Dialog::SetText(const std::string& message) {
    const Array<std::string> parts = StringUtil::Split(message, "\t");
    // Line breaks are put in after translating, so the translation gets the text as the caller
    // wrote it.
    msg_ = parts.empty() ? "" : StringUtil::Replace(Language::TranslateText(parts[0]), "<br>", "\n");
    url_.reset();
    if (parts.Length() > 1) url_ = parts[1];
}

int Dialog::ShowSelection() {
    // An earlier Show may have left its delegate here, and Start would copy it along.
    onFinishMethod_ = nullptr;
    return Start() ? -1 : ShowNative();
}

void Dialog::Show(OnFinishMethod onFinish) {
    onFinishMethod_ = std::move(onFinish);
    if (Start()) return;
    const int answer = ShowNative();
    if (onFinishMethod_) onFinishMethod_(answer);
}

int Dialog::ShowNative() {
    const int answer = VarnuPlugin::ShowDialog(type_, title_, msg_, Join(cmds_));
    OpenUrl(url_, answer);
    Canvas::GetInstance().ClearKeyBuffer();  // the key that answered isn't meant for the form
    return answer;
}

// False when the platform has to show it. The caller's dialog may be gone before the form is answered.
bool Dialog::Start() {
    if (!Config::GUI_DIALOG || !form::FormManagerBase::GetInstance()) return false;
    // Stored before the form starts, so that Current can already answer with it.
    Shown() = MakeOwn<Dialog>(*this);
    form::DialogForm::Start(type_, title_, msg_, Join(cmds_));
    return true;
}

const Dialog* Dialog::Current() { return Shown().Get(); }

void Dialog::Finish(int answer) {
    // Emptying the slot first lets the delegate start another dialog without destroying this one,
    // whose page is still needed below.
    const Own<Dialog> dialog = std::move(Shown());
    if (!dialog) return;
    if (dialog->onFinishMethod_) dialog->onFinishMethod_(answer);
    OpenUrl(dialog->url_, answer);
}

}  // namespace sorel::varnu::ui

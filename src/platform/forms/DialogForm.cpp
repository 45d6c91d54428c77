/*
 * Builds a message window from a type and a text, and turns the player's choice into a result. The
 * constructor fixes labels, results and size, with one result for each label, so the selected
 * index serves both lists. Decide and Back end in End, which stores the result and a flag, and the
 * next Update pops the form. The result is kept twice: in the form for its maker, and in a static
 * shared by all dialogs, which a newly made dialog resets. The text layout is built on the UI
 * thread, whichever thread makes the form.
 */
#include "platform/forms/DialogForm.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Numbers.h"
#include "graphics/Graphics.h"
#include "platform/forms/LibraryWindow.h"
#include "storage/RecordStore.h"
#include "text/language/Language.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::form {
namespace {

using ui::Dialog;

constexpr int MARGIN = 8;  // beside the message
constexpr int FONT_HEIGHT = 12;
constexpr int PRESSES_TO_WARN = 5;
constexpr int PRESSES_TO_REMOVE = 10;

std::vector<std::string> MakeLabels(int type, const std::optional<std::string>& cmds) {
    const Array<std::string> own = StringUtil::Split(cmds.value_or(""), ",", false, false, false);
    // Labels from the caller win over those of the type. One of the two ways gives at least one
    // label, and the constructor divides by their number.
    if (!own.empty()) return {own.begin(), own.end()};
    if (type == Dialog::DIALOG_YESNO) return {Language::LT("はい"), Language::LT("いいえ")};
    if (type == Dialog::DIALOG_YESNOCANCEL) return {Language::LT("はい"), Language::LT("いいえ"), Language::LT("中止")};
    return {Language::LT("了解")};
}

// Buttons beyond those of the type answer as its last one.
std::vector<int> MakeResults(int type, size_t buttons) {
    std::vector<int> results = {Dialog::BUTTON_OK};
    if (type == Dialog::DIALOG_YESNO) results = {Dialog::BUTTON_YES, Dialog::BUTTON_NO};
    if (type == Dialog::DIALOG_YESNOCANCEL) results = {Dialog::BUTTON_YES, Dialog::BUTTON_NO, Dialog::BUTTON_CANCEL};
    // Cuts or extends to the number of labels: a yes-no type with three labels answers yes, no,
    // no. The last value is copied first, because back() refers into the vector being resized.
    results.resize(buttons, int{results.back()});
    // Higher types overwrite all of this with 0, 1, 2 and so on, so it has to follow the resize.
    if (type > Dialog::DIALOG_YESNOCANCEL) std::iota(results.begin(), results.end(), 0);
    return results;
}

// Counts the written breaks and not lines that come from wrapping: "a<br>b" gives 2. An empty
// message gives 1, so GetLineSpace can't divide by zero.
int CountLines(const std::string& message) {
    const std::string text = StringUtil::Replace(message, "<br>", "\n");
    return 1 + static_cast<int>(std::count(text.begin(), text.end(), '\n'));
}

// Few lines stand wide apart and many close together: up to 4 lines get 6, 6 lines get 4, and 13
// or more get 1.
int GetLineSpace(int lines) { return std::clamp(24 / lines, 1, 6); }

// Limits the height to the screen in unscaled units, less a border that is larger in portrait: a
// landscape height of 1080 at 200 percent is 540, which leaves 520. Without an application the
// height stays as it is.
int FitToScreen(int height) {
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    if (!app) return height;
    const int screen = ToInt(static_cast<float>(app->GetHeight() * 100) / app->GetScaleRatio(false));
    return std::min(height, screen - (app->GetWidth() > app->GetHeight() ? 20 : 60));
}

}  // namespace

DialogForm::DialogForm(int type, const std::string& title, const std::string& message,
                       const std::optional<std::string>& cmds, bool vertical)
    : LibraryFormBase(FORMID_DIALOG),
      title_(title),
      message_(message),
      buttonTexts_(MakeLabels(type, cmds)),
      buttonResults_(MakeResults(type, buttonTexts_.size())),
      cmdsVertical_(vertical) {
    dialogResult_ = RESULT_OPEN;
    const int buttons = CountButtons();
    // Shares the row between the buttons: one gets 100, two get (198 - 12) / 2 = 93, three get 60.
    buttonWidth_ = vertical ? 192 : std::min(100, (198 - BUTTON_PADING * buttons) / buttons);
    const int lines = CountLines(message);
    const int lineSpace = GetLineSpace(lines);
    // One line and one row of buttons give 58 + 1 * (6 + 12) = 76.
    const int height = GetButtonArea() + lines * (lineSpace + FONT_HEIGHT);
    // Waits for the UI thread, which is why the lambda may hold references to these locals.
    UiThread::Run([&] { ResizeWindow(DEFAULT_WINDOW_W, FitToScreen(height), lineSpace); }, true);
}

DialogForm::~DialogForm() = default;

void DialogForm::Start(int type, const std::string& title, const std::string& message,
                       const std::optional<std::string>& cmds) {
    FormManagerBase::GetInstance()->Push(MakeRef<DialogForm>(type, title, message, cmds));
}

bool DialogForm::IsEnd() {
    const Ref<FormBase> top = UiThread::Run([] { return FormManagerBase::GetInstance()->GetTopForm(); }, true);
    // A dialog of any maker counts, not just the one made last.
    return !top || top->GetId() != FORMID_DIALOG;
}

// With the title and the gaps: all of the window's height that isn't the message.
int DialogForm::GetButtonArea() const { return 37 + BUTTON_H * (cmdsVertical_ ? CountButtons() : 1); }

void DialogForm::ResizeWindow(int width, int height, int lineSpace) {
    // Moves itself to the UI thread and waits there, so callers on other threads find the new
    // layout on return.
    if (!UiThread::IsCurrent()) return UiThread::Run([&] { ResizeWindow(width, height, lineSpace); }, true);
    windowSize_ = {width, height};
    textLay_ = MakeOwn<TextLayout>(true, true);
    // The message gets what the buttons leave, so a height cut by the screen takes its room from
    // the text.
    textLay_->SetSize(width - 2 * MARGIN, height - GetButtonArea());
    textLay_->SetLineSpace(lineSpace != -1 ? lineSpace : GetLineSpace(CountLines(message_)));
    textLay_->SetColor(LibraryWindow::TEXT_COLOR);
    textLay_->SetText(message_);
    textLay_->Flush();
}

bool DialogForm::Init() {
    LibraryFormBase::Init();
    select_ = 0;
    frame_ = 0;
    SetSoftLabel("", BACK);
    return true;
}

bool DialogForm::Update() {
    LibraryFormBase::Update();
    if (end_) return Pop();
    frame_ = (frame_ + 1) % FRAME_MAX;
    if (const int buttons = CountButtons(); buttons >= 2) {
        if (canvas_->CheckKeyRepeat(cmdsVertical_ ? Keys::Up : Keys::Left)) Turn(select_, -1, buttons);
        if (canvas_->CheckKeyRepeat(cmdsVertical_ ? Keys::Down : Keys::Right)) Turn(select_, 1, buttons);
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Decide();
        // Leaves before the back key is read, which in the same frame would replace the result
        // just chosen.
        return true;
    }
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && canvas_->CheckKeyPulse(Canvas::KEY_0)) CountRemoveKey();
    if (IsPushSoftLabel(BACK, 0)) Back();
    return true;
}

// The desktop edition's way out of a save that no longer loads.
void DialogForm::CountRemoveKey() {
    // Presses 1 to 4 show nothing, the fifth announces 5 more, and the tenth removes the records.
    // The count then stays at 10, and this line ignores further presses.
    if (removeCount_ >= PRESSES_TO_REMOVE || ++removeCount_ < PRESSES_TO_WARN) return;
    const int left = PRESSES_TO_REMOVE - removeCount_;
    if (left == 0) RecordStore::OpenRecordStore(0).RemoveAllRecord();
    message_ = left == 0 ? "セーブデータを削除しました" : fmt::format("セーブデータ削除まで\nあと {}回", left);
    // Keeps the window's size and rebuilds the layout with the new text.
    ResizeWindow(windowSize_.Width, windowSize_.Height, textLay_->GetLineSpace());
}

void DialogForm::Decide() { End(buttonResults_.at(static_cast<size_t>(select_))); }
void DialogForm::Back() { End(RESULT_BACK); }

// Only marks the form as done: Draw shows nothing from here on, and the next Update pops it.
void DialogForm::End(int result) {
    dialogResult_ = result;
    result_ = result;
    end_ = true;
}

bool DialogForm::Finish() {
    LibraryFormBase::Finish();
    textLay_ = nullptr;
    Dialog::Finish(dialogResult_);
    return true;
}

void DialogForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    if (end_ || !textLay_) return;
    const LibraryWindow window(g);
    if (bgDraw_) window.Darken(192);
    const int x = window.ScreenWidth() / 2 - windowSize_.Width / 2;
    const int y = window.ScreenHeight() / 2 - windowSize_.Height / 2;
    window.DrawFrame(x, y, windowSize_.Width, windowSize_.Height);
    window.DrawTitle(title_, window.ScreenWidth() / 2, y);
    textLay_->Draw(g, x + MARGIN, y + TITLE_H + 10);
    DrawButtons(window, x + (windowSize_.Width - buttonWidth_) / 2, y + windowSize_.Height + 1 - BUTTON_H);
}

// A column of them ends where a single button has its place.
void DialogForm::DrawButtons(const LibraryWindow& window, int x, int y) {
    const int last = CountButtons() - 1;
    if (!cmdsVertical_ || last == 0) {
        // Covers a single button in a column too, so in the loop below the first and the last are
        // two different buttons.
        return window.DrawButtonRow(buttonTexts_, x, y, buttonWidth_, select_, ID_DLGCMD);
    }
    constexpr int REACH = LibraryWindow::BUTTON_REACH;
    for (int i = 0; i <= last; i++) {
        // Counts up from the bottom: three buttons start at y - 42, y - 21 and y.
        const int top = y - BUTTON_H * (last - i);
        const int height = BUTTON_H + (i == 0 || i == last ? REACH : 0);
        window.DrawButton(buttonTexts_[static_cast<size_t>(i)], x, top, buttonWidth_, i == select_);
        // The areas join without a gap, and the outer two reach further: the first upwards, by an
        // earlier start and more height, the last downwards by height alone.
        AddTouch(ID_DLGCMD, x, top - 2 - (i == 0 ? REACH : 0), buttonWidth_, height, VALUE_SELECT | i, nullptr);
    }
}

}  // namespace sorel::varnu::form

/*
 * Opens, steers and closes the drawn dialog or text input. Both Start methods fill buttons_ and
 * then share Open, which resets the state. From then on Update turns key pulses into a selection,
 * and End stores the result and sets the mode to none. The typist callbacks edit field_, and while
 * they report a composition, IApplication::ImeComposition keeps the keys from moving the selection
 * or closing the input.
 */
#include "app/gui/FallbackGui.h"

#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "host/input/Input.h"
#include "text/language/Language.h"

namespace sorel::varnu::ui {
namespace {

constexpr int TITLE_FONT = 20;
constexpr int TWO_LINE_TITLE_FONT = 15;
constexpr long long GUARD_MILLIS = 100;  // the key that closes isn't meant for the form

bool Pulse(Keys key) { return Canvas::GetInstance().CheckKeyPulse(key); }
bool BackPulse() { return Pulse(Config::USE_FORMEDITOR ? Keys::Back : Keys::BBack); }

}  // namespace

FallbackGui::~FallbackGui() {
    // The host was given a pointer to this object as its typist, so it must be taken back before
    // the object goes.
    if (guiMode_ == IApplication::GUI_MODE_INPUT) host::Input::GetInstance().SetTypist(nullptr);
}

void FallbackGui::Open(int mode, const std::string& title, const std::string& text) {
    guiMode_ = mode;
    guiSelect_ = guiResult_ = 0;
    inputTitle_ = StringUtil::Replace(title, "<br>", "\n");
    // Decided after the replacement above, so a title with a line break gets 15 and one without
    // gets 20.
    guiFontSizeLabel_ = inputTitle_.find('\n') == std::string::npos ? TITLE_FONT : TWO_LINE_TITLE_FONT;
    field_ = host::TextField(text, 0);
    // Lines compares only width and font, so without this a new text in the same layout would show
    // the old lines.
    titleLines_ = messageLines_ = {};
    scroll_ = 0;
    pressed_ = -1;
    IApplication::ImeComposition = false;
    host::Input::GetInstance().SetTypist(mode == IApplication::GUI_MODE_INPUT ? this : nullptr);
    Canvas::GetInstance().ClearKeyBuffer();
}

void FallbackGui::StartInput(const std::string& title, const std::string& text, const std::string& positive,
                             const std::string& negative) {
    // The order must follow NEGATIVE and POSITIVE, since SelectedButton turns a selection into an
    // index here by subtracting NEGATIVE.
    buttons_ = {{negative, Dialog::BUTTON_CANCEL}, {positive, Dialog::BUTTON_OK}};
    Open(IApplication::GUI_MODE_INPUT, title, text);
}

void FallbackGui::StartDialog(int type, const std::string& title, const std::string& message,
                              const std::optional<std::string>& cmds) {
    if (type == Dialog::DIALOG_YESNO || type == Dialog::DIALOG_YESNOCANCEL) {
        buttons_ = {{Language::LT("はい"), Dialog::BUTTON_YES}, {Language::LT("いいえ"), Dialog::BUTTON_NO}};
        if (type == Dialog::DIALOG_YESNOCANCEL) buttons_.push_back({Language::LT("中止"), Dialog::BUTTON_CANCEL});
    } else {
        buttons_ = {{Language::LT("了解"), Dialog::BUTTON_OK}};
    }
    const Array<std::string> texts = StringUtil::Split(cmds.value_or(""), ",");
    // Outside the standard range each command becomes a button with its index as the result:
    // "A,B,C" gives 0, 1 and 2. Within it, commands merely rename the standard buttons below,
    // whose results stay.
    if (!texts.empty() && (type < Dialog::DIALOG_INFO || type > Dialog::DIALOG_YESNOCANCEL)) {
        buttons_.clear();
        for (int i = 0; i < texts.Length(); i++) buttons_.push_back({{}, i});
    }
    for (size_t i = 0; i < std::min(texts.size(), buttons_.size()); i++) buttons_[i].text = texts[static_cast<int>(i)];
    Open(IApplication::GUI_MODE_DIALOG, title, message);
}

void FallbackGui::End(int result) {
    guiMode_ = IApplication::GUI_MODE_NONE;
    guiResult_ = result;
    IApplication::ImeComposition = false;
    host::Input::GetInstance().SetTypist(nullptr);
    Canvas::GetInstance().SetInputGuard(GUARD_MILLIS);
}

void FallbackGui::Cancel() {
    // A cancelled dialog answers with its selected button, as it does for the back key. End sets
    // the mode to none, so the second test can't close it again.
    if (guiMode_ == IApplication::GUI_MODE_DIALOG) End(buttons_[static_cast<size_t>(guiSelect_)].result);
    if (guiMode_ == IApplication::GUI_MODE_INPUT) End(Dialog::BUTTON_CANCEL);
}

int FallbackGui::SelectedButton() const {
    // FIELD, NEGATIVE and POSITIVE are 0, 1 and 2, which gives -1, 0 and 1.
    return guiMode_ == IApplication::GUI_MODE_INPUT ? guiSelect_ - NEGATIVE : guiSelect_;
}

bool FallbackGui::Update() {
    if (guiMode_ == IApplication::GUI_MODE_DIALOG) return UpdateDialog();
    return guiMode_ == IApplication::GUI_MODE_INPUT && !IApplication::ImeComposition && UpdateInput();
}

bool FallbackGui::UpdateDialog() {
    if (Pulse(Keys::Right)) {
        guiSelect_ = std::min(guiSelect_ + 1, static_cast<int>(buttons_.size()) - 1);
    } else if (Pulse(Keys::Left)) {
        guiSelect_ = std::max(guiSelect_ - 1, 0);
    } else if (Pulse(Keys::Select) || BackPulse()) {
        End(buttons_[static_cast<size_t>(guiSelect_)].result);
    }
    return guiMode_ == IApplication::GUI_MODE_NONE;
}

bool FallbackGui::UpdateInput() {
    if (Pulse(Keys::Up)) {
        guiSelect_ = FIELD;
    } else if (Pulse(Keys::Down)) {
        guiSelect_ = NEGATIVE;
    } else if (Pulse(Keys::Right)) {
        if (guiSelect_ != FIELD) guiSelect_ = POSITIVE;
    } else if (Pulse(Keys::Left)) {
        if (guiSelect_ != FIELD) guiSelect_ = NEGATIVE;
    } else if (Pulse(Keys::Select)) {
        // Select confirms from the field as well as from the positive button.
        End(guiSelect_ == NEGATIVE ? Dialog::BUTTON_CANCEL : Dialog::BUTTON_OK);
    } else if (BackPulse()) {
        End(Dialog::BUTTON_CANCEL);
    }
    return guiMode_ == IApplication::GUI_MODE_NONE;
}

void FallbackGui::KeyDown(int key, bool) {
    if (guiSelect_ == FIELD && !IApplication::ImeComposition) field_.KeyDown(key);
}

void FallbackGui::Type(std::string_view text) {
    IApplication::ImeComposition = false;
    if (guiSelect_ == FIELD) field_.Type(text);
}

void FallbackGui::Compose(std::string_view text) {
    // An empty text ends the composition, which lets the keys through again.
    IApplication::ImeComposition = !text.empty();
    field_.Compose(text);
}

}  // namespace sorel::varnu::ui

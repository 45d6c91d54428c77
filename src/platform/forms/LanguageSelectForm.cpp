/*
 * Runs the language list as a small state machine: the list itself, the choice of a spreadsheet's
 * sheet, and the download with its preview. Update first deals with a dialog it has pushed, then
 * hands over to the method of the current state, which moves a selection, changes the state or
 * leaves the form with results_ filled. The download works on an object shared with a thread, and
 * the form only polls it. Touches change the same selections as the keys, through GetTouchValue
 * and SetTouchValue.
 */
#include "platform/forms/LanguageSelectForm.h"

#include <fmt/format.h>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchEvent.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "platform/forms/DialogForm.h"
#include "platform/panel/MainPanel.h"
#include "platform/panel/TextBox.h"
#include "text/language/Language.h"

namespace sorel::varnu::form {
namespace {

constexpr const char* EXPORT = "CSV出力";
constexpr const char* IMPORT = "CSV入力";
constexpr int MOST_IN_ONE_COLUMN = 6;
constexpr int LONGEST_ADDRESS = 2048;

}  // namespace

// The count is taken from langs_, since the argument has been moved from by then. It is the number
// of real languages, without the row added below.
LanguageSelectForm::LanguageSelectForm(Array<std::string> languages, int index,
                                       std::optional<std::string> customPackLocation)
    : LibraryFormBase(FORMID_LANGUAGESELECT),
      langs_(std::move(languages)),
      languages_(langs_.Length()),
      index_(index),
      location_(std::move(customPackLocation)) {
    select_ = index;
    // The name comes in two spellings; from here on the list holds one.
    for (std::string& name : langs_) {
        if (name == "हिंदी") name = HINDI;
    }
    if (Config::INTERNET) {
        // The added row gets the index languages_, by which Choose recognises it. It counts for
        // the layout as well: six languages and this row make seven, hence two columns.
        langs_.Resize(languages_ + 1);
        langs_[languages_] = LT("言語を追加");
    }
    draw2rows_ = langs_.Length() > MOST_IN_ONE_COLUMN;
}

bool LanguageSelectForm::Init() {
    LibraryFormBase::Init();
    dialogForm_ = nullptr;
    download_ = nullptr;
    accessID_ = Config::CSV_ID;
    sheets_ = StringUtil::Split(Config::CSV_NAMES, "/", false, false, false);
    // One entry keeps the sheet list from being empty, so CheckSpreadsheetSetting then depends on
    // the ID alone, and the modulo in LoadLangPack has no zero divisor.
    if (sheets_.empty()) sheets_ = Array<std::string>(1);  // the script then chooses the sheet
    sheetSelect_ = 0;
    ChangeState(STATE_SELECT);
    return true;
}

bool LanguageSelectForm::Finish() {
    // The worker isn't stopped. It goes on with its own reference to the download and merely keeps
    // its error dialog to itself.
    if (download_) download_->isWanted = false;
    return LibraryFormBase::Finish();
}

void LanguageSelectForm::ChangeState(State state) {
    state_ = state;
    frame_ = 0;
    if (state == STATE_SELECT && Config::DEBUG) return SetSoftLabel(EXPORT, BACK, IMPORT);
    SetSoftLabel("", state == STATE_LOADING ? CANCEL : BACK);
}

void LanguageSelectForm::ShowDialog(const std::string& title, const std::string& text, Then then) {
    dialogForm_ = MakeRef<DialogForm>(ui::Dialog::DIALOG_INFO, title, text);
    dialogForm_->SetDrawBG(false);
    // The dialog carries the next step in its number_, where Update finds it.
    dialogForm_->number_ = then;
    Push(dialogForm_);
}

bool LanguageSelectForm::Update() {
    LibraryFormBase::Update();
    // A dialog still set here is taken as closed. The exchange forgets it, so its next step is
    // taken once, and the state's own work waits for the following update.
    if (const Ref<DialogForm> closed = std::exchange(dialogForm_, nullptr)) {
        if (closed->number_ == THEN_GAMEOVER) app_->Gameover();
        if (closed->number_ == THEN_LIST) ChangeState(STATE_SELECT);
        return true;
    }
    frame_ = (frame_ + 1) % FRAME_MAX;
    switch (state_) {
        case STATE_SELECT:
            UpdateList();
            break;
        case STATE_SHEET_SELECT:
            UpdateSheets();
            break;
        case STATE_LOADING:
            UpdateDownload();
            break;
    }
    return true;
}

void LanguageSelectForm::UpdateList() {
    // Tells whether the key was pressed, so that with two columns the chain below obeys one key
    // per update. There up and down go by 2, a whole row, and left and right by 1.
    const auto moves = [&](Keys key, int steps) {
        const bool pressed = canvas_->CheckKeyRepeat(key);
        if (pressed) Turn(select_, steps, langs_.Length());
        return pressed;
    };
    if (!draw2rows_) {
        moves(Keys::Up, -1);
        moves(Keys::Down, 1);
    } else if (!moves(Keys::Up, -2) && !moves(Keys::Down, 2) && !moves(Keys::Left, -1)) {
        moves(Keys::Right, 1);
    }

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Choose();
    } else if (IsPushSoftLabel(EXPORT, 0)) {
        CreateLangPack();
    } else if (IsPushSoftLabel(IMPORT, 0)) {
        if (CheckSpreadsheetSetting()) return ChangeState(STATE_SHEET_SELECT);
        ShowDialog("CSV ERROR",
                   fmt::format("{}\nConfig.CSV_ID = \"{}\"\nConfig.CSV_NAMES = \"{}\"",
                               LT("下記の設定を見直してください。"), Config::CSV_ID, Config::CSV_NAMES),
                   THEN_NOTHING);
    } else if (IsPushSoftLabel(BACK, 0)) {
        Pop();
    }
}

void LanguageSelectForm::Choose() {
    if (select_ == languages_) return AskForAddress();
    // The second result stays null for a listed language; only an address fills it.
    results_[0] = std::to_string(select_);
    Pop();
}

void LanguageSelectForm::AskForAddress() {
    const std::string name = LT("言語パックのアドレス");
    const auto panel =
        MakeRef<zrt::panel::MainPanel>(name, location_.value_or(""), LONGEST_ADDRESS, panel::TextBox::ALPHA, name);
    panel->SetProhibition({});
    // The panel may answer after the form is gone, so the callback holds it weakly. Without an
    // address the form stays open on its list.
    const Weak<LanguageSelectForm> form = Self().Cast<LanguageSelectForm>();
    panel->Show(*canvas_, [form](const std::optional<std::string>& address) {
        if (!form || !address) return;
        form->results_ = {std::to_string(ANSWER_DOWNLOAD), address};
        form->Pop();
    });
}

void LanguageSelectForm::UpdateSheets() {
    if (canvas_->CheckKeyRepeat(Keys::Up)) Turn(sheetSelect_, -1, sheets_.Length());
    if (canvas_->CheckKeyRepeat(Keys::Down)) Turn(sheetSelect_, 1, sheets_.Length());
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // Both calls belong together: in STATE_LOADING, Update and Draw use download_ without a
        // null check.
        ChangeState(STATE_LOADING);
        LoadLangPack();
    } else if (IsPushSoftLabel(BACK, 0)) {
        ChangeState(STATE_SELECT);
    }
}

void LanguageSelectForm::UpdateDownload() {
    // The worker fills pack and preview before it sets isOver, so neither may be read until this
    // test has passed.
    if (!download_->isOver) {
        if (IsPushSoftLabel(CANCEL, 0)) Pop();
        return;
    }
    if (GetRightSoftLabel() != BACK) SetSoftLabel("", BACK);
    if (!download_->pack) {
        // THEN_LIST leaves this state. With THEN_NOTHING the pack would still be missing at the
        // next update, and the dialog would come back again and again.
        ShowDialog("CSV ERROR", "CSV読込に失敗しました。", THEN_LIST);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (Language::SetLanguagePack("CustomCsv", download_->pack, true)) {
            ShowDialog("CSV OK", "CSV読込が完了しました。", THEN_GAMEOVER);
        }
    } else if (IsPushSoftLabel(BACK, 0)) {
        ChangeState(STATE_SELECT);
    }
}

int LanguageSelectForm::GetTouchValue(int type, int index) {
    // The sheets are registered for touch with VALUE_SELMENU, the languages with VALUE_SELECT, so
    // this kind alone is diverted to sheetSelect_.
    return Kind(type) == VALUE_SELMENU ? sheetSelect_ : LibraryFormBase::GetTouchValue(type, index);
}

void LanguageSelectForm::SetTouchValue(int type, int value) {
    if (Kind(type) != VALUE_SELMENU) return LibraryFormBase::SetTouchValue(type, value);
    sheetSelect_ = value;
}

bool LanguageSelectForm::OnTouchEvent(surface::TouchEvent& event) {
    if (event.component->id == ID_DLGCMD) OnTouchDlgCmd(event.type, event.component->value, event);
    return false;
}

}  // namespace sorel::varnu::form

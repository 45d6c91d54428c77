/*
 * Runs the title: the intro, the menu, the choice of a save and the way into the game. Update lets
 * the scene finish its intro, then looks for a finished new-game screen, and after that serves
 * either the menu or the save slots, depending on state_. Questions are pushed as sub forms and
 * kept in dialog_ or takeDataDialog_, and a later update takes their answers. New and continued
 * games both go through OpenGame, which changes the form just when the game is ready.
 */
#include "game/screens/start/TitleForm.h"

#include <climits>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "core/Swallow.h"
#include "game/ids/SoftKeys.h"
#include "game/ids/Sounds.h"
#include "game/online/LanguageForm.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/KeyRest.h"
#include "game/screens/start/TitleCorners.h"
#include "game/screens/start/TitleScene.h"
#include "game/state/AppData.h"
#include "game/state/ScoreCopy.h"
#include "game/subscreens/SubForm.h"
#include "storage/ResourceManager.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

constexpr const char* YES_OR_NO = "はい\tいいえ";
// In the order of the answers in YES_OR_NO, since a dialog's result is the place of the answer.
enum { ANSWER_YES, ANSWER_NO };
enum { SLOT_CONTINUE, SLOT_RESTART, SLOT_DELETE };  // the menu of a manual save

void ChooseOfTwo(Canvas& canvas, int& choice, int backKey, int onKey) {
    if (canvas.CheckKeyRepeat(backKey)) choice = SubForm::Wrap(choice - 1, 2);
    if (canvas.CheckKeyRepeat(onKey)) choice = SubForm::Wrap(choice + 1, 2);
}

// Empties the reference as it reads, so an answer is acted on once. The dialog must not be null;
// it lives until the result has been read.
int TakeResult(Ref<SubForm>& dialog) { return std::exchange(dialog, nullptr)->result_; }

// The advert banner can't follow a screen that turns.
void FixOrientation(IApplication& app, Property& system) {
    app.ResetOrientation();
    if (!Config::ADMOB_ENABLE) return;
    // A view that is wider than high counts one quarter turn more, and the remainder keeps the sum
    // from 0 to 3: 3 + 1 gives 0.
    system.ints[SYSSAVEI_SCREEN_ORIENTATION] = (app.GetOrientation() + (app.GetWidth() > app.GetHeight() ? 1 : 0)) % 4;
}

// A game that can't be opened leaves the title as it is.
template <class Open>
void OpenGame(TitleForm& title, const std::string& failure, Open open) {
    try {
        open();
        // Comes after open, so a failure there leaves the title as the current form.
        title.formMan_->ChangeCurrentForm(title.apdat_->frmGame_);
    } catch (const std::exception& error) {
        // What was opened halfway is dropped before the player can try again.
        title.apdat_->DropGame();
        Swallow(error, failure);
        // The same state once more, for its soft labels: ContinueGame has blanked them.
        title.ChangeState(title.state_);
        title.Push(failure);
    }
}

}  // namespace

TitleForm::TitleForm() : MyFormBase(FORMID_TITLE) {}
TitleForm::~TitleForm() = default;

bool TitleForm::Init() {
    MyFormBase::Init();
    Property& system = *apdat_->sysSave_;
    canvas_->SetBackground(Graphics::WHITE);
    apdat_->resTitle_ = MakeRef<ResourceManager>();
    apdat_->resTitle_->Load(RS_RESOURCE, RSRES_TITLE);
    scene_ = MakeOwn<TitleScene>();
    corners_ = MakeOwn<TitleCorners>();

    // Needs the scene, which ChangeState asks whether the intro is over.
    ChangeState(STATE_MENU);
    selMenu_ = MENU_START;
    // The number comes from the saved record and is used to find a slot, so it is forced into the
    // range of the slots.
    selectSave_ = std::clamp(system.ints[SYSSAVEI_CURRENT_SAVE], 0, SAVE_SLOTS - 1);
    selectSaveType_ = SAVE_MANUAL;
    POUND_PRESS_CNT = 0;
    STAR = false;
    dialog_ = takeDataDialog_ = nullptr;
    newGameDialog_ = MakeRef<SubForm>(SubForm::TYPE_NEWGAME);

    SetSoundLevel(SoundPlayer::TYPE_BGM, system.ints[SYSSAVEI_BGM_LEVEL]);
    SetSoundLevel(SoundPlayer::TYPE_SE, system.ints[SYSSAVEI_SE_LEVEL]);
    FixOrientation(*app_, system);
    apdat_->PlayBgm(RESSND_NONE);
    return true;
}

bool TitleForm::Finish() {
    MyFormBase::Finish();
    if (const Ref<ResourceManager> package = std::exchange(AppData::GetInstance().resTitle_, nullptr))
        package->Dispose();
    newGameDialog_ = nullptr;  // its candidates point into the tables
    GamePad::versionVisible_ = false;
    return true;
}

bool TitleForm::ProcessBackKey() { return !KeyRest::GetInstance().MayLeave(); }

std::string TitleForm::ToString() { return "TitleForm:" + std::to_string(state_); }

void TitleForm::ChangeState(int state) {
    state_ = state;
    // No labels during the intro. For that reason UpdateIntro calls this again when the scene
    // comes to rest.
    if (!scene_->IsAtRest()) {
        SetSoftLabel(SOFT_NONE, SOFT_NONE);
    } else if (state == STATE_MENU) {
        SetSoftLabel(SOFT_SITE, SOFT_SYURYOU);
    } else {
        SetSoftLabel(SOFT_NONE, SOFT_MODORU);
    }
}

bool TitleForm::Update() {
    constexpr int STAR_FRAMES = 41;
    MyFormBase::Update();
    scene_->ProCloud();
    if (!scene_->IsAtRest()) return UpdateIntro();
    PlayBGM();
    // The new-game screen has closed with its start command. This is tested first, so neither the
    // menu nor the slots see the keys of this frame.
    if (newGameDialog_->result_ >= 1) {
        StartGame();
        return true;
    }
    frame_ = (frame_ + 1) % INT_MAX;
    // Counts frames without a break: letting go sets it back to 0, and the 41st held frame turns
    // STAR on.
    POUND_PRESS_CNT = canvas_->CheckKeyState(Canvas::KEY_POUND) ? POUND_PRESS_CNT + 1 : 0;
    if (POUND_PRESS_CNT >= STAR_FRAMES) STAR = true;
    if (state_ == STATE_SAVESLOT) return UpdateSaveSlot();
    UpdateMenu();
    return true;
}

bool TitleForm::IsEmpty(int saveType) const {
    return apdat_->sysSave_->ints[SlotDate(selectSave_, saveType == SAVE_AUTO)] == EMPTY_SLOT;
}

void TitleForm::PlayBGM() { scene_->PlayBGM(); }

bool TitleForm::UpdateIntro() {
    // Select jumps to the end of the intro. Otherwise it moves on by one step, and a false from
    // the scene is passed on to the caller.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        scene_->SkipIntro();
    } else if (!scene_->ProIntro()) {
        return false;
    }
    if (scene_->IsAtRest()) ChangeState(STATE_MENU);
    return true;
}

void TitleForm::UpdateMenu() {
    // Cleared as it is read, so the message comes up once.
    if (std::exchange(ScoreCopy::isShown, false)) {
        Push("記録が壊れていたので<br>ハイスコアと引継データを<br>控えから戻しました");
        return;
    }
    const int before = selMenu_;
    ChooseOfTwo(*canvas_, selMenu_, Canvas::KEY_UP, Canvas::KEY_DOWN);
    // While a button at the top is chosen, up or down just leads back to the menu. ChooseOfTwo has
    // already moved the choice, so the old one is put back.
    if (selMenu_ != before && corners_->IsChosen()) {
        selMenu_ = before;
        corners_->Leave();
    }
    corners_->Move(*canvas_);
    // TakeResult empties dialog_ whatever the answer was. After a No the other keys are still
    // looked at in the same frame.
    if (dialog_ && TakeResult(dialog_) == ANSWER_YES) {
        formMan_->RemoveAllForms();
    } else if (AppData::IsPushSoftLabel(SOFT_SYURYOU)) {
        Push("ゲームを終了します", YES_OR_NO, ANSWER_NO);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SOFT1)) {
        Canvas::OpenBrowser(Config::URL_SITE);
    } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (corners_->IsChosen()) return corners_->Press(*this);
        if (selMenu_ == MENU_START) ChangeState(STATE_SAVESLOT);
        if (selMenu_ == MENU_HIGH_SCORE) Push(MakeRef<SubForm>(SubForm::TYPE_HIGH_SCORE));
    }
}

// False when a dialog has closed or opened, so that the frame goes on with what is on top now.
bool TitleForm::UpdateSaveSlot() {
    ChooseOfTwo(*canvas_, selectSave_, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    ChooseOfTwo(*canvas_, selectSaveType_, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (takeDataDialog_) {
        const int answer = TakeResult(takeDataDialog_);
        // Closing the question without an answer gives neither value, and no new game begins.
        if (answer == ANSWER_YES || answer == ANSWER_NO) NewGame(answer == ANSWER_YES);
        return true;
    }
    if (dialog_) {  // the menu of a manual save, or the question at an empty row
        // The two dialogs number their answers differently: a new game is 1 in the save's menu but
        // 0, the yes, in the question. Testing for it first keeps that yes from being taken for
        // SLOT_CONTINUE, which is 0 too. A no is 1 and matches nothing below.
        const int anew = dialog_->type_ == SubForm::TYPE_SAVE_MENU ? int{SLOT_RESTART} : int{ANSWER_YES};
        const int choice = TakeResult(dialog_);
        if (choice == anew) return ChooseNewGame();
        if (choice == SLOT_CONTINUE) ContinueGame();
        if (choice == SLOT_DELETE) DeleteSave();
        return false;
    }
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        if (AppData::IsPushSoftLabel(SOFT_MODORU)) ChangeState(STATE_MENU);
        return true;
    }
    if (IsEmpty(selectSaveType_)) {
        // With one of the two still there, for example an automatic save beside a deleted manual
        // one, a new game would overwrite it, so the player is asked first.
        if (IsEmpty(SAVE_AUTO) && IsEmpty(SAVE_MANUAL)) return ChooseNewGame();  // a game writes both
        Push("今のセーブデータに\n上書きされます", YES_OR_NO, ANSWER_NO);
    } else if (selectSaveType_ == SAVE_AUTO) {
        // An automatic save has no menu; select continues it at once.
        ContinueGame();
    } else {
        dialog_ = MakeRef<SubForm>(SubForm::TYPE_SAVE_MENU, 136, 152);
        // Tells the menu which slot it is for.
        dialog_->value1_ = selectSave_;
        Push(dialog_);
    }
    return true;
}

bool TitleForm::ChooseNewGame() {
    // Without a party recorded at an ending there is nothing to carry over, so the question is
    // left out.
    if (apdat_->SystemBlock(SYSSAVEB_MAIN_MEMBAR).empty()) {
        NewGame(false);
        return false;
    }
    takeDataDialog_ = SubForm::MakeDialog("引継データを使用しますか", YES_OR_NO);
    Push(takeDataDialog_);
    return true;
}

void TitleForm::NewGame(bool take) {
    // Has to be set before the screen opens: InitNewGame builds its candidates from it.
    newGameDialog_->takeData_ = take;
    newGameDialog_->arg1_ = selectSave_;
    Push(newGameDialog_);
}

void TitleForm::StartGame() {
    constexpr int ISLAND_NAME = 0, HARD_MODE = 1;
    SubForm& choices = *newGameDialog_;
    // Otherwise the next update would start the game again after a failure.
    choices.result_ = -1;
    OpenGame(*this, "ゲーム開始に失敗しました", [&] {
        // takeData_ is what the screen made of the wish, so an unusable record counts as none.
        // value2_ matters just together with it, because the hard mode isn't offered otherwise.
        apdat_->NewGame(selectSave_, choices.targetEnemy_, choices.textAry_[ISLAND_NAME], choices.takeData_,
                        choices.takeData_ && choices.value2_ == HARD_MODE);
    });
}

void TitleForm::ContinueGame() {
    if (IsEmpty(selectSaveType_)) {
        Push("セーブデータがありません");
        return;
    }
    // Blanked and brought to the screen before the load, which runs within this same update.
    canvas_->SetSoftLabel("", "", {}, {});
    canvas_->UpdateSoftLabel();
    OpenGame(*this, "ロードに失敗しました", [&] { apdat_->LoadGame(selectSave_, selectSaveType_ == SAVE_AUTO); });
}

// A save that would be back at the next start isn't shown as deleted.
void TitleForm::DeleteSave() {
    const int place = SlotDate(selectSave_, false);
    // Marked as empty first, since SaveSystem writes the record as it stands; the date is kept so
    // that it can come back if that fails. The automatic save isn't touched.
    const int date = std::exchange(apdat_->sysSave_->ints[place], EMPTY_SLOT);
    try {
        apdat_->SaveSystem();
    } catch (const std::exception& error) {
        Swallow(error, "The save can't be deleted.");
        apdat_->sysSave_->ints[place] = date;
    }
}

// --- Touches ---

int TitleForm::GetTouchValue(int type, int index) {
    // These two kinds are the title's own cursors, the row of the save and the line of the menu.
    // Others are left to the base class.
    if (Kind(type) == GameView::VALUE_SELECT) return selectSaveType_;
    if (Kind(type) == GameView::VALUE_SELMENU) return selMenu_;
    return MyFormBase::GetTouchValue(type, index);
}

void TitleForm::SetTouchValue(int type, int value) {
    if (Kind(type) == GameView::VALUE_SELECT) {
        selectSaveType_ = value;
    } else if (Kind(type) == GameView::VALUE_SELMENU) {
        selMenu_ = value;
        // A finger on the menu takes the choice away from the buttons at the top, so that select
        // acts on the menu.
        corners_->Leave();
    } else {
        MyFormBase::SetTouchValue(type, value);
    }
}

bool TitleForm::OnTouchEvent(TouchEvent& event) {
    // The account's handler is asked just when the language button's returns true, and the title
    // gives true when the account's then returns false.
    return LanguageForm::OnButtonEvent(event) && !apdat_->AccountDeleteEvent(event);
}

}  // namespace sorel::game

/*
 * Leads the player through five pages, from the notice over the four locks and the last question
 * to the deletion and the farewell. ChangePage sets up each page, and Update either reads the keys
 * or, while the deletion runs, watches the worker. The worker reports back through the atomic
 * thState_ alone, and a failure brings up a retry dialog whose answer the next Update takes. Draw
 * adds the touch areas along with the picture, so what can be touched depends on the page and the
 * locks.
 */
#include "platform/forms/AccountDeleteForm.h"

#include <algorithm>

#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/form/FormManagerBase.h"
#include "app/form/FormWorker.h"
#include "app/touch/TouchComponent.h"
#include "app/touch/TouchEvent.h"
#include "base/runtime/Config.h"
#include "codec/Digest.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "graphics/Graphics.h"
#include "graphics/Matrix.h"
#include "graphics/Varnulib.h"
#include "graphics/sprite/Seb.h"
#include "host/threads/UiThread.h"
#include "online/client/VarnuBase.h"
#include "online/http/Utf8.h"
#include "platform/forms/DialogForm.h"
#include "platform/forms/LibraryWindow.h"
#include "storage/RecordMedium.h"
#include "storage/RecordStore.h"
#include "text/language/FilledText.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::form {
namespace {

using surface::TouchEvent;

constexpr const char* TITLE_MESSAGE = "アカウント削除";
constexpr std::array PAGE_MESSAGES = {
    "<co=ff0000>アカウントの削除</co>を行います。<br><br>ゲーム内の全データが削除され、<br>"
    "有償アイテムの権利も全て失います。<br>※削除後は<co=ff0000>復旧不可</co>となります<br><br>"
    "アカウントを削除しますか？",
    "四隅の<co=0000ff>ロックを解除</co>してから、<br>中央の<co=ff0000>削除ボタン</co>を押してください。",
    "最終確認です。<br><br>本当に<co=ff0000>アカウントを削除</co>してもよろしいですか？",
    "通信中",
    "アカウントの削除が完了しました。<br>ゲームを終了します。",
};

constexpr int BUTTON_W = 99;
constexpr int LOCK_AREA = 64;
constexpr size_t PASSWORD_LENGTH = 16;  // from the digest's start; the makers' support derives the same
constexpr std::array PRODUCTS_WITH_REQUEST_ID = {36};

std::string MakeCredentials() {
    const auto line = [](const std::string& label, const std::string& value) {
        return label + "<co=0000ff>" + value + "</co>";
    };
    const std::string password = line("Password:", AccountDeleteForm::MakePassword());
    // Products outside the list show the password alone.
    if (std::ranges::count(PRODUCTS_WITH_REQUEST_ID, Config::PID) == 0) return password;
    return password + "<br>" + line("RequestID:", VarnuBase::GetInstance().GetUserId());
}

// On the UI thread, where records are saved: none may come back with the deleted user's id.
void RemoveSaves() {
    RecordStore::OpenRecordStore(0).RemoveAllRecord();
    // Run clears this again when a later step throws.
    io::RecordMedium::Sealed = true;
}

void DrawLock(Graphics& g, bool locked, int x, int y) {
    g.PushMatrix(Matrix::Scale(0.5F, 0.5F, 0, 0));
    // The guard pops the matrix on leaving the function, also when drawing throws, so the half
    // scale can't leak into what is drawn next.
    const Guard pop([&] { g.PopMatrix(); });
    (locked ? Varnulib::Linked() : Varnulib::Unlinked()).Draw(g, x, y, 0);
}

}  // namespace

AccountDeleteForm::AccountDeleteForm(int type, std::string operationMode, std::string other, int touchIdDlgCmd,
                                     int touchIdSwitch)
    : LibraryFormBase(FORMID_ACCOUNT_DELETE),
      type_(type),
      sendInfoOperationMode_(std::move(operationMode)),
      sendInfoOther_(std::move(other)),
      TOUCH_ID_DLGCMD(touchIdDlgCmd),
      TOUCH_ID_SWITCH(touchIdSwitch) {}

AccountDeleteForm::~AccountDeleteForm() = default;

// Joins the friend id and the user id, in this order and without a separator, and keeps the first
// 16 characters of their digest. The order, the digest and the length belong together: a change to
// one of them gives a password that no longer matches the one derived elsewhere. With DEBUG set
// the digest is SHA-1, so the same player gets another password there.
std::string AccountDeleteForm::MakePassword() {
    const Bytes ids = ToUtf8(VarnuBase::GetInstance().GetFriendId() + VarnuBase::GetInstance().GetUserId());
    return (Config::DEBUG ? Digest::Sha1(ids) : Digest::Sha256(ids)).substr(0, PASSWORD_LENGTH);
}

bool AccountDeleteForm::Init() {
    LibraryFormBase::Init();
    textLay_ = MakeOwn<TextLayout>(true, true);
    textLay_->SetSize(WINDOW_W - 8, WINDOW_H - 62);
    textLay_->SetLineSpace(4);
    textLay_->SetColor(LibraryWindow::TEXT_COLOR);
    // Made once here, so that Draw needn't compute a digest in each frame.
    credentials_ = MakeCredentials();
    buttonTexts_ = {LT("はい"), LT("いいえ")};
    // Comes after the layout is made, since ChangePage writes its text into it.
    ChangePage(PAGE_0_SELECT);
    return true;
}

bool AccountDeleteForm::Finish() {
    LibraryFormBase::Finish();
    textLay_ = nullptr;
    return true;
}

// Pages outside 0 to 4 make at() throw before anything has changed. The choice falls back to "no"
// on each page, so pressing the select key again and again leads out and not on to the deletion.
void AccountDeleteForm::ChangePage(int page) {
    textLay_->SetText(LT(PAGE_MESSAGES.at(page)));
    textLay_->Flush();
    page_ = page;
    select_ = SELECT_NO;
    // From the deletion on there is no way back, so the label goes away.
    SetSoftLabel("", page < PAGE_3_DELETE ? BACK : "");
    // Coming back from the last question locks all four again.
    if (page == PAGE_1_FOURCORNERS) lock_.fill(true);
    if (page == PAGE_3_DELETE) StartThread();
    if (page == PAGE_4_EXIT) buttonTexts_ = {LT("了解")};
}

bool AccountDeleteForm::Update() {
    LibraryFormBase::Update();
    // The exchange empties dialogForm_, so an answer is used once. This relies on Update resting
    // while the dialog lies on top: a result still at RESULT_OPEN would count as a "no" and close
    // the form.
    if (const Ref<DialogForm> retry = std::exchange(dialogForm_, nullptr)) {
        // Leaving the dialog by its back key counts as a "no" too.
        if (retry->result_ != ui::Dialog::BUTTON_YES) return Pop();
        ChangePage(PAGE_3_DELETE);
    }
    if (page_ == PAGE_3_DELETE) {
        WatchThread();
    } else {
        ReadKeys();
    }
    return true;
}

void AccountDeleteForm::ReadKeys() {
    const bool decided = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    if (page_ == PAGE_4_EXIT) {
        if (!decided) return;
        // Set before the forms are removed, so that whoever holds this form can read the outcome
        // afterwards.
        result_ = RESLUT_DELETE;
        formManager_->RemoveAllForms();
    } else if (decided && select_ == SELECT_YES) {
        // From the last question this step enters PAGE_3_DELETE, and so starts the worker.
        ChangePage(page_ + 1);
    } else if (decided || IsPushSoftLabel(BACK, 0)) {
        if (page_ == PAGE_0_SELECT) {
            Pop();
        } else {
            ChangePage(page_ - 1);
        }
    }
}

void AccountDeleteForm::StartThread() {
    // Must come before the start. Set afterwards, it could overwrite the result of a quick worker,
    // and the form would wait forever.
    thState_ = THSTATE_RUN;
    StartFormWorker(Self().Cast<AccountDeleteForm>(), &AccountDeleteForm::Run);
}

// A player without a user id has nothing on the server, and still loses the saves.
void AccountDeleteForm::Run() {
    try {
        // The server comes first: if this throws, the saves are still there. A retry runs all the
        // steps again, including those that had succeeded.
        VarnuBase::GetInstance().ConnectUser(sendInfoOperationMode_, sendInfoOther_);
        // Waits for the UI thread, so deleteFunc_ runs after the records are gone.
        UiThread::Run(RemoveSaves, true);
        if (deleteFunc_) deleteFunc_();
        thState_ = THSTATE_SUCCEED;
    } catch (const std::exception& error) {
        Swallow(error, "The account isn't deleted");
        io::RecordMedium::Sealed = false;  // the player may decline the retry, and play on
        thState_ = THSTATE_FAILURE;
    }
}

void AccountDeleteForm::WatchThread() {
    if (thState_ == THSTATE_RUN) return;
    // Taking the outcome resets the state, so a failure pushes one dialog and not one per frame.
    // Nothing writes in between: the worker has stored its last state, and the next one starts
    // through ChangePage.
    const int outcome = thState_.exchange(THSTATE_NONE);
    if (outcome == THSTATE_SUCCEED) ChangePage(PAGE_4_EXIT);
    if (outcome == THSTATE_FAILURE) {
        dialogForm_ = MakeRef<DialogForm>(ui::Dialog::DIALOG_YESNO, LT("メッセージ"),
                                          LT("エラーが発生しました<br>リトライしますか？"));
        Push(dialogForm_);
    }
}

int AccountDeleteForm::GetTouchValue(int type, int index) {
    return Kind(type) == VALUE_BOOL ? lock_.at(index) : LibraryFormBase::GetTouchValue(type, index);
}

// For a lock the value is its index, as DrawLocks passes it, and not the new state: 2 flips the
// third lock. An index above 3 makes at() throw.
void AccountDeleteForm::SetTouchValue(int type, int value) {
    if (Kind(type) == VALUE_BOOL) {
        lock_.at(value) = !lock_.at(value);
    } else {
        LibraryFormBase::SetTouchValue(type, value);
    }
}

bool AccountDeleteForm::OnTouchEvent(TouchEvent& event) {
    const surface::TouchComponent& area = *event.component;
    if (area.id == TOUCH_ID_DLGCMD) OnTouchDlgCmd(event.type, area.value, event);
    // Acts on the release alone, since a flip for each event of one touch could undo itself.
    if (area.id == TOUCH_ID_SWITCH && event.type == TouchEvent::TYPE_UP) Set(area.value, event.component);
    return false;
}

void AccountDeleteForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    // Finish drops the layout, and a draw after that has no text to show.
    if (!textLay_) return;
    const LibraryWindow window(g);
    window.Darken(255);
    const int x = window.ScreenWidth() / 2 - WINDOW_W / 2;
    const int y = window.ScreenHeight() / 2 - WINDOW_H / 2;
    window.DrawFrame(x, y, WINDOW_W, WINDOW_H);
    window.DrawTitle(*Filled(TITLE_MESSAGE), window.ScreenWidth() / 2, y);
    textLay_->Draw(g, x + 4, y + 28);
    if (page_ == PAGE_0_SELECT) {
        TextLayout::Draw(g, credentials_, x + 4, y + 4 + textLay_->GetRenderingHeight(), LibraryWindow::TEXT_COLOR,
                         Graphics::ANCHOR_DEFAULT, false);
    }
    if (page_ == PAGE_3_DELETE) {
        Varnulib::DrawConnectingAnim(g, true);
    } else if (page_ == PAGE_1_FOURCORNERS) {
        DrawLocks(g, window, x, y);
    } else {
        // The x is that of one centred button, (212 - 99) / 2 = 56 from the window's edge, also
        // when the row holds two.
        window.DrawButtonRow(buttonTexts_, x + (WINDOW_W - BUTTON_W) / 2, y + 178, BUTTON_W, select_, TOUCH_ID_DLGCMD);
    }
}

void AccountDeleteForm::DrawLocks(Graphics& g, const LibraryWindow& window, int x, int y) {
    for (int i = 0; i < std::ssize(lock_); i++) {
        // The bits of i pick column and row: the centres lie at 16 or 197 across and 100 or 180
        // down, so lock 3 is at (197, 180).
        const int centerX = x + 16 + 181 * (i % 2);
        const int centerY = y + 100 + 80 * (i / 2);
        DrawLock(g, lock_[i], centerX, centerY);
        AddTouch(TOUCH_ID_SWITCH, centerX - LOCK_AREA / 2, centerY - LOCK_AREA / 2, LOCK_AREA, LOCK_AREA,
                 VALUE_BOOL | i, nullptr);
    }
    const bool open = std::ranges::count(lock_, true) == 0;
    // The button spans 56 to 155 across, between the locks' touch areas, which end at 48 on the
    // left and begin at 197 - 32 = 165 on the right.
    const int left = x + 56;
    const int top = y + 128;
    window.DrawButton(*Filled(TITLE_MESSAGE), left, top, BUTTON_W, open);
    // The button is drawn in either state, but gets its touch area only with all four locks open.
    // That area is the way to "yes" on this page.
    if (open) {
        AddTouch(TOUCH_ID_DLGCMD, left, top - LibraryWindow::BUTTON_REACH, BUTTON_W, LibraryWindow::BUTTON_TOUCH_HEIGHT,
                 VALUE_SELECT | SELECT_YES, nullptr);
    }
}

}  // namespace sorel::varnu::form

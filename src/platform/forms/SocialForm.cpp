/*
 * Drives a menu that tries out the leaderboard and achievement tables. Select checks the login and
 * then calls Leaderboard or Achievement directly for all entries but the loading of a ranking.
 * That one switches to STATE_LEADERBOARD_RECV and starts a worker, which polls for the answer and
 * pushes it as a message on the UI thread. When the message has closed, Update finds it in
 * dialogForm_ and returns to the menu.
 */
#include "platform/forms/SocialForm.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/form/FormWorker.h"
#include "base/java/JRandom.h"
#include "base/java/JSystem.h"
#include "base/java/JThread.h"
#include "base/runtime/Log.h"
#include "core/Swallow.h"
#include "host/threads/UiThread.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/forms/DialogForm.h"
#include "platform/social/Achievement.h"
#include "platform/social/Leaderboard.h"

namespace sorel::varnu::form {
namespace {

constexpr int POLL_MILLIS = 50;

Ref<DialogForm> MakeMessage(const std::string& text) {
    return MakeRef<DialogForm>(ui::Dialog::DIALOG_INFO, LibraryFormBase::LT("メッセージ"), text);
}

// A positive answer means that the ranking's text is ready. An answer without a case of its own is
// shown as a number under the general message.
std::string DescribeRanking(int answer) {
    if (answer > 0) return Leaderboard::GetResultRankingLoad();
    switch (answer) {
        case Leaderboard::RESULT_ERROR_CLOSE:
            return LibraryFormBase::LT("このランキングは現在開催していません。");
        case Leaderboard::RESULT_ERROR_NODATA:
            return LibraryFormBase::LT("このランキングにはまだ登録していません。");
        case Leaderboard::RESULT_ERROR_OS:
            return LibraryFormBase::LT("この機能をご利用になるには[iOS 14～]が必要です。");
        default:
            return fmt::format("{}\n\n({})", LibraryFormBase::LT("順位を取得できませんでした。"), answer);
    }
}

}  // namespace

SocialForm::SocialForm() : LibraryFormBase(FORMID_SOCIAL) {
    // The count stays null without a table, which disables the entries that need one. An empty
    // table gives 0 and leaves them enabled.
    if (Leaderboard::GetData()) leaderboards_ = Leaderboard::GetData()->Length();
    if (Achievement::GetData()) achievements_ = Achievement::GetData()->Length();
    // Starts on the following row when the first key is only the placeholder. A null count
    // compares as less than 0, so GetKey is not called without a table.
    if (achievements_ > 0 && Achievement::GetKey(0) == "(null)") Turn(selectACV_, 1, *achievements_);
}

bool SocialForm::Init() {
    LibraryFormBase::Init();
    SetState(STATE_MAINSELECT);
    return true;
}

bool SocialForm::Finish() {
    LibraryFormBase::Finish();
    SetSoftLabel("", "");
    return true;
}

// State changes go through here so that the soft label fits the state.
void SocialForm::SetState(int state) {
    SetSoftLabel("", state == STATE_LEADERBOARD_RECV ? CANCEL : BACK);
    state_ = state;
}

bool SocialForm::IsLogin() { return VarnuPlugin::IsAuthenticateNativeUser(); }

Ref<DialogForm> SocialForm::MakeInductionDialog() {
    return MakeMessage(LT("この機能を利用するにはGame Centerへのログインが必要です。<br><br>設定アプリ > Game Center"));
}

// Relies on the order of the enum: the entries up to MENU_SEND_SCORE need the leaderboards, and of
// the later ones only the unlocking needs the achievements.
bool SocialForm::IsEnabledMenu(int menu) const {
    if (menu <= MENU_SEND_SCORE) return leaderboards_.has_value();
    return menu != MENU_UNLOCK_ACHIEVEMENT || achievements_.has_value();
}

std::string SocialForm::GetMenuStringID(int menu) const {
    // Comes first, so that no key is read from a table that is null.
    if (!IsEnabledMenu(menu)) return {};
    if (menu == MENU_LOAD_SCORE || menu == MENU_SEND_SCORE) return Leaderboard::GetKey(selectLDB_);
    return menu == MENU_UNLOCK_ACHIEVEMENT ? Achievement::GetKey(selectACV_) : std::string();
}

bool SocialForm::Update() {
    LibraryFormBase::Update();
    if (state_ == STATE_MAINSELECT) {
        UpdateMenu();
    } else if (state_ == STATE_LEADERBOARD_RECV) {
        // Only the top form is updated, so a message found here has already closed. The exchange
        // clears it for the next load.
        if (std::exchange(dialogForm_, nullptr)) SetState(STATE_MAINSELECT);
    } else if (IsPushSoftLabel(BACK, 0)) {
        SetState(STATE_MAINSELECT);
    }
    return true;
}

void SocialForm::UpdateMenu() {
    const bool onScores = select_ <= MENU_SEND_SCORE;
    // Left and right turn the row of the table that belongs to the selected entry. Being a
    // reference, it writes straight to that table's field.
    int& row = onScores ? selectLDB_ : selectACV_;
    // A missing table and an empty one both count as 1 row, so Turn does not get a count of 0.
    const int rows = std::max(1, (onScores ? leaderboards_ : achievements_).value_or(1));
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        Turn(select_, -1, MENU_MAX);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        Turn(select_, 1, MENU_MAX);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        Turn(row, -1, rows);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        Turn(row, 1, rows);
    }
    // Checked after the arrows, so a select in the same update acts on the entry just reached.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Decide();
    } else if (IsPushSoftLabel(BACK, 0)) {
        Pop();
    }
}

void SocialForm::Decide() {
    if (!IsLogin()) {
        // Not kept in dialogForm_, since nothing waits for this message.
        Push(MakeInductionDialog());
        return;
    }
    if (!IsEnabledMenu(select_)) return;
    switch (select_) {
        case MENU_SHOW_SCORES:
            return Leaderboard::Show();
        case MENU_LOAD_SCORE:
            // A load that never began would be waited for without end.
            if (!Leaderboard::StartRankingLoad()) return;
            // Set before the worker starts, so that a state which the worker sets later is not
            // overwritten here.
            SetState(STATE_LEADERBOARD_RECV);
            return StartFormWorker(Self().Cast<SocialForm>(), &SocialForm::Run);
        case MENU_SEND_SCORE:
            return SendRandomScore();
        case MENU_SHOW_ACHIEVEMENTS:
            return Achievement::Show();
        case MENU_LOG_ACHIEVEMENTS:
            return Achievement::LoadAll();
        case MENU_UNLOCK_ACHIEVEMENT:
            return Achievement::Unlock(selectACV_, 100, true);
        default:
            return Achievement::ResetAll();
    }
}

void SocialForm::SendRandomScore() {
    // The seed is the current time, and the bound of 100 keeps the score from 0 to 99.
    const int score = std::abs(JRandom(JSystem::CurrentTimeMillis()).NextInt(100));
    Leaderboard::Send(selectLDB_, score);
    Log::Info(fmt::format("{}へ\n{}点 を送信しました。", Leaderboard::GetKey(selectLDB_), score));
}

// It reads and changes the form only on the UI thread.
void SocialForm::Run() {
    try {
        int answer = 0;
        while ((answer = Leaderboard::IsEndRankingLoad()) == Leaderboard::RESULT_CONNECTING) {
            // The form may have gone while the worker slept. Then the worker ends without a
            // message.
            if (!UiThread::Run([this] { return CheckUsable(); }, true)) return;
            Log::Info(fmt::format("SocialForm.Run({})", answer));
            JThread::Sleep(POLL_MILLIS);
        }
        const auto tell = [&] {
            // Asked again in the same task that pushes, because the form can go between the last
            // poll and this point.
            if (!CheckUsable()) return;
            Log::Info("SocialForm.Run(Push)");
            dialogForm_ = MakeMessage(DescribeRanking(answer));
            dialogForm_->SetDrawBG(false);
            Push(dialogForm_);
        };
        UiThread::Run(tell, true);
    } catch (const std::exception& e) {
        Swallow(e, "Loading the game centre's ranking");
        // A failed load pushes no message, and STATE_LEADERBOARD_RECV is left in Update only
        // through one. Without this line the form would stay there.
        UiThread::Run([this] { SetState(STATE_MAINSELECT); }, true);
    }
}

}  // namespace sorel::varnu::form

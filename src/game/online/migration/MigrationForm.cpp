/*
 * Runs the exchanges of a migration on a worker thread and applies their outcomes in the form's
 * own updates. ThreadStart hands a Job to the worker, which talks to the server; Update polls the
 * job's state, takes the finished job out and passes it to Apply or ShowFailure. The form either
 * shows its menu and waits for a choice, or was made with one order, which Init starts and after
 * which it closes. Results land in the migSave_ record that Migration reads.
 */
#include "game/online/migration/MigrationForm.h"

#include <climits>

#include "app/form/Dialog.h"
#include "base/runtime/Config.h"
#include "game/MainPanel.h"
#include "game/online/ReceivedSave.h"
#include "game/online/VarnuText.h"
#include "game/online/migration/MyMigration.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/BootForm.h"
#include "game/state/RowBlocks.h"
#include "game/subscreens/SubForm.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"
#include "platform/panel/TextBox.h"
#include "storage/RecordStore.h"

namespace sorel::game {
namespace {

constexpr int CODE_LENGTH = 12;
constexpr int NO_MUSIC = -1;

SecureProperty& Stored() { return MyMigration::GetInstance().migSave_; }

std::string Instructions() {
    const bool iphone = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
    return MyFormBase::LT(
        "① 現在プレイしている端末で\n「ゲームデータを送る」を選び、\n表示されるデータコードをメモします。\n\n"
        "② "
        "移行先の端末でアプリを起動し\n「ゲームデータを受け取る」を選び、\nパスワードを入力してダウンロードします。\n\n"
        "<co=255,64,0>データコードの有効期限は1週間です\n移行元の端末ではプレイ出来なくなります\n"
        "<0>から<1>へのデータ移行は出来ません</co>",
        iphone ? "iOS\t" + MyFormBase::LT("異なるプラットフォーム") : "Android\tiOS");
}

Bytes PackRecords() {
    return MakeBlock([](OutputStream& os) {
        for (const int record : {RSSYS_SYSSAVE, RSSYS_SAVE1}) {
            StreamUtil::Write(os, RecordStore::ReadRecord(RS_SYSTEM, record), true);
        }
    });
}

// A missing reply becomes an exception, which Job::Run turns into THSTATE_FAILURE, so a start or a
// read without a reply doesn't reach Apply.
template <class T>
T Answer(std::optional<T> reply) {
    if (!reply) throw IOException("A migration needs a server.");
    return std::move(*reply);
}

// An unchanged state returns at once, which spares a save after each of the repeated checks from
// Migration::Update. A state other than started also ends the forced mode.
void StoreState(int state) {
    if (state == MyMigration::GetInstance().GetState()) return;
    Stored().ints[Migration::MIGSAVEI_MIGRATION_STATE] = state;
    if (state != Migration::STATE_STARTED) Stored().ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 0;
    AppData::GetInstance().SaveSystem();
}

}  // namespace

// One run of the worker, which sets the state last.
struct MigrationForm::Job {
    Job(int job, std::string argument) : mode(job), code(std::move(argument)) {}

    // The other fields are filled before the atomic state is stored, and the form reads them after
    // it has seen a state other than THSTATE_RUN. That order is what lets them do without a lock.
    void Run() {
        try {
            Exchange(VarnuBase::GetInstance());
            state = THSTATE_SUCCEED;
        } catch (const std::exception& error) {
            Swallow(error, "A migration");
            if (Http::GetErrorCode() != Http::HTTP_OK) serverError = Http::GetErrorText();
            state = THSTATE_FAILURE;
        }
    }

    // A mode that matches none of these, such as THMODE_START, makes no call and so ends in
    // THSTATE_SUCCEED.
    void Exchange(VarnuBase& client) {
        if (mode == THMODE_MIG_START) code = Answer(client.ConnectMigrationStart(PackRecords()));
        if (mode == THMODE_MIG_CANCEL) serverState = client.ConnectMigrationCancel(code);
        if (mode == THMODE_MIG_STATE) serverState = client.ConnectMigrationState(code);
        if (mode == THMODE_MIG_READ) {
            // Checked first: "complete" closes the game on the old device.
            received = ReceivedSave::FromMigration(Answer(client.ConnectMigrationRead(code)));
            client.ConnectMigrationComplete(code);
        }
    }

    const int mode;
    std::string code;
    int serverState = Migration::STATE_NONE;
    ReceivedSave received;
    std::optional<std::string> serverError;
    std::atomic<int> state = THSTATE_RUN;
};

// Just notes the order; the worker starts in Init.
Ref<MigrationForm> MigrationForm::CreateMigrationThread(int job, const std::string& code) {
    const Ref<MigrationForm> form = CreateMigration();
    form->thExeOrderMode_ = job;
    form->thExeOrderArg_ = code;
    return form;
}

bool MigrationForm::Init() {
    MyFormBase::Init();
    ChangeState(STATE_MIGRATION);
    job_ = nullptr;
    instructions_ = Instructions();
    if (thExeOrderMode_ != THMODE_NONE) ThreadStart(thExeOrderMode_, thExeOrderArg_);
    return true;
}

void MigrationForm::ChangeState(int state) {
    state_ = state;
    SetSoftLabel(SOFT_NONE, SOFT_MODORU);
}

void MigrationForm::ThreadStart(int job, const std::string& code) {
    SetSoftLabel(SOFT_NONE, SOFT_NONE);
    ThreadInterrupt();
    // Each run gets a fresh job, which the worker holds as well: one that outlasts its
    // interruption, or the form, still writes to its own job and not to the next one's.
    job_ = MakeRef<Job>(job, code);
    thread_ = JThread([run = job_] { run->Run(); });
    thread_.Start();
}

void MigrationForm::ThreadInterrupt() {
    if (GetThreadState() != THSTATE_RUN) return;
    thread_.Interrupt();
    app_->Wait([&] { return GetThreadState() != THSTATE_RUN; }, 100, 1000);
}

int MigrationForm::GetThreadState() const { return job_ ? job_->state.load() : THSTATE_NONE; }

bool MigrationForm::IsMigrationStart() { return Migration::IsMigrationStarted(); }

bool MigrationForm::Update() {
    MyFormBase::Update();
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) {
        if (question->dialogId_ == DLGID_MIG_START && question->result_ == SubForm::RESULT_YES) {
            ThreadStart(THMODE_MIG_START, "");
        }
    }
    // Wraps before it can overflow: from INT_MAX - 1 the sum is INT_MAX, and the remainder is 0.
    frame_ = (frame_ + 1) % INT_MAX;
    // Read once, because the worker may finish between the tests below.
    const int state = GetThreadState();
    if (state == THSTATE_NONE && Active()) UpdateMenu();
    // The code's panel gives the menu's soft keys back after its answer has started the job.
    if (state == THSTATE_RUN && canvas_->GetSoftLabelR() != "") SetSoftLabel(SOFT_NONE, SOFT_NONE);
    if (state == THSTATE_NONE || state == THSTATE_RUN) return true;

    // With job_ empty the thread state is THSTATE_NONE again, so an outcome is applied once, and
    // the menu takes input from the next update on.
    const Ref<Job> job = std::exchange(job_, nullptr);
    // Runs on return, after the outcome has been applied. It clears the order as it tests it, so a
    // form made for one job closes once, while one opened as a menu isn't closed here.
    const Guard close([&] {
        if (std::exchange(thExeOrderMode_, THMODE_NONE) != THMODE_NONE) Pop();
    });
    if (thExeOrderMode_ == THMODE_NONE) ChangeState(state_);
    state == THSTATE_SUCCEED ? Apply(*job) : ShowFailure(*job);
    return true;
}

void MigrationForm::UpdateMenu() {
    if (canvas_->CheckKeyRepeat(Keys::Up)) migrationSelect_ = SubForm::Wrap(migrationSelect_ - 1, ROW_RECEIVE + 1);
    if (canvas_->CheckKeyRepeat(Keys::Down)) migrationSelect_ = SubForm::Wrap(migrationSelect_ + 1, ROW_RECEIVE + 1);
    if (!canvas_->CheckKeyPulse(Keys::Select)) {
        if (AppData::IsPushSoftLabel(SOFT_MODORU)) Pop();
    } else if (migrationSelect_ == ROW_SEND) {
        Push(LT("ゲームデータの移行を始めます"), SubForm::BUTTONSTR_HAI_IIE);
        dialog_->dialogId_ = DLGID_MIG_START;
    } else {
        AskForCode();
    }
}

void MigrationForm::AskForCode() {
    const Weak<MigrationForm> form = Self().Cast<MigrationForm>();
    MakeRef<InputPanel>(VarnuText::LT("ﾃﾞｰﾀｺｰﾄﾞを入力して下さい"), "", CODE_LENGTH, varnu::panel::TextBox::ALPHA,
                        VarnuText::LT("ﾃﾞｰﾀｺｰﾄﾞ"))
        ->Show(*canvas_, [form](const std::optional<std::string>& code) {
            // The form may be gone before the panel answers, hence the weak reference. Without a
            // code no job starts.
            if (form && code) form->ThreadStart(THMODE_MIG_READ, *code);
        });
}

void MigrationForm::Apply(const Job& job) {
    if (job.mode == THMODE_MIG_READ) Restart(job);
    if (job.mode == THMODE_MIG_CANCEL || job.mode == THMODE_MIG_STATE) StoreState(job.serverState);
    if (job.mode == THMODE_MIG_START) {
        // Doesn't go through StoreState, as the state and its code have to reach the record in the
        // same save.
        Stored().ints[Migration::MIGSAVEI_MIGRATION_STATE] = Migration::STATE_STARTED;
        Stored().strs[Migration::MIGSAVES_MIGRATION_CODE] = job.code;
        apdat_->SaveSystem();
        Pop();
    }
}

// The client goes first: while it is set up, every save puts this device's user id back into the system record.
void MigrationForm::Restart(const Job& job) {
    VarnuBase::GetInstance().Reboot();
    job.received.Write();
    Stored().ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 0;
    varnu::ui::Dialog done(varnu::ui::Dialog::DIALOG_INFO, "完了");
    done.SetText("データの移行が完了しました。\nアプリを再起動します");
    done.Show();
    apdat_->PlayBgm(NO_MUSIC);
    // Set before the change of form, so that it is already true when the boot form takes over.
    migrationReboot_ = true;
    formMan_->ChangeCurrentForm(apdat_->frmBoot_);
}

void MigrationForm::ShowFailure(const Job& job) {
    // A failed check stays silent: Migration::Update orders another one after some ten seconds,
    // and a message each time would keep covering the notice.
    if (job.mode == THMODE_MIG_STATE) return;
    if (job.mode == THMODE_MIG_START) Stored().ints[Migration::MIGSAVEI_FORCE_MIGRATION] = 0;
    // The server's text is there only if the HTTP code was not OK; other failures get the general
    // one.
    Push(job.serverError.value_or(LT("エラーが発生しました") + "\n102"));
}

// The keys and the touch areas of the rows share migrationSelect_; other types are left to the
// base class.
int MigrationForm::GetTouchValue(int type, int index) {
    return Kind(type) == KEY_VALUE_MIGRATION_SELECT ? migrationSelect_ : MyFormBase::GetTouchValue(Kind(type), index);
}

void MigrationForm::SetTouchValue(int type, int value) {
    if (Kind(type) == KEY_VALUE_MIGRATION_SELECT) {
        migrationSelect_ = value;
    } else {
        MyFormBase::SetTouchValue(Kind(type), value);
    }
}

}  // namespace sorel::game

/*
 * Keeps the old device's side of a migration: a record with the state and the data code, and the
 * notice drawn while that state is started or completed. The host form calls Update, which reads
 * the cancel key and pushes a MigrationForm for one job, either to cancel or to ask the server for
 * the state. That form writes its outcome back into migSave_, where the next Update and Draw find
 * it.
 */
#include "game/online/migration/Migration.h"

#include "base/java/JSystem.h"
#include "game/online/RoundButton.h"
#include "game/online/VarnuService.h"
#include "game/online/migration/MigrationForm.h"
#include "game/online/migration/MyMigration.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Varnulib.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

constexpr int FIRST_VERSION = 100;
constexpr int CHECK_MILLIS = 10'000;

// The numbers stand in the order of the MIGSAVEI_ values. The state has to be set here, as a zero
// would read as STATE_STARTED.
Property MakeInitialState() {
    return {Array<Property>(), Array<int>{FIRST_VERSION, Migration::STATE_NONE, 0}, Array<int64_t>(),
            Array<std::string>(Migration::MIGSAVES_END), Array<std::optional<Bytes>>()};
}

const char* NoticeOf(int state) {
    return state == Migration::STATE_STARTED
               ? "移行先の端末を起動して、\nﾃﾞｰﾀｺｰﾄﾞを入力してください。\n\nﾃﾞｰﾀｺｰﾄﾞ『<co=255,255,0><0></co>』"
               : "データの移行が完了しました。\nこちらのアプリは削除して下さい。\nﾃﾞｰﾀｺｰﾄﾞ『<0>』";
}

}  // namespace

Migration::Migration() : migSave_(MakeInitialState()) {}

Migration& Migration::GetInstance() {
    if (!instance_) instance_ = new Migration;
    return *instance_;
}

Bytes Migration::Write() {
    // Each write stamps the record with the running version, whatever version was loaded.
    migSave_.ints[MIGSAVEI_MIGRATION_VER] = APPLI_VERSION;
    VarnuBase::GetInstance().On(VarnuService::FLAG_MIGRATION_SYSTEM_SAVE_DATA);
    return migSave_.ToByteArray();
}

void Migration::Load(const std::optional<Bytes>& data) {
    // Begins from the initial state, so that absent or empty data leaves nothing of an earlier
    // record.
    migSave_ = MakeInitialState();
    if (data && !data->empty()) migSave_.Load(*data);
}

bool Migration::IsMigrationStarted() {
    const int state = MyMigration::GetInstance().GetState();
    return state == STATE_STARTED || state == STATE_COMPLETED;
}

bool Migration::migrationReboot_() { return MigrationForm::GetMigrationReboot(); }

bool Migration::Update(MyFormBase& host) {
    // Taken out of dialog_ before it is read, so that one answer starts one job at most.
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) {
        if (question->dialogId_ == DLGID_MIG_CANCEL && question->result_ == SubForm::RESULT_YES) {
            PushJob(MigrationForm::THMODE_MIG_CANCEL);
        }
    }
    if (!IsMigrationStarted()) return true;
    host.SetSoftLabel(SOFT_NONE, CANCEL_SOFT_KEY);
    if (AppData::IsPushSoftLabel(CANCEL_SOFT_KEY)) {
        AskToCancel();
        return true;
    }
    // The clock starts with the first update, and the comparison is strict: begun at 50,000, the
    // first check is due from 60,001 on. The time isn't moved while another form is on top, so an
    // overdue check runs once the host is on top again.
    const int64_t now = JSystem::CurrentTimeMillis();
    if (migrationCheckTime_ == 0) migrationCheckTime_ = now;
    if (host.IsTopForm() && now - migrationCheckTime_ > CHECK_MILLIS) {
        migrationCheckTime_ = now;
        PushJob(MigrationForm::THMODE_MIG_STATE);
    }
    return false;
}

void Migration::AskToCancel() {
    // A forced migration is cancelled without a question.
    if (migSave_.ints[MIGSAVEI_FORCE_MIGRATION].Get() == 1) return PushJob(MigrationForm::THMODE_MIG_CANCEL);
    dialog_ =
        SubForm::MakeDialog(MyFormBase::LT("データ移行を中止します"), SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
    dialog_->dialogId_ = DLGID_MIG_CANCEL;
    AppData::Push(dialog_);
}

void Migration::PushJob(int job) const {
    FormManager::GetInstance().Push(MigrationForm::CreateMigrationThread(job, GetCode()));
}

bool Migration::Draw(Graphics& g) {
    if (!IsMigrationStarted()) return true;
    GameView& view = GameView::GetInstance();
    // In a view of 240 by 320 the box starts at 15, 200. The second, smaller rectangle leaves two
    // pixels of the white one as a border.
    const int left = view.GetGameWidth() / 2 - 105;
    const int top = (view.GetGameHeight() - 160) / 2 + 120;
    g.SetColor(Graphics::WHITE);
    AppData::FillArcRect(g, left, top, 210, 80, 3);
    g.SetColor(Rgb(0x003C78));
    AppData::FillArcRect(g, left + 2, top + 2, 206, 76, 2);
    TextLayout::Draw(g, *Filled(NoticeOf(GetState()), GetCode()), left + 5, top + 5, 200, 70, Graphics::WHITE, 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
    return false;
}

void Migration::DrawButton(Graphics& g, int x, int y) {
    RoundButton::Draw(g, Varnulib::ButtonMigration(), x, y, BUTTON_VALUE);
}

bool Migration::OnTouchEvent(TouchEvent& event) {
    if (!RoundButton::IsMeant(event, BUTTON_VALUE)) return true;
    // Other events meant for the button are used up too, but it takes the release to open the
    // menu.
    if (event.type == TouchEvent::TYPE_UP) FormManager::GetInstance().Push(MigrationForm::CreateMigration());
    return false;
}

}  // namespace sorel::game

/*
 * Lists the saves and other data that can be sent to support, asks before a transfer and reports
 * how it ended. Init loads the system record, then builds the rows from it. A choice leads through
 * ShowDialog to dialog_, which Update hands to TakeAnswer, and a yes starts the worker. While th_
 * is set, Update leaves the transfer's fields alone; after that it offers a retry or finishes the
 * send or receive. Questions and messages have a second way through the framework's dialogs for
 * when the pictures aren't loaded.
 */
#include "game/online/support/SpForm.h"

#include <climits>

#include "app/form/Dialog.h"
#include "app/form/FormWorker.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "game/MainPanel.h"
#include "game/ids/SoftKeys.h"
#include "game/online/VarnuText.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/SubForm.h"
#include "online/support/SupportDesk.h"
#include "storage/RecordStore.h"
#include "storage/ScratchPad.h"

namespace sorel::game {
namespace {

using varnu::ui::Dialog;

constexpr int CODE_LENGTH = 12;
constexpr int CODE_INPUT_MODE = 0;

// A damaged one is left as it is: support may want to see it.
void FindSystemRecord(AppData& apdat) {
    if (apdat.sysSave_) return;
    try {
        apdat.LoadSystem();
    } catch (const std::exception& error) {
        Swallow(error, "The support form has no system record");
        // Drops whatever a failed load may have left, since AddCommand takes a record that isn't
        // null as readable.
        apdat.sysSave_ = nullptr;
    }
}

// Of the records from first on, up to the end or to a failure.
int MeasureRecords(int first, int count) {
    int size = 0;
    try {
        const RecordStore store(RS_SYSTEM);
        // The sum must not overflow: INT_MAX is passed as the count only together with a first of
        // 0.
        for (int id = first; id < std::min(first + count, store.GetNumRecords()); id++) {
            size += std::max(store.GetRecordSize(id), 0);
        }
    } catch (const std::exception& error) {
        Swallow(error, "The records can't be measured");
    }
    return size;
}

// The bytes behind a row, or NO_SIZE for the rows that send nothing. Sending everything means pad
// 0 on docomo and the whole record store elsewhere, as in WriteContainer.
int Measure(int id) {
    if (id >= 0) return MeasureRecords(GameRecordId(SaveContainer::SlotOf(id), SaveContainer::IsAutomatic(id)), 1);
    if (id == SaveContainer::KIND_SCRATCH_PADS) return ScratchPad::GetSPSize(0) + ScratchPad::GetSPSize(1);
    if (id != SaveContainer::KIND_ALL) return SpForm::NO_SIZE;
    return Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO ? ScratchPad::GetSPSize(0) : MeasureRecords(0, INT_MAX);
}

// The tabs divide the values for the placeholders. The time holds hours and minutes in one number:
// 905 gives 905 / 100 = 9 and 905 % 100 = 05.
std::string DateText(int code) {
    const auto [year, month, time] = AppData::SplitSaveTime(code);
    return MyFormBase::LT("<0>年<1>月<2>:<3>",
                          fmt::format("{:2}\t{:2}\t{:02}\t{:02}", year, month, time / 100, time % 100));
}

std::string MoneyText(const std::string& stored) { return MyFormBase::YEN("Ｇ", std::atoll(stored.c_str())); }

}  // namespace

// Without an error text_ stays unset, and the list gets no row for showing it.
SpForm::SpForm(const std::exception_ptr& error) : MyFormBase(FORMID_SUPPORT) {
    if (error) text_ = SupportDesk::Report(error);
}

bool SpForm::Init() {
    MyFormBase::Init();
    ChangeState(STATE_MAIN);
    // Has to come before AddCommands, which reads names, dates and money of the slots from this
    // record.
    FindSystemRecord(*apdat_);
    AddCommands();
    date_ = SupportDesk::TimeStamp();
    return true;
}

void SpForm::AddCommands() {
    const bool docomo = Config::APPLI_TYPE == Config::APPLITYPE_DOCOMO;
    const bool savesItself = !docomo && Config::APPLI_TYPE != Config::APPLITYPE_SOFTBANK;
    commands_.clear();
    for (int slot = 0; slot < SAVE_SLOTS; slot++) {
        if (savesItself) AddCommand(SaveContainer::KIND_AUTO + slot, LT("中断ﾃﾞｰﾀ<0>", slot + 1));
        AddCommand(SaveContainer::KIND_SAVE + slot, LT("ｾｰﾌﾞﾃﾞｰﾀ<0>", slot + 1));
    }
    AddCommand(SaveContainer::KIND_ALL, "全てのﾃﾞｰﾀを送信");
    if (docomo) AddCommand(SaveContainer::KIND_SCRATCH_PADS, "まるごと送信");
    if (text_) AddCommand(COMMAND_SHOW_ERROR, "エラー内容を表示する");
    if (!Config::PTW)
        AddCommand(COMMAND_RECEIVE, Config::DEBUG ? "セーブデータを受信する" : "お問い合わせコードを入力");
}

// A slot is enabled only if the system record exists and has a date for it. An empty slot returns
// early and shows just its label; the other rows are always enabled.
void SpForm::AddCommand(int id, const std::string& label) {
    Command& command = commands_.emplace_back(Command{id, label});
    if (command.IsSlot()) {
        const int slot = SaveContainer::SlotOf(id);
        const bool automatic = SaveContainer::IsAutomatic(id);
        const Ptr<const Property> system = apdat_->sysSave_.Get();
        command.enabled = system && system->ints[SlotDate(slot, automatic)] != EMPTY_SLOT;
        if (!command.enabled) return;
        command.island = system->strs[SlotName(slot, automatic)];
        command.date = DateText(system->ints[SlotDate(slot, automatic)]);
        command.money = MoneyText(system->strs[SlotMoney(slot, automatic)]);
    }
    // Rounds up to whole kilobytes: 1024 bytes give 1k and 1025 give 2k.
    if (const int size = Measure(id); size != NO_SIZE) command.size = fmt::format("{}k", (size + 1023) / 1024);
}

// The back key is offered only in the list, so a running transfer can't be left by it.
void SpForm::ChangeState(int state) {
    state_ = state;
    SetSoftLabel(SOFT_NONE, state == STATE_MAIN ? SOFT_MODORU : SOFT_NONE);
    progressLabel_ = LT(state == STATE_SEND ? "データの送信中" : "データの受信中");
}

bool SpForm::HasPictures() const { return apdat_->resCom_ && apdat_->resCom_->IsLoaded(); }

// An answer is handled first, because it can change the state that the rest of the method goes by.
// A yes that starts a transfer sets th_, so the same call then stops at the check for the worker.
bool SpForm::Update() {
    MyFormBase::Update();
    if (const Ref<SubForm> question = std::exchange(dialog_, nullptr)) {
        TakeAnswer(question->result_ == SubForm::RESULT_YES);
    }
    frame_ = (frame_ + 1) % INT_MAX;
    if (state_ == STATE_MAIN) return UpdateList();
    // The code's panel gives the list's soft keys back after its answer has started the transfer.
    if (canvas_->GetSoftLabelR() != "") SetSoftLabel(SOFT_NONE, SOFT_NONE);
    if (th_) return true;
    // The state stays as it is while the player is asked. A yes runs the worker again on the tasks
    // that are left, and a no goes back to the list.
    if (!succeed_) {
        ShowDialog("エラーが発生しました\nリトライしますか？", SubForm::BUTTONSTR_HAI_IIE);
    } else if (state_ == STATE_SEND) {
        EndSend();
    } else {
        EndReceive();
    }
    return true;
}

bool SpForm::UpdateList() {
    const int rows = static_cast<int>(commands_.size());
    if (canvas_->CheckKeyRepeat(Keys::Up)) {
        select_ = SubForm::Wrap(select_ - 1, rows);
    } else if (canvas_->CheckKeyRepeat(Keys::Down)) {
        select_ = SubForm::Wrap(select_ + 1, rows);
    } else if (canvas_->CheckKeyPulse(Keys::Select)) {
        // Pressing select on an empty slot does nothing.
        if (const Command& command = commands_.at(select_); command.enabled) Choose(command);
    } else if (AppData::IsPushSoftLabel(SOFT_MODORU)) {
        return Pop();
    }
    return true;
}

void SpForm::Choose(const Command& command) {
    const auto ask = [&](const std::string& text) { ShowDialog(text, SubForm::BUTTONSTR_HAI_IIE); };
    if (command.IsSlot()) {
        const bool automatic = SaveContainer::IsAutomatic(command.id);
        ask(LT(automatic ? "中断データ<0> を送信します" : "セーブデータ<0> を送信します",
               SaveContainer::SlotOf(command.id) + 1));
    } else if (command.id == SaveContainer::KIND_ALL) {
        ask("全てのデータを送信します");
    } else if (command.id == SaveContainer::KIND_SCRATCH_PADS) {
        ask("まるごと送信します");
    } else if (command.id == COMMAND_SHOW_ERROR) {
        // The row for this command is added only when text_ is set, which is what allows the
        // dereference.
        canvas_->ImeOnBlock(*text_, 0, 1);
    } else if (!Config::DEBUG) {
        AskForCode();
    } else {
        Dialog question(Dialog::DIALOG_YESNO, "※デバッグ※");
        question.SetText("'save.bin'をダウンロードしますか？");
        question.Show([form = Self().Cast<SpForm>()](int answer) {
            if (answer != Dialog::BUTTON_YES) return form->AskForCode();
            // With an empty code, Receive doesn't delete the file on the server afterwards.
            form->recvDataId_.clear();
            form->AskToReplace();
        });
    }
}

void SpForm::AskForCode() {
    const Weak<SpForm> form = Self().Cast<SpForm>();
    const std::string label =
        StringUtil::Replace(VarnuText::LT("サポート専用\nお問合せｺｰﾄﾞを入力して下さい"), "<br>", "\n");
    MakeRef<InputPanel>(label, recvDataId_, CODE_LENGTH, CODE_INPUT_MODE, VarnuText::LT("お問合せｺｰﾄﾞ"))
        ->Show(*canvas_, [form](const std::optional<std::string>& code) {
            // The panel may outlive the form, hence the weak reference. Without an entered text
            // the list stays, and the earlier code is kept for the next try.
            if (!form || !code) return;
            form->recvDataId_ = *code;
            form->AskToReplace();
        });
}

// Only the file will tell what it holds, and the server gives it away once.
void SpForm::AskToReplace() {
    ShowDialog("セーブデータ1に上書きします\n(全データの場合は全てに)", SubForm::BUTTONSTR_HAI_IIE, SubForm::RESULT_NO);
}

// Without the game's pictures the framework asks, and its answer comes back in a screen that is never shown.
void SpForm::ShowDialog(const std::string& text, const std::string& buttons, int marked) {
    if (HasPictures()) {
        Push(text, buttons, marked);
        return;
    }
    // A tab divides two button labels, so its presence tells a question from a plain message. Only
    // a question leaves an answer in dialog_.
    const bool question = buttons.find('\t') != std::string::npos;
    Dialog dialog(question ? Dialog::DIALOG_YESNO : Dialog::DIALOG_INFO, "メッセージ");
    dialog.SetText(text);
    dialog.Show([form = Self().Cast<SpForm>(), question](int answer) {
        if (!question) return;
        // Packs the answer the way Push would deliver it, so that Update needs only one path for
        // both kinds of dialog.
        form->dialog_ = MakeRef<SubForm>(SubForm::TYPE_DIALOG);
        form->dialog_->result_ = answer == Dialog::BUTTON_YES ? SubForm::RESULT_YES : SubForm::RESULT_NO;
    });
}

// In the list, the question was about the selected row, and that row decides the direction. During
// a transfer the only question is whether to retry: a no drops the remaining tasks, so that the
// next transfer starts from the beginning, and a yes keeps them.
void SpForm::TakeAnswer(bool yes) {
    if (state_ == STATE_MAIN) {
        if (yes) StartTransfer(commands_.at(select_).id == COMMAND_RECEIVE ? STATE_RECV : STATE_SEND);
    } else if (!yes) {
        task_.reset();
        ChangeState(STATE_MAIN);
    } else if (!succeed_) {
        StartWorker();
    }
}

// The fields are set before the worker starts, because it reads state_, send_ and task_. send_
// holds on to the row, as touches can still change select_.
void SpForm::StartTransfer(int state) {
    task_.reset();
    succeed_ = false;
    percent_ = 0;
    send_ = select_;
    ChangeState(state);
    StartWorker();
}

void SpForm::StartWorker() {
    // Set here and not on the worker: otherwise the next Update could find no worker running and
    // judge the transfer by the old succeed_.
    th_ = true;
    StartFormWorker(Self().Cast<SpForm>(), &SpForm::Run);
}

void SpForm::EndSend() {
    try {
        if (apdat_->sysSave_) {
            // The log has reached support with the info part, so it is cleared. If the record
            // can't be saved, the send still counts as complete.
            apdat_->sysSave_->strs[SYSSAVES_ERROR].clear();
            apdat_->SaveSystem();
        }
    } catch (const std::exception& error) {
        Swallow(error, "The error log stays");
    }
    Tell("完了", "送信を完了しました。\nご協力ありがとうございます。\n今後もヴァルヌパークを宜しくお願い致します。",
         true);
}

// The order matters: an empty recv_ means that the server had no file, and received_ is unset in
// that case too. Only after that check does an unset received_ mean that the file didn't load.
void SpForm::EndReceive() {
    if (recv_.empty()) return Tell("失敗", "ファイルが見つかりません。", false);
    if (!received_) return Tell("失敗", "エラーが発生しました", false);
    Tell("完了", "受信完了しました。", true);
}

// The form is left after a success; otherwise it returns to the list, where another row can be
// tried.
void SpForm::Tell(const std::string& title, const std::string& text, bool close) {
    Dialog message(Dialog::DIALOG_INFO, title);
    message.SetText(text);
    message.Show([form = Self().Cast<SpForm>(), close](int) {
        if (close) {
            form->Pop();
        } else {
            form->ChangeState(STATE_MAIN);
        }
    });
}

// The touch areas of the rows carry VALUE_SELECT with the row's index, so reading and setting it
// here makes a touch move the same selection as the keys. Other kinds go to the base class.
int SpForm::GetTouchValue(int type, int index) {
    return Kind(type) == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(Kind(type), index);
}

void SpForm::SetTouchValue(int type, int value) {
    if (Kind(type) == GameView::VALUE_SELECT) {
        select_ = value;
    } else {
        MyFormBase::SetTouchValue(Kind(type), value);
    }
}

}  // namespace sorel::game

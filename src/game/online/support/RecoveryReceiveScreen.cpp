// Recovery data for the scratch pad of an older phone. No request is agreed on for it, so the screen has no work hook
// and nothing ever comes.
#include "game/online/support/InquiryParts.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubScreen.h"
#include "storage/ScratchPad.h"

namespace sorel::game {
namespace {

enum : int { STEP_QUESTION, STEP_ASKING, STEP_OVERWRITE };  // processStep_

bool CloseWith(SubForm& form, const std::string& message) {
    form.Pop();
    return AppData::Push(SubForm::MakeDialog(message));
}

bool Overwrite(SubForm& form) {
    try {
        ScratchPad::WriteByteArray(0, 0, form.receiveData_);
        // The system record in memory came from the old contents of the pad, so it is loaded again
        // after the write.
        form.apdat_->LoadSystem();
    } catch (const std::exception& error) {
        Swallow(error, "The recovery data");
    }
    return CloseWith(form, "復旧データの上書きが\n完了しました");
}

// Nothing but the dots moves while the worker runs. Afterwards, null data means that the request
// failed. The step then stays STEP_ASKING, so that a yes starts the worker once more.
bool AwaitData(SubForm& form) {
    inquiry::CountDots(form);
    if (form.th_) return true;
    if (!form.receiveData_) return inquiry::Ask(form, "通信に失敗しました\nリトライしますか");
    // The data must fill pad 0 exactly: it is written from offset 0, and a shorter block would
    // leave the end of the old data behind it.
    if (form.receiveData_->empty() || form.receiveData_->Length() != ScratchPad::GetSPSize(0)) {
        return CloseWith(form, "復旧データはありません");
    }
    form.processStep_ = STEP_OVERWRITE;
    return inquiry::Ask(form, "復旧データを現在の\nデータに上書きします");
}

}  // namespace

bool SubForm::ProRecoveryReceive() {
    // An answer is taken before the step is looked at. Anything but a yes closes the screen, at
    // whichever step the question was asked.
    if (const Ref<SubForm> question = TakeDialog()) {
        if (question->result_ != RESULT_YES) return Pop();
        if (processStep_ == STEP_OVERWRITE) return Overwrite(*this);
        StartWorker();
        processStep_ = STEP_ASKING;
    }
    if (processStep_ == STEP_QUESTION) return inquiry::Ask(*this, "復旧データがあるか\n問合せます");
    return processStep_ == STEP_ASKING ? AwaitData(*this) : true;
}

void SubForm::DrawRecoveryReceive(Graphics& g) {
    // Once the worker has ended, a question or a message takes over from the notice.
    if (processStep_ == STEP_ASKING && th_) inquiry::DrawWaiting(*this, g, "サーバーに問合せています");
}

const SubScreen RECOVERY_RECEIVE({SubForm::TYPE_RECOVERY_RECEIVE}, nullptr, &SubForm::ProRecoveryReceive,
                                 &SubForm::DrawRecoveryReceive);

}  // namespace sorel::game

// The inquiry: a name and a text. No request is agreed on for it, so the screen has no work hook and every send fails.
#include "game/ids/SoftKeys.h"
#include "game/online/support/InquiryParts.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubScreen.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

enum : int { STEP_INPUT, STEP_SENDING, STEP_SENT };  // processStep_
// SEND_BUTTON follows ASK_INPUT, and FOCUS_END closes the range for the wrapping in ProUserSend,
// so a further focus belongs between them.
enum : int { NAME_INPUT = inquiry::FIELD_LINE, ASK_INPUT = inquiry::FIELD_TEXT, SEND_BUTTON, FOCUS_END };
constexpr int NAME_LENGTH = 36;
constexpr int ASK_LENGTH = 160;
constexpr const char* NAME_PROMPT = "名前を入力してください";

// Both panels report back here, and the focus tells which field the text is for. So value1_ must
// still name the field whose panel was opened.
void TakeText(SubForm& form, const std::string& typed) {
    if (form.value1_ == NAME_INPUT) form.sendName_ = text::Trim(typed);
    if (form.value1_ != ASK_INPUT) return;
    form.sendAsk_ = text::Trim(typed);
    // The inquiry is laid out once, when it is taken, and DrawUserSend only paints the result.
    // Whoever changes sendAsk_ elsewhere must lay it out again.
    form.textLay_ = MakeRef<TextLayout>();
    form.textLay_->SetSize(200, 80);
    form.textLay_->SetLineSpace(2);
    form.textLay_->SetColor(AppData::COLOR_FONT_BLACK);
    form.textLay_->SetText(form.sendAsk_);
    form.textLay_->Flush();
}

bool Decide(SubForm& form) {
    if (form.value1_ == NAME_INPUT) {
        inquiry::OpenPanel(form, *MakeRef<MainPanel>("お名前", form.sendName_, NAME_LENGTH), TakeText);
    } else if (form.value1_ == ASK_INPUT) {
        inquiry::OpenPanel(form, *MakeRef<MainPanel>("お問合せ内容", form.sendAsk_, ASK_LENGTH), TakeText);
    } else if (form.sendName_.empty()) {
        return form.Push(NAME_PROMPT);
    } else {
        // AwaitSend shows this number after "E=" when the send fails, so it is cleared before the
        // worker starts.
        form.sendStep_ = 0;
        form.StartWorker();
        form.processStep_ = STEP_SENDING;
        form.SetSoftLabel(SOFT_NONE, SOFT_NONE);
    }
    return true;
}

// Polled by ProUserSend at each step. An answered retry dialog comes first, then a running worker,
// and only when th_ is empty does sendState_ tell how the send went.
bool AwaitSend(SubForm& form) {
    if (const Ref<SubForm> retry = form.TakeDialog()) {
        if (retry->result_ != SubForm::RESULT_YES) return form.Pop();
        form.StartWorker();
    }
    if (form.th_) {
        inquiry::CountDots(form);
        return true;
    }
    if (!form.sendState_) {
        return inquiry::Ask(form,
                            SubForm::LT("送信に失敗しました\nリトライしますか") + fmt::format("E={}", form.sendStep_));
    }
    // Set before the message goes up, so that the next step of this screen finds STEP_SENT and
    // leaves it.
    form.processStep_ = STEP_SENT;
    return form.Push("送信完了のメールの\n送信をお願いします");
}

}  // namespace

void SubForm::InitUserSend() { sendName_ = sendAsk_ = ""; }

bool SubForm::ProUserSend() {
    // These two steps return before the focus and back keys are looked at, so a send can't be left
    // by the back key.
    if (processStep_ == STEP_SENT) return Pop();
    if (processStep_ == STEP_SENDING) return AwaitSend(*this);
    // Up from 0 gives -1, which wraps to SEND_BUTTON; Down from SEND_BUTTON gives FOCUS_END, which
    // wraps to 0.
    if (canvas_->CheckKeyPulse(Keys::Up)) value1_ = Wrap(value1_ - 1, FOCUS_END);
    if (canvas_->CheckKeyPulse(Keys::Down)) value1_ = Wrap(value1_ + 1, FOCUS_END);
    if (IsDecide()) return Decide(*this);
    return IsBack() ? Pop() : true;
}

void SubForm::DrawUserSend(Graphics& g) {
    // Without a worker, as while the retry question is open, the waiting picture is left out.
    if (processStep_ == STEP_SENDING && th_) inquiry::DrawWaiting(*this, g, "データを送信しています");
    if (processStep_ != STEP_INPUT) return;
    inquiry::DrawFields(*this, g, "お問合せ", "お名前", sendName_, NAME_PROMPT);
    g.SetColor(AppData::COLOR_FONT_BLACK);
    g.DrawString(*Filled("お問合せ内容"), 9, 65);
    if (textLay_) textLay_->Draw(g, 15, 84);
    const bool focus = value1_ == SEND_BUTTON;
    g.SetColor(AppData::COLOR_FONT_BLACK);
    DrawCommand(g, "送信", 111, 157, Graphics::ANCHOR_CENTER, focus, focus, Drug(Tv(GameView::VALUE_1, SEND_BUTTON)));
}

const SubScreen USER_SEND({SubForm::TYPE_USER_SEND}, &SubForm::InitUserSend, &SubForm::ProUserSend,
                          &SubForm::DrawUserSend);

}  // namespace sorel::game

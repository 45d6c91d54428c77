/*
 * Runs the screens of the friend feature, one form class whose type_ decides what it shows and how
 * it answers keys. Update passes control to the handler of the type, and the handlers push further
 * forms, close themselves or start a request. While th_ is set no handler runs and the soft labels
 * are hidden. The forms share the FriendData instance, so MyFriend must exist before one is
 * initialised. A touch changes select_ and select2_, the same fields that the keys move.
 */
#include "game/online/friends/FriendForm.h"

#include "base/util/StringUtil.h"
#include "game/MainPanel.h"
#include "game/ids/ResCom.h"
#include "game/ids/SoftKeys.h"
#include "game/online/VarnuText.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Package.h"
#include "game/subscreens/SubForm.h"
#include "platform/panel/TextBox.h"

namespace sorel::game {
namespace {

using varnu::panel::TextBox;

constexpr int NAME_LENGTH = 12, ID_LENGTH = 9;
// Values of select2_ in the button row. SetTouchValue computes them from the touched number, so
// their order matters.
enum { BUTTON_ABOUT, BUTTON_TELL_ID };

Ref<TextLayout> LayOutCentered(const std::string& text, int width, int height) {
    const auto layout = MakeRef<TextLayout>();
    layout->SetSize(width, height);
    layout->SetColor(Graphics::BLACK);
    layout->SetLineSpace(4);
    layout->SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    layout->SetText(text);
    layout->Flush();
    return layout;
}

// For windows with two choices, where both directions do the same.
bool EitherPulse(Canvas& canvas, Keys one, Keys other) {
    return canvas.CheckKeyPulse(one) || canvas.CheckKeyPulse(other);
}

}  // namespace

void FriendForm::LoadResource() {
    // Pictures that are there are kept. A failed load is only noted, so the form opens without
    // them and the next Init tries again.
    if (resFriend_) return;
    try {
        resFriend_ = LoadPackage("friend.dat");
    } catch (const std::exception& error) {
        Swallow(error, "The pictures of the friend screens");
    }
}

bool FriendForm::Init() {
    MyFormBase::Init();
    friendData_ = FriendData::GetInstance();
    LoadResource();
    if (type_ == TYPE_INPUT_NAME || type_ == TYPE_SEARCH) text_.clear();
    if (type_ == TYPE_RENAME) text_ = friendData_->GetFriendName();
    if (type_ == TYPE_FRIEND_LIST) {
        StartList();
        // A reference into the record, so the assignment below is what makes the explanation
        // appear just once.
        SecureInt& flags = friendData_->friSave_.ints[FriendData::FRISAVEI_FLAG];
        if (!Check(flags, FriendData::FRISAVE_FLAG_ABOUT_FRIEND)) Push(MakeRef<FriendForm>(TYPE_ABOUT_FRIEND));
        flags = flags | FriendData::FRISAVE_FLAG_ABOUT_FRIEND;
    }
    if (type_ == TYPE_ABOUT_FRIEND) {
        const char* const about =
            "全国に散らばるユーザーを<br>フレンドとして最大<0>人まで<br>登録できます。<br>フレンドの合計ﾌﾟﾚｲ時間に<br>"
            "よって起動時にボーナスが<br>入ります。IDを聞いて友達<br>に申請してみましょう。";
        textLay_ = LayOutCentered(VarnuText::LT(about, friendData_->FRIEND_MAX), 204, 128);
    }
    ShowSoftLabels();
    return true;
}

void FriendForm::ShowSoftLabels() {
    // The comparison takes in the types numbered from TYPE_PLAY_BONUS1 on, so the place of a new
    // type in the enum decides whether it gets labels.
    const bool none = th_ || type_ == TYPE_APPROVE2 || type_ >= TYPE_PLAY_BONUS1;
    SetSoftLabel(!none && type_ == TYPE_FRIEND_LIST ? SOFT_RENAME : SOFT_NONE, none ? SOFT_NONE : SOFT_MODORU);
}

bool FriendForm::IsBack() { return AppData::IsPushSoftLabel(SOFT_MODORU); }

bool FriendForm::Update() {
    MyFormBase::Update();
    // Set on leaving, because the handler may have changed the type or th_ by then.
    const Guard labels([&] { ShowSoftLabels(); });
    SubForm::Count(loopCounter_);
    apdat_->resCom_->seb[RESCOM_SEB_FINGER_L]->Frame();
    apdat_->resCom_->seb[RESCOM_SEB_FINGER_R]->Frame();
    if (!th_) UpdateScreen();
    return true;
}

void FriendForm::UpdateScreen() {
    switch (type_) {
        case TYPE_INPUT_NAME:
        case TYPE_RENAME:
            return UpdateName();
        case TYPE_FRIEND_LIST:
            return UpdateList();
        case TYPE_SEARCH:
            return UpdateSearch();
        case TYPE_APPROVE:
            // With next_ set, this window has pushed another and is now on top again, so it first
            // deals with the outcome.
            return next_ ? ContinueApproval() : UpdateQuestion();
        case TYPE_APPLY:
        case TYPE_APPLY_CONFIRM:
        case TYPE_REFUSE:
        case TYPE_REFUSE2:
            return UpdateQuestion();
        case TYPE_ERROR_MSG:
            apdat_->resCom_->seb[RESCOM_SEB_PUSH_BLINK]->Frame();
            [[fallthrough]];
        case TYPE_ABOUT_FRIEND:
            if (IsDecide() || IsBack()) Pop();
            return;
        case TYPE_PLAY_BONUS1:
        case TYPE_NEW_FRIEND_BONUS1:
            return UpdateOffer();
        case TYPE_APPROVE2:
        case TYPE_PLAY_BONUS2:
        case TYPE_NEW_FRIEND_BONUS2:
            return UpdateResult();
    }
}

// --- The nickname and the search ---

void FriendForm::AskForText(const std::string& label, int maxLength, int inputMode) {
    // The form may be closed before the input ends, so the callback holds it weakly and tests it.
    const Weak<FriendForm> form = Self().Cast<FriendForm>();
    const std::string shown = VarnuText::LT(label);
    MakeRef<InputPanel>(shown, text_, maxLength, inputMode, std::string(text::Trim(shown)))
        ->Show(*canvas_, [form](const std::optional<std::string>& typed) {
            // Cancelling or entering nothing keeps the former text.
            if (form && typed && !typed->empty()) form->text_ = *typed;
            FormManager::GetInstance().DrawAllForms();
        });
}

void FriendForm::UpdateName() {
    Toggle(canvas_->CheckKeyRepeat(Keys::Up) || canvas_->CheckKeyRepeat(Keys::Down));
    if (IsDecide()) {
        select_ == CHOICE_FIRST ? AskForText("ﾆｯｸﾈｰﾑ", NAME_LENGTH, TextBox::KANA) : SubmitName();
    } else if (IsBack()) {
        Pop();
    }
}

void FriendForm::SubmitName() {
    // The tests go from the narrow to the general, so that the message fits the cause;
    // IsEffectiveRegistName alone would refuse all three kinds of name. An unchanged name closes
    // the form without a request.
    if (text_.empty()) {
        Push(VarnuText::LT("ﾆｯｸﾈｰﾑを入力してください"));
    } else if (text::Trim(text_).empty()) {
        Push(VarnuText::LT("空白以外で入力してください"));
    } else if (!FriendData::IsEffectiveRegistName(text_)) {
        Push(VarnuText::LT("利用できない文字があります"));
    } else if (type_ == TYPE_RENAME && text_ == friendData_->GetFriendName()) {
        Pop();
    } else {
        StartRegistration();
    }
}

void FriendForm::UpdateSearch() {
    Toggle(EitherPulse(*canvas_, Keys::Up, Keys::Down));
    if (!IsDecide()) {
        if (IsBack()) Pop();
    } else if (std::exchange(select2_, 0) != 0) {
        // select2_ has been cleared in the same step that read it, so the next decision goes by
        // select_ again.
        SendInvitation();
    } else if (select_ == CHOICE_FIRST) {
        AskForText("フレンドのID", ID_LENGTH, TextBox::NUMBER);
    } else if (const std::string id = Replace(text_, ",", ""); !id.empty()) {
        // Commas have been removed from the id: "123,456" is searched as "123456". A text of
        // commas alone counts as no input.
        StartSearch(id);
    } else {
        Push(VarnuText::LT("フレンドIDを入力してください"));
    }
}

void FriendForm::SendInvitation() {
    try {
        // The id is filled in at this moment; the stored text keeps its "<0>" for the next mail.
        FriendData::ActionSendMail(friendData_->INTRODUCTION_SUBJECT,
                                   Replace(friendData_->INTRODUCTION_TEXT, "<0>", FriendData::GetFriendID()));
    } catch (const std::exception& error) {
        Swallow(error, "The invitation");
        Push(MakeErrorDialog());
    }
}

// --- The list ---

// The first application has a row while there is room for another friend.
Ref<Friend> FriendForm::GetRow(int number) const {
    const FriendData& data = *friendData_;
    // A full friend list needs all the rows, so an application waits unseen until one is free.
    if (!data.applyList_.IsEmpty() && data.friendList_.Size() < data.FRIEND_MAX) {
        // With 5 places on one page, two friends take rows 0 and 1, the application row 4, and
        // rows 2 and 3 are empty. With several pages it takes row 0 instead, and the friends move
        // down by one, so row 1 shows friend 0.
        const int applicationRow = data.FRIEND_MAX <= FRIEND_LIST_MAX ? data.FRIEND_MAX - 1 : 0;
        if (number == applicationRow) return data.applyList_[0];
        if (number > applicationRow) number--;
    }
    // Null stands for an empty row, which UpdateList treats as a place for a search.
    return number < data.friendList_.Size() ? data.friendList_[number] : nullptr;
}

void FriendForm::MoveInList() {
    constexpr int ROWS = ROW_BUTTONS + 1;
    const int most = friendData_->FRIEND_MAX;
    // Skips rows that the last page doesn't have. If a page had 4 rows and there were 6 places,
    // the second page would end at row 1: Down from there goes to the buttons, and Up from the
    // buttons goes back to row 1.
    const auto move = [&](int row, int instead) {
        select_ = row != ROW_BUTTONS && page_ * FRIEND_LIST_MAX + row >= most ? instead : row;
    };
    const int lastRow = (most - 1) % FRIEND_LIST_MAX;
    if (canvas_->CheckKeyPulse(Keys::Up)) move((select_ + ROWS - 1) % ROWS, lastRow);
    if (canvas_->CheckKeyPulse(Keys::Down)) move((select_ + 1) % ROWS, ROW_BUTTONS);
    const int turn = canvas_->CheckKeyPulse(Keys::Left) ? -1 : canvas_->CheckKeyPulse(Keys::Right) ? 1 : 0;
    if (turn == 0) return;
    if (select_ == ROW_BUTTONS) {
        // In the button row, left and right change the button and not the page.
        select2_ = (select2_ + 1) % 2;
    } else {
        // The number of pages is added so that going left from page 0 doesn't turn negative: of
        // two pages it leads to page 1.
        page_ = Mod(page_ + turn + GetPages(), GetPages());
        // The new page may be shorter, so the cursor is checked against it again.
        move(select_, lastRow);
    }
}

void FriendForm::UpdateList() {
    MoveInList();
    // Rows are counted across the pages, as GetRow expects.
    const int number = page_ * FRIEND_LIST_MAX + select_;
    if (!IsDecide()) {
        if (IsBack()) {
            Pop();
        } else if (AppData::IsPushSoftLabel(SOFT_RENAME)) {
            Push(MakeRef<FriendForm>(TYPE_RENAME));
        }
    } else if (select_ == ROW_BUTTONS) {
        if (select2_ == BUTTON_ABOUT) Push(MakeRef<FriendForm>(TYPE_ABOUT_FRIEND));
        if (select2_ == BUTTON_TELL_ID) SendInvitation();
    } else if (const Ref<Friend> other = GetRow(number)) {
        // A friend can be removed from here, an applicant accepted or refused.
        Push(MakeRef<FriendForm>(other->IsFriend() ? TYPE_REFUSE : TYPE_APPROVE, other));
    } else if (number < friendData_->FRIEND_MAX) {
        Push(MakeRef<FriendForm>(TYPE_SEARCH));
    }
}

// --- The windows with two buttons ---

void FriendForm::UpdateQuestion() {
    Toggle(EitherPulse(*canvas_, Keys::Left, Keys::Right));
    if (!IsDecide()) {
        if (IsBack()) Pop();
    } else if (select_ == CHOICE_FIRST) {
        AnswerYes();
    } else if (type_ == TYPE_APPROVE) {
        // A "no" to an application is itself confirmed in another window. next_ remembers it, so
        // that ContinueApproval runs when this one is back.
        Push(next_ = MakeRef<FriendForm>(TYPE_REFUSE, friend_));
    } else {
        Pop();
    }
}

void FriendForm::AnswerYes() {
    if (type_ == TYPE_APPLY) {
        StartApply();
    } else if (type_ == TYPE_APPLY_CONFIRM) {
        // The window stays open after the mailer has been called.
        FriendData::ActionSendMail(friendData_->INTRODUCTION_APPLY_SUBJECT, friendData_->INTRODUCTION_APPLY_TEXT);
    } else if (type_ == TYPE_APPROVE) {
        StartApprove();
    } else if (type_ == TYPE_REFUSE && friend_->IsFriend()) {
        // Removing a friend is asked twice, and the yes in TYPE_REFUSE2 ends in StartRefuse. An
        // applicant is refused after a single question.
        Push(MakeRef<FriendForm>(TYPE_REFUSE2, friend_));
        Pop();
    } else {
        StartRefuse();
    }
}

// A refusal has refreshed the lists itself.
void FriendForm::ContinueApproval() {
    // next_ is cleared while it is read; otherwise the following Update would come here again and
    // not to the question.
    std::exchange(next_, nullptr)->type_ == TYPE_REFUSE ? ShowFirstApplication() : StartFollowUp();
}

void FriendForm::ShowFirstApplication() {
    // The same window goes on with the next applicant and closes when none is left. If the refusal
    // was called off, the list is unchanged and its first applicant is shown again.
    if (friendData_->applyList_.IsEmpty()) {
        Pop();
    } else {
        friend_ = friendData_->applyList_[0];
    }
}

// --- Errors ---

Ref<FriendForm> FriendForm::MakeErrorMsgForm(const std::string& msg, const std::string& msg_sub) {
    const auto form = MakeRef<FriendForm>(TYPE_ERROR_MSG);
    form->textLay_ = LayOutCentered(msg, 140, 44);
    // In this type text_ holds the second message, not typed text.
    form->text_ = msg_sub;
    return form;
}

// The argument comes in last: an "&" in a player's name divides nothing.
Ref<FormBase> FriendForm::MakeErrorDialog(std::string msg, const std::string& args) {
    if (msg.empty()) {
        msg = VarnuText::LT(
            "通信できませんでした。|設定を確認し時間を|おいて挑戦して下さい。&ﾌﾚﾝﾄﾞは<friend_max>人まで登録できます");
    }
    msg = Replace(msg, "<friend_max>", std::to_string(FriendData::GetInstance()->FRIEND_MAX));
    // The "&" divides a main text from a smaller one, and "|" is dropped: "A|B&C" gives "AB" and
    // "C" in an error form. A message without "&" becomes a plain dialog.
    const Array<std::string> parts = StringUtil::Split(Replace(msg, "|", ""), "&");
    if (parts.Length() > 1) return MakeErrorMsgForm(Replace(parts[0], args), Replace(parts[1], args));
    return SubForm::MakeDialog(parts.empty() ? "" : Replace(parts[0], args));
}

// --- Touches ---

int FriendForm::GetTouchValue(int type, int index) {
    if (Kind(type) == GameView::VALUE_SELECT) return select_;
    return Kind(type) == VALUE_SELECT2 ? select2_ : MyFormBase::GetTouchValue(Kind(type), index);
}

void FriendForm::SetTouchValue(int type, int value) {
    if (Kind(type) == VALUE_SELECT2) {
        select2_ = value;
    } else if (Kind(type) != GameView::VALUE_SELECT) {
        MyFormBase::SetTouchValue(Kind(type), value);
    } else if (type_ == TYPE_FRIEND_LIST && value >= ROW_BUTTONS) {
        // In the list one range of numbers covers rows and buttons: ROW_BUTTONS is BUTTON_ABOUT,
        // and ROW_BUTTONS + 1 is BUTTON_TELL_ID.
        select_ = ROW_BUTTONS;
        select2_ = value - ROW_BUTTONS;
    } else {
        select_ = value;
    }
}

}  // namespace sorel::game

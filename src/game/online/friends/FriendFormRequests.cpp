/*
 * Sends the friend screens' questions to the server without blocking the UI. Each request is a
 * function that Start runs on a worker thread; it makes the slow calls and gives back a second
 * function that changes the forms on the UI thread. While th_ is set, the form draws only the
 * connecting sign. An exception from the request replaces the second function with an error
 * dialog, and the Failure value decides its text and whether the form closes too.
 */
#include "game/ids/Common.h"
#include "game/online/VarnuText.h"
#include "game/online/friends/FriendForm.h"
#include "game/screens/shell/FormManager.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"

namespace sorel::game {
namespace {

// Looks through the whole stack, since the boot form may lie below others. A first registration
// during boot then closes without opening the friend list.
bool IsBooting(const FormManager& forms) {
    for (int i = 0; i < forms.GetFormsNum(); i++) {
        if (forms.GetForm(i)->GetId() == FORMID_BOOT) return true;
    }
    return false;
}

}  // namespace

// Only SERVER_TEXT_WITH_NAME touches friend_, which must then be set; the nickname screens may
// have none. The name is copied here, before the worker begins, and self keeps the form alive
// until the answer has been handled.
void FriendForm::Start(Failure failure, std::function<Then()> request) {
    const std::string name = failure == Failure::SERVER_TEXT_WITH_NAME ? friend_->name_.Get() : "";
    th_ = JThread([this, self = Self(), failure, name, request = std::move(request)]() mutable {
        Then then;
        try {
            then = request();
        } catch (const std::exception& error) {
            Log::Info(error);
            const bool plain = failure == Failure::PLAIN || failure == Failure::PLAIN_AND_CLOSE;
            // The error text is fetched while this closure is built, so still on the worker that
            // made the request.
            then = [&, text = plain ? "" : Http::PopErrorText()] {
                Push(MakeErrorDialog(text, name));
                if (failure == Failure::PLAIN_AND_CLOSE) Pop();
            };
        }
        // The block borrows then and self by reference, so the worker must not leave this scope
        // before it has run.
        UiThread::Run(
            [&] {
                const Ref<FormBase> form = std::move(self);  // it ends on the UI thread
                // Cleared before then runs: if then starts another request, its new thread stays
                // in th_.
                th_ = nullptr;
                formMan_->DrawAllForms();
                if (then) then();
            },
            true);
    });
    th_.Start();
}

void FriendForm::StartList() {
    const int minutes = friendData_->friSave_.ints[FriendData::FRISAVEI_MINUTE_MY];
    Start(Failure::PLAIN_AND_CLOSE, [data = friendData_, minutes] {
        VarnuBase::GetInstance().Save();
        // The play time is sent only when it has changed. After 120 was sent, 135 goes out once,
        // and opening the list again at 135 only refreshes it. The sent value is noted after the
        // call, so a failed call is tried again next time.
        if (minutes != data->previousUpdateMinute_) {
            data->CgiRegistFriend("", minutes);
            data->previousUpdateMinute_ = minutes;
        }
        data->RefreshFriendList();
        return Then();
    });
}

void FriendForm::StartRegistration() {
    const bool first = type_ == TYPE_INPUT_NAME;
    // Only the first registration sends the play time along; a rename passes NOT_GIVEN.
    const int minutes =
        first ? friendData_->friSave_.ints[FriendData::FRISAVEI_MINUTE_MY].Get() : FriendData::NOT_GIVEN;
    Start(Failure::PLAIN, [this, first, minutes, name = text_] {
        friendData_->CgiRegistFriend(name, minutes);
        // The name is taken over only after the server call has succeeded, and before Save.
        UiThread::Run([&] { friendData_->SetFriendName(name); }, true);
        VarnuBase::GetInstance().Save();
        return [this, first] {
            if (first && !IsBooting(*formMan_)) Push(MakeRef<FriendForm>(TYPE_FRIEND_LIST));
            Pop();
        };
    });
}

void FriendForm::StartSearch(const std::string& friendId) {
    Start(Failure::SERVER_TEXT, [this, friendId] {
        // The search runs while found is captured, still on the worker. Finding nobody is an
        // ordinary answer with a null result, not a failure.
        return [this, found = friendData_->CgiSearchFriend(friendId)] {
            if (found) {
                Push(MakeRef<FriendForm>(TYPE_APPLY, found));
            } else {
                Push(MakeErrorDialog(VarnuText::LT("そのIDの人は<br>見つかりませんでした。&IDを確かめてください")));
            }
        };
    });
}

void FriendForm::StartApply() {
    Start(Failure::SERVER_TEXT_WITH_NAME, [this, other = friend_] {
        friendData_->CgiApplyFriend(other->friendId_);
        return [this, other] {
            Push(MakeRef<FriendForm>(TYPE_APPLY_CONFIRM, other));
            Pop();
        };
    });
}

void FriendForm::StartApprove() {
    Start(Failure::SERVER_TEXT_WITH_NAME, [this, other = friend_] {
        friendData_->CgiApproveFriend(other->friendId_);
        // The approval form stays open and keeps the opened one in next_.
        return [this, other] { Push(next_ = MakeRef<FriendForm>(TYPE_APPROVE2, other)); };
    });
}

void FriendForm::StartFollowUp() {
    Start(Failure::SERVER_TEXT, [this] {
        friendData_->RefreshFriendList();
        return [this] { ShowFirstApplication(); };
    });
}

void FriendForm::StartRefuse() {
    Start(Failure::SERVER_TEXT_WITH_NAME, [this, other = friend_] {
        friendData_->CgiRefuseFriend(other->friendId_);
        // The list is fetched again before the form closes, so what lies below no longer works
        // from the old one.
        friendData_->RefreshFriendList();
        return [this] { Pop(); };
    });
}

}  // namespace sorel::game

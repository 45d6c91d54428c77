#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/canvas/Canvas.h"
#include "base/java/JThread.h"
#include "game/online/friends/FriendData.h"
#include "game/screens/shell/MyFormBase.h"
#include "storage/ResourceManager.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {

// The screens of FriendData, from the nickname to the bonus. They are laid out in a square of 240 in the middle of the
// view. A screen that asks the server takes no input and shows only "Connecting" until the answer is there.
class FriendForm : public MyFormBase {
public:
    static constexpr int FORMID_FRIEND = 901;
    enum : int {
        TYPE_INPUT_NAME,
        TYPE_RENAME,
        TYPE_FRIEND_LIST,
        TYPE_SEARCH,
        TYPE_APPLY,
        TYPE_APPLY_CONFIRM,  // it has been sent
        TYPE_APPROVE,
        TYPE_APPROVE2,  // it has been approved
        TYPE_REFUSE,    // an application, or a friend
        TYPE_REFUSE2,   // the second question for a friend
        TYPE_ERROR_MSG,
        TYPE_ABOUT_FRIEND,
        TYPE_PLAY_BONUS1,  // the offer
        TYPE_PLAY_BONUS2,  // the result
        TYPE_NEW_FRIEND_BONUS1,
        TYPE_NEW_FRIEND_BONUS2,
    };
    enum : int { CHOICE_FIRST, CHOICE_SECOND };  // the input box or the left button; the other button
    static constexpr int FRIEND_LIST_MAX = 5;    // rows of a page
    static constexpr int ROW_BUTTONS = FRIEND_LIST_MAX;
    static constexpr int VALUE_SELECT2 = 1000 << 16;
    static constexpr int PLAY_BONUS_END_FRAME = 24, JUMP_FRAME = 30, PLAY_BONUS2_END_FRAME = 50;

    explicit FriendForm(int type = TYPE_INPUT_NAME, Ref<Friend> other = nullptr)
        : MyFormBase(FORMID_FRIEND), type_(type), friend_(std::move(other)) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    std::string ToString() override { return "FriendForm:" + std::to_string(type_); }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    // A server's message may hold "<friend_max>", "<0>" for the argument, and behind "&" a second, smaller one.
    static Ref<FormBase> MakeErrorDialog(std::string msg = {}, const std::string& args = {});
    static Ref<FriendForm> MakeErrorMsgForm(const std::string& msg, const std::string& msg_sub);

    // A menu command in the current colour. Gives its area to touch. Pass active and cursor as bool: that tells the
    // forms apart.
    using Rect = std::array<int, 4>;
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, bool active, bool cursor);
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, bool cursor);
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int anchor, bool active, int margin,
                     bool cursor);
    Rect DrawCommand(Graphics& g, const std::string& text, int x, int y, int w, int anchor, bool active, bool cursor);

    // The card that proposes the random friend. Gives its area to touch: x, y, width, height.
    static std::optional<Rect> DrawRandomFriend(Graphics& g, int centerX, int top);
    static void LoadResource();

    // Who stands in a row of the list, counted over all pages; null for an empty row.
    Ref<Friend> GetRow(int number) const;
    int GetPages() const { return (friendData_->FRIEND_MAX + FRIEND_LIST_MAX - 1) / FRIEND_LIST_MAX; }

    int type_;
    Ref<Friend> friend_;
    int frame_ = 0;
    int select_ = 0;
    int select2_ = 0;  // the button under the list; on the search screen, 1 asks for the mail
    int page_ = 0;
    int value1_ = 0;  // the bonus for play time
    int loopCounter_ = 0;
    Ref<FriendForm> next_;  // what the approval has opened
    std::string text_;      // what was typed; an error's second message
    Ref<TextLayout> textLay_;
    Ptr<FriendData> friendData_;
    JThread th_;
    inline static Ref<ResourceManager>& resFriend_ = *new Ref<ResourceManager>;

private:
    // --- Input (FriendForm.cpp, FriendFormBonus.cpp) ---

    void ShowSoftLabels();
    bool IsDecide() { return canvas_->CheckKeyPulse(Keys::Select); }
    static bool IsBack();
    void Toggle(bool pressed) { select_ = (select_ + (pressed ? 1 : 0)) % 2; }
    void AskForText(const std::string& label, int maxLength, int inputMode);
    void SendInvitation();
    void UpdateScreen();
    void UpdateName();
    void SubmitName();
    void UpdateSearch();
    void MoveInList();
    void UpdateList();
    void UpdateQuestion();
    void AnswerYes();
    void ContinueApproval();
    void UpdateOffer();
    void TakePlayBonus();
    void TakeNewFriendBonus();
    void UpdateResult();

    // --- Requests (FriendFormRequests.cpp) ---

    // The request runs on a worker; what it gives back runs on the UI thread when it has succeeded.
    using Then = std::function<void()>;
    enum class Failure { PLAIN, PLAIN_AND_CLOSE, SERVER_TEXT, SERVER_TEXT_WITH_NAME };
    void Start(Failure failure, std::function<Then()> request);
    void StartList();
    void StartRegistration();
    void StartSearch(const std::string& friendId);
    void StartApply();
    void StartApprove();
    void StartFollowUp();
    void StartRefuse();
    void ShowFirstApplication();
};

}  // namespace sorel::game

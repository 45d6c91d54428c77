// The animated screens: the offers of a bonus, and the results.
#include "game/ids/ResCom.h"
#include "game/ids/Sounds.h"
#include "game/online/VarnuText.h"
#include "game/online/friends/FriendForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/state/data/Talk.h"
#include "game/subscreens/SubForm.h"
#include "online/client/VarnuBase.h"

namespace sorel::game {
namespace {

constexpr const char* NEW_FRIEND_TALKS[] = {
    "おめでとうございます!<br>新しい<co=60,100,200>フレンド</co>が登録されボーナスが入りました!",
    "一緒にプレイしていれば今後もボーナスが入っていきますよ!",
    "ちなみに<co=255,0,0>アプリは削除しないで</co>下さいね。削除するとフレンドが全部消えて戻せなくなってしまいます。"};

// A failed save is swallowed here, so the caller still goes on to push its result or close its
// form.
void SaveAll() {
    try {
        VarnuBase::GetInstance().SaveAll();
    } catch (const std::exception& error) {
        Swallow(error, "Saving a friend bonus");
    }
}

}  // namespace

// Input counts only from frame 24 on. A left or right key flips the choice and hides a decide key
// pressed in the same frame. The second button and the back key do the same thing: they mark the
// offer as checked and take no bonus.
void FriendForm::UpdateOffer() {
    SubForm::Count(frame_);
    formMan_->DrawAllForms();
    if (frame_ < PLAY_BONUS_END_FRAME) return;
    const bool moved = canvas_->CheckKeyRepeat(Keys::Left) || canvas_->CheckKeyRepeat(Keys::Right);
    Toggle(moved);
    const bool decided = !moved && IsDecide();
    if (!decided && !IsBack()) return;

    const bool forPlayTime = type_ == TYPE_PLAY_BONUS1;
    if (decided && select_ == CHOICE_FIRST) {
        forPlayTime ? TakePlayBonus() : TakeNewFriendBonus();
    } else {
        (forPlayTime ? friendData_->alreadyCheckPlayTimeBonus_ : friendData_->alreadyCheckNewFriendBonus_) = true;
    }
    Pop();
}

void FriendForm::TakePlayBonus() {
    const auto result = MakeRef<FriendForm>(TYPE_PLAY_BONUS2);
    // The amount is read before the minute counter is zeroed and travels in value1_; UpdateResult
    // pays it out when the result closes.
    result->value1_ = friendData_->GetPlayBonus();
    friendData_->friSave_.ints[FriendData::FRISAVEI_MINUTE_DIFF] = 0;
    SaveAll();
    Push(result);
}

void FriendForm::TakeNewFriendBonus() {
    for (const char* talk : NEW_FRIEND_TALKS)
        Push(SubForm::MakeTalkForm(VarnuText::LT(talk), "", Talk::TYPE_OPERATOR, 0, ""));
    // Each new friend gets a result form of its own, which pays one bonus and takes its friend off
    // newFriendList_ as it closes.
    for (const Ref<Friend>& other : friendData_->newFriendList_)
        Push(MakeRef<FriendForm>(TYPE_NEW_FRIEND_BONUS2, other));
}

void FriendForm::UpdateResult() {
    const bool pays = type_ != TYPE_APPROVE2;
    SubForm::Count(frame_);
    if (pays) formMan_->DrawAllForms();
    if (frame_ == JUMP_FRAME) apdat_->PlaySe(RESSND_SE_01);
    if (frame_ < (pays ? PLAY_BONUS2_END_FRAME : PLAY_BONUS_END_FRAME)) {
        // A decide key during the animation only jumps to frame 50, so closing takes another
        // press. Skipping from frame 10, for example, passes over frame 30 and its sound.
        if (pays && IsDecide()) frame_ = PLAY_BONUS2_END_FRAME;
        return;
    }
    apdat_->resCom_->seb[RESCOM_SEB_PUSH_BLINK]->Frame();
    if (!IsDecide() && !IsBack()) return;
    if (type_ == TYPE_PLAY_BONUS2) friendData_->PlayBonus(value1_);
    if (type_ == TYPE_NEW_FRIEND_BONUS2) {
        friendData_->PlayBonus(friendData_->PLAY_NEW_FRIEND_BONUS);
        friendData_->newFriendList_.RemoveElement(friend_);
    }
    // TYPE_APPROVE2 pays nothing, so it has nothing to save.
    if (pays) SaveAll();
    Pop();
}

}  // namespace sorel::game

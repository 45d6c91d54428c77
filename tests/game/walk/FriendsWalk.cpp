/*
 * Captures the friend windows and the ranking of inns while a server runs beside the game. The
 * friend windows show what requests bring in, so the walk keeps stepping until a request has ended
 * before it takes the picture or reads the lists. The ranking gets its records by hand from a set
 * of server players.
 */
#include <gtest/gtest.h>

#include "game/online/account/RankingForm.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MatchForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/walk/Walk.h"
#include "server/scripts/Players.h"

namespace sorel::game {
namespace {

// The game has no screen with these two.
struct CardPage : MyFormBase {
    CardPage() : MyFormBase(FORMID_DEBUG) {}
    // Select pops the page; otherwise it stays open.
    bool Update() override { return canvas_->CheckKeyPulse(Keys::Select) ? Pop() : true; }
    void Draw(Graphics& g) override {
        // Checked at every draw, so the page may open only once a random friend has arrived.
        EXPECT_TRUE(FriendForm::DrawRandomFriend(g, 120, 90));
        RankingForm::DrawButton(g, 120, 180, 0, "", RankingForm::PROC_TYPE_OPEN);
    }
};

void WalkFriends(Walk& walk) {
    FriendData& data = MyFriend::GetInstance();
    const auto show = [&](const char* name, int type, const Ref<Friend>& other = nullptr, int frames = 30) {
        walk.Show(std::string("friend-") + name, MakeRef<FriendForm>(type, other), frames);
    };
    show("nickname", FriendForm::TYPE_INPUT_NAME);
    data.SetFriendName("Isabeau\b");
    show("rename", FriendForm::TYPE_RENAME);
    const Ref<FriendForm> list = data.GetCurrentForm();
    walk.Open(list, 3);
    // The list asks for its data on a thread of its own, and th_ is empty once that is done. An
    // earlier picture could miss the friends.
    walk.StepUntil([&] { return !list->th_; });
    walk.Look("friend-about");
    walk.Press(Keys::Select);
    walk.Step(3);
    walk.Look("friend-list");
    walk.Close();
    show("search", FriendForm::TYPE_SEARCH);

    // The request runs on another thread while this one goes on stepping frames. The card and both
    // application windows need its result, hence the wait.
    JThread([&] { data.UpdateRandomFriend(); }).Start();
    walk.StepUntil([&] { return data.ExistRandomFriend(); });
    walk.Show("friend-card", MakeRef<CardPage>(), 3);
    show("apply", FriendForm::TYPE_APPLY, data.GetRandomFriend(), 3);
    show("applied", FriendForm::TYPE_APPLY_CONFIRM, data.GetRandomFriend(), 3);
    // The windows from here on read entries 0 and 1, so the server has to supply at least two
    // applications, two friends and two new friends.
    show("approve", FriendForm::TYPE_APPROVE, data.applyList_[0], 3);
    show("approved", FriendForm::TYPE_APPROVE2, data.applyList_[0], 36);
    show("refuse", FriendForm::TYPE_REFUSE, data.applyList_[1], 3);
    show("remove", FriendForm::TYPE_REFUSE2, data.friendList_[1], 3);
    walk.Show("friend-error", FriendForm::MakeErrorDialog("No room for <0>.&You can have <friend_max> friends", "Odo"),
              3);

    walk.Open(MakeRef<FriendForm>(FriendForm::TYPE_PLAY_BONUS1));
    walk.Look("friend-time-offer");
    walk.Press(Keys::Select);
    // Uses the form's own constant, so the picture stays at the end of the scene if its length
    // changes.
    walk.Step(FriendForm::PLAY_BONUS2_END_FRAME);
    walk.Look("friend-time-bonus");
    walk.Close();
    show("new-bonus", FriendForm::TYPE_NEW_FRIEND_BONUS2, data.newFriendList_[1], 36);
    show("new-offer", FriendForm::TYPE_NEW_FRIEND_BONUS1);
}

// No request fills its lists, so the server's players are put in by hand.
void WalkMatch(Walk& walk, const server::Players& players) {
    const auto form = MakeRef<MatchForm>();
    walk.Open(form);
    walk.Press(Keys::Select);
    walk.Step(3);
    Vector<MatchForm::UserRecord> inns;
    for (const auto& [id, player] : players.byId) {
        // Size is read before the record is added, so the ranks run 1, 2, 3, 4, 4 and the visitors
        // 1500, 1200, 900, 600, 600. The name is cut at its first comma; without a comma find
        // gives npos and the whole name is kept.
        inns.Add({.rank_ = std::min(inns.Size() + 1, 4),
                  .visitor_ = 1500 - 300 * std::min(inns.Size(), 3),
                  .innName_ = "The Crab",
                  .year_ = 3,
                  .month_ = 10,
                  .money_ = player.minutes * 900,
                  .country_ = "NZ",
                  .name_ = player.name.substr(0, player.name.find(',')),
                  .image_ = form->uploadImage_});
    }
    // Takes the first two records without a test, so there must be at least two players.
    form->userList_ = {inns[0], inns[1]};
    walk.Look("match-inns");
    // The open form is switched over, not replaced, so it needs its second set of lists before the
    // next look: one with all inns and one with a single inn.
    form->type_ = MatchForm::TYPE_RANKING;
    form->rankList_ = {inns.ToArray(), Array<MatchForm::UserRecord>{inns[1]}};
    walk.Look("match-ranking");
    walk.Close();
}

TEST(Walk, Friends) {
    const auto visit = [](Walk& walk) {
        WalkFriends(walk);
        WalkMatch(walk, server::Players());
    };
    WalkScreens({}, visit, Walk::WITH_SERVER);
}

}  // namespace
}  // namespace sorel::game

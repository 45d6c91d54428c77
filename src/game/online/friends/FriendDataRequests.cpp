// The lists are changed on the UI thread: a list that lies under a waiting form is still drawn.
#include "base/util/StringUtil.h"
#include "game/online/friends/FriendData.h"
#include "online/client/VarnuBase.h"

namespace sorel::game {
namespace {

// No reply and an empty reply look the same to the callers.
Bytes Ask(const std::string& script, const std::string& query = {}) {
    return VarnuBase::Connect("friend/" + script + query).value_or(Bytes());
}

// An empty reply means nobody; a reply with a malformed number throws.
Ref<Friend> FriendOf(const Bytes& reply) { return reply.empty() ? nullptr : MakeRef<Friend>(reply); }

std::string IdQuery(const std::string& friendId) { return VarnuBase::MakeQuery("friendid", friendId); }

}  // namespace

void FriendData::RequireNickname() const {
    if (!CheckRegistFriend()) throw Exception("Friends can't be asked for before a nickname is registered.");
}

FriendData::Friends FriendData::CgiGetFriendList() {
    Friends friends, applications;
    // The lambda refers to the two local lists, so the same call first publishes them empty and
    // later filled.
    const auto publish = [&] {
        friendList_ = friends;
        applyList_ = applications;
    };
    // Clears the old lists before the request, so that they stay empty if it throws.
    UiThread::Run(publish, true);
    for (const std::string& record : StringUtil::Split(JString::New(Ask("friend_get.php")), ",")) {
        const auto other = MakeRef<Friend>(record);
        // A record in STATE_APPLY_WAIT goes into neither list: the player's own open applications
        // are not shown.
        if (other->state_ == Friend::STATE_APPLY) applications.Add(other);
        if (other->IsFriend()) friends.Add(other);
    }
    UiThread::Run(publish, true);
    return friends;
}

void FriendData::CgiRegistFriend(const std::string& name, int64_t minute) {
    // Without a play time, "m" is sent with an empty value.
    const std::string played = minute == NOT_GIVEN ? "" : std::to_string(minute);
    Ask("regist_friend.php", VarnuBase::MakeQuery("name", name) + VarnuBase::MakeQuery("m", played));
}

Ref<Friend> FriendData::CgiSearchFriend(const std::string& friendId) {
    RequireNickname();
    // The id was typed by hand, so spaces around it are removed.
    return FriendOf(Ask("friend_search.php", IdQuery(std::string(text::Trim(friendId)))));
}

void FriendData::CgiApplyFriend(const std::string& friendId) {
    RequireNickname();
    // The limit is set on this side, so it goes along with the request.
    Ask("friend_apply.php", IdQuery(friendId) + VarnuBase::MakeQuery("max", FRIEND_MAX));
}

void FriendData::CgiApproveFriend(const std::string& friendId) {
    RequireNickname();
    Ask("friend_approve.php", IdQuery(friendId) + VarnuBase::MakeQuery("max", FRIEND_MAX));
}

void FriendData::CgiRefuseFriend(const std::string& friendId) {
    RequireNickname();
    Ask("friend_refuse.php", IdQuery(friendId));
}

// Without a nickname this gives null, where the other requests throw.
Ref<Friend> FriendData::CgiRandomFriend() { return CheckRegistFriend() ? FriendOf(Ask("friend_random.php")) : nullptr; }

bool FriendData::UpdateRandomFriend() {
    Ref<Friend> pick;
    try {
        pick = CgiRandomFriend();
    } catch (const std::exception& error) {
        Swallow(error, "The random friend");
    }
    // After a failure the pick is still null, so the former random friend is cleared as well.
    UiThread::Run([&] { randomFriend_ = pick; }, true);
    return pick != nullptr;
}

void FriendData::RefreshFriendList() {
    if (!CheckRegistFriend()) return;
    // Lowered before the request; CountMinutes raises it again when it meets an id that the
    // history lacks.
    friendDataUpdated_ = false;
    try {
        CgiGetFriendList();
        // Counting changes the record and the history, so it runs on the UI thread, and before
        // Save so that the new minutes are stored.
        UiThread::Run([&] { CountPlayTime(); }, true);
        VarnuBase::GetInstance().Save();
    } catch (const std::exception& error) {
        Log::Info(error);
        friendDataUpdated_ = false;
        // The caller learns of the failure too, after the flag has been lowered again.
        throw;
    }
}

// One who has left stays in the history, so that coming back pays nothing twice.
void FriendData::CountPlayTime() {
    int gathered = 0;
    for (const Ref<Friend>& other : friendList_) gathered += CountMinutes(other);
    // Applicants add no minutes; they are passed through to update their state and to raise the
    // flag for new ones.
    for (const Ref<Friend>& other : applyList_) gathered += CountMinutes(other);
    friSave_.ints[FRISAVEI_MINUTE_DIFF] += gathered;
    friSave_.ints[FRISAVEI_MINUTE_TOTAL] += gathered;

    for (FriendPlayTimeData& entry : friendHistory_) {
        bool listed = false;
        for (const Ref<Friend>& other : friendList_) listed |= other->friendId_ == entry.friendId_;
        // Only an entry that was a friend changes here. One who left and applied again already has
        // the applicant's state from CountMinutes.
        if (entry.state_ == Friend::STATE_FRIEND && !listed) entry.state_ = FriendPlayTimeData::STATE_LEFT;
    }
}

// Gives the minutes that are new.
int FriendData::CountMinutes(const Ref<Friend>& other) {
    for (FriendPlayTimeData& entry : friendHistory_) {
        if (entry.friendId_ != other->friendId_) continue;
        entry.state_ = other->state_;
        // The counted minutes stay as they are while the other is no friend, so a later return
        // pays just the difference.
        if (!other->IsFriend()) return 0;
        // An entry at 100 and a report of 130 give 30. A lower report gives 0, and the entry then
        // goes on from the lower number.
        const int played = other->minute_ - entry.minute_;
        entry.minute_ = other->minute_;
        return std::max(played, 0);
    }
    // An applicant isn't entered in the history and so raises the flag at each refresh. A new
    // friend is entered, gets a place in the bonus list and brings all minutes played so far.
    friendDataUpdated_ = true;
    if (!other->IsFriend()) return 0;
    friendHistory_.Add({other->friendId_, other->minute_, other->state_});
    newFriendList_.Add(other);
    return other->minute_;
}

}  // namespace sorel::game

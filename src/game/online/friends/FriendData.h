#pragma once

#include <atomic>
#include <string>

#include "base/java/Vector.h"
#include "codec/SecureProperty.h"
#include "core/Ref.h"
#include "game/online/friends/Friend.h"

namespace sorel::game {

class FriendForm;

// The player's friends on the makers' server, and the medals that their play time earns. The game doesn't use it. To
// switch it on: make MyFriend, keep Write and Load in the hub's part of the system record, call UpdatePlayTime from the
// island's update, and push GetCurrentForm from a menu.
//
// All of it belongs to the UI thread. What asks the server blocks, runs on a worker, and hands its results over.
class FriendData {
public:
    enum : int {
        FRISAVEI_FLAG,
        FRISAVEI_MINUTE_MY,
        FRISAVEI_MINUTE_PREVIOUS,  // the friends' total at the last start
        FRISAVEI_MINUTE_DIFF,      // theirs since the last bonus
        FRISAVEI_MINUTE_TOTAL,
        FRISAVEI_SAVE_VERSION,
        FRISAVEI_END
    };
    enum : int { FRISAVES_FRIEND_NAME, FRISAVES_END };
    enum : int { FRISAVEB_FRIEND_HISTORY, FRISAVEB_NEW_FRIEND, FRISAVEB_END };
    static constexpr int FRISAVE_FLAG_ABOUT_FRIEND = 1;  // the explanation has been shown
    static constexpr int NOT_GIVEN = -1;
    using Friends = Vector<Ref<Friend>>;

    static Ptr<FriendData> GetInstance() { return instance_; }  // null until MyFriend is made
    virtual ~FriendData() = default;

    // --- The player (FriendData.cpp) ---

    bool CheckRegistFriend() const { return !GetFriendName().empty(); }
    std::string GetFriendName() const;  // from any thread
    void SetFriendName(const std::string& name) { friSave_.strs[FRISAVES_FRIEND_NAME] = name; }
    static std::string GetFriendID();
    static bool IsEffectiveRegistName(const std::string& name, int max = NOT_GIVEN);

    Ref<FriendForm> GetCurrentForm(const Ref<Friend>& other = nullptr) const;
    static void ActionSendMail(const std::string& subject, const std::string& text);

    // At least once a second, and never while a form of this feature is open: it pushes the offer of a bonus.
    void UpdatePlayTime();
    int GetPlayBonus() const;
    virtual void PlayBonus(int value) = 0;  // pays it

    // --- The record (FriendDataRecord.cpp) ---

    void Init() {}
    void Load(const Bytes& data);
    Bytes Write();
    void PackFriendBinalyData();
    void UnpackFriendBinalyData();
    void InitializeData() { alreadyCheckPlayTimeBonus_ = alreadyCheckNewFriendBonus_ = false; }
    void NewGame(bool /*take*/) { InitializeData(); }
    void LoadGame(const Bytes&) { InitializeData(); }
    Bytes WriteGame() const { return {}; }

    // --- The server (FriendDataRequests.cpp). Search, apply, approve and refuse fail without a nickname. ---

    virtual Friends CgiGetFriendList();  // fills both lists; a failure leaves them empty
    void CgiRegistFriend(const std::string& name, int64_t minute);
    Ref<Friend> CgiSearchFriend(const std::string& friendId);  // null: nobody
    void CgiApplyFriend(const std::string& friendId);
    void CgiApproveFriend(const std::string& friendId);
    void CgiRefuseFriend(const std::string& friendId);  // also removes a friend
    Ref<Friend> CgiRandomFriend();

    void RefreshFriendList();  // also counts the friends' play time
    bool IsFriendDataUpdated() const { return friendDataUpdated_; }
    bool UpdateRandomFriend();
    bool ExistRandomFriend() const { return randomFriend_ != nullptr; }
    Ref<Friend> GetRandomFriend() const { return randomFriend_; }

    int FRIEND_MAX = 5;
    int PLAY_BONUS_INTERVAL_MINUTE = 40;
    int PLAY_BONUS_MAX = 20;
    int PLAY_NEW_FRIEND_BONUS = 7;
    std::string INTRODUCTION_APPLY_SUBJECT, INTRODUCTION_APPLY_TEXT;
    std::string INTRODUCTION_SUBJECT, INTRODUCTION_TEXT;  // "<0>" stands for the sender's id

    SecureProperty friSave_;
    Friends friendList_, applyList_;
    Friends newFriendList_;  // whose bonus is still to be paid
    Vector<FriendPlayTimeData> friendHistory_;
    Ref<Friend> randomFriend_;
    bool alreadyCheckPlayTimeBonus_ = false;  // declined in this run
    bool alreadyCheckNewFriendBonus_ = false;
    SecureInt previousUpdateMinute_ = NOT_GIVEN;  // the own play time as the server knows it

protected:
    FriendData();
    void SetMailTexts(const std::string& subject, const std::string& application, const std::string& invitation);

    inline static Ptr<FriendData> instance_;

private:
    void ResetBlock();
    void RequireNickname() const;
    void CountPlayTime();
    int CountMinutes(const Ref<Friend>& other);

    std::atomic<bool> friendDataUpdated_ = false;  // the last refresh met somebody new
    int64_t playTimeBegin_ = NOT_GIVEN;
    int64_t playTimeSec_ = 0;
};

}  // namespace sorel::game

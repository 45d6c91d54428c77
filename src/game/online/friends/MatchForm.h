#pragma once

#include <atomic>
#include <string>

#include "game/screens/shell/MyFormBase.h"
#include "graphics/image/Image.h"

namespace sorel::game {

// Other players' inns: three to visit, or the ranking by visitors. The game never opens it, and no server has such
// lists yet: every job fails with a message.
class MatchForm : public MyFormBase {
public:
    static constexpr int FORMID_MATCH = 904;
    enum : int { TYPE_MATCHING, TYPE_RANKING };
    enum : int { THTYPE_MATCHING, THTYPE_RANKING, THTYPE_DOWNLOAD };
    enum : int { THSTATE_NONE, THSTATE_RUN, THSTATE_SUCCESS, THSTATE_FAILURE };
    enum : int { COMMAND_REFRESH, COMMAND_RANKING };
    enum : int { RANKS_TOP, RANKS_OWN };
    static constexpr int USER_MAX = 3;  // also the row of the commands
    static constexpr int TOPRANK_MAX = 7;
    static constexpr int PICTURE_SIZE = 48;

    struct UserRecord {
        int rank_ = 0, friendId_ = 0, number_ = 0, visitor_ = 0;
        std::string innName_;
        int year_ = 0, month_ = 0, week_ = 0;  // counted from 0
        int64_t money_ = 0;
        std::string country_;
        std::string name_;  // the landlady's
        Ref<Image> image_;
    };

    explicit MatchForm(int type = TYPE_MATCHING) : MyFormBase(FORMID_MATCH), type_(type) {}

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() override { return "MatchForm:" + std::to_string(type_); }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    bool IsBusy() const { return threadState_ == THSTATE_RUN; }

    int type_;
    int select_ = 0;
    int command_ = COMMAND_REFRESH;
    int loopCounter_ = 0;
    Array<UserRecord> userList_;
    std::array<Array<UserRecord>, 2> rankList_;
    UserRecord dlUser_;
    Ref<Image> uploadImage_;  // the own inn, as others would see it
    int threadType_ = THTYPE_MATCHING;
    std::atomic<int> threadState_ = THSTATE_NONE;  // the worker sets it last

private:
    void ThreadStart(int job);
    void Run();
    void TakeUploadPicture();
    void ShowSoftLabels();
    bool UpdateSteps();
    bool Decide();

    bool untilActiveHide_ = true;
    bool windowShown_ = false;
    std::string error_;
};

}  // namespace sorel::game

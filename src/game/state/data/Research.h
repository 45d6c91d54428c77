#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// A research project. It goes through steps, each with its cost and its rewards.
class Research : public BaseData {
public:
    enum : int {
        CHECK_STATE_OK,
        CHECK_STATE_NOTFIND,
        CHECK_STATE_FIND_ALL_END,
        CHECK_STATE_EXE_NOW,
        CHECK_STATE_ALL_END
    };

    struct ResearchInfo {
        enum : int { GET_SURVIVAL, GET_BUILD, GET_ITEM, GET_EQUIP };
        enum : int { REWARD_KIND, REWARD_ID, REWARD_COUNT };  // a row of findScript_; the count may be missing

        int cost_ = 0;
        Array<Array<int>> findScript_;
        int event_ = -1;
        std::string explain_;
    };

    static Ref<Research> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    int CheckStart() const;
    bool IsFind() const { return find_ == YES; }
    bool IsExeNow() const { return investPoint_ > 0; }
    const ResearchInfo& GetNowInfo() const { return info_[end_]; }
    const ResearchInfo& GetInfoData() const { return GetNowInfo(); }
    int GetCost() const { return GetNowInfo().cost_ + totalAddCost_; }
    int GetProgressRatio() const;
    int GetOneHourRatio() const { return GetOneHourRatio(investPoint_); }
    int GetOneHourRatio(int point) const;

    bool OneHourProcess();  // true when it opened the screen of its result
    void ResearchEnd();     // gives the step's rewards and moves on

    void DrawIcon(Graphics& g, int x, int y) const;

    std::string name_;
    int iconU_ = 0;
    int iconV_ = 0;
    Flag endBreak_ = NO;  // leaves the list when it is done
    Flag notLvup_ = NO;   // repeats its step
    int addCost_ = 0;
    Array<ResearchInfo> info_;

    Flag find_ = NO;
    int end_ = 0;  // steps done
    int investPoint_ = 0;
    int progressPoint_ = 0;
    int totalAddCost_ = 0;
    Flag new_ = YES;

    Flag newDelete_ = NO;
};

}  // namespace sorel::game

#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// The monsters that meet the party in one battle.
class Group : public BaseData {
public:
    enum : int { MEMBER_ID, MEMBER_LOW, MEMBER_HIGH };  // a row of data_
    enum : int { TALK_ID, TALK_SPEAKER };               // a talk; the speaker is a row of data_, or -1 for the leader

    static Ref<Group> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    int GetGroupLeader() const { return groupLeader_ != -1 ? groupLeader_ : data_[0][MEMBER_ID]; }

    Flag eventGroup_ = NO;
    Flag changeBgm_ = NO;
    Array<Array<int>> data_;
    int groupLeader_ = -1;
    Array<Array<int>> talkEvent_;
    Array<Array<int>> endTalkEvent_;

    Flag exeEvent_ = NO;
};

}  // namespace sorel::game

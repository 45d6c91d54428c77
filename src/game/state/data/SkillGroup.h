#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// Which skills a kind of monster learns, and when.
class SkillGroup : public BaseData {
public:
    enum : int { LEARN_LV, LEARN_SKILL };  // a row of a list

    static Ref<SkillGroup> UnPack(const std::string& line);

    Array<Array<Array<int>>> list_;  // one list for each racial level
};

}  // namespace sorel::game

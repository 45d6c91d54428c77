#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// An entry in the list of our other games.
class Lineup : public BaseData {
public:
    static Ref<Lineup> UnPack(const std::string& line);

    int gameID_ = 0;
    std::string explain_;
    std::string url_;
};

}  // namespace sorel::game

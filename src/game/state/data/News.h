#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// A story in the islands' newspaper.
class News : public BaseData {
public:
    static Ref<News> UnPack(const std::string& line);

    std::string headLine_;
    std::string text_;
};

}  // namespace sorel::game

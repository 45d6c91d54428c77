#pragma once

#include <string>
#include "core/Ref.h"
#include "game/state/lib/Flag.h"

namespace sorel::game {

// What a cell of the sea chart can be.
class WorldChipModel {
public:
    static inline int SEA_INDEX = -1;  // the id of the first sea row

    static Ref<WorldChipModel> UnPack(const std::string& line);

    int id_ = -1;
    std::string name_;
    int seb_ = 0;
    Flag sea_ = NO;
    Flag port_ = NO;
    Flag road_ = NO;
    Flag railroad_ = NO;
    Flag beach_ = NO;
};

}  // namespace sorel::game

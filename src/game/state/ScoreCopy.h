#pragma once

#include "codec/Property.h"

namespace sorel::game {

// The system record is written every minute, and the high scores and what a new game may take over lie in it. These
// come back from the copy that each ending makes.
struct ScoreCopy {
    static bool Restore(Property& system);  // false when there is no copy
    inline static bool isShown = false;     // the title has still to say so
};

}  // namespace sorel::game

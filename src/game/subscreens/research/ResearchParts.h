#pragma once

#include "game/state/data/Research.h"

namespace sorel::game {

// It stands in the list of projects.
inline bool IsListed(const Research& research) {
    return research.IsFind() && (research.CheckStart() != Research::CHECK_STATE_ALL_END || research.endBreak_ != YES);
}

}  // namespace sorel::game

#pragma once

#include <functional>
#include <vector>

#include "game/RunningGame.h"
#include "game/battle/exploration/SearchCourse.h"

namespace sorel::game {

// Rows of the tables. The first courses have the numbers of their areas.
enum : int { DRIFTWOOD_BEACH, BRAMBLE_FIELD, OLD_JETTY, WHISPER_WOOD };
enum : int {
    MEET_FOE,
    MEET_HIDDEN_FOE,
    MEET_PROVISIONS,
    MEET_RED_CASKET,
    MEET_WOODEN_CASKET,
    MEET_BURIED,
    MEET_ROCK,
    MEET_TREE,
    MEET_GRASS,
    MEET_CAMP,
    MEET_GROWTH_SIGN
};

PlayedIsland WithExplorers(int level);

void FindTool(int type);  // Survival::TYPE_

// The beach's course meets just these.
Course& LayOutBeach(const std::vector<int>& events, int length);

Ref<SubForm> MakeAreaWindow(int area);  // as a touch on that area of the shown island opens it

// Leaves through the area's window, and returns when the strip is open.
SearchCourse& SetOut(RunningGame& game, int area = DRIFTWOOD_BEACH);

// Confirms every window until the condition holds, which is asked before each frame.
void ConfirmUntil(RunningGame& game, const std::function<bool()>& done);

bool IsShowing(RunningGame& game, int type);

}  // namespace sorel::game

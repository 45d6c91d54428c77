#pragma once

#include "game/battle/exploration/SearchCourse.h"

// The commands of an exploration's script. Each names the places of its record where it begins.
namespace sorel::game::search {

enum Flow {
    FINISH,  // the command is removed, and the next one runs in this step
    WAIT,    // it stays, and the step ends
    STOP,    // it is removed, and the step ends
    GO_ON,   // it stays, and whatever stands first in the script now runs in this step
    END,     // the run is over
};

inline constexpr int FRAME_OF_FIND = 40;  // of the rummaging walker

int GetMainX(SearchCourse& run);  // of the current event's main object
void HideMainObject(SearchCourse& run);
Flow FinishStanding(SearchCourse& run);  // the walker's own animation comes back

// SearchCourseFinds.cpp
Flow DestructObj(SearchCourse& run, Command& command);
Flow GetPoint(SearchCourse& run, Command& command);
Flow Shovel(SearchCourse& run, Command& command);
Flow OpenCasket(SearchCourse& run, Command& command);

// SearchCourseBattles.cpp
Flow SearchBattle(SearchCourse& run, Command& command);
Flow NormalBattle(SearchCourse& run, Command& command);
Flow DashBattle(SearchCourse& run, Command& command);
Flow Battle(SearchCourse& run, Command& command);
void JumpOutOfSmoke(SearchCourse& run, int group);  // its leader does, at the main object

// SearchCourseRests.cpp
Flow Dinner(SearchCourse& run, Command& command);
Flow Sleep(SearchCourse& run, Command& command);
Flow UseItem(SearchCourse& run, Command& command);
Flow CheckGrow(SearchCourse& run, Command& command);
Flow Grow(SearchCourse& run, Command& command);

}  // namespace sorel::game::search

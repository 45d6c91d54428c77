#pragma once

#include <array>
#include <string>

#include "game/state/events/DelayEvent.h"
#include "game/state/lib/CommandQueue.h"

namespace sorel::game {

class Human;

// The handlers of an inhabitant's commands, for Human::Script. Each runs its command for one island step. A struct
// names the elements of a command that is also read elsewhere, mostly by the drawing.
namespace humans {

// HumanCommands.cpp
Outcome Move(Human& human, Command& command);
Outcome MoveStep(Human& human, Command& command);
Outcome MoveRoute(Human& human, Command& command);
Outcome Rotate(Human& human, Command& command);
Outcome State(Human& human, Command& command);
Outcome Wait(Human& human, Command& command);
Outcome Animation(Human& human, Command& command);
Outcome KyoroKyoro(Human& human, Command& command);
void PlayLoop(Human& human, int seb);                          // the next frame of an animation in place of the walk
std::array<int, 2> GetLookSeb(const Human& human, int steps);  // animation and frame of looking around
// The first time only: the camera goes to the inhabitant, and the event tells what is going on.
void ShowOnce(Human& human, int event, int charType = DelayEvent::NO_SPEAKER, int charIndex = 0,
              const std::string& rep = {});

// HumanTravel.cpp
Outcome GoPort(Human& human);
Outcome MeetPort(Human& human);
Outcome IslandOut(Human& human, Command& command);
Outcome Sailing(Human& human);
Outcome IslandIn(Human& human);
Outcome GoArea(Human& human);
Outcome StartSearch();

// HumanFlight.cpp. All four commands have these elements.
struct Flight {
    enum { X = 1, Y, STEP, COUNTER, HEIGHT };
    static constexpr int CRUISING_HEIGHT = 60;
};
Outcome BalloonFloatToMove(Human& human, Command& command);
Outcome MapMoveBalloon(Human& human, Command& command);
Outcome BalloonArriveDown(Human& human, Command& command);
Outcome VarnuManFloatToMove(Human& human, Command& command);

// HumanWork.cpp
inline constexpr int WORK_TIME = 50;  // steps at one cell; for building only its being even counts
void Toil(Human& human, int time);    // an even time costs stamina
Outcome Work(Human& human, Command& command);
Outcome HarvestAllEndCheck(Human& human);
Outcome WorkChipFrameReset(Human& human);

// HumanHarvest.cpp
struct FindHarvestIconCommand {
    enum { STEP = 1, COUNTER, FRAMES, RESERVE };
    enum { SPARKLING, ICON_DROPS };
};
struct PlaceAnimeCommand {
    enum { TOOL = 1, STEP, COUNTER, ICON };
    enum { STARTING, PICKING, ICON_RISES, SPARKLING };
};
struct CarryHarvestCommand {
    enum { HARVEST = 1, STEP, COUNTER, ORG_X, ORG_Y };
    enum { FETCHING, LEAVING, PASSING, SHOWING };
};
// An element of Human::workGetEffect_: the purse's icon, a plus, then one for each digit.
struct HarvestSign {
    enum { TIMER, VALUE, ITEM, LINE };
    enum { ICON, PLUS, FIRST_DIGIT };
    static constexpr int TIMER_STEP = 10;
    static constexpr std::array<int, 17> TJumpTable = {2, 4, 6, 8, 10, 11, 10, 8, 6, 4, 2, 0, 0, 0, 0, 0, 0};
};
bool PlayWorkToEnd(Human& human);  // the next frame of the work animation; true when it stays on its last
Outcome FindHarvestIcon(Human& human, Command& command);
Outcome PlaceAnime(Human& human, Command& command);
Outcome GainHarvest(Human& human, Command& command);
Outcome CarryHarvest(Human& human, Command& command);

// HumanBuild.cpp
struct BuildCommand {
    enum { TIME = 1, STEP };
    enum { APPROACHING, STARTING, BUILDING, LAST_STROKE, PAUSE, PAUSE_END = 20 };
};
Outcome Build(Human& human, Command& command);

// HumanRest.cpp
struct HealCommand {
    enum { STEP = 1, MODE = 3, HP, MP, REVIVE, TARGET, HP_SEEN, MP_SEEN, LENGTH };  // HP to TARGET in hundredths
    enum { STARTING, HEALING };
    enum { MODE_DEAD, MODE_HURT };
};
Outcome SearchHouseOrRest(Human& human);
Outcome NoHouseRest(Human& human, Command& command);
Outcome RestHouse(Human& human, Command& command);
Outcome EnemyRestHeal(Human& human, Command& command);
Outcome FirstGetHouse(Human& human, int thisIndex);

// HumanRepair.cpp
struct RepairCommand {
    enum { TOOL = 1, STEP, WORK, COUNTER };
    enum { STARTING, STEPPING_ASIDE, REPAIRING, LAST_STROKE, SHOWING, STEPPING_BACK };
};
Outcome RepairSurvival(Human& human, Command& command);

// HumanTraining.cpp
struct DojoCommand {
    enum { STEP = 1, COUNTER, EXP };
    enum { ENTERING, TRAINING, LEAVING, SHOWING_EXP, LEVEL_UP, FINISHED };
};
Outcome Dojo(Human& human, Command& command);

// HumanPayment.cpp
Outcome VisitQueue(Human& human, Command& command);
Outcome VisitQueueWait(Human& human);
Outcome VisitHotel(Human& human, Command& command);
Outcome AddMoney(Human& human, Command& command);
Outcome AddHarvestMoney(Human& human, Command& command);

inline constexpr int EDGING = 80;            // of every eased movement of an inhabitant
inline constexpr int WORK_OFFSET_X = 16;     // a worker stands this far right of the cell's centre
inline constexpr int UNTIL_CLEARED = 30000;  // the time of a balloon that lasts as long as its command

}  // namespace humans
}  // namespace sorel::game

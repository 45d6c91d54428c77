/*
 * Repairs a survival tool in steps, keeping the step, the work done and a counter in the command's
 * own slots so that they last between calls. The human steps aside, works until Mend reports full
 * life, finishes the animation, pauses and walks back.
 */
#include "game/ids/Balloons.h"
#include "game/ids/ResBody.h"
#include "game/island/people/Human.h"
#include "game/island/people/HumanCommands.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Survival.h"

namespace sorel::game::humans {
namespace {

constexpr int WORK_PER_LIFE = 2000;

// True when the tool is as good as new.
bool Mend(Survival& tool, int work) {
    // Life is replaced by the whole part of the division: 4999 work gives 2 and 6000 gives 3. That
    // is why the work has to start from the tool's present life times WORK_PER_LIFE.
    tool.life_ = work / WORK_PER_LIFE;
    if (tool.life_ < tool.GetLifeMax()) return false;
    tool.life_ = tool.GetLifeMax();
    tool.break_ = NO;
    return true;
}

}  // namespace

Outcome RepairSurvival(Human& human, Command& command) {
    using C = RepairCommand;
    Survival& tool = AppData::GetInstance().survivalList_[command[C::TOOL]];
    int& step = command[C::STEP];
    // Compares steps by order, so REPAIRING to SHOWING must stay together in the enum.
    if (step >= C::REPAIRING && step <= C::SHOWING) human.overwriteSeb_ = RESBODY_SEB_HARVEST;
    switch (step) {
        case C::STARTING:
            human.SetFukidashi(BALLOON_SYUURI_TYU, UNTIL_CLEARED);
            command[C::WORK] = tool.life_ * WORK_PER_LIFE;
            step = C::STEPPING_ASIDE;
            return WAITS;
        case C::STEPPING_ASIDE:
            if (human.Move(human.GetCellCenter(12, 0))) step = C::REPAIRING;
            return WAITS;
        case C::REPAIRING:
            human.frame_ = Player::GetNextLoopFrame(RESBODY_SEB_HARVEST, human.frame_)[0];
            command[C::WORK] += human.GetHealPow();
            if (Mend(tool, command[C::WORK])) step = C::LAST_STROKE;
            return WAITS;
        case C::LAST_STROKE:
            human.SetFukidashi(BALLOON_SYUURI_KANRYOU, 30);
            // Lets the running loop reach its last frame before the pause begins.
            if (human.frame_ + 1 < human.GetSebFrames(RESBODY_SEB_HARVEST)) {
                human.frame_++;
            } else {
                command[C::COUNTER] = 0;
                step = C::SHOWING;
            }
            return WAITS;
        case C::SHOWING:
            if (++command[C::COUNTER] > 20) step = C::STEPPING_BACK;
            return WAITS;
        default:
            return human.Move(human.GetCellCenter()) ? DONE : WAITS;
    }
}

}  // namespace sorel::game::humans

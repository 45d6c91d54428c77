#pragma once

#include <string>

#include "game/battle/fighter/Fighter.h"

namespace sorel::game {
class SkillEffect;
}

// What the commands of a fighter's script do, for Fighter::Script. Each names its elements where it is defined.
namespace sorel::game::fighter_commands {

// A telop with the fighter's name as <0>, and the tab-separated rest from <1> on.
void Tell(const Fighter& fighter, const std::string& text, const std::string& rest = {});
void TellNoEffect(const Fighter& fighter);

// Starts the effect just in front of that fighter.
void PlayEffectOn(BattleForm& form, const Ref<SkillEffect>& effect, int side, int index);

// A command's next phase begins in the next step, at frame 0.
inline Outcome NextStep(int& step, int& frame) {
    step++;
    frame = 0;
    return WAITS;
}

// FighterAttacks.cpp
Outcome Attack(Fighter& fighter, Command& command);
Outcome Damage(Fighter& fighter, Command& command);
Outcome Weakness(Fighter& fighter, Command& command);
Outcome DeadPopEnemy(Fighter& fighter, Command& command, int thisIndex);
Outcome DeadCheck(Fighter& fighter, Command& command);

// FighterSkills.cpp
Outcome UseSkill(Fighter& fighter, Command& command, int thisIndex);
Outcome Heal(Fighter& fighter, Command& command);
Outcome Revive(Fighter& fighter, Command& command);
Outcome AntiStateErr(Fighter& fighter, const Command& command);
Outcome StateErr(Fighter& fighter, const Command& command);
Outcome StateUp(Fighter& fighter, const Command& command);
Outcome StateAllHeal(Fighter& fighter);
Outcome AuraUp(Fighter& fighter, const Command& command);

// FighterCapture.cpp
Outcome Capture(Fighter& fighter, Command& command);
Outcome NotEat(Fighter& fighter, Command& command);
Outcome CaptureOk(Fighter& fighter, Command& command);

// A change of HP or MP is told, and after a pause counted.
constexpr int PAUSE_FRAMES = 11;
constexpr int COUNT_FRAMES = 20;
constexpr int EASE_OUT = 80;

}  // namespace sorel::game::fighter_commands

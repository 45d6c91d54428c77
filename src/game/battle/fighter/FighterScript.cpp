/*
 * Runs a fighter's script, a list of integer commands by which it acts over many frames. The
 * AddCommand methods build the commands, Script feeds them to Run, and Run picks a handler by a
 * command's first element. A handler answers WAITS to be called again, or ends the command. What
 * it must remember between calls lives in the command's own working elements, so a battle saved
 * halfway through an action can go on from there.
 */
#include "base/math/Graph.h"
#include "game/battle/BattleForm.h"
#include "game/battle/fighter/FighterCommands.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "game/state/data/Motion.h"
#include "game/state/data/SkillEffect.h"

namespace sorel::game {

namespace fighter_commands {

// The name and the rest are joined by tabs and fill the numbered places of the text: the name goes
// to <0>, and a rest of "12" to <1>. A rest may hold a tab of its own to fill <2> as well, as
// StateUp does.
void Tell(const Fighter& fighter, const std::string& text, const std::string& rest) {
    const Ref<const std::string> name = fighter.GetName();
    fighter.form_->AddTelop(MyFormBase::LT(text, rest.empty() ? *name : *name + '\t' + rest));
}

void TellNoEffect(const Fighter& fighter) { fighter.form_->AddTelop(fighter.GetNotEffectStr()); }

// The index must exist in that side's force; skill::Release tests it beforehand. Once added, the
// effect counts among those UseSkill waits for, and the caller may still set its user and delay
// through the same reference.
void PlayEffectOn(BattleForm& form, const Ref<SkillEffect>& effect, int side, int index) {
    const Fighter& target = *form.force_.at(side)[index];
    effect->PushScript();
    effect->SetTarget(side, index, target.x_, target.y_, target.z_ - 1);
    form.skillEffect_.Add(effect);
}

}  // namespace fighter_commands

namespace {

using namespace fighter_commands;

constexpr int END_WAIT_FRAMES = 20;

Outcome Wait(Command& command, bool skip) {
    enum { FRAMES = 1 };
    // The remaining time is counted down in the command itself. A wait of 2 answers WAITS at 1 and
    // at 0 and is done at -1, so it holds the script for two calls.
    return --command[FRAMES] >= 0 && !skip ? WAITS : DONE;
}

Outcome Emotion(Fighter& fighter, Command& command) {
    enum { BALLOON = 1, FRAMES };
    const bool lasts = --command[FRAMES] >= 0;
    // Set anew at each call and taken away with -1 at the last, so no balloon outlives its
    // command.
    fighter.emotionBalloon_ = lasts ? command[BALLOON] : -1;
    return lasts ? WAITS : DONE;
}

// True when the motion has run once.
bool PlayOnce(Fighter& fighter, int motion, int& step) {
    // A step of 0 means not yet started. After that, the motion is over when overwriteMotion_ is
    // back at -1. Without the step, each call would start the motion again.
    if (step != 0) return fighter.overwriteMotion_ == -1;
    fighter.SetOverwriteMotion(motion);
    step = 1;
    return false;
}

Outcome PlayMotion(Fighter& fighter, Command& command) {
    enum { MOTION = 1, STEP };
    return PlayOnce(fighter, command[MOTION], command[STEP]) ? DONE : WAITS;
}

Outcome MotionToMotion(Fighter& fighter, Command& command) {
    enum { STEP = 1, BEFORE, AFTER };
    if (!PlayOnce(fighter, command[BEFORE], command[STEP])) return WAITS;
    // motion_ is set directly here, not through SetOverwriteMotion, so the rewind has to be done
    // by hand.
    fighter.frame_ = 0;
    fighter.motion_ = command[AFTER];
    return DONE;
}

Outcome MoveX(Fighter& fighter, Command& command) {
    enum { GOAL = 1, FRAMES, STEP, FRAME, START };
    if (command[STEP] == 0) {
        // The first call just notes where the fighter stands. Easing needs that fixed start, as x_
        // changes from call to call.
        command[START] = ToInt(fighter.x_);
        return NextStep(command[STEP], command[FRAME]);
    }
    // With 10 frames, nine calls give eased positions and the tenth puts the fighter exactly on
    // the goal, whatever rounding came before. With 0 or 1 it jumps there at the first call after
    // the start was noted.
    const bool moves = ++command[FRAME] < command[FRAMES];
    fighter.x_ =
        moves ? Graph::Easing(command[START], command[GOAL], command[FRAMES], command[FRAME], EASE_OUT) : command[GOAL];
    return moves ? WAITS : DONE;
}

Outcome Defence(Fighter& fighter) {
    Tell(fighter, "<0>は守りを固めた");
    fighter.defence_ = YES;
    // The pause and the motion become commands of their own, so this one can end at once.
    fighter.AddCommandWait(Fighter::ACTION_WAIT);
    fighter.AddCommandPlayMotion(Motion::DEFENCE);
    return DONE;
}

Outcome StartAura(Fighter& fighter) {
    // If the aura does not start, the command ends without a text or a pause.
    if (!fighter.StartAuraTime()) return DONE;
    fighter.AddStartAuraTelop();
    // The text has to stand for 20 calls before the next command removes it.
    fighter.AddCommandWait(20);
    fighter.AddCommandDeleteTelop();
    return DONE;
}

Outcome EnemyEscape(Fighter& fighter, Command& command) {
    enum { STEP = 1 };
    if (command[STEP] == 0) {
        fighter.form_->DeleteTelop();
        fighter.form_->AddTelop("");
        Tell(fighter, "<0>は逃げだした");
        AppData::GetInstance().PlaySe(RESSND_SE_RUNAWAY);
    } else if (fighter.overwriteMotion_ != -1 && fighter.IsAtMark()) {
        fighter.x_ += 3.5F;
        fighter.y_ -= 1.5F;
    }
    // The first call starts the motion here, after the text and the sound. The fighter counts as
    // escaped when the motion has run, not before.
    if (!PlayOnce(fighter, Motion::ESCAPE, command[STEP])) return WAITS;
    fighter.escapeFlag_ = YES;
    // This throws away the running command with the rest, so nothing below may read it, and the
    // outcome is not the plain DONE.
    fighter.script_.Clear();
    return DONE_FOR_NOW;
}

// Both thisIndex and endWaitSkip are passed through for the few commands that need them: the
// fighter's own place for skills and SCR_DEAD_POP_ENEMY, the skip for SCR_ENDWAIT. A new command
// needs a case here, a method that builds it and a row in the COMMANDS table.
Outcome Run(Fighter& fighter, Command& command, int thisIndex, bool endWaitSkip) {
    switch (command[0]) {
        case Fighter::SCR_ATTACK:
            return Attack(fighter, command);
        case Fighter::SCR_WAIT:
            return Wait(command, false);
        case Fighter::SCR_DAMAGE:
            return Damage(fighter, command);
        case Fighter::SCR_DEAD_CHECK:
            return DeadCheck(fighter, command);
        case Fighter::SCR_PLAY_MOTION:
            return PlayMotion(fighter, command);
        case Fighter::SCR_DEFENCE:
            return Defence(fighter);
        case Fighter::SCR_START_AURA:
            return StartAura(fighter);
        case Fighter::SCR_DELETE_TELOP:
            fighter.form_->DeleteTelop();
            return DONE;
        // One handler serves both, as the command's last element says which parameter is filled.
        case Fighter::SCR_HEAL:
        case Fighter::SCR_HEAL_MP:
            return Heal(fighter, command);
        case Fighter::SCR_REVIVE:
            return Revive(fighter, command);
        case Fighter::SCR_ANTI_STATE_ERR:
            return AntiStateErr(fighter, command);
        case Fighter::SCR_CAPTURE:
            return Capture(fighter, command);
        case Fighter::SCR_NOT_EAT:
            return NotEat(fighter, command);
        case Fighter::SCR_CAPUTRE_OK:
            return CaptureOk(fighter, command);
        case Fighter::SCR_MOVE_X:
            return MoveX(fighter, command);
        case Fighter::SCR_SKILL:
            return UseSkill(fighter, command, thisIndex);
        case Fighter::SCR_STATE_ERR:
            return StateErr(fighter, command);
        case Fighter::SCR_STATE_UP:
            return StateUp(fighter, command);
        case Fighter::SCR_STATE_ALL_HEAL:
            return StateAllHeal(fighter);
        case Fighter::SCR_AURA_UP:
            return AuraUp(fighter, command);
        case Fighter::SCR_ENDWAIT:
            // Unlike SCR_WAIT, this pause can be cut short by the caller of Script.
            return Wait(command, endWaitSkip);
        case Fighter::SCR_FADE_IN:
            fighter.form_->SetStageFade(BattleForm::STAGE_FADE_IN);
            return DONE;
        case Fighter::SCR_EMOTION:
            return Emotion(fighter, command);
        case Fighter::SCR_MOTION_TO_MOTION:
            return MotionToMotion(fighter, command);
        case Fighter::SCR_ENEMY_ESCAPE:
            return EnemyEscape(fighter, command);
        case Fighter::SCR_WEAKNESS:
            return Weakness(fighter, command);
        case Fighter::SCR_DEAD_POP_ENEMY:
            return DeadPopEnemy(fighter, command, thisIndex);
        default:
            throw FormatException(fmt::format("A fighter's script holds the unknown command {}.", command[0]));
    }
}

}  // namespace

// Each command is handed over by reference, so the counters the handlers change stay in the script
// for the next call.
void Fighter::Script(int thisIndex, bool endWaitSkip) {
    script_.Run([&](Command& command) { return Run(*this, command, thisIndex, endWaitSkip); });
}

// The text goes up at once, while the motion waits its turn in the script.
void Fighter::Evade() {
    AddCommandPlayMotion(Motion::EVADE);
    Tell(*this, "<0>はすばやくよけた!");
}

// Zero turns left means the ailment is over. The state is used as an index, so the caller must
// have checked its range, as AntiStateErr does.
void Fighter::Recover(int state) {
    form_->AddTelop(GetRecoveryStr(state));
    bodyStateErrTime_[state] = 0;
}

// Commands are saved as they stand, so their lengths never change. The zeros are their working elements.

void Fighter::AddCommandAttack(int targetType, int target) {
    constexpr int UNDECIDED = static_cast<int>(NO);  // whether it is critical, and on all
    AddCommand({SCR_ATTACK, targetType, target, 0, 0, UNDECIDED, 0, UNDECIDED});
}
void Fighter::AddCommandWait(int wait) { AddCommand({SCR_WAIT, wait}); }
void Fighter::AddCommandDamage(int damage, int damageType) { AddCommand({SCR_DAMAGE, damage, damageType, 0, 0, 0}); }
void Fighter::AddCommandDeadCheck() { AddCommand({SCR_DEAD_CHECK, 0, 0}); }
void Fighter::AddCommandPlayMotion(int motion) { AddCommand({SCR_PLAY_MOTION, motion, 0}); }
void Fighter::AddCommandDefence() { AddCommand({SCR_DEFENCE, 0, 0}); }
void Fighter::AddCommandStartAura() { AddCommand({SCR_START_AURA}); }
void Fighter::AddCommandDeleteTelop() { AddCommand({SCR_DELETE_TELOP}); }
// The parameter stands at element 5, behind three working elements, in the same layout as
// AddCommandHealMP.
void Fighter::AddCommandHeal(int point) { AddCommand({SCR_HEAL, point, 0, 0, 0, PARAM_HP}); }
void Fighter::AddCommandRevive(int ratio) { AddCommand({SCR_REVIVE, ratio, 0, 0, 0, 0}); }
void Fighter::AddCommandHealMP(int point) { AddCommand({SCR_HEAL_MP, point, 0, 0, 0, PARAM_MP}); }
void Fighter::AddCommandAntiStateErr(int state) { AddCommand({SCR_ANTI_STATE_ERR, state}); }
void Fighter::AddCommandCapture(int itemIndex, int scrType, int scrIndex) {
    AddCommand({SCR_CAPTURE, itemIndex, scrType, scrIndex, 0, 0, 0, 0, 0, 0});
}
// Here the working elements come first and the food last, the place where the COMMANDS table
// checks it.
void Fighter::AddCommandNotEat(int itemIndex) { AddCommand({SCR_NOT_EAT, 0, 0, 0, 0, 0, itemIndex}); }
void Fighter::AddCommandCaptureOk() { AddCommand({SCR_CAPUTRE_OK, 0, 0}); }
void Fighter::AddCommandMoveX(int dest, int goalFrame) { AddCommand({SCR_MOVE_X, dest, goalFrame, 0, 0, 0}); }
// Step and frame come before the skill and the target, matching the enum in FighterSkills.cpp.
void Fighter::AddCommandSkill(int skillIndex, int target) { AddCommand({SCR_SKILL, 0, 0, skillIndex, target}); }
void Fighter::AddCommandStateErr(int type, int time) { AddCommand({SCR_STATE_ERR, type, time}); }
// The value may be negative; StateUp then lowers the parameter and says so.
void Fighter::AddCommandStateUp(int type, int val) { AddCommand({SCR_STATE_UP, type, val}); }
void Fighter::AddCommandStateAllHeal() { AddCommand({SCR_STATE_ALL_HEAL}); }
void Fighter::AddCommandAuraUp(int val) { AddCommand({SCR_AURA_UP, val}); }
void Fighter::AddCommandEndWait() { AddCommand({SCR_ENDWAIT, END_WAIT_FRAMES}); }
void Fighter::AddCommandFadeIn() { AddCommand({SCR_FADE_IN}); }
void Fighter::AddCommandEmotion(int type, int time) { AddCommand({SCR_EMOTION, type, time}); }
// The step stands before the two motions, as MotionToMotion reads them.
void Fighter::AddCommandMotionToMotion(int before, int after) { AddCommand({SCR_MOTION_TO_MOTION, 0, before, after}); }
void Fighter::AddCommandEnemyEscape() { AddCommand({SCR_ENEMY_ESCAPE, 0}); }
void Fighter::AddCommandWeakness() { AddCommand({SCR_WEAKNESS, 0, 0}); }
void Fighter::AddCommandDeadPopEnemy() { AddCommand({SCR_DEAD_POP_ENEMY, 0, 0}); }

}  // namespace sorel::game

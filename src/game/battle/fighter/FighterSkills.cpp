// The use of a skill, and what skills and items do to their target. BattleForm::UpdataSkill joins the two.
#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "game/battle/BattleForm.h"
#include "game/battle/fighter/FighterCommands.h"
#include "game/ids/Sounds.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Motion.h"
#include "game/state/data/Skill.h"
#include "game/state/data/SkillEffect.h"

namespace sorel::game::fighter_commands {
namespace {

namespace skill {

// Places in the command that AddCommandSkill builds.
enum { STEP = 1, FRAME, INDEX, TARGET };
// Values of STEP: tell and start the motion, wait for its end and send the effects, then wait
// until the effects are gone.
enum { ANNOUNCE, GATHER, WATCH };
// Counted by place in the force, not by targets reached: if members 0 and 2 are alive, their
// effects wait 0 and 20.
constexpr int DELAY_PER_TARGET = 10;

Outcome Announce(Fighter& fighter, Command& command) {
    // UseSkill ends when this list is empty, so effects left from before would hold it up.
    fighter.form_->skillEffect_.Clear();
    // A script may name a skill the monster does not have. The command then ends before any MP is
    // spent or the stage darkened.
    if (!AppData::CheckLength(fighter.model_->skill_, command[INDEX])) {
        if (Config::DEBUG) Log::Info("skill err index=" + std::to_string(command[INDEX]));
        return DONE;
    }
    const Skill& skill = fighter.GetSkill(command[INDEX]);
    fighter.SetOverwriteMotion(Motion::SKILL);
    Tell(fighter, "<0>は<1>を使った", skill.name_);
    fighter.form_->SetStageFade(BattleForm::STAGE_FADE_OUT);
    // Paid at the announcement, so the MP is spent even if nobody is left to reach when the motion
    // ends.
    fighter.AddNowParam(Fighter::PARAM_MP, -skill.useMP_);
    AppData::GetInstance().PlaySe(RESSND_SE_MAGIC);
    return NextStep(command[STEP], command[FRAME]);
}

void Release(Fighter& fighter, Command& command, int thisIndex) {
    const Skill& skill = fighter.GetSkill(command[INDEX]);
    const int side = fighter.GetTargetSide(skill);
    const Force& targets = fighter.GetForce(side);
    // The range is tested first, so a bad index is never looked up. The fallen count as targets
    // just for a reviving skill.
    const auto reaches = [&](int index) {
        return AppData::CheckLength(targets, index) && (!targets[index]->dead_ || skill.type_ == Skill::TYPE_REVIVE);
    };
    const auto sendTo = [&](int index) {
        // Each target gets its own copy, because the effect carries its target and its delay.
        const Ref<SkillEffect> effect = skill.GetEffectCopy();
        PlayEffectOn(*fighter.form_, effect, side, index);
        effect->SetUserInfo(fighter.type_, thisIndex, skill.id_, fighter.x_, fighter.y_, fighter.z_ - 1);
        return effect;
    };

    if (skill.range_ != Skill::RANGE_SINGLE) {
        for (int i = 0; i < targets.Size(); i++) {
            if (reaches(i)) sendTo(i)->InsertCommandWait(DELAY_PER_TARGET * i);
        }
        return;
    }
    // The condition asks again about the stored target, so the loop stops at the first
    // replacement. If member 1 has fallen while 0 and 2 stand, the target becomes 0.
    for (int i = 0; i < targets.Size() && !reaches(command[TARGET]); i++) {
        if (reaches(i)) command[TARGET] = i;
    }
    // Nobody is left to reach: a fallen one would be beaten, and pay, a second time.
    if (reaches(command[TARGET])) sendTo(command[TARGET]);
}

}  // namespace skill

// The elements that healing and reviving share.
namespace refill {

// These places must stay free in both commands: element 1 holds the amount and element 5 belongs
// to the caller.
enum { STEP = 2, FRAME, START };
enum { TELL, PAUSE, COUNT };

Outcome Refuse(Fighter& fighter) {
    TellNoEffect(fighter);
    fighter.AddCommandWait(Fighter::ACTION_WAIT);
    return DONE;
}

// The first call already moves the step on from TELL, so a caller must do its telling and checking
// before it calls this.
Outcome Run(Fighter& fighter, Command& command, int param, int points) {
    switch (command[STEP]) {
        case TELL:
            // The value at the start is kept, since the parameter itself changes during the count.
            command[START] = fighter.GetNowParam(param);
            return NextStep(command[STEP], command[FRAME]);
        case PAUSE:
            return ++command[FRAME] < PAUSE_FRAMES ? WAITS : NextStep(command[STEP], command[FRAME]);
        default:
            const int start = command[START];
            // From 30 HP and 50 points, the value runs from 30 to 80 within COUNT_FRAMES calls.
            fighter.SetNowParam(param, Graph::Easing(start, start + points, COUNT_FRAMES, ++command[FRAME], EASE_OUT));
            if (command[FRAME] < COUNT_FRAMES) return WAITS;
            fighter.AddCommandWait(Fighter::ACTION_WAIT);
            return DONE;
    }
}

}  // namespace refill

// Guards the arrays that are indexed by ailment, because the number comes unchecked from the
// script.
bool IsAilment(int state) { return state >= 0 && state < Fighter::BODY_STATE_END; }

Outcome EndAction(Fighter& fighter) {
    fighter.AddCommandEndWait();
    return DONE;
}

}  // namespace

Outcome UseSkill(Fighter& fighter, Command& command, int thisIndex) {
    using namespace skill;
    switch (command[STEP]) {
        case ANNOUNCE:
            return Announce(fighter, command);
        case GATHER:
            if (command[FRAME]++ < Fighter::ACTION_WAIT - 1) return WAITS;
            // Two conditions must hold: the time has passed and the motion has ended. Pinning the
            // counter keeps it from growing while the motion is still running.
            command[FRAME] = Fighter::ACTION_WAIT;
            if (fighter.overwriteMotion_ != -1) return WAITS;
            // The step changes and the call still waits, so the list is first looked at in the
            // next call. If no effect was sent, the action ends there.
            command[STEP] = WATCH;
            Release(fighter, command, thisIndex);
            return WAITS;
        default:
            // The script stands still until the last effect has left the form's list; then come
            // the pause, the fade-in and the closing wait.
            if (!fighter.form_->skillEffect_.IsEmpty()) return WAITS;
            fighter.AddCommandWait(Fighter::ACTION_WAIT);
            fighter.AddCommandFadeIn();
            return EndAction(fighter);
    }
}

Outcome Heal(Fighter& fighter, Command& command) {
    enum { POINTS = 1, PARAM = 5 };
    // Asked in the first step alone, or the text would come up again at each call.
    if (command[refill::STEP] == refill::TELL) {
        if (fighter.dead_) return refill::Refuse(fighter);
        Tell(fighter, command[PARAM] == Fighter::PARAM_HP ? "<0>のHPが<1>回復した" : "<0>のMPが<1>回復した",
             std::to_string(command[POINTS]));
    }
    return refill::Run(fighter, command, command[PARAM], command[POINTS]);
}

Outcome Revive(Fighter& fighter, Command& command) {
    enum { PERCENT = 1, POINTS = 5 };
    if (command[refill::STEP] == refill::TELL) {
        if (!fighter.dead_) return refill::Refuse(fighter);
        fighter.form_->AddTelop(fighter.GetActErrReturnStr(Fighter::ERR_ACT_TYPE_DEAD));
        // Both the percentage and the points are kept at 1 or more: 50 percent of 45 HP gives 22,
        // while 1 percent of 30 would round down to 0 and becomes 1.
        command[PERCENT] = std::max(command[PERCENT], 1);
        command[POINTS] = std::max(fighter.GetMaxParam(Fighter::PARAM_HP) * command[PERCENT] / 100, 1);
        // Done within the first step, whose test for a fallen fighter is not repeated while the HP
        // are counted up.
        fighter.dead_ = false;
    }
    return refill::Run(fighter, command, Fighter::PARAM_HP, command[POINTS]);
}

Outcome AntiStateErr(Fighter& fighter, const Command& command) {
    enum { STATE = 1 };
    const int state = command[STATE];
    if (!IsAilment(state)) return EndAction(fighter);
    if (!fighter.dead_ && fighter.BodyStateCheck(state)) {
        fighter.Recover(state);
    } else {
        TellNoEffect(fighter);
    }
    return EndAction(fighter);
}

Outcome StateErr(Fighter& fighter, const Command& command) {
    enum { STATE = 1, TURNS };
    // In the order of the ailment numbers, which index it.
    constexpr std::array<const char*, Fighter::BODY_STATE_END> TEXTS{"<0>は毒におかされた", "<0>は眠ってしまった",
                                                                     "<0>は痺れた", "<0>は混乱した"};
    const int state = command[STATE];
    if (!IsAilment(state)) return EndAction(fighter);
    // An ailment already there is not renewed; its remaining turns stay as they are.
    if (!fighter.dead_ && !fighter.BodyStateCheck(state)) {
        Tell(fighter, TEXTS[state]);
        fighter.bodyStateErrTime_[state] = command[TURNS];
    } else {
        TellNoEffect(fighter);
    }
    return EndAction(fighter);
}

Outcome StateUp(Fighter& fighter, const Command& command) {
    enum { PARAM = 1, AMOUNT };
    const int param = command[PARAM], amount = command[AMOUNT];
    // HP and MP are left to the healing commands, so this ends without a text or a closing wait.
    if (param == Fighter::PARAM_HP || param == Fighter::PARAM_MP) return DONE;
    // The present value and the maximum shift by the same amount, and neither drops below 1: a 5
    // lowered by 8 becomes 1.
    fighter.paramNow_[param] = std::max(fighter.paramNow_[param] + amount, 1);
    fighter.paramMax_[param] = std::max(fighter.paramMax_[param] + amount, 1);
    // Attack, defence and speed have the same numbers among the monster's names.
    const std::string name = param <= Fighter::PARAM_SPD ? MyFormBase::LT(Enemy::GetParamName(param, false)) : "";
    Tell(fighter, amount >= 0 ? "<0>の<1>が<2>上がった" : "<0>の<1>が<2>下がった",
         name + '\t' + std::to_string(std::abs(amount)));
    return EndAction(fighter);
}

Outcome StateAllHeal(Fighter& fighter) {
    if (fighter.dead_) {
        TellNoEffect(fighter);
    } else {
        Tell(fighter, "<0>はとてもスッキリした");
        fighter.ClearAilments();
    }
    return EndAction(fighter);
}

Outcome AuraUp(Fighter& fighter, const Command& command) {
    enum { AMOUNT = 1 };
    // While an aura is burning, its value cannot be filled up.
    if (fighter.dead_ || fighter.IsAuraTime()) {
        TellNoEffect(fighter);
        return DONE;
    }
    Tell(fighter, "<0>の気合いがたまった");
    // The sum is held between 0 and AURA_VALUE_MAX, so a surplus is lost.
    fighter.auraValue_ = std::clamp(fighter.auraValue_ + command[AMOUNT], 0, Fighter::AURA_VALUE_MAX);
    return EndAction(fighter);
}

}  // namespace sorel::game::fighter_commands

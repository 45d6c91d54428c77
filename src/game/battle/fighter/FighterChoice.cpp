/*
 * Decides what a fighter does with its turn. Action is asked again and again: it first lets a
 * running script end, then passes on the sleeping, the confused, the player's orders and the AI in
 * that order. The AI draws a plan by its type, then a skill or target, and falls back on defence
 * when there is no use for the choice. The outcome is commands queued on the fighter, and
 * actionStep_ marks that its turn has been spent.
 */
#include "game/battle/BattleForm.h"
#include "game/battle/fighter/Fighter.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Skill.h"

namespace sorel::game {
namespace {

// The draw starts at 0 and the limit itself counts, so a limit of 70 succeeds in 71 of 100 cases.
bool RollsUpTo(int limit) { return AppData::GetRandInt(100) <= limit; }

// The places in its skills of those that it has the MP for.
Vector<int> GetSkillType(const Fighter& fighter) {
    Vector<int> usable;
    for (int i = 0; i < fighter.model_->skill_.Size(); i++) {
        if (fighter.GetSkill(i).useMP_ <= fighter.GetNowParam(Fighter::PARAM_MP)) usable.Add(i);
    }
    return usable;
}

int FirstFallen(const Force& force) {
    for (int i = 0; i < force.Size(); i++) {
        if (force[i]->dead_) return i;
    }
    return -1;
}

int MostHurt(const Force& force) {
    int worst = -1;
    for (int i = 0; i < force.Size(); i++) {
        // On equal percentages the earlier member stays chosen; with nobody alive the result is
        // -1.
        if (!force[i]->dead_ && (worst == -1 || force[i]->GetHPPercent() < force[worst]->GetHPPercent())) worst = i;
    }
    return worst;
}

bool NeedsHealing(const Force& force) {
    for (const Ref<Fighter>& fighter : force) {
        if (fighter->GetHPPercent() <= 50) return true;
    }
    return false;
}

// -1 when it has no use for that skill.
int ChooseSkillTarget(const Fighter& fighter, const Skill& skill) {
    switch (skill.type_) {
        case Skill::TYPE_ANTIDOTE:
        case Skill::TYPE_ANTICONFU:
        case Skill::TYPE_ANTIPARA:
        case Skill::TYPE_ANTISLEEP:
            // The AI has no use for these cures, so drawing one ends in defence.
            return -1;
        case Skill::TYPE_REVIVE:
            return FirstFallen(fighter.GetMyForce());
        case Skill::TYPE_HEAL:
            return MostHurt(fighter.GetMyForce());
        default:
            return Fighter::GetRandomTarget(fighter.GetForce(fighter.GetTargetSide(skill)));
    }
}

// The list must not be empty. ChoosePlan sees to that by answering SKILL only when there are
// usable skills.
void SetAISkill(Fighter& fighter, const Vector<int>& skills) {
    const int index = skills[AppData::GetRandInt(skills.Size())];
    const int target = ChooseSkillTarget(fighter, fighter.GetSkill(index));
    if (target == -1) return fighter.AddCommandDefence();
    fighter.AddCommandSkill(index, target);
}

void OrderAttack(Fighter& fighter, int side, int target) {
    fighter.AddCommandAttack(side, target);
    fighter.AddCommandEndWait();
}

void SetAIRandomAttack(Fighter& fighter, int targetType, const Force& targetForce) {
    const int target = Fighter::GetRandomTarget(targetForce);
    if (target == -1) return fighter.AddCommandDefence();
    // Queued ahead of the attack, whose critical and damage rolls depend on IsAuraTime.
    fighter.AddCommandStartAura();
    OrderAttack(fighter, targetType, target);
}

enum class Plan { ATTACK, SKILL, DEFEND, FLEE };

// Without usable skills a plan for one turns into an attack or, for the defensive type, into
// defence.
Plan ChoosePlan(const Fighter& fighter, bool hasSkills) {
    switch (fighter.actionAI_) {
        case Fighter::ACTION_AI_ATTACK:
            return RollsUpTo(70) || !hasSkills ? Plan::ATTACK : Plan::SKILL;
        case Fighter::ACTION_AI_DEFENCE:
            if (RollsUpTo(50)) return Plan::ATTACK;
            // Reached in 49 of 100 cases, so with skills about 25 in 100 become a skill and 24
            // defence.
            return RollsUpTo(50) && hasSkills ? Plan::SKILL : Plan::DEFEND;
        case Fighter::ACTION_AI_HEAL:
            return RollsUpTo(20) || !hasSkills || !NeedsHealing(fighter.GetMyForce()) ? Plan::ATTACK : Plan::SKILL;
        case Fighter::ACTION_ESCAPE:
            if (RollsUpTo(10)) return Plan::FLEE;
            return hasSkills && RollsUpTo(50) ? Plan::SKILL : Plan::ATTACK;
        default:
            return RollsUpTo(20) || !hasSkills ? Plan::ATTACK : Plan::SKILL;
    }
}

// These two answer as Action does.

bool ActConfused(Fighter& fighter) {
    // The side is drawn as well, so a confused fighter may strike its own.
    const int side = AppData::GetRand(100) < 51 ? Fighter::TYPE_PLAYER : Fighter::TYPE_ENEMY;
    const int target = Fighter::GetRandomTarget(fighter.GetForce(side));
    if (target == -1) return true;
    OrderAttack(fighter, side, target);
    fighter.actionStep_++;
    return false;
}

// For an attack subCommand_ is the target; for a skill it is the place in the fighter's skills,
// and commandTarget_ is the target.
bool Obey(Fighter& fighter) {
    switch (fighter.mainCommand_) {
        case Fighter::COMMAND_DEFENCE:
            fighter.AddCommandDefence();
            break;
        case Fighter::COMMAND_SKILL:
            fighter.AddCommandSkill(fighter.subCommand_, fighter.commandTarget_);
            break;
        case Fighter::COMMAND_ATTACK:
            fighter.AimAtLivingEnemy();
            OrderAttack(fighter, Fighter::TYPE_ENEMY, fighter.subCommand_);
            break;
        default:
            // No order yet: actionStep_ stays 0, so the next call looks for one again.
            return false;
    }
    fighter.actionStep_++;
    return false;
}

}  // namespace

// True lets the battle go on to the next fighter, false has it ask this one again.
bool Fighter::Action() {
    errFunc_ = TRACE_ACTION;
    if (itemUseActNone_ || dead_) {
        script_.Clear();
        return true;
    }
    if (IsBusy()) return false;
    // Must come after IsBusy: a nonzero step ends the turn only once the queued script has run
    // out.
    if (actionStep_ != 0 || BodyStateCheck({BODY_STATE_SLEEP, BODY_STATE_PARALYSIS})) return true;
    if (BodyStateCheck(BODY_STATE_CONFU)) return ActConfused(*this);
    if (actNoneDecide_) return true;
    if (!IsEnemy() && !form_->IsExAutoBattle()) return Obey(*this);

    // Set even if the AI queues nothing, so an enemy's turn ends on a later call instead of being
    // decided anew.
    actionStep_ = 1;
    SetActionAI(GetOpponentSide(), GetForce(GetOpponentSide()));
    return !IsEnemy();  // the battle plays a member's script before it asks the next fighter
}

void Fighter::SetActionAI(int targetType, const Force& targetForce) {
    if (targetForce.IsEmpty() || actionAI_ < 0 || actionAI_ >= ACTION_AI_END) return;
    const Vector<int> skills = GetSkillType(*this);
    switch (ChoosePlan(*this, !skills.IsEmpty())) {
        case Plan::ATTACK:
            return SetAIRandomAttack(*this, targetType, targetForce);
        case Plan::SKILL:
            return SetAISkill(*this, skills);
        case Plan::DEFEND:
            return AddCommandDefence();
        case Plan::FLEE:
            return AddCommandEnemyEscape();
    }
}

// Draws until it meets a living fighter, which gives each of them the same chance. The limit on
// draws ends the search when all have fallen; then, as with an empty force, the answer is -1 and
// callers must check for it.
int Fighter::GetRandomTarget(const Force& force) {
    constexpr int DRAWS = 1000;
    for (int i = 0; i < DRAWS && !force.IsEmpty(); i++) {
        const int index = AppData::GetRandInt(force.Size());
        if (!force[index]->dead_) return index;
    }
    return -1;
}

void Fighter::AimAtLivingEnemy() {
    if (IsLiving(*enemyForce_, subCommand_)) return;
    // With no enemy alive the old target stays, and the attack then ends by itself in its first
    // step.
    if (const int first = FirstLiving(*enemyForce_); first != -1) subCommand_ = first;
}

// The index is a place in the fighter's own skills, not a skill id. The result is the shared entry
// of skillList_, so a change to it reaches other users of that skill.
Skill& Fighter::GetSkill(int index) const {
    return AppData::GetInstance().skillList_[model_->skill_[index][Enemy::SKILL_ID]];
}

int Fighter::GetTargetSide(const Skill& skill) const {
    return skill.GetTargetType() == Skill::TARGET_OPPONENTS ? GetOpponentSide() : type_;
}

}  // namespace sorel::game

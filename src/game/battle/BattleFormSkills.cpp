// A skill takes effect when its animation has ended.
#include "game/battle/BattleForm.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/Skill.h"
#include "game/state/data/SkillEffect.h"

namespace sorel::game {
namespace {

// In the order of the skill types that cure them, and of those that inflict them.
const Array<int> AILMENTS{Fighter::BODY_STATE_POISON, Fighter::BODY_STATE_CONFU, Fighter::BODY_STATE_PARALYSIS,
                          Fighter::BODY_STATE_SLEEP};

// Strength 40, wisdom 10 and a roll of 104 give 52; in hard mode a user of level 21 adds 5 for
// wisdom and 30 for level, making 87.
int HealPoints(const Enemy& user, int strength) {
    const int wisdom = user.GetParam(Enemy::PARAM_WISE);
    const int points = (strength + wisdom != 0 ? strength + wisdom : 1) * AppData::GetRand(90, 110) / 100;
    return Fighter::IsHardMode() ? points + points * wisdom / 100 + user.Lv_ / 2 * 3 : points;
}

// In hard mode strength 20 with wisdom 30 at level 25 gives 20 + 6 + 4 = 30.
int ParamChange(const Enemy& user, int strength) {
    if (!Fighter::IsHardMode()) return strength;
    return strength + strength * user.GetParam(Enemy::PARAM_WISE) / 100 + user.Lv_ / 10 * 2;
}

void Apply(const Skill& skill, const Fighter& user, Fighter& target) {
    // The hit chance covers every type, so a heal or a cure can miss as well.
    if (!PassesChance(skill.hitRatio_)) return target.Evade();
    const int type = skill.type_;
    switch (type) {
        case Skill::TYPE_ATTACK:
            return target.AddCommandDamage(user.GetDamage(target, skill.GetEffectNum(), skill.attribute_),
                                           target.GetDamageType(skill.attribute_));
        case Skill::TYPE_HEAL:
            return target.AddCommandHeal(HealPoints(*user.model_, skill.GetEffectNum()));
        case Skill::TYPE_REVIVE: {
            const int percent = skill.GetEffectNum();
            // A revival is never asked for with 0 percent.
            return target.AddCommandRevive(percent != 0 ? percent : 1);
        }
        case Skill::TYPE_ANTIDOTE:
        case Skill::TYPE_ANTICONFU:
        case Skill::TYPE_ANTIPARA:
        case Skill::TYPE_ANTISLEEP:
            // The type's distance from the first cure is the index, so these four types must stay
            // consecutive; so must the four that inflict.
            return target.AddCommandAntiStateErr(AILMENTS[type - Skill::TYPE_ANTIDOTE]);
        case Skill::TYPE_POISON:
        case Skill::TYPE_CONFU:
        case Skill::TYPE_PARALYSIS:
        case Skill::TYPE_SLEEP:
            return target.AddCommandStateErr(AILMENTS[type - Skill::TYPE_POISON], skill.GetEffectNum());
        case Skill::TYPE_ATK_UP:
        case Skill::TYPE_DEF_UP:
        case Skill::TYPE_SPD_UP:
            // Relies on attack, defence and speed having the same order in the skill types and in
            // Fighter's parameters.
            return target.AddCommandStateUp(Fighter::PARAM_ATK + (type - Skill::TYPE_ATK_UP),
                                            ParamChange(*user.model_, skill.GetEffectNum()));
        case Skill::TYPE_ATK_DOWN:
        case Skill::TYPE_DEF_DOWN:
        case Skill::TYPE_SPD_DOWN:
            return target.AddCommandStateUp(Fighter::PARAM_ATK + (type - Skill::TYPE_ATK_DOWN),
                                            -ParamChange(*user.model_, skill.GetEffectNum()));
        case Skill::TYPE_ALL_STATE_HEAL:
            return target.AddCommandStateAllHeal();
        case Skill::TYPE_AURA_UP:
            return target.AddCommandAuraUp(skill.GetEffectNum());
        default:
            return;
    }
}

}  // namespace

// Gives null for a side or place that does not exist, which callers must expect, since effects and
// marks store plain indexes that can outlive a fighter.
Ptr<Fighter> BattleForm::FindFighter(int side, int index) const {
    if (side < 0 || side >= Fighter::TYPE_END || !AppData::CheckLength(force_[side], index)) return nullptr;
    return force_[side][index];
}

void BattleForm::UpdataSkill() {
    // Runs backwards so that a removal does not shift entries still to be visited.
    for (int i = skillEffect_.Size() - 1; i >= 0; i--) {
        // The copied Ref keeps the effect alive after its removal from the list, while its skill
        // is being applied.
        const Ref<SkillEffect> effect = skillEffect_[i];
        const bool finished = effect->Updata();
        const bool isSkill = effect->userSkillID_ != -1;
        const Ptr<Fighter> target = FindFighter(effect->hitType_, effect->hitIndex_);
        const Ptr<Fighter> user = FindFighter(effect->userType_, effect->userIndex_);
        // An effect without a skill needs only a target; one with a skill needs its user as well.
        // Otherwise it is dropped without any result.
        if (!target || (isSkill && !user)) {
            skillEffect_.RemoveElementAt(i);
            continue;
        }
        target->model_->SetFlash(effect->hitTiming_);
        if (!finished) continue;
        skillEffect_.RemoveElementAt(i);
        if (isSkill) Apply(apdat_->skillList_[effect->userSkillID_], *user, *target);
        // Effects at lower indexes are not advanced in this step and go on in the next one.
        return;  // one in each step
    }
}

}  // namespace sorel::game

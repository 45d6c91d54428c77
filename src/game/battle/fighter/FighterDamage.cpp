/*
 * Works out hits, criticals and the size of damage from both fighters' values, equipment and
 * attributes. Nothing here changes HP: the attack commands roll the numbers and hand them on.
 * Divisions are whole-number ones, so the order of the steps affects the result.
 */
#include "game/battle/fighter/Fighter.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"

namespace sorel::game {
namespace {

// With luck 100, skillPow 50, wisdom 30 and level 10 the power is 80, which gives 88, or 240 in
// hard mode.
int SkillPower(const Enemy& user, int luck, int skillPow) {
    const int wisdom = user.GetParam(Enemy::PARAM_WISE);
    const int power = luck * (skillPow + wisdom) / 100;
    return power + (Fighter::IsHardMode() ? power * (user.Lv_ + 3 * wisdom) * 2 : power * user.Lv_) / 100;
}

int ByAttribute(int damage, int relation) {
    switch (relation) {
        case Enemy::COMBI_GOOD:
            return damage * 2;
        case Enemy::COMBI_BAD:
            return damage / 2;
        case Enemy::COMBI_PLAIN_TARGET:
            return damage * 120 / 100;
        default:
            return damage;
    }
}

}  // namespace

bool Fighter::IsHardMode() { return AppData::GetInstance().player_->CheckEventFlag(Player::FLAG_HARD_MODE); }

bool Fighter::IsAllAttack() const {
    for (int i = 0; i < model_->equip_.Size(); i++) {
        const Equip& item = *model_->GetEquip(i);
        if (item.type_ == Equip::TYPE_WEPON && item.effectArea_ == Equip::ATTACK_AREA_ALL) return true;
    }
    return false;
}

bool Fighter::HitCheck(const Fighter& target) const {
    const int speed = target.GetNowParam(PARAM_SPD);
    // Aura time helps only the target here. Its speed of 80 counts as 120, so against 60 the gap
    // is 60 and the ratio 80.
    const int gap = (target.IsAuraTime() ? speed * 15 / 10 : speed) - GetNowParam(PARAM_SPD);
    const int ratio = gap <= 0 ? 95 : gap < 50 ? 90 : gap < 100 ? 80 : gap < 200 ? 70 : 50;
    return AppData::GetRandInt(101) <= ratio;
}

bool Fighter::CriticalCheck() const {
    int rate = IsAuraTime() ? 30 : 10;
    for (int i = 0; i < model_->equip_.Size(); i++) rate += model_->GetEquip(i)->critical_;
    return AppData::GetRandInt(100) < rate;
}

// PLAIN_ATTACK as the attribute selects the attack value in place of skillPow and wisdom.
int Fighter::GetDamage(const Fighter& target, int skillPow, int skillAttribute) const {
    const bool isSkill = skillAttribute != PLAIN_ATTACK;
    const int attackAttribute = model_->GetAttackAttribute();

    int luck = AppData::GetRand(90, 110);
    if (IsAuraTime()) luck = AppData::GetRand(150, 180);
    int damage = isSkill ? SkillPower(*model_, luck, skillPow) : luck * GetNowParam(PARAM_ATK) / 100;
    if (model_->friend_ == YES) damage = damage * 120 / 100;
    damage = ByAttribute(damage, target.model_->CheckAttribute(isSkill ? skillAttribute : attackAttribute));

    int defence = target.GetNowParam(PARAM_DEF) / 2;
    if (target.defence_ == YES) defence = defence * 15 / 10;
    if (isSkill && IsHardMode()) defence = 0;

    // Both deductions come from the same amount: 192 with defence 45 and a 10 percent reduction
    // leaves 192 - 45 - 19 = 128.
    damage -= defence + damage * target.model_->SubAttackAttribute(attackAttribute) / 100;
    return damage > 0 ? damage : AppData::GetRand(1, 2);
}

// Half as much again, rounded down: 21 becomes 31. Only damage of 1 or less falls under the limit
// and is drawn from 4 to 6.
int Fighter::RaiseToCritical(int damage) { return damage * 150 <= 299 ? AppData::GetRand(4, 6) : damage * 150 / 100; }

// Asked of the target with the attacker's attribute. COMBI_PLAIN_TARGET counts as normal here,
// although it raises the damage.
int Fighter::GetDamageType(int incomingAttribute) const {
    const int relation = model_->CheckAttribute(incomingAttribute);
    if (relation == Enemy::COMBI_GOOD) return DAMAGE_GOOD_ATTRIBUTE;
    return relation == Enemy::COMBI_BAD ? DAMAGE_BAD_ATTRIBUTE : DAMAGE_NORMAL;
}

}  // namespace sorel::game

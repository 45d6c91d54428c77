/*
 * Manages what a monster wears and what that changes: slots, skills, attack attribute, hit effect
 * and resistances. equip_ holds ids into the shared equipList_, and putting an item on takes one
 * from its stock while taking it off gives one back. Equip runs CheckEquip itself, whereas
 * ChangeEquip relies on its caller for that. Skills from items carry the item's id, which is how
 * RemoveEquip finds them again.
 */
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Skill.h"

namespace sorel::game {
namespace {

// What the first worn weapon that has a say puts in place of the monster's own.
int WeaponOverride(const Enemy& monster, int Equip::*column, int own) {
    // Worn order decides, and -1 in the column means that the weapon leaves the choice to the next
    // one or to the monster.
    for (int i = 0; i < monster.equip_.Size(); i++) {
        const Equip& item = *monster.GetEquip(i);
        if (item.type_ == Equip::TYPE_WEPON && item.*column != -1) return item.*column;
    }
    return own;
}

}  // namespace

Ptr<Equip> Enemy::GetEquip(int index) const {
    return index < equip_.Size() ? &apdat_->equipList_[equip_[index]] : nullptr;
}

int Enemy::GetEquipSlot(int leftOut) const {
    int slots = 0;
    for (int i = 0; i < equip_.Size(); i++) {
        if (i != leftOut) slots += GetEquip(i)->GetSlotNum();
    }
    return slots;
}

int Enemy::CheckEquip(Ptr<game::Equip> item, int replaced) const {
    if (!item) return EQUIP_ERR_NULL;
    // The type test in the loop condition skips the search for anything but a weapon. The place in
    // replaced is passed over, so one weapon can be exchanged for another.
    for (int i = 0; i < equip_.Size() && item->type_ == Equip::TYPE_WEPON; i++) {
        if (i != replaced && GetEquip(i)->type_ == Equip::TYPE_WEPON) return EQUIP_ERR_WEPON_OVER;
    }
    // With equipMax_ 3 and worn items of 1 and 2 slots, replacing the larger leaves 3 - 1 = 2
    // free, so a 2-slot item fits.
    return GetEquipEmptySlot(replaced) < item->GetSlotNum() ? EQUIP_ERR_SLOT_OVER : EQUIP_ERR_NO;
}

bool Enemy::Equip(Ptr<game::Equip> item) {
    if (CheckEquip(item) != EQUIP_ERR_NO || item->GetNum() < 1) return false;
    AddEquipSkill(item);
    equip_.Add(item->id_);
    item->Add(-1);
    return true;
}

void Enemy::ChangeEquip(Ptr<game::Equip> item, int index) {
    RemoveEquip(index);
    item->Add(-1);
    AddEquipSkill(item);
    // Inserting at the old index keeps the order of the worn items, on which WeaponOverride
    // depends.
    equip_.InsertElementAt(item->id_, index);
}

void Enemy::RemoveEquip(int index) {
    if (!AppData::CheckLength(equip_, index)) return;
    // Runs backwards so that a removal doesn't shift entries still to be visited, and before
    // equip_ loses the id it compares with.
    for (int i = skill_.Size() - 1; i >= 0; i--) {
        if (skill_[i][SKILL_EQUIP] == equip_[index]) skill_.RemoveElementAt(i);
    }
    GetEquip(index)->Add(1);
    equip_.RemoveElementAt(index);
    // Another worn item may give the skill that was just dropped.
    for (int i = 0; i < equip_.Size(); i++) AddEquipSkill(GetEquip(i));
    // The maximum may have dropped with the item's bonus, so the current values are cut to fit.
    battleHP_ = std::min(battleHP_, GetParam(PARAM_HP_MAX));
    battleMP_ = std::min(battleMP_, GetParam(PARAM_MP_MAX));
}

bool Enemy::AddEquipSkill(Ptr<game::Equip> item) {
    return item->skill_ != -1 && _addSkill(&apdat_->skillList_[item->skill_], true, item->id_);
}

void Enemy::Goodbay() {
    for (int i = 0; i < equip_.Size(); i++) GetEquip(i)->Add(1);
    equip_.Clear();
}

int Enemy::GetAttackAttribute() const { return WeaponOverride(*this, &Equip::overwriteAttribute_, attribute_); }

int Enemy::GetHitEffectSkl() const { return WeaponOverride(*this, &Equip::atkSkl_, HIT_DEF_EFFECT[attribute_]); }

int Enemy::SubAttackAttribute(int incoming) const {
    // Resistances against the same attribute add up without a cap: 20 and 30 give 50.
    int percent = 0;
    for (int i = 0; i < equip_.Size(); i++) {
        const Array<int>& resists = GetEquip(i)->attSub_;
        if (!resists.empty() && resists[Equip::ATT_SUB_ATTRIBUTE] == incoming)
            percent += resists[Equip::ATT_SUB_PERCENT];
    }
    return percent;
}

}  // namespace sorel::game

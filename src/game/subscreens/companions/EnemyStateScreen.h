#pragma once

#include "game/subscreens/companions/CompanionParts.h"

// The four pages about one monster: its status, the question whether a tamed one may stay, and the farewell.
namespace sorel::game::companions::status {

enum : int { NEW_FRIEND_KEEP, NEW_FRIEND_RELEASE, NEW_FRIEND_END };  // result_ of TYPE_NEW_FRIEND

inline int& Page(SubForm& form) { return form.scrollValue_; }
inline int& EquipRow(SubForm& form) { return form.value1_; }  // past the worn pieces: the row that adds one

inline int& AddsPiece(SubForm& form) { return form.value2_; }  // the list of pieces was opened from that row

inline Enemy& Shown(SubForm& form) {
    return form.type_ == SubForm::TYPE_NEW_FRIEND ? *form.targetEnemy_ : *InBox(form.list1_[form.focus_]);
}
inline bool CanChange(const SubForm& form) {
    return form.type_ == SubForm::TYPE_ENEMY_STATE && form.mode_ == SubForm::ENEMY_STATE_MODE_NORMAL;
}
inline int CountEquipRows(SubForm& form) {
    const Enemy& shown = Shown(form);
    return shown.equip_.Size() + (CanChange(form) && shown.GetEquipEmptySlot() > 0 ? 1 : 0);
}

// The figure on the map that a tap on this page follows. Who is away has none.
Ref<Human> GetFollowable(SubForm& form);

}  // namespace sorel::game::companions::status

#pragma once

#include "game/subscreens/SubForm.h"
#include "game/subscreens/items/Recipes.h"
#include "game/subscreens/items/Ware.h"

// What the item list's steps and its drawing share.
namespace sorel::game::item_list {

enum Step { MAIN_SELECT, SURVIVAL_SELECT, CREATE_ITEM, COMP_EQUIP };

// The two controls of a step's window, from the top.
enum Focus { FOCUS_COUNT = 0, FOCUS_MAKE = 1, FOCUS_COMPOSE = 0, FOCUS_BACK = 1 };

inline int& TabOf(SubForm& form) { return form.value1_; }
inline int& FocusOf(SubForm& form) { return form.value2_; }
inline int FocusOf(const SubForm& form) { return form.value2_; }
inline Vector<Ware>& RowsOf(SubForm& form) { return form.ary1_.As<Ware>(); }
inline Ware& Chosen(SubForm& form) { return RowsOf(form)[form.select_]; }
// Of one item or of the next level, while that window is open.
inline Vector<Amount>& CostOf(SubForm& form) { return form.Kept<Vector<Amount>>(); }

void DrawStepWindow(SubForm& form, Graphics& g);

}  // namespace sorel::game::item_list

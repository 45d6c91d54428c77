#pragma once

#include "game/subscreens/companions/CompanionParts.h"

// The list of companions, in pages. list1_ holds their box indices, select_ the row on the page.
namespace sorel::game::companions::list {

enum : int { ENEMY_LIST_MAIN_SELECT, ENEMY_LIST_USE_ITEM, ENEMY_LIST_EQUIP_CHECK };
enum : int { ITEM_SPARKLES, ITEM_RAISES, ITEM_WAITS };  // tmpStep_ while an item is used
enum : int {
    ENEMY_LIST_PAGE_HP_MP,
    ENEMY_LIST_PAGE_PARAM,
    ENEMY_LIST_PAGE_SLOT,
    ENEMY_LIST_PAGE_EQUIP,
    ENEMY_LIST_PAGE_OTHER,
    ENEMY_LIST_PAGE_END
};

constexpr int ROWS_PER_PAGE = 5;
constexpr int RAISE_FRAMES = 20;

struct Notes {
    std::string offer;  // the footer that names the item, translated
    int goal = 0;       // of the value that the item raises
    int limitGoal = 0;  // and of that value at level 99
};

inline int& ListPage(SubForm& form) { return form.value1_; }
inline int& Column(SubForm& form) { return form.value2_; }  // ENEMY_LIST_PAGE_: what stands beside the names
inline int CountPages(const SubForm& form) { return (form.list1_.Length() + ROWS_PER_PAGE - 1) / ROWS_PER_PAGE; }

// Null on an empty row.
inline Ref<Enemy> InRow(SubForm& form, int row) {
    const int position = ListPage(form) * ROWS_PER_PAGE + row;
    return position < form.list1_.Length() ? InBox(form.list1_[position]) : nullptr;
}
inline Ref<Enemy> Focused(SubForm& form) { return InRow(form, form.select_); }

// Using consItem_ on the focused companion (EnemyListScreenItems.cpp).
void BeginItemUse(SubForm& form);
void ProItemUse(SubForm& form);

}  // namespace sorel::game::companions::list

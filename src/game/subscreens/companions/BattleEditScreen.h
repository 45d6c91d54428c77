#pragma once

#include "game/subscreens/companions/CompanionParts.h"

// The party editor. qlist1_ holds the box index of each slot, in rows of three; the first row is the front.
namespace sorel::game::companions::editor {

enum : int { BATTLE_EDIT_MAIN_SELECT, BATTLE_EDIT_CHANGE_MENU, BATTLE_EDIT_CHANGE_WINDOW, BATTLE_EDIT_CHANGE_MAIN };

constexpr int CELL_PITCH_X = 67, CELL_PITCH_Y = 42;

struct SlotCursor {
    int& row;
    int& column;
    int Slot() const { return row * Player::FORCE_LINE_MAX + column; }
};

inline SlotCursor Cursor(SubForm& form) { return {form.value1_, form.value2_}; }
inline SlotCursor Destination(SubForm& form) { return {form.selectY_, form.selectX_}; }  // of a swap
inline int& FriendFlash(SubForm& form) { return form.value3_; }                          // frames left

inline Ref<Enemy> MemberAt(SubForm& form, int row, int column) {
    const int index = form.qlist1_[row][column];
    return index == NOBODY ? nullptr : InBox(index);
}
inline Ref<Enemy> MemberAt(SubForm& form, SlotCursor cursor) { return MemberAt(form, cursor.row, cursor.column); }
inline int CountMembers(const SubForm& form) {
    return static_cast<int>(std::ranges::count_if(form.list1_, [](int index) { return index != NOBODY; }));
}

}  // namespace sorel::game::companions::editor

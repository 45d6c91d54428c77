/*
 * Places companions in the party by working its editor with keys. Seat opens the editor and fills
 * the slot from the list of companions, unless the monster is already in the party; then SwapSeats
 * exchanges the two slots.
 */
#include "game/autoplay/Seating.h"

#include "game/autoplay/Belongings.h"
#include "game/subscreens/companions/BattleEditScreen.h"

namespace sorel::game::play {
namespace {

using namespace companions::editor;

// Slots are numbered line by line, so the division gives the row: with lines of three, slot 4 is
// in row 1.
void MoveToSlot(Hands& hands, const Ref<SubForm>& editor, SlotCursor cursor, int slot) {
    PressUntil(hands, editor, Keys::Down, [&] { return cursor.row == slot / Player::FORCE_LINE_MAX; });
    PressUntil(hands, editor, Keys::Right, [&] { return cursor.Slot() == slot; });
}

}  // namespace

void SwapSeats(Hands& hands, int from, int to) {
    const Ref<SubForm> editor = Await(hands, SubForm::TYPE_BATTLE_EDIT);
    MoveToSlot(hands, editor, Cursor(*editor), from);
    hands.Press(Keys::Select);
    ChooseEntry(hands, SubForm::TYPE_BATTLE_EDIT_CHANGE_MENU, SubForm::MENU_CHANGE);
    // The second choice has a cursor of its own, apart from the one that picked the first slot.
    MoveToSlot(hands, editor, Destination(*editor), to);
    hands.Press(Keys::Select);
}

void Seat(Hands& hands, const Enemy& monster, int slot) {
    const Ref<SubForm> editor =
        OpenScreen(hands, SubForm::MAIN_MENU_ENEMY, SubForm::MENU_BATTLE_EDIT, SubForm::TYPE_BATTLE_EDIT);
    if (monster.IsForce()) return SwapSeats(hands, monster.GetForceID(), slot);
    MoveToSlot(hands, editor, Cursor(*editor), slot);
    hands.Press(Keys::Soft1);
    hands.Press(Keys::Select);
    ChooseCompanion(hands, monster);
}

}  // namespace sorel::game::play

/*
 * Does with keys what a player does in the item and companion screens: makes and uses items,
 * improves tools, and composes, wears and takes off equipment. An operation opens the list, finds
 * the row that points to the wanted object, and chooses it. Further presses go on until the game's
 * own state shows the result, such as a count that has dropped, so no fixed number of presses is
 * assumed. The objects passed in must be those of the game's tables, because rows are compared by
 * address and not by content.
 */
#include "game/autoplay/Belongings.h"

#include "game/subscreens/companions/EnemyListScreen.h"
#include "game/subscreens/companions/EnemyStateScreen.h"
#include "game/subscreens/items/ItemList.h"
#include "game/subscreens/items/Recipes.h"

namespace sorel::game::play {
namespace {

// Returns the list, because the callers go on watching it after other windows have opened above
// it.
Ref<SubForm> ChooseWare(Hands& hands, int tabEntry, const std::function<bool(const Ware&)>& test) {
    const Ref<SubForm> list = OpenScreen(hands, SubForm::MAIN_MENU_ITEM, tabEntry, SubForm::TYPE_ITEM_LIST);
    MoveInList(hands, list, FindRow(item_list::RowsOf(*list), test));
    hands.Press(Keys::Select);
    return list;
}

// Items have a menu of their own between the list and the action; entry says which of its lines is
// taken.
Ref<SubForm> ChooseItem(Hands& hands, Consumables& item, int entry) {
    const Ref<SubForm> list =
        ChooseWare(hands, SubForm::MENU_ITEM_SUB_ITEM, [&](const Ware& row) { return row.item == &item; });
    ChooseEntry(hands, SubForm::TYPE_ITEM_LIST_USE_ITEM, entry);
    return list;
}

// Confirms the list's window, and watches the work to its end.
void Work(Hands& hands, const Ref<SubForm>& list, int workshop) {
    // The list is back at its selection step once its window has been confirmed. Only then is the
    // workshop awaited, and the list is on top again at the end, ready for the next order.
    PressUntil(hands, list, Keys::Select, [&] { return list->processStep_ == item_list::MAIN_SELECT; });
    Await(hands, workshop);
    ReturnTo(hands, list);
}

}  // namespace

// Doesn't stop at the first match: when several items pass the test, the last one in the table is
// returned, and null when none does.
Ptr<Consumables> FindItem(const std::function<bool(const Consumables&)>& test) {
    Ptr<Consumables> found;
    for (Consumables& item : World().consList_) {
        if (test(item)) found = &item;
    }
    return found;
}

// Asks without pressing anything. The item must be known and open to making, and no purse may fall
// short of the price for count pieces.
bool CanMake(const Consumables& item, int count) {
    return item.find_ == YES && item.IsCreate() == Consumables::CREATE_OK &&
           !FindShortPurse(item.GetCreatePoint(), count);
}

void MakeItem(Hands& hands, Consumables& item, int count) {
    const Ref<SubForm> list = ChooseItem(hands, item, SubForm::MENU_CREATE);
    // The number grows with each press to the right until it is no longer below count.
    PressUntil(hands, list, Keys::Right, [&] { return list->createNum_ >= count; });
    Work(hands, list, SubForm::TYPE_ITEM_CREATE);
}

void UseItem(Hands& hands, Consumables& item, const Enemy& monster) {
    // Read before any key is pressed; the item counts as used when the stock falls below this
    // number.
    const int before = item.num_;
    const Ref<SubForm> list = ChooseItem(hands, item, SubForm::MENU_USE);
    while (TopType() == SubForm::TYPE_TALK) Answer(hands);
    ChooseCompanion(hands, monster);
    const Ref<SubForm> companions = Await(hands, SubForm::TYPE_ENEMY_LIST);
    PressUntil(hands, companions, Keys::Select, [&] { return item.num_ < before; });
}

void ImproveTool(Hands& hands, Survival& tool) {
    // A tool has no menu in between: choosing its row leads straight to the window that Work
    // confirms.
    Work(hands, ChooseWare(hands, SubForm::MENU_ITEM_SUB_SURVIVAL, [&](const Ware& row) { return row.tool == &tool; }),
         SubForm::TYPE_SURVIVAL_LV_UP);
}

void ComposePiece(Hands& hands, Equip& piece) {
    const Ref<SubForm> list =
        ChooseWare(hands, SubForm::MENU_ITEM_SUB_EUIP, [&](const Ware& row) { return row.equip == &piece; });
    ChooseEntry(hands, SubForm::TYPE_ITEM_LIST_EQUIP_MENU, SubForm::MENU_GOUSEI);
    Work(hands, list, SubForm::TYPE_COMP_EQUIP);
}

// Expects the companion list to be open already, or about to open. It can serve both the status
// screen and the use of an item, since what follows the choice is left to the caller.
void ChooseCompanion(Hands& hands, const Enemy& monster) {
    using namespace companions::list;
    const Ref<SubForm> list = Await(hands, SubForm::TYPE_ENEMY_LIST);
    // The rows hold indexes into the player's box of companions, so each is looked up there before
    // it is compared.
    const int place = FindRow(list->list1_, [&](int index) { return Me().enemyBox_[index] == &monster; });
    // Checked before the place is turned into page and row, where -1 would give a target that is
    // never reached.
    if (place == -1) throw Interrupted("the companion isn't listed");
    // The page comes first, then the row on it. If a page held five rows, place 7 would be page 1,
    // row 2.
    PressUntil(hands, list, Keys::Right, [&] { return ListPage(*list) == place / ROWS_PER_PAGE; });
    PressUntil(hands, list, Keys::Down, [&] { return list->select_ == place % ROWS_PER_PAGE; });
    hands.Press(Keys::Select);
}

Ref<SubForm> OpenStatus(Hands& hands, const Enemy& monster, int page) {
    OpenScreen(hands, SubForm::MAIN_MENU_ENEMY, SubForm::MENU_ENEMY_LIST, SubForm::TYPE_ENEMY_LIST);
    ChooseCompanion(hands, monster);
    const Ref<SubForm> status = Await(hands, SubForm::TYPE_ENEMY_STATE);
    PressUntil(hands, status, Keys::Down, [&] { return companions::status::Page(*status) == page; });
    return status;
}

void TakeOffAll(Hands& hands, const Enemy& monster) {
    const Ref<SubForm> status = OpenStatus(hands, monster, SubForm::ENEMY_STATE_PAGE_EQUIP);
    // Begins at the top row, and leaves only when the companion wears nothing at all.
    PressUntil(hands, status, Keys::Up, [&] { return companions::status::EquipRow(*status) == 0; });
    PressUntil(hands, status, Keys::Soft1, [&] { return monster.equip_.IsEmpty(); });
}

void Wear(Hands& hands, const Enemy& monster, Equip& piece, int place) {
    const Ref<SubForm> status = OpenStatus(hands, monster, SubForm::ENEMY_STATE_PAGE_EQUIP);
    PressUntil(hands, status, Keys::Up, [&] { return companions::status::EquipRow(*status) == place; });
    hands.Press(Keys::Select);
    const Ref<SubForm> stock = Await(hands, SubForm::TYPE_EQUIP_LIST);
    // The stock screen keeps its rows as an untyped array; here they are pointers to equipment, so
    // the piece is found by address.
    MoveInList(hands, stock, stock->ary1_.As<Ptr<Equip>>().IndexOf(&piece));
    // Putting the piece on takes it out of the stock, so a smaller number is the sign that it is
    // worn.
    const int before = piece.num_;
    PressUntil(hands, stock, Keys::Select, [&] { return piece.num_ < before; });
}

}  // namespace sorel::game::play

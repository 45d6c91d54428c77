/*
 * Picks fitting rows from the game's tables and steers lists, shops and menus by name or entry
 * instead of by position. Shopper keeps no screen of its own: its methods act on whatever the game
 * has on top, so a list must be open before MoveTo, and its row marked before ChooseInMenu.
 * Methods that push or confirm let the game step, so that the next look at the top screen is up to
 * date.
 */
#pragma once

#include <algorithm>

#include "game/RunningGame.h"
#include "game/screens/shell/FormManager.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/items/Ware.h"

namespace sorel::game {

// Returns the table's own row, not a copy, so what a test changes there changes the game. It
// throws when no row passes.
template <class Row, class Test>
Row& FirstRow(const Table<Row>& table, Test test) {
    for (Row& row : table) {
        if (test(row)) return row;
    }
    throw Exception("The table " + table.Name() + " has no such row.");
}

inline Equip& ComposablePiece() { return FirstRow(AppData::GetInstance().equipList_, std::mem_fn(&Equip::CheckComp)); }
inline Consumables& MakableItem() {
    return FirstRow(AppData::GetInstance().consList_, [](auto& item) { return item.GetCreatePoint().Size() > 0; });
}
inline Survival& WearingTool() {
    return FirstRow(AppData::GetInstance().survivalList_,
                    [](auto& tool) { return tool.IsLvup() && !tool.IsNotLife(); });
}

inline Ref<SubForm> MakeItemList(int tab) {
    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ITEM_LIST);
    // The tab has to be set before the screen is pushed.
    list->value1_ = tab;
    return list;
}

// Finds its way through lists and shops by the keys.
class Shopper {
public:
    explicit Shopper(RunningGame& game) : game_(game) {}

    void Press(std::initializer_list<Keys> keys) {
        for (const Keys key : keys) game_.Press(key);
    }

    // At that place of a list's window, or of a smaller one in its middle.
    void TapWindow(int x, int y, int width = 223, int height = 174) {
        // Windows are centred, so x and y count from the top left corner of one with this size. A
        // width that is 10 too large would move the tap 5 to the left.
        game_.Tap((SubForm::SCREEN_WIDTH - width) / 2 + x,
                  SubForm::WINDOW_OFFSET_Y + (SubForm::SCREEN_HEIGHT - height) / 2 + y);
        game_.Step(2);
    }

    void ReturnTo(const Ref<FormBase>& screen) {  // confirms all that opens above it
        // Three steps run before every comparison, so a screen that is about to open or close has
        // done so. Nothing is pressed when the wanted screen is already on top.
        for (int presses = 0; game_.Step(3), game_.Top() != screen; presses++) {
            if (presses > 200) throw Exception("The way back ends at " + game_.Top()->ToString());
            game_.Press(Keys::Select);
        }
    }

    void Enter(const Ref<FormBase>& screen) {  // past the greeting
        FormManager::GetInstance().Push(screen);
        ReturnTo(screen);
    }

    void MoveTo(const std::string& name) {
        const Ref<SubForm> list = game_.TopScreen();
        const Vector<Ware>& rows = list->ary1_.As<Ware>();
        // At most one press for each row, and the marked row is read anew after each.
        for (int i = 0; i < rows.Size() && rows[list->select_].Name() != name; i++) game_.Press(Keys::Down);
        if (rows[list->select_].Name() != name) throw Exception(name + " isn't listed.");
    }

    Ref<SubForm> OpenItemList(int tab, const std::string& row) {
        const Ref<SubForm> list = MakeItemList(tab);
        Enter(list);
        MoveTo(row);
        return list;
    }

    void ChooseInMenu(int entry) {  // of the row's own menu
        game_.Press(Keys::Select);
        // Gives the menu time to open; otherwise the top screen would still be the list.
        game_.Step(10);
        const Ref<SubForm> menu = game_.TopScreen();
        for (int i = 0; i < menu->menus_.Size() && menu->menus_[menu->select_] != entry; i++) game_.Press(Keys::Down);
        game_.Press(Keys::Select);
        game_.Step(2);
    }

private:
    RunningGame& game_;
};

}  // namespace sorel::game

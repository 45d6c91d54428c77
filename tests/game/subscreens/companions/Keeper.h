#pragma once

#include "game/RunningGame.h"
#include "game/battle/Arena.h"
#include "game/battle/menus/BattleCommand.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

// The first companion and those kinds at that level: as many in the party as fit, the others at home.
PlayedIsland WithCompanions(std::vector<int> kinds, int level, bool cart = false);

// Plays the screens of the companions and the menus of a battle in a running game.
class Keeper {
public:
    explicit Keeper(RunningGame& game) : game_(game) {}

    Enemy& Companion(int boxIndex) { return *game_.GetPlayer().enemyBox_[boxIndex]; }
    Consumables& Stock(int type, int count = 1);  // the first item of that type
    Equip& StockPiece(int type, int slots);       // one of the first piece of that type that takes so many slots

    Ref<SubForm> Open(const Ref<SubForm>& screen);
    int TopType();  // -1 without a sub-screen
    void Press(std::initializer_list<Keys> keys);
    void Tap(int id, int kind, int index);
    void TapRow(int kind, int index) { Tap(GameView::ID_DLGSEL, kind, index); }
    void TapUntil(const std::function<bool()>& done);  // anywhere, as for a message
    void PassTalks();
    void Type(const std::string& text);  // into the open text panel, in place of what it holds

    Ref<BattleCommand> Menu();  // the top one of the battle; null without one
    bool IsInMenu(int type) { return Menu() && Menu()->type_ == type && !game_.TopScreen(); }
    void AwaitOrders();  // reads on until the main menu asks, or the victory shows

private:
    RunningGame& game_;
};

}  // namespace sorel::game

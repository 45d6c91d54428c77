/*
 * Captures the screens for looking after companions, from the party, lists, gear and dojo to a new
 * friend, and then a battle fought by giving orders. A Keeper built on the walk stocks items,
 * presses keys and passes talks, while pictures still go through the walk itself. The helpers
 * share one game, so what one of them stocks or changes is still there for the next. Two checks go
 * beyond pictures: the dojo's master and the island's camera after a battle.
 */
#include "game/island/map/Building.h"
#include "game/island/map/Map.h"
#include "game/island/map/MapChip.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Skill.h"
#include "game/subscreens/companions/Keeper.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

const std::vector<int> KINDS = {TEACRAB, WELLYHOP, 12, 20, 7, 28};

// A Keeper is made just for these presses, so a caller needs only the walk. With the default of 0
// frames the picture follows the last key at once.
void LookAfter(Walk& walk, std::initializer_list<Keys> keys, const std::string& name, int frames = 0) {
    Keeper(walk).Press(keys);
    walk.Step(frames);
    walk.Look(name);
}

Ref<SubForm> MakeList(int mode) {
    const Ref<SubForm> list = MakeRef<SubForm>(SubForm::TYPE_ENEMY_LIST);
    // The mode is set before the list opens. For feeding and dressing the caller must also set
    // consItem_ or equipItem_ before opening it.
    list->mode_ = mode;
    return list;
}

void WalkLists(Walk& walk) {
    Keeper keeper(walk);
    keeper.Open(MakeList(SubForm::ENEMY_LIST_MODE_STATE));
    walk.Look("companions-vitals");
    // The list opens on the vitals and each Soft1 turns to the next column, so the names must keep
    // the order of the columns.
    for (const char* column : {"strengths", "slots", "worn", "nature"})
        LookAfter(walk, {Keys::Soft1}, std::string("companions-") + column);
    LookAfter(walk, {Keys::Select}, "status");
    LookAfter(walk, {Keys::Down}, "status-gear-free");
    LookAfter(walk, {Keys::Up}, "status-gear");
    // The companion list, its status window and the gear choice are one chain of keys up to the
    // Close. Adding or dropping a key here shifts every later picture.
    LookAfter(walk, {Keys::Down, Keys::Select}, "gear-refused");
    LookAfter(walk, {Keys::Up, Keys::Select}, "gear-result", 20);
    // The first Select leaves the gear result, and only then does Down move on to the skills.
    LookAfter(walk, {Keys::Select, Keys::Down}, "status-skills");
    LookAfter(walk, {Keys::Soft1}, "skill-book");
    // Soft2 goes back from the skill book before Down moves on in the status window.
    LookAfter(walk, {Keys::Soft2, Keys::Down}, "status-place");
    walk.Close();

    const Ref<SubForm> feeding = MakeList(SubForm::ENEMY_LIST_MODE_USE_ITEM),
                       dressing = MakeList(SubForm::ENEMY_LIST_MODE_EQUIP);
    // The list keeps a pointer to the stocked item, so the stock has to exist before the list is
    // opened.
    feeding->consItem_ = &keeper.Stock(Consumables::TYPE_PARAM_UP_ATK, 2);
    dressing->equipItem_ = &keeper.StockPiece(Equip::TYPE_ACCESSORIES, 1);
    walk.Show("companions-equip", dressing, 17);
    keeper.Open(feeding);
    LookAfter(walk, {Keys::Select}, "companions-item", 3);
    // No key is pressed: this is the same use of the item, 60 frames later.
    LookAfter(walk, {}, "companions-item-used", 60);
    walk.Close();
}

void WalkMasters(Walk& walk) {
    Keeper keeper(walk);
    Player& player = walk.GetPlayer();
    player.masterList_.Add(MakeRef<Player::Master>(Player::Master{SOCKLING, 40, 2, 55, -1, -1, 0}));
    player.masterList_.Add(MakeRef<Player::Master>(Player::Master{28, 99, 4, 99, 3, 3, 4}));
    const Ref<SubForm> dojo = MakeRef<SubForm>(SubForm::TYPE_MASTER_HOUSE);
    // The loop doesn't stop at a match, so the last of several dojos would win. With none, chip_
    // would stay unset and the check at the end would have no cell to read.
    for (const Ref<MapChip>& cell : player.GetHomeMap()->AllChips()) {
        if (cell->GetModel().type_ == ChipModel::TYPE_DOJO) dojo->chip_ = cell;
    }
    keeper.Open(dojo);
    walk.Look("dojo-vacant");
    LookAfter(walk, {Keys::Select}, "masters");
    LookAfter(walk, {Keys::Select}, "masters-menu");
    LookAfter(walk, {Keys::Down, Keys::Select}, "masters-spell");
    keeper.Press({Keys::Select, Keys::Select, Keys::Select});
    keeper.PassTalks();
    walk.Look("dojo");
    // Looks up the master by the dojo's cell and compares it with the one at index 0. This shows
    // that the keys above really placed a master, which a picture alone doesn't check.
    EXPECT_EQ(player.GetMaster(dojo->chip_->GetAX(), dojo->chip_->GetAY()), player.GetMaster(0));
    walk.Close();
}

TEST(Walk, Companions) {
    constexpr int DOJO = 54;
    PlayedIsland island = WithCompanions(KINDS, 20);
    // Assigned and not added, so the dojo is the whole list of extra buildings.
    island.buildings = {{DOJO, 14, 15}};
    WalkScreens(island, [](Walk& walk) {
        Keeper keeper(walk);
        // The limit goes up before the weapon is put on, so that slots are left for the gear
        // pictures.
        keeper.Companion(0).equipMax_ = 5;
        keeper.Companion(0).Equip(&keeper.StockPiece(Equip::TYPE_WEPON, 2));
        for (const int type : {Equip::TYPE_WEPON, Equip::TYPE_ACCESSORIES, Equip::TYPE_ACCESSORIES})
            keeper.StockPiece(type, 2);
        // One hurt and one fallen companion make the party pictures show more than full health.
        keeper.Companion(1).battleHP_ = 9;
        keeper.Companion(2).battleHP_ = 0;
        keeper.Open(SubForm::CreateBattleEdit(SubForm::BATTLE_EDIT_MODE_ALL));
        walk.Look("party");
        LookAfter(walk, {Keys::Right, Keys::Select}, "party-menu");
        LookAfter(walk, {Keys::Select, Keys::Left}, "party-swap");
        walk.Close();
        WalkLists(walk);
        WalkMasters(walk);

        walk.Show("farewell", SubForm::CreateEnemyGoodBay(SubForm::ENEMY_GOOD_BAY_MODE_DEL));
        keeper.Open(MakeRef<SubForm>(SubForm::TYPE_OPERATIONS));
        keeper.Press({Keys::Left, Keys::Select});
        keeper.PassTalks();
        LookAfter(walk, {Keys::Down}, "orders");
        LookAfter(walk, {Keys::Up, Keys::Select}, "orders-styles");
        walk.Close();

        // The window for a new friend isn't opened by hand: a captured enemy is put in the
        // player's list, and tapping goes on until the game shows the window itself.
        walk.GetPlayer().captureEnemy_.Add(walk.State().enemyList_[5].GetInitEnemy(9));
        keeper.TapUntil([&] { return keeper.TopType() == SubForm::TYPE_NEW_FRIEND; });
        walk.Look("new-friend");
        keeper.Press({Keys::Select});
        keeper.PassTalks();
        walk.Look("new-friend-rename");
        // Right moves off the answer that would rename the friend, so it joins under the name it
        // has.
        LookAfter(walk, {Keys::Right, Keys::Select}, "new-friend-joins", 25);
        walk.Close();
    });
}

TEST(Walk, OrdersInBattle) {
    WalkScreens(WithCompanions(KINDS, 12, true), [](Walk& walk) {
        Keeper keeper(walk);
        // Halved, for example from 40 to 20, so that an item used in battle has something to heal.
        keeper.Companion(0).battleHP_ /= 2;
        // Stocks three of every type from 0 up to TYPE_MP_ALL_HEAL, and so relies on those types
        // having consecutive numbers.
        for (int type = 0; type <= Consumables::TYPE_MP_ALL_HEAL; type++) keeper.Stock(type, 3);
        walk.State().enemyList_[SOCKLING].isCapture_ = YES;
        keeper.Open(MakeRef<SubForm>(SubForm::TYPE_MAIN_MENU));
        walk.Look("party-bar");
        walk.Close();
        walk.State().frmGame_->touchCursorRevision_ = true;  // as a click leaves it
        // Read before the battle starts, for the comparison once the island is back.
        const int left = walk.State().frmGame_->camX_;
        const Ref<BattleForm> battle = Meet({.foes = {SOCKLING, TEACRAB, 7}, .foreground = true});
        // The menu takes orders only between rounds, so each new chain of orders waits for it
        // first.
        keeper.AwaitOrders();
        // Set once the menu is up, so the poison is fresh in the picture and no round has run on
        // it yet.
        battle->Enemies()[1]->bodyStateErrTime_[Fighter::BODY_STATE_POISON] = 3;
        walk.Look("orders-main");
        LookAfter(walk, {Keys::Select}, "orders-member");
        LookAfter(walk, {Keys::Select}, "orders-attack");
        LookAfter(walk, {Keys::Soft2, Keys::Down, Keys::Select}, "orders-skills");
        LookAfter(walk, {Keys::Select}, "orders-skill-target");
        // Each Soft2 closes one level, from the skill's target back up to where Up and Select can
        // reach the items.
        LookAfter(walk, {Keys::Soft2, Keys::Soft2, Keys::Soft2, Keys::Up, Keys::Select}, "orders-items");
        LookAfter(walk, {Keys::Select}, "orders-item-target");
        LookAfter(walk, {Keys::Select}, "orders-item-used");
        keeper.AwaitOrders();
        LookAfter(walk, {Keys::Down, Keys::Select}, "orders-party");
        LookAfter(walk, {Keys::Select, Keys::Select, Keys::Down, Keys::Select, Keys::Soft2}, "orders-exchange", 3);
        keeper.AwaitOrders();
        // Raised by hand before the fight is won, so that the victory screens have a level gain to
        // show.
        battle->totalExp_ = 3000;
        keeper.Press({Keys::Soft1});
        keeper.AwaitOrders();
        LookAfter(walk, {Keys::Select}, "victory-experience", 45);
        LookAfter(walk, {Keys::Select}, "victory-level", 35);
        // The number of taps depends on what the victory has to tell, so the wait goes by the
        // menu's step and not by a count of presses.
        keeper.TapUntil([&] { return keeper.Menu()->processStep_ == BattleCommand::WIN_LOOK_LV; });
        walk.Look("victory-end");
        keeper.TapUntil([&] { return walk.IsOnIsland(); });
        walk.Step(3);
        EXPECT_EQ(walk.State().frmGame_->camX_, left) << "The island stands where it stood.";
    });
}

}  // namespace
}  // namespace sorel::game

/*
 * Walks the item list, the shops and the record screens, pressing keys as a player would. StockUp
 * fills the stores so that there is something to list, make and sell, Shopper finds its way
 * through the menus, and LookAtWorkshop takes the two pictures that each piece of work leaves.
 * Within a visit the order matters: the key presses count from where the last ones left the
 * cursor, and bought or changed things stay for the screens that follow.
 */
#include <gtest/gtest.h>

#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Lineup.h"
#include "game/state/data/Trophy.h"
#include "game/subscreens/shops/BillingForm.h"
#include "game/subscreens/shops/ShopDoors.h"
#include "game/subscreens/shops/Shopper.h"
#include "game/walk/Walk.h"

namespace sorel::game {
namespace {

// Fills the stores of a fresh island: 2 more of each piece of equipment, 12 more of each
// consumable and each tool found. The shop levels and research points are set outright, so a
// second call would raise the stores but not these.
void StockUp(AppData& apdat) {
    for (Equip& piece : apdat.equipList_) piece.Add(2);
    for (Consumables& item : apdat.consList_) item.Add(12);
    for (Survival& tool : apdat.survivalList_) tool.Find();
    Player& player = *apdat.player_;
    player.shoppingEquipLv_ = player.shoppingItemLv_ = player.shoppingChipLv_ = 9;
    player.researchPoint_ = {900, 900, 60};
}

// Expects a workshop that has just begun its work. The first picture must come while it is still
// busy; a right soft key label then tells that it is done, however long that took. The last Select
// leaves the result, so the caller goes on from the screen behind it.
void LookAtWorkshop(Walk& walk, const std::string& name) {
    walk.Step(20);
    walk.Look(name + "-working");
    walk.StepUntil([&] { return walk.Top()->GetRightSoftLabel() != ""; });
    walk.Look(name + "-done");
    walk.Press(Keys::Select);
}

TEST(Walk, ItemList) {
    WalkScreens({}, [](Walk& walk) {
        // Has to come before StockUp, or the list would no longer be empty.
        walk.Show("items-none", MakeItemList(SubForm::ITEM_TAB_SURVIVAL));
        StockUp(walk.State());
        Shopper shopper(walk);
        // The piece is looked up by name, so the walk need not know its row in the list.
        shopper.OpenItemList(SubForm::ITEM_TAB_EQUIP, ComposablePiece().name_);
        walk.Look("items-equipment");
        shopper.ChooseInMenu(SubForm::MENU_GOUSEI);
        walk.Look("items-compose");
        walk.Press(Keys::Select);
        LookAtWorkshop(walk, "workshop-compose");
        walk.Close();

        shopper.OpenItemList(SubForm::ITEM_TAB_ITEM, MakableItem().name_);
        walk.Look("items-consumables");
        shopper.ChooseInMenu(SubForm::MENU_CREATE);
        walk.Press(Keys::Right);
        walk.Look("items-make");
        shopper.Press({Keys::Select, Keys::Select});
        LookAtWorkshop(walk, "workshop-make");
        walk.Close();

        shopper.OpenItemList(SubForm::ITEM_TAB_SURVIVAL, WearingTool().name_);
        walk.Look("items-tools");
        walk.Press(Keys::Select);
        walk.Look("items-level-up");
        walk.Press(Keys::Select);
        LookAtWorkshop(walk, "workshop-level-up");
        walk.Close();

        // Six caskets whose first numbers all differ, so that the list does not show one sort six
        // times.
        for (const Array<int>& contents :
             {Array<int>{0, 1, 25}, {6, 1, 1}, {1, 0, 1}, {2, 1, 1}, {3, 43, 1}, {4, 12500, 1}}) {
            walk.GetPlayer().AddReserveCasket(Player::CASKET_TYPE_RED, contents);
        }
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_SHOW_RESERVE_CASKET));
        walk.Press(Keys::Down);
        walk.Look("caskets");
        walk.Close();
    });
}

TEST(Walk, Shops) {
    WalkScreens({.money = 60'000, .medals = 40, .flags = {Player::FLAG_ENDING}}, [](Walk& walk) {
        StockUp(walk.State());
        Shopper shopper(walk);
        shopper.Enter(MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP));
        walk.Look("shop");
        walk.Press(Keys::Select);
        walk.Look("shop-buy");
        shopper.Press({Keys::Left});
        walk.Look("shop-buy-buildings");
        // Soft2 goes back to the shop's menu, Down and Select enter the next entry, and Right
        // moves on inside it. The smith below is reached in the same way, one entry further down,
        // so a new entry in that menu would shift both.
        shopper.Press({Keys::Soft2, Keys::Down, Keys::Select, Keys::Right, Keys::Right});
        walk.Look("shop-sell");
        shopper.Press({Keys::Soft2, Keys::Down, Keys::Select, Keys::Up});
        walk.Look("shop-smith");
        walk.Press(Keys::Select);
        walk.Look("shop-smith-question");
        walk.Press(Keys::Select);
        LookAtWorkshop(walk, "workshop-smith");
        // LookAtWorkshop has already pressed Select; the gains need these frames to appear and
        // come to rest before Look.
        walk.Step(22);
        walk.Look("workshop-smith-gains");
        walk.Close();

        // Kept in a variable because ReturnTo needs this very form again after the capsules.
        const Ref<SubForm> lottery = MakeRef<SubForm>(SubForm::TYPE_GACHA);
        shopper.Enter(lottery);
        walk.Look("gacha");
        walk.Press(Keys::Select);
        walk.Step(40);
        walk.Look("gacha-capsules");
        walk.Press(Keys::Select);
        shopper.ReturnTo(lottery);
        walk.Press(Keys::Select);
        walk.Step(50);
        // The capsule is still opening, so this is a Glimpse; 90 frames later the prize stands
        // still and can bear a Look.
        walk.Glimpse("gacha-opening");
        walk.Step(90);
        walk.Look("gacha-prize");
        // Emptied before Close, so that no catch from the lottery is left waiting on the way back
        // to the island.
        walk.GetPlayer().captureEnemy_.Clear();
        walk.Close();

        // Cast to its own type because hasCompanion_ is set on the open form further down.
        const Ref<BillingForm> goldShop = CreateGoldShop().Cast<BillingForm>();
        shopper.Enter(goldShop);
        walk.Look("gold-shop");
        shopper.Press({Keys::Select});
        walk.Look("gold-shop-question");
        // Select answers the first question, Up moves to another entry and the second Select asks
        // about that one.
        shopper.Press({Keys::Select, Keys::Up, Keys::Select});
        walk.Look("gold-shop-question-permit");
        shopper.Press({Keys::Select});
        goldShop->hasCompanion_ = true;
        walk.Look("gold-shop-permits-with-companion");
        shopper.Press({Keys::Soft1});
        walk.Look("medal-history");
        walk.Close();
    });
}

TEST(Walk, Records) {
    WalkScreens({.money = 1'234'567, .monsters = {3, 5}}, [](Walk& walk) {
        AppData& apdat = walk.State();
        apdat.enemyList_[0].isCapture_ = YES;
        for (int id : {0, 1, 4, 8}) apdat.enemyList_[id].lastFindIsland_ = apdat.enemyList_[id].lastFindArea_ = 0;
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_PICTURE_BOOK));
        walk.Look("picture-book");
        walk.Press(Keys::Select);
        walk.Look("picture-book-details");
        walk.Close();

        for (Trophy& trophy : apdat.trophyList_) trophy.find_ = YES;
        // Every trophy is found but just two get a time here, so the list shows both kinds of row.
        for (int id : {0, 2}) apdat.trophyList_[id].SetClearTime(2, 11);
        walk.Show("trophies", MakeRef<SubForm>(SubForm::TYPE_TROPHY));

        walk.GetPlayer().destroyTeam_ = 2;
        int slot = 0;
        // Numbers the monsters from 0 in the order of the box: the first gets 0, the second 1. The
        // ending is entered after this, so its party can be made up from them.
        for (const Ref<Enemy>& monster : walk.GetPlayer().enemyBox_) monster->SetForceID(slot++);
        Shopper(walk).Enter(MakeRef<SubForm>(SubForm::TYPE_CLEARPOINT));
        walk.Step(25);
        walk.Glimpse("ending-party");
        // The score follows the party after a scene of its own length, so the walk waits for the
        // key label and not for a number of frames.
        walk.StepUntil([&] { return walk.Top()->GetRightSoftLabel() != ""; });
        walk.Look("ending-score");
        walk.Close();
        walk.Show("high-score", MakeRef<SubForm>(SubForm::TYPE_HIGH_SCORE));

        // The bonus must be in the system save before its form opens.
        apdat.sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD] = 10;
        walk.Open(MakeRef<SubForm>(SubForm::TYPE_PLAY_BONUS), 40);
        walk.Look("play-bonus");
        walk.Press(Keys::Select);
        walk.Step(60);
        walk.Look("medal-report");
        walk.Close();

        // The same form twice in a row, under two names: the second opening meets whatever state
        // the first one has left.
        for (const char* name : {"network-error", "network-error-again"}) {
            walk.Show(name, MakeRef<SubForm>(SubForm::TYPE_HTTP_CONNECT_ERR));
        }
        walk.Show("user-agreement", MakeRef<SubForm>(SubForm::TYPE_USER_AGREEMENT));
        const Ref<Lineup> game = MakeRef<Lineup>();
        game->explain_ = "Teapot Derby<br>Breed them, race them.";
        // Both rows refer to the same Lineup object, so a change to it would show in both.
        for (int i = 0; i < 2; i++) apdat.lineupList_.Add(game);
        walk.Show("lineup", MakeRef<SubForm>(SubForm::TYPE_LINEUP));
    });
}

}  // namespace
}  // namespace sorel::game

/*
 * Plays the item list from the outside: making, composing, levelling, equipping and using things,
 * and the marks and scrolling of its rows. Each test starts its own game on a played island,
 * writes stock and points straight into the tables, and then works the list through Shopper, keys,
 * taps or the wheel. The tables are read again afterwards through the same references, since the
 * screens change those rows in place.
 */
#include <gtest/gtest.h>

#include "game/state/data/Enemy.h"
#include "game/subscreens/items/Workshop.h"
#include "game/subscreens/shops/Shopper.h"
#include "host/input/Input.h"

namespace sorel::game {
namespace {

TEST(ItemList, MakingStopsAtAFullStockAndIsPaidAtTheConfirmation) {
    RunningGame game(PlayedIsland{});
    Shopper shopper(game);
    Player& player = game.GetPlayer();
    player.addFoodPointMax_ = player.addWoodPointMax_ = 900;
    player.researchPoint_ = {900, 900, 900};
    Consumables& item = MakableItem();
    // Leaves the stock at 97, two short of the 99 at which making must stop.
    item.Add(97 - item.num_);
    const auto [purse, cost] = item.GetCreatePoint()[0];

    const Ref<SubForm> list = shopper.OpenItemList(SubForm::ITEM_TAB_ITEM, item.name_);
    shopper.ChooseInMenu(SubForm::MENU_CREATE);
    // Each cost takes a line of 17 pixels and makes the window taller, so two costs move the
    // controls down by 34 and the height to 117.
    const int listed = 17 * item.GetCreatePoint().Size();
    const auto tap = [&](int x, int y) { shopper.TapWindow(x, listed + y, 146, listed + 83); };
    game.Press(Keys::Down);
    tap(73, 48);  // back to the count, up it three times, and "make"
    // Three taps ask for more than fits: the count stops at 2, which gives 97 + 2 = 99 pieces and
    // a price of 2 * cost.
    for (int i = 0; i < 3; i++) tap(128, 48);
    tap(73, 72);
    // At this step the result is shown, but nothing has been paid or added yet; that waits for the
    // Select below.
    game.StepUntil([&] { return game.TopScreen()->processStep_ == workshop::RESULT; });
    EXPECT_EQ(player.GetResearchPoint(purse), 900);
    EXPECT_EQ(item.num_, 97);

    game.Press(Keys::Select);
    EXPECT_EQ(game.TopScreen(), list);
    EXPECT_EQ(player.GetResearchPoint(purse), 900 - 2 * cost);
    EXPECT_EQ(item.num_, 99);
}

TEST(ItemList, ComposingTakesEverythingOrNothing) {
    RunningGame game(PlayedIsland{});
    Shopper shopper(game);
    Player& player = game.GetPlayer();
    player.addWoodPointMax_ = 900;
    Equip& piece = ComposablePiece();
    // The recipe asks for one more of the same piece besides the one being composed, and for 100
    // points that are taken from the WOOD purse.
    piece.compItem_ = {{Equip::COMP_EQUIP, piece.id_, 1}, {Equip::COMP_GOLD, 100}};
    Equip& result = game.State().equipList_[piece.compResult_];
    struct Stock {
        int pieces, wood, results;
        bool operator==(const Stock&) const = default;
    };
    // Stock before and after. The first three are refused and stay equal: no second piece, one
    // wood too few, and a result already at 99. The last one pays 3 - 2 = 1 piece and 120 - 100 =
    // 20 wood for one result.
    const std::pair<Stock, Stock> cases[] = {
        {{1, 100, 0}, {1, 100, 0}}, {{2, 99, 0}, {2, 99, 0}}, {{2, 100, 99}, {2, 100, 99}}, {{3, 120, 0}, {1, 20, 1}}};
    piece.find_ = YES;
    const Ref<SubForm> list = shopper.OpenItemList(SubForm::ITEM_TAB_EQUIP, piece.name_);
    const int rows = list->ary1_.Size();
    for (const auto& [before, after] : cases) {
        piece.num_ = before.pieces;
        player.researchPoint_[Player::WOOD] = before.wood;
        result.num_ = before.results;
        shopper.ChooseInMenu(SubForm::MENU_GOUSEI);
        game.Press(Keys::Select);
        // An unchanged stock stands for a refusal, which shows a dialog in place of the composing
        // screen.
        EXPECT_EQ(game.TopScreen()->type_, before == after ? SubForm::TYPE_DIALOG : SubForm::TYPE_COMP_EQUIP);
        shopper.ReturnTo(list);
        EXPECT_TRUE((Stock{piece.num_, player.GetResearchPoint(Player::WOOD), result.num_}) == after) << before.pieces;
    }
    // Only the successful case adds a row, that of the result; the composed piece keeps its own
    // because one is left.
    EXPECT_EQ(list->ary1_.Size(), rows + 1);
}

TEST(ItemList, AToolRisesForWhatItsLevelCosts) {
    RunningGame game(PlayedIsland{});
    Shopper shopper(game);
    Survival& tool = WearingTool();
    tool.Find();
    Array<int>& purses = game.GetPlayer().researchPoint_;
    purses = {0, 0, 0};
    const Ref<SubForm> list = shopper.OpenItemList(SubForm::ITEM_TAB_SURVIVAL, tool.name_);
    // The first round has empty purses and must leave the level at 0. Its last line then pays in
    // exactly the price of the next level, so the second round reaches level 1 and empties them
    // again.
    for (const int level : {0, 1}) {
        shopper.Press({Keys::Select, Keys::Select});
        shopper.ReturnTo(list);
        EXPECT_EQ(tool.lv_, level);
        EXPECT_EQ(tool.life_, tool.GetLifeMax());
        EXPECT_EQ(AppData::Sum(purses), 0);
        for (const auto [purse, amount] : tool.GetLvupPoint()) purses[purse] = amount;
    }
}

TEST(ItemList, OnlyRowsThatWereSeenLoseTheirMark) {
    RunningGame game(PlayedIsland{});
    const Table<Equip>& pieces = game.State().equipList_;
    for (Equip& piece : pieces) piece.Add(1);
    // Walking down to piece 6 brings it into view and leaves piece 7 unseen, so both sides of the
    // border are checked.
    Shopper(game).OpenItemList(SubForm::ITEM_TAB_EQUIP, pieces[6].name_);
    game.Press(Keys::Soft2);
    EXPECT_EQ(pieces[6].new_, NO);
    EXPECT_EQ(pieces[7].new_, YES);
}

TEST(ItemList, AQuickWheelMovesARowForEachNotch) {
    RunningGame game(PlayedIsland{});
    for (Equip& piece : game.State().equipList_) piece.Add(1);
    const Ref<SubForm> list = MakeItemList(SubForm::ITEM_TAB_EQUIP);
    Shopper(game).Enter(list);
    // Negative notches move down: 4 + 2 - 1 = 5. Each turn gets a single step, so several notches
    // have to be handled within one.
    for (const float notches : {-4.0F, -2.0F, 1.0F}) {
        host::Input::GetInstance().Wheel(notches);
        game.Step();
    }
    EXPECT_EQ(list->select_, 5);
}

TEST(ItemList, HandsItemsAndEquipmentToACompanion) {
    RunningGame game(PlayedIsland{});
    Shopper shopper(game);
    Enemy& companion = *game.GetPlayer().enemyBox_[0];
    Equip& piece = game.State().equipList_[1];
    Consumables& drink = game.State().consList_[0];
    piece.Add(1);
    // Brings the stock to exactly one, so that using the drink empties it.
    drink.Add(1 - drink.num_);
    Ref<SubForm> list = shopper.OpenItemList(SubForm::ITEM_TAB_ALL, piece.name_);
    // A companion at 1 HP has something to heal, which makes the effect of the drink visible.
    companion.battleHP_ = 1;
    shopper.ChooseInMenu(SubForm::MENU_EQUIP);
    shopper.ReturnTo(list);
    EXPECT_EQ(companion.GetEquip(0), &piece);

    shopper.MoveTo(drink.name_);
    shopper.ChooseInMenu(SubForm::MENU_USE);
    shopper.ReturnTo(list);
    EXPECT_GT(companion.battleHP_, 1);
    EXPECT_EQ(piece.num_ + drink.num_, 0);
}

TEST(ItemList, ABetterCartHoldsMoreAndSaysSo) {
    RunningGame game(PlayedIsland{});
    Shopper shopper(game);
    Survival& cart = game.State().survivalList_[Survival::TYPE_CARRY];
    cart.Find();
    game.GetPlayer().researchPoint_ = {0, 900, 0};
    const Ref<SubForm> list = shopper.OpenItemList(SubForm::ITEM_TAB_SURVIVAL, cart.name_);
    shopper.Press({Keys::Select, Keys::Select});
    // ReturnTo would confirm the talk away, so the presses stop as soon as it opens and its text
    // can still be read; 20 presses bound the wait.
    for (int i = 0; i < 20 && game.TopScreen()->type_ != SubForm::TYPE_TALK; i++) game.Press(Keys::Select);
    EXPECT_EQ(game.TopScreen()->textAry_[0], "The cart has room for 2 reserves now.");
    EXPECT_EQ(game.GetPlayer().GetForceMax(), 5);
}

}  // namespace
}  // namespace sorel::game

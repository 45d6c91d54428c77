/*
 * Plays the item shop, the lottery and the medal shop, and checks each deal to the last coin.
 * Tests set prices, stock and balances to values at the edge of what is allowed, make the deal
 * through Shopper or by a direct call, and compare stock, medals and money afterwards. Where a
 * purchase has to last, the slot or the system data is loaded again first. The medal shop has its
 * own driver, which looks for offers by their kind.
 */
#include <gtest/gtest.h>

#include "game/screens/shell/GameView.h"
#include "game/state/data/Enemy.h"
#include "game/subscreens/shops/BillingForm.h"
#include "game/subscreens/shops/Gacha.h"
#include "game/subscreens/shops/ItemShop.h"
#include "game/subscreens/shops/ShopDoors.h"
#include "game/subscreens/shops/Shopper.h"

namespace sorel::game {
namespace {

// Steps to wait after choosing a mode or closing a deal, before the shop is given the next input.
constexpr int SPARKLE_FRAMES = 45;

TEST(ItemShop, BuysAndSellsByTouch) {
    RunningGame game(PlayedIsland{.money = 5000});
    const Ref<SubForm> shop = MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP);
    Shopper(game).Enter(shop);
    const auto tradeSecondItem = [&](int mode) {
        // The entries of the first menu are 21 pixels apart, so mode 0 is tapped at y 18 and mode
        // 1 at y 39.
        Shopper(game).TapWindow(71, 18 + 21 * mode, 142, 81);
        game.Step(SPARKLE_FRAMES);
        Shopper(game).TapWindow(138, 30);
        for (int tap = 0; tap < 2; tap++) Shopper(game).TapWindow(80, 69);
        game.Step(SPARKLE_FRAMES);
        // Taken while the list of this mode is still open, before Soft2 leaves it.
        const Ptr<Consumables> item = item_shop::RowsOf(*shop)[1].item;
        game.Press(Keys::Soft2);
        return item;
    };
    // Three of each item allow both a purchase and a sale, whichever item stands in the second
    // row.
    for (Consumables& item : game.State().consList_) item.num_ = 3;

    Consumables& bought = *tradeSecondItem(item_shop::MODE_BUY);
    EXPECT_EQ(bought.num_, 4);
    EXPECT_EQ(game.GetPlayer().GetMoney(), 5000 - bought.price_);

    bought.num_ = 3;
    const Consumables& sold = *tradeSecondItem(item_shop::MODE_SALE);
    EXPECT_EQ(sold.num_, 2);
    // A sale pays a fifth of the price, rounded down: 52 would bring 10. The price is that of the
    // sold item, as the second row may differ between the modes.
    EXPECT_EQ(game.GetPlayer().GetMoney(), 5000 - bought.price_ + sold.price_ / 5);
}

TEST(ItemShop, ARefusedDealChangesNothing) {
    RunningGame game(PlayedIsland{});
    Player& player = game.GetPlayer();
    const Ref<SubForm> shop = MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP);
    Shopper(game).Enter(shop);
    Equip& piece = FirstRow(game.State().equipList_, std::mem_fn(&Equip::IsBuy));
    // Each case fails for a single reason. The 50 money would cover the price of 40, but the stock
    // is full at 99; 39 medals are one too few; there is nothing to sell; and with 998 medals the
    // proceeds no longer fit.
    const struct {
        void (*deal)(SubForm&, const Ware&);
        int currency, stock, medals;
    } cases[] = {{item_shop::Buy, Equip::PRICE_MONEY, 99, 0},
                 {item_shop::Buy, Equip::PRICE_GOLD, 1, 39},
                 {item_shop::Sell, Equip::PRICE_MONEY, 0, 0},
                 {item_shop::Sell, Equip::PRICE_GOLD, 1, 998}};
    for (const auto& refused : cases) {
        piece.price_ = {refused.currency, 40};
        piece.num_ = refused.stock;
        player.researchPoint_[Player::GOLD] = refused.medals;
        refused.deal(*shop, Ware(piece));
        // All three values are compared, so a refusal that had already taken the money or the
        // piece would show.
        EXPECT_EQ(std::tuple(piece.num_, player.GetGoldPoint(), player.GetMoney()),
                  std::tuple(refused.stock, refused.medals, 50));
    }
}

TEST(ItemShop, MedalsMakeUpForMoneyAndPayTheSmith) {
    RunningGame game(PlayedIsland{.money = 100, .medals = 30});
    Shopper shopper(game);
    Player& player = game.GetPlayer();
    // Rank 0 makes sure that the shop offers the piece from the start.
    Equip& piece = FirstRow(game.State().equipList_, [](Equip& row) { return row.IsBuy() && row.shopRank_ == 0; });
    piece.price_ = {Equip::PRICE_MONEY, 250};
    const Ref<SubForm> shop = MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP);
    shopper.Enter(shop);
    game.Press(Keys::Select);
    shopper.MoveTo(piece.name_);
    shopper.Press({Keys::Select, Keys::Left});  // from "No", which is marked
    // This only changes medals into money: 150 are missing and a medal is worth 100, so 2 medals
    // go and the purse holds 300.
    shopper.ReturnTo(shop);
    // The purchase itself, now with enough money: 300 - 250 = 50.
    game.Press(Keys::Select);
    EXPECT_EQ(std::tuple(piece.num_, player.GetGoldPoint(), player.GetMoney()), std::tuple(1, 28, 50));

    game.Step(SPARKLE_FRAMES);
    // Leaves the goods and opens the smith's list from the first menu.
    shopper.Press({Keys::Soft2, Keys::Up, Keys::Select});
    shopper.MoveTo(piece.name_);
    const int cost = piece.GetStrengthenCost();
    for (int visit = 0; visit < 2; visit++) {  // with one slot it can be strengthened once
        game.Press(Keys::Select);
        shopper.ReturnTo(shop);
        // The same result after both visits: the second one neither strengthens the piece nor
        // takes medals.
        EXPECT_EQ(std::tuple(piece.strengthen_, player.GetGoldPoint()), std::tuple(1, 28 - cost));
    }
}

TEST(ItemShop, NothingIsNewOnceAllGoodsWereSeen) {
    RunningGame game(PlayedIsland{});
    Shopper shopper(game);
    for (const bool scrolls : {false, true}) {
        // In the second round this also checks the first: a visit without scrolling leaves some
        // goods unseen, so there must still be new ones.
        ASSERT_TRUE(HasNewGoods());
        shopper.Enter(MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP));
        game.Press(Keys::Select);
        for (int row = 0; scrolls && row < game.TopScreen()->ary1_.Size(); row++) game.Press(Keys::Down);
        // The first Soft2 closes the list of goods, the second leaves the shop.
        shopper.Press({Keys::Soft2, Keys::Soft2});
        game.PassWindows();
    }
    EXPECT_FALSE(HasNewGoods());
}

TEST(Gacha, ADrawnCompanionIsSavedBeforeItIsShown) {
    RunningGame game(PlayedIsland{.medals = 11});
    Shopper shopper(game);
    const Ref<SubForm> lottery = MakeRef<SubForm>(SubForm::TYPE_GACHA);
    shopper.Enter(lottery);
    shopper.Press({Keys::Right, Keys::Select});
    EXPECT_EQ(game.TopScreen()->type_, SubForm::TYPE_DIALOG) << "The dear course costs 12.";
    shopper.ReturnTo(lottery);
    shopper.Press({Keys::Left, Keys::Select});
    game.StepUntil([&] { return lottery->processStep_ == gacha::ITEM_SELECT; });
    // Seeded right before the draw, so that it yields a companion. Any other use of random numbers
    // in between would change the prize, which the check of its kind below would report.
    AppData::Randomize(2);
    game.Press(Keys::Select);
    shopper.ReturnTo(lottery);
    const gacha::Prize prize = gacha::Chosen(*lottery).prize;
    ASSERT_EQ(prize.kind, gacha::Prize::MONSTER);

    // Drops the state in memory for the stored one, which must hold both the payment, 11 - 5 = 6
    // medals, and the companion.
    game.State().LoadGame(0, false);
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 6);
    ASSERT_EQ(game.GetPlayer().captureEnemy_.Size(), 1);
    EXPECT_EQ(game.GetPlayer().captureEnemy_[0]->id_, prize.id);
}

TEST(Gacha, EachCourseKeepsToItsPrizes) {
    RunningGame game(PlayedIsland{});
    AppData& apdat = game.State();
    const auto draw = [](bool highPrice, gacha::Prize::Kind kind) {
        std::set<int> ids;
        // The sets are compared exactly, so there must be enough draws for every possible prize to
        // turn up.
        for (int i = 0; i < 600; i++) {
            if (const gacha::Prize prize = gacha::ChoiceGachaItem(highPrice); prize.kind == kind) ids.insert(prize.id);
        }
        return ids;
    };
    for (Enemy& kind : apdat.enemyList_) kind.NewGame(), kind.isCapture_ = NO;
    EXPECT_TRUE(draw(false, gacha::Prize::MONSTER).empty());
    EXPECT_TRUE(draw(true, gacha::Prize::MONSTER).empty());

    apdat.enemyList_[3].otherFind_ = YES;
    apdat.enemyList_[3].captureRatio_ = 105;
    // Found and with a ratio of 105, kind 3 is the only companion of the cheap course.
    EXPECT_EQ(draw(false, gacha::Prize::MONSTER), (std::set{3}));
    apdat.enemyList_[3].captureRatio_ = 50;
    // Once kind 3 is found, the dear course also gives the kinds 0 to 2 below it, and it does so
    // at a ratio of 50.
    EXPECT_EQ(draw(true, gacha::Prize::MONSTER), (std::set{0, 1, 2, 3}));

    for (Equip& piece : apdat.equipList_) piece.find_ = ToFlag(piece.id_ == 1 || piece.id_ == 2);
    apdat.equipList_[2].slot_ = 4;
    // Both pieces are known, but the one with 4 slots is kept out of the cheap course.
    EXPECT_EQ(draw(false, gacha::Prize::EQUIP), (std::set{1}));
}

// Opens the medal shop when constructed and stays in it. The marked row is the state its methods
// share: Offers leaves the mark on the offer it found, and Buy buys whatever is marked.
class GoldShopper : public Shopper {
public:
    explicit GoldShopper(RunningGame& game) : Shopper(game) { Enter(shop); }

    bool Offers(BillingForm::Offer::Kind kind, int itemType = -1) {
        // Compares the marked row before moving on, once around the list. The item type counts
        // only for offers that have an item.
        for (int i = 0; i < shop->ary1_.Size(); i++, Press({Keys::Down})) {
            const BillingForm::Offer& offer = shop->ary1_[shop->select_];
            if (offer.kind == kind && (!offer.item || offer.item->type_ == itemType)) return true;
        }
        return false;
    }
    void Buy() {
        Press({Keys::Select});
        // Without this, the Select presses of ReturnTo would answer "No" and nothing would be
        // bought.
        if (shop->question_) Press({Keys::Left, Keys::Select});  // "No" is marked
        ReturnTo(shop);
    }

    // Initialised before the body of the constructor runs, so Enter can already use it there.
    const Ref<BillingForm> shop = CreateGoldShop().As<BillingForm>();
};

TEST(GoldShop, APermitHoldsInAnotherSlot) {
    RunningGame game;
    // A second saved game, in which the permit has to show up at the end.
    SavePlayedIsland({.slot = 1});
    game.Play({.money = 14'950});
    GoldShopper shopper(game);
    EXPECT_FALSE(shopper.Offers(BillingForm::Offer::TAKE_DATA));
    ASSERT_TRUE(shopper.Offers(BillingForm::Offer::CAPTURE_PERMIT));
    shopper.Press({Keys::Select, Keys::Left});  // pays with a medal what is missing, where "No" is marked
    shopper.ReturnTo(shopper.shop);
    // One medal became 100 money: 14'950 + 100 = 15'050. The permit costs 15'000 of that, which
    // leaves the 50 checked below.
    EXPECT_EQ(std::tuple(game.GetPlayer().GetGoldPoint(), game.GetPlayer().GetMoney()), std::tuple(4, 15'050));
    shopper.Buy();
    EXPECT_EQ(game.GetPlayer().GetMoney(), 50);
    EXPECT_FALSE(shopper.Offers(BillingForm::Offer::CAPTURE_PERMIT));

    game.State().LoadSystem();
    // Slot 1 was never played here, so the permit can only reach it by way of the system data.
    game.State().LoadGame(1, false);
    EXPECT_TRUE(game.GetPlayer().CheckEventFlag(Player::FLAG_CAPTURE_EVENT_GROUP));
}

TEST(GoldShop, ItemsGrowDearerAndMustFitTheStock) {
    RunningGame game(PlayedIsland{.money = 2'020'000, .medals = 40});
    GoldShopper shopper(game);
    ASSERT_TRUE(shopper.Offers(BillingForm::Offer::ITEM_SET, Consumables::TYPE_LV_UP));
    Consumables& book = *shopper.shop->ary1_[shopper.shop->select_].item;
    shopper.Press({Keys::Select});
    shopper.ReturnTo(shopper.shop);
    EXPECT_EQ(game.GetPlayer().GetGoldPoint(), 40) << "Who only presses on buys nothing.";
    // The set holds 5 books for 20 medals. From 95 it would reach 100 and is refused; from 94 it
    // just fits at 99.
    for (const auto [before, after, medals] : {std::array{95, 95, 40}, {94, 99, 20}}) {
        book.num_ = before;
        shopper.Buy();
        EXPECT_EQ(std::tuple(book.num_, game.GetPlayer().GetGoldPoint()), std::tuple(after, medals));
    }

    ASSERT_TRUE(shopper.Offers(BillingForm::Offer::ITEM, Consumables::TYPE_SLOT_UP));
    // The first costs 10'000 and the second 2'010'000, together all of the money, so the third try
    // buys nothing.
    for (int i = 0; i < 3; i++) shopper.Buy();
    EXPECT_EQ(game.GetPlayer().GetMoney(), 0);
    EXPECT_EQ(shopper.shop->ary1_[shopper.shop->select_].item->num_, 2);

    game.State().save_->ints[SAVEI_SLOT_UP_ITEM_COUNT] = 1100;
    shopper.shop->RefreshMarketList(true);
    // 10'000 + 1100 * 2'000'000, which is more than a signed 32-bit integer can hold, so the price
    // needs a wider type.
    EXPECT_EQ(shopper.shop->ary1_[shopper.shop->select_].price, 2'200'010'000);
}

TEST(GoldShop, SellsTheCarryOverAfterTheEndingAndIsLeftAfterALookAtTheHistory) {
    RunningGame game(PlayedIsland{.money = 20'000, .flags = {Player::FLAG_ENDING}});
    GoldShopper shopper(game);
    const Property& system = *game.State().sysSave_;
    const auto stored = [&] {
        // A block may be null or empty; neither counts as stored.
        return std::ranges::count_if(system.bins, [](auto& block) { return block && !block->empty(); });
    };
    const auto before = stored();
    ASSERT_TRUE(shopper.Offers(BillingForm::Offer::TAKE_DATA));
    shopper.Buy();
    EXPECT_GT(stored(), before);

    shopper.Press({Keys::Soft1});
    // The change of screen needs these steps before the top screen is read or the next key
    // pressed.
    game.Step(2);
    EXPECT_EQ(game.Top().As<BillingForm>()->type_, BillingForm::TYPE_MEDAL_HISTORY);
    shopper.Press({Keys::Soft2});
    game.Step(2);
    shopper.Press({Keys::Soft2});
    game.PassWindows();
    // The carry-over cost the whole 20'000, and the visit to the history changed nothing about
    // that.
    EXPECT_EQ(game.GetPlayer().GetMoney(), 0);
}

TEST(ItemShop, AnUnknownBuildingIsAnnouncedAndCanThenBeBuilt) {
    RunningGame game(PlayedIsland{.money = 200'000});
    Shopper shopper(game);
    ChipModel& model = FirstRow(game.State().chipModel_, [](auto& row) { return row.IsShop() && row.find_ == NO; });
    // Lifts the shop to the rank of the building, so that it is among the goods although it isn't
    // known yet.
    game.GetPlayer().shoppingChipLv_ = model.shopRank_;
    const Ref<SubForm> shop = MakeRef<SubForm>(SubForm::TYPE_ITEM_SHOP);
    shopper.Enter(shop);
    game.Press(Keys::Select);
    shopper.MoveTo(model.name_);
    game.Press(Keys::Select);
    // Choosing it brings up the event that announces it; only after that has been confirmed is the
    // building known and in stock.
    EXPECT_EQ(game.TopScreen()->type_, SubForm::TYPE_GAME_EVENT);
    shopper.ReturnTo(shop);
    EXPECT_EQ(std::tuple(model.find_, model.num_), std::tuple(YES, 1));
}

}  // namespace
}  // namespace sorel::game

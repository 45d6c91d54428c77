/*
 * Trades through the game's own screens by pressing keys. Buying, selling and strengthening begin
 * in PointAtWare, which leaves the cursor on the ware in the right mode, while lots, the merchant
 * and investments have paths of their own. Presses mostly go on until the screen or the stock
 * shows the wanted state, so they needn't be counted.
 */
#include "game/autoplay/Trade.h"

#include "game/autoplay/Pointing.h"
#include "game/state/data/Island.h"
#include "game/subscreens/islands/IslandInfo.h"
#include "game/subscreens/shops/Gacha.h"
#include "game/subscreens/shops/ItemShop.h"

namespace sorel::game::play {
namespace {

Ref<SubForm> PointAtWare(Hands& hands, int mode, const Ware& ware) {
    using namespace item_shop;
    const Ref<SubForm> shop =
        OpenScreen(hands, SubForm::MAIN_MENU_ACTION, SubForm::MENU_EQUIP_SHOP, SubForm::TYPE_ITEM_SHOP);
    // The mode must be chosen before Select enters it, and only then is the ware looked up in the
    // shop's rows.
    PressUntil(hands, shop, Keys::Down, [&] { return shop->mode_ == mode; });
    PressUntil(hands, shop, Keys::Select, [&] { return shop->processStep_ > MODE_SELECT; });
    MoveInList(hands, shop, FindRow(RowsOf(*shop), [&](const Ware& row) {
                   // All three fields must agree, so the fields a ware doesn't use have to match
                   // as well.
                   return row.equip == ware.equip && row.item == ware.item && row.chip == ware.chip;
               }));
    return shop;
}

}  // namespace

bool IsOpen(int shopType) {
    return Any(Home().menuShop_, [&](const Ref<MapChip>& shop) { return shop->GetModel().type_ == shopType; });
}

void Buy(Hands& hands, const Ware& ware, int count) {
    const Ref<SubForm> shop = PointAtWare(hands, item_shop::MODE_BUY, ware);
    // Taken before the first purchase: a stock of 2 and a count of 3 stop at 5. Buying also stops
    // when the price can't be met, so the caller may end up with fewer than it asked for.
    const int goal = ware.Stock() + count;
    PressUntil(hands, shop, Keys::Select,
               [&] { return ware.Stock() >= goal || item_shop::Price::Of(ware, item_shop::MODE_BUY).Missing() > 0; });
}

// Sells the whole stock of the ware, not a single piece.
void Sell(Hands& hands, const Ware& ware) {
    PressUntil(hands, PointAtWare(hands, item_shop::MODE_SALE, ware), Keys::Select, [&] { return ware.Stock() == 0; });
}

void Strengthen(Hands& hands, Equip& piece) {
    PointAtWare(hands, item_shop::MODE_SMITH, Ware(piece));
    hands.Press(Keys::Select);
    AnswerDialog(hands, SubForm::RESULT_YES);
    // Returns only when the smith's screen is up, which shows that the order was accepted.
    Await(hands, SubForm::TYPE_SMITH_EQUIP);
}

void DrawLot(Hands& hands, bool dear) {
    const Ref<SubForm> agency = OpenScreen(hands, SubForm::MAIN_MENU_ACTION, SubForm::MENU_GACHA, SubForm::TYPE_GACHA);
    PressUntil(hands, agency, Keys::Right,
               [&] { return agency->select_ == (dear ? gacha::COURSE_DEAR : gacha::COURSE_CHEAP); });
    PressUntil(hands, agency, Keys::Select, [&] { return agency->processStep_ == gacha::RESULT; });
}

void BuyFromMerchant(Hands& hands, BillingForm::Offer::Kind kind, Ptr<Consumables> item) {
    OpenMainMenu(hands, SubForm::MAIN_MENU_ACTION);
    ChooseEntry(hands, SubForm::TYPE_ACTION_MENU, SubForm::MENU_GOLD_SHOP);
    hands.Wait(4);
    while (TopType() == SubForm::TYPE_TALK) Answer(hands);
    const Ref<BillingForm> shop = Top().As<BillingForm>();
    // Once the talk is over, any other screen on top means there is nothing to buy from, and the
    // errand is broken off instead of pressing keys blindly.
    if (!shop) throw Interrupted("the merchant isn't in");
    // Kind and item must both match, so an offer without an item is found by passing null.
    const int row =
        FindRow(shop->ary1_, [&](const BillingForm::Offer& offer) { return offer.kind == kind && offer.item == item; });
    PressUntil(hands, shop, Keys::Down, [&] { return shop->select_ == row; });
    hands.Press(Keys::Select);
    AnswerDialog(hands, SubForm::RESULT_YES);
}

void Invest(Hands& hands, const Island& island, int kind) {
    const Ref<SubForm> page = OpenIsland(hands, island);
    const IslandInfo info(*page);
    PressUntil(hands, page, Keys::Select,
               [&] { return page->processStep_ == IslandInfo::ISLAND_INFO_STEP_INVEST_SELECT; });
    // The row is found by the kind listed there, as a row number needn't equal its kind. info is
    // built once, so this relies on info.row following the page as the keys move it.
    PressUntil(hands, page, Keys::Down, [&] { return info.kinds[info.row] == kind; });
    hands.Press(Keys::Select);
    AnswerDialog(hands, SubForm::RESULT_YES);
    hands.Wait(2);
    // Goes back to the home map, so the next errand doesn't start from the island's page.
    ShowMap(hands, Player::MAP_TYPE_HOME);
}

}  // namespace sorel::game::play

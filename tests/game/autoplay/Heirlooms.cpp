// Money is worth nothing after the score, and only equipment that nobody wears is carried over.
#include "game/autoplay/Belongings.h"
#include "game/autoplay/Errands.h"
#include "game/autoplay/Strength.h"
#include "game/autoplay/Trade.h"

namespace sorel::game::play {
namespace {

// This much stays in hand throughout the purchases.
constexpr int CARRY_OVER_PRICE = 20'000;
constexpr int POTIONS = 30;

void BuyUpTo(Hands& hands, const Ware& ware, int price, int stock) {
    // The smaller of what is missing and what can be paid: with 50,000 and a price of 7,000 it is
    // 30,000 / 7,000 = 4 at most. A full stock or too little money gives zero or less, and nothing
    // is bought.
    const int64_t count = std::min<int64_t>(stock - ware.Stock(), (Me().GetMoney() - CARRY_OVER_PRICE) / price);
    if (count > 0) Buy(hands, ware, static_cast<int>(count));
}

void StockUp(Hands& hands) {
    // The order decides who gets the money: weapons, accessories, healing, then revival.
    for (const int type : {Equip::TYPE_WEPON, Equip::TYPE_ACCESSORIES}) {
        Equip& piece = *FindBestPiece(type, IsOnSale);
        // One weapon for each place in the front row, and accessories for all the other slots.
        const int slots = type == Equip::TYPE_WEPON ? 1 : Enemy::EQUIP_MAX - 1;
        BuyUpTo(hands, Ware(piece), piece.price_[Equip::PRICE_AMOUNT], slots * Player::FORCE_LINE_MAX);
    }
    for (const int type : {Consumables::TYPE_HP_HEAL, Consumables::TYPE_REVIVE}) {
        const Ptr<Consumables> best =
            FindItem([&](const Consumables& item) { return item.type_ == type && IsSold(item); });
        if (best) BuyUpTo(hands, Ware(*best), best->price_, POTIONS);
    }
}

}  // namespace

void LeaveHeirlooms(Hands& hands) {
    if (!IsOpen(ChipModel::TYPE_GOLD_SHOP) || !IsOpen(ChipModel::TYPE_ITEM_SHOP) || Me().GetMoney() < CARRY_OVER_PRICE)
        return;
    while (Me().state_ != Player::STATE_NORMAL || !IsOnIsland()) Answer(hands);
    hands.sitting.Tell("packs for the next game");
    for (const Ref<Enemy>& monster : BestLineUp()) {
        if (!monster->equip_.IsEmpty()) TakeOffAll(hands, *monster);
    }
    StockUp(hands);
    // Comes last, with the sum that StockUp has spared.
    BuyFromMerchant(hands, BillingForm::Offer::TAKE_DATA);
}

}  // namespace sorel::game::play

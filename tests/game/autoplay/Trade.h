/*
 * Declares the key sequences that trade, draw lots and invest through Hands, along with two checks
 * to make beforehand.
 */
#pragma once

#include "game/autoplay/Screens.h"
#include "game/subscreens/items/Ware.h"
#include "game/subscreens/shops/BillingForm.h"

// The keys for the three shops and for investments.
namespace sorel::game::play {

bool IsOpen(int shopType);  // a ChipModel::TYPE_
// The player's shop level must reach the item's rank: level 2 admits ranks up to 2, not 3.
inline bool IsSold(const Consumables& item) { return item.IsBuy() && item.shopRank_ <= Me().shoppingItemLv_; }

void Buy(Hands& hands, const Ware& ware, int count);
void Sell(Hands& hands, const Ware& ware);
void Strengthen(Hands& hands, Equip& piece);
void DrawLot(Hands& hands, bool dear);
void BuyFromMerchant(Hands& hands, BillingForm::Offer::Kind kind, Ptr<Consumables> item = nullptr);
void Invest(Hands& hands, const Island& island, int kind);

}  // namespace sorel::game::play
